/** 数小的先说。 */
export const 档位 = { 讲解: 0, 回应: 1, 提示: 2, 庆祝: 3, 状态: 4 } as const;
export type 档位 = (typeof 档位)[keyof typeof 档位];

type 话条 = { 文本: string; 档位: 档位; 时长: number; 入队时刻: number };
type 计时 = ReturnType<typeof setTimeout> | undefined;

const 间隔毫秒 = 600;
const 状态话保鲜毫秒 = 5000;
const 状态话节流毫秒 = 30_000;

/** 气泡一次只说一句，最多再等着一句。 */
export class 小窝话队列 {
  private readonly 变了: () => void;
  private 当前: 话条 | null = null;
  private 排队: 话条 | null = null;
  private 当前计时: 计时;
  private 间隔计时: 计时;
  private 独占中 = false;
  private 上次状态话时刻 = -Infinity;
  private 上次状态话 = '';
  /** 状态没变，每半分钟还是这一句：看着是陪伴，听着是打扰。 */
  又说一遍 = false;

  constructor(变了: () => void) {
    this.变了 = 变了;
  }

  /** 马上说了或者排上了，回答 true。 */
  说(文本: string, 档: 档位, 最短时长 = 0): boolean {
    // Exclusive mode accepts only 讲解, and 讲解 is accepted only in exclusive mode, so 开始独占 has to
    // come before the first tour line.
    if (文本 === '' || this.独占中 !== (档 === 档位.讲解)) return false;
    // 220 ms per character, held between 2500 and 6000: 10 characters give 2500, 20 give 4400 and
    // 30 give 6000. The upper limit also caps 最短时长.
    const 时长 = Math.min(6000, Math.max(2500, 220 * [...文本].length, 最短时长));
    const 条 = { 文本, 档位: 档, 时长, 入队时刻: Date.now() };
    const 强 = 档 <= 档位.回应;
    // A more urgent line interrupts, and 讲解 or 回应 also replaces its own level. In silence, weaker
    // lines must wait out the gap after the previous one.
    const 马上 = this.当前 ? 档 < this.当前.档位 || (强 && 档 === this.当前.档位) : 强 || this.间隔计时 === undefined;
    if (!马上) return this.放进队列(条);
    this.开说(条);
    return true;
  }

  说状态话(文本: string): boolean {
    // 正说着的已经不对了，马上改口：点气泡，做的是现在的事。
    if (this.当前?.档位 === 档位.状态 && this.当前.文本 !== 文本) this.开说({ ...this.当前, 文本 });
    // The time is set in 开说, so a status line that is only queued does not start the 30-second
    // pause.
    return Date.now() - this.上次状态话时刻 >= 状态话节流毫秒 && this.说(文本, 档位.状态);
  }

  重置状态话节流(): void {
    this.上次状态话时刻 = -Infinity;
    this.上次状态话 = '';
  }

  当前文本(): string | null {
    return this.当前?.文本 ?? null;
  }

  能马上说(档: 档位): boolean {
    return !this.独占中 && [this.当前, this.排队].every((条) => 条 === null || 条.档位 > 档);
  }

  开始独占(): void {
    this.独占中 = true;
    this.清间隔();
    this.清掉当前话();
  }

  结束独占(): void {
    this.独占中 = false;
    this.清掉当前话();
  }

  清掉当前话(): void {
    this.清当前();
    this.排队 = null;
    this.变了();
  }

  销毁(): void {
    this.清当前();
    this.排队 = null;
    this.清间隔();
  }

  private 放进队列(条: 话条): boolean {
    // At equal level the newer line takes the single waiting place.
    if (this.排队 && 条.档位 > this.排队.档位) return false;
    this.排队 = 条;
    return true;
  }

  private 开说(条: 话条): void {
    this.清当前();
    this.清间隔();
    this.当前 = 条;
    // Has to be compared before 上次状态话 is overwritten below.
    this.又说一遍 = 条.档位 === 档位.状态 && 条.文本 === this.上次状态话;
    if (条.档位 === 档位.状态) {
      this.上次状态话时刻 = Date.now();
      this.上次状态话 = 条.文本;
    }
    // Tour lines get no timer and stay until the next step or the end of the tour.
    if (条.档位 !== 档位.讲解) this.当前计时 = setTimeout(() => this.说完(), 条.时长);
    this.变了();
  }

  private 说完(): void {
    this.清当前();
    this.间隔计时 = setTimeout(() => {
      const 下一句 = this.排队;
      this.清间隔();
      this.排队 = null;
      // A status line that has waited 5 seconds or more is dropped as outdated; other levels are
      // spoken however long they waited.
      if (下一句 && (下一句.档位 !== 档位.状态 || Date.now() - 下一句.入队时刻 < 状态话保鲜毫秒)) this.开说(下一句);
    }, 间隔毫秒);
    this.变了();
  }

  private 清当前(): void {
    clearTimeout(this.当前计时);
    this.当前 = null;
  }

  private 清间隔(): void {
    clearTimeout(this.间隔计时);
    this.间隔计时 = undefined;
  }
}

/*
 * Judges whether a sound may play, how loud, and which sound must be cut off; it plays nothing
 * itself. 请求 goes through the pauses, spacing, celebration limits and priority in turn, and the
 * first rule broken gives the reason. A granted request is recorded by 记下 before the verdict
 * returns, so asking counts as playing. Clock, durations and the daily record come from 环境.
 */
import { 等级优先级, 读取音效, 音效们, type 音效名, type 音效等级 } from './catalogue';

export type 每日音效记录 = { 日期: string; 次数: Partial<Record<音效名, number>> };
export type 音效环境 = {
  现在毫秒(): number;
  取时长毫秒(名: 音效名, 音高序号?: number): number;
  今天(): string;
  读取每日记录(): 每日音效记录 | null;
  写入每日记录(记录: 每日音效记录): void;
  当前小时(): number;
};
export type 音效裁决 = { 放: false; 原因: string } | { 放: true; 音量系数: number; 需掐掉旧的: 音效名 | null };
type 正在响 = { 名: 音效名; 等级: 音效等级; 开始毫秒: number; 结束毫秒: number };

const 默认间隔 = 200;
const 庆祝冷却 = 10_000;
const 庆祝后安静 = 1500;
const 伙伴庆祝上限 = 3;

/** 每个声音响之前都问它：不叠在一起，要紧的能打断不要紧的，庆祝有间隔，夜里轻一些。 */
export class 音效仲裁器 {
  private readonly 环境: 音效环境;
  private readonly 暂停原因集合 = new Set<string>();
  private 在后台 = false;
  private 当前: 正在响 | null = null;
  private readonly 上次播放毫秒 = new Map<音效名, number>();
  /**
   * Negative infinity makes the elapsed time infinite, so the first celebration passes the
   * cooldown.
   */
  private 上次庆祝开始毫秒 = Number.NEGATIVE_INFINITY;
  private 上次庆祝结束毫秒 = Number.NEGATIVE_INFINITY;
  private 静默流程深度 = 0;
  private 静默流程已出庆祝 = false;
  private 刻度请求时间: number[] = [];
  private 刻度跳过切换 = false;

  constructor(环境: 音效环境) {
    this.环境 = 环境;
  }

  /**
   * Reasons add up: sound returns only when the last one is removed and the app is not in the
   * background.
   */
  设置暂停(原因: string, 开: boolean): void {
    if (!开) {
      this.暂停原因集合.delete(原因);
      return;
    }
    this.暂停原因集合.add(原因);
    // Forgets the current sound, so it cannot make new ones give way after the pause.
    this.当前 = null;
  }

  是否因原因暂停(原因: string): boolean {
    return this.暂停原因集合.has(原因);
  }

  设置后台(在后台: boolean): void {
    this.在后台 = 在后台;
    if (在后台) this.当前 = null;
  }

  是否暂停中(): boolean {
    return this.在后台 || this.暂停原因集合.size > 0;
  }

  /** 一连串会各自庆祝的步骤，合起来只庆祝一次。 */
  开始静默流程(): () => void {
    // Only the outermost flow resets the flag; nested flows share the single celebration.
    if (this.静默流程深度 === 0) this.静默流程已出庆祝 = false;
    this.静默流程深度 += 1;
    let 放开过 = false;
    return () => {
      if (放开过) return;
      放开过 = true;
      this.静默流程深度 = Math.max(0, this.静默流程深度 - 1);
    };
  }

  取当前播放(): 音效名 | null {
    return this.当前 && this.环境.现在毫秒() < this.当前.结束毫秒 ? this.当前.名 : null;
  }

  读取当天记录(): 每日音效记录 {
    const 日期 = this.环境.今天();
    const 记录 = this.环境.读取每日记录();
    // A record from another day counts as empty, so the daily counts start again without being
    // cleared.
    return 记录?.日期 === 日期 ? 记录 : { 日期, 次数: {} };
  }

  是夜间(): boolean {
    const 小时 = this.环境.当前小时();
    return 小时 >= 23 || 小时 < 7;
  }

  请求(名: 音效名, 音高序号?: number): 音效裁决 {
    const 现在 = this.环境.现在毫秒();
    const { 等级, 合并, 最短间隔 = 默认间隔, 伙伴庆祝 } = 读取音效(名);
    const 距上次 = 现在 - (this.上次播放毫秒.get(名) ?? Number.NEGATIVE_INFINITY);
    const 拒绝 = (原因: string): 音效裁决 => ({ 放: false, 原因 });
    if (this.是否暂停中()) return 拒绝('暂停中');
    // Ticks are counted before the spacing rules, so refused ones still add to the rate; ticks
    // during a pause do not.
    const 刻度音量 = 名 === '刻度滴答' ? this.数刻度(现在) : 1;
    if (刻度音量 === 0) return 拒绝('刻度过快隔一个');
    if (合并 !== undefined && 距上次 < 合并) return 拒绝('同类合并');
    if (距上次 < 最短间隔) return 拒绝('间隔太短');
    const 当天 = this.读取当天记录();
    if (等级 === '庆祝') {
      if (this.静默流程深度 > 0 && this.静默流程已出庆祝) return 拒绝('静默流程已响过庆祝');
      if (现在 - this.上次庆祝开始毫秒 < 庆祝冷却) return 拒绝('庆祝冷却');
      if (伙伴庆祝 && 数伙伴庆祝(当天) >= 伙伴庆祝上限) return 拒绝('Mirvo庆祝今日已满');
    } else if (现在 - this.上次庆祝结束毫秒 < 庆祝后安静) return 拒绝('庆祝刚结束');
    const 旧的 = this.当前;
    const 还在响 = 旧的 !== null && 现在 < 旧的.结束毫秒;
    // Equal priority also gives way to what is playing, but a sound may replace itself.
    if (还在响 && 旧的.名 !== 名 && 等级优先级[等级] <= 等级优先级[旧的.等级]) return 拒绝('让路');
    // Lets a celebration name a '手感' sound begun less than 300 ms ago for cutting, even if its
    // recorded end has passed.
    const 刚碰过 = 旧的?.等级 === '手感' && 现在 - 旧的.开始毫秒 < 300;
    // A celebration already played today drops to 0.6; at night another 0.6 applies, giving 0.36.
    const 响过今天 = 等级 === '庆祝' && (当天.次数[名] ?? 0) > 0;
    this.记下(名, 等级, 现在, 音高序号, 当天);
    return {
      放: true,
      音量系数: 刻度音量 * (响过今天 ? 0.6 : 1) * (this.是夜间() ? 0.6 : 1),
      需掐掉旧的: 旧的 && (还在响 || (等级 === '庆祝' && 刚碰过)) ? 旧的.名 : null,
    };
  }

  /** 一秒里的刻度太多时先轻一半，再多就隔一个响一个（0）。 */
  private 数刻度(现在: number): number {
    this.刻度请求时间 = [...this.刻度请求时间.filter((时间) => 现在 - 时间 < 1000), 现在];
    const 次数 = this.刻度请求时间.length;
    // Within one second, requests 1 to 15 are full volume and 16 to 30 half; beyond that, silence
    // and half volume alternate.
    if (次数 > 30) {
      this.刻度跳过切换 = !this.刻度跳过切换;
      if (this.刻度跳过切换) return 0;
    }
    return 次数 > 15 ? 0.5 : 1;
  }

  private 记下(名: 音效名, 等级: 音效等级, 现在: number, 音高序号: number | undefined, 当天: 每日音效记录): void {
    const 结束毫秒 = 现在 + this.环境.取时长毫秒(名, 音高序号);
    this.当前 = { 名, 等级, 开始毫秒: 现在, 结束毫秒 };
    this.上次播放毫秒.set(名, 现在);
    if (等级 !== '庆祝') return;
    this.上次庆祝开始毫秒 = 现在;
    // The quiet time runs from the end: a celebration from 0 to 2000 ms keeps other grades out
    // until 3500.
    this.上次庆祝结束毫秒 = 结束毫秒;
    if (this.静默流程深度 > 0) this.静默流程已出庆祝 = true;
    this.环境.写入每日记录({ 日期: 当天.日期, 次数: { ...当天.次数, [名]: (当天.次数[名] ?? 0) + 1 } });
  }
}

function 数伙伴庆祝({ 次数 }: 每日音效记录): number {
  // Adds up the counts of all sounds marked 伙伴庆祝, so they share one daily limit.
  return 音效们.reduce((总数, 名) => 总数 + (读取音效(名).伙伴庆祝 ? (次数[名] ?? 0) : 0), 0);
}

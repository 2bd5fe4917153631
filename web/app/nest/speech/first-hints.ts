/*
 * Shows one-time hints and remembers per user which kinds have been told. Events put hints into a
 * queue, and a 400 ms poll speaks the front one as soon as 可以说话 allows it. A hint is marked as
 * told at the moment it is spoken, and an interruption takes the mark back and queues it again.
 * The poll runs only while there is something to wait for, and 销毁 has to be called to clear the
 * timers.
 */
import * as z from 'zod';
import { 写入存储, 每用户存储键, 用户键, 读取存储JSON } from '../../shell/storage-keys';
import { 翻译固定文案 } from '../texts';

const 种类模式 = z.enum(['进页', '喂食', '变质', '团币', '三句话', '家具衣柜', '家具展柜', '家具商店']);
const 存档模式 = z.object({ 已说: z.array(种类模式) });
export type 首次提示种类 = z.infer<typeof 种类模式>;
type 首次提示存档 = z.infer<typeof 存档模式>;

const 存档键 = (用户id: string) => 用户键(每用户存储键.小窝首次提示, 用户id);
const 读取首次提示存档 = (用户id: string): 首次提示存档 => 读取存储JSON(存档键(用户id), 存档模式) ?? { 已说: [] };
const 写入首次提示存档 = (用户id: string, 存档: 首次提示存档) => 写入存储(存档键(用户id), JSON.stringify(存档));

export const 首次提示已说 = (用户id: string, 种类: 首次提示种类): boolean =>
  读取首次提示存档(用户id).已说.includes(种类);

/** 还没说过就记为说过，回答 true。 */
export function 占用首次提示(用户id: string, 种类: 首次提示种类): boolean {
  const { 已说 } = 读取首次提示存档(用户id);
  if (已说.includes(种类)) return false;
  写入首次提示存档(用户id, { 已说: [...已说, 种类] });
  return true;
}

type 提示项 = { 种类: 首次提示种类; 文本: string; 说前?: () => void };
type 提示依赖 = {
  用户id: string;
  页面激活中(): boolean;
  面板开着(): boolean;
  可以说话(): boolean;
  说话(文本: string, 毫秒: number): void;
  亮餐桌光环(): void;
  晃垃圾桶(): void;
};

/** 每样事只提一次，等气泡空下来再说；进页的那句排在最前。 */
export class 首次提示队列 {
  private readonly 依赖: 提示依赖;
  private 队列: 提示项[] = [];
  private 最近说: 提示项 | null = null;
  private 轮询: ReturnType<typeof setInterval> | undefined;
  private 进页计时: ReturnType<typeof setTimeout> | undefined;
  private 晃桶计时: ReturnType<typeof setTimeout> | undefined;

  constructor(依赖: 提示依赖) {
    // Must come before 预定进页提示, which reads the user id through 依赖.
    this.依赖 = 依赖;
    this.预定进页提示(翻译固定文案('小窝首次提示进页'), 2400);
  }

  预定进页提示(文本: string, 延迟 = 1200): void {
    if (this.进页计时 !== undefined || this.已说('进页')) return;
    this.进页计时 = setTimeout(() => {
      this.进页计时 = undefined;
      // With the page inactive or a panel open, the hint is skipped without being marked, so it
      // can be scheduled again later.
      if (this.依赖.页面激活中() && !this.依赖.面板开着()) {
        this.入队({ 种类: '进页', 文本, 说前: () => this.依赖.亮餐桌光环() }, true);
      }
      this.开始轮询();
    }, 延迟);
  }

  喂食面板打开(有变质菜: boolean, 有可喂菜: boolean, 文本们: { 变质: string; 喂食: string }): void {
    const 说前 = () => {
      this.晃桶计时 = setTimeout(() => this.依赖.晃垃圾桶(), 350);
    };
    // Spoiled food goes first, and one opening queues at most one of the two hints.
    if (有变质菜 && !this.已说('变质')) this.入队({ 种类: '变质', 文本: 文本们.变质, 说前 });
    else if (有可喂菜 && !this.已说('喂食')) this.入队({ 种类: '喂食', 文本: 文本们.喂食 });
  }

  团币出现(文本: string): void {
    if (!this.已说('团币')) this.入队({ 种类: '团币', 文本 });
  }

  /** 没说完的提示不算说过。 */
  被打断(文本: string): void {
    const 项 = this.最近说;
    if (项?.文本 !== 文本) return;
    this.最近说 = null;
    const { 用户id } = this.依赖;
    // The mark must go before the hint is queued again; otherwise 占用首次提示 would answer false and
    // 尝试说 would drop it.
    写入首次提示存档(用户id, { 已说: 读取首次提示存档(用户id).已说.filter((种类) => 种类 !== 项.种类) });
    this.入队(项, true);
  }

  销毁(): void {
    clearTimeout(this.进页计时);
    clearTimeout(this.晃桶计时);
    this.进页计时 = undefined;
    this.队列 = [];
    this.必要时停轮询();
  }

  private 已说(种类: 首次提示种类): boolean {
    return 首次提示已说(this.依赖.用户id, 种类);
  }

  private 入队(项: 提示项, 插队 = false): void {
    // One entry per kind, so repeated events do not pile up.
    if (this.队列.some(({ 种类 }) => 种类 === 项.种类)) return;
    this.队列 = 插队 ? [项, ...this.队列] : [...this.队列, 项];
    this.开始轮询();
  }

  private 开始轮询(): void {
    if (this.轮询 !== undefined) return;
    // The interval is stored before the first attempt, because that attempt may empty the queue at
    // once and has to be able to stop it.
    this.轮询 = setInterval(() => this.尝试说(), 400);
    this.尝试说();
  }

  private 尝试说(): void {
    // While the entry timer runs nothing is taken out, which keeps the entry hint ahead of the
    // others.
    const 项 = this.进页计时 === undefined && this.依赖.可以说话() ? this.队列.shift() : undefined;
    if (项 && 占用首次提示(this.依赖.用户id, 项.种类)) {
      项.说前?.();
      this.最近说 = 项;
      this.依赖.说话(项.文本, 4000);
    }
    this.必要时停轮询();
  }

  private 必要时停轮询(): void {
    if (this.队列.length > 0) return;
    clearInterval(this.轮询);
    this.轮询 = undefined;
  }
}

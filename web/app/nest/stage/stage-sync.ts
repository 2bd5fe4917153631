/*
 * Brings the stage in line with the pet's state, one pass at a time. 同步 marks work as pending and
 * starts 追上 if it is idle; 追上 repeats 走一趟 until nothing is pending.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 列出全部造型 } from '../../../toolkit/contracts/looks';
import { 取宠物场景 } from '../pet/rules';
import { 取宠物状态, type 宠物状态 } from '../pet/state';
import { 取造型模型地址 } from '../wardrobe/looks';
import type { 小窝舞台, 舞台造型 } from './stage';

/**
 * A manual adjustment wins, even 0, and is clamped to 0 through 6. After that 断签天数 decides, then
 * 气色 with a plan, then food: 今日甜 2 plus 今日油辣 3 makes 5 and gives 2.
 */
export function 痘痘数({ 痘痘调整, 断签天数, 气色, 有护肤计划, 今日甜, 今日油辣 }: 宠物状态): number {
  if (痘痘调整 !== null) return Math.min(6, Math.max(0, 痘痘调整));
  if (断签天数 >= 1) return 断签天数 >= 3 ? 6 : 2;
  if (气色 >= 100 && 有护肤计划) return 0;
  const 重口 = 今日甜 + 今日油辣;
  return 重口 >= 5 ? 2 : 重口 >= 3 ? 1 : 0;
}

function 取舞台造型(造型id: string): 舞台造型 {
  const 造型 = 列出全部造型().find(({ id }) => id === 造型id);
  return { 自己模型: 造型 ? 取造型模型地址(造型) : null, 自己装扮: 造型?.装扮 ?? null };
}

type 要同步的舞台 = Pick<小窝舞台, '应用' | '设置睡觉' | '设置场景'>;

/** 一趟还没走完时来的变化，合成下一趟。 */
export class 舞台同步 {
  private readonly 取舞台: () => 要同步的舞台 | null;
  private readonly 睡着中: () => boolean;
  private readonly 没上场: () => void;
  private 应用中 = false;
  private 待应用 = false;

  constructor(取舞台: () => 要同步的舞台 | null, 睡着中: () => boolean, 没上场: () => void) {
    this.取舞台 = 取舞台;
    this.睡着中 = 睡着中;
    this.没上场 = 没上场;
  }

  同步(): void {
    if (!this.取舞台()) return;
    this.待应用 = true;
    if (!this.应用中) void this.追上();
  }

  /** 一趟失败了，期间来的变化也不能丢。 */
  private async 追上(): Promise<void> {
    this.应用中 = true;
    while (this.待应用) {
      // Cleared before the pass, so a change arriving during it asks for another.
      this.待应用 = false;
      await this.走一趟().catch((错误: unknown) => {
        void 获得网页日志().warn('小窝舞台更新失败', 错误);
        if (!this.待应用) this.没上场();
      });
    }
    this.应用中 = false;
  }

  private async 走一趟(): Promise<void> {
    const 状态 = 取宠物状态();
    await this.取舞台()?.应用(取舞台造型(状态.当前造型));
    // The stage is fetched again after the wait, because it may have gone meanwhile.
    this.取舞台()?.设置睡觉(this.睡着中());
    this.取舞台()?.设置场景(取宠物场景(状态), 痘痘数(状态));
  }
}

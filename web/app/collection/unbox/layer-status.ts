/*
 * Tracks how many layers of one box have been opened, and turns each change into status text, a
 * spoken line, a local save and a queued submission. The constructor settles on a progress and
 * perhaps a pending hint; scene reports and flat-box taps both end in 应用拆掉一层, which replaces the
 * progress. 获得配置 must be read before 播断签台词, since speaking clears the hint that supplies 包回.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 填入文案, 英文单复数 } from '../../../toolkit/texts/pair';
import {
  保存拆层进度,
  取走断签提示,
  type 层参数,
  type 拆层进度,
  排队提交拆层进度,
  type 断签提示,
} from '../boxes/layer-progress';
import { 翻译固定文案 } from '../boxes/texts';
import type { 层配置, 拆层报告 } from '../scene/types';
import { 绒豆台词气泡 } from './speech-bubble';

function 再拆一层(进度: 拆层进度, 总层数: number): 拆层进度 {
  if (进度.已拆层数 >= 总层数) throw new Error('这个盒子的层已经拆完了');
  if (进度.已拆层数 >= 进度.上次进度) throw new Error('没有可拆的机会');
  return { ...进度, 已拆层数: 进度.已拆层数 + 1 };
}

/** 拆到第几层了：说给用户听，记在本机，报给服务。 */
export class 层状态界面 {
  readonly 状态条 = 创建元素('div', { className: '层状态条', role: 'status', hidden: true });
  readonly 台词 = 绒豆台词气泡();
  private readonly 用户id: string;
  private readonly 层: 层参数 | null;
  private readonly 补播: boolean;
  private readonly 送的盒子: { 剩余: number } | null;
  private 进度: 拆层进度 | null;
  private 待播: 断签提示 | null;
  private 台词定时: ReturnType<typeof setTimeout> | undefined;

  constructor(用户id: string, 层: 层参数 | null, 补播: boolean, 送的盒子: { 剩余: number } | null) {
    this.用户id = 用户id;
    this.层 = 层;
    this.补播 = 补播;
    this.送的盒子 = 送的盒子;
    this.进度 = 层?.进度 ?? null;
    const 提示 = 层 && !补播 && !送的盒子 ? 取走断签提示(用户id) : null;
    this.待播 = 提示?.盒号 === this.进度?.盒号 ? 提示 : null;
  }

  /** 已拆和可拆是现在的数：半路换成平面的盒子时，拆掉的层不再出现。 */
  获得配置(): 层配置 | null {
    if (!this.层) return null;
    const 配置 = this.进度
      ? { ...this.层.配置, 已拆层数: this.进度.已拆层数, 可拆层数: this.可拆层数() }
      : this.层.配置;
    if (this.待播?.类型 !== '包回') return 配置;
    const { 起始层号, 层数 } = this.待播;
    // The rewrapped range must lie inside the sequence and start at or after the opened layers.
    // With 3 layers and 1 opened, start 1 and count 2 pass; start 2 and count 2 reach 4 and fail,
    // leaving only the speech.
    const 说得通 = 层数 > 0 && 起始层号 + 层数 <= 配置.序列.length && 起始层号 >= 配置.已拆层数;
    return 说得通 ? { ...配置, 包回: { 起始层号, 层数 } } : 配置;
  }

  播断签台词(延迟: number): void {
    if (!this.待播) return;
    const 话 = 翻译固定文案(this.待播.类型 === '包回' ? '绒豆台词重新包回去' : '绒豆台词少了机会');
    this.待播 = null;
    if (延迟 <= 0) this.台词.说(话, true);
    else this.台词定时 = setTimeout(() => this.台词.说(话, true), 延迟);
  }

  可拆层数(): number {
    if (!this.层 || !this.进度) return 0;
    // With 上次进度 2, five layers and 1 opened this gives 1; the outer max keeps it from going
    // negative.
    return Math.max(0, Math.min(this.进度.上次进度, this.层.配置.序列.length) - this.进度.已拆层数);
  }

  更新状态条(): void {
    if (this.送的盒子) this.写(填入文案(翻译固定文案('送的盒子状态条'), { count: this.送的盒子.剩余 }));
    else if (this.层 && this.进度 && !this.补播) {
      const total = this.层.配置.序列.length;
      this.写(填入文案(翻译固定文案('拆层状态条'), { done: this.进度.已拆层数, total, ready: this.可拆层数() }));
    }
  }

  应用拆掉一层({ 是最后一层, 已拆, 总层数, 可拆 }: 拆层报告): void {
    if (this.送的盒子) {
      this.状态条.hidden = true;
      return;
    }
    if (!this.进度) return;
    try {
      this.进度 = 再拆一层(this.进度, 总层数);
      保存拆层进度(this.用户id, this.进度);
      // The final layer is saved locally but not queued.
      if (this.进度.已拆层数 < 总层数) 排队提交拆层进度(this.进度);
    } catch (错误) {
      void 获得网页日志().warn('记录拆层失败', 错误);
    }
    if (是最后一层) {
      this.状态条.hidden = true;
      return;
    }
    this.更新状态条();
    // With no chance left the count switches to layers remaining: 5 in total and 2 opened give 3.
    const count = 可拆 === 0 ? 总层数 - 已拆 : 可拆;
    const unit = 英文单复数(count, 'layer', 'layers');
    this.台词.说(填入文案(翻译固定文案(可拆 === 0 ? '绒豆台词还剩几层' : '绒豆台词攒着再拆'), { count, unit }), false);
  }

  /** 平面的盒子被点了一下。 */
  降级点击(): '开盒' | '提示' | 'done' {
    if (this.送的盒子 || !this.层 || !this.进度 || this.补播) return '开盒';
    const { 序列 } = this.层.配置;
    const 序号 = this.进度.已拆层数;
    const 可拆 = this.可拆层数();
    if (可拆 <= 0) return '提示';
    // The last layer is left uncounted here, because tapping it asks for the draw instead.
    if (序号 >= 序列.length - 1) return '开盒';
    const 层 = 序列[序号] ?? '盒盖';
    this.应用拆掉一层({ 序号, 层, 是最后一层: false, 已拆: 序号 + 1, 总层数: 序列.length, 可拆: 可拆 - 1 });
    return 'done';
  }

  清理(): void {
    clearTimeout(this.台词定时);
    this.台词.清理();
  }

  private 写(文字: string): void {
    this.状态条.textContent = 文字;
    this.状态条.hidden = false;
  }
}

/*
 * Builds the cards for the pet's three values and the bar shown when syncing fails. The cards' DOM
 * is made once, and 渲染 then rewrites text, bar width and data- attributes, which the stylesheet
 * turns into looks. The complexion card's click depends on 有计划, remembered from the last render.
 * The failure bar keeps no state beyond hidden and disabled, so its owner decides when to show it
 * or put it away.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建按钮 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 限到百分 } from '../pet/rules';
import type { 宠物状态 } from '../pet/types';
import { 翻译固定文案 } from '../texts';

type 状态卡依赖 = Record<'打开喝水抽屉' | '快捷记水' | '点饱腹' | '点气色去生成计划' | '点气色去首页', () => void>;
type 指标 = '饱腹' | '水分' | '气色';

/** 整张卡是一个按钮；加号是叠在它上面的另一个，读屏才分得清。 */
function 创建一张(指标: 指标, 点了: () => void, 加号?: HTMLElement) {
  const 值 = 创建元素('span', { className: '状态值' });
  const 条 = 创建元素('span', { className: '进度条' });
  const 钮 = 创建元素('button', {
    className: '状态钮',
    onclick: 点了,
    children: [
      创建元素('span', {
        className: '状态头',
        children: [
          创建元素('img', { src: 素材地址('小窝', 指标), alt: '', draggable: false }),
          创建元素('span', { className: '状态名', children: 翻译固定文案(`小窝${指标}`) }),
          ' ',
          值,
        ],
      }),
      创建元素('span', { className: '进度轨', children: 条 }),
    ],
  });
  return { 指标, 值, 条, 钮, 卡: 创建元素('div', { className: '状态卡', 'data-指标': 指标, children: [钮, 加号] }) };
}

export class 状态卡 {
  private readonly 元素组: ReturnType<typeof 创建一张>[];
  /**
   * Until the first render a tap on the complexion card leads to making a plan.
   */
  private 有计划 = false;

  constructor(容器: HTMLElement, 依赖: 状态卡依赖) {
    const 加号 = 创建元素('button', {
      className: '加号',
      ariaLabel: 翻译固定文案('小窝记水按钮'),
      children: 创建线条图标('plus', 16),
      onclick: () => 依赖.快捷记水(),
    });
    this.元素组 = [
      创建一张('饱腹', () => 依赖.点饱腹()),
      创建一张('水分', () => 依赖.打开喝水抽屉(), 加号),
      创建一张('气色', () => (this.有计划 ? 依赖.点气色去首页() : 依赖.点气色去生成计划())),
    ];
    容器.append(...this.元素组.map(({ 卡 }) => 卡));
  }

  取水分卡(): HTMLElement | undefined {
    return this.元素组.find(({ 指标 }) => 指标 === '水分')?.卡;
  }

  渲染(状态: 宠物状态, 睡着 = false): void {
    this.有计划 = 状态.有护肤计划;
    // Sleep silences the food and water warnings but not complexion, which warns below 30 (29
    // does, 30 does not) and needs a plan.
    const 低 = { 饱腹: !睡着 && 状态.饭点没喂, 水分: !睡着 && 状态.缺水, 气色: 状态.有护肤计划 && 状态.气色 < 30 };
    for (const { 指标, 卡, 钮, 值, 条 } of this.元素组) {
      // 还没读到的数不是 0。
      const 读到了 = 指标 === '气色' ? 状态.护肤计划已结束 !== undefined : 状态.已载入;
      // Requiring a finished read keeps a complexion that is still loading on the dash instead of
      // claiming there is no plan.
      const 无计划 = 读到了 && 指标 === '气色' && !状态.有护肤计划;
      const 百分比 = `${限到百分(状态[指标])}%`;
      if (无计划) 值.textContent = 翻译固定文案(状态.护肤计划已结束 ? '小窝护肤计划结束' : '小窝无护肤计划');
      else 值.textContent = 读到了 ? 百分比 : '–';
      条.style.width = 百分比;
      卡.setAttribute('data-低', String(低[指标]));
      卡.setAttribute('data-无计划', String(无计划));
      // An aria-label replaces the button's content for screen readers, so name and value are
      // repeated in it. It has to be rebuilt after the value is written, or it would announce the
      // previous number.
      if (指标 === '水分') 钮.ariaLabel = 钮.textContent + 双语('，', ', ') + 翻译固定文案('小窝记水按钮');
    }
  }
}

export class 同步失败条 {
  readonly 元素: HTMLElement;
  private readonly 按钮: HTMLButtonElement;

  constructor(重试: () => void) {
    this.按钮 = 创建按钮(翻译固定文案('小窝同步重试'), {
      大小: '小',
      onclick: () => {
        // Disabled before 重试 runs, so a second press cannot start another retry; 显示 enables it
        // again if the bar has to return.
        this.按钮.disabled = true;
        重试();
      },
    });
    this.元素 = 创建元素('div', {
      className: '同步失败条',
      role: 'status',
      hidden: true,
      children: [创建元素('span', { children: 翻译固定文案('小窝同步失败条') }), this.按钮],
    });
  }

  显示(): void {
    this.按钮.disabled = false;
    this.元素.hidden = false;
  }

  收起(): void {
    this.元素.hidden = true;
  }
}

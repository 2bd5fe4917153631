/*
 * Draws the button with the gift box and decides what it says and what a press does. Each drawing
 * asks 取盒子 for the box and keeps it in 画着的盒子, which the click handler reads later. A box with a
 * layer to open leads to opening it; otherwise a press gives a hint and a shake.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 信息提示 } from '../../../toolkit/overlay/toast';
import { 格式化数字 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 打开连续拆盒 } from '../../collection/boxes/chain';
import { 盒子可拆, 读取盲盒进度情况, type 首页盲盒 } from '../../collection/boxes/status';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 轻触反馈 } from '../../shell/native/haptics';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 翻译固定文案, 翻译项目词条 } from '../texts';
import { 取盒子, type 当天状态, 忘记盒子 } from './box-cache';

export type 礼盒参数 = 当天状态 & {
  导航: 页面上下文;
  宿主: ShadowRoot;
  重新渲染: () => void;
  未来: boolean;
  是今天: boolean;
};

type 盒子 = 首页盲盒 | null;

/** 重画只改按钮的样子，不换它的点击：点下去时看的是最近画出的盒子。 */
let 画着的盒子: 盒子 = null;

function 写标签({ 完成数, 总数, 如实标完, 未来, 是今天 }: 礼盒参数, 盒子: 盒子): string {
  if (未来) return `${格式化数字(总数)} ${翻译项目词条('项计划')}`;
  // An openable layer is named on past days too, ahead of the count for that day.
  if (盒子 && 盒子可拆(盒子)) return 双语('去拆一层', 'Open a layer');
  // 盒子说的是今天；看着过去的日子时，只说那天做了几项。
  if (盒子 && 是今天 && (如实标完 || 盒子.数据.openedToday)) {
    const { 情况, 还差天数 } = 读取盲盒进度情况(盒子);
    // After a layer was opened today the reminder about meals is left out, and the label falls
    // through to the days or the count.
    if (情况 === '还差三餐' && !盒子.数据.openedToday) return 翻译固定文案('还差三餐');
    if (还差天数 !== null) return 双语(`再 ${还差天数} 天`, `${还差天数} ${还差天数 === 1 ? 'day' : 'days'} to go`);
  }
  return `${格式化数字(完成数)}/${格式化数字(总数)} ${翻译固定文案('已完成')}`;
}

function 写提示(盒子: 盒子): string | null {
  if (!盒子) return null;
  const { 情况, 还差天数 } = 读取盲盒进度情况(盒子);
  if (情况 === '还差三餐') return 翻译固定文案('记好今天的三餐，盒子就攒一层');
  if (还差天数 === null) return null;
  return 双语(
    `再认真过 ${还差天数} 天，就能拆盒子了`,
    `${还差天数} more good ${还差天数 === 1 ? 'day' : 'days'} and you can open the box`,
  );
}

/** 抱着盒子的绒豆：说今天攒到哪里，能拆时带人去拆。 */
export function 创建礼盒(参数: 礼盒参数): HTMLElement {
  // 是今天 is taken out so that 当天 holds just the fields of 当天状态.
  const { 导航, 宿主, 重新渲染, 未来, 是今天: _, ...当天 } = 参数;
  // Future and empty days ask nothing and clear the box, so a press there cannot open one.
  画着的盒子 = 未来 || 当天.总数 === 0 ? null : 取盒子(当天, 重新渲染);
  const 可拆 = () => 画着的盒子 !== null && 盒子可拆(画着的盒子);
  const 点击 = () => {
    if (画着的盒子 && 可拆()) {
      轻触反馈();
      打开连续拆盒(导航, 宿主, 当天.用户id, 画着的盒子, () => {
        // The cached box still describes the state before opening, so it has to go before the
        // redraw asks again.
        忘记盒子();
        重新渲染();
      });
      return;
    }
    const 提示 = 写提示(画着的盒子);
    if (提示) 信息提示(提示);
    // With reduced motion the hint still appears, just without the shake.
    if (!减弱动效中()) 摇一摇(图);
  };
  const 图 = 创建元素('img', { src: 素材地址('绒豆', '抱盒'), alt: '', draggable: false });
  return 创建元素('button', {
    className: 可拆() ? 'protocol-gift ready' : 'protocol-gift',
    'data-focus': 'gift',
    onclick: 点击,
    children: [图, 创建元素('span', { children: 写标签(参数, 画着的盒子) })],
  });
}

function 摇一摇(图: HTMLElement): void {
  图.animate(
    [0, -8, 7, -3, 0].map((度) => ({ transform: `rotate(${度}deg)` })),
    { duration: 320 },
  );
}

/*
 * Builds the shared parts of a multi-step flow: header, footer, exit button and a waiting
 * placeholder that reuses the header. The exit lines up with the right edge of a centered 480px
 * column: in a layer 800px wide it sits 400 - 240 = 160px from the edge, and at 480px or less it
 * sits at 0.
 */
import { 创建元素, type 样式 } from '../../../toolkit/base';
import { 提示停在上面 } from '../../../toolkit/overlay/stage';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 轻触再 } from '../native/haptics';
import { 创建图标按钮, 创建顶栏 } from './controls';
import { 创建四段进度条 } from './progress';
import { 创建等候绒豆 } from './waiting-mascot';

const 页头外观 = {
  display: 'grid',
  gap: '8px',
  flexShrink: '0',
  padding: 'calc(var(--安全区顶部) + 4px) 0 4px',
} satisfies 样式;
const 页脚外观 = {
  position: 'relative',
  zIndex: '3',
  display: 'grid',
  flexShrink: '0',
  borderRadius: '28px 28px 0 0',
  background: 'var(--实色卡片背景)',
  boxShadow: '0 -8px 24px var(--深阴影颜色)',
} satisfies 样式;

/**
 * 隐藏进度 leaves the progress bar out of the header, which differs from drawing it at stage 0.
 */
export function 创建流程页头(标题: string, 阶段: number, 返回?: () => void, 隐藏进度 = false): HTMLElement {
  return 创建元素('header', {
    style: 页头外观,
    children: [
      !隐藏进度 && 创建四段进度条(阶段),
      创建元素('div', { 'data-flow-title': '', children: 创建顶栏({ 标题, 返回 }) }),
    ],
  });
}

/**
 * In the two-row layout an empty span stands in for a missing 次元素, so the 44px row is kept and the
 * main button stays at the same height from step to step. With 两行 false, a given 次元素 is ignored.
 */
export function 创建流程页脚(主元素: HTMLElement, 次元素?: HTMLElement, 两行 = true): HTMLElement {
  const 页脚 = 创建元素('footer', {
    style: {
      ...页脚外观,
      ...(两行
        ? { gridTemplateRows: 'auto 44px', padding: '8px 28px calc(22px + var(--安全区底部))' }
        : { padding: '10px 28px calc(12px + var(--安全区底部))' }),
    },
    children: 两行 ? [主元素, 次元素 ?? 创建元素('span')] : 主元素,
  });
  return 提示停在上面(页脚);
}

/** 一段流程的出口，在标题那一行的右边。它属于装着各页的那一层：从第一帧起就在，换页、等待和出错时都不动。 */
export const 创建流程出口 = (离开: () => void, 名称 = 双语('稍后继续', 'Continue later')): HTMLButtonElement =>
  创建图标按钮('close', 名称, {
    'data-flow-exit': '',
    style: {
      position: 'absolute',
      top: 'calc(var(--安全区顶部) + 4px)',
      right: 'max(0px, 50% - 240px)',
      zIndex: 'var(--层级-弹层)',
    },
    onclick: 轻触再(离开),
  });

/** 这一步的内容还在路上；给了标题就带上页头。`马上` 是接着别的等待画面来的，不再淡入。 */
export function 创建流程占位背景(阶段?: number, 标题 = '', 马上 = false): HTMLElement {
  // Stage 0 still gets a header because the test is against undefined; a title passed without a
  // stage is not shown.
  return 创建元素('div', {
    'data-flow-waiting': '',
    style: { position: 'relative', width: '100%', height: '100%', background: 'var(--引导页面背景)' },
    children: [阶段 !== undefined && 创建流程页头(标题, 阶段), 创建等候绒豆(翻译固定文案('正在为你准备…'), 马上)],
  });
}

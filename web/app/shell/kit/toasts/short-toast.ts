/*
 * Puts one sentence at the top edge with a stay of 1500 ms. The exported functions all go through
 * 说 and differ in wording and in 要紧, which is true for the two that report something lost or
 * failed.
 */
import { 创建元素, type 样式 } from '../../../../toolkit/base';
import { 上台 } from '../../../../toolkit/overlay/stage';
import { 双语 } from '../../../../toolkit/texts/pair';

/** 一句话的样子；顶部能按的那种也是它。 */
export const 短提示外观 = {
  boxSizing: 'border-box',
  maxWidth: 'calc(100vw - 48px)',
  padding: '10px 18px',
  borderRadius: '999px',
  background: 'var(--实色卡片背景)',
  color: 'var(--文字颜色)',
  boxShadow: 'var(--深阴影)',
  fontSize: 'var(--字号-正文)',
  overflowWrap: 'anywhere',
  textAlign: 'center',
} satisfies 样式;

const 说 = (文字: string, 要紧: boolean) =>
  void 上台(创建元素('div', { style: 短提示外观, children: 文字 }), { 文字, 位置: '顶边', 停留: 1500, 要紧 });

/** 一两秒就走的一句话，长的等人读完。 */
export const 显示短提示 = (文字: string): void => 说(文字, false);

/** 他以为留住了的没留住：不说，他就不知道。 */
export const 提示没留住 = (文字: string): void => 说(文字, true);

/** 人已经关上面板去了别处，要看清是哪一件没成。 */
export const 提示离开后没成 = (什么事: string, 原因: string): void =>
  说(双语(`“${什么事}”没有成功：${原因}`, `“${什么事}” didn’t go through. ${原因}`), true);

/*
 * Builds the two small pieces shared by the manual form and the candidate rows: a labelled number
 * field with its unit, and a message line whose role decides how it is announced.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import type { 数字单位, 数字框 } from '../../shell/kit/number-input';

export const 创建食物数值栏 = (名称: string, 单位: 数字单位, { 输入 }: 数字框): HTMLLabelElement =>
  创建元素('label', {
    className: 'diet-food-field',
    children: [
      名称,
      创建元素('span', {
        className: 'diet-food-value',
        children: [输入, 创建元素('small', { children: 单位 }), 创建线条图标('edit', 14)],
      }),
    ],
  });

/** 没有话的时候不占地方。 */
export const 创建消息行 = (role: 'status' | 'alert'): HTMLParagraphElement =>
  创建元素('p', { className: 'diet-message', role });

/*
 * Builds decorative image elements from one asset group, with an empty alt so that screen readers
 * skip them.
 */
import { type 素材名, 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';

export type 设计图标名 = 素材名<'餐次'>;

/** 画出来的图标，只作装饰；要跟着文字变色的用 `创建线条图标`。 */
export const 创建设计图标 = (名称: 设计图标名, 尺寸 = 44): HTMLImageElement =>
  创建元素('img', { src: 素材地址('餐次', 名称), alt: '', width: 尺寸, height: 尺寸, draggable: false });

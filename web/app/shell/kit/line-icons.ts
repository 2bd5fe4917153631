/*
 * Draws a named icon path as an SVG of adjustable size and stroke width.
 */
import { type 图标名, 图标路径 } from '../../../toolkit/icon-paths';
import { 画线条 } from '../../../toolkit/icons';

export type 线条图标名 = 图标名;

export const 创建线条图标 = (名称: 图标名, 尺寸 = 20, 线宽 = 2): SVGSVGElement => 画线条([图标路径[名称]], 尺寸, 线宽);

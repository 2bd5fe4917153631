/*
 * Photographs a clay food at a shared tilt, frames it square and encodes it.
 */
import type { 食物图标id } from '../web/app/nest/food-icons';
import { 食物们, 食物俯角 } from './clay/foods';
import { 剪下, 装框 } from './cutout';
import { 出图 } from './picture';

export const 画食物 = (id: 食物图标id, 边长: number): string =>
  出图(装框(剪下(id, 食物们[id](), { 每单位: 边长 * 0.6, 俯: 食物俯角, 最细步: 0.018 }), 边长), 0.8);

import { 主题们 } from '../subjects';
import { 删除账号 } from './delete-account';
import type { 服务函数 } from './function';
import { 记下生成设置 } from './save-generation-settings';

/** `call-function` 的名字 → 做事的函数。 */
export const 服务函数表: ReadonlyMap<string, 服务函数> = new Map([
  删除账号,
  记下生成设置,
  ...主题们.flatMap(({ 函数们 = [] }) => 函数们),
]);

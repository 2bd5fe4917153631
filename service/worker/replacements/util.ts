/* 线程里顶替 node:util。 */

export { format } from '../../../web/toolkit/contracts/log';

type 类 = { prototype: object; super_?: unknown };

export function inherits(子?: 类, 父?: 类): void {
  if (!子 || !父) return;
  子.super_ = 父;
  // Relinking the prototype, not replacing it, keeps methods already defined on the child.
  Object.setPrototypeOf(子.prototype, 父.prototype);
}

export function promisify<参数 extends unknown[], 值>(
  操作: (...参数们: [...参数, (错误: unknown, 值: 值) => void]) => void,
): (...参数们: 参数) => Promise<值> {
  // The operation must take its callback last; any falsy error counts as success.
  return (...参数们) => new Promise((完成, 失败) => 操作(...参数们, (错误, 值) => (错误 ? 失败(错误) : 完成(值))));
}

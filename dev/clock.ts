/**
 * Replaces the global Date with a proxy that shifts the present by an offset, and keeps the real
 * one for reading the time and for restoring at zero.
 */
const 真的Date = globalThis.Date;
let 偏移 = 0;

/** 把整个进程或页面的钟拨到别处；开发时用它走过夜里三点、走完一周。 */
export function 拨动时钟(毫秒: number): void {
  偏移 = 毫秒;
  globalThis.Date = 偏移 === 0 ? 真的Date : 拨过的Date;
}

export function 获得时钟偏移(): number {
  return 偏移;
}

const 现在 = () => 真的Date.now() + 偏移;

const 拨过的Date: DateConstructor = new Proxy(真的Date, {
  // Only a call without arguments is shifted; a date that is given stays as it is.
  construct: (目标, 参数, 新目标): object =>
    Reflect.construct(目标, 参数.length === 0 ? [现在()] : 参数, 新目标 === 拨过的Date ? 目标 : 新目标),
  apply: () => new 真的Date(现在()).toString(),
  get: (目标, 名) => (名 === 'now' ? 现在 : Reflect.get(目标, 名)),
});

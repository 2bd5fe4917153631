/**
 * Provides a promise that is settled from outside, and a wait with a time limit that leaves the
 * task running.
 */
type 待定<T> = { 结果: Promise<T>; 完成(值: T): void; 失败(错误: unknown): void };

/** 等别处来完成的。没有人等着时失败，也不算没接住。 */
export function 创建待定<T = void>(): 待定<T> {
  const 两头 = {} as Omit<待定<T>, '结果'>;
  // The executor runs synchronously, so both functions are in place before the return.
  const 结果 = new Promise<T>((完成, 失败) => Object.assign(两头, { 完成, 失败 }));
  结果.catch(() => undefined);
  return { 结果, ...两头 };
}

/** 等不到就答 `否则`；任务照样在做。 */
export function 最多等<T, const 别的 = null>(
  任务: T | Promise<T>,
  毫秒: number,
  否则 = null as 别的,
): Promise<Awaited<T> | 别的> {
  let 计时: ReturnType<typeof setTimeout> | undefined;
  const 到了 = new Promise<别的>((完成) => {
    计时 = setTimeout(() => 完成(否则), 毫秒);
  });
  // A quick result also clears the timer, which would otherwise stay pending.
  return Promise.race([任务, 到了]).finally(() => clearTimeout(计时));
}

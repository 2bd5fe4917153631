import { 获得网页日志 } from '../../../toolkit/contracts/log';

/** 只是不再等，任务照样在做。 */
export function 最多等<T>(任务: Promise<T>, 毫秒: number): Promise<T | '超时'> {
  return new Promise((完成, 失败) => {
    const 计时 = setTimeout(() => 完成('超时'), 毫秒);
    void 任务.then(完成, 失败).finally(() => clearTimeout(计时));
  });
}

/** 挂断的每一步都不许拦住下一步。 */
export async function 限时记录(标签: string, 任务: Promise<unknown>, 毫秒: number): Promise<void> {
  try {
    if ((await 最多等(任务, 毫秒)) === '超时') void 获得网页日志().warn(`语音挂断步骤超时，不再等待：${标签}`);
  } catch (错误) {
    void 获得网页日志().warn(`语音挂断步骤失败：${标签}`, 错误);
  }
}

/*
 * Waits for a task up to a limit and turns both timeout and failure into a logged warning. The
 * task itself isn't cancelled.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 最多等 } from '../../../toolkit/contracts/waiting';

/** 挂断的每一步都不许拦住下一步。 */
export async function 限时记录(标签: string, 任务: Promise<unknown>, 毫秒: number): Promise<void> {
  try {
    if ((await 最多等(任务, 毫秒, '超时')) === '超时') void 获得网页日志().warn(`语音挂断步骤超时，不再等待：${标签}`);
  } catch (错误) {
    void 获得网页日志().warn(`语音挂断步骤失败：${标签}`, 错误);
  }
}

import * as z from 'zod';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 环境变量 } from '../../../toolkit/contracts/settings';
import { API管理器 } from '../../../toolkit/request/api-manager';

/** 如实说了“今天没做”的计划项目，和“这顿没吃”的餐次。 */
export type 标记种类 = '协议任务' | '餐次';
export type 如实标记 = { 种类: 标记种类; 业务日期: string; 目标id: string };
/** 里面是 `标记键`。 */
export type 如实标记集 = ReadonlySet<string>;

export const 标记键 = (种类: 标记种类, 业务日期: string, 目标id: string): string => `${种类}|${业务日期}|${目标id}`;

const 标记们模式 = z.looseObject({
  marks: z.array(z.object({ kind: z.string(), businessDate: z.string(), targetId: z.string() })),
});

/** 盲盒状态的回答里带着它们；已经读过状态的页面不必再问一次。 */
export function 取出如实标记(盲盒状态: unknown): Set<string> {
  const { marks } = 标记们模式.parse(盲盒状态);
  return new Set(marks.map(({ kind, businessDate, targetId }) => 标记键(kind as 标记种类, businessDate, targetId)));
}

/** 不知道时答 null，不惊动用户：没有标记照样能打卡。 */
export async function 读取如实记录标记(): Promise<Set<string> | null> {
  // 标记只存在远程服务上。
  if (环境变量.BUILD_TARGET === 'pure-frontend') return null;
  try {
    const 响应 = await API管理器.请求postJson('/api/project/vorbel/collection/status', { supportedSeriesIds: [] });
    if (响应.status !== 'success') throw new Error(String(响应.data));
    return 取出如实标记(响应.data);
  } catch (错误) {
    void 获得网页日志().warn('读取如实记录标记失败', 错误);
    return null;
  }
}

/** 失败时已经提示过用户，并且抛出。计划项目还要说是哪份计划。 */
export async function 提交如实标记(
  { 种类, 业务日期, 目标id }: 如实标记,
  marked: boolean,
  计划id?: string,
): Promise<void> {
  await API管理器.请求postJson并处理错误('/api/project/vorbel/collection/mark', {
    kind: 种类,
    targetId: 目标id,
    ...(计划id !== undefined && { protocolId: 计划id }),
    businessDate: 业务日期,
    marked,
  });
}

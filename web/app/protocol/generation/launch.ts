/*
 * Starts a skin guide task, or joins the one already running, and reports to analytics how it
 * went. The shared state is 说明书生成: the running task is read from it, and the last failure is taken
 * out so that its answers carry over into the new attempt. The analytics part hangs off the task's
 * own promise and nobody waits for it, so it cannot delay the caller.
 */
import { 是中止错误 } from '../../../toolkit/contracts/abort';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { type 漏斗事件名, 记录漏斗事件 } from '../../shell/analytics/funnel';
import { 读取采纳中报告id } from './adoption';
import { 创建说明书生成任务, type 生成缘由, 说明书生成, type 说明书生成任务, 运行说明书生成 } from './guide-task';

/** 说明书正在写，或者正按它排计划。 */
export const 有事在跑 = (): boolean => 说明书生成.当前任务 !== null || 读取采纳中报告id() !== null;

export type 漏斗信息 = { 用户id: string; 首次: boolean; 类别数: number; 有护肤品: boolean; 共同字段: JSON对象 };

async function 记录生成漏斗(
  { 任务 }: 说明书生成任务,
  { 用户id, 首次, 类别数, 有护肤品, 共同字段 }: 漏斗信息,
): Promise<void> {
  const [开始, 监听] = [Date.now(), new AbortController()];
  let 到过后台 = document.hidden;
  document.addEventListener('visibilitychange', () => (到过后台 ||= document.hidden), { signal: 监听.signal });
  const 记录 = (事件: 漏斗事件名, 字段: JSON对象) => void 记录漏斗事件(用户id, 事件, { ...共同字段, ...字段 });
  记录('prescription_generate_started', { first_time: 首次, categories_count: 类别数, has_skincare: 有护肤品 });
  // Three outcomes: null is success, an object is failure, and undefined is an abort, which
  // matches neither check below and so records nothing more.
  const 失败 = await 任务.then(
    (结果) => {
      if (结果.成功) return null;
      const 待确认 = 结果.错误码 === 'assets_pending';
      return { error_kind: 待确认 ? 结果.错误码 : 'server', ...(!待确认 && { error_code: 结果.错误码 }) };
    },
    (错误: unknown) => (是中止错误(错误) ? undefined : { error_kind: 'network' }),
  );
  监听.abort();
  const ms = Date.now() - 开始;
  if (失败) 记录('prescription_generate_failed', { ...失败, was_backgrounded: 到过后台, ms });
  if (失败 === null) 记录('prescription_generate_succeeded', { ms });
}

/** 已经有一次在跑，就答那一次；上一次没成，就接着它的回答再来。 */
export function 启动说明书生成(缘由: 生成缘由, 漏斗?: 漏斗信息): 说明书生成任务 {
  const { 当前任务, 最近生成失败: 上次 } = 说明书生成;
  if (当前任务) return 当前任务;
  说明书生成.最近生成失败 = null;
  const 任务 = 创建说明书生成任务(null, Date.now(), {
    原因: 缘由.原因 ?? 上次?.原因,
    复盘: 缘由.复盘 ?? 上次?.复盘,
    原有草稿: 上次?.原有草稿 === undefined ? 缘由.原有草稿 : 上次.原有草稿,
  });
  if (漏斗) void 记录生成漏斗(任务, 漏斗);
  运行说明书生成(任务, 上次 !== null).catch((错误: unknown) => 获得网页日志().warn('开始生成说明书失败', 错误));
  return 任务;
}

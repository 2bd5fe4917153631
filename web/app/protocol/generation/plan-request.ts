/*
 * Sends the direct request for a plan and keeps one record per user of how it is going. Callers
 * that arrive while a request is running get the same promise, so they share one result. The
 * record outlives the request, which lets other pages read the last status and start time. A
 * session reset clears the records.
 */
import type { 回答, 正文 } from '../../../toolkit/contracts/api/contract';
import { 生成协议契约 } from '../../../toolkit/contracts/api/guide';
import { 安静取得 } from '../../../toolkit/request/call';
import { 接口请求错误 } from '../../../toolkit/request/failure-texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 确保AI同意 } from '../../shell/consent/ai-consent';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 监听会话重置 } from '../../shell/session/signals';
import { 排到底, 计划已换新, 读最新计划 } from './adoption';
import { 协议重排进行中, 确保协议生成订阅 } from './plan-stream';
import { 拒绝原因文案 } from './refusals';
import { 通知生成状态变化 } from './state';
import { 翻译固定文案 } from './texts';

type 协议回答 = 回答<typeof 生成协议契约>;
type 请求记录 = { 状态: 'generating' | 'succeeded' | 'failed'; 开始时间: number; 结果: Promise<协议回答> | null };

const 请求们 = new Map<string, 请求记录>();
监听会话重置(() => 请求们.clear());

const 取记录 = (用户id = 获得当前用户id()) => 请求们.get(用户id ?? '');
export const 读取协议生成状态 = (用户id?: string) => 取记录(用户id)?.状态;
export const 协议生成开始时间 = (用户id?: string) => 取记录(用户id)?.开始时间;

async function 生成(用户id: string, 记录: 请求记录, 数据: 正文<typeof 生成协议契约>): Promise<协议回答> {
  try {
    // Remembered before sending, so that a plan with a different id can be recognised as the new
    // one.
    const 原来的 = (await 读最新计划())?._id;
    const 送 = async () => {
      const 回答 = await 安静取得(生成协议契约, 数据);
      // A refusal arrives as an ordinary answer. It is turned into an error here so that callers
      // meet one kind of failure, with words fit to show.
      if (回答.success === true) return 回答;
      const 文案 = 拒绝原因文案(回答.error, 回答.pendingCount) ?? 翻译固定文案('协议生成失败，请稍后重试。');
      throw new 接口请求错误(文案, 回答.error ?? null);
    };
    // No answer at all from 排到底 is taken as a plain success.
    const 回答 = (await 排到底(送, ({ _id }) => _id !== 原来的)) ?? { success: true };
    // 计划已经有了：读它是页面的事，这会儿读不到也不算没排成。
    计划已换新(用户id);
    记录.状态 = 'succeeded';
    // 让进度条来得及走到头。
    await new Promise((到点) => setTimeout(到点, 1100));
    return 回答;
  } catch (错误) {
    记录.状态 = 'failed';
    throw 错误;
  } finally {
    // Clearing this allows the next request. Until then, the 1.1 seconds above included, new
    // callers still join this one.
    记录.结果 = null;
    通知生成状态变化();
  }
}

/** 不经过草稿，直接请服务排一份计划。 */
export async function 请求生成协议(数据: 正文<typeof 生成协议契约>): Promise<协议回答> {
  await 确保AI同意('protocol');
  const 用户id = 获得当前用户id();
  if (!用户id) throw new Error('请登录后再生成护肤计划');
  if (!取记录(用户id)?.结果) await 确保协议生成订阅().catch(() => undefined);
  // Read again after the await above, because another call may have started a request in the
  // meantime.
  const 在等的 = 取记录(用户id)?.结果 ?? null;
  if (在等的 !== null) return 在等的;
  if (协议重排进行中())
    throw new 接口请求错误(
      双语('计划正在重排，排好以后再试。', 'Your plan is being rebuilt. Try again when it is done.'),
    );
  const 记录: 请求记录 = { 状态: 'generating', 开始时间: Date.now(), 结果: null };
  请求们.set(用户id, 记录);
  记录.结果 = 生成(用户id, 记录, 数据);
  通知生成状态变化();
  return 记录.结果;
}

/*
 * Uploads a face photo for skin analysis and keeps one app-wide task that can outlive the page
 * that started it. Starting creates the task and returns its promise; handing over adds the
 * question scores, after which this module waits for the result, works out the type and saves it.
 * Listeners learn of changes through a signal, and a session reset drops the task. Handing over
 * requires a started task.
 */
import type { 回答 } from '../../../toolkit/contracts/api/contract';
import { 肤质分析契约 } from '../../../toolkit/contracts/api/skin';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 安静调用 } from '../../../toolkit/request/call';
import { 获得接口错误提示, 读不懂码, 超时码 } from '../../../toolkit/request/failure-texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 确保AI同意 } from '../../shell/consent/ai-consent';
import { 压缩照片 } from '../../shell/data/compress-photo';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 创建信号, 监听会话重置 } from '../../shell/session/signals';
import { 保存肤质档案 } from './answers';
import { 写入测肤存档 } from './marks';
import { type 补充分数, 补齐分数, 计算肤质类型 } from './types';

export type 肤质分析结果 = 回答<typeof 肤质分析契约>;
export class 照片质量错误 extends Error {}

const 重试间隔 = 1500;
/** 通常十秒左右：等到这时还没有，就该给人别的路了。 */
const 算久等 = 20_000;
const 分析时限 = 60_000;

export async function 上传肤质照片(文件: File): Promise<肤质分析结果> {
  const 用户id = 获得当前用户id();
  await 确保AI同意('skin');
  const file = await 压缩照片(文件, 'skin.jpg');
  const 发 = () => {
    // 一个人的脸不能用下一个人的名义发出去。
    if (获得当前用户id() !== 用户id) throw new DOMException('已经换了人', 'AbortError');
    return 安静调用(肤质分析契约, { file, locale: 获得当前语言() }, { 时限: 分析时限 });
  };
  let 响应 = await 发();
  // 慢的、读不懂的，再来一遍也一样，只是让服务更忙。
  const 不必再来 = 响应.data === 超时码 || 响应.data === 读不懂码;
  // One more try after 1.5 seconds, for unexpected failures other than a timeout or an unreadable
  // reply, and for this one named failure.
  if ((响应.status === 'unexpected' && !不必再来) || 响应.data === '肤质分析失败') {
    await new Promise((到了) => setTimeout(到了, 重试间隔));
    响应 = await 发();
  }
  if (响应.status === 'success') return 响应.data;
  if (响应.status === 'fail' && 响应.data === '照片质量不足')
    throw new 照片质量错误(响应.detail || 双语('照片不太清晰', 'The photo is not clear enough'));
  throw new Error(获得接口错误提示(响应));
}

export type 肤质后台任务 = {
  用户id: string | null;
  文件: File;
  分析: Promise<肤质分析结果>;
  开始: number;
  /** 移交时才有。 */
  补充分数: 补充分数 | null;
  状态: '分析中' | '已保存' | '失败';
  错误: unknown;
};

/** 整个应用只有一个位子，所以分析可以比测试页活得久。 */
let 当前: 肤质后台任务 | null = null;
const [说变了, 听变化] = 创建信号();
export const 监听肤质后台状态 = 听变化;

/** 没移交的分析还归测试页管，别处不用等它。 */
export const 肤质后台状态 = () => (当前?.补充分数 ? 当前.状态 : '无');
export const 肤质后台错误 = (): unknown => 当前?.错误;

/** 这一次分析等得久了就叫一声；答一个不再等的函数。 */
export function 久等以后(做: () => void): () => void {
  const 已等 = 当前 ? performance.now() - 当前.开始 : 0;
  // Counts from the start of the analysis, not from this call: after 15 seconds, 5 remain; past
  // 20, the timer fires with no added delay.
  const 计时 = setTimeout(做, Math.max(0, 算久等 - 已等));
  return () => clearTimeout(计时);
}

export function 丢弃肤质后台分析(): void {
  当前 = null;
  说变了();
}
监听会话重置(丢弃肤质后台分析);

export function 开始肤质后台分析(文件: File): Promise<肤质分析结果> {
  const 分析 = 上传肤质照片(文件);
  // Marks the rejection as handled in case nobody awaits it yet; the returned promise still
  // rejects for its caller.
  分析.catch(() => undefined);
  当前 = { 用户id: 获得当前用户id(), 文件, 分析, 开始: performance.now(), 补充分数: null, 状态: '分析中', 错误: null };
  return 分析;
}

/** 问题答完了而照片还在分析：由这里等它，算出类型存进档案。失败只留在状态里。 */
export function 移交肤质分析(补充: 补充分数): void {
  if (!当前) throw new Error('没有可以移交的肤质分析');
  当前.补充分数 = { ...补充 };
  说变了();
  void 运行肤质后台任务(当前, 当前.补充分数);
}

export function 重试肤质后台分析(): void {
  if (!当前?.补充分数) return;
  const { 文件, 补充分数 } = 当前;
  // The new task is in place as soon as this call returns, so the handover on the next line
  // attaches to it and not to the failed one.
  void 开始肤质后台分析(文件);
  移交肤质分析(补充分数);
}

async function 运行肤质后台任务(任务: 肤质后台任务, 补充: 补充分数): Promise<void> {
  try {
    const 所见 = await 任务.分析;
    // A task replaced or dropped while waiting must not save its result.
    if (当前 !== 任务) return;
    await 保存肤质档案(任务.用户id, 计算肤质类型(补齐分数(所见), 补充, true), null);
    // 在这以前重新载入的话，照片没了，三个回答还在。
    写入测肤存档(null);
    任务.状态 = '已保存';
  } catch (错误) {
    if (当前 === 任务) void 获得网页日志().warn('肤质后台任务失败', 错误);
    任务.状态 = '失败';
    任务.错误 = 错误;
  }
  if (当前 === 任务) 说变了();
}

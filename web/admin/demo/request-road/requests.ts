/*
 * Holds the requests behind the demo: sign-in by code, sample upload, followed progress,
 * reachability, and the development switches for outages and rules. Tokens are passed in and
 * handed back as values, and nothing is stored here. Whatever is opened for a single run, a push
 * connection or a rule, is closed in a finally block.
 */
import * as z from 'zod';
import { 素材地址 } from '../../../toolkit/assets';
import { 宽读, type 推送消息 } from '../../../toolkit/contracts/api/contract';
import { 示例进度契约 } from '../../../toolkit/contracts/api/demo';
import { 上传图片契约 } from '../../../toolkit/contracts/api/files';
import { 登录状态契约 } from '../../../toolkit/contracts/api/session';
import { 手机登录契约, 核对验证码契约 } from '../../../toolkit/contracts/api/sign-in';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静调用, 调用 } from '../../../toolkit/request/call';

/**
 * testCode may be absent, so callers need a fallback.
 */
const 验证信息 = z.object({ verificationId: z.string(), testCode: z.string().optional() });

/** 这组演示的请求。登录得来的令牌只留在演示里，不换掉页面自己的。 */

export const 要验证码 = (phone: string) => 调用(宽读(手机登录契约, 验证信息), { phone });

export async function 用验证码登录(phone: string, verificationId: string, code: string): Promise<string> {
  const { timeZone } = Intl.DateTimeFormat().resolvedOptions();
  return (await 调用(核对验证码契约, { phone, verificationId, code, timeZone })).token;
}

/** 给出文件的路径。 */
export async function 上传示例图片(授权token: string): Promise<string> {
  const files = await (await fetch(素材地址('绒豆', '微笑'))).blob();
  return (await 调用(上传图片契约, { kind: 'avatar', files }, { 授权token })).url;
}

/** 回答到了就关上推送连接。 */
export async function 跟随进度(当推送: (进度: 推送消息<typeof 示例进度契约>) => void): Promise<void> {
  const 控制器 = new AbortController();
  try {
    await 调用(示例进度契约, {}, { 信号: 控制器.signal, 当推送 });
  } finally {
    // Runs after an answer and after an error. Aborting a request that has already settled does
    // not change its result.
    控制器.abort();
  }
}

export async function 连得上服务(): Promise<boolean> {
  // A refusal also proves that the service answered, so only the status unexpected counts as
  // unreachable.
  return (await 安静调用(登录状态契约, {})).status !== 'unexpected';
}

export async function 关上端口(seconds: number): Promise<void> {
  await API管理器.请求postJson并处理错误('/api/dev/offline', { seconds });
}

/** 只在这一次请求期间让替身捣乱；开发者自己加的规则不动。 */
export async function 捣乱期间<T>(规则: JSON对象 & { path: string }, 做: () => Promise<T>): Promise<T> {
  // Outside the try: if the rule cannot be set, 做 does not run and there is nothing to remove.
  await API管理器.请求postJson并处理错误('/api/dev/rules', 规则);
  try {
    // The await matters: returning the bare promise would run the cleanup, and drop the rule,
    // while the request is still under way.
    return await 做();
  } finally {
    const 正文 = JSON.stringify({ path: 规则.path });
    await API管理器.通用请求('/api/dev/rules', { 'Content-Type': 'application/json' }, 'DELETE', 正文);
  }
}

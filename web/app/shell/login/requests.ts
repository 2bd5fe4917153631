/*
 * Makes the server calls for signing in by phone and works out which sign-in method applies.
 * Asking with a phone number yields either a token or verification data; in the second case the
 * code is sent back with the matching verificationId. Tokens are stored here and not returned, so
 * callers only learn that sign-in succeeded. Failures are thrown for the caller to word.
 */
import * as z from 'zod';
import { 宽读 } from '../../../toolkit/contracts/api/contract';
import { 发送验证码契约, 手机登录契约, 核对验证码契约 } from '../../../toolkit/contracts/api/sign-in';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静取得 } from '../../../toolkit/request/call';
import { 读取归因凭据 } from '../native/attribution';
import { 读取登录设备 } from '../native/device';
import { VorbelAppleAuth, 有插件, 获得平台 } from '../native/plugins';
import { 登录时区 } from '../session/business-day';

export const 验证信息模式 = z.object({
  verificationId: z.string(),
  retryAfterSeconds: z.number(),
  /** 服务没有真的发短信时才有。 */
  testCode: z.string().optional(),
});
/**
 * The action field selects the shape, so a login answer without a token is rejected.
 */
const 登录回答模式 = z.discriminatedUnion('action', [
  z.object({ action: z.literal('login'), token: z.string() }),
  验证信息模式.extend({ action: z.literal('verify') }),
]);
export type 验证信息 = z.infer<typeof 验证信息模式>;

/** 真正登录的那一步都带着它；没有时区，服务不让人登录。 */
export async function 读取登录环境() {
  // The two reads do not depend on each other, so they run side by side; if either rejects,
  // sign-in stops before its request.
  const [attribution, device] = await Promise.all([读取归因凭据(), 读取登录设备()]);
  return { attribution, device, timeZone: 登录时区() };
}

/** 答 login 时已经登录了；通常还要短信验证码。 */
export async function 提交手机号登录(
  phone: string,
  信号?: AbortSignal,
): Promise<{ action: 'login' } | ({ action: 'verify' } & 验证信息)> {
  // This step sends only the device; the full environment follows with the code.
  const 正文 = { phone, device: await 读取登录设备() };
  const 回答 = await 安静取得(宽读(手机登录契约, 登录回答模式), 正文, { 信号 });
  if (回答.action === 'verify') return 回答;
  API管理器.设置token(回答.token);
  return { action: 'login' };
}

export async function 提交短信验证码(
  phone: string,
  code: string,
  verificationId: string,
  信号?: AbortSignal,
): Promise<void> {
  const 正文 = { phone, code, verificationId, ...(await 读取登录环境()) };
  const 回答 = await 安静取得(核对验证码契约, 正文, { 信号 });
  API管理器.设置token(回答.token);
}

/** 换绑手机号用它。 */
export async function 发送绑定验证码(phone: string, 信号?: AbortSignal): Promise<验证信息> {
  // Returns verification data without touching the stored token.
  return 安静取得(宽读(发送验证码契约, 验证信息模式), { phone }, { 信号 });
}

const 市场方式 = { domestic: 'phone', overseas: 'apple' } as const;
const 市场模式 = z.object({ market: z.enum(['domestic', 'overseas']) });

/** 只有海外商店的苹果手机用 Apple 登录。 */
export async function 读取登录方式(): Promise<'phone' | 'apple'> {
  // Other platforms use phone sign-in without calling the plugin.
  if (获得平台() !== 'ios') return 'phone';
  if (!有插件('VorbelAppleAuth')) throw new Error('当前安装包暂不支持 Apple 登录，请更新后再试。');
  // A market other than the two listed fails the parse, and the login page then shows its reload
  // button.
  return 市场方式[市场模式.parse(await VorbelAppleAuth.getLoginMarket()).market];
}

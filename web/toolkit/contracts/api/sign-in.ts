/*
 * Signs a user in by phone code or through Apple. Both sending contracts answer with a
 * `verificationId`, which goes back with the phone number and the six-digit code in exchange for a
 * token. Apple sign-in gets its token in one call. The contracts are public, since the caller has
 * no token yet.
 */
import * as z from 'zod';
import { IANA时区Schema } from '../business-date';
import { 编号文本, 限长文本 } from '../limited-text';
import { 定契约, 应用前缀 } from './contract';

/**
 * Eleven digits starting with 1 and nothing else: `10000000000` passes, while a `+86` prefix,
 * spaces or dashes fail.
 */
export const 手机号模式 = z.string().regex(/^1\d{10}$/);

/** 设备编号是客户端自己写的，只作记录，不能证明身份。 */
const 设备模式 = z.object({ id: 限长文本(200), source: 限长文本(50) });

export const 验证信息模式 = z.object({
  verificationId: z.string(),
  retryAfterSeconds: z.int(),
  /** 只有不发短信的测试服务才给；给了，谁都登得进别人的账号。 */
  testCode: z.string().optional(),
});

/**
 * Phone binding spreads this list into its own failures, so a text changed here changes there too.
 */
export const 验证码错误 = [
  '验证码已失效，请重新获取',
  '验证码不正确',
  '验证码错误次数太多，请重新获取',
  '尝试次数太多，请稍后再试',
] as const;

export const 手机登录契约 = 定契约({
  路径: `${应用前缀}auth/phone`,
  身份: '公开',
  仅远端: true,
  正文: z.object({ phone: 手机号模式, device: 设备模式.optional() }),
  成功: 验证信息模式.extend({ action: z.literal('verify') }),
});

export const 发送验证码契约 = 定契约({
  路径: `${应用前缀}auth/sms/send`,
  身份: '公开',
  仅远端: true,
  正文: z.object({ phone: 手机号模式 }),
  成功: 验证信息模式,
});

export const 核对验证码契约 = 定契约({
  路径: `${应用前缀}auth/sms/verify`,
  身份: '公开',
  仅远端: true,
  正文: z.object({
    phone: 手机号模式,
    code: z.string().regex(/^\d{6}$/),
    verificationId: 编号文本,
    timeZone: IANA时区Schema.exactOptional(),
    device: 设备模式.optional(),
    attribution: z.unknown().optional(),
  }),
  失败: 验证码错误,
  成功: z.object({ token: z.string() }),
});

export const 苹果登录契约 = 定契约({
  路径: `${应用前缀}auth/apple`,
  身份: '公开',
  仅远端: true,
  正文: z.object({
    authorizationCode: 限长文本(10_000).min(1),
    identityToken: 限长文本(10_000),
    nonce: 编号文本.min(1),
    timeZone: IANA时区Schema.exactOptional(),
    device: 设备模式.optional(),
    attribution: z.unknown().optional(),
  }),
  失败: ['Apple 登录验证失败，请重试'],
  成功: z.object({ token: z.string() }),
});

/*
 * Zod schemas for sign-in data: the phone number, the device and the answer to a code request.
 */
import * as z from 'zod';

export const 手机号模式 = z.string().regex(/^1\d{10}$/);

/** 设备编号是客户端自己写的，只作记录，不能证明身份。 */
export const 设备模式 = z.object({ id: z.string().max(200), source: z.string().max(50) });

export const 验证信息模式 = z.object({
  verificationId: z.string(),
  retryAfterSeconds: z.int(),
  testCode: z.string(),
});

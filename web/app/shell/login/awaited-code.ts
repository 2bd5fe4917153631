/*
 * Keeps the pending code step in storage so that a reload can resume it within five minutes.
 */
import * as z from 'zod';
import { 半路存储 } from '../session/drafts';
import { 存储键, 读取存储JSON } from '../storage-keys';
import { 验证信息模式 } from './requests';

/** 再久，验证码也作废了。 */
const 有效毫秒 = 5 * 60_000;
const 模式 = z.object({ 手机号: z.string(), 验证信息: 验证信息模式, 发出时: z.number() });
export type 等着的验证码 = z.infer<typeof 模式>;

/** 去短信里看验证码的工夫，页面可能被系统收走：回来还在那一步。 */
export const 记下等着的验证码 = (等着的: 等着的验证码 | null): void =>
  半路存储.写(存储键.等着的验证码, 等着的 && JSON.stringify(等着的));

export function 读取等着的验证码(): 等着的验证码 | null {
  const 等着的 = 读取存储JSON(存储键.等着的验证码, 模式, 半路存储);
  const 过了 = Date.now() - (等着的?.发出时 ?? 0);
  // Nothing stored counts as sent at 0 and fails the limit; a negative age, after the clock moved
  // back, is discarded too.
  if (过了 >= 0 && 过了 < 有效毫秒) return 等着的;
  记下等着的验证码(null);
  return null;
}

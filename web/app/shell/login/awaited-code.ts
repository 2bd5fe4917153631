import * as z from 'zod';
import { 标签页存储 } from '../../../toolkit/contracts/device-storage';
import { 验证信息模式 } from './requests';

const 键 = 'vorbel_login_awaited_code';
/** 再久，验证码也作废了。 */
const 有效毫秒 = 5 * 60_000;
const 模式 = z.object({ 手机号: z.string(), 验证信息: 验证信息模式, 发出时: z.number() });
export type 等着的验证码 = z.infer<typeof 模式>;

/** 去短信里看验证码的工夫，页面可能被系统收走：回来还在那一步。只留在这个标签页里。 */
export const 记下等着的验证码 = (等着的: 等着的验证码 | null): void =>
  标签页存储.写(键, 等着的 && JSON.stringify(等着的));

export function 读取等着的验证码(): 等着的验证码 | null {
  try {
    const 等着的 = 模式.parse(JSON.parse(标签页存储.读(键) ?? ''));
    const 过了 = Date.now() - 等着的.发出时;
    return 过了 >= 0 && 过了 < 有效毫秒 ? 等着的 : null;
  } catch {
    return null;
  }
}

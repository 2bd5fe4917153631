/*
 * Settles on one of two interface languages: a stored choice wins, then admin pages get Chinese
 * and other pages follow the browser's first preference. The answer stays in a module variable
 * after the first read, so later writes to storage go unnoticed until 记住当前语言 replaces it.
 */
import * as z from 'zod';
import { 本机存储 } from './device-storage';
import { 项目标识 } from './identity';

export const 语言模式 = z.enum(['zh-CN', 'en-US']);
export type 语言 = z.infer<typeof 语言模式>;

/** 页面与工作线程都用这个模块；后者没有文档，所以只按“可能有”来看全局对象。 */
const 全局 = globalThis as {
  navigator?: { languages?: readonly string[]; language?: string };
  location?: { pathname: string };
};
const 存储键 = `${项目标识}-language`;
let 当前语言: 语言 | undefined;

export function 解析语言(值: unknown): 语言 {
  if (typeof 值 !== 'string') return 'zh-CN';
  return 值.trim().toLowerCase().split(/[-_]/)[0] === 'en' ? 'en-US' : 'zh-CN';
}

export function 读取已选语言(): 语言 | undefined {
  const 原文 = 本机存储.读(存储键);
  if (原文 === null) return undefined;
  const 语言 = 解析语言(原文);
  // Only an exact code counts as a choice: 'en' parses to 'en-US', differs from the raw text, and
  // is overwritten with null.
  if (语言 === 原文) return 语言;
  本机存储.写(存储键, null);
  return undefined;
}

export const 保存已选语言 = (语言: 语言): void => 本机存储.写(存储键, 语言);

export function 读取浏览器语言(): 语言 {
  try {
    const { languages, language } = 全局.navigator ?? {};
    return 解析语言(languages?.[0] ?? language);
  } catch (错误) {
    console.warn('读取浏览器语言失败，使用简体中文启动', 错误);
    return 'zh-CN';
  }
}

/** 工具包自带的管理页面：管理中心和它的三个子页面。 */
export function 当前是否后台页面(): boolean {
  return /\/admin(-job|-log|-sqlite)?(\.html)?$/.test(全局.location?.pathname ?? '');
}

/** 首次读取时确定，此后只由主应用启动时的 `初始化语言` 改变。 */
export function 获得当前语言(): 语言 {
  当前语言 ??= 读取已选语言() ?? (当前是否后台页面() ? 'zh-CN' : 读取浏览器语言());
  return 当前语言;
}

export function 记住当前语言(语言: 语言): void {
  当前语言 = 语言;
}

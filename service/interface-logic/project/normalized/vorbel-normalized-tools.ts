/*
 * Converts between loosely typed JSON documents and the strict values kept in columns. One group
 * of functions takes members out of sent documents and throws when a type or size is wrong;
 * another parses stored text and times for reading. Many of them treat a missing member as null,
 * empty or false, so callers can supply defaults with ??.
 */
import * as z from 'zod';
import {
  type JSON值,
  JSON值模式,
  type JSON对象,
  JSON对象模式,
  是记录,
} from '../../../../web/toolkit/contracts/envelope';
import { 限长文本 } from '../../../../web/toolkit/contracts/limited-text';
import type { 成员名, 集合名 } from '../../../../web/toolkit/contracts/stored/documents';
import { 列表上限 } from '../../../../web/toolkit/contracts/stored/list-limits';

export type { 集合名 as 业务集合 } from '../../../../web/toolkit/contracts/stored/documents';

/** 页面送来的文档，或正要送出的文档。 */
export type 文档 = JSON对象;

/** 契约里有的成员才取得出来：名字拼错了，过不了类型检查。 */
export type 送来的<名 extends 集合名> = 有成员<成员名<名>>;
/**
 * Each member is optional and may hold any JSON value, so the type checks names only; the
 * accessors below check the values at run time.
 */
export type 有成员<名 extends string> = { readonly [成员 in 名]?: JSON值 };
/** 读的一方要答出契约里的每个成员，没有的给 null。 */
export type 答全<名 extends 集合名> = Record<成员名<名> | 'userId', unknown>;

export const 是JSON值 = (值: unknown): 值 is JSON值 => JSON值模式.safeParse(值).success;

const 最长文本 = 100_000;
const 文本列表 = z.array(限长文本(最长文本));

export function 解析对象(文本: string | null): JSON对象 {
  if (文本 === null) return {};
  try {
    return JSON对象模式.parse(JSON.parse(文本));
  } catch {
    // 解析器的错误会引用原文，原文不该进日志。
    throw new Error('存储数据必须是有效的 JSON 对象');
  }
}

export const 解析文本列表 = (文本: string | null): string[] => (文本 === null ? [] : 文本列表.parse(JSON.parse(文本)));

/**
 * Removes only null and undefined, and only at the top level: false, 0 and empty text stay.
 */
export const 去除空字段 = <值>(对象: Readonly<Record<string, 值>>): Record<string, NonNullable<值>> =>
  Object.fromEntries(
    Object.entries(对象).filter((项): 项 is [string, NonNullable<值>] => 项[1] !== null && 项[1] !== undefined),
  );

/** 留下没有点名的成员，次序不变。 */
export const 去除字段 = (对象: 文档, 名字们: readonly string[]): 文档 =>
  Object.fromEntries(Object.entries(对象).filter(([名字]) => !名字们.includes(名字)));

export function 字符串<某文档 extends Readonly<Record<string, JSON值 | undefined>>>(
  对象: 某文档,
  键: keyof 某文档 & string,
  最长 = 最长文本,
): string | null {
  const 值 = 对象[键];
  // Empty text counts as missing, so callers' ?? defaults apply to it and 必填字符串 rejects it.
  if (值 === undefined || 值 === null || 值 === '') return null;
  if (typeof 值 !== 'string') throw new Error(`${键} 必须是文本`);
  if (值.length > 最长) throw new Error(`${键} 太长`);
  return 值;
}

export function 必填字符串<某文档 extends Readonly<Record<string, JSON值 | undefined>>>(
  对象: 某文档,
  键: keyof 某文档 & string,
): string {
  const 值 = 字符串(对象, 键);
  if (值 === null) throw new Error(`${键} 不能为空`);
  return 值;
}

export function 数字<某文档 extends Readonly<Record<string, JSON值 | undefined>>>(
  对象: 某文档,
  键: keyof 某文档 & string,
): number | null {
  const 值 = 对象[键];
  if (值 === undefined || 值 === null) return null;
  if (typeof 值 !== 'number' || !Number.isFinite(值)) throw new Error(`${键} 必须是数字`);
  return 值;
}

export function 布尔<某文档 extends Readonly<Record<string, JSON值 | undefined>>>(
  对象: 某文档,
  键: keyof 某文档 & string,
): boolean {
  const 值 = 对象[键];
  // Only a missing member means false; an explicit null is an error here, unlike in 字符串 and 数字.
  if (值 === undefined) return false;
  if (typeof 值 !== 'boolean') throw new Error(`${键} 必须是布尔值`);
  return 值;
}

/**
 * Only a real true gives 1; the number 1 or the text true gives 0.
 */
export const 开关 = (值: unknown): 0 | 1 => (值 === true ? 1 : 0);

/**
 * A missing list is empty, but null fails the parse.
 */
export const 字符串数组 = (值: unknown): string[] => (值 === undefined ? [] : 文本列表.max(列表上限.文字).parse(值));

/** `原有`是存着的有几项：早先的列表可能更长。 */
export function 查列表长度(长度: number, 上限: number, 原有 = 0): void {
  // With a limit of 100 and 130 stored, 120 items pass and 131 fail. The message still names the
  // plain limit.
  if (长度 > Math.max(上限, 原有)) throw new Error(`列表超过 ${上限} 项`);
}

export function 对象数组(值: unknown, 上限: number, 原有?: number): 文档[] {
  if (值 === undefined) return [];
  if (!Array.isArray(值)) throw new Error('必须是记录的列表');
  查列表长度(值.length, 上限, 原有);
  if (!值.every(是记录)) throw new Error('必须是记录的列表');
  // Copies each record and drops members whose value is not valid JSON, such as undefined, instead
  // of rejecting the whole list.
  return 值.map((项) =>
    Object.fromEntries(Object.entries(项).filter((成员): 成员 is [string, JSON值] => 是JSON值(成员[1]))),
  );
}

/** 没有这个成员就是空对象；别的类型不收。 */
export function 子对象<某文档 extends Readonly<Record<string, JSON值 | undefined>>>(
  对象: 某文档,
  键: keyof 某文档 & string,
): 文档 {
  const 值 = 对象[键];
  if (值 === undefined) return {};
  if (!是记录(值)) throw new Error(`${键} 必须是记录`);
  return 值;
}

/**
 * Milliseconds in a day, used as the tolerance for clocks that run ahead.
 */
const 一天 = 86_400_000;

/**
 * A missing time means now. A time two hours ahead is kept, one three days ahead becomes the
 * current time, and past times are kept however old. The result is UTC ISO text, so stored values
 * sort by time as text.
 */
export function 时间文本(值: unknown): string {
  if (值 === undefined) return new Date().toISOString();
  if (typeof 值 !== 'number' && typeof 值 !== 'string') throw new Error('时间必须是字符串或时间戳');
  const 时间 = new Date(值);
  if (Number.isNaN(时间.getTime())) throw new Error('时间格式无效');
  // 钟快了几年的手机也要能存：还没到的时刻当作现在。
  return 时间.getTime() > Date.now() + 一天 ? new Date().toISOString() : 时间.toISOString();
}

/**
 * Stricter than 时间文本: a stored time that is null or unreadable throws instead of falling back to
 * now.
 */
export function 时间戳(文本: string | null): number {
  if (文本 === null) throw new Error('存储时间缺失');
  const 毫秒 = Date.parse(文本);
  if (Number.isNaN(毫秒)) throw new Error('存储时间格式无效');
  return 毫秒;
}

/**
 * Takes the 36-character id between /file/ and the following dot and ignores the rest of the link,
 * so what 文件地址 builds can be read back whether or not a host precedes it.
 */
export const 文件编号 = (链接: string | null): string | null => 链接?.match(/\/file\/([0-9a-f-]{36})\./)?.[1] ?? null;

export const 文件地址 = (编号: string | null, 扩展名: string | null | undefined): string | undefined =>
  编号 === null || 扩展名 === null || 扩展名 === undefined ? undefined : `/api/project/vorbel/file/${编号}.${扩展名}`;

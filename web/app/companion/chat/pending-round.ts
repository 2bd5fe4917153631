import * as z from 'zod';
import { 轮次保留毫秒 } from '../../../toolkit/contracts/api/chat';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 写入存储, 每用户存储键, 用户键, 读取存储JSON } from '../../shell/storage-keys';
import type { 聊天消息 } from './store';

const 记录模式 = z.object({
  用户id: z.string(),
  requestId: z.string(),
  内容: z.string(),
  图片id: z.string().optional(),
  图片地址: z.string().optional(),
  会话id: z.string(),
  历史文档id: z.string().nullable(),
  /** 还没存过的对话，头一次会存成哪一份：几个标签页等同一轮，写的也是同一份。 */
  新文档id: z.string().optional(),
  发送时间: z.number(),
  业务日期: z.string(),
});
/** 发问之前写下，这一轮存好之后删掉：页面半路关了，下次打开靠它接着等。 */
export type 待找回轮次记录 = z.infer<typeof 记录模式>;

const 待找回记录键 = (用户id: string) => 用户键(每用户存储键.待找回轮次, 用户id);

export const 读取待找回轮次记录 = (用户id: string): 待找回轮次记录 | null =>
  读取存储JSON(待找回记录键(用户id), 记录模式);

function 写入(用户id: string, 值: string | null): void {
  try {
    写入存储(待找回记录键(用户id), 值);
  } catch (错误) {
    void 获得网页日志().warn('记录待找回轮次失败', 错误);
  }
}

export const 记录待找回轮次 = (记录: 待找回轮次记录): void => 写入(记录.用户id, JSON.stringify(记录));

/** 别的标签页可能已经写上了更新的一轮，那一条不动。 */
export function 清除待找回轮次记录(用户id: string, requestId: string): void {
  if (读取待找回轮次记录(用户id)?.requestId === requestId) 写入(用户id, null);
}

export type 找回决定 = '忽略' | '丢弃' | '直接找回' | '新对话找回' | '补消息找回';
type 现状 = { 用户id: string; 今天: string; 现在: number; 历史文档id: string | undefined; 消息组: readonly 聊天消息[] };

export function 判定待找回轮次(记录: 待找回轮次记录, { 用户id, 今天, 现在, 历史文档id, 消息组 }: 现状): 找回决定 {
  if (记录.用户id !== 用户id) return '忽略';
  const 过了 = 现在 - 记录.发送时间;
  const 答过了 = 消息组.some(({ role, requestId }) => role === 'assistant' && requestId === 记录.requestId);
  if (记录.业务日期 !== 今天 || 过了 < 0 || 过了 > 轮次保留毫秒 || 答过了) return '丢弃';
  const 是这一段 = 历史文档id !== undefined && [记录.历史文档id, 记录.新文档id].includes(历史文档id);
  if (记录.历史文档id !== null && !是这一段) return '丢弃';
  const 最后 = 消息组.at(-1);
  const 就是这一问 = 最后?.role === 'user' && 最后.content === 记录.内容 && 最后.timestamp >= 记录.发送时间 - 60_000;
  if (就是这一问 || 消息组.some(({ requestId }) => requestId === 记录.requestId)) return '直接找回';
  return 是这一段 ? '补消息找回' : '新对话找回';
}

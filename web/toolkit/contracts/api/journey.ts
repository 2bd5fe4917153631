/*
 * One contract both lists and saves journey entries, each tied to one of the fixed milestones.
 * What the user sends is checked against length limits, while stored content is read with a looser
 * schema derived from the same fields. A save names the version it expects, which lets an edit
 * made elsewhere be refused instead of overwritten.
 */
import * as z from 'zod';
import { 编号文本, 限长文本 } from '../limited-text';
import { 或无 } from '../reading';
import { type 回答, 定远端契约 } from './contract';

export const 旅程节点们 = [0, 7, 14, 21] as const;
export type 旅程节点 = (typeof 旅程节点们)[number];
export const 标题最多字数 = 52;
/** 输入框里写得下这么多。存着的也许更长：读的时候不限，不改短也存得回去。 */
export const 感受最多字数 = 120;
const 最长 = 2000;

const 清单 = z.array(限长文本(最长)).max(3);

export const 旅程内容模式 = z.object({
  words: 限长文本(最长, z.string().trim()).min(1),
  energy: z.int().min(1).max(5),
  title: 限长文本(标题最多字数),
  direction: z.enum(['skin', 'rest', 'food']),
  less: 清单,
  more: 清单,
  template: z.enum(['photo', 'story', 'mood', 'list']),
  showWords: z.boolean(),
  showEnergy: z.boolean(),
  showDay: z.boolean(),
});
const 几项 = z.array(z.string());
/**
 * Loosens just the four text fields: a title of 60 characters is over the limit of 52 on save but
 * still reads back. `energy`, `direction` and `template` keep their checks.
 */
export const 存着的内容模式 = 旅程内容模式.extend({ words: z.string(), title: z.string(), less: 几项, more: 几项 });
export type 旅程内容 = z.infer<typeof 旅程内容模式>;

const milestone = z.literal(旅程节点们);

/** 读和存都答整份列表。认得重复的服务，把存着的内容原样再存一次不算冲突。 */
export const 旅程契约 = 定远端契约('journey', {
  正文: z.object({
    request: z.discriminatedUnion('operation', [
      z.object({ operation: z.literal('list') }),
      z.object({
        operation: z.literal('save'),
        milestone,
        expectedVersion: z.int(),
        content: 旅程内容模式,
        photoId: 编号文本.nullable(),
      }),
    ]),
  }),
  失败: ['这条记录已在别处修改，请重新打开', '还没到这一天', '照片不存在'],
  成功: z.object({
    entries: z.array(
      z.object({
        milestone,
        version: z.int(),
        content: 存着的内容模式,
        photoId: 或无,
        photoUrl: z.string().nullable(),
        createdAt: z.number(),
      }),
    ),
    serverTime: z.number(),
    timeZone: z.string(),
  }),
  整份写回: true,
  // Without duplicate recognition, a save whose answer was lost must not be sent again, as it
  // could meet the version its own first attempt produced.
  可重问: ({ request }: { request: { operation: string } }, 认得重复) => 认得重复 || request.operation === 'list',
});
export type 旅程列表 = 回答<typeof 旅程契约>;
export type 旅程记录 = 旅程列表['entries'][number];

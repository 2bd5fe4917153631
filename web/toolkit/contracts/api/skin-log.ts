/*
 * Contracts for comparing the skin records of day 1 and day 7, and for saving the later one. A
 * record is either a photo or a set of scored choices, and `kind` tells them apart.
 */
import * as z from 'zod';
import { 编号文本 } from '../limited-text';
import { 整个 } from '../reading';
import { 定远端契约 } from './contract';

const 编号 = 编号文本.min(1);
const 选择 = z.object({ dimension: z.enum(['od', 'sr', 'pn', 'wt']), score: z.number().min(0).max(10) });

const 肤质记录模式 = z.discriminatedUnion('kind', [
  z.object({ kind: z.literal('photo'), photoUrl: z.string() }),
  z.object({ kind: z.literal('comparison'), choices: z.array(选择) }),
]);
export type 服务端肤质记录 = z.infer<typeof 肤质记录模式>;

export const 肤质记录对比契约 = 定远端契约('skin/review', {
  正文: z.object({ reportId: 编号 }),
  成功: z.object({ day1: 整个(肤质记录模式).nullable(), day7: 整个(肤质记录模式).nullable() }),
  可重问: true,
});

/**
 * Four items with four distinct dimensions means each appears exactly once. `od, od, sr, pn` has
 * the right length, but its set holds 3, so it is refused.
 */
const 每个维度一项 = z
  .array(选择)
  .length(4)
  .refine((选择们) => new Set(选择们.map(({ dimension }) => dimension)).size === 4);

/** 存下第 7 天的记录，同时勾上那一项、去掉它的“今天没做”。再记一次，旧的连照片一起删掉。 */
export const 保存肤质记录契约 = 定远端契约('skin/record-save', {
  正文: z.union([z.object({ reportId: 编号, fileId: 编号 }), z.object({ reportId: 编号, choices: 每个维度一项 })]),
  失败: ['协议不存在', '协议项目不存在', '未来日期不可打卡', '肤质记录保存失败'],
  成功: z.object({}),
  办一次: true,
  同一样: ({ reportId }: { reportId: string }) => reportId,
});

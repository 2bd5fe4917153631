/*
 * Contracts for scoring a skin photo and for saving the starting scores.
 */
import * as z from 'zod';
import { 语言模式 } from '../language';
import { 要紧 } from '../reading';
import { 定契约, 定远端契约, 应用前缀 } from './contract';

/** 从 0 到 10。超出的多半是别的量表，四个就都不能信。 */
const 分数 = z.number().min(0, 要紧).max(10, 要紧).optional();

/**
 * One score may be missing, but an answer with none is refused by the last check. That check
 * compares with `undefined`, so a score of 0 counts: `{ od: 0 }` passes and `{}` does not.
 */
export const 肤质分析契约 = 定契约({
  路径: `${应用前缀}skin/analyze`,
  交给AI: 'skin',
  仅远端: true,
  正文: z.object({ locale: 语言模式 }),
  文件: ['file'],
  失败: ['肤质分析失败', '照片质量不足'],
  成功: z
    .object({
      od: 分数,
      sr: 分数,
      pn: 分数,
      wt: 分数,
      qualityIssue: z.string().nullish(),
      confidence: z.union([z.number(), z.string()]).nullish(),
    })
    .refine(({ od, sr, pn, wt }) => [od, sr, pn, wt].some((分) => 分 !== undefined), '一个分数也没有'),
});

export const 肤质起点契约 = 定远端契约('skin/baseline-save', {
  正文: z.object({
    choices: z
      .array(z.object({ dimension: z.enum(['od', 'sr', 'pn', 'wt']), score: z.number().min(0).max(10) }))
      .min(1)
      .max(4),
  }),
  成功: z.object({}),
  可重问: true,
});

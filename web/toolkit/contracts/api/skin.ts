import * as z from 'zod';
import { 语言模式 } from '../language';
import { 定契约, 应用前缀 } from './contract';

const 分数 = z.number().optional();

export const 肤质分析契约 = 定契约({
  路径: `${应用前缀}skin/analyze`,
  仅远端: true,
  正文: z.object({ locale: 语言模式 }),
  文件: ['file'],
  失败: ['肤质分析失败', '照片质量不足'],
  成功: z.object({
    od: 分数,
    sr: 分数,
    pn: 分数,
    wt: 分数,
    qualityIssue: z.string().nullish(),
    confidence: z.union([z.number(), z.string()]).nullish(),
  }),
});

export const 肤质起点契约 = 定契约({
  路径: `${应用前缀}skin/baseline-save`,
  仅远端: true,
  正文: z.object({
    choices: z
      .array(z.object({ dimension: z.enum(['od', 'sr', 'pn', 'wt']), score: z.number().min(0).max(10) }))
      .min(1)
      .max(4),
  }),
  成功: z.object({}),
  可重问: true,
});

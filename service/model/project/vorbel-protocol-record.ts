import * as z from 'zod';

export const 睡眠质量值 = ['good', 'ok', 'poor'] as const;
export const 运动强度值 = ['none', 'walk', 'under30', 'over30'] as const;
export const 运动项目值 = ['run', 'yoga', 'strength', 'bike', 'stretch'] as const;

export const 睡眠记录Schema = z.object({
  kind: z.literal('sleep'),
  bedtime: z.string().regex(/^([01]\d|2[0-3]):[0-5]\d$/),
  quality: z.enum(睡眠质量值),
  savedAt: z.number(),
});

export const 运动记录Schema = z.object({
  kind: z.literal('exercise'),
  level: z.enum(运动强度值),
  activities: z.array(z.enum(运动项目值)),
  savedAt: z.number(),
});

/** 记录类任务打卡时留下的内容。 */
export const 记录值Schema = z.discriminatedUnion('kind', [睡眠记录Schema, 运动记录Schema]);
export type 记录值 = z.infer<typeof 记录值Schema>;

export const 解析记录值列 = (文本: string | null): 记录值 | null =>
  文本 === null ? null : 记录值Schema.parse(JSON.parse(文本));

export const 编码记录值列 = (值: unknown): string | null =>
  值 === null ? null : JSON.stringify(记录值Schema.parse(值));

/** 最近一次记下的入睡时间；同时记下的以靠前的为准。 */
export function 最近入睡时间(记录们: readonly 记录值[]): string | null {
  let 最近: Extract<记录值, { kind: 'sleep' }> | undefined;
  for (const 记录 of 记录们) {
    if (记录.kind === 'sleep' && (!最近 || 记录.savedAt > 最近.savedAt)) 最近 = 记录;
  }
  return 最近?.bedtime ?? null;
}

import * as z from 'zod';
import { JSON对象模式 } from '../envelope';
import { 定函数契约, 定契约, 应用前缀 } from './contract';

const 生成结局模式 = z.union([
  z.object({ success: z.literal(true), reportId: z.string() }),
  z.object({ success: z.literal(false), error: z.string() }),
]);
const 生成状态模式 = z.discriminatedUnion('状态', [
  z.object({ 状态: z.literal('idle') }),
  z.object({ 状态: z.literal('running'), 任务id: z.string(), 开始时间: z.number() }),
  z.object({ 状态: z.literal('done'), 任务id: z.string(), 结局: 生成结局模式, 入参: JSON对象模式 }),
]);
export type 生成结局 = z.infer<typeof 生成结局模式>;
export type 生成状态 = z.infer<typeof 生成状态模式>;

const 进度 = z.object({ 生成: 生成状态模式 });

/** 回答的是此刻的状态；之后的变化从推送通道送来，字段一样。 */
export const 跟随说明书契约 = 定契约({
  路径: `${应用前缀}prescription/watch`,
  仅远端: true,
  正文: z.object({}),
  成功: 进度,
  推送: 进度,
});

export const 保存生成设置契约 = 定函数契约({
  函数名: 'saveGenerationSettings',
  正文: z.object({
    categories: z.array(z.enum(['护肤', '饮食', '运动', '睡眠', '补剂'])),
    safetyScreen: z.object({
      pregnancy: z.boolean(),
      acneMedication: z.boolean(),
      activeCondition: z.boolean(),
      recentProcedure: z.boolean(),
      severeLesion: z.boolean(),
    }),
  }),
  成功: z.object({ success: z.boolean() }),
});

import * as z from 'zod';
import { 解析对象 } from '../../../service/interface-logic/project/normalized/vorbel-normalized-tools';
import { 远端事务 } from '../model/schema';
import { 创建服务函数 } from './function';

const 参数 = z.object({
  categories: z.array(z.enum(['护肤', '饮食', '运动', '睡眠', '补剂'])),
  safetyScreen: z.object({
    pregnancy: z.boolean(),
    acneMedication: z.boolean(),
    activeCondition: z.boolean(),
    recentProcedure: z.boolean(),
    severeLesion: z.boolean(),
  }),
});

/** 写说明书之前的选择，留在档案里；页面拿它的时间和草稿比先后。 */
export const 保存生成设置 = 创建服务函数(参数, async (用户id, { categories, safetyScreen }) => {
  const 现在 = Date.now();
  await 远端事务(async (事务) => {
    const { onboarding_state_json } = await 事务
      .selectFrom('vorbel_profile')
      .select('onboarding_state_json')
      .where('user_id', '=', 用户id)
      .executeTakeFirstOrThrow();
    const 阶段 = {
      ...解析对象(onboarding_state_json),
      protocolPreferences: { categories, updatedAt: 现在 },
      safetyScreen: { ...safetyScreen, confirmedAt: 现在 },
    };
    await 事务
      .updateTable('vorbel_profile')
      .set({ onboarding_state_json: JSON.stringify(阶段), updated_at: new Date(现在).toISOString() })
      .where('user_id', '=', 用户id)
      .execute();
  });
  return { success: true };
});

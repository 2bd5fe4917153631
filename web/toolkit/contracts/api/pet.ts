import * as z from 'zod';
import { 定契约, 应用前缀 } from './contract';

const 业务日期 = z.string();

export const 宠物状态契约 = 定契约({
  路径: `${应用前缀}pet/state`,
  仅远端: true,
  正文: z.object({}),
  成功: z.object({
    businessDate: 业务日期,
    checkin: z.object({
      todayHasPlan: z.boolean(),
      todayChecked: z.boolean(),
      streakDays: z.int(),
      recent7: z.array(z.object({ date: 业务日期, status: z.string() })),
    }),
  }),
});

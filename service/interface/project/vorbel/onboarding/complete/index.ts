import * as z from 'zod';
import { Right } from '../../../../../framework/result';
import { 造事务接口 } from '../../../../../interface-logic/project/app-interface';

/** 建档走完了；之后每次启动都直接进主页。 */
export default 造事务接口(
  '/api/project/vorbel/onboarding/complete',
  { 正文: z.strictObject({}), 成功: z.object({}) },
  async (事务, userId) => {
    await 事务.updateTable('user').set({ has_onboarded: 1 }).where('id', '=', userId).execute();
    return new Right({});
  },
);

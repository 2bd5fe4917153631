/*
 * Sets one flag on the user's row, so repeating the call changes nothing more; an id without a row
 * passes silently.
 */
import { 建档完成契约 } from '../../../../../../web/toolkit/contracts/api/account';
import { Right } from '../../../../../framework/result';
import { 造事务接口 } from '../../../../../interface-logic/project/app-interface';

/** 建档走完了；之后每次启动都直接进主页。 */
export default 造事务接口(建档完成契约, async (事务, userId) => {
  await 事务.updateTable('user').set({ has_onboarded: 1 }).where('id', '=', userId).execute();
  return new Right({});
});

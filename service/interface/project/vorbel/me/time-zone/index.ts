/*
 * Saves the user's time zone and answers with the dates that hold there right now.
 */
import { 时区契约 } from '../../../../../../web/toolkit/contracts/api/account';
import { 计算用户业务日期 } from '../../../../../../web/toolkit/contracts/business-date';
import { Right } from '../../../../../framework/result';
import { 造事务接口 } from '../../../../../interface-logic/project/app-interface';
import { 计算用户周开始日期 } from '../../../../../interface-logic/project/vorbel-user-calendar-service';

export default 造事务接口(时区契约, async (事务, userId, { timeZone }) => {
  // The last condition skips the write when the stored zone is already the same.
  await 事务
    .updateTable('user')
    .set({ time_zone: timeZone })
    .where('id', '=', userId)
    .where('time_zone', '!=', timeZone)
    .execute();
  // One instant serves both dates, so midnight cannot fall between them.
  const 现在 = Date.now();
  return new Right({
    timeZone,
    businessDate: 计算用户业务日期(现在, timeZone),
    weekStartDate: 计算用户周开始日期(现在, timeZone),
  });
});

import { Right } from '../../../../../service/framework/result';
import { 造应用接口 } from '../../../../../service/interface-logic/project/app-interface';
import { 读取用户日历 } from '../../../../../service/interface-logic/project/vorbel-user-calendar-service';
import { 宠物状态契约 } from '../../../../../web/toolkit/contracts/api/pet';
import { 业务日期偏移 } from '../../../../../web/toolkit/contracts/business-date';
import { type 每日结果, 读取每日结果 } from '../../../model/daily-results';
import { 远端句柄 } from '../../../model/schema';

const 最长连续 = 366;

/** 从今天往回数；今天还没做完，不算断。 */
function 数连续天数(从新到旧: readonly 每日结果[]): number {
  const 已过去 = 从新到旧[0]?.结果 === '完成' ? 从新到旧 : 从新到旧.slice(1);
  const 断在 = 已过去.findIndex(({ 结果 }) => 结果 !== '完成');
  return 断在 < 0 ? 已过去.length : 断在;
}

/** 只有打卡这一项，按真的计划算；替身里没有团币、喂食和装扮。 */
export default 造应用接口(宠物状态契约, async (userId) => {
  const { businessDate: 今天 } = await 读取用户日历(远端句柄(), userId);
  const 从新到旧 = (await 读取每日结果(userId, 业务日期偏移(今天, 1 - 最长连续), 今天)).reverse();
  const 当天 = 从新到旧[0]?.结果;
  return new Right({
    businessDate: 今天,
    checkin: {
      todayHasPlan: 当天 !== '没计划',
      todayChecked: 当天 === '完成',
      streakDays: 数连续天数(从新到旧),
      recent7: 从新到旧
        .slice(0, 7)
        .reverse()
        .map(({ 日期, 结果 }) => ({ date: 日期, status: 结果 })),
    },
  });
});

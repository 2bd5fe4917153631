import { Right } from '../../../../../service/framework/result';
import { 造应用接口 } from '../../../../../service/interface-logic/project/app-interface';
import { 读取用户日历 } from '../../../../../service/interface-logic/project/vorbel-user-calendar-service';
import { 盲盒状态契约 } from '../../../../../web/toolkit/contracts/api/collection';
import { 读取每日结果 } from '../../../model/daily-results';
import { 远端句柄 } from '../../../model/schema';

/** 这里还没有拆盒的接口：每个人都在攒第一个盒子，一层也没拆过。 */
const 第一个盒子 = {
  boxNumber: 1,
  requiredDays: 3,
  openedLayers: 0,
  openedToday: false,
  allCollected: false,
  giftBoxState: null,
  bonusBoxCount: 0,
  figures: [],
};

/** 从第一份计划开始，到今天为止的每一天。 */
async function 读取至今的结果(用户id: string) {
  const { businessDate: 今天 } = await 读取用户日历(远端句柄(), 用户id);
  const 最早 = await 远端句柄()
    .selectFrom('vorbel_protocol_task as 任务')
    .innerJoin('vorbel_protocol as 计划', '计划.id', '任务.protocol_id')
    .select(({ fn }) => fn.min<string | null>('任务.business_date').as('日期'))
    .where('计划.user_id', '=', 用户id)
    .executeTakeFirst();
  return 读取每日结果(用户id, 最早?.日期 ?? 今天, 今天);
}

export default 造应用接口(盲盒状态契约, async (userId) => {
  const 日子们 = await 读取至今的结果(userId);
  const 做完的天数 = 日子们.filter(({ 结果 }) => 结果 === '完成').length;
  const marks = await 远端句柄()
    .selectFrom('remote_collection_mark')
    .select(['kind', 'business_date as businessDate', 'target_id as targetId'])
    .where('user_id', '=', userId)
    .orderBy('business_date')
    .execute();
  return new Right({
    ...第一个盒子,
    displayProgress: Math.min(做完的天数, 第一个盒子.requiredDays),
    today: 日子们.at(-1)?.结果 ?? '没计划',
    marks,
  });
});

/*
 * Runs the pet's endpoints: visits, drinks, feeding, coins, decorations, looks and make-up days.
 * 造宠物接口 gives each request a transaction and a 宠物 built on it for the user's current business
 * date, so checks and writes see the same data. Handlers refuse with Left when a rule is broken,
 * and most changes answer with state read again after the write.
 */
import { randomUUID } from 'node:crypto';
import type { Kysely } from 'kysely';
import { Left, Right } from '../../../service/framework/result';
import { type 契约结局, type 收到的正文, 造事务接口 } from '../../../service/interface-logic/project/app-interface';
import { 读取用户日历 } from '../../../service/interface-logic/project/vorbel-user-calendar-service';
import type { 契约 } from '../../../web/toolkit/contracts/api/contract';
import {
  买装饰契约,
  删水契约,
  喂食契约,
  宠物状态契约,
  换造型契约,
  摆放装饰契约,
  收团币契约,
  来看宠物契约,
  补签契约,
  记水契约,
} from '../../../web/toolkit/contracts/api/pet';
import { 计算用户业务日期 } from '../../../web/toolkit/contracts/business-date';
import { 绒豆键 } from '../../../web/toolkit/contracts/collectibles';
import { 装饰位, 装饰放得下 } from '../../../web/toolkit/contracts/decorations';
import { 列出全部造型 } from '../../../web/toolkit/contracts/looks';
import type { 全部表 } from '../model/schema';
import { 完美团币, 宠物 } from '../pet/pet';
import { 补签花费, 计算打卡 } from '../pet/streak';
import { 宠物表迁移 } from '../pet/tables';
import type { 主题 } from './subject';

/**
 * Upper limit of one drink, itself allowed; the lower limit is 1.
 */
const 一次最多毫升 = 3000;

/** 每个请求一个事务。 */
const 造宠物接口 = <约 extends 契约 & { 身份?: never }>(
  约: 约,
  执行: NoInfer<(它: 宠物, 正文: 收到的正文<约>, 时区: string) => 契约结局<约>>,
) =>
  造事务接口(约, async (事务, userId, 正文) => {
    const { businessDate, timeZone } = await 读取用户日历(事务, userId);
    return 执行(new 宠物(事务 as unknown as Kysely<全部表>, userId, businessDate), 正文, timeZone);
  });

/**
 * One hour in milliseconds, the furthest a reported drinking time may run ahead of this server.
 */
const 钟最多快 = 3_600_000;

const 接口们 = [
  造宠物接口(宠物状态契约, async (它) => new Right(await 它.状态())),

  造宠物接口(来看宠物契约, async ({ 库, user_id, 今天 }) => {
    // The date in the id allows one visit coin per day; a later visit conflicts and changes
    // nothing, so a collected coin is not reset.
    const 币 = { user_id, id: `visit:${今天}`, amount: 1, collected: 0 } as const;
    await 库
      .insertInto('remote_pet_coin')
      .values(币)
      .onConflict((冲突) => 冲突.doNothing())
      .execute();
    return new Right({});
  }),

  造宠物接口(记水契约, async (它, { amountMl, drankAt }, 时区) => {
    if (amountMl < 1 || amountMl > 一次最多毫升) return new Left('参数不合法');
    const 说的 = drankAt === undefined ? Date.now() : Date.parse(drankAt);
    // 手机的钟快一点，不算还没喝。
    const 时刻 = Math.min(说的, Date.now());
    // An unreadable drankAt gives NaN, and the negated comparison refuses it, which a plain
    // "greater than" would not. A phone 10 minutes fast passes and is recorded at the server's
    // time; one 2 hours fast is refused. The drink must also fall on today's business date in the
    // user's time zone.
    if (!(说的 - 时刻 <= 钟最多快) || 计算用户业务日期(时刻, 时区) !== 它.今天) return new Left('喝水时间不合法');
    const id = randomUUID();
    const 一杯 = { id, business_date: 它.今天, amount_ml: amountMl, drank_at: new Date(时刻).toISOString() };
    await 它.库
      .insertInto('remote_pet_drink')
      .values({ user_id: 它.user_id, ...一杯 })
      .execute();
    return new Right({ id, water: await 它.喝的() });
  }),

  造宠物接口(删水契约, async (它, { id }) => {
    // Only a drink listed by 喝的() can be deleted; that list is also what the reply returns.
    if (!(await 它.喝的()).some((杯) => 杯.id === id)) return new Left('喝水记录不存在');
    await 它.库.deleteFrom('remote_pet_drink').where('user_id', '=', 它.user_id).where('id', '=', id).execute();
    return new Right({ water: await 它.喝的() });
  }),

  造宠物接口(喂食契约, async (它, { dietRecordId, action }) => {
    const { 库, user_id } = 它;
    const 记录 = await 库
      .selectFrom('vorbel_diet_record')
      .select(['business_date', 'calories'])
      .where('user_id', '=', user_id)
      .where('id', '=', dietRecordId)
      .executeTakeFirst();
    if (!记录) return new Left('饮食记录不存在');
    const { business_date } = 记录;
    // Feeding takes a record of today, throwing away one of yesterday.
    if (action === '喂' && business_date !== 它.今天) return new Left('只能喂今天的');
    if (action === '扔' && business_date !== 它.昨天) return new Left('只能扔昨天的');
    // The insert itself detects repeats: on a conflict the row count is zero and the answer is
    // Left. Missing calories count as 300, and fractions are rounded, so 412.6 is stored as 413.
    const { numInsertedOrUpdatedRows } = await 库
      .insertInto('remote_pet_feed')
      .values({
        user_id,
        diet_record_id: dietRecordId,
        business_date,
        action,
        calories: Math.round(记录.calories ?? 300),
      })
      .onConflict((冲突) => 冲突.doNothing())
      .executeTakeFirstOrThrow();
    return numInsertedOrUpdatedRows ? new Right({ feeds: await 它.处理过的() }) : new Left('已经处理过');
  }),

  造宠物接口(收团币契约, async (它, { coinId }) => {
    // The amount comes from the pending coin and not from the request, and a coin no longer
    // pending cannot be collected again.
    const 币 = (await 它.团币()).pending.find(({ id }) => id === coinId);
    return 币 ? new Right({ balance: await 它.入账(币.id, 币.amount) }) : new Left('团币不存在');
  }),

  造宠物接口(摆放装饰契约, async (它, { slotId, decorationId }) => {
    if (!装饰位.some(({ id }) => id === slotId)) return new Left('装饰位不合法');
    // Query builders are immutable, so both updates below can start from this one without sharing
    // their conditions.
    const 改 = 它.库.updateTable('remote_pet_decoration').where('user_id', '=', 它.user_id);
    // The place is emptied first, so it never holds two decorations, and a request without
    // decorationId simply clears it.
    await 改.set({ slot_id: null }).where('slot_id', '=', slotId).execute();
    if (decorationId) {
      if (!(await 它.装饰()).some(({ id }) => id === decorationId)) return new Left('还没有这件装饰');
      if (!装饰放得下(decorationId, slotId)) return new Left('这件装饰放不了这个位置');
      // A decoration has a single slot_id, so setting it also takes the piece out of its former
      // place.
      await 改.set({ slot_id: slotId }).where('id', '=', decorationId).execute();
    }
    return new Right({ decorations: await 它.装饰() });
  }),

  造宠物接口(买装饰契约, async (它, { itemId }) => {
    const 商品 = (await 它.商店()).find(({ id }) => id === itemId);
    if (!商品) return new Left('今天没有这件商品');
    if (商品.owned) return new Left('已经拥有');
    // The price is booked first and the resulting balance judged after: 3 coins and a price of 5
    // give -2. The Left that follows comes after a write, so it depends on the surrounding
    // transaction to drop the booking.
    const balance = await 它.入账(`buy:${itemId}`, -商品.price);
    if (balance < 0) return new Left('团币不足');
    await 它.库
      .insertInto('remote_pet_decoration')
      .values({ user_id: 它.user_id, id: itemId, slot_id: null })
      .execute();
    return new Right({ balance, decorations: await 它.装饰() });
  }),

  造宠物接口(换造型契约, async ({ 库, user_id }, { costumeId }) => {
    const 造型 = 列出全部造型().find(({ id }) => id === costumeId);
    if (!造型) return new Left('造型不存在');
    const 玩偶们 = await 库
      .selectFrom('remote_figure')
      .select(['series_id', 'figure_id'])
      .where('user_id', '=', user_id)
      .execute();
    const 有这只 = 玩偶们.some(({ series_id, figure_id }) => 绒豆键(series_id, figure_id) === 造型.绒豆键);
    // A look without a 绒豆键 needs no figure; any other needs the matching one in the user's
    // collection.
    if (造型.绒豆键 && !有这只) return new Left('还没有解锁这个造型');
    await 库.replaceInto('remote_pet_costume').values({ user_id, costume_id: costumeId }).execute();
    return new Right({ costumeId });
  }),

  造宠物接口(补签契约, async (它) => {
    const { madeupThisWeek, yesterdayNeedsMakeup } = 计算打卡(await 它.日子们());
    if (madeupThisWeek) return new Left('本周已补签');
    if (!yesterdayNeedsMakeup) return new Left('昨天不用补签');
    const balance = await 它.入账(`makeup:${它.昨天}`, -补签花费);
    if (balance < 0) return new Left('团币不足');
    await 它.库.insertInto('remote_pet_makeup').values({ user_id: 它.user_id, business_date: 它.昨天 }).execute();
    // The days are read again after the insert, so the returned check-in includes the day just
    // made up.
    return new Right({ balance, checkin: 计算打卡(await 它.日子们()) });
  }),
];

export const 小窝: 主题 = {
  迁移们: [宠物表迁移],
  接口们,
  /** 有计划的示例账号，过去一周的团币都捡过了。 */
  async 放种子(放) {
    const 它 = new 宠物(放.事务, 放.用户id, 放.日期(0));
    // An account whose days are all without a plan gets no coins.
    if ((await 它.日子们()).every(({ 结果 }) => 结果 === '没计划')) return;
    // Covers the seven days before today; today's coin is not seeded.
    const 币们 = [-7, -6, -5, -4, -3, -2, -1].map((天) => ({
      user_id: 放.用户id,
      id: 完美团币(放.日期(天)),
      amount: 1,
      collected: 1 as const,
    }));
    await 放.事务.insertInto('remote_pet_coin').values(币们).execute();
  },
};

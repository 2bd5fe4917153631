/*
 * Builds one user's pet as of one business date from database rows and daily results. 状态 reads the
 * days once and hands them to both 团币 and 计算打卡, so coins and streak rest on the same data, while
 * the other parts are separate queries. Stored coins form a ledger; a coin for a perfect day is
 * computed on reading until 入账 writes it.
 */
import { createHash } from 'node:crypto';
import type { Kysely } from 'kysely';
import { 完美打卡来源, type 服务端宠物 } from '../../../web/toolkit/contracts/api/pet';
import { 业务日期偏移 } from '../../../web/toolkit/contracts/business-date';
import { 装饰ids, 装饰目录 } from '../../../web/toolkit/contracts/decorations';
import { 原味造型id } from '../../../web/toolkit/contracts/looks';
import { type 每日结果, 读取每日结果, 读取第一天 } from '../model/daily-results';
import type { 全部表 } from '../model/schema';
import { 计算打卡 } from './streak';

const 团币留几天 = 7;
const 每天几件 = 6;

/**
 * The date is in the id, so a day yields one such coin: once perfect:2026-12-24 is in the ledger,
 * 团币 no longer offers it.
 */
export const 完美团币 = (日期: string): string => `perfect:${日期}`;

/** 一个人的宠物在某一天的样子。 */
export class 宠物 {
  readonly 库: Kysely<全部表>;
  readonly user_id: string;
  readonly 今天: string;

  constructor(库: Kysely<全部表>, user_id: string, 今天: string) {
    this.库 = 库;
    this.user_id = user_id;
    this.今天 = 今天;
  }

  get 昨天(): string {
    return 业务日期偏移(this.今天, -1);
  }

  /** 从第一份计划起，最少是最近七天。 */
  async 日子们() {
    const 从 = await 读取第一天(this.user_id, 业务日期偏移(this.今天, -6), this.库);
    return 读取每日结果(this.user_id, 从, this.今天, this.库);
  }

  /** 完美打卡的团币从打卡算出来，捡起时才入账：取消了勾，它也就不在了。 */
  async 团币(日子们?: 每日结果[]): Promise<服务端宠物['coins']> {
    const 流水 = await this.库.selectFrom('remote_pet_coin').selectAll().where('user_id', '=', this.user_id).execute();
    // Uncollected rows are included too, so visitedToday turns true with the visit and not with
    // the pickup.
    const 记过 = new Set(流水.map(({ id }) => id));
    // The days may reach back to the first plan; this cut stops older perfect days from being
    // offered. Rows already in the ledger have no such limit.
    const 最近的 = (日子们 ?? (await this.日子们())).slice(-团币留几天);
    const 完美的 = 最近的.filter(({ 全做了 }) => 全做了).map(({ 日期 }) => 完美团币(日期));
    return {
      balance: 流水.reduce((和, { amount, collected }) => 和 + amount * collected, 0),
      pending: [
        ...完美的.filter((id) => !记过.has(id)).map((id) => ({ id, source: 完美打卡来源, amount: 1 })),
        ...流水.filter(({ collected }) => !collected).map(({ id, amount }) => ({ id, source: '来看它', amount })),
      ],
      visitedToday: 记过.has(`visit:${this.今天}`),
    };
  }

  /** 答入账之后的余额。 */
  async 入账(id: string, amount: number): Promise<number> {
    // A perfect-day coin gets its row here, whereas a waiting visit coin already has one and just
    // flips to collected. On conflict the stored amount stays, so repeating an id doesn't add to
    // the balance.
    await this.库
      .insertInto('remote_pet_coin')
      .values({ user_id: this.user_id, id, amount, collected: 1 })
      .onConflict((冲突) => 冲突.doUpdateSet({ collected: 1 }))
      .execute();
    return (await this.团币()).balance;
  }

  喝的() {
    return this.库
      .selectFrom('remote_pet_drink')
      .select(['id', 'amount_ml as amountMl', 'drank_at as drankAt'])
      .where('user_id', '=', this.user_id)
      .where('business_date', '=', this.今天)
      .orderBy('drank_at')
      .execute();
  }

  处理过的() {
    return this.库
      .selectFrom('remote_pet_feed')
      .select(['business_date as businessDate', 'action', 'diet_record_id as dietRecordId', 'calories'])
      .where('user_id', '=', this.user_id)
      .where('business_date', '>=', this.昨天)
      .execute();
  }

  装饰() {
    return this.库
      .selectFrom('remote_pet_decoration')
      .select(['id', 'slot_id as slotId'])
      .where('user_id', '=', this.user_id)
      .execute();
  }

  /** 因人因日而异，同一天里不变。 */
  async 商店(): Promise<服务端宠物['shop']> {
    const 已有 = new Set((await this.装饰()).map(({ id }) => id));
    // The first four hash bytes act as a repeatable shuffle key. Ownership isn't part of it, so
    // buying changes owned but not which six items are on sale.
    const 签 = (id: string) =>
      createHash('sha256').update([this.user_id, this.今天, id].join()).digest().readUInt32BE();
    return 装饰ids
      .toSorted((甲, 乙) => 签(甲) - 签(乙))
      .slice(0, 每天几件)
      .map((id) => ({ id, price: 装饰目录[id].价格, owned: 已有.has(id) }))
      .sort((甲, 乙) => 甲.price - 乙.price);
  }

  async 状态(): Promise<服务端宠物> {
    const 日子们 = await this.日子们();
    const 造型 = await this.库
      .selectFrom('remote_pet_costume')
      .select('costume_id')
      .where('user_id', '=', this.user_id)
      .executeTakeFirst();
    return {
      businessDate: this.今天,
      coins: await this.团币(日子们),
      checkin: 计算打卡(日子们),
      feeds: await this.处理过的(),
      water: await this.喝的(),
      shop: await this.商店(),
      decorations: await this.装饰(),
      costumeId: 造型?.costume_id ?? 原味造型id,
    };
  }
}

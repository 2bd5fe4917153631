/*
 * Writes seed data that puts one user at a chosen stage: onboarded, mid-plan, plan finished, many
 * plans in a row, or first day. The plan stages first run 放建过档的人, then add plans through the same
 * 放置者, which carries the user id, language and transaction. Days inside a plan count from 0, and a
 * predicate over day and step decides what was done.
 */
import { 转数据库时间文本 } from '../../../service/interface-logic/project/account/database-time';
import { 记录已展示教程 } from '../../../service/interface-logic/project/account/seen-state';
import { 教程标识Schema } from '../../../web/toolkit/contracts/api/account';
import { 当前政策版本 } from '../../../web/toolkit/contracts/identity';
import type { 步骤 } from '../guide/plan';
import type { 复盘回答 } from '../guide/review';
import { 译出 } from './content/bilingual';
import { 档案 } from './content/person';
import type { 放置者 } from './placer';

/**
 * Step ids that 偶尔漏 drops on days divisible by 4, so a seven-day plan misses both on days 0 and 4.
 */
const 容易漏的: readonly string[] = ['exercise', 'fish-oil'];

/** 和真人一样偶尔漏一两件；每次重置，漏的都一样。 */
const 偶尔漏 = (天: number, { id }: 步骤): boolean => 天 % 4 !== 0 || !容易漏的.includes(id);

/** 到今天早上为止：前几天差不多都做了，今天只做了早上的护肤和昨晚的睡眠。 */
const 做到今天 = (今天是第几天: number) => (天: number, 步骤: 步骤) =>
  天 < 今天是第几天 ? 偶尔漏(天, 步骤) : 天 === 今天是第几天 && (步骤.组 === '早' || 步骤.id === 'sleep');

export async function 放建过档的人(放: 放置者, 是老用户 = true): Promise<void> {
  // An update, not an insert: the user row must already exist, because without a match this
  // changes nothing and raises no error.
  await 放.事务
    .updateTable('user')
    .set({
      has_onboarded: 1,
      privacy_policy_version: 当前政策版本,
      privacy_policy_agreed_at: 转数据库时间文本(new Date(放.时刻(放.日期(-100), 9))),
    })
    .where('id', '=', 放.用户id)
    .execute();
  await 放.事务
    .insertInto('vorbel_signup_source')
    .values({ user_id: 放.用户id, option: 'friend', language: 放.语言 })
    .execute();
  await 放.保存('user_profiles', '档案', 译出(档案, 放.语言));
  // 老用户不再看新手提示。
  if (是老用户) await 记录已展示教程(放.事务, 放.用户id, 教程标识Schema.options);
  await 放.放产品();
}

export async function 放计划中(放: 放置者): Promise<void> {
  await 放建过档的人(放);
  await 放.放一期计划(放.日期(-3), 1, 做到今天(3));
  await 放.放饮食(5);
}

export async function 放计划已结束(放: 放置者): Promise<void> {
  await 放建过档的人(放);
  // A seven-day plan begun 8 days ago ended 2 days ago, so the predicate needs no cut-off at
  // today.
  await 放.放一期计划(放.日期(-8), 1, 偶尔漏);
  await 放.放饮食(9);
}

const 周期天数 = 28;

export async function 放很多期(放: 放置者, 一共几期: number): Promise<void> {
  await 放建过档的人(放);
  for (let 期数 = 1; 期数 <= 一共几期; 期数 += 1) {
    // Periods follow each other without a gap, and the last starts 3 days ago. With three periods
    // the starts are 17, 10 and 3 days ago.
    const 几天前 = 3 + 7 * (一共几期 - 期数);
    const 进行中 = 期数 === 一共几期;
    const 复盘: 复盘回答 = {
      goalSelfCheck: { calm: '做到', oil: 期数 % 3 === 0 ? '没做到' : '做到', marks: '做到' },
      irritation: false,
    };
    // Only finished periods get a review; the running one passes undefined and stops at day 3,
    // which is today.
    await 放.放一期计划(放.日期(-几天前), 期数, 进行中 ? 做到今天(3) : 偶尔漏, 进行中 ? undefined : 复盘);
  }
  await 放.放饮食(7 * 一共几期 - 1);
  for (const 第几次 of [1, 2, 3]) {
    // Starts fall 24, 52 and 80 days ago. The end is 4 days after the start, so each record spans
    // 5 days, in line with the averages of 28 and 5 in 档案.
    const 开始 = 24 + 周期天数 * (第几次 - 1);
    const 时间 = 放.时刻(放.日期(-开始), 9);
    await 放.保存('user_menstrual_cycles', `经期${第几次}`, {
      startDate: 放.日期(-开始),
      endDate: 放.日期(4 - 开始),
      source: 'manual',
      recordedAt: 时间,
      updatedAt: 时间,
    });
  }
}

export async function 放计划第一天(放: 放置者): Promise<void> {
  await 放建过档的人(放);
  await 放.放一期计划(放.日期(0), 1, () => false);
}

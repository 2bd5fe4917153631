/*
 * Checks the streak arithmetic and the pet endpoints. The first table feeds 计算打卡 directly with
 * days built from short strings, while the remaining tests talk to a running substitute service
 * through 发. They share that service and its clock, so a test that moves the clock sets the offset
 * back to 0 at its end. 一个人 seeds a user and returns a caller bound to that user's token. A
 * refused request comes back as its message string, which is why results are compared with plain
 * text.
 */
import { expect, test } from 'vitest';
import { 业务日期偏移 } from '../../../web/toolkit/contracts/business-date';
import { 装饰位, 装饰放得下 } from '../../../web/toolkit/contracts/decorations';
import type { 每日结果 } from '../model/daily-results';
import { 准备替身 } from '../test-remote';
import { 计算打卡 } from './streak';

/** 一个字一天，最后一个是今天，星期四。 */
const 日子们 = (写法: string): 每日结果[] =>
  [...写法].map((字, 序) => ({
    日期: 业务日期偏移('2026-12-24', 序 + 1 - 写法.length),
    结果: 字 === '空' ? '没计划' : 字 === '断' ? '未完成' : '完成',
    全做了: 字 === '做',
    补签: 字 === '补',
  }));

// In 做断断断断做做 the four misses give brokenDays 4, the recovery task is capped at 3, and two good
// days have followed, so recoverDoneDays is 2. The last two rows differ by one day: with today on
// Thursday the 24th, the day after 补 is Monday the 21st in the first and Sunday the 20th in the
// second, so just the first has used this week's makeup.
test.each([
  ['做做断', { streakDays: 2, brokenDays: 0, canMakeup: false }],
  ['做空空做做', { streakDays: 3, brokenDays: 0, recoverNeededDays: 0 }],
  ['做断断', { streakDays: 0, brokenDays: 1, canMakeup: true }],
  ['做断做', { brokenDays: 0, recoverNeededDays: 1, recoverDoneDays: 1 }],
  ['做断做断', { brokenDays: 0, recoverNeededDays: 0 }],
  ['做断断断断做做', { brokenDays: 4, recoverNeededDays: 3, recoverDoneDays: 2 }],
  ['做断断补断', { streakDays: 1, brokenDays: 0, madeupThisWeek: true }],
  ['补做做断断', { canMakeup: false, yesterdayNeedsMakeup: true }],
  ['补做做做断断', { canMakeup: true }],
])('连续与恢复：%s', (写法, 该是) => {
  expect(计算打卡(日子们(写法))).toMatchObject(该是);
});

const { 发 } = 准备替身();

async function 一个人(seed = 'mid-plan') {
  const { token } = await 发('dev/seeds', { seed });
  return (路径: string, 正文: object = {}) => 发(`project/vorbel/${路径}`, 正文, token);
}

test('团币一天一枚、只捡一次；买不起不扣钱，摆错了不动原来的', async () => {
  const 问 = await 一个人();
  await Promise.all([问('pet/visit'), 问('pet/visit')]);
  const { coins, shop } = await 问('pet/state');
  expect(coins).toMatchObject({ balance: 7, visitedToday: true, pending: [{ amount: 1 }] });
  const 捡 = () => 问('pet/coin/collect', { coinId: coins.pending[0].id });
  expect([await 捡(), await 捡()]).toEqual([{ balance: 8 }, '团币不存在']);

  const 结果们 = [];
  // The shop is listed cheapest first, so the last purchase is the dearest. Successes are objects
  // with decorations and refusals are strings; findLast therefore finds the balance after the last
  // purchase that went through, and a charge for a refused one would make the two balances differ.
  for (const { id } of shop) 结果们.push(await 问('pet/shop/buy', { itemId: id }));
  expect(结果们.at(-1)).toBe('团币不足');
  expect((await 问('pet/state')).coins.balance).toBe(结果们.findLast((结果) => 结果.decorations).balance);

  const decorationId = shop[0].id;
  const 位 = (放得下: boolean) => 装饰位.find(({ id }) => 装饰放得下(decorationId, id) === 放得下)?.id;
  await 问('pet/decoration/place', { slotId: 位(true), decorationId });
  expect(await 问('pet/decoration/place', { slotId: 位(false), decorationId })).toBe('这件装饰放不了这个位置');
  expect(await 问('pet/decoration/place', { slotId: 位(true), decorationId: 'x' })).toBe('还没有这件装饰');
  expect((await 问('pet/state')).decorations).toContainEqual({ id: decorationId, slotId: 位(true) });
});

test('每一项都做了才有团币；三餐都没吃的一天没有，连续天数照样接着；补记了一餐就有', async () => {
  await 发('dev/clock', { at: '2026-12-27T05:00:00+08:00' });
  const 问 = await 一个人();
  const businessDate = '2026-12-27';
  const 计划们 = await 问('database', { operation: 'get', collection: 'user_protocols' });
  const [{ _id: documentId, weeklyProtocol }] = 计划们.data;
  // The clock was set before seeding, so days[3] is the plan's list for the literal businessDate
  // above.
  for (const { id: itemId } of weeklyProtocol.days[3])
    await 问('protocol/toggle', { documentId, itemId, completed: true });
  const 看 = async () => {
    const { coins, checkin } = await 问('pet/state');
    return [coins.pending.length, checkin.todayChecked];
  };
  expect(await 看()).toEqual([1, true]);
  const 没吃 = (targetId: string) => 问('collection/mark', { kind: '餐次', targetId, businessDate, marked: true });
  await Promise.all([没吃('breakfast'), 没吃('lunch')]);
  expect(await 看()).toEqual([1, true]);
  await 没吃('dinner');
  const 记一样 = (哪餐: object) => {
    const data = { foodName: '米饭', date: businessDate, calories: 120, ...哪餐 };
    return 问('database', { collection: 'diet_records', operation: 'add', data });
  };
  // This record names no meal, so it doesn't undo a missed one; the dinner record below does.
  await 记一样({});
  expect(await 看()).toEqual([0, true]);
  await 记一样({ meal: 'dinner' });
  expect(await 看()).toEqual([1, true]);
  await 发('dev/clock', { offset: 0 });
});

test('只喂自己今天的菜，只扔昨天的，各一次；水只记这个业务日里过去的时刻', async () => {
  const [问, 别人] = [await 一个人(), await 一个人('ended-plan')];
  const { businessDate: 今天 } = await 问('pet/state');
  const 加菜 = async (date: string) =>
    (
      await 问('database', {
        collection: 'diet_records',
        operation: 'add',
        data: { foodName: '米饭', date, meal: 'snack', calories: 120.4 },
      })
    ).id;
  const [新的, 旧的] = [await 加菜(今天), await 加菜(业务日期偏移(今天, -1))];
  const 处理 = (dietRecordId: string, action: string, 谁 = 问) => 谁('pet/feed', { dietRecordId, action });
  // The three refusals must leave both records unhandled, because the calls after them still
  // succeed on the same ids.
  expect([await 处理(新的, '喂', 别人), await 处理(旧的, '喂'), await 处理(新的, '扔')]).toEqual([
    '饮食记录不存在',
    '只能喂今天的',
    '只能扔昨天的',
  ]);
  await 处理(旧的, '扔');
  expect((await 处理(新的, '喂')).feeds).toMatchObject([{ calories: 120 }, { calories: 120 }]);
  expect(await 处理(新的, '喂')).toBe('已经处理过');

  // Twenty-five hours is longer than a day, so that moment lies outside the current business day
  // at whatever hour the test runs.
  for (const drankAt of [new Date(Date.now() + 2 * 3_600_000), new Date(Date.now() - 25 * 3_600_000), '刚才']) {
    expect(await 问('pet/water/add', { amountMl: 250, drankAt })).toBe('喝水时间不合法');
  }
  // 钟快十分钟的手机，说的是刚才。
  const { id, water } = await 问('pet/water/add', { amountMl: 250, drankAt: new Date(Date.now() + 600_000) });
  expect(Date.parse(water[0].drankAt)).toBeLessThanOrEqual(Date.now());
  expect([await 别人('pet/water/delete', { id }), await 问('pet/water/delete', { id })]).toEqual([
    '喝水记录不存在',
    { water: [] },
  ]);
});

test('三年没断过：连续天数一天不少，盒子的回答里却只有近来的标记', async () => {
  const 问 = await 一个人('three-years');
  // That is 1085 + 3 = 1088 days.
  expect((await 问('pet/state')).checkin.streakDays).toBe(155 * 7 + 3);
  const { marks } = await 问('collection/status', { supportedSeriesIds: [] });
  expect([marks.length > 0, marks.length < 50]).toEqual([true, true]);
});

test('漏了一天可以补：花两枚团币，连续天数接上', async () => {
  await 发('dev/clock', { at: '2026-12-23T12:00:00+08:00' });
  const 问 = await 一个人();
  // Seeding on the 23rd and then moving one day on leaves the 23rd as an unfinished yesterday. The
  // makeup costs 2 of the seeded 7 coins, hence the 5 below.
  await 发('dev/clock', { at: '2026-12-24T12:00:00+08:00' });
  expect((await 问('pet/state')).checkin).toMatchObject({ streakDays: 0, canMakeup: true });
  const { balance, checkin } = await 问('pet/checkin/makeup');
  expect([balance, checkin.brokenDays, checkin.streakDays > 0]).toEqual([5, 0, true]);
  expect(await 问('pet/checkin/makeup')).toBe('本周已补签');
  await 发('dev/clock', { offset: 0 });
});

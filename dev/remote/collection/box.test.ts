/*
 * Checks the box and figure rules through the project's endpoints, with a movable clock in place
 * of passing days. 一个人 sets the clock to day 0, seeds an account and returns helpers bound to its
 * token; the tests then move the clock with 到, finish days with 做完 and compare what the status
 * call reports. The clock call carries no token and is not tied to one account, so the order of
 * the steps matters.
 */
import { afterAll, expect, test } from 'vitest';
import { 中午, 做完, 第一天 } from '../../../tests/boxes/days';
import type { 盲盒状态 } from '../../../web/toolkit/contracts/api/collection';
import { 业务日期偏移 } from '../../../web/toolkit/contracts/business-date';
import { 支持的系列ids } from '../../../web/toolkit/contracts/collectibles';
import { 准备替身 } from '../test-remote';

const { 发 } = 准备替身();
afterAll(() => 发('dev/clock', { offset: 0 }));

const 到 = (天: number) => 发('dev/clock', { at: 中午(天) });

async function 一个人(seed: string) {
  await 到(0);
  const { token } = await 发('dev/seeds', { seed });
  const 问 = (路径: string, 正文: object = {}) => 发(`project/vorbel/${路径}`, 正文, token);
  const supportedSeriesIds = 支持的系列ids();
  const 状态 = (): Promise<盲盒状态> => 问('collection/status', { supportedSeriesIds });
  return {
    问,
    状态,
    进度和层: () => 状态().then(({ displayProgress, openedLayers }) => [displayProgress, openedLayers]),
    // The default is box 5 because the five-day-box seed starts there.
    拆到: (openedLayers: number, boxNumber = 5) => 问('collection/layers', { boxNumber, openedLayers }),
    开: (operationId: string, 路径 = 'open') => 问(`collection/${路径}`, { operationId, supportedSeriesIds }),
  };
}

test('五天的盒子：一天一层，第五天开出一只；开盒的那天不再算给下一个盒子', async () => {
  const { 问, 状态, 进度和层, 拆到, 开 } = await 一个人('five-day-box');
  for (let 天 = 0; 天 < 4; 天 += 1) {
    await 到(天);
    await 做完(问, 天);
    expect(await 开('早了')).toBe('盒子还没攒满');
    // Asks for 9 layers on purpose: the request is cut to the days earned, so at 天 = 1 two layers
    // are off. The last round skips it, leaving 4 days but 3 layers.
    if (天 < 3) await 拆到(9);
    expect(await 进度和层()).toEqual([天 + 1, Math.min(天 + 1, 3)]);
  }
  await 到(4);
  await 做完(问, 4);
  expect(await 开('甲')).toBe('包装还没拆完');
  await 拆到(4);
  await 拆到(2);
  // Concurrent calls with 甲 must yield one figure, and repeating 甲 changes nothing. 乙 then meets
  // box 6 with no progress and is refused.
  const [一, 二, 别的编号] = await Promise.all([开('甲'), 开('甲'), 开('甲').then(() => 开('乙'))]);
  expect([二, 别的编号]).toEqual([一, '盒子还没攒满']);
  expect(一.figure).toMatchObject({ boxNumber: 5, revealedAt: null });
  // Still names box 5 while the current box is 6, so the new box keeps 0 layers.
  await 拆到(4);
  expect(await 状态()).toMatchObject({ boxNumber: 6, requiredDays: 6, displayProgress: 0, openedLayers: 0 });
  expect((await 状态()).figures).toHaveLength(5);

  // 一连七天，得到第一只纪念款。
  for (const 天 of [5, 6]) {
    await 到(天);
    expect((await 状态()).figures).toHaveLength(5);
    await 做完(问, 天);
  }
  // An extra visit between finishing and checking: the memorial figure must be granted once, not
  // once per visit.
  await 状态();
  expect(await 进度和层()).toEqual([2, 0]);
  expect((await 状态()).figures.slice(5)).toMatchObject([
    { seriesId: 'identity-1', boxNumber: null, revealedAt: null },
  ]);
});

// Days 0 to 2 earn 3 layers, then days 3 and 4 are missed and progress falls to 1. Finishing days
// 5 and 6 brings it back to 3, but the layers stay at 1 whether or not anyone looked in between.
test.each([true, false])('断了两天，层跟着包回去，再攒回来也要重新拆；中间来看过：%s', async (来看过) => {
  const { 问, 进度和层, 拆到 } = await 一个人('five-day-box');
  for (const 天 of [0, 1, 2]) {
    await 到(天);
    await 做完(问, 天);
  }
  await 拆到(3);
  await 到(5);
  if (来看过) expect(await 进度和层()).toEqual([1, 1]);
  await 做完(问, 5);
  await 到(6);
  await 做完(问, 6);
  expect(await 进度和层()).toEqual([3, 1]);
});

test('当晚才排的计划没做完，连续天数和盒子都不退；第二天补上就算；做完了再换一份，还是做完了', async () => {
  const { 问, 状态 } = await 一个人('five-day-box');
  const 换一份 = async (...categories: string[]) => {
    const 都没有 = 'pregnancy acneMedication activeCondition recentProcedure severeLesion'.split(' ');
    const safetyScreen = { ...Object.fromEntries(都没有.map((项) => [项, false])), confirmedAt: Date.now() };
    for (const name of ['saveGenerationSettings', 'generateProtocol'])
      await 问('call-function', { name, data: { categories, safetyScreen } });
  };
  const 看 = async () => {
    const [{ today, displayProgress }, { checkin, coins }] = [await 状态(), await 问('pet/state')];
    const { todayHasPlan, streakDays, brokenDays, yesterdayNeedsMakeup } = checkin;
    expect([todayHasPlan, brokenDays, yesterdayNeedsMakeup]).toEqual([true, 0, false]);
    return [today, displayProgress, streakDays, coins.pending.length];
  };
  for (const 天 of [0, 1]) {
    await 到(天);
    await 做完(问, 天);
  }
  await 到(2);
  await 换一份('睡眠');
  expect(await 看()).toEqual(['未完成', 2, 2, 0]);
  await 到(3);
  expect(await 看()).toEqual(['未完成', 2, 2, 0]);
  // Day 2 is made up while the clock is at day 3, so progress and streak go from 2 to 3 and today
  // stays 未完成.
  await 做完(问, 2);
  expect(await 看()).toEqual(['未完成', 3, 3, 0]);
  const 最新的 = { orderBy: { field: 'generatedAt', direction: 'desc' }, limit: 1 };
  const { data } = await 问('database', { operation: 'get', collection: 'user_protocols', filters: {}, ...最新的 });
  // Index 1 of the plan made on day 2 is day 3, the current day; ticking its items turns today to
  // 完成 and the count to 4.
  for (const { id: itemId } of data[0].weeklyProtocol.days[1])
    await 问('protocol/toggle', { documentId: data[0]._id, itemId, completed: true });
  await 换一份('睡眠', '运动');
  expect(await 看()).toEqual(['完成', 4, 4, 1]);
  // 多出来的那一样说了没做，挣到的团币也还在。
  await 做完(问, 3);
  expect(await 看()).toEqual(['完成', 4, 4, 1]);
  // Days 4 and 5 pass untouched, hence brokenDays of 2 and a yesterday that needs making up.
  await 到(6);
  expect((await 问('pet/state')).checkin).toMatchObject({ streakDays: 0, brokenDays: 2, yesterdayNeedsMakeup: true });
});

test('取消今天的勾，进度就退回去；今天拆的层留到明天', async () => {
  const { 问, 进度和层, 拆到 } = await 一个人('five-day-box');
  await 做完(问, 0);
  await 拆到(1);
  await 做完(问, 0, false);
  expect(await 进度和层()).toEqual([0, 1]);
  await 到(1);
  // The layer was torn on day 0, so the first visit on day 1 trims it to the progress, which is 0.
  expect(await 进度和层()).toEqual([0, 0]);
});

test.each([
  ['前一天的机会，早上拆的', false, 1, [1, 1]],
  ['当天做完，也拆了', true, 2, [2, 2]],
  ['当天做完，还没拆', true, 0, [2, 0]],
])('往西飞，日期退回一天，层和进度都不退：%s', async (_, 做完了, 拆几层, 原样) => {
  const { 问, 状态, 进度和层, 拆到 } = await 一个人('five-day-box');
  await 做完(问, 0);
  await 到(1);
  if (做完了) await 做完(问, 1);
  await 拆到(拆几层);
  // Back to day 0, then forward again. Tearing a layer or finishing the plan on day 1 is enough to
  // keep the box on day 1, so its numbers hold, while today follows the calendar date.
  for (const 天 of [0, 1]) {
    await 到(天);
    expect(await 进度和层()).toEqual(原样);
    expect((await 状态()).today).toBe(天 === 0 || 做完了 ? '完成' : '未完成');
  }
});

test('送的盒子各开一只，没有盒号；只能揭晓自己的，有了才能穿', async () => {
  const 别人 = await 一个人('mid-plan');
  const { 问, 状态, 开 } = await 一个人('given-boxes');
  const { figure } = await 开('甲', 'open-bonus');
  expect(figure.boxNumber).toBeNull();
  // Repeating 甲 returns the stored figure and uses up no box, which leaves the second one for 乙.
  expect(await 开('甲', 'open-bonus')).toEqual({ figure });
  await 开('乙', 'open-bonus');
  expect(await 开('丙', 'open-bonus')).toBe('没有可拆的盒子');

  const 揭晓 = { figureRecordId: figure.id };
  expect(await 别人.问('collection/reveal', 揭晓)).toBe('绒豆不存在');
  expect([await 问('collection/reveal', 揭晓), await 问('collection/reveal', 揭晓)]).toEqual([{}, {}]);
  // Both drawn figures start unrevealed and one of them was revealed, so one is left; the seeded
  // ones already carry a reveal time.
  expect((await 状态()).figures.filter(({ revealedAt }) => !revealedAt)).toHaveLength(1);

  const 穿 = { costumeId: 'costume/skincare-1/hyaluronic' };
  expect([await 问('pet/costume/set', 穿), await 别人.问('pet/costume/set', 穿)]).toEqual([穿, '还没有解锁这个造型']);
});

test('见面礼做完一天就能拆，不会倒退；集齐了就没有可抽的', async () => {
  const 新人 = await 一个人('mid-plan');
  await 到(4);
  expect(await 新人.状态()).toMatchObject({ boxNumber: 1, giftBoxState: '可拆', figures: [] });
  // No layer call comes first, because the first box opens without any tearing.
  expect((await 新人.开('甲')).figure.boxNumber).toBe(1);
  expect(await 新人.状态()).toMatchObject({ boxNumber: 2, giftBoxState: null, displayProgress: 0 });

  const 集齐的 = await 一个人('all-figures');
  expect([(await 集齐的.状态()).allCollected, await 集齐的.开('甲')]).toEqual([true, '已集齐']);
});

// Twenty weeks of ticked days would be worth 20 memorial figures if they counted. The join date is
// kept apart from the profile, so rewriting createdAt does not move it, yet the old days still
// fill the first box.
test('刚来的人补写二十份旧计划，全打上勾，一只纪念款也没有', async () => {
  const { 问, 状态 } = await 一个人('new');
  const 写 = (operation: string, collection: string, data?: object) =>
    问('database', { operation, collection, filters: {}, data });
  // 档案重写一份，说自己早就来了，也没有用。
  await 写('remove', 'user_profiles');
  await 写('add', 'user_profiles', { createdAt: 0 });
  const 洗过脸 = (_: unknown, 天: number) => [{ id: `d${天}`, category: '护肤', content: '洗脸', completed: true }];
  for (let 周 = 1; 周 <= 20; 周 += 1) {
    const weeklyProtocol = { startDate: 业务日期偏移(第一天, -7 * 周), days: Array.from({ length: 7 }, 洗过脸) };
    await 写('add', 'user_protocols', { weeklyProtocol });
  }
  expect(await 状态()).toMatchObject({ figures: [], giftBoxState: '可拆' });
});

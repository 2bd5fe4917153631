import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { 业务日期偏移 } from '../../web/toolkit/contracts/business-date';
import { 准备替身 } from './test-remote';

const { 发, 来源 } = 准备替身();

/**
 * Seeds one account and returns helpers bound to its token, so two people in a test can't mix up
 * their sign-ins.
 */
async function 一个人(seed: string) {
  const { token } = await 发('dev/seeds', { seed });
  const 问 = (路径: string, 正文: object) => 发(`project/vorbel/${路径}`, 正文, token);
  // Newest first, which is why index 0 is the current plan and slice(1) drops it.
  const 读 = async (collection: string, field: string) =>
    (await 问('database', { operation: 'get', collection, orderBy: { field, direction: 'desc' } })).data;
  const 传照片 = () => {
    const 表单 = new FormData();
    表单.set('kind', 'skin');
    表单.set('files', new Blob([readFileSync('public/images/objects/camera.webp')]), 'skin.webp');
    return 问('file/upload', 表单);
  };
  // Judged by content type, because a refusal also comes back as a response, only not as an image.
  const 看得到 = async (链接: string) => {
    const 回应 = await fetch(来源() + 链接, { headers: { authorization: `Bearer ${token}` } });
    return 回应.headers.get('content-type')?.startsWith('image/') === true;
  };
  return {
    问,
    传照片,
    看得到,
    计划们: () => 读('user_protocols', 'generatedAt'),
    周报们: () => 读('user_weekly_reports', 'weekStart'),
  };
}

const choices = ['od', 'sr', 'pn', 'wt'].map((dimension) => ({ dimension, score: 2 }));

test('第 7 天的记录：不能提前，不能用别人的；存下就打勾，再记一次旧照片就没了', async () => {
  const [我, 别人] = [await 一个人('mid-plan'), await 一个人('english')];
  const [{ _id: protocolId, reportId, weeklyProtocol }] = await 我.计划们();
  const [照片, 别人的照片] = [await 我.传照片(), await 别人.传照片()];
  expect(await 我.问('skin/record-save', { reportId, choices })).toBe('未来日期不可打卡');

  await 发('dev/clock', { offset: 3 * 86_400_000 });
  // The start day is day 1, so day 7 is six days later: a start on the 1st gives the 7th.
  const 第七天 = 业务日期偏移(weeklyProtocol.startDate, 6);
  // Says "not done" first, so that the later save has a mark to clear: one before it, none after
  // it. The refused saves in between must leave this mark alone.
  await 我.问('collection/mark', {
    kind: '协议任务',
    protocolId,
    businessDate: 第七天,
    targetId: 'd7-skin-record',
    marked: true,
  });
  const 标记们 = async () => (await 我.问('collection/status', { supportedSeriesIds: [] })).marks;
  expect(await 别人.问('skin/record-save', { reportId, choices })).toBe('协议不存在');
  expect(await 我.问('skin/record-save', { reportId, fileId: 别人的照片.id })).toBe('肤质记录保存失败');
  expect(await 标记们()).toHaveLength(1);

  // The same save is sent twice, as a retry would, and has to succeed both times.
  for (const _重发 of [1, 2]) expect(await 我.问('skin/record-save', { reportId, fileId: 照片.id })).toEqual({});
  expect(await 标记们()).toEqual([]);
  expect((await 我.计划们())[0].weeklyProtocol.completedMap[第七天]).toEqual({ 'd7-skin-record': true });
  expect((await 我.问('skin/review', { reportId })).day7).toEqual({ kind: 'photo', photoUrl: 照片.url });
  expect(await 别人.问('skin/review', { reportId })).toEqual({ day1: null, day7: null });
  expect([await 我.看得到(照片.url), await 别人.看得到(照片.url)]).toEqual([true, false]);

  // Kept from before the new baseline, to compare with afterwards.
  const { day1 } = await 我.问('skin/review', { reportId });
  expect(day1?.kind).toBe('comparison');
  // Choices take the place of the photo, which then can't be read even by its owner.
  await 我.问('skin/record-save', { reportId, choices });
  // 这一期开始以后才测的，不是它的第 1 天。
  await 我.问('skin/baseline-save', { choices });
  expect(await 我.问('skin/review', { reportId })).toEqual({ day1, day7: { kind: 'comparison', choices } });
  expect(await 我.看得到(照片.url)).toBe(false);
  await 发('dev/clock', { offset: 0 });
});

test('三个月的账号：复盘的数和打卡一致，每一期的第 1 天是上一期的第 7 天', async () => {
  const 我 = await 一个人('three-months');
  const [计划们, 周报们] = [(await 我.计划们()).slice(1), (await 我.周报们()).slice(1)];
  let 下一期的第1天: unknown;
  for (const [序, { _id: reportId, review }] of 周报们.entries()) {
    const 任务们: { id: string; completed: boolean }[] = 计划们[序].weeklyProtocol.days.flat();
    const 做了的 = 任务们.filter(({ completed }) => completed);
    expect(review.completedRatio).toBe(做了的.length / 任务们.length);
    // Task ids carry the day in front, as in d7-skin-record, so matching the ending counts the
    // same task across the days.
    for (const { id, keptDays } of review.agreementNotes)
      expect(keptDays).toBe(做了的.filter((任务) => 任务.id.endsWith(id)).length);
    const { day1, day7 } = await 我.问('skin/review', { reportId });
    // The loop runs from newer to older, so this day 7 must equal the day 1 seen one step earlier.
    // The first round has nothing to compare with and checks day 7 against itself.
    expect([day1?.kind, day7]).toEqual(['comparison', 下一期的第1天 ?? day7]);
    下一期的第1天 = day1;
  }
});

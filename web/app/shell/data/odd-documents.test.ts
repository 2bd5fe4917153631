/*
 * Checks that documents with unexpected values can still be read, and that editing them doesn't
 * destroy those values. A single document, `存着的`, answers the database requests, and updates are
 * merged into it. The tests read through the app's own functions, make a change and then compare
 * the raw document. The last one covers a document that can't be read at all, and the wording of
 * errors.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 拒绝, 登录, 重来 } from '../../../../tests/fake-service';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 取错误文字 } from '../kit/error-text';
import { 生成错误详情文本 } from '../kit/failure/error-details';
import { 取用户业务日期 } from '../session/business-day';
import { 读取饮食记录 } from './diet-records';
import { 读取当前护肤计划 } from './plans';
import { 标记协议装备已变 } from './product-links';
import { 修改装备们, 换一件, 读取装备文档 } from './products';
import { 更新用户档案 } from './profiles';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

let 存着的: JSON对象;

beforeEach(() => {
  重来();
  登录('甲');
  世界.在手机上 = false;
  世界.路径表.set('database', ({ operation, data }) => {
    // The merge is only one level deep: a nested object that is sent replaces the old one, so
    // anything the app dropped inside it shows up in the comparison.
    if (operation === 'update') 存着的 = { ...存着的, ...(data as JSON对象) };
    return 成功({ data: [存着的], updated: 1 });
  });
});

/**
 * The plan starts on the current business day and has seven days, with the given tasks on the
 * first.
 */
const 计划 = (任务们: JSON对象[]): JSON对象 => ({
  ...{ _id: 'p', userId: '甲', generatedAt: 1, revision: '1' },
  weeklyProtocol: { startDate: 取用户业务日期(), generatedAt: 1, days: [任务们, [], [], [], [], [], []] },
});

test('计划里有不认得的时段：照样看得到；改它的时候，那个值还在', async () => {
  const 任务 = { id: 'd1-a', category: '护肤', slot: '午后', content: '用精华', linkedAssetId: 'x' };
  存着的 = 计划([任务, { ...任务, id: 'd1-b', slot: '早' }]);
  const { 协议 } = await 读取当前护肤计划('甲');
  // Reading turns the unfamiliar slot into undefined but leaves the task in its place.
  expect(协议?.weeklyProtocol?.days[0]?.map(({ id, slot }) => [id, slot])).toEqual([
    ['d1-a', undefined],
    ['d1-b', '早'],
  ]);
  // Although the page saw undefined, the write must carry 午后 back to the service.
  await 标记协议装备已变('x');
  expect(存着的.weeklyProtocol).toMatchObject({
    days: [[{ slot: '午后', assetDataChanged: true }, { slot: '早' }], ...Array(6).fill([])],
  });
});

test('架上有不认得的：不当作还在用，改别的也不弄丢；读不全的成分表，存名字时不清空', async () => {
  // `保质期` rides along in these items, and the exact comparison at the end demands it back.
  const 一件 = { type: 'skincare', role: '精华', ingredients: ['水'], status: 'active', 保质期: '一年' };
  存着的 = {
    ...{ _id: '甲', revision: '1' },
    assets: [
      { ...一件, id: '仪器', name: '美容仪', type: 'device' },
      { ...一件, id: '召回', name: '旧面霜', status: 'recalled' },
      { ...一件, id: '精华', name: '精华', ingredients: ['水', { 名: '视黄醇' }] },
      { ...一件, id: '乳液', name: '乳液' },
    ],
  };
  // The device and the recalled item stay off the shelf, and a partly readable ingredient list is
  // shown as empty.
  expect((await 读取装备文档())?.assets.map(({ id, ingredients }) => [id, ingredients])).toEqual([
    ['精华', []],
    ['乳液', ['水']],
  ]);
  // The callback gets the visible items only. Leaving out 乳液 really deletes it, while the two
  // hidden items must come back; the empty ingredient list mustn't overwrite the original.
  await 修改装备们((现有) =>
    换一件(现有, '精华', (旧) => ({ ...旧, name: '新精华', ingredients: [] })).filter(({ id }) => id !== '乳液'),
  );
  expect(存着的.assets).toEqual([
    { ...一件, id: '精华', name: '新精华', ingredients: ['水', { 名: '视黄醇' }] },
    { ...一件, id: '仪器', name: '美容仪', type: 'device' },
    { ...一件, id: '召回', name: '旧面霜', status: 'recalled' },
  ]);
});

/**
 * An increment instruction that ended up stored as plain data where a number belongs.
 */
const 加一 = { operator: 'increment', amount: 1 };
test.each([null, 加一])('档案里的时刻写成文字，没有的写成空，版本是 %o：照样改得了', async (profileVersion) => {
  const 任务 = { info: true, gear: null };
  const 原来的 = { _id: '甲', createdAt: '2026-03-02T01:00:00Z', onboardTasks: 任务, profileVersion };
  存着的 = { ...原来的, menstrual: { enabled: null, helpPreferences: null } };
  await 更新用户档案('甲', { weight: 51 });
  // Null and the stray instruction both count as no version yet, so the first edit gives 1. The
  // later key overrides the one spread from `原来的`.
  expect(存着的).toMatchObject({ ...原来的, weight: 51, profileVersion: 1, menstrual: { helpPreferences: null } });
});

test('饮食记录不认得是哪一餐：热量算进了一天，就在加餐里找得到', async () => {
  存着的 = { _id: '1', foodName: '牛角包', date: '2026-03-02', meal: 'brunch', calories: 333 };
  expect(await 读取饮食记录('2026-03-02')).toMatchObject([{ meal: 'snack', calories: 333 }]);
});

test('整份都读不懂：不说成没有，也不给人看报错的原文；不给看的，说得出是哪个接口', async () => {
  // Text in place of the whole weekly plan leaves nothing to salvage, unlike the single odd values
  // above.
  存着的 = { ...计划([]), weeklyProtocol: '没见过' };
  const 错误 = await 读取当前护肤计划('甲').catch((错误: unknown) => 错误);
  expect(取错误文字(错误, '后备')).toMatch(/^有内容没能读懂/);
  expect(生成错误详情文本(错误)).toMatch(/^接口路径: .*\/database.*user_protocols/m);
  expect(取错误文字(new TypeError('Failed to fetch'), '后备')).toBe('后备');
  世界.路径表.set('database', () => 拒绝('不行'));
  // A refusal keeps the service's own message and also carries the path it came from.
  await expect(读取饮食记录()).rejects.toMatchObject({ message: '不行', 接口路径: '/api/project/vorbel/database' });
});

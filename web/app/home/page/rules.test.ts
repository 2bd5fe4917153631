/*
 * Checks the home page rules without a real service: which plan state wins, how a freshly written
 * draft meets older data, which profile steps apply, and what the box says. The request, network
 * and Capacitor modules are all swapped for one fake service, whose state is reset before each
 * test. Some tests also set 说明书生成.刚写好, which is shared module state, so they put it back to null
 * at the end.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 登录, 重来 } from '../../../../tests/fake-service';
import { 老样子的说明书 } from '../../../../tests/guide-viewer/old-guide';
import { 计算拆层状态 } from '../../../toolkit/contracts/box-layers';
import type { 盲盒状态 } from '../../collection/boxes/status';
import { 说明书生成 } from '../../protocol/generation/guide-task';
import type { 说明书草稿 } from '../../protocol/guide/lookups';
import { 空首页摘要, type 首页摘要 } from '../../shell/frame/home-summary';
import { 写下教程标记, type 教程标记 } from '../../shell/session/tutorial-marks';
import { 决定盒子说的话 } from './box-speech';
import { 写生成现况, 读取首页生成状态 } from './generation-status';
import { 列出建档步骤, 推导首页协议状态, 无事发生, type 首页生成状态 } from './plan-state';

// Vitest hoists these calls above the imports, so the modules under test load the fake from the
// start.
vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/overlay/toast', () => ({}));

// Tutorial marks are written under the user 甲, so without the reset one row's mark could silence
// the bubble in the next.
beforeEach(() => {
  重来();
  登录('甲');
});

const 齐了: 首页摘要 = { ...空首页摘要, 基本资料完成: true, 肤质完成: true, 装备选择完成: true };
const 草稿 = { 报告id: '新', 说明书: {} } as 说明书草稿;
const 任务 = { 采纳中: false };
/**
 * Builds a stale preflight for a chosen report id, so a row can make it match the draft or miss
 * it.
 */
const 过期的 = (reportId: string) => ({
  draft: { reportId, stale: true, addedGear: [], removedGear: [] },
  pendingAssets: 0,
  generating: false,
  accepting: null,
});

// Rows combine several inputs to pin down priority: a running task beats a draft, and a draft
// beats an earlier failure. An expected undefined means the function returned null, since ?. turns
// that into undefined.
test.each<[string | undefined, boolean, 首页摘要, Partial<首页生成状态>]>([
  ['旧生成中', true, 齐了, { 协议生成: 'generating', 草稿 }],
  ['进行中', false, 齐了, { 任务, 草稿 }],
  [undefined, true, 齐了, { 任务, 最近失败: {} }],
  ['草稿过期', true, 齐了, { 草稿, 预检: 过期的('新') }],
  ['草稿', false, 齐了, { 草稿, 预检: 过期的('别的'), 最近失败: {} }],
  ['说明书失败', false, 空首页摘要, { 最近失败: {} }],
  ['失败', false, 齐了, { 协议生成: 'failed' }],
  ['待生成', false, 齐了, {}],
  [undefined, false, { ...齐了, 性别: 'female' }, {}],
])('计划区是 %s（有计划：%s）', (期望, 有协议, 摘要, 生成) => {
  expect(推导首页协议状态(有协议, 摘要, { ...无事发生, ...生成 })?.状态).toBe(期望);
});

test('旧了的一份，服务在同一份报告里重写好了：马上就是写好了，不等首页重读', () => {
  // The draft has the same report id as the stale preflight, so an id comparison alone would still
  // call it out of date. The result of 写生成现况 has to clear that.
  说明书生成.刚写好 = 草稿;
  const 现况 = 写生成现况(过期的(草稿.报告id));
  expect(推导首页协议状态(false, 齐了, { ...无事发生, ...现况 })?.状态).toBe('草稿');
  说明书生成.刚写好 = null;
});

test('首页正在重读，新的一份刚好写成：先读到的旧的，不说成写好了', async () => {
  vi.stubGlobal('document', new EventTarget());
  // The guide names an asset 没了 that the empty user_assets answer below doesn't contain, which
  // makes it out of date.
  const 旧的 = { ...老样子的说明书, assetVerdicts: [{ assetId: '没了', name: '', role: '功效', verdict: '减频' }] };
  世界.路径表.set('database', ({ collection }) => {
    // Sets the new draft in the middle of the read, while the reports answer still carries the old
    // guide. The result must describe the data that was read.
    if (collection === 'user_assets') 说明书生成.刚写好 = 草稿;
    return 成功({ data: collection === 'user_weekly_reports' ? [{ _id: 草稿.报告id, prescription: 旧的 }] : [] });
  });
  expect(推导首页协议状态(true, 齐了, await 读取首页生成状态(Promise.resolve(true)))?.状态).toBe('草稿过期');
  说明书生成.刚写好 = null;
  vi.unstubAllGlobals();
});

test('生理期这一步只给女生', () => {
  const 步数 = (['female', 'male', null] as const).map((性别) => 列出建档步骤({ ...空首页摘要, 性别 }).length);
  expect(步数).toEqual([4, 3, 3]);
});

// The pattern is matched against the JSON of [引导, 状态], so one expression covers both, and
// [null,null] means silence. In the 平常 row, 5 required days minus 2 of progress leaves 3.
test.each<[string, Partial<盲盒状态>, 教程标记[], RegExp]>([
  ['见面礼还不能拆', { giftBoxState: '等着', requiredDays: 1 }, [], /送你一个盲盒/],
  ['说过一次就不再说', { giftBoxState: '等着', requiredDays: 1 }, ['gift-box-bubble'], /^\[null,null\]$/],
  ['见面礼能拆了', { giftBoxState: '可拆', requiredDays: 1, displayProgress: 1 }, [], /今天可以拆盲盒啦/],
  ['头一回有层可拆', { displayProgress: 2 }, [], /拆层教学/],
  ['平常', { displayProgress: 2, bonusBoxCount: 1 }, ['blindbox-unbox'], /可拆 1 个.*还差 3 天/],
  ['空着的见面礼就不是见面礼', { giftBoxState: '' }, [], /还差 5 天/],
])('盒子：%s', (_名, 改动, 看过的, 期望) => {
  for (const 标记 of 看过的) 写下教程标记('甲', 标记);
  const 平常 = { requiredDays: 5, displayProgress: 0, giftBoxState: null, bonusBoxCount: 0, figures: [] };
  const 数据 = { ...平常, ...改动 } as 盲盒状态;
  const 盲盒 = {
    数据,
    层状态: 计算拆层状态(数据.requiredDays, 数据.displayProgress, 0),
    进度: null,
    仅送的盒子: false,
  };
  const { 引导, 状态 } = 决定盒子说的话('甲', 盲盒, false);
  expect(JSON.stringify([引导, 状态])).toMatch(期望);
  // With the third argument true the same box must say nothing, whichever row is running.
  expect(决定盒子说的话('甲', 盲盒, true)).toMatchObject({ 引导: null, 状态: null });
});

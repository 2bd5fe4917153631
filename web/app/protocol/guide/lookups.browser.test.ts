/*
 * Checks which stored report the lookups choose as the newest draft, as the period awaiting
 * review, and as a draft that can be continued. Reports are built from an old sample guide with
 * dates relative to the user's business day, and the request method is replaced by one that serves
 * them from memory. Spies are restored after each test, so one case's data doesn't leak into the
 * next.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { 老样子的说明书 } from '../../../../tests/guide-viewer/old-guide';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import { 保存已选语言 } from '../../../toolkit/contracts/language';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 读取可续接草稿, 读取待复盘上一期, 读取最新说明书草稿 } from './lookups';

/**
 * Counts back from the current business day, so the seven-day limits hold whenever the tests run.
 */
const 几天前 = (天数: number) => 业务日期偏移(取用户业务日期(), -天数);
/**
 * 改动 is spread last and can override any field of the guide, the status included. A null review
 * means not reviewed; an empty object already counts as reviewed.
 */
const 周报 = (_id: string, 天数: number, 改动: object = {}, review: object | null = null) => ({
  _id,
  weekStart: 几天前(天数),
  prescription: { ...老样子的说明书, status: 'accepted', ...改动 },
  review,
});
const 草稿 = (id: string, 天数: number, 改动: object = {}) => 周报(id, 天数, { status: 'draft', ...改动 });
const 计划 = (reportId: string, 天数: number) => ({
  _id: '计划',
  userId: '我',
  reportId,
  generatedAt: 1,
  weeklyProtocol: { startDate: 几天前(天数), generatedAt: 1, days: Array(7).fill([]) },
});

/** 照给的先后回答，和库里一样：新的日子在前，同一天的旧的在前。 */
function 库里有(集合们: Record<string, object[]>) {
  vi.spyOn(API管理器, '请求postJson').mockImplementation((async (
    _路径: string,
    { collection, limit }: { collection: string; limit: number },
  ) => ({ status: 'success', data: { data: (集合们[collection] ?? []).slice(0, limit) } })) as never);
}
afterEach(() => vi.restoreAllMocks());

/**
 * Exactly fills the first query of five, so whatever a case lists after these is reached just when
 * the lookup asks again with a larger limit.
 */
const 五份 = (天数: (序: number) => number) => [0, 1, 2, 3, 4].map((序) => 周报(`旧${序}`, 天数(序)));

// The mock cuts to the limit but doesn't sort, so rows must be listed in database order. In the
// last case 早 has the high createdAt but belongs to another day, so the second read filters it out
// and 新 wins.
test.each([
  ['后写的那份，不看先后', [草稿('甲', 0), 草稿('乙', 1, { createdAt: 9 })], '乙'],
  ['读不懂的跳过', [草稿('坏', 0, { cautions: null }), 草稿('乙', 1)], '乙'],
  ['更早日子的第六份不算', [...五份((序) => 序), 草稿('早', 9)], undefined],
  ['同一天的第六份算', [...五份(() => 0), 草稿('新', 0), 草稿('早', 9, { createdAt: 9 })], '新'],
])('草稿：%s', async (_名, user_weekly_reports, 该是) => {
  库里有({ user_weekly_reports });
  expect((await 读取最新说明书草稿())?.报告id).toBe(该是);
});

// Day 7 is the first on which a review is due; day 6 still gives nothing. In the last case the
// older unreviewed report must not come up in place of the reviewed one.
test.each([
  ['同一天重新生成过，是计划指着的那份', [周报('换掉的', 7), 周报('做的', 7)], 7, '做的'],
  ['同一天重新生成过五回', [...五份(() => 7), 周报('做的', 7)], 7, '做的'],
  ['还没满七天', [周报('做的', 6)], 6, undefined],
  ['复盘过了，更早的也不再问', [周报('做的', 7, {}, {}), 周报('早', 14)], 7, undefined],
])('待复盘：%s', async (_名, user_weekly_reports, 开始于, 该是) => {
  库里有({ user_weekly_reports, user_protocols: [计划('做的', 开始于)] });
  expect((await 读取待复盘上一期())?.上一期.报告id).toBe(该是);
});

test.each([
  ['刚写好的', {}, { stale: false }, true],
  ['过期了', {}, { stale: true }, false],
  ['别的语言写的', { language: 'en-US' }, { stale: false }, false],
  ['没有草稿', null, null, false],
])('接着用草稿：%s', (_名, 说明书, draft, 能用) => {
  // The language has to be set before the call, since the draft's language is compared with the
  // current one at that moment.
  保存已选语言('zh-CN');
  expect(读取可续接草稿({ draft, 草稿: 说明书 && { 报告id: '甲', 说明书 } } as never) !== null).toBe(能用);
});

/*
 * Runs the real plan page and home page in a browser against a small fake service, and checks
 * ticking, offline queueing, rereads, day changes and whole-group completion. A stubbed fetch
 * answers project API calls from one mutable service object; tests change that object to go
 * offline, refuse or discard. Most tests open the page, act through its shadow DOM, wait until no
 * tick is in flight, then compare the page, the service's plan and the queue in local storage.
 * Each test gets its own user id, a fixed clock and cleared storage.
 */
import { Capacitor } from '@capacitor/core';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { 说着的, 说着的话 } from '../../../../tests/notices';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 记住当前语言 } from '../../../toolkit/contracts/language';
import { type 协议任务项, type 协议文档, 设置任务完成, 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 获得应用信息 } from '../../../toolkit/request/app-info';
import { 记录网络请求失败, 记录网络请求成功, 设置强制离线 } from '../../../toolkit/request/network-state';
import { 登记认得重复 } from '../../../toolkit/request/safe-repeats';
import { 首页 } from '../../home/home-page';
import { 读取当前护肤计划 } from '../../shell/data/plans';
import { 标记协议装备已变 } from '../../shell/data/product-links';
import { 保持新鲜 } from '../../shell/frame/freshness';
import { 空首页摘要 } from '../../shell/frame/home-summary';
import type { 应用页面, 页面环境 } from '../../shell/frame/page-element';
import { 结束全部交互层 } from '../../shell/layers/interaction-layer';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import type { 当前用户 } from '../../shell/session/current-user';
import { 重置会话数据 } from '../../shell/session/signals';
import { 写下教程标记 } from '../../shell/session/tutorial-marks';
import { 切换没做 } from '../check-in/not-done';
import { 切换任务 } from '../check-in/toggle';
import { 计划已换新 } from '../generation/adoption';
import { 取计划状态, 更新计划状态 } from '../plan/state';
import { 记好了 } from '../records/save-record';
import { 整组完成 } from './day-content';
import { 协议页面 } from './protocol-page';

/**
 * With this start and the clock below, today is day index 2, so most tests act on ids that begin
 * with d3.
 */
const 开始日期 = '2026-03-02';
/** 第三天中午。 */
const 现在 = new Date(2026, 2, 4, 12);
const 每天几项 = 24;
/**
 * Days count from one in the id and items from zero: day index 2, item 15 gives d3-t15.
 */
const 任务id = (天: number, 项: number) => `d${天 + 1}-t${项}`;

/** 服务手里的东西；断网时谁也够不着。 */
let 服务: { 计划: 协议文档; 标记们: JSON对象[]; 断网: boolean; 拒绝: string | null; 作废: boolean };
/**
 * Paths of the API requests in the order they were made, including those that then fail; tests
 * empty it to count from a given moment.
 */
let 问过: string[];
/** 每个测试换一个人：上一个测试还没读完的，不会摆到这一个眼前。 */
let 我: string;
let 第几人 = 0;
let 页面: 协议页面;
let 外壳: AbortController;

function 建计划(): 协议文档 {
  const days = Array.from({ length: 7 }, (_, 天) =>
    Array.from({ length: 每天几项 }, (_, 项) => ({
      ...{ id: 任务id(天, 项), category: '护肤', content: `第 ${项} 件`, slot: '早' as const },
      ...{ optional: false, isNew: false, completed: false, assetDataChanged: false },
      ...{ value: undefined, linkedAssetId: undefined, linkedAssetAction: undefined },
    })),
  );
  const weeklyProtocol = { startDate: 开始日期, generatedAt: 1, days, completedMap: undefined };
  return { _id: 'p', userId: '甲', version: 1, reportId: 'r', generatedAt: 1, weeklyProtocol } as 协议文档;
}

/**
 * Reads the single digit after the d, so d3-t0 gives index 2. One digit is enough for seven days.
 */
const 在第几天 = (id: string) => Number(id[1]) - 1;
const 回答表: Record<string, (体: JSON对象) => unknown> = {
  // Items alternate between the two groups. The step counts through the whole week, but with 24
  // items a day, an even number, item 0 starts in the same group every day, so even items are
  // always 早.
  database: ({ collection, operation, data }) => {
    if (operation === 'update') 服务.计划 = { ...服务.计划, ...(data as Partial<协议文档>) };
    const taskMeta = Object.fromEntries(
      (服务.计划.weeklyProtocol?.days.flat() ?? []).map(({ id }, step) => [
        id,
        { group: step % 2 ? '晚' : '早', step },
      ]),
    );
    const 文档们: Record<string, unknown> = {
      user_protocols: 服务.计划,
      user_weekly_reports: { prescription: { taskMeta } },
      user_assets: { _id: 'u1', assets: [{ id: 'A醇', type: 'skincare', name: 'A 醇', ingredients: ['Retinol'] }] },
    };
    // A collection missing from the table answers with an empty list, like a user who has no such
    // document.
    return { data: [文档们[String(collection)]].filter(Boolean) };
  },
  'protocol/toggle': ({ itemId, completed }) => {
    const id = String(itemId);
    服务.计划 = 设置任务完成(服务.计划, 在第几天(id), id, completed === true);
    return { completed };
  },
  'protocol/merge-checkins': ({ changes }) => {
    const 变更们 = changes as { operationId: string; itemId: string; completed: boolean }[];
    // Discards every change and leaves the plan alone, so the page has to fall back to what the
    // service holds.
    if (服务.作废) return { appliedOperationIds: [], discardedOperations: 变更们 };
    for (const { itemId, completed } of 变更们) {
      服务.计划 = 设置任务完成(服务.计划, 在第几天(itemId), itemId, completed);
    }
    return { appliedOperationIds: 变更们.map(({ operationId }) => operationId), discardedOperations: [] };
  },
  'collection/status': () => ({
    ...{ boxNumber: 2, requiredDays: 3, displayProgress: 1, openedLayers: 1, openedToday: false },
    ...{ allCollected: false, bonusBoxCount: 0, figures: [], today: '未完成', marks: 服务.标记们 },
  }),
  'collection/mark': ({ kind = '', targetId = '', businessDate = '' }) => {
    服务.标记们.push({ kind, targetId, businessDate });
    return {};
  },
};

// 每页只查一次，查的时候得是网页：装作手机的测试单独跑，也查得到。
beforeAll(获得应用信息);
beforeEach(() => {
  记住当前语言('zh-CN');
  // Only the date and intervals are faked. setTimeout stays real, so short waits inside the tests
  // pass by themselves while the clock stands still.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], now: 现在 });
  服务 = { 计划: 建计划(), 标记们: [], 断网: false, 拒绝: null, 作废: false };
  问过 = [];
  第几人 += 1;
  我 = `u${第几人}`;
  // Only the middle part carries data: base64 JSON with the user id. The other two parts are plain
  // filler words.
  API管理器.设置token(`头.${btoa(JSON.stringify({ userId: 我 }))}.签名`);
  写下教程标记(我, 'protocol');
  记录网络请求成功();
  重置会话数据();
  外壳 = new AbortController();
  保持新鲜(请开着的重读, 外壳.signal);
  const 原来的 = window.fetch.bind(window);
  // Requests outside the project API go to the real fetch, which the browser test page itself may
  // need.
  vi.stubGlobal('fetch', async (地址: RequestInfo | URL, 选项?: RequestInit) => {
    const 路径 = String(地址).split('/api/project/vorbel/')[1]?.replace(/\?.*/, '');
    if (路径 === undefined) return 原来的(地址, 选项);
    // Recorded before the offline check, so attempts that never reach the service are counted too.
    问过.push(路径);
    if (服务.断网) throw new TypeError('Failed to fetch');
    // A refusal still arrives as a normal HTTP reply with a fail status; being offline throws
    // instead. Tests rely on the two taking different paths.
    const 回答 = 服务.拒绝
      ? { status: 'fail', data: 服务.拒绝 }
      : { status: 'success', data: 回答表[路径]?.(JSON.parse(String(选项?.body))) ?? {} };
    return new Response(JSON.stringify(回答));
  });
});

afterEach(() => {
  // Stops the freshness watcher before the pages go, so it cannot ask a later test's pages to
  // reread.
  外壳.abort();
  document.body.replaceChildren();
  // 上一个测试里断过几次，不该让这一个久等。
  设置强制离线(true);
  设置强制离线(false);
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  localStorage.clear();
  sessionStorage.clear();
});

/** 外壳做的事。 */
async function 请开着的重读(): Promise<void> {
  const 用户 = { id: 我 } as 当前用户;
  // The child list is copied because pages may come or go while one of them is being awaited.
  for (const 页 of [...document.body.children] as 应用页面[]) await 页.后台刷新?.(用户);
}
function 网络恢复了(): void {
  for (let 次 = 0; 次 < 2; 次 += 1) 记录网络请求失败();
  window.dispatchEvent(new Event('online'));
}
/**
 * Waits until no tick is in flight. That says nothing about success: a tick may have been saved,
 * queued or rolled back.
 */
const 存完 = () => expect.poll(() => 取计划状态().在途.size, { interval: 5 }).toBe(0);
async function 打开(): Promise<void> {
  // Calling this again drops the old page and builds a new one, which is how tests reopen the
  // plan. The very first call has no page yet.
  页面?.remove();
  页面 = new 协议页面({ 切换主栏: vi.fn() } as unknown as 页面上下文, 我);
  页面.style.setProperty('--主页面可用高度', '600px');
  document.body.append(页面);
  await 页面.等待初始化();
}
const 在手机上 = () => vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true);
const 卡们 = () => [...页面.shadow.querySelectorAll<HTMLElement>('[data-task-id]')];
/**
 * Looks the card up afresh on each call, because a changed card is replaced and a held reference
 * would point at the detached one.
 */
const 卡 = (id: string) => 卡们().find(({ dataset }) => dataset.taskId === id) as HTMLElement;
const 做了 = (id: string) => 卡(id).querySelector('button')?.ariaPressed === 'true';
const 点 = async (id: string) => {
  卡(id).querySelector('button')?.click();
  await 存完();
};
/**
 * What the service holds, as opposed to what the page shows; many tests compare the two to see
 * whether a tick was really delivered.
 */
const 服务上做了 = (id: string) => 读取任务完成(服务.计划, 在第几天(id), id);
/**
 * The day on screen as a string index, so 2 means the third day; undefined while no day is drawn.
 */
const 看着 = () => 页面.shadow.querySelector<HTMLElement>('[data-day]')?.dataset.day;
const 队列 = () => JSON.parse(localStorage.getItem(`vorbel_protocol_pending:${我}`) ?? '[]') as JSON对象[];

test('在很长的一天里打勾：别的卡片还是原来的元素，滚动和焦点不动', async () => {
  await 打开();
  const id = 任务id(2, 15);
  卡(id).scrollIntoView({ block: 'center' });
  卡(id).querySelector('button')?.focus();
  const [原来的, 滚动] = [卡们(), 页面.scrollTop];
  卡(id).querySelector('button')?.click();
  // Checked right after the click without waiting: the card already looks ticked and busy while
  // the service does not know yet.
  expect([做了(id), 卡(id).querySelector('[aria-busy="true"]') !== null, 服务上做了(id)]).toEqual([true, true, false]);
  await 存完();
  expect([做了(id), 卡(id).querySelector('[aria-busy="true"]'), 服务上做了(id)]).toEqual([true, null, true]);
  // Of all 24 cards, only the ticked one may be a new element.
  expect(卡们().filter((元素, 位置) => 元素 !== 原来的[位置])).toEqual([卡(id)]);
  // The first value proves the page had scrolled at all; with zero on both sides the comparison
  // would mean nothing.
  expect([滚动 > 0, 页面.scrollTop]).toEqual([true, 滚动]);
  expect(页面.shadow.activeElement?.closest('[data-task-id]')).toBe(卡(id));
});

test.each([
  ['看着今天', null, '3'],
  ['看着昨天', '1', '1'],
])('过了三点，%s的人在第 %s 天上，之后在第 %s 天', async (_谁, 选定日, 之后) => {
  if (选定日) sessionStorage.setItem('vorbel_selected_protocol_day', 选定日);
  await 打开();
  const 原来 = 看着();
  // The business day turns at three in the morning. At 2:59 on 5 March it is still index 2; at
  // 3:00 it becomes 3. Someone looking at yesterday stays on index 1 both times.
  for (const [时, 分, 该在] of [
    [2, 59, 原来],
    [3, 0, 之后],
  ] as const) {
    // Emptied each round, so the database request found after three o'clock must be a new one.
    问过 = [];
    vi.setSystemTime(new Date(2026, 2, 5, 时, 分));
    vi.advanceTimersByTime(30_000);
    if (时 === 3) await expect.poll(() => 问过).toContain('database');
    expect(看着()).toBe(该在);
  }
});

test('手机断网：点三下只留一条，重开还勾着；联网后服务也有', async () => {
  在手机上();
  await 打开();
  服务.断网 = true;
  const [甲, 乙] = [任务id(2, 0), 任务id(2, 1)];
  // Three taps on 甲 go on, off, on and leave one entry; two taps on the third task cancel out and
  // leave none. 乙 was tapped first and stays first.
  for (const id of [乙, 甲, 甲, 甲, 任务id(2, 2), 任务id(2, 2)]) await 点(id);
  expect(队列().map(({ itemId, baseCompleted, completed }) => [itemId, baseCompleted, completed])).toEqual([
    [乙, false, true],
    [甲, false, true],
  ]);
  await 打开();
  // The reopened page shows both ticks although the service still has neither, so they come from
  // the phone's own storage.
  expect([做了(甲), 做了(乙), 服务上做了(甲)]).toEqual([true, true, false]);
  服务.断网 = false;
  window.dispatchEvent(new Event('online'));
  await expect.poll(() => [取计划状态().离线模式, 队列()]).toEqual([false, []]);
  expect([做了(甲), 服务上做了(甲), 服务上做了(乙)]).toEqual([true, true, true]);
});

test('打开时断着网，联网后重读的先到：更早的那次失败不盖掉计划，看着的是今天', async () => {
  const 放行: (() => void)[] = [];
  const 原来的 = window.fetch;
  vi.stubGlobal('fetch', async (地址: RequestInfo | URL, 选项?: RequestInit) => {
    if (!String(选项?.body).includes('user_protocols')) return 原来的(地址, 选项);
    await new Promise<void>((完成) => 放行.push(完成));
    throw new TypeError('Failed to fetch');
  });
  // Not awaited, because opening cannot finish while its plan requests are held back.
  const 打开着 = 打开();
  await expect.poll(() => 放行.length).toBeGreaterThan(0);
  在手机上();
  vi.stubGlobal('fetch', 原来的);
  网络恢复了();
  await expect.poll(看着).toBe('2');
  // Lets the old requests fail only after the newer read has drawn the plan, which is the order
  // this test is about.
  for (const 放 of 放行) 放();
  await 打开着;
  expect([看着(), 取计划状态().离线模式]).toEqual(['2', false]);
});

test('换了新计划，回到首页就断了网：打开的是首页读到的新计划，不是上次看的那份', async () => {
  await 打开();
  在手机上();
  页面.remove();
  // The new id is what the queue check at the end uses to tell which plan was open.
  服务.计划 = { ...建计划(), _id: 'p2', generatedAt: 2 };
  计划已换新(我);
  await 读取当前护肤计划(我);
  服务.断网 = true;
  await 打开();
  await expect.poll(看着).toBe('2');
  await 点(任务id(2, 0));
  expect(队列().map(({ protocolId }) => protocolId)).toEqual(['p2']);
});

test('离线的修改作废了：说一声，照服务的样子显示', async () => {
  在手机上();
  await 打开();
  服务.断网 = true;
  const id = 任务id(2, 0);
  await 点(id);
  登记认得重复(true);
  // Back online, but the service now throws the queued change away, so the page must untick the
  // card and say so.
  Object.assign(服务, { 断网: false, 作废: true });
  window.dispatchEvent(new Event('online'));
  await expect.poll(说着的话).toBe('离线时的部分打卡已经失效，请核对最新的护肤计划');
  await expect.poll(() => 做了(id)).toBe(false);
});

// One case is a refusal in the reply, the other a fetch that throws. Neither pretends to be a
// phone, so even the lost connection must leave the queue empty.
test.each<[string, Partial<typeof 服务>, string]>([
  ['服务拒绝', { 拒绝: '未来日期不可打卡' }, '未来日期不可打卡'],
  ['浏览器断网', { 断网: true }, '打卡没有保存，请再试一次'],
])('%s：说出原因，勾退回去，什么也不排队', async (_名, 变化, 说) => {
  await 打开();
  Object.assign(服务, 变化);
  const id = 任务id(2, 0);
  await 点(id);
  expect([做了(id), 说着的话(), 队列()]).toEqual([false, 说, []]);
});

test('自动的打卡被拒绝，不打扰人', async () => {
  await 打开();
  服务.拒绝 = '协议项目不存在';
  // Taken from the page's state so that the automatic tick works on a task the page really holds.
  const 任务 = 取计划状态().协议?.weeklyProtocol?.days[2]?.[0] as 协议任务项;
  expect([await 切换任务(页面, { 任务, 日序号: 2, 完成: true, 自动: true }), 说着的话()]).toEqual([false, '']);
});

test('手机断网时写好的记录不排队：队列记不下内容', async () => {
  在手机上();
  await 打开();
  服务.断网 = true;
  const 任务 = 取计划状态().协议?.weeklyProtocol?.days[2]?.[0];
  if (!任务) throw new Error('没有任务');
  // This tick carries a written record. Queue entries are expected to hold just the tick, so
  // saving must fail openly instead of losing the content.
  const 成了 = await 记好了(页面, { 任务, 日序号: 2 }, { kind: 'exercise', level: 'walk', activities: [] });
  expect([成了, 做了(任务.id), 队列(), 说着的话()]).toEqual([false, false, [], '现在没有网络，联网后再记录']);
});

test('全都真的做了才有团币，一天一次；如实说没做的不算', async () => {
  const 日期 = 业务日期偏移(开始日期, 2);
  // Items 2 to 23 are done and item 1 is marked as not done, which leaves item 0 as the last one
  // without an answer.
  for (let 项 = 2; 项 < 每天几项; 项 += 1) 服务.计划 = 设置任务完成(服务.计划, 2, 任务id(2, 项), true);
  服务.标记们 = [{ kind: '协议任务', businessDate: 日期, targetId: 任务id(2, 1) }];
  await 打开();
  const 团币 = '团币 +1，去小窝收';
  // 提示排在手头的事后面。
  const 点完 = (id: string) => 点(id).then(() => new Promise((完成) => setTimeout(完成)));
  await 点(任务id(2, 0));
  // 都有了交代就庆祝；要说团币，也是在庆祝之后。
  const 庆祝层 = () => 页面.shadow.querySelector('.cheer-layer');
  await expect.poll(庆祝层).not.toBeNull();
  结束全部交互层();
  // Gives a wrongly shown coin message time to appear before its absence is checked.
  await new Promise((完成) => setTimeout(完成, 50));
  expect([庆祝层(), 说着的话()]).toEqual([null, '']);
  // Now item 1 is really done as well, so all 24 count and the coin is announced.
  await 点(任务id(2, 1));
  await expect.poll(说着的话).toBe(团币);
  说着的()[0]?.click();
  expect(页面.导航.切换主栏).toHaveBeenCalledWith('memory');
  await expect.poll(说着的话).toBe('');
  // Unticks and ticks again: the day is complete a second time, but the coin must not be announced
  // twice.
  await 点完(任务id(2, 1));
  await 点完(任务id(2, 1));
  expect([做了(任务id(2, 1)), 说着的话()]).toEqual([true, '']);
});

// Only whole numbers from 0 to 6 are accepted. 7, 2.5 and x fall back to today, index 2, and the
// stored value is gone afterwards in each case.
test.each([
  ['0', '0'],
  ['7', '2'],
  ['2.5', '2'],
  ['x', '2'],
])('留话说看第 %s 天，打开的是第 %s 天；话只用一次', async (留的, 打开的) => {
  sessionStorage.setItem('vorbel_selected_protocol_day', 留的);
  await 打开();
  expect([看着(), sessionStorage.length]).toEqual([打开的, 0]);
});

test('开着的页面过了最后一天的三点，就请人做下一份', async () => {
  // The last day is 8 March, and it lasts until three o'clock on the 9th; one minute later the
  // plan has ended while index 6 stays on screen.
  vi.setSystemTime(new Date(2026, 2, 9, 2, 59));
  await 打开();
  const 下一份 = () => 页面.shadow.querySelector('.protocol-generate') !== null;
  expect([看着(), 下一份()]).toEqual(['6', false]);
  vi.advanceTimersByTime(60_000);
  await expect.poll(() => [看着(), 下一份()]).toEqual(['6', true]);
});

test('收起的组只是那一天的；用键盘换日子，焦点跟着', async () => {
  await 打开();
  const 找 = (名: string) => 页面.shadow.querySelector(`[data-focus="${名}"]`) as HTMLElement;
  const 去 = async (天: number) => {
    找(`day-${天}`).focus();
    找(`day-${天}`).click();
    await expect.poll(看着).toBe(String(天));
    expect(页面.shadow.activeElement).toBe(找(`day-${天}`));
    return [找('group-早').ariaExpanded, 卡(任务id(天, 0)).checkVisibility()];
  };
  // Collapses the group on day 2 only: day 3 must still show it open, and coming back must find it
  // closed.
  找('group-早').click();
  expect(await 去(3)).toEqual(['true', true]);
  expect(await 去(2)).toEqual(['false', false]);
  // Opens the group again, so the test does not leave it collapsed.
  找('group-早').click();
});

test('一天的状态没变，十秒里只问一次盒子；重问的时候标签不闪', async () => {
  for (let 项 = 0; 项 < 每天几项; 项 += 1) 服务.计划 = 设置任务完成(服务.计划, 2, 任务id(2, 项), true);
  await 打开();
  const 几次 = () => 问过.filter((路径) => 路径 === 'collection/status').length;
  const 标签 = () => 页面.shadow.querySelector('.protocol-gift')?.textContent;
  // This test fakes setTimeout too, because it has to step through the seconds that hold back
  // repeated questions.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout'], now: 现在 });
  for (let 秒 = 0; 秒 < 9; 秒 += 1) {
    更新计划状态({});
    await vi.advanceTimersByTimeAsync(1000);
  }
  expect([几次(), 标签()]).toEqual([1, '还差三餐']);
  // The first nine seconds allow one request. These ten cross the ten-second mark once and stop at
  // 19, so the total is exactly two.
  for (let 秒 = 9; 秒 < 19; 秒 += 1) {
    更新计划状态({});
    expect(标签()).toBe('还差三餐');
    await vi.advanceTimersByTimeAsync(1000);
  }
  expect(几次()).toBe(2);
});

test('恢复联网的重读还在路上时打的勾，不会被它盖掉', async () => {
  在手机上();
  await 打开();
  const 原来的 = window.fetch;
  let 放行: (() => void) | undefined;
  let 读了几次 = 0;
  vi.stubGlobal('fetch', async (地址: RequestInfo | URL, 选项?: RequestInit) => {
    // The answer is taken before it is held back, so it shows the plan as it was without the
    // coming tick.
    const 回答 = await 原来的(地址, 选项);
    if (!String(选项?.body).includes('user_protocols')) return 回答;
    读了几次 += 1;
    if (读了几次 === 1) await new Promise<void>((完成) => (放行 = 完成));
    return 回答;
  });
  网络恢复了();
  await expect.poll(() => 放行).toBeDefined();
  await 点(任务id(2, 0));
  // Serves as a signal: once this value is replaced, the late reread has been taken in, and only
  // then is it meaningful to check the tick.
  const 重读前 = 取计划状态().没做标记;
  放行?.();
  await expect.poll(() => 取计划状态().没做标记 !== 重读前).toBe(true);
  expect(做了(任务id(2, 0))).toBe(true);
});

test('装备库改着这份计划时打的勾，不会被它写回原样', async () => {
  Object.assign(服务.计划.weeklyProtocol?.days[2]?.[1] ?? {}, { linkedAssetId: '霜' });
  await 打开();
  const 照常 = window.fetch;
  let 放行: (() => void) | undefined;
  vi.stubGlobal('fetch', async (地址: RequestInfo | URL, 选项?: RequestInit) => {
    const 回答 = await 照常(地址, 选项);
    // Holds only the first plan read. Its answer is already fixed, so writing it back unchanged
    // would erase a tick made in the meantime.
    if (!放行 && String(选项?.body).includes('user_protocols'))
      await new Promise<void>((完成) => {
        放行 = 完成;
      });
    return 回答;
  });
  const 标着 = 标记协议装备已变('霜');
  await expect.poll(() => 放行).toBeDefined();
  卡('d3-t0').querySelector('button')?.click();
  // Gives the tick time to reach the service ahead of the held write, if nothing makes it wait.
  await new Promise((完成) => setTimeout(完成, 50));
  放行?.();
  await Promise.all([标着, 存完()]);
  // Both changes must survive: the tick on item 0 and the changed-product flag on item 1.
  expect([服务上做了('d3-t0'), 服务.计划.weeklyProtocol?.days[2]?.[1]?.assetDataChanged]).toEqual([true, true]);
});

test('服务不收离线的修改：计划照样打开，说出原因，勾还留着', async () => {
  在手机上();
  await 打开();
  服务.断网 = true;
  await 点(任务id(2, 0));
  服务.断网 = false;
  const 原来的 = window.fetch;
  // Only the merge request is refused; the plan itself can still be read. The tick must stay
  // visible and queued.
  vi.stubGlobal('fetch', (地址: RequestInfo | URL, 选项?: RequestInit) =>
    String(地址).includes('merge-checkins') ? Response.json({ status: 'fail', data: '请求无效' }) : 原来的(地址, 选项),
  );
  await 打开();
  const 页上说的 = () => 页面.shadow.querySelector('[role="status"]')?.textContent;
  await expect.poll(页上说的).toBe('离线时的打卡还没能同步：请求无效');
  expect([做了(任务id(2, 0)), 队列().length]).toEqual([true, 1]);
});

/** 对得上的请求悬在路上，直到调用答出的函数。 */
function 拦下(哪些: RegExp): () => void {
  let 放行!: () => void;
  const 等着 = new Promise<void>((完成) => {
    // The promise runs this function at once, so the release handle is set before it is returned.
    放行 = () => 完成();
  });
  const 照常 = window.fetch;
  vi.stubGlobal('fetch', async (地址: RequestInfo | URL, 选项?: RequestInit) => {
    // Holds the request before it reaches the service, so the service acts and answers only on
    // release, with its data as it is then.
    if (哪些.test(`${地址} ${选项?.body}`)) await 等着;
    return 照常(地址, 选项);
  });
  return 放行;
}
const 拦下打卡 = () => 拦下(/protocol\/toggle/);

/** 二十秒的等待缩成半秒。 */
function 缩短时限(): void {
  const 照常 = window.setTimeout.bind(window);
  // Only a wait of exactly 20,000 ms is shortened; all other delays keep their length.
  vi.stubGlobal('setTimeout', (做: () => void, 毫秒?: number) => 照常(做, 毫秒 === 20_000 ? 500 : 毫秒));
}

/**
 * Returns a lookup instead of the element, because a redraw may replace the card.
 */
async function 放上周卡(): Promise<() => HTMLElement | null> {
  const 环境 = { 用户: { id: 我 }, 摘要: 空首页摘要 } as 页面环境;
  const { shadow } = document.body.appendChild(new 首页({ 打开: vi.fn() } as unknown as 页面上下文, 环境));
  const 周卡 = () => shadow.querySelector<HTMLElement>('.home-week');
  await expect.poll(周卡).not.toBeNull();
  return 周卡;
}

test('网慢，重读又开始了：首页还空着，先到的计划照样画出来', async () => {
  const 照常 = window.fetch;
  const 放行: (() => void)[] = [];
  vi.stubGlobal('fetch', async (地址: RequestInfo | URL, 选项?: RequestInit) => {
    if (String(选项?.body).includes('user_protocols')) await new Promise<void>((完成) => 放行.push(完成));
    return 照常(地址, 选项);
  });
  const 周卡 = 放上周卡();
  await expect.poll(() => 放行.length).toBeGreaterThan(0);
  const 头一次 = [...放行];
  // Starts a second read while the first is still held; it stays held to the end, so only the
  // earlier answer can fill the card.
  void 请开着的重读();
  await expect.poll(() => 放行.length).toBeGreaterThan(头一次.length);
  for (const 放 of 头一次) 放();
  expect((await 周卡)()?.textContent).toContain('还有 24 件');
});

test('勾还在路上就走了：它到了以后，首页的周卡和重开的计划都跟上', async () => {
  await 打开();
  const 放行 = 拦下打卡();
  卡('d3-t0').querySelector('button')?.click();
  页面.当页面停用();
  const 周卡 = await 放上周卡();
  await 打开();
  // The tick lands after its page was closed and both a home card and a new page are up; 24 items
  // less one leaves 23.
  放行();
  await expect.poll(() => [做了('d3-t0'), 周卡()?.textContent.includes('还有 23 件')]).toEqual([true, true]);
});

test('服务一直不答：手机上到了时限就排队，首页的周卡也算上它', async () => {
  在手机上();
  await 打开();
  拦下打卡();
  缩短时限();
  await 点('d3-t0');
  // The entry notes that it was already sent, since a request without an answer may still have
  // reached the service.
  expect(队列()).toMatchObject([{ itemId: 'd3-t0', completed: true, 送出过: true }]);
  expect((await 放上周卡())()?.textContent).toContain('还有 23 件');
});

test.each<[string, () => unknown]>([
  ['回到前台', () => document.dispatchEvent(new Event('visibilitychange'))],
  ['一直亮着', () => vi.advanceTimersByTime(30_000)],
])('首页开了一夜，%s：没有网，周卡打开的也是今天，焦点还在', async (_名, 早上) => {
  const 周卡 = await 放上周卡();
  周卡()?.focus();
  服务.断网 = true;
  // 5 March is three days after the start, so the card says day 4 while the page's index is 3.
  vi.setSystemTime(new Date(2026, 2, 5, 8));
  早上();
  await expect.poll(() => 周卡()?.querySelector('b')?.textContent).toBe('计划第 4 天 ›');
  expect(周卡()?.matches(':focus')).toBe(true);
  周卡()?.click();
  服务.断网 = false;
  await 打开();
  expect(看着()).toBe('3');
});

test('网关坏了：说是服务的问题，不说本机没有副本', async () => {
  // The body is HTML, not the usual JSON, as from a gateway in front of the service.
  vi.stubGlobal('fetch', async () => new Response('<html><title>502 Bad Gateway</title></html>', { status: 502 }));
  await 打开();
  const 标题 = () => 页面.shadow.querySelector('[role="alert"] h2')?.textContent;
  await expect.poll(标题).toBe('服务暂时出了点问题');
});

/** 对得上的请求再也没有回答；答出的函数让网络恢复。 */
function 不答(哪些: RegExp): () => void {
  // The returned function helps later requests only; those already caught stay unanswered for
  // good.
  const 照常 = window.fetch;
  vi.stubGlobal('fetch', (地址: RequestInfo | URL, 选项?: RequestInit) =>
    哪些.test(`${地址} ${选项?.body}`) ? new Promise(() => undefined) : 照常(地址, 选项),
  );
  return () => vi.stubGlobal('fetch', 照常);
}

async function 在手机上排一个勾(): Promise<void> {
  在手机上();
  await 打开();
  服务.断网 = true;
  await 点('d3-t0');
  服务.断网 = false;
  // 它听见网络恢复，就会把排着的送走。
  页面.remove();
  记录网络请求成功();
}
const 分了组 = () => 页面.shadow.querySelector('.protocol-groups') !== null;

test('手机上的副本先摆出来，新的计划还在路上：勾马上送到；早先排着的那一项先到，不盖掉后来的', async () => {
  await 在手机上排一个勾();
  重置会话数据();
  const 恢复 = 不答(/user_protocols/);
  void 打开();
  await expect.poll(看着).toBe('2');
  await 点('d3-t0');
  await 点('d3-t2');
  // The queued tick must go first and the fresh untick second, which leaves item 0 undone. In the
  // reverse order the old tick would win.
  expect([服务上做了('d3-t0'), 服务上做了('d3-t2'), 队列()]).toEqual([false, true, []]);
  恢复();
});

test('手机上留着计划，还没有说明书：它到了才分组，标题还是那个元素，焦点和滚动不动', async () => {
  await 打开();
  在手机上();
  重置会话数据();
  // Reads just the plan, so the phone has a copy of it but not the document that holds the groups.
  await 读取当前护肤计划(我);
  const 放行 = 拦下(/user_protocols/);
  await 打开();
  const 标题 = 页面.shadow.querySelector('h1');
  // A heading cannot take focus without a tabindex; with one, the test can tell whether the same
  // element survived.
  标题?.setAttribute('tabindex', '-1');
  标题?.focus();
  页面.scrollTop = 300;
  expect([看着(), 分了组()]).toEqual(['2', false]);
  放行();
  await expect.poll(分了组).toBe(true);
  expect([页面.shadow.activeElement === 标题, 页面.scrollTop]).toEqual([true, 300]);
});

test('离线进入：服务不出声也马上打开；离线结束后，排着的勾送到', async () => {
  await 在手机上排一个勾();
  // Matches every API address, so whatever appears before the release must come from the phone.
  const 恢复 = 不答(/\/api\//);
  设置强制离线(true);
  void 打开();
  await expect.poll(看着).toBe('2');
  expect([做了('d3-t0'), 分了组()]).toEqual([true, true]);
  恢复();
  设置强制离线(false);
  await expect.poll(() => [取计划状态().离线模式, 服务上做了('d3-t0'), 队列()]).toEqual([false, true, []]);
});

const 会迟到的 = ['merge-checkins', 'user_protocols', 'user_weekly_reports', 'user_assets', 'user_profiles'];
test.each([...会迟到的, 'collection/status'])('%s 一直不答：到了时限，计划照样打开', async (哪个) => {
  await 在手机上排一个勾();
  不答(new RegExp(哪个));
  缩短时限();
  void 打开();
  await expect.poll(看着).toBe('2');
  expect([做了('d3-t0'), 分了组()]).toEqual([true, true]);
});

test('整组完成：如实说了没做的不改成做了，别的设备刚说的也算，其余都勾上；走完的计划，件数跟着后来的勾走', async () => {
  const [没做的 = '', 刚说没做的 = '', 没说的 = ''] = [0, 2, 4].map((项) => 任务id(2, 项));
  const 标记 = (targetId: string) => ({ kind: '协议任务', businessDate: 业务日期偏移(开始日期, 2), targetId });
  // Items 6 to 22 in the even group are nine done items; item 4 will make the ten expected at the
  // end.
  for (let 项 = 6; 项 < 每天几项; 项 += 2) 服务.计划 = 设置任务完成(服务.计划, 2, 任务id(2, 项), true);
  服务.标记们 = [标记(没做的)];
  // Four days after the last day, so the page shows the closing note with its count; the stored
  // index keeps day 2 open.
  vi.setSystemTime(new Date(2026, 2, 12, 12));
  sessionStorage.setItem('vorbel_selected_protocol_day', '2');
  await 打开();
  // The second mark is added after opening, so the page has to ask again before completing the
  // group.
  服务.标记们 = [标记(没做的), 标记(刚说没做的)];
  const 整组 = () => 页面.shadow.querySelector<HTMLElement>('[data-focus="all-早"]');
  整组()?.click();
  await expect.poll(() => 整组()?.textContent).toBe('都有交代了');
  expect([没做的, 刚说没做的, 没说的].map(服务上做了)).toEqual([false, false, true]);
  expect(页面.shadow.querySelector('.protocol-ended')?.textContent).toContain('做到了 10 件');
});

test('刚勾的一项还在路上，就按了整组完成：其余的照样勾上', async () => {
  await 打开();
  const 任务们 = 取计划状态().协议?.weeklyProtocol?.days[2]?.slice(0, 3) as 协议任务项[];
  const 放行 = 拦下打卡();
  卡('d3-t0').querySelector('button')?.click();
  const 整组 = 整组完成(页面, 任务们, 2);
  放行();
  await 整组;
  await 存完();
  expect(任务们.map(({ id }) => 服务上做了(id))).toEqual([true, true, true]);
});

test('整组完成到一半换了人：剩下的不再送', async () => {
  await 打开();
  const 任务们 = 取计划状态().协议?.weeklyProtocol?.days[2]?.slice(0, 3) as 协议任务项[];
  const 照常 = window.fetch;
  vi.stubGlobal('fetch', (地址: RequestInfo | URL, 选项?: RequestInit) => {
    // The first toggle switches the session to another user, so the rest of the group, a second
    // run and a not-done mark must send nothing.
    if (String(地址).includes('toggle')) API管理器.设置token(`头.${btoa('{"userId":"x"}')}.签名`);
    return 照常(地址, 选项);
  });
  问过 = [];
  await 整组完成(页面, 任务们, 2);
  await 整组完成(页面, 任务们, 2);
  await 切换没做(页面, { 任务: 任务们[2] as 协议任务项, 日序号: 2 }, true);
  expect(问过.filter((路径) => /toggle|mark/.test(路径))).toEqual(['protocol/toggle']);
});

// Cancelling sends nothing. A refused mark stops before the toggle, so the record stays; when the
// mark is accepted, the toggle follows and clears it.
test.each([
  ['再想想', null, [], true],
  ['清除记录', '请求无效', ['collection/mark'], true],
  ['清除记录', null, ['collection/mark', 'protocol/toggle'], false],
])('昨天记过的又说没做，答“%s”，服务的拒绝是 %s', async (name, 拒绝, 送了, 还在) => {
  服务.计划 = 设置任务完成(服务.计划, 1, 'd2-t0', true, {
    kind: 'exercise',
    level: 'walk',
    activities: [],
    savedAt: 1,
  });
  await 打开();
  const 任务 = () => 取计划状态().协议?.weeklyProtocol?.days[1]?.[0] as 协议任务项;
  服务.拒绝 = 拒绝;
  // Not awaited yet, because the call is waiting for an answer in the dialog that the next lines
  // click.
  const 改着 = 切换没做(页面, { 任务: 任务(), 日序号: 1 }, true);
  await page.getByText(/^改成没做？/).click();
  await page.getByRole('button', { name }).click();
  await 改着;
  expect(问过.filter((路径) => /mark|toggle/.test(路径))).toEqual(送了);
  expect([任务().value !== undefined, 服务上做了('d2-t0')]).toEqual([还在, 还在]);
});

test('没有说明书时，饮食的任务自己打勾；英文的标签里没有中文标点', async () => {
  记住当前语言('en-US');
  Object.assign(服务.计划.weeklyProtocol?.days[2]?.[0] ?? {}, { category: '饮食', content: 'Log three meals' });
  服务.计划.reportId = '';
  await 打开();
  await 点('d3-t0');
  expect([服务上做了('d3-t0'), 卡('d3-t0').querySelector('button')?.ariaLabel]).toEqual([
    true,
    'Log three meals: Done',
  ]);
});

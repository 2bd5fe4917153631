/*
 * Runs the dashboard views in a real browser against a fake backend. Before each test the request
 * function is replaced by one that looks up the route in 服务 and wraps what the handler returns as
 * success, fail or unexpected. Most tests fill 服务, mount a view under 台, press buttons by their
 * exact names and then check the visible text or the recorded request bodies. Handlers read outer
 * variables when called, so a test can change the backend's answer halfway through.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { 创建元素 } from '../toolkit/base';
import type { 契约 } from '../toolkit/contracts/api/contract';
import { 手机号契约, type 每日状态, 漏斗步骤键, 行为时间线契约 } from '../toolkit/contracts/api/dashboard';
import { AI会话契约, AI每日契约, 向量详情契约 } from '../toolkit/contracts/api/dashboard-ai';
import type { JSON对象, 标准接口响应 } from '../toolkit/contracts/envelope';
import { 记住当前语言 } from '../toolkit/contracts/language';
import { API管理器 } from '../toolkit/request/api-manager';
import { 记忆锁遥测面板 } from './ai/lock-telemetry';
import { 记忆向量页 } from './ai/vectors';
import { 新手漏斗页 } from './growth/funnel';
import { 用户来源页 } from './growth/sources';
import { 创建柱状图 } from './kit/chart';
import { 块 } from './kit/controls';
import { 再读没读出来的, 后台数据视图 } from './kit/view';
import { 公告编辑抽屉 } from './notices/editor';
import { 公告列表视图 } from './notices/list';
import { 公告样式 } from './notices/styles';
import { 创建总览页 } from './overview';
import { 后台安静调用 } from './token';
import { 创建每日状态表 } from './users/daily-state';

type 回答 = JSON对象 | string;
/**
 * A marker reply: the fake backend turns exactly this text into an unexpected status, meaning the
 * outcome is unknown, while other strings become an ordinary failure.
 */
const 没回音 = 'TypeError: Failed to fetch';
/**
 * Keyed by the part of the path after "dashboard/", such as "notice/list". The setup hook does not
 * clear it, so a test that sends requests assigns its own table first.
 */
let 服务: Record<string, (体: JSON对象) => 回答 | Promise<回答>>;
let 台: HTMLElement;

const 读取日期 = () => ({ 开始: '2026-05-01', 结束: '2026-05-03' });
const 按 = (name: string) => page.getByRole('button', { name, exact: true }).click();
/**
 * Polls instead of checking once, because views fill in after their requests settle.
 */
const 看见 = (文字: string) => expect.poll(() => 台.textContent).toContain(文字);
const 挂上 = <视图 extends { 根元素: HTMLElement }>(视图: 视图) => {
  台.append(视图.根元素);
  return 视图;
};
/**
 * A promise the test settles by hand. The executor runs synchronously, so the inner 放行 is already
 * the real resolver when the object is returned; the returned function looks it up at call time.
 */
function 扣住<值>() {
  let 放行: (值: 值) => void = () => undefined;
  return { 等着: new Promise<值>((完成) => (放行 = 完成)), 放行: (值: 值) => 放行(值) };
}

beforeEach(() => {
  记住当前语言('zh-CN');
  台 = document.body.appendChild(块(''));
  // 给出文字就是失败的原因。
  const 回答 = async (路径: string, 体: JSON对象): Promise<标准接口响应> => {
    // A route without a handler also ends up as the text 坏了, so leaving a route out of 服务 is how
    // tests make it fail.
    const data = (await 服务[路径.replace(/.*dashboard\//, '')]?.(体)) ?? '坏了';
    // Has to come before the general string check, since this marker is a string too and would
    // otherwise be reported as a plain failure.
    if (data === 没回音) return { status: 'unexpected', data };
    return typeof data === 'string' ? { status: 'fail', data } : { status: 'success', data };
  };
  vi.spyOn(API管理器, '请求postJson').mockImplementation(回答 as never);
});
// Removing 台 keeps one test's elements out of the next test's page-wide button lookups, and the
// real request function is put back before it is spied on again.
afterEach(() => {
  台.remove();
  vi.restoreAllMocks();
});

test('柱子按最高的一列缩放，负数不算，后面的段在上面', () => {
  const 列 = (...数们: number[]) => ({ 标签: '', 顶部文字: '', 段: 数们.map((数值) => ({ 数值 })) });
  const 高度们 = (图: HTMLElement) =>
    [...图.querySelectorAll<HTMLElement>('.ds-chart-bar')].map(({ style }) => style.height);
  // The tallest column totals 1 + 3 = 4 and fills 100px, so 3 is 75px, 1 is 25px and the 2 in the
  // other column is 50px. The -9 gets 0px and does not lower its column's total. Later segments
  // come first in the document.
  expect(高度们(创建柱状图([列(1, 3), 列(-9, 2)], 140))).toEqual(['75px', '25px', '50px', '0px']);
  // With a highest total of 0 the height must still be a valid 0px, not the result of dividing by
  // zero.
  expect(高度们(创建柱状图([列(0)]))).toEqual(['0px']);
});

test('读屏一列念一句，日子和数在一起', async () => {
  const 列 = (标签: string, 数值: number) => ({ 标签, 顶部文字: `${数值} 次`, 段: [{ 数值 }] });
  台.append(创建柱状图([列('5/1', 3), 列('5/2', 4)]));
  await expect.element(page.elementLocator(台)).toMatchAriaInlineSnapshot(`
    - img "5/1: 3 次": 3 次
    - img "5/2: 4 次": 4 次
  `);
});

test('先问的后到，也只显示后问的', async () => {
  const 慢的 = 扣住<string>();
  // Each load takes the next promise: the first call gets the held one, the second an answer that
  // is ready at once.
  const 回答们 = [慢的.等着, Promise.resolve('新的')];
  const 视图 = new 后台数据视图(读取日期, async () => 回答们.shift(), String);
  const 第一次 = 视图.打开();
  await 视图.打开();
  // The old answer is let go only after the second load has finished, and the first call is then
  // awaited, so it has had its chance to overwrite the text before the check.
  慢的.放行('旧的');
  await 第一次;
  expect(视图.根元素.textContent).toBe('新的');
});

test('总览里一个读失败，只坏它那一块，也不说没有事；“重试”把它读回来', async () => {
  // Only the statistics route exists at first, so the other blocks of the overview receive 坏了
  // while the user count still has to appear.
  服务 = { statistics: () => ({ totals: { users: 1234, newUsers: 1, activeUsers: 1, opens: 1 } }) };
  await 挂上(创建总览页(读取日期, () => undefined)).打开();
  expect(台.textContent).toMatch(/1,234.*需要注意没能查看.*坏了.*增长坏了.*使用详情读取失败：坏了/);
  const 用量 = { turns: 1, inputTokens: 1, outputTokens: 1, estimatedCostCny: 1, turnTimeouts: 7, outputBlocked: 0 };
  const 压缩 = { compressAttempts: 0, compressSuccess: 0, compressTimeout: 0, compressFailed: 0 };
  const total = { ...用量, ...压缩, cacheHitRate: null, avgRequestMs: null, activeUsers: 1 };
  服务['ai/daily'] = () => ({ total, days: [] });
  // Called without naming a view or block. The route added just above now answers, so the timeout
  // count of 7 proves the failed block was read again.
  再读没读出来的();
  await 看见('整轮超时 7 次');
});

test('“重试”只读没读出来的那一处：翻到的页和搜索的字都还在', async () => {
  const 问过的: unknown[] = [];
  服务 = {
    'notice/list': ({ page }) => {
      问过的.push(page);
      // The request is recorded before this check, so it is the second one, the first try at page
      // 2, that fails; the retry is the third and succeeds.
      if (问过的.length === 2) return '坏了';
      return { summary: { all: 30, published: 0, draft: 30, revoked: 0 }, total: 30, items: [草稿] };
    },
  };
  const 视图 = 挂上(new 公告列表视图({ 新建: vi.fn(), 查看: vi.fn(), 编辑: vi.fn() }));
  await 视图.刷新(1);
  await 按('下一页');
  await 看见('坏了');
  再读没读出来的();
  await 看见('第 2 页');
  // Nothing is in a failed state any more, so this call must send no request and the record stays
  // at 1, 2, 2.
  再读没读出来的();
  expect(问过的).toEqual([1, 2, 2]);
  视图.取消请求();
});

test('每日状态隔着没有记录的日子，和再前一天比', () => {
  const widgets = { skincare: false, overview: false, water: false, calories: false, cycle: false, nest: false };
  const 状态: 每日状态 = {
    recordedAt: '2026-05-01T00:00:00Z',
    appVersion: '2.3.0',
    platform: 'ios',
    notificationPermission: 'granted',
    toxicMode: false,
    widgets,
  };
  const 一天 = (date: string, state: 每日状态 | null) => ({ date, state, hasActivity: true, costumeItemCount: null });
  // Deliberately out of order, with a day in the middle that has no state. The table is expected
  // newest first: May 3 is compared with May 1 across the gap and warns about the denied
  // permission, and May 1 has nothing earlier to differ from.
  const days = [
    一天('2026-05-03', { ...状态, notificationPermission: 'denied' }),
    一天('2026-05-01', 状态),
    一天('2026-05-02', null),
  ];
  const 各行 = [...创建每日状态表({ days, timeZone: 'UTC' }).querySelectorAll('tbody tr')];
  expect(各行.map((行) => [...行.querySelectorAll('.warn')].map((格) => 格.textContent))).toEqual([['关着'], [], []]);
  expect(各行[2]?.textContent).toContain('没装');
});

test('换了范围却没读到新的，旧的数字仍写着旧的范围', async () => {
  // All counts are zero, yet the heading can still be checked, because the panel shown when there
  // is no drop-off uses the same title.
  const 一份 = {
    ...{ cohort: 0, nextDayAll: 0, steps: Object.fromEntries(漏斗步骤键.options.map((键) => [键, 0])) },
    gen: { started: 0, success: 0, failed: 0 },
    gear: { added: 0, addedConfirmed: 0, skipped: 0, skippedConfirmed: 0, skippedGenerated: 0 },
  };
  服务 = {
    'onboarding-funnel': () => ({
      platforms: { all: 一份, ios: 一份, android: 一份 },
      minVersion: '2',
      updatedAt: '2026-05-01',
    }),
  };
  await 挂上(new 新手漏斗页()).打开();
  // Choosing the custom range sends no request. The iOS click then redraws the stored answer,
  // whose heading must keep the name of the 30-day range it was read for.
  await 按('自定义');
  await 按('iOS');
  await 看见('最大的流失 · iOS · 近 30 天注册');
});

test('翻页失败，再点还是那一页；别人写的字只是字', async () => {
  const 问过的: unknown[] = [];
  const items = [{ answeredAt: '2026-05-01T00:00:00Z', language: 'zh-CN', country: 'GBR', text: '<img src=x>' }];
  服务 = {
    'user-source/summary': () => ({ total: 0, skipped: 0, options: [], countries: [] }),
    'user-source/other-list': ({ page }) => (问过的.push(page) === 2 ? '坏了' : { total: 99, items }),
  };
  await 挂上(new 用户来源页(读取日期)).打开();
  await 按('下一页');
  await 按('下一页');
  // The tag has to show up as literal text; had it been parsed as HTML, it would add nothing to
  // textContent.
  await 看见('英国 (GBR)<img src=x>第 2 页');
  expect(问过的).toEqual([1, 2, 2]);
});

test('记忆锁的回答样子不对，算没读出来', async () => {
  // The envelope reports success, but the body holds just a count, so the panel must treat the
  // answer as unreadable and offer a retry.
  服务 = { 'memory/lock-telemetry': () => ({ total: { count: 3 } }) };
  await 挂上(new 记忆锁遥测面板({ 读取日期 })).加载();
  await 看见('点一下重试');
});

test('补着的时候回到列表：补完了，数字是新的，按钮也按得动', async () => {
  const 慢的 = 扣住<回答>();
  let 缺失数 = 2;
  const 配好了 = { 向量是否已配置: true, 有记忆空间: true };
  服务 = {
    'memory/vector-users': () => ({
      用户: [{ ...配好了, 用户id: '甲', 昵称: '阿梨', 手机号: '', 记忆数: 5, 线索数: 5, 缺失数 }],
      ...{ ...配好了, 总数: 1, 总页数: 1 },
    }),
    'memory/vector-user-detail': () => ({ ...配好了, 统计: { 缺失数 }, 记忆: [], 线索: [] }),
    'memory/backfill-vector-target': () => 慢的.等着,
  };
  await 挂上(new 记忆向量页()).打开();
  // Opens the user, starts the backfill, confirms it and goes back to the list while the backfill
  // request is still held open.
  for (const 名 of ['查看', '补这个用户', '确定', '返回用户列表']) await 按(名);
  await expect.element(page.getByRole('button', { name: '补这个用户' })).toBeDisabled();
  // Changed before the held reply is released, so a list read after the backfill sees 1 instead of
  // 2. The other counts are 5 and cannot be mistaken for the exact "1" cell.
  缺失数 = 1;
  慢的.放行({ 向量是否已配置: true, 已补算数: 1, 失败数: 1, 剩余数: 1 });
  await expect.element(page.getByRole('cell', { name: '1', exact: true })).toBeVisible();
  await expect.element(page.getByRole('button', { name: '补这个用户' })).toBeEnabled();
});

/** 第三栏：服务半分钟没有声音，一共问了几次。 */
const 看一眼: [约: 契约, 体: object, 次数: number][] = [
  [手机号契约, { 用户id: '甲' }, 1],
  [AI会话契约, { userId: '甲', sessionId: '一' }, 1],
  [行为时间线契约, { userId: '甲', start: '2026-05-01', end: '2026-05-01' }, 1],
  [向量详情契约, { 用户id: '甲' }, 1],
  [AI每日契约, { start: '2026-05-01', end: '2026-05-01' }, 2],
];
test.each(看一眼)('服务不出声：看一个人的只问一次，免得记成看了两次 %#', async (约, 体, 次数) => {
  服务 = {};
  // This promise never settles, so only the caller's own timeout can end the request.
  const 问 = vi.mocked(API管理器.请求postJson).mockReturnValue(new Promise(() => undefined));
  // Only these two timers are faked; other clocks and scheduling stay real.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  try {
    const 答 = 后台安静调用(约, 体 as never);
    // Long enough for both attempts in the two-request row to time out; without it the await below
    // would hang.
    await vi.advanceTimersByTimeAsync(60_000);
    expect(await 答).toMatchObject({ status: 'unexpected' });
  } finally {
    // Done in finally so that a failed assertion does not leave fake timers behind for later
    // tests.
    vi.useRealTimers();
  }
  expect(问).toHaveBeenCalledTimes(次数);
});

test.each(看一眼)('连接断了一下：照样读得到 %#', async (约, 体) => {
  服务 = {};
  // Only the first request loses its connection; the next falls through to the fake backend, which
  // has no routes and answers 坏了. Receiving that failure therefore proves a second request was
  // sent, even for the contracts that are asked once when the service stays silent.
  vi.mocked(API管理器.请求postJson).mockResolvedValueOnce({ status: 'unexpected', data: 没回音 });
  expect(await 后台安静调用(约, 体 as never)).toEqual({ status: 'fail', data: '坏了' });
});

/**
 * The base notice that tests copy and override. Tests above may use it because their callbacks run
 * after the whole module has been evaluated.
 */
const 草稿 = {
  ...{ id: '甲', titleZh: '旧的', titleEn: '', bodyZh: '正文', bodyEn: '', status: 'draft', audience: 'all' },
  ...{ createdAt: '2026-05-01T00:00:00Z', updatedAt: '2026-05-01T00:00:00Z', publishedAt: null, revokedAt: null },
  ...{ targetCount: 0, readCount: 0, unreadCount: 0, expectedCount: 0 },
};

test('这一页空了，就退回上一页', async () => {
  服务 = {
    'notice/list': ({ page }) => ({
      summary: { all: 1, published: 0, draft: 1, revoked: 0 },
      total: 1,
      items: page === 1 ? [草稿] : [],
    }),
  };
  await 挂上(new 公告列表视图({ 新建: vi.fn(), 查看: vi.fn(), 编辑: vi.fn() })).刷新(2);
  expect(台.textContent).toMatch(/发布时确定.*第 1 页/);
});

test('撤回的回答丢了：只送一次，看现在的样子，说也许办好了', async () => {
  let status = 'published';
  // The state changes before the reply is lost: the backend has done the work, but the page cannot
  // know that from the answer.
  const 撤回 = vi.fn(() => {
    status = 'revoked';
    return 没回音;
  });
  const summary = { all: 1, published: 1, draft: 0, revoked: 0 };
  服务 = { 'notice/list': () => ({ summary, total: 1, items: [{ ...草稿, status }] }), 'notice/revoke': 撤回 };
  await 挂上(new 公告列表视图({ 新建: vi.fn(), 查看: vi.fn(), 编辑: vi.fn() })).刷新();
  await 按('撤回公告');
  // The exact match in 按 matters here, because this name is also the beginning of the previous
  // button's name.
  await 按('撤回');
  await expect.poll(() => 台.querySelector('.ds-tag')?.textContent).toBe('已撤回');
  await 看见('也许已经办好了');
  // Sending it again after an unknown outcome is not allowed; the view finds out by reading the
  // list.
  expect(撤回).toHaveBeenCalledOnce();
});

test('有一行带着没见过的值，列不出来：页码旁边说少了一条；都列出来了就不说', async () => {
  const 列出 = async (status: string) => {
    const summary = { all: 2, published: 0, draft: 2, revoked: 0 };
    服务 = { 'notice/list': () => ({ summary, total: 2, items: [草稿, { ...草稿, id: '乙', status }] }) };
    await 挂上(new 公告列表视图({ 新建: vi.fn(), 查看: vi.fn(), 编辑: vi.fn() })).刷新();
    return 台.querySelector('.ds-pager > span')?.textContent;
  };
  expect(await 列出('draft')).toBe('共 2 条 · 第 1 页');
  // querySelector returns the first match, so the earlier view's pager has to go before the second
  // listing is mounted.
  台.replaceChildren();
  expect(await 列出('scheduled')).toBe('共 2 条 · 第 1 页 · 有 1 条没能显示');
});

test('重开抽屉以后，上一条迟到的保存和没加入的勾都不带过来', async () => {
  const [慢的, 存过的, 关闭回调] = [扣住<回答>(), [] as JSON对象[], vi.fn()];
  服务 = {
    'notice/user-search': () => ({ total: 1, items: [{ userId: '乙', nickname: '阿梨', phone: '' }] }),
    'notice/save': (体) => (存过的.push(体) === 1 ? 慢的.等着 : { id: '新的' }),
  };
  台.append(创建元素('style', { textContent: 公告样式 }));
  const 抽屉 = 挂上(new 公告编辑抽屉(关闭回调));
  const 写 = async (标题: string) => {
    await 抽屉.打开();
    await page.getByRole('textbox', { name: '中文标题' }).fill(标题);
    await page.getByRole('radio', { name: '指定用户' }).click();
  };
  await 写('旧的');
  await page.getByLabelText('选择用户 阿梨').click();
  await 按('保存草稿');
  抽屉.销毁();
  await 写('新的');
  // The first save answers only now, when the same drawer already holds a different notice. It
  // must neither close the drawer nor hand over its id.
  慢的.放行({ id: '旧的' });
  await expect.element(page.getByLabelText('选择用户 阿梨')).not.toBeChecked();
  expect(关闭回调).not.toHaveBeenCalled();
  await 按('保存草稿');
  // A null id shows that the second notice is created rather than written over the first, and the
  // empty list shows that a tick which was never added is not sent.
  expect(存过的[1]).toMatchObject({ id: null, copy: { titleZh: '新的' }, userIds: [] });
});

test('新公告存下了，回答却丢了：认出那一份；还看不到时再按一次，也不存成两份', async () => {
  const [存过的, 关闭回调] = [[] as JSON对象[], vi.fn()];
  let 看得到 = false;
  // The first save is stored but its answer is lost; a later save returns the id it was given.
  服务 = {
    'notice/save': (体) => (存过的.push(体) === 1 ? 没回音 : { id: String(体.id) }),
    'notice/list': () =>
      看得到 ? { summary: { all: 2, published: 0, draft: 2, revoked: 0 }, total: 2, items: [草稿, 新存的] } : 没回音,
    'notice/detail': ({ id }) => (id === 新存的.id ? 新存的 : 草稿),
  };
  // Declared after the handlers that mention it, which works because they run only once the drawer
  // sends requests.
  const 新存的 = { ...草稿, id: '乙', titleZh: '停机', bodyZh: '今晚' };
  const 抽屉 = 挂上(new 公告编辑抽屉(关闭回调));
  await 抽屉.打开();
  await page.getByRole('textbox', { name: '中文标题' }).fill('停机');
  await page.getByRole('textbox', { name: '中文正文' }).fill('今晚');
  await 按('保存草稿');
  await 看见('再按一次会先去看');
  看得到 = true;
  // The text is changed between the two presses, so the stored copy has to be recognised by what
  // was sent the first time, not by what the form holds now.
  await page.getByRole('textbox', { name: '中文正文' }).fill('今晚两点');
  await 按('保存草稿');
  await expect.poll(() => 关闭回调.mock.calls).toEqual([[true]]);
  // The second save carries the id of the recognised notice, so it updates that one with the new
  // text instead of creating a duplicate.
  expect(存过的).toMatchObject([{ id: null }, { id: '乙', copy: { bodyZh: '今晚两点' } }]);
});

test('名单没读出来，就不能写，也不能保存', async () => {
  // The notice itself loads, but no route for its recipients is given, so that read fails. Saving
  // then could replace the recipients with an incomplete list.
  服务 = { 'notice/detail': () => ({ ...草稿, audience: 'selected' }) };
  const 抽屉 = 挂上(new 公告编辑抽屉(vi.fn()));
  await 抽屉.打开({ id: '甲', status: 'draft' });
  await expect.element(page.getByRole('button', { name: '保存草稿' })).toBeDisabled();
  expect(抽屉.根元素.querySelector('[inert] textarea')).not.toBeNull();
  抽屉.销毁();
});

test('服务一声不吭，过一分钟抽屉也关得上', async () => {
  服务 = { 'notice/detail': () => new Promise(() => undefined) };
  const 关闭回调 = vi.fn();
  const 抽屉 = 挂上(new 公告编辑抽屉(关闭回调));
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  try {
    const 打开了 = 抽屉.打开({ id: '甲', status: 'draft' });
    // While the notice is still loading, a request to close does not yet reach the callback; after
    // the minute has passed and opening has ended, the same request must.
    await 抽屉.请求关闭();
    expect(关闭回调).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(60_000);
    await 打开了;
  } finally {
    vi.useRealTimers();
  }
  await 抽屉.请求关闭();
  expect(关闭回调).toHaveBeenCalled();
});

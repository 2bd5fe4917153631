/*
 * Checks 保持新鲜 with fake timers, a controllable document.hidden and a mocked 重读 whose calls are
 * counted. Each test gets a new keeper and signal; aborting in afterEach releases its interval and
 * listeners, so one test's keeper cannot react to the next one's events.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { 记录网络请求失败, 记录网络请求成功 } from '../../../toolkit/request/network-state';
import { 登记业务日期锚点 } from '../session/business-day';
import { 通知别处改动 } from '../session/signals';
import { 保持新鲜, type 保鲜员 } from './freshness';

let 控制: AbortController;
let 重读: ReturnType<typeof vi.fn<() => Promise<void>>>;
let 保鲜: 保鲜员;
let 藏着 = false;
const 过 = (毫秒: number) => vi.advanceTimersByTimeAsync(毫秒);
const 次数 = () => 重读.mock.calls.length;
const 回来 = () => document.dispatchEvent(new Event('visibilitychange'));

beforeEach(() => {
  vi.useFakeTimers();
  藏着 = false;
  vi.spyOn(document, 'hidden', 'get').mockImplementation(() => 藏着);
  // 隔多久再读有一半看运气。
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
  控制 = new AbortController();
  重读 = vi.fn(async () => undefined);
  保鲜 = 保持新鲜(重读, 控制.signal);
});
afterEach(() => {
  控制.abort();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

test('几个由头一起来只读一次；藏着不读，回来再读；停了就不读', async () => {
  回来();
  通知别处改动();
  记录网络请求失败();
  记录网络请求成功();
  await 过(100);
  expect(次数()).toBe(1);
  藏着 = true;
  通知别处改动();
  await 过(1000);
  expect(次数()).toBe(1);
  藏着 = false;
  回来();
  await 过(100);
  expect(次数()).toBe(2);
  控制.abort();
  回来();
  await 过(100);
  expect(次数()).toBe(2);
});

test('过了三点自己重读一次', async () => {
  登记业务日期锚点('2031-01-01');
  // The 30 s patrol sees the new date and the read follows 50 ms later, so 31 s is enough. That
  // read stores the new date, so the four ticks in the next two minutes find nothing changed.
  await 过(31_000);
  expect(次数()).toBe(1);
  await 过(120_000);
  expect(次数()).toBe(1);
  登记业务日期锚点(null);
});

const 没网 = () => Promise.reject(new Error('没网'));
test.each([
  ['整页没读成', 没网],
  ['缺着一块', async () => 保鲜.没读全()],
])('服务在答话，%s：一分钟里只再读几次，越久越稀；读成了就停', async (_怎样, 读不到) => {
  重读.mockImplementation(读不到);
  保鲜.旧了();
  await 过(60_000);
  expect(次数()).toBeGreaterThan(2);
  expect(次数()).toBeLessThan(6);
  // 画面上写着好了会自动进入：坏得再久，一分钟也看一眼。
  await 过(600_000);
  expect(次数()).toBeGreaterThan(10);
  重读.mockResolvedValue();
  // Retries are far apart by now, so five minutes are allowed for the next one to come due and
  // succeed before the count is taken.
  await 过(300_000);
  const 读成时 = 次数();
  await 过(600_000);
  expect(次数()).toBe(读成时);
});

test('只缺说得出的一块：只补那一块，不重读整页；补上了就停', async () => {
  let 坏着 = true;
  const 补 = vi.fn(async () => void (坏着 && 保鲜.没读全(补)));
  重读.mockImplementation(补);
  保鲜.旧了();
  await 过(60_000);
  // The first full read also runs through 补 and adds to its count. Later retries call 补 directly,
  // which is why 重读 stays at 1.
  expect([次数(), 补.mock.calls.length > 2]).toEqual([1, true]);
  坏着 = false;
  await 过(300_000);
  const 补上时 = 补.mock.calls.length;
  await 过(600_000);
  expect([次数(), 补.mock.calls.length]).toEqual([1, 补上时]);
});

test('网慢，又缺着一块：自己的重试等这一次读完，请求不越叠越多', async () => {
  let [在读, 最多] = [0, 0];
  重读.mockImplementation(async () => {
    保鲜.没读全();
    // Counted before the wait, so a second read starting within those 8 seconds would record 2.
    最多 = Math.max(最多, ++在读);
    await new Promise((好) => setTimeout(好, 8000));
    在读 -= 1;
  });
  保鲜.旧了();
  await 过(60_000);
  expect(次数()).toBeGreaterThan(2);
  expect(最多).toBe(1);
});

// The first read starts at 50 ms. The next call finds it younger than 12 s and only asks for a
// follow-up, which starts after the release. 13 s later that second read counts as hanging, so a
// new call starts a third one beside it.
test('悬着的一次不挡路：有了新的由头就另读；刚开始的则读完再读一次', async () => {
  const 放行们: (() => void)[] = [];
  重读.mockImplementation(() => new Promise((好) => 放行们.push(好)));
  保鲜.旧了();
  await 过(100);
  保鲜.旧了();
  await 过(1000);
  expect(次数()).toBe(1);
  放行们[0]?.();
  await 过(100);
  expect(次数()).toBe(2);
  await 过(13_000);
  保鲜.旧了();
  await 过(100);
  expect(次数()).toBe(3);
});

/*
 * These tests drive 发件箱 against a fake service in which 出事, keyed by an item's text, decides
 * whether a send throws, hangs or passes, and 送到 logs what got through. A test queues items, runs
 * 做 or a pass of 送出排着的, then compares that log with what is still stored. The queue lives on the
 * device while the holding sets live in each instance, so a second 打开页面 stands for a reload or
 * another tab. Clearing an entry of 出事 between passes is how a test lets the service recover.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import * as z from 'zod';
import { 世界, 登录, 走完, 重来 } from '../../../../tests/fake-service';
import { 接口请求错误, 网络请求错误, 超时码 } from '../../../toolkit/request/failure-texts';
import { 登记认得重复 } from '../../../toolkit/request/safe-repeats';
import { 重置会话数据 } from '../session/signals';
import { 每用户存储键 } from '../storage-keys';
import { type 一种事, 发件箱 } from './outbox';

// Vitest hoists these mocks above the imports. All three modules resolve to the same fake, so
// login, network and platform share one state that 重来 resets.
vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

type 便条 = { 谁: string; 话: string };

/** 服务手里的，送一次记一次。 */
let 送到: string[];
/** 说到它就这样答。 */
let 出事: Map<string, () => Promise<never>>;

/** 每打开一次页面就是新的一只，记着的只有设备上的。 */
const 打开页面 = (其余: Partial<一种事<便条>> = {}) =>
  new 发件箱<便条>({
    键: 每用户存储键.饮食队列,
    模式: z.object({ 谁: z.string(), 话: z.string() }),
    哪一队: ({ 谁 }) => 谁,
    // The fault runs before the push, so an item whose fault throws is never logged. Answering
    // undefined counts just this item as done.
    async 送出({ 谁, 话 }, { 用户id }) {
      await 出事.get(话)?.();
      送到.push(`${用户id} ${谁} ${话}`);
      return undefined;
    },
    ...其余,
  });
const 写 = (谁: string, 话: string): 便条 => ({ 话, 谁 });
const 抛出 = (错误: Error) => () => Promise.reject(错误);

beforeEach(() => {
  重来();
  登录('甲');
  送到 = [];
  出事 = new Map();
});

const 三条 = [写('一', '早'), 写('一', '晚'), 写('二', '早安')];
// In the third row 早 gets an unclear answer, so queue 一 is set aside with 晚 untried, while 早安 in
// queue 二 still goes. In the fourth row 早 is refused and struck, which frees 晚 to follow.
test.each<[名: string, 错误: Error, 送到的: string[], 还排着: string[], 不收几条: number]>([
  ['没有人答话就停下', new 网络请求错误(超时码, 超时码), [], ['早', '晚', '早安'], 0],
  ['没登录也停下', new 接口请求错误('未登录', '未登录'), [], ['早', '晚', '早安'], 0],
  ['答了话却说不清：只放过那一队', new 网络请求错误('坏了', '服务器内部错误'), ['甲 二 早安'], ['早', '晚'], 0],
  ['不收就划掉', new 接口请求错误('不行', '不行'), ['甲 一 晚', '甲 二 早安'], [], 1],
])('%s', async (_名, 错误, 送到的, 还排着, 不收几条) => {
  const 箱 = 打开页面();
  for (const 条 of 三条) 箱.记下('甲', 条);
  出事.set('早', 抛出(错误));
  const 结果 = await 箱.送出排着的('甲');
  expect([送到, 箱.排着的('甲').map(({ 话 }) => 话)]).toEqual([送到的, 还排着]);
  expect([结果.送到的.length, 结果.不收的.length]).toEqual([送到的.length, 不收几条]);
  // The second pass starts with nothing set aside, so whatever was left goes through: 3 distinct
  // sends, or 2 when 早 had been refused.
  出事.clear();
  await 箱.送出排着的('甲');
  expect([new Set(送到).size, 箱.排着的('甲')]).toEqual([3 - 不收几条, []]);
});

test('正等着回答时页面没了：再打开接着送；没关的话，别人不替它送', async () => {
  const 箱 = 打开页面();
  let 答 = () => {};
  出事.set('早', () => new Promise<never>((完成) => (答 = () => 完成(undefined as never))));
  // 做 runs synchronously as far as the hanging send, so 早 is already stored, marked as under way,
  // and 答 is set before the next line.
  const 做着 = 箱.做('甲', 写('一', '早'));
  箱.记下('甲', 写('一', '晚'));
  await 箱.送出排着的('甲');
  expect(送到).toEqual([]);
  // 再 shares queue 一 with stored items, so it must wait. 好 is in queue 二, and the only stored
  // queue is held back by the send under way, so it need not.
  expect([箱.该接在后面('甲', 写('一', '再')), 箱.该接在后面('甲', 写('二', '好'))]).toEqual([true, false]);

  出事.delete('早');
  // The fresh instance has no send under way in memory, so it delivers both stored items. The late
  // answer on the first page then finds nothing left to strike.
  await 打开页面().送出排着的('甲');
  expect(送到).toEqual(['甲 一 早', '甲 一 晚']);
  答();
  await 做着;
  expect(箱.排着的('甲')).toEqual([]);
});

test('页面接了手还没轮到的：退出登录以后没有人做了，再登录就送出', async () => {
  // Each text is its own queue here, so every one of the three items is held by its own 接手 and not
  // by a neighbour.
  const 箱 = 打开页面({ 哪一队: ({ 话 }) => 话 });
  for (const 条 of 三条) 箱.接手('甲', 条);
  await 箱.送出排着的('甲');
  expect(送到).toEqual([]);
  重置会话数据();
  登录('甲');
  await 箱.送出排着的('甲');
  expect([送到.length, 箱.排着的('甲')]).toEqual([3, []]);
});

test.each([
  ['认得重复', true, ['甲 一 早', '甲 一 晚', '甲 二 早安']],
  ['不认得重复：已经有了的不再送', false, ['甲 一 晚', '甲 二 早安']],
])('留下的再送，服务%s', async (_名, 认得, 又送的) => {
  // 先看 is consulted only when the service does not recognise repeats. Then 早 is reported as
  // already there and gets struck without being sent.
  const 箱 = 打开页面({ 先看: async ({ 话 }) => 话 === '早' });
  for (const 条 of 三条) 箱.记下('甲', 条);
  登记认得重复(认得);
  await 箱.送出排着的('甲');
  expect([送到, 箱.排着的('甲')]).toEqual([又送的, []]);
});

test('同一队的两件一起做：头一件做完了，还在路上的那件也不用别人送', async () => {
  const 箱 = 打开页面();
  let 答 = () => {};
  出事.set('晚', () => new Promise<never>((完成) => (答 = () => 完成(undefined as never))));
  const 晚的 = 箱.做('甲', 写('一', '晚'));
  await 箱.做('甲', 写('一', '早'));
  出事.delete('晚');
  // 晚 is still stored and its fault is gone, yet the pass skips it, because finishing 早 released
  // only 早 and not its whole queue.
  await 箱.送出排着的('甲');
  expect(送到).toEqual(['甲 一 早']);
  答();
  await 晚的;
  expect([送到, 箱.排着的('甲')]).toEqual([['甲 一 早', '甲 一 晚'], []]);
});

test('两个标签页轮着送，一件只送一遍；一页冻住了，另一页过一会儿照样送', async () => {
  let 前一个: Promise<unknown> = Promise.resolve();
  // A minimal lock: each request starts after the previous one settles. The second page therefore
  // reads the queue once the first has emptied it.
  const request = (_名: string, 做: () => Promise<unknown>) => (前一个 = 前一个.then(做));
  Object.assign(navigator, { locks: { request } });
  const [这页, 那页] = [打开页面(), 打开页面()];
  for (const 条 of 三条) 这页.记下('甲', 条);
  await Promise.all([这页, 那页].map((页) => 页.送出排着的('甲')));
  expect(送到).toEqual(['甲 一 早', '甲 一 晚', '甲 二 早安']);

  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  这页.记下('甲', 写('一', '午'));
  出事.set('午', () => new Promise<never>(() => {}));
  void 这页.送出排着的('甲');
  // Advancing by zero lets the first page reach its hanging send and keep the lock before the
  // second page asks for it.
  await vi.advanceTimersByTimeAsync(0);
  出事.clear();
  void 那页.送出排着的('甲');
  // The second page gives up on the lock after 5000 ms: at 4000 nothing new has gone, at 6000 午
  // has been sent.
  await vi.advanceTimersByTimeAsync(4000);
  expect(送到).toHaveLength(3);
  await vi.advanceTimersByTimeAsync(2000);
  expect([送到.at(-1), 那页.排着的('甲')]).toEqual(['甲 一 午', []]);
});

test('存储满了，排着的照样送得出去：不送，它就永远满着', async () => {
  // Removing the mark before adding it makes marking repeatable: 早 becomes 早（送过）, and marking that
  // again changes nothing.
  const 箱 = 打开页面({ 送出前: (条) => ({ ...条, 话: `${条.话.replace('（送过）', '')}（送过）` }) });
  for (const 条 of 三条) 箱.记下('甲', 条);
  const 存 = localStorage.setItem.bind(localStorage);
  vi.spyOn(localStorage, 'setItem').mockImplementation((键, 值) => {
    // Only writes that lengthen the stored value fail. Saving the mark is refused, but striking an
    // item shortens the queue and succeeds.
    if (值.length > (localStorage.getItem(键)?.length ?? 0)) throw new DOMException('满了', 'QuotaExceededError');
    存(键, 值);
  });
  await 箱.送出排着的('甲');
  expect([送到.length, 箱.排着的('甲')]).toEqual([3, []]);
});

test('路上换了人：剩下的等他回来；存不下的也照样送出', async () => {
  const 箱 = 打开页面();
  for (const 条 of 三条) 箱.记下('甲', 条);
  // The login changes while 早 is being sent. That send still finishes under 甲, and the loop stops
  // before 晚.
  出事.set('早', async () => 登录('乙') as never);
  await 箱.送出排着的('甲');
  await 箱.送出排着的('乙');
  expect([送到, 箱.排着的('甲').length]).toEqual([['甲 一 早'], 2]);

  vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new DOMException('满了', 'QuotaExceededError');
  });
  await 箱.做('乙', 写('三', '好'));
  await 走完();
  expect([送到.at(-1), 世界.收到的]).toEqual(['乙 三 好', []]);
});

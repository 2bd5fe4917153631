import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { 标准接口响应 } from '../contracts/envelope';

let 问到有回答: typeof import('./exchange').问到有回答;
/** 每次送出的：第几个、几秒时、断开了没有。 */
let 送出的: { 个: number; 秒: number; 来回: AbortSignal }[];
let 开始于: number;

beforeEach(async () => {
  vi.useFakeTimers();
  vi.resetModules();
  ({ 问到有回答 } = await import('./exchange'));
  送出的 = [];
  开始于 = performance.now();
});
afterEach(() => {
  vi.useRealTimers();
});

const 秒数 = () => Math.round((performance.now() - 开始于) / 1000);
const 永不 = Number.POSITIVE_INFINITY;

/** `等` 是第几次送出要等几秒才有回答。 */
function 问一个(个: number, 等: (第几次: number) => number, 可重问 = true): Promise<[unknown, number]> {
  const 送出 = (来回: AbortSignal) => {
    const 秒 = 等(送出的.filter((一个) => 一个.个 === 个).length);
    送出的.push({ 个, 秒: 秒数(), 来回 });
    return new Promise<标准接口响应>((成, 败) => {
      if (秒 < 永不) setTimeout(() => 成({ status: 'success', data: {} }), 秒 * 1000);
      来回.addEventListener('abort', () => 败(new DOMException('断开', 'AbortError')));
    });
  };
  const 问 = { 送出, 本次: new AbortController(), 信号: undefined, 时限: undefined, 可重问, 耐心: 7000 };
  return 问到有回答(问).then(({ status, data }) => [status === 'success' ? '答了' : data, 秒数()]);
}
const 一页 = (几个: number, 等: (第几次: number) => number) =>
  Promise.all(Array.from({ length: 几个 }, (_, 个) => 问一个(个, 等)));

test('整个服务都不答：替整页去看的只有一个，各个到 20 秒就结束，连接也放开', async () => {
  const 结局 = 一页(6, () => 永不);
  await vi.advanceTimersByTimeAsync(20_000);
  expect(await 结局).toEqual(Array.from({ length: 6 }, () => ['请求超时', 20]));
  expect(送出的).toHaveLength(8);
  expect(送出的.every(({ 来回 }) => 来回.aborted)).toBe(true);
});

test('每个回答都晚 10 秒：一个也不掐断；头一回多问一个，知道慢了就不多问', async () => {
  for (const 答于 of [10, 20]) {
    const 结局 = 一页(6, () => 10);
    await vi.advanceTimersByTimeAsync(10_000);
    expect(await 结局).toEqual(Array.from({ length: 6 }, () => ['答了', 答于]));
  }
  expect(送出的).toHaveLength(13);
});

test.each([true, false])('只是慢，别的回答还来着：30 秒才来的也等得到（可重问 %s）', async (可重问) => {
  const 先答的 = 问一个(0, () => 10);
  const 慢的 = 问一个(1, () => 30, 可重问);
  await vi.advanceTimersByTimeAsync(40_000);
  expect([await 先答的, await 慢的]).toEqual([
    ['答了', 10],
    ['答了', 30],
  ]);
});

test('别的都赶过了它，再问也没有回答：坏的是这条路径，20 秒就结束', async () => {
  const 坏的 = 问一个(0, () => 永不);
  for (let 个 = 1; 个 < 20; 个 += 1) {
    await vi.advanceTimersByTimeAsync(1000);
    void 问一个(个, () => 0);
  }
  await vi.advanceTimersByTimeAsync(5000);
  expect(await 坏的).toEqual(['请求超时', 20]);
});

test('一条路径静了八秒又好了，别的都好：十几秒就读到，不等到时限', async () => {
  const 静过的 = 问一个(0, () => (秒数() < 8 ? 永不 : 0));
  await vi.advanceTimersByTimeAsync(1000);
  await Promise.all([问一个(1, () => 0), vi.advanceTimersByTimeAsync(19_000)]);
  expect(await 静过的).toEqual(['答了', 14]);
});

test('连接死了一条：后送出的一答，就再问一次，只有一次', async () => {
  const 死的 = 问一个(0, (第几次) => (第几次 === 0 ? 永不 : 1));
  await vi.advanceTimersByTimeAsync(1000);
  await Promise.all([问一个(1, () => 0), vi.advanceTimersByTimeAsync(0)]);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await 死的).toEqual(['答了', 8]);
  expect(送出的.filter(({ 个 }) => 个 === 0).map(({ 秒 }) => 秒)).toEqual([0, 7]);
});

test('连接全死了：静了两个耐心，去看的那个腾出一条，有了回答别的也再问', async () => {
  let 空着 = 6;
  // 浏览器的连接：占满了，后来的就排着。
  const 排着的: (() => void)[] = [];
  const 送 = (来回: AbortSignal, 死的: boolean) =>
    new Promise<标准接口响应>((成, 败) => {
      const 出门 = () => {
        空着 -= 1;
        if (!死的)
          setTimeout(() => {
            让出();
            成({ status: 'success', data: {} });
          }, 100);
      };
      const 让出 = () => {
        空着 += 1;
        排着的.shift()?.();
      };
      if (空着 > 0) 出门();
      else 排着的.push(出门);
      来回.addEventListener('abort', () => {
        if (死的) 让出();
        败(new DOMException('断开', 'AbortError'));
      });
    });
  const 结局 = Promise.all(
    Array.from({ length: 6 }, () => {
      let 次 = 0;
      const 问 = { 本次: new AbortController(), 信号: undefined, 时限: undefined, 可重问: true, 耐心: 7000 };
      return 问到有回答({ ...问, 送出: (来回) => 送(来回, ++次 === 1) }).then(({ status }) => [status, 秒数()]);
    }),
  );
  await vi.advanceTimersByTimeAsync(20_000);
  expect((await 结局).every(([status, 秒]) => status === 'success' && Number(秒) < 17)).toBe(true);
});

/*
 * Checks on a fake clock when 问到有回答 sends, repeats and gives up. 问一个 scripts how long each send
 * stays silent, then reports the outcome with the second it came, while 送出的 logs every send. The
 * module is reloaded before each test because it remembers how long the last answer took.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { 标准接口响应 } from '../contracts/envelope';

let 问到有回答: typeof import('./exchange').问到有回答;
/** 每次送出的：几秒时、断开了没有。 */
let 送出的: { 秒: number; 来回: AbortSignal }[];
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

/** 静了几秒，连接就断了。 */
type 断 = { 断: number };

/** `各次等` 是每次送出要等几秒才有回答。 */
async function 问一个(各次等: (number | 断)[], 可重问 = true): Promise<[unknown, number]> {
  const 剩下的 = [...各次等];
  const 送出 = (来回: AbortSignal) => {
    // Sends beyond the script never answer.
    const 秒 = 剩下的.shift() ?? 永不;
    送出的.push({ 秒: 秒数(), 来回 });
    return new Promise<标准接口响应>((成, 败) => {
      if (typeof 秒 === 'object') setTimeout(() => 成({ status: 'unexpected', data: 'TypeError: 断了' }), 秒.断 * 1000);
      else if (秒 < 永不) setTimeout(() => 成({ status: 'success', data: {} }), 秒 * 1000);
      // Rejects on abort as a real request would, so a dropped connection does not stay pending.
      来回.addEventListener('abort', () => 败(new DOMException('断开', 'AbortError')));
    });
  };
  const 问 = { 送出, 本次: new AbortController(), 信号: undefined, 时限: undefined, 可重问, 耐心: 7000 };
  const 结局 = 问到有回答(问).then(({ status, data }): [unknown, number] => [
    status === 'success' ? '答了' : data,
    秒数(),
  ]);
  // 45 s outlasts the longest possible limit of 40 s, so the outcome is settled by then.
  await vi.advanceTimersByTimeAsync(45_000);
  return 结局;
}

test.each<[string, number[], boolean, [string, number], number[]]>([
  ['连接死了：再问一次就答了', [永不, 1], true, ['答了', 8], [0, 7]],
  ['只是慢：先答的算数', [10, 10], true, ['答了', 10], [0, 7]],
  ['谁也不答：到 20 秒就结束', [永不, 永不], true, ['请求超时', 20], [0, 7]],
  ['做两遍就不一样的，只送一次', [永不], false, ['请求超时', 20], [0]],
])('%s；不再占着连接', async (_, 各次等, 可重问, 结局, 送出于) => {
  expect(await 问一个(各次等, 可重问)).toEqual(结局);
  expect(送出的.map(({ 秒 }) => 秒)).toEqual(送出于);
  expect(送出的.at(-1)?.来回.aborted).toBe(送出于.length > 1 || 结局[0] !== '答了');
});

// In the first case both sends break at 10 s, the third goes out at 10.5 and is answered at 11.5;
// rounding gives 11 and 12. Breaks at 10 and 17 s are too far apart for a third try.
test.each<[string, (number | 断)[], [string, number], number[]]>([
  ['走出了无线网，静着的两次一起断开：再问一次就答了', [{ 断: 10 }, { 断: 3 }, 1], ['答了', 12], [0, 7, 11]],
  ['一起断开以后真的没有网：马上说', [{ 断: 10 }, { 断: 3 }, { 断: 0 }], ['TypeError: 断了', 11], [0, 7, 11]],
  ['服务每次都静十秒才断：不多问', [{ 断: 10 }, { 断: 10 }], ['TypeError: 断了', 17], [0, 7]],
  ['一送就断：只再问一次', [{ 断: 0 }, { 断: 0 }], ['TypeError: 断了', 1], [0, 1]],
])('%s', async (_, 各次等, 结局, 送出于) => {
  expect(await 问一个(各次等)).toEqual(结局);
  expect(送出的.map(({ 秒 }) => 秒)).toEqual(送出于);
});

test.each([true, false])('上一个回答用了 10 秒：这个要 30 秒也等得到，不急着再问（可重问 %s）', async (可重问) => {
  await 问一个([10, 10]);
  [送出的, 开始于] = [[], performance.now()];
  // The earlier 10 s answer doubles to 20 s, which delays the repeat until then and stretches the
  // limit to 40 s.
  expect(await 问一个([30, 永不], 可重问)).toEqual(['答了', 30]);
  expect(送出的.map(({ 秒 }) => 秒)).toEqual(可重问 ? [0, 20] : [0]);
});

test('上一个回答慢，后来的却答得快了：没有消息的这个照样再问', async () => {
  await 问一个([12]);
  开始于 = performance.now();
  const 快的 = { 本次: new AbortController(), 信号: undefined, 时限: undefined, 可重问: false, 耐心: 7000 };
  // The quick answer at 10 s replaces the remembered 12 s, so the repeat goes out then instead of
  // at 24 s.
  setTimeout(() => 问到有回答({ ...快的, 送出: async () => ({ status: 'success', data: {} }) }), 10_000);
  expect(await 问一个([永不, 1])).toEqual(['答了', 11]);
});

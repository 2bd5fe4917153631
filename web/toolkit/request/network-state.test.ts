/*
 * Runs the connection state on fake timers, with a fresh module copy for each test and one shared
 * event target in place of the window. The tests report failures and successes by hand, then
 * compare the recovery and success notices gathered in a list. Later tests hook up a probe or the
 * retry pace alone and count calls over simulated minutes.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

let 网络: typeof import('./network-state');
let 通知们: string[];

// The module keeps its state in top-level variables and adds its online listener while loading, so
// the reset and the stub must come before the import.
beforeEach(async () => {
  vi.useFakeTimers({ now: 1_000_000 });
  vi.resetModules();
  vi.stubGlobal('addEventListener', EventTarget.prototype.addEventListener.bind(窗口));
  网络 = await import('./network-state');
  通知们 = [];
  网络.监听网络恢复(() => 通知们.push('恢复'));
  网络.监听请求成功(() => 通知们.push('成功'));
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});
const 窗口 = new EventTarget();

/**
 * One lost request doesn't count as offline; two in a row do.
 */
function 断了(): void {
  for (const _次 of [1, 2]) 网络.记录网络请求失败();
}

function 断一次(): string[] {
  断了();
  expect(网络.当前网络不可用()).toBe(true);
  网络.记录网络请求成功();
  expect(网络.当前网络不可用()).toBe(false);
  return 通知们.splice(0);
}

test('恢复刚通知过，又断又好的那次要等；一直这样就等得越来越久。成功五秒内只通知一次', async () => {
  const 报错 = vi.spyOn(console, 'error').mockImplementation(() => undefined);
  网络.监听网络恢复(() => {
    throw new Error('坏监听器');
  });
  expect(断一次()).toEqual(['恢复', '成功']);
  await vi.advanceTimersByTimeAsync(2000);
  // 设备的钟拨回去，也照样数得对。
  vi.setSystemTime(0);
  // At 2 s the wait has grown from 3 s to 4.5 s, so the notice comes 2.5 s later, inside the 4 s
  // advanced below.
  expect(断一次()).toEqual([]);
  await vi.advanceTimersByTimeAsync(4000);
  expect(通知们.splice(0)).toEqual(['恢复']);
  // 一条路径一直坏着，别的都好：三分钟里只请各处重读几次。
  for (let 秒 = 0; 秒 < 180; 秒 += 1) {
    断一次();
    await vi.advanceTimersByTimeAsync(1000);
  }
  // The gaps grow by half each time, from 4.5 s through about 51 s, and then stop at 60 s, which
  // makes eight notices by the end of the loop.
  expect(报错.mock.calls.length).toBeLessThan(9);
  // 好了一阵子，又和平常一样。
  await vi.advanceTimersByTimeAsync(200_000);
  通知们.length = 0;
  expect(断一次()).toEqual(['恢复', '成功']);
});

test('等着说的时候又断了，就留到真的恢复', async () => {
  断一次();
  断一次();
  断了();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(通知们).toEqual([]);
  网络.记录网络请求成功();
  expect(通知们).toEqual(['恢复', '成功']);
});

test('丢一个请求不算断网，接连两个才算；浏览器也说断了，一个就够', () => {
  网络.记录网络请求失败();
  expect(网络.当前网络不可用()).toBe(false);
  网络.记录网络请求成功();
  网络.记录网络请求失败();
  expect([网络.当前网络不可用(), 通知们.splice(0)]).toEqual([false, ['成功']]);
  vi.stubGlobal('navigator', { onLine: false });
  网络.记录网络请求成功();
  网络.记录网络请求失败();
  expect(网络.当前网络不可用()).toBe(true);
  // Leave this copy online: its online listener stays on the shared target and would otherwise add
  // a notice to the next test's list.
  网络.记录网络请求成功();
});

test('浏览器说联网了，没有离线条也请各处重试；自己选的离线，放开时也一样', () => {
  断了();
  窗口.dispatchEvent(new Event('online'));
  expect(通知们.splice(0)).toEqual(['恢复']);
  vi.advanceTimersByTime(5000);
  网络.设置强制离线(true);
  窗口.dispatchEvent(new Event('online'));
  expect([网络.当前网络不可用(), 通知们]).toEqual([true, []]);
  网络.设置强制离线(false);
  expect([网络.当前网络不可用(), 通知们]).toEqual([false, ['恢复']]);
});

/** 探一次路：和真的一样，断着时一次要问两遍。 */
function 装上探路(好了: () => boolean) {
  const 探路 = vi.fn(async () => {
    if (好了()) 网络.记录网络请求成功();
    else 断了();
    return 好了() ? null : '连不上';
  });
  网络.断网时探路(探路);
  return 探路;
}

test('断着的时候有人探路，越久越稀；好了就停', async () => {
  let 好了 = false;
  const 探路 = 装上探路(() => 好了);
  断了();
  await vi.advanceTimersByTimeAsync(60_000);
  const 头一分钟 = 探路.mock.calls.length;
  expect(头一分钟).toBeGreaterThan(4);
  expect(头一分钟).toBeLessThan(16);
  await vi.advanceTimersByTimeAsync(3_600_000);
  // After an hour of failures, ten minutes may hold at most 20 probes.
  探路.mockClear();
  await vi.advanceTimersByTimeAsync(600_000);
  expect(探路.mock.calls.length).toBeLessThanOrEqual(20);
  好了 = true;
  await vi.advanceTimersByTimeAsync(60_000);
  expect(通知们).toEqual(['恢复', '成功']);
  探路.mockClear();
  await vi.advanceTimersByTimeAsync(600_000);
  expect(探路).not.toHaveBeenCalled();
});

test('服务坏了两分半：三百个人回来的时候，不挤在同一刻', async () => {
  const 各人 = await Promise.all(
    Array.from({ length: 300 }, async () => {
      vi.resetModules();
      return import('./retry-pace');
    }),
  );
  // Arrivals are counted by whole second since the start; the busiest second must hold fewer than
  // 40 of the 300.
  const 回来 = new Map<number, number>();
  for (const { 重试节奏 } of 各人) {
    const 从 = performance.now();
    const 节奏: InstanceType<typeof 重试节奏> = new 重试节奏(() => {
      const 秒 = (performance.now() - 从) / 1000;
      if (秒 < 150) 节奏.没成();
      else 回来.set(Math.floor(秒), (回来.get(Math.floor(秒)) ?? 0) + 1);
    });
    节奏.没成();
  }
  await vi.advanceTimersByTimeAsync(210_000);
  expect(Math.max(...回来.values())).toBeLessThan(40);
});

test('服务说了多久以后再来，就等到那时；说得再久，过几分钟也看一眼', async () => {
  const { 服务说过会儿再来, 重试节奏 } = await import('./retry-pace');
  const 再来 = vi.fn();
  服务说过会儿再来(1e12);
  new 重试节奏(再来).没成();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(再来).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(250_000);
  expect(再来).toHaveBeenCalledTimes(1);
});

test('自己选了离线：服务很快就答话的话，不必再离线', async () => {
  let 好了 = false;
  装上探路(() => 好了);
  网络.设置强制离线(true);
  await vi.advanceTimersByTimeAsync(30_000);
  expect(网络.强制离线中()).toBe(true);
  好了 = true;
  await vi.advanceTimersByTimeAsync(30_000);
  expect([网络.强制离线中(), 通知们.includes('恢复')]).toEqual([false, true]);
});

/*
 * Checks 小窝舞台 with its real model in a browser, and 舞台同步 against a hand-made stage. A fresh stage
 * is put on document.body before each test and destroyed afterwards, ahead of restoring timers and
 * spies.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { 全部绒豆模型配置 } from '../../../toolkit/contracts/collectibles';
import { 小窝主角模型 } from '../mascot/mascot';
import { 小窝舞台 } from './stage';
import { 舞台同步 } from './stage-sync';

const 原味 = { 自己模型: null, 自己装扮: null };
let 舞台: 小窝舞台;

beforeEach(() => {
  舞台 = new 小窝舞台(document.body);
});
afterEach(() => {
  舞台.销毁();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('前后脚换两次造型，只有后一次上场，一露面就穿戴好了', async () => {
  // 衣服来晚了就先光着上场：机器再慢，也不让它算晚。
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const 放走 = vi.spyOn(小窝主角模型.prototype, '释放');
  const 厨师 = 全部绒豆模型配置.find(({ 绒豆id }) => 绒豆id === 'little-chef') ?? null;
  const 前一次 = 舞台.应用(原味);
  await 舞台.应用({ 自己模型: null, 自己装扮: 厨师 });
  expect(Number.parseFloat(document.body.style.getPropertyValue('--帽高'))).toBeGreaterThan(5);
  await 前一次;
  // The one release is the first call's actor, dropped because its number was out of date.
  expect(放走).toHaveBeenCalledOnce();
});

test('饿着睡着了就只管睡；叫醒后先眨一会儿眼，再想起来饿', async () => {
  await 舞台.应用(原味);
  // Timers are faked only after the model has loaded, so loading runs in real time.
  vi.useFakeTimers();
  const 基础 = vi.spyOn(小窝主角模型.prototype, '设置基础');
  const 场景 = vi.spyOn(小窝主角模型.prototype, '设置场景');
  舞台.设置场景('饿', 0);
  舞台.设置睡觉(true);
  expect([基础.mock.lastCall, 场景.mock.lastCall]).toEqual([
    ['sleep', 'sleep'],
    ['正常', 0],
  ]);
  舞台.设置睡觉(false, true);
  expect([基础.mock.lastCall, 场景.mock.lastCall]).toEqual([
    ['blink', 'idle'],
    ['饿', 0],
  ]);
  vi.advanceTimersByTime(1300);
  expect(基础).toHaveBeenLastCalledWith('hungry', 'hungryBelly');
});

test('一趟没下载到，期间换的造型照样跟上', async () => {
  const 没上场 = vi.fn();
  const 应用 = vi.fn(async () => {}).mockRejectedValueOnce(new TypeError('断网'));
  const 设置场景 = vi.fn();
  const 同步 = new 舞台同步(
    () => ({ 应用, 设置场景, 设置睡觉() {} }),
    () => false,
    没上场,
  );
  // The first call starts a pass that rejects; the second is queued meanwhile, so the failure
  // leads to a retry and not to 没上场.
  同步.同步();
  同步.同步();
  await expect.poll(() => 设置场景).toHaveBeenCalledOnce();
  expect(应用).toHaveBeenCalledTimes(2);
  expect(没上场).not.toHaveBeenCalled();
});

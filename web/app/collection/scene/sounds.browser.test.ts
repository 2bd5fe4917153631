/*
 * Plays the synthesised effects into an offline recording and measures how long they stay audible.
 * 响到 swaps the global AudioContext for a two-second recorder, runs the given calls and finds the
 * last sample above a small threshold. Random numbers are reseeded before each test; stubs and the
 * stored sound switch are cleared after it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { 存储键 } from '../../shell/storage-keys';
import { 种子随机 } from './math';
import { 拆盒音效 } from './sounds';

const 率 = 44_100;

// 噼啪声断在哪里是随机的，碰巧断得稀，就像早早响完了。
beforeEach(() => {
  vi.spyOn(Math, 'random').mockImplementation(种子随机(1));
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  localStorage.removeItem(存储键.声音开关);
});

/** 离线录两秒，返回声音在第几秒消失；一直没响是 0。 */
async function 响到(演: (音效: 拆盒音效) => void): Promise<number> {
  // An offline context has no close(), but 关闭 calls it, hence the added no-op.
  const 录音 = Object.assign(new OfflineAudioContext(1, 2 * 率, 率), { close: async () => undefined });
  vi.stubGlobal('AudioContext', new Proxy(AudioContext, { construct: () => 录音 }));
  演(new 拆盒音效());
  const 样本 = (await 录音.startRendering()).getChannelData(0);
  // With no loud sample findLastIndex gives -1, and adding one turns that into 0 seconds.
  return (样本.findLastIndex((值) => Math.abs(值) > 0.0003) + 1) / 率;
}

test.each<[string, number, (音效: 拆盒音效) => void]>([
  ['普通的叮', 0.9, (音) => 音.叮('common', 1)],
  ['稀有的叮', 1.09, (音) => 音.叮('rare', 1)],
  ['隐藏款开盖', 0.35, (音) => 音.叮('hidden', 1)],
  ['隐藏款显形', 1.54, (音) => 音.叮('hidden', 3)],
  ['点击', 0.08, (音) => 音.点击()],
  ['呼啸', 0.35, (音) => 音.呼啸(0.7)],
  ['翻牌', 0.84, (音) => 音.翻牌()],
  ['撕开', 0.22, (音) => 音.撕开()],
  ['咕咚', 0.35, (音) => 音.咕咚()],
])('%s 响大约 %f 秒', async (_, 秒, 演) => {
  const 实际 = await 响到((音效) => {
    音效.启用();
    演(音效);
  });
  // Exponential tails drop under the threshold before their nominal end, so 0.9 s passes anywhere
  // between 0.495 and 0.92.
  expect(实际).toBeGreaterThan(0.55 * 秒);
  expect(实际).toBeLessThan(秒 + 0.02);
});

test('嘶声一直响到叫停；开始两次也只有一个', async () => {
  const 撕 = (停: boolean) =>
    响到((音效) => {
      音效.启用();
      音效.开始嘶声();
      音效.设置嘶声(0.3);
      音效.开始嘶声();
      if (停) 音效.停嘶声();
    });
  expect(await 撕(false)).toBeGreaterThan(1.99);
  // A second pair of loops left running by the repeated start would still sound here.
  expect(await 撕(true)).toBeLessThan(0.26);
});

test('第一次按下之前的声音不排队；关掉音效以后，下一次按下起就不响', async () => {
  const 先响后按 = await 响到((音效) => {
    音效.撕开();
    音效.启用();
  });
  const 关掉以后 = await 响到((音效) => {
    音效.启用();
    localStorage.setItem(存储键.声音开关, 'false');
    音效.启用();
    音效.撕开();
  });
  expect([先响后按, 关掉以后]).toEqual([0, 0]);
});

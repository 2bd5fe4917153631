/*
 * Checks with the real RTC client that the microphone is off again after hanging up, a timeout,
 * muting or an error. 打开 wraps getUserMedia and keeps the tracks in 现场 on the page, where the
 * tests read them and change the next answer. The first test never gets into a room; the second
 * fakes the join and then emits engine events by hand.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { 编码RTC二进制消息 } from '../../web/app/shell/voice/rtc-frame.ts';
import { 同意AI } from '../chat/steps.ts';
import { 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 各通电话, 拨号 } from './steps.ts';

/** 真的客户端，浏览器的假麦克风，外面的主机都连不上。 */
const 旅程 = 准备旅程('probe', { 完整: true });

/**
 * 回答询问 holds a request until 允许 is called; 打不开 is the name of the error the request then throws.
 */
type 现场 = {
  音轨们: MediaStreamTrack[];
  问过: number;
  回答询问?: Promise<void>;
  打不开?: string;
  允许: () => void;
  引擎: { emit(事件: string, 内容: unknown): void };
  做过: string[];
};
declare const 现场: 现场;

async function 打开(): Promise<Page> {
  const { token } = await 旅程.站点.账号('mid-plan');
  await 同意AI(旅程.站点, token);
  await 旅程.站点.控制('scenarios', { scenario: 'call-microphone' });
  const 页 = await 旅程.打开('/', { 令牌: token, 摄像头: true });
  await 页.evaluate(() => {
    Object.assign(window, { 现场: { 音轨们: [], 问过: 0, 做过: [] } });
    // getUserMedia refuses to run without its own object, hence the bind.
    const 原来的 = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
    navigator.mediaDevices.getUserMedia = async (要求) => {
      // Counted before the wait, so a test can see that the question is still open.
      现场.问过 += 1;
      await 现场.回答询问;
      if (现场.打不开) throw new DOMException('Could not start audio source', 现场.打不开);
      const 流 = await 原来的(要求);
      现场.音轨们.push(...流.getTracks());
      return 流;
    };
  });
  return 页;
}

const 开着的麦克风 = (页: Page) =>
  页.evaluate(() => 现场.音轨们.filter(({ readyState }) => readyState === 'live').length);

test('进不了房间、人迟迟不回答询问：挂断或超时以后，麦克风都关着', async () => {
  const 页 = await 打开();
  await 拨号(页);
  await expect.poll(() => 开着的麦克风(页)).toBe(1);
  await 按(页, '挂断');
  await expect.poll(() => 开着的麦克风(页)).toBe(0);

  const [问过, 原有] = await 页.evaluate(() => {
    // This promise stays open until 允许 runs, like a person who does not answer.
    现场.回答询问 = new Promise((好) => (现场.允许 = 好));
    return [现场.问过, 现场.音轨们.length] as const;
  });
  await 拨号(页);
  await expect.poll(() => 页.evaluate(() => 现场.问过)).toBeGreaterThan(问过);
  await 按(页, '挂断');
  await 页.locator('vorbel-voice-panel').waitFor({ state: 'detached' });
  await 页.evaluate(() => 现场.允许());
  // The late track must arrive first; a count of zero before that would prove nothing.
  await expect.poll(() => 页.evaluate(() => 现场.音轨们.length)).toBeGreaterThan(原有);
  await expect.poll(() => 开着的麦克风(页)).toBe(0);

  await 页.clock.install();
  await 拨号(页);
  await expect.poll(() => 开着的麦克风(页)).toBe(1);
  // Each round moves the page's clock on by twenty seconds, until the timeout has shown the
  // button.
  await expect.poll(() => 页.clock.fastForward(20_000).then(() => 按钮(页, '重新拨打').count())).toBe(1);
  await 说了(页, '通话连接超时，请重新拨打');
  await expect.poll(() => 开着的麦克风(页)).toBe(0);
});

test('在房间里：只听智能体的工具调用，静音和出错都真的关上麦克风', async () => {
  const 页 = await 打开();
  await 页.route('**/call-function*', async (路) => {
    const json = await (await 路.fetch()).json();
    json.data.result.simulated = false;
    await 路.fulfill({ json });
  });
  await 页.evaluate(async () => {
    const { default: 客户端 } = await 探针.载入RTC();
    const { createEngine } = 客户端;
    客户端.createEngine = (...参数) => {
      const 引擎 = createEngine(...参数);
      // Joining succeeds without a network, so the rest of the call can run.
      引擎.joinRoom = async () => undefined;
      引擎.play = async (谁) => void 现场.做过.push(`播放 ${谁}`);
      // The JSON starts after the first eight bytes of the frame.
      引擎.sendUserBinaryMessage = async (谁, 帧) =>
        现场.做过.push(`${谁} ${JSON.parse(new TextDecoder().decode(帧.slice(8))).ToolCallID}`);
      现场.引擎 = 引擎 as never;
      return 引擎;
    };
  });
  /** 之后再要麦克风，浏览器就这样拒绝。 */
  const 拔掉 = (打不开 = '') =>
    页.evaluate((打不开) => {
      现场.打不开 = 打不开;
      const 轨 = 现场.音轨们.at(-1);
      轨?.stop();
      // stop() does not fire ended by itself, so a lost device needs the event as well.
      轨?.dispatchEvent(new Event('ended'));
    }, 打不开);
  const 发生 = (事件: string, 内容: object) =>
    页.evaluate(([事件, 内容]) => 现场.引擎.emit(事件, 内容), [事件, 内容] as const);
  await 拨号(页);
  await 按(页, '静音');
  await expect.poll(() => 开着的麦克风(页)).toBe(0);
  await 按(页, '取消静音');
  await expect.poll(() => 开着的麦克风(页)).toBe(1);
  expect(await 页.evaluate(() => 现场.音轨们.at(-1)?.getSettings())).toMatchObject({
    ...{ echoCancellation: true, noiseSuppression: true, autoGainControl: true },
  });
  await 拔掉();
  await expect.poll(() => 开着的麦克风(页)).toBe(1);

  for (const [userId, id] of [
    ['陌生人', '假的'],
    ['mirvo-simulated', '真的'],
  ]) {
    const 调用 = { tool_calls: [{ id, function: { name: 'pending_cancel', arguments: '{}' } }] };
    // Bytes cross into the page as plain numbers and become a buffer again there.
    const 字节 = [...new Uint8Array(编码RTC二进制消息('tool', JSON.stringify(调用)))];
    await 页.evaluate(
      ({ userId, 字节 }) =>
        现场.引擎.emit('onRoomBinaryMessageReceived', { userId, message: new Uint8Array(字节).buffer }),
      { userId, 字节 },
    );
  }
  await 发生('onAutoplayFailed', { kind: 'audio', userId: '它' });
  await 发生('onAutoplayFailed', { kind: 'video', userId: '别人' });
  await 按(页, '播放声音');
  await 发生('onRemoteAudioPropertiesReport', [
    { streamKey: { userId: '它' }, audioPropertiesInfo: { linearVolume: 128 } },
  ]);
  await 说了(页, '正在接收 Mirvo 的声音…');
  // The stranger's tool call got no answer, and the failed video was not played.
  expect(await 页.evaluate(() => 现场.做过)).toEqual(['mirvo-simulated 真的', '播放 它']);

  await 发生('onError', { errorCode: 'KICKED_OUT' });
  await 说了(页, 'RTC 错误：KICKED_OUT');
  await expect.poll(() => 开着的麦克风(页)).toBe(0);

  await 按(页, '重新拨打');
  await expect.poll(() => 开着的麦克风(页)).toBe(1);
  await 拔掉('NotFoundError');
  await 说了(页, '没有找到麦克风，接上一个再试。');
  await 拔掉('NotReadableError');
  await 按(页, '重新拨打');
  await 说了(页, '麦克风打不开，也许别的应用正用着它。关掉那边再试。');
  await expect.poll(() => 各通电话(旅程.站点)).toEqual([]);
});

/*
 * Plays short sounds through the native player on the phone and through Web Audio in the browser.
 * A request passes the user's switch, then the arbiter, then the file choice, and ends in one of
 * the two players. Both players drop a sound that is not loaded yet and start loading it, so it
 * can be heard next time. The last resource started is shared state: it is what gets faded when a
 * newer sound takes over or sound is switched off.
 */
import { registerPlugin } from '@capacitor/core';
import * as z from 'zod';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 在手机上 } from '../native/plugins';
import { 监听声音开关 } from '../session/signals';
import { 等闲下来 } from '../session/user-tasks';
import { 写入存储, 存储键, 读取存储JSON, 读取存储开关 } from '../storage-keys';
import { 音效仲裁器 } from './arbiter';
import { 读取音效, 选择资源, 音效们, type 音效名 } from './catalogue';

/** 手机外壳里的播放器。 */
export type 原生播放器 = {
  preload(选项: {
    assetId: string;
    assetPath: string;
    audioChannelNum: number;
    isUrl: boolean;
    volume?: number;
  }): Promise<void>;
  play(选项: { assetId: string; volume?: number }): Promise<void>;
  stop(选项: { assetId: string; fadeOut?: boolean; fadeOutDuration?: number }): Promise<void>;
  loop(选项: { assetId: string }): Promise<void>;
  pause(选项: { assetId: string }): Promise<void>;
  resume(选项: { assetId: string; fadeIn?: boolean; fadeInDuration?: number }): Promise<void>;
  setVolume(选项: { assetId: string; volume: number; duration?: number }): Promise<void>;
};
export const 播放器 = registerPlugin<原生播放器>('NativeAudio');

const 淡出秒 = 0.06;
/** 下载一个用了多久，就歇它的几倍：慢网上把路让给页面，快的网上一会儿也就都有了。 */
const 歇几倍 = 4;
const 日志 = () => 获得网页日志();
const 两位 = (值: number) => String(值).padStart(2, '0');

/**
 * Uses the device's local calendar rather than UTC, so the daily record turns over at the user's
 * own midnight.
 */
function 今天(): string {
  const 现在 = new Date();
  return `${现在.getFullYear()}-${两位(现在.getMonth() + 1)}-${两位(现在.getDate())}`;
}

const 每日记录模式 = z.object({ 日期: z.string(), 次数: z.record(z.string(), z.number()) });

export const 音效仲裁 = new 音效仲裁器({
  现在毫秒: () => performance.now(),
  取时长毫秒: (名) => 读取音效(名).时长,
  今天,
  读取每日记录: () => 读取存储JSON(存储键.声音每日记录, 每日记录模式),
  写入每日记录: (记录) => 写入存储(存储键.声音每日记录, JSON.stringify(记录)),
  当前小时: () => new Date().getHours(),
});

/** 没有选过就是开着。 */
export const 读取开关 = (): boolean => 读取存储开关(存储键.声音开关) !== false;

const 缓冲表 = new Map<string, AudioBuffer>();
const 已预载 = new Set<string>();
let 环境: AudioContext | undefined;
let 正在响的音量: GainNode | undefined;
let 上个资源: string | undefined;

export function 播放音效(名: 音效名, { 音高序号 }: { 音高序号?: number } = {}): void {
  try {
    // Checked before the arbiter is asked, so a muted sound is never put to it as a request.
    if (!读取开关()) return;
    const 裁决 = 音效仲裁.请求(名, 音高序号);
    if (!裁决.放) return;
    const 资源 = 选择资源(名, 音高序号);
    // On the phone a stop addresses the asset by its id, so stopping the same id just before
    // playing it would also hit the new sound. On the web each play has its own gain node, so the
    // old one can fade even when the file is the same.
    if (裁决.需掐掉旧的 && 上个资源 && (!在手机上() || 上个资源 !== 资源)) 停止音效(上个资源);
    if (在手机上()) 在手机上播放(资源, 裁决.音量系数);
    else 在网页里播放(资源, 裁决.音量系数);
  } catch (错误) {
    void 日志().warn('播放音效失败', 错误);
  }
}

function 在手机上播放(资源: string, 音量: number): void {
  if (!已预载.has(资源)) return void 预载一个(资源);
  上个资源 = 资源;
  播放器
    .play({ assetId: 资源, volume: Math.min(1, Math.max(0.1, 音量)) })
    .catch((错误: unknown) => 日志().warn('播放音效失败', 错误));
}

function 在网页里播放(资源: string, 音量: number): void {
  const 缓冲 = 缓冲表.get(资源);
  // 用到了的不再排队；这一次来不及响。
  if (!缓冲) return void 预载一个(资源);
  // Sound is skipped while the context is not running; otherwise a source started now would be
  // heard late, once the context resumes.
  if (环境?.state !== 'running') return;
  const 声源 = 环境.createBufferSource();
  const 增益 = 环境.createGain();
  增益.gain.value = Math.min(1, 音量);
  声源.buffer = 缓冲;
  声源.connect(增益).connect(环境.destination);
  声源.start();
  正在响的音量 = 增益;
  上个资源 = 资源;
}

export function 停止音效(资源: string): void {
  if (在手机上()) {
    播放器
      .stop({ assetId: 资源, fadeOut: true, fadeOutDuration: 淡出秒 })
      .catch((错误: unknown) => 日志().warn('停止音效失败', 错误));
    return;
  }
  // On the web the name passed in is not consulted: whatever started last is faded. The reference
  // is cleared first, so a second stop does nothing.
  const 增益 = 正在响的音量;
  正在响的音量 = undefined;
  if (增益 && 环境) 渐变音量(环境, 增益, 0, 淡出秒);
}

export function 关闭声音(): void {
  if (上个资源) 停止音效(上个资源);
}

export function 渐变音量(音频: AudioContext, { gain }: GainNode, 目标: number, 秒: number): void {
  const 现在 = 音频.currentTime;
  gain.cancelScheduledValues(现在);
  // A linear ramp starts from the previous scheduled event, so the current value is pinned at this
  // moment first. With 0 seconds the target itself is set and no ramp follows.
  gain.setValueAtTime(秒 > 0 ? gain.value : 目标, 现在);
  if (秒 > 0) gain.linearRampToValueAtTime(目标, 现在 + 秒);
}

/** 浏览器要等人碰过页面才许出声；手指要抬起来才算碰过。 */
function 准备环境(): AudioContext {
  if (环境) return 环境;
  const 新环境 = new AudioContext();
  环境 = 新环境;
  for (const 事件 of ['pointerdown', 'pointerup', 'keydown']) {
    document.addEventListener(事件, () => void 新环境.resume().catch(() => undefined), {
      capture: true,
      passive: true,
    });
  }
  return 新环境;
}

const 预载们 = new Map<string, Promise<void>>();

/** 没成的，用到时再来一次。 */
function 预载一个(资源: string): Promise<void> {
  const 没成 = (错误: unknown) => {
    预载们.delete(资源);
    void 日志().warn('音效预加载失败', 资源, 错误);
  };
  // Callers asking for the same file share one promise, and it resolves even after a failure
  // because the error is caught here. A failed entry is removed from the map, which is what allows
  // another attempt.
  const 这次 = 预载们.get(资源) ?? 取来(资源).catch(没成);
  预载们.set(资源, 这次);
  return 这次;
}

async function 取来(资源: string): Promise<void> {
  if (在手机上()) {
    await 播放器.preload({ assetId: 资源, assetPath: `sounds/${资源}`, audioChannelNum: 1, isUrl: false });
    已预载.add(资源);
    return;
  }
  const 回答 = await fetch(new URL(`sounds/${资源}`, document.baseURI), { priority: 'low' });
  if (!回答.ok) throw new Error(`音效下载失败 ${资源}: ${回答.status}`);
  缓冲表.set(资源, await 准备环境().decodeAudioData(await 回答.arrayBuffer()));
}

/**
 * Loads one file at a time and rests in between: a load of 100 ms is followed by 400 ms of quiet.
 * A failed file does not end the loop.
 */
export async function 预加载音效(): Promise<void> {
  for (const 资源 of new Set(音效们.flatMap((名) => 读取音效(名).文件))) {
    const 开始 = performance.now();
    await 预载一个(资源);
    const 用了 = performance.now() - 开始;
    await new Promise((歇够了) => setTimeout(歇够了, 用了 * 歇几倍));
  }
}

export function 安排音效预加载(): void {
  监听声音开关(() => {
    if (!读取开关()) 关闭声音();
  });
  document.addEventListener('visibilitychange', () => 音效仲裁.设置后台(document.hidden));
  void 等闲下来().then(预加载音效);
}

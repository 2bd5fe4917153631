/*
 * Gives the background music one interface with two implementations, one over the native player
 * and one over Web Audio. The caller must prepare before it starts; after that it can fade, pause,
 * resume and stop. The native version keeps no state and addresses a fixed asset id, while the web
 * version holds its own context, decoded buffer and current source. Music begins near silence and
 * ramps to the requested volume in both.
 */
import { registerPlugin } from '@capacitor/core';
import * as z from 'zod';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 有插件 } from '../native/plugins';
import { 播放器, 渐变音量 } from './effects';

/** 音量 0 到 1，时间是秒。 */
export type 背景音乐后端 = {
  准备(): Promise<void>;
  开始(音量: number, 秒: number): Promise<void>;
  渐变到(音量: number, 秒: number): Promise<void>;
  暂停(): Promise<void>;
  继续(音量: number, 秒: number): Promise<void>;
  淡出并停止(秒: number): Promise<void>;
  其他音频播放中(): Promise<boolean>;
};

const 文件 = 'music/intro-bgm.m4a';
const assetId = 'intro-bgm';
const 起始音量 = 0.01;
const VorbelAudioState = registerPlugin<{ isOtherAudioPlaying(): Promise<unknown> }>('VorbelAudioState');

export function 创建原生后端(): 背景音乐后端 {
  return {
    async 准备() {
      try {
        await 播放器.preload({ assetId, assetPath: 文件, audioChannelNum: 1, isUrl: false, volume: 起始音量 });
      } catch (错误) {
        void 获得网页日志().warn(`背景音乐预加载失败：找不到或打不开 public/${文件}`, 错误);
        // Thrown again so that the controller stays unprepared and tries the load again at a later
        // evaluation.
        throw 错误;
      }
    },
    async 开始(volume, duration) {
      try {
        // The order matters: the volume drops first, then the loop starts, then it rises. Looping
        // first would let the opening be heard at whatever volume was set before.
        await 播放器.setVolume({ assetId, volume: 起始音量, duration: 0 });
        await 播放器.loop({ assetId });
        await 播放器.setVolume({ assetId, volume, duration });
      } catch (错误) {
        void 获得网页日志().warn(`背景音乐开始播放失败（资源 public/${文件}）`, 错误);
        throw 错误;
      }
    },
    渐变到: (volume, duration) => 播放器.setVolume({ assetId, volume, duration }),
    暂停: () => 播放器.pause({ assetId }),
    async 继续(volume, duration) {
      await 播放器.resume({ assetId, fadeIn: true, fadeInDuration: duration });
      await 播放器.setVolume({ assetId, volume, duration });
    },
    淡出并停止: (秒) => 播放器.stop({ assetId, ...(秒 > 0 ? { fadeOut: true, fadeOutDuration: 秒 } : {}) }),
    async 其他音频播放中() {
      // Without the plugin there is nobody to ask, so the answer is that nothing else is playing
      // and music may start.
      if (!有插件('VorbelAudioState')) return false;
      return z.object({ playing: z.boolean() }).parse(await VorbelAudioState.isOtherAudioPlaying()).playing;
    },
  };
}

export function 创建网页后端(): 背景音乐后端 {
  let 环境: AudioContext | undefined;
  let 缓冲: AudioBuffer | undefined;
  let 正在放: { 声源: AudioBufferSourceNode; 增益: GainNode } | undefined;
  // Both the browser's autoplay block and our own pause leave the context suspended. This flag
  // tells them apart, so a tap during a deliberate pause does not bring the music back.
  let 暂停了 = false;

  const 取环境 = (): AudioContext => {
    if (环境) return 环境;
    const 新的 = new AudioContext();
    环境 = 新的;
    const 恢复 = () => {
      if (新的.state !== 'suspended' || 暂停了) return;
      新的.resume().catch((错误: unknown) => 获得网页日志().warn('恢复背景音乐音频环境失败', 错误));
    };
    for (const 事件 of ['pointerdown', 'touchstart', 'keydown']) {
      document.addEventListener(事件, 恢复, { passive: true });
    }
    return 新的;
  };
  const 停下 = (): typeof 正在放 => {
    const 旧的 = 正在放;
    正在放 = undefined;
    return 旧的;
  };

  return {
    async 准备() {
      const 音频 = 取环境();
      const 回答 = await fetch(new URL(文件, document.baseURI));
      if (!回答.ok) throw new Error(`背景音乐下载失败: ${回答.status}`);
      缓冲 = await 音频.decodeAudioData(await 回答.arrayBuffer());
    },
    async 开始(音量, 秒) {
      if (!缓冲) throw new Error('背景音乐还没加载');
      const 音频 = 取环境();
      暂停了 = false;
      // A source still playing is stopped before the new one is made, or two loops would overlap.
      停下()?.声源.stop();
      const 增益 = 音频.createGain();
      增益.gain.value = 起始音量;
      const 声源 = 音频.createBufferSource();
      Object.assign(声源, { buffer: 缓冲, loop: true });
      声源.connect(增益).connect(音频.destination);
      正在放 = { 声源, 增益 };
      // 还没有人碰过页面时，浏览器不让出声；碰了就接着放。
      if (音频.state === 'suspended') void 音频.resume().catch(() => undefined);
      声源.start();
      渐变音量(音频, 增益, 音量, 秒);
    },
    async 渐变到(音量, 秒) {
      if (环境 && 正在放) 渐变音量(环境, 正在放.增益, 音量, 秒);
    },
    async 暂停() {
      暂停了 = true;
      await 环境?.suspend();
    },
    async 继续(音量, 秒) {
      if (!环境 || !正在放) return;
      暂停了 = false;
      正在放.增益.gain.value = 起始音量;
      // The context's clock stands still while suspended, so the ramp is scheduled after the
      // resume has taken effect.
      await 环境.resume();
      渐变音量(环境, 正在放.增益, 音量, 秒);
    },
    async 淡出并停止(秒) {
      const 旧的 = 停下();
      if (!旧的 || !环境) return;
      // A fade cannot run on a stopped clock, so a paused source is stopped outright. The context
      // is then resumed, leaving it ready for the next start.
      if (暂停了) {
        暂停了 = false;
        旧的.声源.stop();
        await 环境.resume();
      } else if (秒 > 0) {
        渐变音量(环境, 旧的.增益, 0, 秒);
        // The source outlives the ramp by 0.05 s: a 0.6 s fade stops at 0.65 s, after the volume
        // has reached zero.
        旧的.声源.stop(环境.currentTime + 秒 + 0.05);
      } else 旧的.声源.stop();
    },
    其他音频播放中: async () => false,
  };
}

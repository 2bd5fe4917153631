/*
 * Synthesises the unboxing sounds with Web Audio from oscillators and two noise buffers. 启用 builds
 * the context, master gain and buffers that the playing methods share; while these are absent,
 * those methods return without sound. Short effects combine a tone, a filtered noise burst and a
 * crackle burst, whose nodes stop by themselves just after the envelope ends. The tearing hiss
 * instead loops from 开始嘶声 to 停嘶声 and keeps its nodes in a field between the calls.
 */
import { 读取开关 } from '../../shell/sound/effects';
import { 哈希噪声, 夹, 插值 } from './math';
import type { 档位名 } from './types';

type 线路 = { 上下文: AudioContext; 总音量: GainNode; 噪声: AudioBuffer; 噼啪: AudioBuffer };
type 音参数 = { type?: OscillatorType; end?: number; gain?: number; atk?: number };
type 噪声参数 = {
  type?: BiquadFilterType;
  q?: number;
  f0?: number;
  f1?: number;
  gain?: number;
  atk?: number;
  jag?: boolean;
};

/** 指数曲线到不了 0。 */
const 无声 = 0.0001;
const 白噪 = () => 2 * Math.random() - 1;

/** 纸纤维一根根断掉的声音：疏密慢慢变，首尾一样密，循环时听不出接缝。 */
export function 生成噼啪(采样率: number): Float32Array {
  const 样本 = new Float32Array(Math.floor(2 * 采样率));
  const 疏密 = Array.from({ length: 20 }, () => 0.25 + 1.6 * Math.random());
  const 断一根 = (起: number) => {
    const 长 = Math.max(2, Math.floor(采样率 * (0.0006 + 0.0034 * Math.random())));
    const 响 = 0.2 + 0.8 * Math.random();
    // subarray shares memory with the buffer and is cut at its end, so a late snap is shortened
    // instead of throwing, and overlapping snaps add up.
    const 这一段 = 样本.subarray(起, 起 + 长);
    这一段.set(这一段.map((值, k) => 值 + 白噪() * 响 * Math.exp((-5 * k) / 长)));
  };
  for (let i = 0; i < 样本.length; i += 1) {
    const 处 = (20 * i) / 样本.length;
    // The index wraps at 20, so the last stretch blends back into the first density and the loop
    // has no jump.
    const 密 = 插值(疏密[Math.floor(处)] ?? 0, 疏密[(Math.floor(处) + 1) % 20] ?? 0, 处 % 1);
    // The chance per sample is scaled by the rate: density 1 means about 200 snaps a second at any
    // sample rate.
    if (Math.random() >= (200 * 密) / 采样率) continue;
    断一根(i);
    const 连带 = Math.random() < 0.18 ? 1 + Math.floor(3 * Math.random()) : 0;
    for (let k = 0; k < 连带; k += 1) 断一根(i + Math.floor(0.006 * 采样率 * Math.random()));
  }
  const 峰 = 样本.reduce((最大, 值) => Math.max(最大, Math.abs(值)), 0);
  // Scales the loudest sample to 0.9; an empty or silent buffer is returned as it is, avoiding a
  // division by zero.
  return 峰 > 0 ? 样本.map((值) => (0.9 * 值) / 峰) : 样本;
}

function 增益(上下文: AudioContext, 值: number): GainNode {
  const 节点 = 上下文.createGain();
  节点.gain.value = 值;
  return 节点;
}

function 滤波(上下文: AudioContext, 种类: BiquadFilterType, 频率: number): BiquadFilterNode {
  const 节点 = Object.assign(上下文.createBiquadFilter(), { type: 种类 });
  节点.frequency.value = 频率;
  return 节点;
}

const 声源 = (上下文: AudioContext, buffer: AudioBuffer, loop = false) =>
  Object.assign(上下文.createBufferSource(), { buffer, loop });
const 像纸 = (上下文: AudioContext, 源: AudioNode) =>
  源.connect(滤波(上下文, 'highpass', 700)).connect(滤波(上下文, 'lowpass', 5000));

/** 拆盒的全部声音，都是当场合成的。第一次按下之前什么都不响，也不排队。 */
export class 拆盒音效 {
  private 线路: 线路 | null = null;
  private 嘶声: { 噼啪源: AudioBufferSourceNode; 纸源: AudioBufferSourceNode; 增益: GainNode } | null = null;

  启用(): void {
    // The switch is read again on each call, so turning sound off takes effect at the next 启用,
    // which also closes a running context.
    if (!读取开关()) return this.关闭();
    if (this.线路) {
      if (this.线路.上下文.state === 'suspended') this.线路.上下文.resume().catch(() => undefined);
      return;
    }
    let 上下文: AudioContext | undefined;
    try {
      上下文 = new AudioContext();
      const 率 = 上下文.sampleRate;
      const [噪声, 噼啪] = [上下文.createBuffer(1, 2 * 率, 率), 上下文.createBuffer(1, 2 * 率, 率)];
      噪声.getChannelData(0).set(new Float32Array(噪声.length).map(白噪));
      噼啪.getChannelData(0).set(生成噼啪(率));
      const 总音量 = 增益(上下文, 0.8);
      总音量.connect(上下文.destination);
      // Assigned last, so a failure in any step above leaves the field null and the next call
      // starts afresh.
      this.线路 = { 上下文, 总音量, 噪声, 噼啪 };
    } catch {
      // 没有声音也能拆；下一次按下再试。
      上下文?.close().catch(() => undefined);
    }
  }

  关闭(): void {
    // Must come before the field is cleared, because stopping the hiss reads the context's clock.
    this.停嘶声();
    this.线路?.上下文.close().catch(() => undefined);
    this.线路 = null;
  }

  音(频率: number, 延迟: number, 时长: number, { type = 'sine', end, gain = 0.3, atk = 0.005 }: 音参数 = {}): void {
    if (!this.线路) return;
    const { 上下文, 总音量 } = this.线路;
    const 起 = 上下文.currentTime + 延迟;
    const 源 = Object.assign(上下文.createOscillator(), { type });
    源.frequency.setValueAtTime(频率, 起);
    // Without an end frequency the pitch stays fixed. An exponential ramp can't aim at zero, so
    // zero is treated as absent.
    if (end) 源.frequency.exponentialRampToValueAtTime(end, 起 + 时长);
    const 包络 = 增益(上下文, 无声);
    包络.gain.setValueAtTime(无声, 起).exponentialRampToValueAtTime(gain, 起 + atk);
    包络.gain.exponentialRampToValueAtTime(无声, 起 + 时长);
    源.connect(包络).connect(总音量);
    源.start(起);
    // The oscillator outlives its envelope by 50 ms, so the cut falls where the tone is already
    // inaudible.
    源.stop(起 + 时长 + 0.05);
  }

  噪声爆(延迟: number, 时长: number, 参数: 噪声参数 = {}): void {
    if (!this.线路) return;
    const { type = 'bandpass', q = 0.9, f0 = 2000, f1, gain = 0.3, atk = 0.004, jag } = 参数;
    const { 上下文, 总音量, 噪声 } = this.线路;
    const 起 = 上下文.currentTime + 延迟;
    const [源, 滤, 包络] = [声源(上下文, 噪声), 滤波(上下文, type, f0), 增益(上下文, 无声)];
    滤.Q.value = q;
    if (f1) 滤.frequency.setValueAtTime(f0, 起).exponentialRampToValueAtTime(f1, 起 + 时长);
    包络.gain.setValueAtTime(无声, 起).linearRampToValueAtTime(gain, 起 + atk);
    // With jag set, 13 uneven steps replace the smooth decay. Step 7 of a 0.28 s burst lands at
    // 0.14 s, scaled by 1 - 7/15, about 0.53; the last fourteenth fades to silence.
    for (let 齿 = 1; jag && 齿 <= 13; 齿 += 1) {
      const 响 = gain * (0.25 + 0.75 * 哈希噪声(3.1 * 齿)) * (1 - 齿 / 15);
      包络.gain.linearRampToValueAtTime(响, 起 + (时长 * 齿) / 14);
    }
    包络.gain.exponentialRampToValueAtTime(无声, 起 + 时长);
    源.connect(滤).connect(包络).connect(总音量);
    // A random start makes repeated bursts differ. It stays under one second, leaving more than a
    // second of the two-second buffer to play.
    源.start(起, Math.random());
    源.stop(起 + 时长 + 0.05);
  }

  噼啪爆(时长: number, 起速: number, 止速: number, 响: number): void {
    if (!this.线路) return;
    const { 上下文, 总音量, 噼啪 } = this.线路;
    const 起 = 上下文.currentTime;
    const [源, 包络] = [声源(上下文, 噼啪), 增益(上下文, 无声)];
    源.playbackRate.setValueAtTime(起速, 起).linearRampToValueAtTime(止速, 起 + 时长);
    包络.gain.setValueAtTime(无声, 起).linearRampToValueAtTime(响, 起 + 0.004);
    包络.gain.exponentialRampToValueAtTime(无声, 起 + 时长);
    像纸(上下文, 源).connect(包络).connect(总音量);
    // Starting below 1.5 s leaves at least half a second of crackle. 撕开 uses about 0.25 s of it,
    // as its speed falls from 1.4 to 0.9 over 0.22 s.
    源.start(起, 1.5 * Math.random());
    源.stop(起 + 时长 + 0.05);
  }

  /**
   * A struck bar: the base tone, two much shorter overtones and a noise click. For 1318 Hz the
   * overtones lie at 5272 and about 12126 Hz, and the click is centred on 3954 Hz, below its 6000
   * Hz cap.
   */
  马林巴(频率: number, 延迟: number, 时长: number, 响: number, atk = 0.003): void {
    this.音(频率, 延迟, 时长, { gain: 响, atk });
    this.音(4 * 频率, 延迟, 0.06, { gain: 0.3 * 响, atk });
    this.音(9.2 * 频率, 延迟, 0.02, { gain: 0.06 * 响, atk });
    this.噪声爆(延迟, 0.012, { gain: 0.12 * 响, f0: Math.min(3 * 频率, 6000), q: 2 });
  }

  /** 隐藏款在开盖时（第 1 级）只轻轻一响，不露口风。 */
  叮(档位: 档位名, 级: number): void {
    if (档位 === 'common') {
      this.马林巴(1318, 0, 0.9, 0.22);
    } else if (档位 === 'rare') {
      this.马林巴(1318, 0, 0.8, 0.2);
      this.马林巴(1760, 0.09, 1, 0.2);
      this.音(2637, 0.2, 0.7, { gain: 0.07 });
    } else if (级 === 1) {
      this.马林巴(1568, 0, 0.35, 0.14);
    } else {
      // The notes start 35 ms apart, so the fifth begins at 0.14 s and fades out at 1.54 s.
      for (const [序, 音高] of [523, 659, 784, 1047, 1568].entries()) this.马林巴(音高, 0.035 * 序, 1.4, 0.14, 0.01);
      this.音(130, 0, 0.5, { end: 65, gain: 0.5 });
    }
  }

  点击(): void {
    this.噪声爆(0, 0.02, { f0: 2400, q: 1.5, gain: 0.5 });
    this.音(700, 0, 0.05, { type: 'triangle', end: 420, gain: 0.3 });
    this.噪声爆(0.06, 0.02, { f0: 1800, q: 1.5, gain: 0.35 });
  }

  呼啸(长短 = 1): void {
    this.噪声爆(0, 0.5 * 长短, { f0: 600, f1: 3400, q: 0.8, gain: 0.22 });
    this.音(300, 0, 0.35 * 长短, { end: 900, gain: 0.08 });
  }

  翻牌(): void {
    this.噪声爆(0, 0.12, { f0: 2600, f1: 900, q: 1.1, gain: 0.3 });
    this.音(880, 0.3, 0.5, { gain: 0.08 });
    this.音(1320, 0.34, 0.5, { gain: 0.06 });
  }

  撕开(): void {
    this.噼啪爆(0.22, 1.4, 0.9, 2.4);
    this.音(180, 0, 0.08, { end: 90, gain: 0.18 });
  }

  咕咚(): void {
    this.音(150, 0, 0.2, { end: 68, gain: 0.9, atk: 0.004 });
    this.音(118, 0.13, 0.22, { end: 52, gain: 0.8, atk: 0.004 });
  }

  开始嘶声(): void {
    // One hiss at a time: a second start would overwrite the references and leave the first loops
    // impossible to stop.
    if (!this.线路 || this.嘶声) return;
    const { 上下文, 总音量, 噪声, 噼啪 } = this.线路;
    // The output gain starts at 0, so nothing is heard until 设置嘶声 raises it.
    const [噼啪源, 纸源, 出口] = [声源(上下文, 噼啪, true), 声源(上下文, 噪声, true), 增益(上下文, 0)];
    像纸(上下文, 噼啪源).connect(增益(上下文, 2.5)).connect(出口);
    纸源
      .connect(滤波(上下文, 'lowpass', 1000))
      .connect(增益(上下文, 0.25))
      .connect(出口);
    出口.connect(总音量);
    噼啪源.start();
    纸源.start();
    this.嘶声 = { 噼啪源, 纸源, 增益: 出口 };
  }

  /** 撕得越快，越响也越尖。 */
  设置嘶声(响: number): void {
    const 现在 = this.线路?.上下文.currentTime ?? 0;
    // Gliding towards the target instead of jumping avoids clicks when the level changes often.
    this.嘶声?.增益.gain.setTargetAtTime(响, 现在, 0.03);
    this.嘶声?.噼啪源.playbackRate.setTargetAtTime(0.85 + 0.4 * 夹(响 / 0.32), 现在, 0.05);
  }

  停嘶声(): void {
    const 现在 = this.线路?.上下文.currentTime ?? 0;
    this.嘶声?.增益.gain.setTargetAtTime(0, 现在, 0.04);
    // 0.25 s is about six time constants of the fade, so the level is near 0.2 percent when the
    // sources stop.
    this.嘶声?.噼啪源.stop(现在 + 0.25);
    this.嘶声?.纸源.stop(现在 + 0.25);
    // Cleared at once, so a new hiss may start while the old one is still fading.
    this.嘶声 = null;
  }
}

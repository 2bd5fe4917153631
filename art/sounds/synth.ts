/** 采样率：录成 WAV 的短音用低的就够清楚。 */
export const 采样率 = 44100;

const { sin, PI, exp, min, max } = Math;
const 圈 = 2 * PI;

/** 同一粒种子永远给出同样的噪声。 */
function 噪声源(种子: number): () => number {
  // Xorshift can never leave the state 0, so a seed of 0 is replaced by 1.
  let 态 = 种子 >>> 0 || 1;
  return () => {
    态 ^= 态 << 13;
    态 ^= 态 >>> 17;
    态 ^= 态 << 5;
    // The signed state is read as unsigned first, then mapped to values between -1 and 1.
    return (态 >>> 0) / 2 ** 31 - 1;
  };
}

/** 音名换成频率：C4、F#5。 */
export function 音高(音名: string): number {
  // A name that does not match falls through to the defaults and gives A4, 440 Hz, instead of an
  // error.
  const [, 名 = 'A', 升 = '', 组 = '4'] = /^([A-G])(#?)(\d)$/.exec(音名) ?? [];
  // Semitones are counted from A in the same octave. F#5 is -4 + 1 = -3, so the exponent is -3/12
  // + 1 = 0.75 and the result about 740 Hz.
  const 半音 = { C: -9, D: -7, E: -5, F: -4, G: -2, A: 0, B: 2 }[名] ?? 0;
  return 440 * 2 ** ((半音 + (升 ? 1 : 0)) / 12 + Number(组) - 4);
}

/** 一卷空白的声音；往里面敲、滴、吹，最后收好。 */
export class 声带 {
  readonly 样本: Float32Array;

  constructor(秒: number) {
    this.样本 = new Float32Array(Math.round(秒 * 采样率));
  }

  /** 从某一刻起叠加一段声音；循环的曲子里，超出末尾的余音绕回开头。 */
  private 加(起: number, 长: number, 力: number, 波: (t: number) => number, 绕回 = false): void {
    // Sounds are summed into the tape without clipping, so overlapping notes may pass 1 until the
    // final scaling. With wrapping on, a two-second note started at second 9 of a ten-second tape
    // puts its last second at the beginning; without it, writing stops at the end.
    const 首 = Math.round(起 * 采样率);
    const 数 = Math.round(长 * 采样率);
    const { 样本 } = this;
    for (let i = 0; i < 数; i += 1) {
      const 位 = 绕回 ? (首 + i) % 样本.length : 首 + i;
      if (位 >= 样本.length) return;
      // 两端都收一下，不留爆音。
      const t = i / 采样率;
      样本[位] = (样本[位] as number) + 力 * 波(t) * min(1, t / 0.0015) * min(1, (长 - t) / 0.008);
    }
  }

  /** 木片琴：敲击的木头声加一个很快暗下去的音。 */
  木(音: string | number, 起 = 0, 力 = 0.5, 余 = 0.22, 绕回 = false): this {
    const f = typeof 音 === 'number' ? 音 : 音高(音);
    // Seeding from pitch and start time gives notes at different moments different noise, yet the
    // same call renders the same samples again.
    const 噪 = 噪声源(Math.round(f * 7 + 起 * 1000));
    let 低通 = 0;
    this.加(
      起,
      余 * 4,
      力,
      (t) => {
        // The filter carries its value from one sample to the next, so this wave depends on being
        // called once per sample in rising order, as the mixing loop does.
        低通 += 0.25 * (噪() - 低通);
        return (
          sin(圈 * f * t) * exp(-t / 余) +
          0.22 * sin(圈 * f * 3.93 * t) * exp(-t / (余 * 0.28)) +
          0.06 * sin(圈 * f * 9.1 * t) * exp(-t / (余 * 0.1)) +
          0.35 * 低通 * exp(-t / 0.006)
        );
      },
      绕回,
    );
    return this;
  }

  /** 玻璃：起得轻，留得久，两片略有高低所以会微微荡。 */
  玻璃(音: string | number, 起 = 0, 力 = 0.3, 余 = 0.5, 绕回 = false): this {
    const f = typeof 音 === 'number' ? 音 : 音高(音);
    // The second partial is 0.3 percent sharp, so at 440 Hz the pair beats about 1.3 times a
    // second.
    this.加(
      起,
      余 * 4,
      力,
      (t) =>
        min(1, t / 0.004) *
        (0.6 * sin(圈 * f * t) * exp(-t / 余) +
          0.4 * sin(圈 * f * 1.003 * t) * exp(-t / 余) +
          0.24 * sin(圈 * f * 2.76 * t) * exp(-t / (余 * 0.4)) +
          0.07 * sin(圈 * f * 5.4 * t) * exp(-t / (余 * 0.16))),
      绕回,
    );
    return this;
  }

  /** 会滑动的圆音：水滴往上，叹气往下。 */
  滑(从: number, 到: number, 起 = 0, 长 = 0.12, 力 = 0.4): this {
    let 相 = 0;
    this.加(起, 长, 力, (t) => {
      const p = t / 长;
      // Phase is added up sample by sample because the frequency keeps changing; multiplying the
      // current frequency by t would bend the pitch wrongly. The glide is geometric: from 400 to
      // 800 Hz the midpoint is about 566 Hz. Both ends must be above zero.
      相 += (从 * (到 / 从) ** p) / 采样率;
      return sin(圈 * 相) * min(1, t / 0.006) * (1 - p) ** 1.6;
    });
    return this;
  }

  /** 布和纸的沙沙声；亮是 0 到 1。 */
  沙(起 = 0, 长 = 0.08, 力 = 0.2, 亮 = 0.3): this {
    const 噪 = 噪声源(Math.round(长 * 9999 + 起 * 777 + 亮 * 55));
    let 低 = 0;
    let 更低 = 0;
    this.加(起, 长, 力, (t) => {
      低 += 亮 * (噪() - 低);
      更低 += 0.04 * (低 - 更低);
      // Subtracting the slower filter from the faster one removes the low rumble and leaves a band
      // of noise, shaped by a swell that starts and ends at zero.
      return (低 - 更低) * 2 * sin(PI * min(1, t / 长)) ** 1.5;
    });
    return this;
  }

  /** 很轻的长音垫在下面。 */
  垫(音: string, 起: number, 长: number, 力 = 0.08, 绕回 = true): this {
    const f = 音高(音);
    this.加(
      起,
      长,
      力,
      (t) =>
        sin((PI * t) / 长) ** 0.8 *
        (sin(圈 * f * t + 0.3 * sin(圈 * 0.21 * t)) + 0.3 * sin(圈 * f * 1.004 * 2 * t) + 0.12 * sin(圈 * f * 3 * t)),
      绕回,
    );
    return this;
  }

  /** 小房间的回声，庆祝才用。 */
  房间(湿 = 0.2): this {
    const { 样本 } = this;
    // All four delay lines read this dry copy, so they run side by side and never feed on each
    // other's output. Notes added after this call get no echo.
    const 干 = Float32Array.from(样本);
    for (const [毫秒, 反馈] of [
      [29.7, 0.72],
      [37.1, 0.69],
      [41.1, 0.67],
      [43.7, 0.65],
    ] as const) {
      const 隔 = Math.round((毫秒 / 1000) * 采样率);
      const 缓 = new Float32Array(隔);
      let 暗 = 0;
      for (let i = 0; i < 干.length; i += 1) {
        // The slot still holds what was written one delay earlier, 1310 samples for 29.7 ms, and
        // must be read before it is overwritten. Feedback below 1 makes the echoes die away.
        const 出 = 缓[i % 隔] as number;
        暗 += 0.45 * (出 - 暗);
        缓[i % 隔] = (干[i] as number) + 暗 * 反馈;
        样本[i] = (样本[i] as number) + 出 * 湿 * 0.25;
      }
    }
    return this;
  }

  /** 把最响处定在某个音量，末尾渐渐收住。 */
  收(峰值: number, 渐弱 = 0.03): Float32Array {
    const { 样本 } = this;
    // The tiny floor keeps a silent tape from dividing by zero.
    let 最响 = 1e-6;
    for (const 值 of 样本) 最响 = max(最响, Math.abs(值));
    const 尾 = Math.round(渐弱 * 采样率);
    // The result is a new array, so the tape itself stays unscaled. The default fade covers the
    // last 1323 samples, and a fade of 0 turns it off.
    return 样本.map((值, i) => (值 / 最响) * 峰值 * (尾 > 0 ? min(1, (样本.length - i) / 尾) : 1));
  }
}

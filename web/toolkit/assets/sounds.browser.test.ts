/*
 * Decodes the sounds in a real browser and measures their samples for length, loudness and clean
 * edges. The sound effects come from the asset table, so an effect added there is tested without a
 * change here.
 */
import { expect, test } from 'vitest';
import { 列出素材, 素材路径 } from '.';
import { 声音时长 } from './sound-lengths';

const 采样率 = 44100;
const 音效们 = (['短音', '长音'] as const).flatMap((族) => 列出素材(族).map((名) => 素材路径(族, 名)));

async function 解码(路径: string): Promise<Float32Array> {
  const 字节 = await (await fetch(`/${路径}`)).arrayBuffer();
  // Decoding resamples to the rate of the context, so sample counts divided by 采样率 give seconds
  // whatever rate the file has. Only the first channel is measured.
  return (await new OfflineAudioContext(1, 1, 采样率).decodeAudioData(字节)).getChannelData(0);
}

const 最响 = (样本: Float32Array) => 样本.reduce((大, 值) => Math.max(大, Math.abs(值)), 0);

test('每个音效浏览器都解得开：一按就响，不破音，收得干净，长度和时长表一致', async () => {
  for (const 路径 of 音效们) {
    const 样本 = await 解码(路径);
    // A sound missing from the length table counts as 0 ms, so its whole length is left over and
    // the upper limit fails.
    const 多出 = (样本.length / 采样率) * 1000 - (声音时长[路径] ?? 0);
    // 压缩的声音按 23 毫秒一块存，最后一块补着静音。
    expect(多出, 路径).toBeGreaterThan(-1);
    expect(多出, 路径).toBeLessThan(路径.endsWith('.wav') ? 1 : 24);
    // 0.06 seconds is about 2,646 samples, within which the sound must become audible.
    expect(最响(样本.subarray(0, 采样率 * 0.06)), 路径).toBeGreaterThan(0.02);
    expect(最响(样本), 路径).toBeLessThan(0.7);
    expect(最响(样本.subarray(-20)), 路径).toBeLessThan(0.02);
  }
});

test('背景音乐首尾接得上：没有空白，也没有台阶', async () => {
  const 样本 = await 解码(素材路径('音乐', 'intro-bgm'));
  expect(最响(样本.subarray(0, 400))).toBeGreaterThan(0.01);
  expect(最响(样本.subarray(-800))).toBeGreaterThan(0.005);
  // In a loop the first sample follows the last, and a jump between them would be heard as a
  // click.
  expect(Math.abs((样本[0] ?? 0) - (样本.at(-1) ?? 0))).toBeLessThan(0.005);
});

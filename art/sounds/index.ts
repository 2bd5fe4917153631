/*
 * Renders the listed short sounds, long sounds and music from their score functions and returns
 * them as path and content pairs, together with a generated TypeScript table of their lengths.
 * Short sounds are averaged down and written as plain WAV, while long sounds and music pass
 * through ffmpeg at their own bit rates. The lengths are read back from the finished bytes with
 * ffprobe, so the table has to come last. One temporary directory serves both encoding and
 * measuring, and it is removed even when a step throws.
 */
import { execFileSync, spawnSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { 列出素材, 素材路径 } from '../../web/toolkit/assets/index.ts';
import type { 产物 } from '../easel.ts';
import { 乐谱 } from './score.ts';
import { 采样率 } from './synth.ts';

/** 短音不压缩，按下就响；采样减半也听不出来。 */
const 短音减采样 = 2;
const 时长表 = '../web/toolkit/assets/sound-lengths.ts';

/**
 * Builds a 44-byte header for mono 16-bit PCM and puts the samples after it. Each sample takes two
 * bytes, so 100 samples give a data size of 200 and a RIFF size of 236.
 */
function 编成wav(样本: Float32Array, 每秒: number): Buffer {
  const 头 = Buffer.alloc(44);
  头.write('RIFF', 0);
  头.writeUInt32LE(36 + 样本.length * 2, 4);
  头.write('WAVEfmt ', 8);
  头.writeUInt32LE(16, 16);
  头.writeUInt16LE(1, 20);
  头.writeUInt16LE(1, 22);
  头.writeUInt32LE(每秒, 24);
  头.writeUInt32LE(每秒 * 2, 28);
  头.writeUInt16LE(2, 32);
  头.writeUInt16LE(16, 34);
  头.write('data', 36);
  头.writeUInt32LE(样本.length * 2, 40);
  const 体 = Buffer.alloc(样本.length * 2);
  // Clamping comes before scaling because writeInt16LE throws outside the 16-bit range: 1.5
  // becomes 32767 and -2 becomes -32767.
  for (const [i, 值] of 样本.entries()) 体.writeInt16LE(Math.round(Math.max(-1, Math.min(1, 值)) * 32767), i * 2);
  return Buffer.concat([头, 体]);
}

/** 先平均再减：高处的声音不会折回来。 */
function 减采样(样本: Float32Array, 倍: number): Float32Array {
  // A last group that is not full is dropped: five samples at a factor of 2 give two.
  return Float32Array.from({ length: Math.floor(样本.length / 倍) }, (_, i) => {
    let 和 = 0;
    for (let j = 0; j < 倍; j += 1) 和 += 样本[i * 倍 + j] ?? 0;
    return 和 / 倍;
  });
}

/** 装着编码器的工具；由 root 从 Debian 软件包安装。 */
function 准备编码器(): void {
  // When the program cannot be started at all, status is null rather than 0, so the install path
  // is taken.
  if (spawnSync('ffmpeg', ['-version']).status === 0) return;
  if (process.getuid?.() !== 0) throw new Error('画声音需要 ffmpeg：apt-get install ffmpeg');
  execFileSync('apt-get', ['update', '-qq'], { stdio: 'inherit' });
  execFileSync('apt-get', ['install', '-y', '-qq', 'ffmpeg'], { stdio: ['ignore', 'ignore', 'inherit'] });
}

function 编成m4a(样本: Float32Array, 比特率: string, 目录: string): Buffer {
  const [入, 出] = [join(目录, 'in.wav'), join(目录, 'out.m4a')];
  writeFileSync(入, 编成wav(样本, 采样率));
  // The text is cut at its spaces below, so neither the paths nor the bit rate may contain one.
  const 参数 = `-y -v error -i ${入} -c:a aac -b:a ${比特率} -map_metadata -1 -fflags +bitexact -flags:a +bitexact -movflags +faststart ${出}`;
  execFileSync('ffmpeg', 参数.split(' '));
  return readFileSync(出);
}

/**
 * The same file is overwritten for each sound, so calls must not overlap. Its name has no
 * extension, which leaves ffprobe to go by the content; 0.25 seconds comes back as 250.
 */
function 量毫秒(内容: Uint8Array, 目录: string): number {
  const 文件 = join(目录, 'measure');
  writeFileSync(文件, 内容);
  const 秒 = execFileSync('ffprobe', ['-v', 'error', '-show_entries', 'format=duration', '-of', 'csv=p=0', 文件]);
  return Math.round(Number(秒.toString()) * 1000);
}

/** 全部声音，和从成品里量出来的时长表。 */
export function 画声音(): 产物[] {
  准备编码器();
  const 目录 = mkdtempSync(join(tmpdir(), 'sounds-'));
  try {
    const 短 = 列出素材('短音').map((名) => ({
      路径: 素材路径('短音', 名),
      内容: 编成wav(减采样(乐谱[名](), 短音减采样), 采样率 / 短音减采样),
    }));
    const 长 = [
      ...列出素材('长音').map((名) => ({ 名, 路径: 素材路径('长音', 名), 比特率: '72k' })),
      ...列出素材('音乐').map((名) => ({ 名, 路径: 素材路径('音乐', 名), 比特率: '56k' })),
    ].map(({ 名, 路径, 比特率 }) => ({ 路径, 内容: 编成m4a(乐谱[名](), 比特率, 目录) }));
    const 行们 = [...短, ...长].map(({ 路径, 内容 }) => `  '${路径}': ${量毫秒(内容, 目录)},`);
    const 表 = `/** 由 npm run art 从声音文件量出来的时长（毫秒），不要手改。 */\nexport const 声音时长: Readonly<Record<string, number>> = {\n${行们.join('\n')}\n};\n`;
    return [...短, ...长, { 路径: 时长表, 内容: 表 }];
  } finally {
    rmSync(目录, { recursive: true });
  }
}

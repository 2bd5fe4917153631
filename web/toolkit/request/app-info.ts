/*
 * Finds out which shell the page runs in and its version, and offers a numeric comparison of
 * versions. The shells are tried in order, with plain web as the last resort, and the answer is
 * kept as one shared promise that `获得原生应用版本` also builds on.
 */
import { Capacitor } from '@capacitor/core';
import * as z from 'zod';
import { version } from '../contracts/identity';

export const 应用版本模式 = z
  .string()
  .regex(/^(0|[1-9]\d*)\.(0|[1-9]\d*)\.(0|[1-9]\d*)$/, '版本必须为 major.minor.patch');

export type 应用信息 = { 平台: 'harmony' | 'android' | 'ios' | 'electron' | 'web'; 版本: string };

const 鸿蒙信息模式 = z.object({
  platform: z.literal('harmony'),
  version: 应用版本模式,
  buildNumber: z.number().int().positive(),
});

/** 外壳放进页面的对象；普通网页里一个也没有。 */
const 外壳 = globalThis as {
  VorbelHarmony?: { getAppInfo(): string };
  electronAPI?: { 获取应用版本(): string | Promise<string> };
};

async function 查询应用信息(): Promise<应用信息> {
  if (外壳.VorbelHarmony) {
    const 信息 = 鸿蒙信息模式.parse(JSON.parse(外壳.VorbelHarmony.getAppInfo()));
    return { 平台: 'harmony', 版本: 信息.version };
  }
  if (Capacitor.isNativePlatform()) {
    const 平台 = z.enum(['android', 'ios']).parse(Capacitor.getPlatform());
    const { App } = await import('@capacitor/app');
    const 原始版本 = (await App.getInfo()).version;
    // `2.3.0-dev` becomes `2.3.0`; any other suffix stays and fails the pattern.
    return { 平台, 版本: 应用版本模式.parse(原始版本.replace(/-(dev|localtest)$/, '')) };
  }
  if (外壳.electronAPI) {
    return { 平台: 'electron', 版本: 应用版本模式.parse(await 外壳.electronAPI.获取应用版本()) };
  }
  return { 平台: 'web', 版本: version };
}

let 应用信息任务: Promise<应用信息> | undefined;

/** 每页只查一次；失败了下次再查。 */
export function 获得应用信息(): Promise<应用信息> {
  // Callers arriving together share one promise; after a failure the variable is emptied, so it
  // keeps no rejected result.
  应用信息任务 ??= 查询应用信息().catch((错误: unknown) => {
    应用信息任务 = undefined;
    throw 错误;
  });
  return 应用信息任务;
}

/** 只有手机上的版本要告诉服务。 */
export async function 获得原生应用版本(): Promise<string | null> {
  const { 平台, 版本 } = await 获得应用信息();
  return 平台 === 'electron' || 平台 === 'web' ? null : 版本;
}

export function 比较应用版本(甲: string, 乙: string): 1 | 0 | -1 {
  const [甲段们, 乙段们] = [甲, 乙].map((版本) => 应用版本模式.parse(版本).split('.').map(Number)) as [
    number[],
    number[],
  ];
  // `2.10.0` against `2.9.3` gives 0, 1, -3; the first non-zero part, 1, decides.
  const 差 = 甲段们.map((段, 位) => 段 - (乙段们[位] ?? 0)).find((值) => 值 !== 0) ?? 0;
  return Math.sign(差) as 1 | 0 | -1;
}

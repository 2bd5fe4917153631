/*
 * Defines what a reading and a measurable item are, and runs items so that one failure does not
 * stop its neighbours. An item returns readings, further items or both; nested items go through
 * the same function and report to the same recorder. Sites are opened per build kind on first
 * request and shared until closed together.
 */
import { setTimeout as 等 } from 'node:timers/promises';
import type { Browser, Page } from 'playwright';
import { type 构建种类, 站点 } from '../tests/site.ts';

/** 没有上限的只是记下来看。 */
export type 读数 = { 名称: string; 数值: number; 单位: string; 上限?: number };

/** 时间写成标尺的倍数（见 yardstick.ts）；毫秒只是附在名称后面看。 */
export const 按标尺 = (名称: string, 毫秒: number, 标尺: number, 上限: number): 读数 => ({
  名称: `${名称} (${毫秒.toFixed(1)} ms)`,
  数值: 毫秒 / 标尺,
  单位: 'yardsticks',
  上限,
});

export type 测量环境 = {
  浏览器: Browser;
  /** 每次要，它都没有故障，钟也是准的。 */
  站点: (种类?: 构建种类) => Promise<站点>;
  /** 命令里跟在筛选词后面的词。 */
  名字们: string[];
  /** 平时做这么多遍、等这么多毫秒；测试只想知道量不量得成，得到的是 1。 */
  多少: (平时: number) => number;
};

/** 量出几条读数；也可以交出几件，让它们各量各的：一件量不成，不拖累别的。 */
export type 一件 = { 什么: string; 量: () => Promise<(读数 | 一件)[]> };

/** bench/pages/ 里每个文件的默认导出：在构建好的页面上量。 */
export type 页面测量 = (环境: 测量环境) => ReturnType<一件['量']>;

type 记录员 = {
  接着量?: (什么: string) => void;
  量好了?: (一条: 读数) => void;
  没量成: (什么: string, 错误: unknown) => void;
};

async function 不死等(): Promise<never> {
  // The timer is unreferenced, so once the measuring has won the race it does not hold the process
  // open for the rest of the fifteen minutes.
  await 等(15 * 60_000, undefined, { ref: false });
  throw new Error('15 分钟还没有量完');
}

/** 量好一条说一条；量不成的说清原因，接着量下一件。它开的页面，量完都关掉。 */
export async function 逐件量(浏览器: Browser, { 什么, 量 }: 一件, 说: 记录员): Promise<void> {
  // Remembering the contexts that were already open lets a nested item close its own without
  // closing those of the item around it.
  const 原来开着的 = 浏览器.contexts();
  说.接着量?.(什么);
  try {
    for (const 一条 of await Promise.race([量(), 不死等()])) {
      // A nested item catches its own errors, so the loop goes on. A reading that is NaN or
      // infinite throws instead, which reports this item and skips the rest of its list.
      if ('量' in 一条) await 逐件量(浏览器, 一条, 说);
      else if (Number.isFinite(一条.数值)) 说.量好了?.(一条);
      else throw new Error(`${一条.名称}：${一条.数值}`);
    }
  } catch (错误) {
    说.没量成(什么, 错误);
  } finally {
    await Promise.all(浏览器.contexts().map((人) => 原来开着的.includes(人) || 人.close()));
  }
}

/** 每种构建一个站点，有人要才开。 */
export function 准备站点们(构建: (种类: 构建种类) => Promise<string>) {
  const 开着的 = new Map<构建种类, 站点>();
  return {
    async 取(种类: 构建种类 = 'web'): Promise<站点> {
      const 站 = 开着的.get(种类) ?? (await 站点.打开(await 构建(种类), 种类));
      开着的.set(种类, 站);
      // Every kind except 'local' is reset on each request, including the first, so data left by
      // an earlier item is gone.
      if (种类 !== 'local') await 站.复原();
      return 站;
    },
    关闭: () => Promise.all([...开着的.values()].map((站) => 站.关闭())),
  };
}

export async function 放慢处理器(页面: Page, 倍数 = 4): Promise<void> {
  // A rate of 4 makes the page's processor four times slower.
  const 会话 = await 页面.context().newCDPSession(页面);
  await 会话.send('Emulation.setCPUThrottlingRate', { rate: 倍数 });
}

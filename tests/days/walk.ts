/*
 * Walks one person through one screen on one kind of day and reports timings, requests, extra
 * copies and false failure messages. The order matters: seed and count, install the day's faults,
 * attach the listeners, open, do the deed, wait for quiet, then count again. While a step is
 * awaited, a side loop keeps reading the visible text for phrases in `不该说的`.
 */
import { setTimeout as 等 } from 'node:timers/promises';
import type { Browser, Request } from 'playwright';
import { 新的人 } from '../browser.ts';
import { 同意AI } from '../chat/steps.ts';
import { 下午 } from '../helpers.ts';
import type { 站点 } from '../site.ts';
import { type 日子, 日子们, type 日子名 } from './days.ts';
import { type 主要画面, 打开画面, 画面们, type 画面名 } from './deeds.ts';

/** 怎样也该来了；等不到就是出不来。 */
const 最久 = 240_000;
/** 这么久没有新的请求，就是都做完了。 */
const 安静秒 = 5;

export type 走过 = {
  画面: 画面名;
  日子: 日子名;
  来了秒: number | null;
  /** 做的事人看得出成了，和服务里多了几份。 */
  做成秒: number | null;
  多了: number | null;
  /** 按下去以后马上返回，几秒离开了；没有要离开的是 null，离不开是 Infinity。 */
  离开秒: number | null;
  请求数: number;
  假话: string[];
};

/** 什么也没坏，只是慢：这些话都不对。 */
const 不该说的 =
  /没有同步上|没能打开|出了点问题|发生了问题|报错详情|没有保存成功|保存 0 项|加载失败|Something went wrong/;

export type 一趟 = { 画面: 画面名; 日子: 日子名 /** 按下去就走，不等做成。 */; 就走?: boolean };

/** 一个人在这样的日子里打开一个画面，做它主要的那件事；最后看服务里存了几份。 */
export async function 走一遍(
  浏览器: Browser,
  站: 站点,
  { 画面: 画面名, 日子: 日子名, 就走 = false }: 一趟,
): Promise<走过> {
  const 画面: 主要画面 = 画面们[画面名];
  const 日子: 日子 = 日子们[日子名];
  await 站.控制('clock', { at: 下午 });
  const { token } = await 站.控制<{ token: string }>('seeds', { seed: 画面.种子 ?? 'mid-plan' });
  await 同意AI(站, token);
  const 原有 = (await 画面.存下的?.(站, token)) ?? 0;
  const 人 = await 新的人(浏览器, { 地址: 站.地址, 令牌: token, 少动: true });
  人.setDefaultTimeout(最久);
  await 日子.开始?.(站, 人);
  const 页 = await 人.newPage();
  const 假话 = new Set<string>();
  let 请求数 = 0;
  let 在路上 = 0;
  const 是问服务 = (请求: Request) => 请求.url().includes('/api/project/');
  页.on('request', (请求) => {
    if (!是问服务(请求)) return;
    请求数 += 1;
    在路上 += 1;
  });
  // Both endings lower the count; otherwise an aborted request would keep `在路上` above zero and the
  // quiet wait would run to its limit.
  for (const 完了 of ['requestfinished', 'requestfailed'] as const) {
    页.on(完了 as 'requestfinished', (请求) => {
      if (是问服务(请求)) 在路上 -= 1;
    });
  }
  await 日子.打开后?.(页);
  const 从 = performance.now();
  // Rounds to tenths of a second: 1234 ms becomes 12, then 1.2.
  const 秒 = () => Math.round((performance.now() - 从) / 100) / 10;
  const 到了 = async (做: Promise<unknown> | undefined) => {
    let 还在 = true;
    const 听着 = (async () => {
      for (; 还在; await 等(500)) {
        // 应用整个在影子树里，`body` 的文字是空的。
        const 说着的 = 页.getByText(不该说的).filter({ visible: true });
        for (const 话 of await 说着的.allInnerTexts().catch(() => [])) 假话.add(话);
      }
    })();
    // A step that fails or times out turns into null instead of an exception, so the walk still
    // reaches its final count.
    const 成了 = await Promise.resolve(做).then(
      () => true,
      () => false,
    );
    还在 = false;
    // Lets the last reading finish, so its phrases are in the set before the next step begins.
    await 听着;
    return 成了 ? 秒() : null;
  };
  await 打开画面(页, 画面);
  const 来了秒 = await 到了(画面.来了(页));
  let 做成秒: number | null = null;
  let 离开秒: number | null = null;
  if (来了秒 !== null && 画面.做 && (await 到了(画面.做(页))) !== null) {
    const 按下 = 秒();
    if (就走 && 画面.盖着的) {
      await 页.goBack();
      const 没了 = await 到了(页.locator(画面.盖着的).first().waitFor({ state: 'hidden', timeout: 30_000 }));
      // Time is counted from the press: pressed at 6.0 and gone at 7.5 gives 1.5.
      离开秒 = 没了 === null ? Number.POSITIVE_INFINITY : 没了 - 按下;
    } else if (画面.做成了) 做成秒 = await 到了(画面.做成了(页));
  }
  // 等后面的都做完：同一件事再来一份，也在这时候。
  for (let 静了 = 0; 静了 < 安静秒 && 秒() < 最久 / 1000; 静了 += 1) {
    const 原来 = 请求数;
    await 等(1000);
    // The loop's own increment turns -1 into 0, so any new or unanswered request starts the five
    // quiet seconds afresh.
    if (请求数 > 原来 || 在路上 > 0) 静了 = -1;
  }
  await 站.控制('rules', {}, 'DELETE');
  const 数 = async () => (画面.做 && 画面.存下的 ? (await 画面.存下的(站, token)) - 原有 : null);
  let 多了 = await 数();
  // 人离开了应用，设备记着的事等他再打开时做完。
  if (就走 && 多了 === 0) await 页.goto('/', { waitUntil: 'commit' });
  // Gives a late copy about 90 seconds, asking every three. A null or nonzero count skips the
  // wait.
  for (let 等了 = 0; 多了 === 0 && 等了 < 90; 等了 += 3) {
    await 等(3000);
    多了 = await 数();
  }
  await 人.close();
  return { 画面: 画面名, 日子: 日子名, 来了秒, 做成秒, 多了, 离开秒, 请求数, 假话: [...假话] };
}

/*
 * Defines the kinds of day a walk can run under, each as an optional hook before the page exists
 * or after it does. Lateness and the long outage are set at the site, while lost requests, the
 * lost Wi-Fi and slow 3G are staged in the browser.
 */
import { setTimeout as 等 } from 'node:timers/promises';
import type { BrowserContext, Page } from 'playwright';
import type { 站点 } from '../site.ts';

/** 网络和服务各有各的坏法。`开始` 在打开页面之前，`人` 是这一页所在的浏览器。 */
export type 日子 = {
  开始?: (站: 站点, 人: BrowserContext) => Promise<unknown>;
  打开后?: (页: Page) => Promise<unknown>;
};

const 晚到 =
  (delay: number) =>
  (站: 站点): Promise<unknown> =>
    站.控制('rules', { path: '/api/project/*', fault: 'delay', delay });

/** 每八个丢一个；每一页从头数起，所以次次都一样。 */
async function 丢八分之一(_站: 站点, 人: BrowserContext): Promise<void> {
  let 第几个 = 0;
  await 人.route('**/api/project/**', (路) => {
    第几个 += 1;
    // Requests 5, 13, 21 and so on are cut; the others fall through.
    return 第几个 % 8 === 5 ? 路.abort('connectionreset') : 路.fallback();
  });
}

/** 进来以后走出了无线网：十秒没有一点消息，然后一起断开，换了网络就好了。 */
async function 走出无线网(_站: 站点, 人: BrowserContext): Promise<void> {
  let 换好了: Promise<unknown> | undefined;
  let 换了 = false;
  await 人.route('**/api/project/**', async (路) => {
    // Requests pass until the first one whose address ends in `/database`, which starts the
    // ten-second timer. Those that follow wait on the same promise, so one sent at second 7 is cut
    // 3 seconds later, together with the first. After that `换了` is true and everything passes
    // again.
    const 还没走 = !换好了 && !路.request().url().endsWith('/database');
    if (换了 || 还没走) return 路.fallback();
    换好了 ??= 等(10_000).then(() => (换了 = true));
    await 换好了;
    await 路.abort('connectionreset');
  });
}

/** 网页文件早就存着了；慢的是回答。 */
async function 慢得像三代网(页: Page): Promise<void> {
  const 会话 = await 页.context().newCDPSession(页);
  await 会话.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 400,
    downloadThroughput: 50_000,
    uploadThroughput: 50_000,
  });
}

export const 日子们 = {
  'a good day': {},
  '1.5 s late': { 开始: 晚到(1500) },
  '4 s late': { 开始: 晚到(4000) },
  '10 s late': { 开始: 晚到(10_000) },
  'slow 3G': { 打开后: 慢得像三代网 },
  'one in eight lost': { 开始: 丢八分之一 },
  'out of the Wi-Fi': { 开始: 走出无线网 },
  'out for two minutes': { 开始: (站) => 站.控制('offline', { seconds: 120 }) },
} satisfies Record<string, 日子>;
export type 日子名 = keyof typeof 日子们;

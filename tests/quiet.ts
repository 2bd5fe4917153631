/*
 * Keeps the requests in flight and the time the last one ended; the returned function polls until
 * none is open and over a second has passed.
 */
import type { Page, Request } from 'playwright';
import { expect } from 'vitest';

/**
 * 数着这一页送出的请求；答的函数等到都答完了，也没有接着再问。
 * 浏览器的 `networkidle` 只说载入以后头一回安静：之后再等它，一刻也不等。
 */
export function 数着请求(页: Page): () => Promise<void> {
  const 路上的 = new Set<Request>();
  let 上次 = performance.now();
  页.on('request', (请求) => 路上的.add(请求));
  for (const 完了 of ['requestfinished', 'requestfailed'] as const)
    页.on(完了 as 'requestfinished', (请求) => {
      路上的.delete(请求);
      上次 = performance.now();
    });
  return () => expect.poll(() => 路上的.size === 0 && performance.now() - 上次 > 1000).toBe(true);
}

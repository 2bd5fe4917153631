/*
 * Gives tests a site and a browser, either shared by the whole file or new for each test, and an
 * object for opening people and pages in them. Console messages from these people are filtered
 * into one list of violations, which is checked after each test.
 */
import type { Browser, BrowserContext, Page } from 'playwright';
import { afterAll, afterEach, beforeAll, beforeEach, expect, inject } from 'vitest';
import { type 哪种浏览器, 打开浏览器, 新的人, type 页面选项 } from './browser.ts';
import { 要构建 } from './built-pages.ts';
import { 画粗些 } from './helpers.ts';
import { type 构建种类, 站点 } from './site.ts';

/**
 * 一个测试文件的站点和浏览器；每个测试之后，人都走了，替身也回到正常。
 * `各用各的`：每个测试（重试也算）都从空的服务开始。
 */
export function 准备旅程(种类: 构建种类 = 'web', 浏览器种类: 哪种浏览器 = {}, 各用各的 = false) {
  let 站: 站点;
  let 浏览器: Browser;
  const 违反的: string[] = [];
  (各用各的 ? beforeEach : beforeAll)(async () => {
    const 备 = (什么: 构建种类 | '替身') => 要构建(inject('构建目录'), 什么);
    const [目录, 替身] = await Promise.all([备(种类), 种类 === 'local' ? undefined : 备('替身')]);
    [站, 浏览器] = await Promise.all([站点.打开(目录, 种类, 替身), 打开浏览器(浏览器种类)]);
  });
  afterEach(async () => {
    // People leave first, so that no open page is still sending requests while the site is reset
    // or closed.
    await Promise.all(浏览器.contexts().map((人) => 人.close()));
    if (各用各的) await Promise.all([浏览器.close(), 站.关闭()]);
    else if (种类 !== 'local') await 站.复原();
    // splice empties the list while reading it, so one test's violations cannot fail the next.
    expect(违反的.splice(0), '违反了内容策略，或者说了人看不见的话').toEqual([]);
  });
  // The optional calls cover a setup that failed before either variable was assigned.
  afterAll(() => 各用各的 || Promise.all([浏览器?.close(), 站?.关闭()]));
  return {
    // A getter, because the site is assigned in a hook that runs after this object has been
    // returned; a plain property would stay undefined.
    get 站点(): 站点 {
      return 站;
    },
    get 浏览器(): Browser {
      return 浏览器;
    },
    /** 动画很费处理器：只有试动画的旅程才写 `少动: false`。 */
    async 新的人(选项: 页面选项 = {}): Promise<BrowserContext> {
      // The caller may override 少动, but the address comes last and is always this site's.
      const 人 = await 新的人(浏览器, { 少动: true, ...选项, 地址: 站.地址 });
      await 画粗些(人);
      // 代码自己接住的违反，控制台里没有，Firefox 却照样报给人看。
      await 人.addInitScript(() => {
        addEventListener('securitypolicyviolation', ({ blockedURI, sourceFile }) => {
          // Rewrites the event as a console message containing the phrase that the listener below
          // looks for.
          if (blockedURI === 'eval') console.warn(`Content Security Policy: eval in ${sourceFile}`);
        });
      });
      return 人.on('console', (消息) => {
        // 模拟手机断网时，推送连去一个不存在的地址。
        const 文字 = 消息.text();
        if (文字.includes('Content Security Policy') && !文字.includes('/offline')) 违反的.push(文字);
        if (文字.startsWith('看不见的提示')) 违反的.push(文字);
      });
    },
    /** 一个新的人打开一页。 */
    async 打开(路径 = '/', 选项: 页面选项 = {}): Promise<Page> {
      const 页面 = await (await this.新的人(选项)).newPage();
      await 页面.goto(路径);
      return 页面;
    },
  };
}

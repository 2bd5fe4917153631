/*
 * Builds the app into a temporary folder, serves it and photographs the requested intro screens in
 * a browser. Each screen gets its state set up, is navigated to and left to settle before capture.
 * The browser, server and folder are cleaned up even if a shot fails.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright';
import { 列出素材, 素材路径 } from '../web/toolkit/assets/index.ts';
import type { 产物 } from './easel.ts';

/** 说明书从急救提示下面拍起：新来的人第一眼不该看到红色的警告。 */
const 拍哪里 = { guide: ['guide-viewer/status', '.guide-alert'], plan: ['plan/today'] } as const;
const 时刻 = '2026-12-26T15:00:00+08:00';

async function 拍成WebP(页: Page, 在它下面?: string): Promise<Uint8Array> {
  const 会话 = await 页.context().newCDPSession(页);
  const 框 = 在它下面 && (await 页.locator(在它下面).first().boundingBox());
  // Without a selector, or when the element has no box, the shot starts at the top. An element
  // ending at 96.4 starts it at 97, so no sliver of it remains. The scale turns 660 units of
  // height into 825 pixels.
  const clip = { x: 0, y: 框 ? Math.ceil(框.y + 框.height) : 0, width: 390, height: 660, scale: 1.25 };
  const { data } = await 会话.send('Page.captureScreenshot', { format: 'webp', quality: 84, clip });
  return Buffer.from(data, 'base64');
}

/** 构建应用，以示例账号走到那一屏再拍：介绍里看到的，就是以后用到的。 */
export async function 拍介绍截图(_: unknown, 要: (名: string) => boolean): Promise<产物[]> {
  const [{ 打开浏览器 }, { 等画面落定 }, { 找画面 }, { 布置状态 }, { 构建页面, 站点 }] = await Promise.all([
    import('../tests/browser.ts'),
    import('../tests/screens/inspect.ts'),
    import('../tests/screens/list.ts'),
    import('../tests/screens/state.ts'),
    import('../tests/site.ts'),
  ]);
  const 目录 = mkdtempSync(join(tmpdir(), 'mirvo-art-'));
  const [站, 浏览器] = await Promise.all([站点.打开(目录), 打开浏览器(), 构建页面('web', 目录)]);
  const 产物们: 产物[] = [];
  try {
    for (const 名 of 列出素材('介绍截图').filter(要)) {
      const [画面, 在它下面] = 名.startsWith('guide') ? 拍哪里.guide : 拍哪里.plan;
      for (const [, 状态] of await 找画面(画面)) {
        const 变体 = { 小: false, 深色: false, 英文: 名.endsWith('-en') };
        // 时刻 comes after the spread, so it replaces any time the state carries.
        const { 页, 走到 } = await 布置状态(浏览器, 站, { ...状态, 时刻 }, 变体);
        await 走到();
        await 等画面落定(页);
        产物们.push({ 路径: 素材路径('介绍截图', 名), 内容: await 拍成WebP(页, 在它下面) });
        await 页.context().close();
      }
    }
  } finally {
    // The server reads from the folder, so it is closed before the folder is deleted.
    await Promise.all([浏览器.close(), 站.关闭()]);
    rmSync(目录, { recursive: true, force: true });
  }
  return 产物们;
}

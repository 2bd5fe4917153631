/*
 * Feeds the screen checker a small page with known faults and compares its report line by line.
 * Two shorter tests cover the camera setup and the rule that a listed area has its own screens
 * test.
 */
import { existsSync } from 'node:fs';
import { expect, onTestFinished, test } from 'vitest';
import { 打开浏览器, 收集错误, 新的人 } from '../browser.ts';
import { 查画面 } from './inspect.ts';
import { 列出区域 } from './list.ts';

async function 打开(正文: string, 摄像头 = false) {
  const 浏览器 = await 打开浏览器({ 完整: 摄像头 });
  onTestFinished(() => 浏览器.close());
  const 页 = await (await 新的人(浏览器, { 摄像头 })).newPage();
  const 错误们 = 收集错误(页);
  const body = `<!doctype html><html lang="en"><meta charset="utf-8"><title>t</title>${正文}`;
  // Every request gets this same page, so no server is needed at the address below.
  await 页.route('**/*', (路由) => 路由.fulfill({ contentType: 'text/html', body }));
  await 页.goto('http://localhost/');
  return { 页, 错误们, 英文: true };
}

test('影子根里的毛病也查得出；说好不算的不算', async () => {
  // Scrolling vertically makes the horizontal overflow `auto` too, so the 500px paragraph is
  // caught. The hidden text, the permitted name and the `.known` button must stay out of the
  // report.
  const 台 = await 打开(`<div><template shadowrootmode="open">
    <main style="height: 90vh; overflow-y: auto"><p style="width: 500px">保存</p><p>小豆</p><p hidden>藏着</p>
    <button></button><button class="known"></button></main>
  </template></div><script>throw new Error('boom')</script>`);
  expect(await 查画面(台, { 可留中文: /小豆/, 免检: { 'button-name': '.known' } })).toEqual([
    expect.stringMatching(/^scrolls sideways: <main/),
    'untranslated: 保存',
    expect.stringMatching(/^button-name/),
    'error: Error: boom',
  ]);
});

test('要了摄像头的人有画面也有声音', async () => {
  const { 页 } = await 打开('', true);
  const 轨道们 = await 页.evaluate(async () =>
    (await navigator.mediaDevices.getUserMedia({ video: true, audio: true })).getTracks().map(({ kind }) => kind),
  );
  expect(轨道们.sort()).toEqual(['audio', 'video']);
});

test('列了画面的区域都有走遍它们的旅程', () => {
  expect(列出区域().filter((区域) => !existsSync(`tests/${区域}/screens.test.ts`))).toEqual([]);
});

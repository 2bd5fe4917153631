/*
 * Holds back the model files to see that the cabinet appears without them, then lets one fail and
 * later destroys the drawing context, expecting the figures to return. It ends by leaving through
 * the unboxing panel and the back button.
 */
import { expect, test } from 'vitest';
import { 回到前台, 按, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 等玩偶, 问展柜 } from './cabinet.ts';

const 旅程 = 准备旅程();

test('柜子先出来，只下载眼前这一柜的玩偶；少一个模型别的照样在；上下文丢了，玩偶们自己回来', async () => {
  const { token: 令牌 } = await 旅程.站点.账号('three-months');
  const 页 = await (await 旅程.新的人({ 令牌 })).newPage();
  const 要过的 = new Set<string>();
  let 放行 = () => {};
  // The promise runs its function at once, so 放行 is real before a request can wait on it.
  const 拦着 = new Promise<void>((完成) => (放行 = 完成));
  await 页.route('**/*.glb', async (路) => {
    const 名 = 路
      .request()
      .url()
      .replace(/.*\/|\.glb/g, '');
    要过的.add(名);
    await 拦着;
    await (名 === 'ceramide' ? 路.abort() : 路.continue());
  });
  await 页.goto('/#cabinet');
  await 说了(页, '第 11 个盲盒');
  await 页.getByAltText('玻尿酸绒豆').waitFor();
  放行();
  await 等玩偶(页, 3);
  await 页.locator('.气泡云朵').first().waitFor();
  // Four were asked for and ceramide was dropped, which leaves the three awaited above.
  expect([...要过的].sort()).toEqual(['centella', 'ceramide', 'hyaluronic', 'retinol']);

  await 问展柜(页, async ({ 三维 }) => {
    const 原来的 = 三维.场景;
    原来的?.舞台.渲染器.forceContextLoss();
    // Waits until the old scene object is let go.
    while (三维.场景 === 原来的) await new Promise(requestAnimationFrame);
  });
  await 回到前台(页);
  await 等玩偶(页, 3);
  await 按(页, '下一个系列');
  await 说了(页, '2 / 12');
  await 按(页, '盲盒进度: 第 11 个盲盒');
  await 按(页, '关闭拆盒');
  await 页.locator('vorbel-collection-unbox').waitFor({ state: 'detached' });
  await 按(页, '返回');
  await 页.locator('vorbel-collection-cabinet').waitFor({ state: 'detached' });
});

/*
 * Checks that a failed read of the collection is shown as a failure, and that a retry brings the
 * looks back.
 */
import { expect, test } from 'vitest';
import { 关掉WebGL, 按, 按钮 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 等小窝 } from '../nest/room.ts';
import { 来人, 进衣柜 } from './steps.ts';

const 旅程 = 准备旅程();

test('读不到不等于空：衣柜照样进得去，重试以后造型都在', async () => {
  const { 页 } = await 来人(旅程, 'three-months');
  await 关掉WebGL(页);
  // 页面过一会儿会自己再读：按了“重试”才读得到，不然它抢在前面。
  await 页.route('**/collection/status', async (路) =>
    (await 按钮(页, '读取中').count()) > 0 ? 路.continue() : 路.abort(),
  );
  // Waiting for the failed request together with the navigation makes sure the first read was
  // really refused.
  await Promise.all([页.waitForEvent('requestfailed'), 页.goto('/#memory')]);
  await 等小窝(页);
  await 进衣柜(页);
  await 页.locator('.没读到').waitFor();
  await 按(页, '重试');
  await 按钮(页, '下一件').waitFor();
  await expect.poll(() => 页.locator('.没读到').isVisible()).toBe(false);
});

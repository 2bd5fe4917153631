/*
 * Starts a practice with its comic blocked, and goes back either at once or after two steps.
 */
import { expect, test } from 'vitest';
import { 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 从清单开始, 到首页, 照做一步, 练习层 } from './follow.ts';

const 旅程 = 准备旅程();

test('漫画没下载下来也走得下去；在漫画上、在星球的弹层里按返回，都回到清单', async () => {
  const { 页 } = await 到首页(旅程);
  await 页.route('**/comic.webp*', (请求) => 请求.abort());
  for (const 走几步 of [0, 2]) {
    await 从清单开始(页, '记忆宇宙');
    await 说了(页, '漫画暂时加载失败，可以继续星球练习。');
    for (let 步 = 0; 步 < 走几步; 步 += 1) await 照做一步(页, '鼠标');
    if (走几步) await 说了(页, '这条对你很重要？');
    await 页.goBack();
    await 练习层(页).waitFor({ state: 'detached' });
    // Neither the teaching card nor disabled elements may stay behind, or the second round could
    // not start from the list.
    expect(await 页.locator('vorbel-diet-teaching, [aria-disabled="true"]').count()).toBe(0);
  }
  await 按(页, '返回首页');
  await 按钮(页, '查看今天的协议').click();
});

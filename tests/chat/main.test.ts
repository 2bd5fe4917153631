/*
 * Follows one meal through the chat, from the question to the record on the server, its undoing
 * and the list of steps shown afterwards.
 */
import { expect, test } from 'vitest';
import { 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 发, 同意AI, 数伙伴记的, 输入框 } from './steps.ts';

const 旅程 = 准备旅程();

test('记一餐：看得见步骤，回答打出来，撤销以后记录没了', async () => {
  const { token: 令牌 } = await 旅程.站点.账号('mid-plan');
  await 同意AI(旅程.站点, 令牌);
  const 伙伴记的 = () => 数伙伴记的(旅程.站点, 令牌);
  const 页 = await 旅程.打开('/#chat', { 令牌, 少动: false });
  // One character over the limit of 2000, so the page must refuse it.
  await 输入框(页).fill('长'.repeat(2001));
  await 按(页, '发送消息');
  await 说了(页, '一次最多发送 2000 个字');
  await 发(页, '我中午吃了一碗米饭');
  await 按钮(页, '撤销').waitFor();
  expect(await 伙伴记的()).toBe(1);
  await 按(页, '撤销');
  await 说了(页, '已撤销');
  expect(await 伙伴记的()).toBe(0);
  await 按(页, '查看过程');
  await expect
    .poll(() => 页.locator('.chat-steps li').allTextContents())
    .toEqual(['查看饮食记录', '更新你的记录', '写下回复']);
});

/*
 * Runs one journey in the `local` setup, and its order matters. The nickname saved at the start
 * must survive clearing the cache and a reload, then be gone after the full reset, when consent is
 * asked for again.
 */
import { expect, test } from 'vitest';
import { 依次按, 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 提示了 } from '../notices.ts';

const 旅程 = 准备旅程('local');

test('没有服务：旅程只说一声，能回去；清缓存不动档案，重置以后什么都不剩', async () => {
  const 页 = await 旅程.打开('/#profile');
  await 按(页, '同意并继续');
  await 页.getByTitle('修改昵称').click();
  await 页.getByLabel('输入昵称').fill('阿本');
  await 按(页, '保存');
  await 页.locator('[data-interaction="sheet"]').waitFor({ state: 'detached' });

  await 页.goto('/#journey');
  await 说了(页, '这个版本里还用不了小小变化');
  expect(await 按钮(页, '重新加载').count()).toBe(0);
  await 按(页, '返回');

  await 依次按(页, '账户与设置', '清除本机缓存', '清除');
  await 提示了(页, '本机数据已清除。');
  await 页.reload();
  await 按钮(页, '阿本').waitFor();
  await 依次按(页, '账户与设置', '重置为全新安装', '永久删除');
  await 按(页, '同意并继续');
  await 按(页, '我的');
  await 按钮(页, '点击设置昵称').waitFor();
});

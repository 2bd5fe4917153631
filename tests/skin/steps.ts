/*
 * Shared steps and answers for the skin tests: open the test page ready for use, and check the
 * final code.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { 按钮 } from '../helpers.ts';
import type { 准备旅程 } from '../journey.ts';

export const 三个回答 = ['经常会', '很容易晒黑', '明显更年轻'];
export const 四张图 = [/^很油/, /^明显泛红/, /^斑点比较多/, /^紧致/];

export async function 打开测肤(旅程: ReturnType<typeof 准备旅程>): Promise<Page> {
  const { token } = await 旅程.站点.账号('mid-plan');
  const 页 = await 旅程.打开('/#skin-test', { 令牌: token });
  await 按钮(页, /^图片对比测试/).waitFor();
  return 页;
}

export const 存好了 = async (页: Page, 代码: string) => {
  // textContent reads once without retrying on a wrong value, so the enabled button has to come
  // first.
  await 页.locator('.skin-flow-primary:enabled').waitFor();
  expect(await 页.locator('.skin-result-code').textContent()).toBe(代码);
};

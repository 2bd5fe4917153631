/*
 * Checks the component gallery in three ways of use: in English, by keyboard alone and by touch
 * alone. Each test opens the same page as an administrator, with options for the screen where
 * needed. What counts is where the focus ends up, which texts appear and whether a tap reaches
 * only its target.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { 收集错误, type 页面选项 } from '../browser.ts';
import { 按钮 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';

const 旅程 = 准备旅程();

async function 打开陈列室(选项: 页面选项 = {}): Promise<Page> {
  const { token } = await 旅程.站点.账号('administrator');
  return 旅程.打开('/demo/index.html?tab=extended', { 令牌: token, ...选项 });
}

/**
 * Joins the button with :focus, so it waits until that button really holds the focus.
 */
const 等焦点 = (页面: Page, name: string) => 按钮(页面, name).and(页面.locator(':focus')).waitFor();

test('换成英文：页面重新载入，对话框和失败的说法都是英文', async () => {
  const 页面 = await 打开陈列室();
  await 页面.getByLabel('语言 / Language').selectOption('en-US');
  await 按钮(页面, 'Refused').click();
  const 吐司 = 页面.locator('[data-notice]');
  // Printable ASCII and the curly apostrophe are all that may appear; one leftover Chinese
  // character fails the match.
  expect(await 吐司.innerText()).toMatch(/^[\x20-\x7e’]+$/);
  await 按钮(页面, 'Dangerous question').click();
  expect(await 页面.getByRole('dialog').getByRole('button').allInnerTexts()).toEqual(['Not now', 'Delete']);
});

test('只用键盘：出错的项拿到焦点；慢的提交之后、菜单之后，焦点都回到原处', async () => {
  const 页面 = await 打开陈列室();
  const 错误们 = 收集错误(页面);
  await 按钮(页面, '预约').press('Enter');
  // Submitting the empty form must move the focus to the first faulty field; the typing below
  // relies on it and clicks nothing.
  await 页面.getByRole('textbox', { name: '称呼' }).and(页面.locator(':focus')).waitFor();
  await 页面.keyboard.type('豆豆');
  await 页面.getByRole('spinbutton', { name: '年龄' }).pressSequentially('30');
  await 页面.getByRole('combobox', { name: '肤质' }).press('ArrowDown');
  await 页面.getByLabel('查询密码').pressSequentially('123456');
  await 页面.getByRole('checkbox', { name: '同意把这些内容交给咨询师' }).press('Space');
  // One Tab from the last checkbox should reach the submit button, which Enter then presses.
  await 页面.keyboard.press('Tab');
  await 页面.keyboard.press('Enter');
  await 页面.getByRole('dialog').getByText('"name": "豆豆"').waitFor();
  await 页面.keyboard.press('Escape');
  await 等焦点(页面, '预约');

  await 按钮(页面, '打开菜单').press('Enter');
  await 页面.keyboard.press('ArrowUp');
  await 页面.keyboard.press('Enter');
  await 页面.locator('[data-notice]').filter({ hasText: '删除' }).waitFor();
  // Choosing an item closes the menu, and the focus has to return to the button that opened it.
  await 等焦点(页面, '打开菜单');
  expect(错误们).toEqual([]);
});

test('只用手指：点遮罩只是关掉对话框，按不到下面的按钮；问号点了就有说明', async () => {
  const 页面 = await 打开陈列室({ 手机: {}, 高: 640 });
  await 按钮(页面, '输入密码').evaluate((元素) => 元素.scrollIntoView({ block: 'start' }));
  // Measured after scrolling, since the tap on the mask reuses these coordinates while the dialog
  // covers the button.
  const 下面的 = await 按钮(页面, '输入密码').boundingBox();
  await 按钮(页面, '输入密码').tap();
  await 页面.getByRole('dialog').waitFor();
  // Ten pixels inside the covered button: a tap that got through the mask would open the dialog
  // again.
  await 页面.touchscreen.tap((下面的?.x ?? 0) + 10, (下面的?.y ?? 0) + 10);
  // 对话框要是又被按开了，问号就点不到。
  for (let 次 = 0; 次 < 2; 次 += 1) {
    await 按钮(页面, '?').last().tap();
    await 页面.getByRole('tooltip').waitFor();
  }
  // Tapping somewhere else must take the explanation away.
  await 页面.getByRole('heading', { name: '接口失败' }).tap();
  await 页面.getByRole('tooltip').waitFor({ state: 'detached' });
});

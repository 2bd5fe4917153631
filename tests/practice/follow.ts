/*
 * Drives practices without a step list: it reads the card on screen and does what that card asks.
 * A test opens the home page, starts a practice by name, then repeats the single step until it
 * answers true. The hold helper is shared with the diet test.
 */
import type { ElementHandle, Locator, Page } from 'playwright';
import type { 练习指引画面 } from '../../web/app/shell/practice/scene.ts';
import { 收集错误 } from '../browser.ts';
import { 按 } from '../helpers.ts';
import type { 准备旅程 } from '../journey.ts';

const 卡片 = (页: Page) => 页.locator('vorbel-diet-teaching').last();
export const 练习层 = (页: Page) => 页.locator('vorbel-practice-session');

export async function 到首页(旅程: ReturnType<typeof 准备旅程>) {
  const { token: 令牌 } = await 旅程.站点.账号('mid-plan');
  const 页 = await 旅程.打开('/', { 令牌 });
  await 页.locator('.home-box-hit').waitFor();
  return { 页, 错误们: 收集错误(页) };
}

export async function 从清单开始(页: Page, 名: string, 英文 = false): Promise<void> {
  if ((await 页.locator('.tutorial-screen').count()) === 0) await 按(页, 英文 ? 'Tutorials' : '教学清单');
  await 按(页, `${英文 ? 'Practice ' : '练习'}${名}`);
}

/** 按着，有了结果才松手：机器忙的时候，说不准多久才算长按。 */
export async function 按住到(页: Page, 目标: Locator | ElementHandle, 有了结果: () => Promise<unknown>): Promise<void> {
  await 目标.hover();
  await 页.mouse.down();
  await 有了结果();
  await 页.mouse.up();
}

/** 照眼前的卡片做一步；答这是不是最后一张。 */
export async function 照做一步(页: Page, 用: '鼠标' | '键盘'): Promise<boolean> {
  const 漫画按钮 = 页.locator('.memory-comic .kit-button');
  await 卡片(页).locator('.bubble').or(漫画按钮).first().waitFor();
  // A comic page is advanced with its own button and has no card to read, so it is handled first
  // and never counts as the last step.
  if (await 漫画按钮.count()) {
    await (用 === '鼠标' ? 漫画按钮.click() : 漫画按钮.press('Enter'));
    return false;
  }
  // The handle pins this one card. A locator would resolve again to the next card and could not
  // tell that this one had gone.
  const 这张 = await 卡片(页).evaluateHandle((卡) => 卡 as HTMLElement & { 画面: 练习指引画面 });
  const { 行动, 长按, 要拖 } = await 这张.evaluate(({ 画面 }) => ({
    行动: 画面.行动,
    长按: 画面.只允许长按,
    要拖: 画面.说明.includes('Delete'),
  }));
  const 目标 = await 这张.evaluateHandle(
    ({ 画面: { 目标, 行动 }, shadowRoot }) =>
      (行动 ? shadowRoot?.querySelector('.primary') : 目标.querySelector('button:enabled')) ?? 目标,
  );
  const 换了一张 = () => 页.waitForFunction((卡) => !卡.isConnected, 这张);
  if (用 === '键盘') {
    for (let 次 = 0; 次 < 4 && !(await 目标.evaluate((元素) => 元素.matches(':focus'))); 次 += 1)
      await 页.keyboard.press('Tab');
    await 页.keyboard.press(要拖 ? 'Delete' : 长按 ? 'ContextMenu' : 'Enter');
  } else if (要拖) {
    // The button stays down until the delete zone appears; the release then happens at the point
    // moved to.
    await 按住到(页, 目标, async () => {
      await 页.locator('.memory-delete-zone').waitFor();
      await 页.mouse.move(190, 50, { steps: 4 });
    });
  } else if (长按) await 按住到(页, 目标, 换了一张);
  else await 目标.click();
  await 换了一张();
  return 行动 === '我会了' || 行动 === '知道了';
}

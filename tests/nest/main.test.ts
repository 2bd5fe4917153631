/*
 * Walks a newcomer through the introduction and then the furniture on a small screen. It uses a
 * plain new page instead of the helper that marks hints as seen, because the first-time cards are
 * the subject. The second half reloads to show that they do not return.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { 下午, 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 点家具, 等小窝 } from './room.ts';

const 旅程 = 准备旅程();

/** 气泡时不时盖住后排家具的下半截。 */
const 穿过气泡 = (页: Page) => 页.locator('.气泡').evaluate(({ style }) => style.setProperty('pointer-events', 'none'));

test('头一回来：三句话讲完，七件家具在小屏幕上都点得到；讲解和卡片只有一次', async () => {
  await 旅程.站点.控制('clock', { at: 下午 });
  const { token: 令牌 } = await 旅程.站点.账号('mid-plan');
  const 人 = await 旅程.新的人({ 令牌, 宽: 360, 高: 640 });
  await 人.clock.setSystemTime(下午);
  const 页 = await 人.newPage();
  await 页.goto('/#memory');
  await 等小窝(页);
  for (const 页码 of ['1/3', '2/3', '3/3']) {
    await 说了(页, 页码);
    await 页.keyboard.press('Shift+Tab');
    expect(await 页.locator('.头部 :focus, .舞台 :focus').count(), '讲着的时候，键盘到不了屋里').toBe(0);
    await 按(页, '下一句');
  }
  await 穿过气泡(页);
  // Hovering needs a visible button that nothing covers, so it also proves that the nest is usable
  // again after going back.
  const 去了再回来 = async (地址: string) => {
    await 页.waitForURL(`**/#${地址}`);
    await 页.goBack();
    await 按钮(页, '再看一遍小窝讲解').hover();
  };
  await 点家具(页, '记忆窗');
  await 去了再回来('memory-book');
  await 点家具(页, '展柜');
  await 按(页, '去看展柜');
  await 去了再回来('cabinet');
  await 点家具(页, '日记本');
  await 按(页, '关闭');
  await 页.locator('.日记遮罩').waitFor({ state: 'detached' });
  await 点家具(页, '收纳箱');
  await 按(页, '完成');
  await 点家具(页, '餐桌');
  await 说了(页, '喂团团');
  await 页.mouse.click(20, 30);
  await 页.locator('.面板').waitFor({ state: 'detached' });
  await 点家具(页, '商店');
  await 按(页, '去逛商店');
  await 说了(页, '小窝商店');

  await 页.reload();
  await 等小窝(页);
  // The style was set on the old document's element, so it has to be applied again after the
  // reload.
  await 穿过气泡(页);
  await 点家具(页, '衣柜');
  await 按钮(页, '去看盲盒').waitFor();
  await 页.keyboard.press('Escape');
  // This time the cabinet opens directly, without the card that needed 去看展柜 on the first visit.
  await 点家具(页, '展柜');
  await 页.waitForURL('**/#cabinet');
});

/*
 * Shared moves for calls and memories. Dialling and dragging act on the page, while 在通话里说, 各通电话
 * and 读存下的话 go to the site directly, so they work whatever the page is showing.
 */
import type { Page } from 'playwright';
import { 读对话 } from '../chat/steps.ts';
import type { 站点 } from '../site.ts';

/**
 * The first half matches the Chinese label, the second the English one.
 */
export const 拨号 = (页: Page) => 页.getByRole('button', { name: /语音通话$|^Voice call/ }).click();

/** 等到 Mirvo 开了口。 */
export async function 接通(页: Page): Promise<void> {
  await 拨号(页);
  await 页.locator('.call-time:not(:empty)').waitFor();
}

export const 没有面板 = (页: Page) => 页.locator('vorbel-voice-panel').waitFor({ state: 'detached' });

export const 在通话里说 = (站: 站点, text: string) => 站.控制('say', { text });

/** 还在跑的智能体，和各自收到过的东西。 */
export async function 各通电话(站: 站点): Promise<string[][]> {
  const { data } = (await (await fetch(`${站.地址}/api/dev/state`)).json()) as {
    data: { calls: { received: string[] }[] };
  };
  return data.calls.map(({ received }) => received);
}

export const 读存下的话 = async (站: 站点, 令牌: string) =>
  (await 读对话(站, 令牌)).flatMap(({ messages }) => messages.map(({ content }) => content));

export const 星球 = (页: Page, 文字 = '') => 页.locator('.memory-planet', { hasText: 文字 });

/** 按住，拖到删除区上，还没松手。星球慢慢转着，挑一颗没转到按钮底下的。 */
export async function 拖到上面(页: Page, 文字: string): Promise<void> {
  const 第几颗 = await 星球(页, 文字).evaluateAll((们) =>
    们.findIndex((颗) => {
      const { x, y, width, height } = 颗.getBoundingClientRect();
      // Asks the shadow root, because the document would only name the host element.
      return 颗.contains((颗.getRootNode() as ShadowRoot).elementFromPoint(x + width / 2, y + height / 2));
    }),
  );
  // With none in the clear the index is -1, and the first one is used.
  await 星球(页, 文字).nth(Math.max(0, 第几颗)).hover();
  await 页.mouse.down();
  await 页.locator('.memory-delete-zone').waitFor();
  await 页.mouse.move(120, 80, { steps: 3 });
}

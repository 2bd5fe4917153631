import type { Page } from 'playwright';

export const 场景 = (页: Page) => 页.locator('vorbel-collection-unbox');
export const 点首页的盒子 = (页: Page) => 页.locator('.home-box-hit').click();

/** 没有显卡又忙着的机器上，第一帧要编译很久的着色器。 */
export const 等开场 = (页: Page) => 页.locator('.撕环.显示').waitFor({ timeout: 90_000 });

/** 在光圈处按下去，拖开。 */
export async function 拖开一层(页: Page): Promise<void> {
  await 等开场(页);
  const 框 = await 页.locator('.撕环.显示').boundingBox();
  if (!框) throw new Error('光圈不见了');
  const [x, y] = [框.x + 框.width / 2, 框.y + 框.height / 2];
  await 页.mouse.move(x, y);
  await 页.mouse.down();
  await 页.mouse.move(x + 240, y - 60, { steps: 6 });
  await 页.mouse.up();
}

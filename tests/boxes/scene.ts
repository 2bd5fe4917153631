import type { BrowserContext, Page } from 'playwright';

/** 像没有 WebGL 的设备那样，拿不到三维的上下文。 */
export const 关掉WebGL = (人: BrowserContext | Page) =>
  人.addInitScript(() => {
    const 原来的 = HTMLCanvasElement.prototype.getContext;
    HTMLCanvasElement.prototype.getContext = function (this: HTMLCanvasElement, 种类: string, 选项?: unknown) {
      return 种类.startsWith('webgl') ? null : Reflect.apply(原来的, this, [种类, 选项]);
    } as typeof 原来的;
  });

export const 场景 = (页: Page) => 页.locator('vorbel-collection-unbox');
export const 点首页的盒子 = (页: Page) => 页.locator('.home-box-hit').click();

/** 在光圈处按下去，拖开。 */
export async function 拖开一层(页: Page): Promise<void> {
  const 光圈 = 页.locator('.撕环.显示');
  await 光圈.waitFor();
  const 框 = await 光圈.boundingBox();
  if (!框) throw new Error('光圈不见了');
  const [x, y] = [框.x + 框.width / 2, 框.y + 框.height / 2];
  await 页.mouse.move(x, y);
  await 页.mouse.down();
  await 页.mouse.move(x + 240, y - 60, { steps: 6 });
  await 页.mouse.up();
}

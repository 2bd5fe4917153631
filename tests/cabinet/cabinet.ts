/*
 * Reads the cabinet element's own state from inside the page and waits on it. 问展柜 asks once; 停稳了
 * and 等玩偶 keep asking until the state fits, and 点剪影 clicks by position.
 */
import type { Locator, Page } from 'playwright';

/** 玩偶只在画布上，从外面数不着，只好问页面自己。 */
export type 展柜内部 = {
  动效: { 已停稳: boolean };
  当前系列id(): string;
  三维: {
    场景?: {
      取当前系列id(): string | undefined;
      演员表: { id: string; 拖行李: boolean }[];
      跳转: { 跳转中(): boolean };
      舞台: { 渲染器: { info: { memory: { geometries: number; textures: number } }; forceContextLoss(): void } };
    };
  };
};

export const 展柜 = (页: Page) => 页.locator('vorbel-collection-cabinet');
export const 柜子 = (页: Page, 系列id: string) => 页.locator(`[data-series="${系列id}"]`);

/**
 * 问 is sent to the page as text, so it cannot use variables from the test around it.
 */
export const 问展柜 = <T>(页: Page, 问: (柜: 展柜内部) => T): Promise<T> => 展柜(页).evaluate(问 as never);

export async function 停稳了(页: Page): Promise<void> {
  await 页.waitForFunction((柜) => (柜 as unknown as 展柜内部).动效.已停稳, await 展柜(页).elementHandle());
}

/** 眼前的柜子里有这么多只，白绒豆不算。 */
export async function 等玩偶(页: Page, 几只: number): Promise<void> {
  await 页.waitForFunction(
    ({ 元素, 几只 }) => {
      const 柜 = 元素 as unknown as 展柜内部;
      const { 场景 } = 柜.三维;
      // The scene may still hold the former series while the page has moved on, so both ids must
      // match. Three figures plus the white one make four.
      return 场景?.取当前系列id() === 柜.当前系列id() && 场景.演员表.length === 几只 + 1;
    },
    { 元素: await 展柜(页).elementHandle(), 几只 },
  );
}

/** 剪影自己不接点击，是柜子按位置认出来的。 */
export async function 点剪影(页: Page, 柜: Locator): Promise<void> {
  const 框 = await 柜.locator('.剪影:visible').first().boundingBox();
  if (!框) throw new Error('没有剪影');
  await 页.mouse.click(框.x + 框.width / 2, 框.y + 框.height / 2);
}

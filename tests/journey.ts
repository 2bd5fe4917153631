import { join } from 'node:path';
import type { Browser, BrowserContext, Page } from 'playwright';
import { afterAll, afterEach, beforeAll, inject } from 'vitest';
import { 打开浏览器, 新的人, type 页面选项 } from './browser.ts';
import { type 构建种类, 站点 } from './site.ts';

/** 一个测试文件的站点和浏览器；每个测试之后，人都走了，替身也回到正常。 */
export function 准备旅程(种类: 构建种类 = 'web') {
  let 站: 站点;
  let 浏览器: Browser;
  beforeAll(async () => {
    [站, 浏览器] = await Promise.all([站点.打开(join(inject('构建目录'), 种类), 种类), 打开浏览器()]);
  });
  afterEach(async () => {
    await Promise.all(浏览器.contexts().map((人) => 人.close()));
    if (种类 !== 'local') await 站.复原();
  });
  afterAll(() => Promise.all([浏览器?.close(), 站?.关闭()]));
  return {
    get 站点(): 站点 {
      return 站;
    },
    新的人: (选项: 页面选项 = {}): Promise<BrowserContext> => 新的人(浏览器, { ...选项, 地址: 站.地址 }),
    /** 一个新的人打开一页。 */
    async 打开(路径 = '/', 选项: 页面选项 = {}): Promise<Page> {
      const 页面 = await (await this.新的人(选项)).newPage();
      await 页面.goto(路径);
      return 页面;
    },
  };
}

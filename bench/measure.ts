import type { Browser, Page } from 'playwright';
import type { 构建种类, 站点 } from '../tests/site.ts';

/** 没有上限的只是记下来看。 */
export type 读数 = { 名称: string; 数值: number; 单位: string; 上限?: number };

/** bench/pages/ 里每个文件的默认导出：在构建好的页面上量。 */
export type 页面测量 = (环境: { 浏览器: Browser; 站点: (种类?: 构建种类) => Promise<站点> }) => Promise<读数[]>;

export async function 放慢处理器(页面: Page, 倍数 = 4): Promise<void> {
  const 会话 = await 页面.context().newCDPSession(页面);
  await 会话.send('Emulation.setCPUThrottlingRate', { rate: 倍数 });
}

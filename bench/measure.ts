import type { Browser, Page } from 'playwright';
import type { 构建种类, 站点 } from '../tests/site.ts';

/** 没有上限的只是记下来看。 */
export type 读数 = { 名称: string; 数值: number; 单位: string; 上限?: number };

/** 时间写成标尺的倍数（见 yardstick.ts）；毫秒只是附在名称后面看。 */
export const 按标尺 = (名称: string, 毫秒: number, 标尺: number, 上限: number): 读数 => ({
  名称: `${名称} (${毫秒.toFixed(1)} ms)`,
  数值: 毫秒 / 标尺,
  单位: 'yardsticks',
  上限,
});

/**
 * bench/pages/ 里每个文件的默认导出：在构建好的页面上量。
 * 一条一条慢慢量的，量好一条就 yield 一条；yield 一句话是说接下来量什么。
 */
export type 页面测量 = (环境: {
  浏览器: Browser;
  站点: (种类?: 构建种类) => Promise<站点>;
  /** 命令里跟在筛选词后面的词。 */
  名字们: string[];
}) => Promise<读数[]> | AsyncGenerator<读数 | string>;

export async function 放慢处理器(页面: Page, 倍数 = 4): Promise<void> {
  const 会话 = await 页面.context().newCDPSession(页面);
  await 会话.send('Emulation.setCPUThrottlingRate', { rate: 倍数 });
}

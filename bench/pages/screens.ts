/*
 * Times the walk from a blank page to a listed state and divides it by the same walk to the plan
 * page, taking medians over the rounds.
 */
import { 找画面 } from '../../tests/screens/list.ts';
import { 布置状态, type 画面状态 } from '../../tests/screens/state.ts';
import type { 页面测量 } from '../measure.ts';
import { 中位数 } from '../run-in-page.ts';
import { 量用时 } from '../yardstick.ts';

const 对照 = 'plan/today';
const 上限 = 1.5;

/** 从空白页走到一个列出的状态，主线程用的时间是走到计划页的几倍；两边都含着启动。不点名就量每个区域的头一个。 */
const 测量: 页面测量 = async ({ 浏览器, 站点, 名字们, 多少 }) => {
  const 站 = await 站点();
  const 量 = async (状态: 画面状态) => {
    const { 页, 走到 } = await 布置状态(浏览器, 站, 状态);
    const { 全部 } = await 量用时(页, async () => {
      await 走到();
      // The second callback comes a frame after the first, so the state has had a frame to draw in
      // before timing ends.
      await 页.evaluate(() => new Promise((好) => requestAnimationFrame(() => requestAnimationFrame(好))));
    });
    await 页.context().close();
    return 全部;
  };
  const 计划 = (await 找画面(对照))[0]?.[1];
  if (!计划) throw new Error(`没有 ${对照}`);
  const 区域 = (名 = '') => 名.split('/')[0];
  // A name like 'plan/today' has the region 'plan'. Comparing with the neighbour before works only
  // if a region's states stand together.
  const 要量的 = (await 找画面(...名字们)).filter(
    ([名], 位置, 全部) => 名字们.length > 0 || (名 !== 对照 && 区域(名) !== 区域(全部[位置 - 1]?.[0])),
  );
  return 要量的.slice(0, 多少(要量的.length)).map(([名, 状态]) => ({
    什么: 名,
    async 量() {
      const 它的: number[] = [];
      const 计划的: number[] = [];
      // 轮流量：机器忙起来时两边一起慢。
      for (let 遍 = 0; 遍 < 多少(3); 遍 += 1) {
        它的.push(await 量(状态));
        计划的.push(await 量(计划));
      }
      const 毫秒 = 中位数(它的);
      return [{ 名称: `open ${名} (${毫秒.toFixed(0)} ms)`, 数值: 毫秒 / 中位数(计划的), 单位: 'plan pages', 上限 }];
    },
  }));
};

export default 测量;

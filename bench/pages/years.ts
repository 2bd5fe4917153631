/*
 * Compares how the app starts on each page of 各页 for an account in mid-plan and one with three
 * years of records. The accounts take turns, the lowest time and the lowest byte count of each are
 * kept, and three years is divided by one week. Every start opens its own page and closes the
 * context when done.
 */
import type { Browser } from 'playwright';
import { 新的人 } from '../../tests/browser.ts';
import { 关掉WebGL } from '../../tests/helpers.ts';
import { 跳过讲解 } from '../../tests/nest/room.ts';
import type { 站点 } from '../../tests/site.ts';
import type { 页面测量 } from '../measure.ts';

/** 从哪个地址启动，什么出现了算画好。 */
const 各页 = {
  home: ['/', '.home-day'],
  diet: ['/#diet', '.meal-card'],
  nest: ['/#memory', '.连续行'],
  profile: ['/#profile', '.profile-avatar'],
  plan: ['/#protocol', '[data-task-id]'],
} as const;

/** 三维的部分和用了多久无关，关掉它，剩下的才比得出来。 */
async function 启动(浏览器: Browser, 站: 站点, 令牌: string, [地址, 画好]: readonly [string, string]) {
  const 页 = await (await 新的人(浏览器, { 地址: 站.地址, 令牌, 少动: true })).newPage();
  await Promise.all([关掉WebGL(页), 跳过讲解(页)]);
  await 页.goto(地址, { waitUntil: 'commit' });
  const 毫秒 = await 页.evaluate(async (选择器) => {
    // The list is reset to the document at every frame, because shadow roots may have appeared
    // since the last one. The wait is the loop's update step, so the first search happens at once.
    for (const 根们: ParentNode[] = []; ; await new Promise(requestAnimationFrame)) {
      根们.splice(0, 根们.length, document);
      for (const 根 of 根们) {
        if (根.querySelector(选择器)) return performance.now();
        for (const { shadowRoot } of 根.querySelectorAll('*')) if (shadowRoot) 根们.push(shadowRoot);
      }
    }
  }, 画好);
  // Requests may still be running when the page counts as drawn; the bytes are added up only after
  // the network is quiet.
  await 页.waitForLoadState('networkidle');
  const 字节 = await 页.evaluate(() =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
      .filter(
        ({ name, initiatorType }) => name.includes('/api/') && !name.includes('/file/') && initiatorType === 'fetch',
      )
      .reduce((总和, { decodedBodySize }) => 总和 + decodedBodySize, 0),
  );
  await 页.context().close();
  return { 毫秒, 字节 };
}

/** 用了三年的人，不该比用了一周的人等得久。 */
const 测量: 页面测量 = async ({ 浏览器, 站点, 多少 }) => {
  const 站 = await 站点();
  const 两个人 = [(await 站.账号('mid-plan')).token, (await 站.账号('three-years')).token];
  return Object.entries(各页).map(([名, 页]) => ({
    什么: 名,
    // Nothing starts until this is called, so pages that aren't asked for cost nothing.
    async 量() {
      const 最少 = 两个人.map(() => ({ 毫秒: Infinity, 字节: Infinity }));
      // If 多少(5) gives 5, there are ten starts: even rounds for one week, odd ones for three
      // years.
      for (let 回 = 0; 回 < 多少(5) * 2; 回 += 1) {
        const [这次, 他的] = [await 启动(浏览器, 站, 两个人[回 % 2] ?? '', 页), 最少[回 % 2] ?? { 毫秒: 0, 字节: 0 }];
        Object.assign(他的, { 毫秒: Math.min(他的.毫秒, 这次.毫秒), 字节: Math.min(他的.字节, 这次.字节) });
      }
      const [一周, 三年] = 最少 as [(typeof 最少)[0], (typeof 最少)[0]];
      // Only home has a limit on bytes. Spreading false adds no key, so the other pages just
      // report the figure.
      return [
        {
          名称: `three years / one week: start to ${名} (${一周.毫秒.toFixed(0)} ms)`,
          数值: 三年.毫秒 / 一周.毫秒,
          单位: 'times',
          上限: 1.2,
        },
        {
          名称: `three years / one week: bytes read by ${名} (${(一周.字节 / 1024).toFixed(0)} KB)`,
          数值: 三年.字节 / 一周.字节,
          单位: 'times',
          ...(名 === 'home' && { 上限: 1.2 }),
        },
      ];
    },
  }));
};

export default 测量;

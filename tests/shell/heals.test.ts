/*
 * Breaks one interface at a time under a page and expects the page to recover by itself. Each
 * generated test first takes the healthy page's text and its list of interfaces, then hands both
 * to one run per interface and fault, which returns the complaints found.
 */
import { expect, test } from 'vitest';
import { 下午 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 平常的样子, 熬过故障 } from '../screens/heals.ts';

/**
 * 每一页、它问的每个接口：坏八秒，再好起来。页面不该刷屏似地问，也不用人重开。
 * 平时只走这几样；`HEALS=home,diet` 把这几页的每个接口都走一遍，`HEALS=all` 是全部。
 */
const 页们 = {
  home: '#home',
  diet: '#diet',
  nest: '#memory',
  profile: '#profile',
  plan: '#protocol',
  chat: '#chat',
  memories: '#memory-book',
  shelf: '#gear',
  cabinet: '#cabinet',
  wardrobe: '#wardrobe',
  journey: '#journey',
};
const 平时: Partial<Record<keyof typeof 页们, string[]>> = { home: ['database'] };

const 要走的 = process.env.HEALS?.split(',');
const 旅程 = 准备旅程();

for (const [名, 散列] of Object.entries(页们)) {
  const 只走 = 要走的 ? undefined : 平时[名 as keyof typeof 页们];
  // Without HEALS only pages in the everyday table get a test, here home with database. HEALS=diet
  // skips home and runs diet with its full interface list.
  if (要走的 ? !要走的.includes('all') && !要走的.includes(名) : !只走) continue;
  test(`${名}：一个接口坏了又好，页面自己跟上`, { timeout: 3_600_000 }, async () => {
    await 旅程.站点.控制('clock', { at: 下午 });
    const { token } = await 旅程.站点.账号('mid-plan');
    const 一页 = { 地址: `/${散列}`, 令牌: token };
    const { 字, 接口们 } = await 平常的样子(旅程.浏览器, 旅程.站点, 一页);
    expect(字.length).toBeGreaterThan(3);
    for (const 接口 of 只走 ?? 接口们) {
      for (const 故障 of ['silent', 'refuse', 'fail'] as const) {
        // 账号说不，就是请人重新登录。
        if (接口 === 'me' && 故障 === 'fail') continue;
        const 毛病们 = await 熬过故障(旅程.浏览器, 旅程.站点, 一页, 字, 接口, 故障);
        if (要走的) console.log(`${毛病们.length > 0 ? '✗' : '✓'} ${名} ${接口} ${故障} ${毛病们.join('；')}`);
        // Soft, so a failing pair is recorded while the remaining interfaces and faults still run.
        expect.soft(毛病们, `${接口} ${故障}`).toEqual([]);
      }
    }
  });
}

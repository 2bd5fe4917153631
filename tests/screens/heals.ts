/*
 * Tells whether a page recovers by itself after one endpoint has failed for a while. Two good
 * visits first give the texts to expect and the endpoints used. The fault run then breaks one
 * endpoint, repairs it after eight seconds and returns one line per problem, so an empty list
 * means recovery.
 */
import { setTimeout as 等 } from 'node:timers/promises';
import type { Browser, Page } from 'playwright';
import type { 故障名 } from '../../dev/remote/control/faults.ts';
import { 新的人, type 页面选项 } from '../browser.ts';
import { 下午 } from '../helpers.ts';
import type { 站点 } from '../site.ts';

const 故障多久 = 8000;
/** 悬着的只再问一次：两次都没有回答，到了时限再读。只为停住跟不上的：忙着的机器慢上几倍，不算错。 */
const 好了以后 = 90_000;
/** 八秒里同一个问题最多问几次：打开、隔五秒再试、恢复后重读，断了的各再问一次。 */
const 最多几次 = 10;
const 前缀 = '/api/project/vorbel/';

/** 屏幕上看得见的每一段字。 */
const 读字 = (页: Page): Promise<string[]> =>
  页.locator('*').evaluateAll((元素们) =>
    元素们
      .filter((元素) => 元素.checkVisibility({ visibilityProperty: true }) && !/^(style|script)$/i.test(元素.tagName))
      .flatMap((元素) => [...元素.childNodes, ...(元素.shadowRoot?.childNodes ?? [])])
      .map((子) => (子 instanceof Text ? 子.data.trim() : ''))
      .filter(Boolean),
  );

/** 打开好了：连着几次看，字都没再变。 */
async function 等字停下(页: Page): Promise<string[]> {
  let 字: string[] = [];
  for (let 没变 = 0; 没变 < 5; ) {
    await 等(1000);
    const 现在 = await 读字(页);
    // Any change starts the count again, and a page without text never counts, so five equal
    // readings in a row are needed.
    没变 = 现在.length > 0 && 现在.join() === 字.join() ? 没变 + 1 : 0;
    字 = 现在;
  }
  return 字;
}

type 一页 = { 地址: string; 令牌: string; 选项?: 页面选项 };

async function 打开(浏览器: Browser, 站: 站点, { 地址, 令牌, 选项 }: 一页) {
  const 人 = await 新的人(浏览器, { 地址: 站.地址, 令牌, 少动: true, ...选项 });
  // 夜里三餐都记了，网一恢复，饮食那一项就自己打上勾：字再也不是平常的。
  await 人.clock.setSystemTime(下午);
  const 页 = await 人.newPage();
  const 问过 = new Map<string, number>();
  页.on('request', (请求) => {
    const 路径 = new URL(请求.url()).pathname;
    if (!路径.startsWith(前缀)) return;
    // The start of the body is part of the key, so different queries to one endpoint are counted
    // apart.
    const 问题 = `${路径.slice(前缀.length)} ${(请求.postData() ?? '').slice(0, 200)}`;
    问过.set(问题, (问过.get(问题) ?? 0) + 1);
  });
  await 页.goto(地址);
  return { 页, 问过 };
}

/** 好的一天里，这一页总会说的话，和它问的接口。 */
export async function 平常的样子(浏览器: Browser, 站: 站点, 一页: 一页): Promise<{ 字: string[]; 接口们: string[] }> {
  const 两回: string[][] = [];
  const 接口们 = new Set<string>();
  for (let 回 = 0; 回 < 2; 回 += 1) {
    const { 页, 问过 } = await 打开(浏览器, 站, 一页);
    两回.push(await 等字停下(页));
    for (const 问题 of 问过.keys()) 接口们.add(问题.split(' ')[0] ?? '');
    await 页.context().close();
  }
  const [头一回 = [], 第二回 = []] = 两回;
  // Text seen on only one visit is dropped; it could be missing later without anything being
  // wrong.
  return { 字: [...new Set(头一回)].filter((字) => 第二回.includes(字)), 接口们: [...接口们].sort() };
}

/** 一个接口坏着的时候打开这一页，过一会儿它好了。答有什么不对，一条一行。 */
export async function 熬过故障(
  浏览器: Browser,
  站: 站点,
  一页: 一页,
  平常: string[],
  接口: string,
  故障: 故障名,
): Promise<string[]> {
  await 站.控制('rules', { path: 接口, fault: 故障, text: '出错了' });
  const { 页, 问过 } = await 打开(浏览器, 站, 一页);
  await 等(故障多久);
  // Counted while the fault is still in place: ten requests pass, eleven are reported.
  const 毛病们 = [...问过].filter(([, 次数]) => 次数 > 最多几次).map(([路径, 次数]) => `${路径} 八秒里问了 ${次数} 次`);
  await 站.控制('rules', {}, 'DELETE');
  let 还缺: string[] = 平常;
  const 截止 = Date.now() + 好了以后;
  while (还缺.length > 0 && Date.now() < 截止) {
    await 等(500);
    const 现在 = new Set(await 读字(页));
    // Worked out afresh from the full list, so all the expected texts must be visible in the same
    // reading.
    还缺 = 平常.filter((字) => !现在.has(字));
  }
  if (还缺.length > 0) 毛病们.push(`好了 ${好了以后 / 1000} 秒还没有：${还缺.slice(0, 6).join('、')}`);
  await 页.context().close();
  return 毛病们;
}

/*
 * Walks the chosen screens through the chosen bad days and prints a table of how each walk went.
 * The pages are built once and one browser is shared, while each walk opens its own site. The good
 * day goes first, since its request counts are the measure for the others.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { 打开浏览器 } from '../tests/browser.ts';
import { 日子们, type 日子名 } from '../tests/days/days.ts';
import { type 主要画面, 画面们, type 画面名 } from '../tests/days/deeds.ts';
import { 走一遍, type 走过 } from '../tests/days/walk.ts';
import { 构建页面, 站点 } from '../tests/site.ts';

/**
 * 主要的画面在网络和服务的每一种坏日子里：来不来，做的事是不是只做一次，走不走得掉。
 * npm run days -- diet chat --day '10 s late'    不给名字就是全部，约十分钟
 */
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { day: { type: 'string', multiple: true } },
});
const 要的画面 = (positionals.length > 0 ? positionals : Object.keys(画面们)) as 画面名[];
const 要的日子 = (values.day ?? Object.keys(日子们)) as 日子名[];

const 目录 = mkdtempSync(join(tmpdir(), 'mirvo-days-'));
const 页面们 = await 构建页面('web', join(目录, 'web'));
const 浏览器 = await 打开浏览器();
const 行们: Record<string, unknown>[] = [];
const 写秒 = (秒: number | null) => (秒 === null ? '–' : `${秒} s`);

/** 故障管着整个站点，所以一种日子一个；几种日子一起走。 */
async function 过一天(日子: 日子名): Promise<走过[]> {
  const 走过的: 走过[] = [];
  for (const 画面 of 要的画面) {
    // A screen with 盖着的 is walked twice, the second time leaving at once.
    const 几趟 = (画面们[画面] as 主要画面).盖着的 ? [false, true] : [false];
    for (const 就走 of 几趟) {
      const 站 = await 站点.打开(页面们);
      try {
        // Within one day the walks follow each other, and the site is closed even if one throws.
        走过的.push(await 走一遍(浏览器, 站, { 画面, 日子, 就走 }));
      } finally {
        await 站.关闭();
      }
      const 这趟 = 走过的.at(-1);
      console.log(`${日子} · ${画面}${就走 ? ' (left at once)' : ''}: ${JSON.stringify(这趟)}`);
    }
  }
  return 走过的;
}

try {
  // The key also says whether the screen was left, so each walk is measured against its own kind:
  // 12 requests against 8 on the good day show as 12 (1.5 ×).
  const 平时 = new Map(
    (await 过一天('a good day')).map((一趟) => [`${一趟.画面} ${一趟.离开秒 !== null}`, 一趟.请求数]),
  );
  // The good day is not walked again; asked for alone, it leaves the table empty.
  const 其余 = 要的日子.filter((日子) => 日子 !== 'a good day');
  const 各天 = await Promise.all(其余.map(过一天));
  for (const 一趟 of 各天.flat()) {
    const 原来 = 平时.get(`${一趟.画面} ${一趟.离开秒 !== null}`) ?? 0;
    行们.push({
      day: 一趟.日子,
      screen: 一趟.画面,
      came: 写秒(一趟.来了秒),
      done: 写秒(一趟.做成秒),
      left: 写秒(一趟.离开秒),
      stored: 一趟.多了 ?? '–',
      requests: `${一趟.请求数} (${(一趟.请求数 / 原来).toFixed(1)} ×)`,
      'said wrongly': 一趟.假话.join(', '),
    });
  }
  console.table(行们);
} finally {
  await 浏览器.close();
  rmSync(目录, { recursive: true, force: true });
}

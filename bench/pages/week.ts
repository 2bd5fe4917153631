/*
 * Measures the celebration after a day's last task, and the opening of past plans. 庆祝 taps four
 * evening tasks until the cheer cards appear, then slows the processor and counts work and late
 * frames. 打开往期 runs for three months and three years of records in turn, and the fastest of each
 * are compared. The service's clock is set before either of them runs.
 */
import type { Browser, Locator, Page } from 'playwright';
import { 新的人 } from '../../tests/browser.ts';
import { 下午, 按钮 } from '../../tests/helpers.ts';
import type { 站点 } from '../../tests/site.ts';
import { 任务, 做完, 没吃晚餐 } from '../../tests/week/steps.ts';
import { 按标尺, 放慢处理器, type 页面测量 } from '../measure.ts';
import { 中位数 } from '../run-in-page.ts';
import { 量标尺, 量用时 } from '../yardstick.ts';

/** 页面用的处理器，加上等服务回答的时间。 */
async function 打开往期(浏览器: Browser, 站: 站点, 令牌: string): Promise<number> {
  const 页 = await (await 新的人(浏览器, { 地址: 站.地址, 令牌, 少动: true })).newPage();
  await 页.goto('/#profile', { waitUntil: 'networkidle' });
  const 入口 = await 按钮(页, '我的皮肤说明书').elementHandle();
  let 服务毫秒 = 0;
  const { 全部 } = await 量用时(页, async () => {
    const 读完 = 页.waitForResponse((回答) => 回答.request().postData()?.includes('user_weekly_reports') ?? false);
    await 入口?.evaluate((行: HTMLElement) => 行.click());
    const { requestStart, responseStart } = (await 读完).request().timing();
    // The wait from sending the request to the first byte is not main-thread time, so it is added
    // to the traced work by hand.
    服务毫秒 = responseStart - requestStart;
    await 页.waitForTimeout(300);
  });
  await 页.locator('.history-rate').first().waitFor();
  await 页.context().close();
  return 全部 + 服务毫秒;
}

async function 点一下(页: Page, 任务id: string): Promise<number> {
  await 任务(页, 任务id).scrollIntoViewIfNeeded();
  const { 点击那一帧 } = await 量用时(页, () =>
    任务(页, 任务id).evaluate(async (元素: HTMLElement) => {
      // Starts the click at a fresh frame; the wait after it keeps the trace open until the next
      // frame comes.
      await new Promise(requestAnimationFrame);
      元素.click();
      await new Promise(requestAnimationFrame);
    }),
  );
  return 点击那一帧;
}

/** 300 帧里迟到的。“继续”在页面里按：从外面找按钮，花的也是页面的处理器。 */
const 数丢帧 = (层: Locator, 换屏: boolean): Promise<number> =>
  层.evaluate(async (元素, 换屏) => {
    let [丢的, 上一帧] = [0, await new Promise(requestAnimationFrame)];
    for (let 帧 = 1; 帧 <= 300; 帧 += 1) {
      const 现在 = await new Promise(requestAnimationFrame);
      // At 60 frames a second a frame takes about 16.7 ms. A gap above 25 ms counts as one lost
      // frame, however long it is.
      if (现在 - 上一帧 > 25) 丢的 += 1;
      上一帧 = 现在;
      // Two presses spread the 300 frames over three screens.
      if (换屏 && (帧 === 100 || 帧 === 200))
        元素.querySelector<HTMLElement>('.cheer-screen:not([aria-hidden]) .kit-primary')?.click();
    }
    // A missing button is passed over silently by ?. above, so the end is checked here. The second
    // count, which presses nothing, relies on the first having left this screen open.
    if (!元素.querySelector('.cheer-screen:not([aria-hidden]) .cheer-steps')) throw new Error('没有走到盒子那一屏');
    return 丢的;
  }, 换屏);

async function 庆祝(浏览器: Browser, 站: 站点) {
  const { token } = await 站.账号('three-months');
  await 没吃晚餐(站, token);
  await 做完(站, token, 3, '-pm-');
  const 页 = await (await 新的人(浏览器, { 地址: 站.地址, 令牌: token, 手机: {} })).newPage();
  await 页.goto('/#protocol', { waitUntil: 'networkidle' });
  const 点击们: number[] = [];
  for (const 名 of ['cleanse', 'rest', 'serum', 'cream']) {
    // Waits until the marks of the previous tap are gone, so their work doesn't fall into the next
    // trace.
    await 页.locator('.kit-pop, .saving').first().waitFor({ state: 'detached' });
    点击们.push(await 点一下(页, `d4-pm-${名}`));
  }
  await 页.locator('.cheer-cards').waitFor();
  // The taps above run at full speed and are set against the plain yardstick; what follows is
  // slowed, hence 4 * 标尺 in its rows.
  await 放慢处理器(页);
  const 层 = 页.locator('.cheer-layer');
  let 丢帧 = 0;
  const { 全部, 最久的任务 } = await 量用时(页, async () => {
    丢帧 = await 数丢帧(层, true);
  });
  // With the animations cancelled, the next count shows what is lost while the layer stands still.
  await 层.evaluate((元素) => {
    for (const 动画 of 元素.getAnimations({ subtree: true })) 动画.cancel();
  });
  const 不动时丢帧 = await 数丢帧(层, false);
  await 页.context().close();
  return { 点击那一帧: 点击们.at(-1) ?? 0, 全部, 最久的任务, 丢帧, 不动时丢帧 };
}

const 测量: 页面测量 = async ({ 浏览器, 站点, 多少 }) => {
  const 站 = await 站点();
  const 标尺 = await 量标尺(浏览器, 多少);
  await 站.控制('clock', { at: 下午 });
  const 几回: Awaited<ReturnType<typeof 庆祝>>[] = [];
  for (let 回 = 0; 回 < 多少(3); 回 += 1) 几回.push(await 庆祝(浏览器, 站));
  // The median is taken for each figure by itself, so two rows may come from different rounds.
  const 取 = (项: keyof (typeof 几回)[0]) => 中位数(几回.map((一回) => 一回[项]));
  const [三个月, 三年] = [await 站.账号('three-months'), await 站.账号('three-years')];
  const [短的, 长的]: [number[], number[]] = [[], []];
  for (let 回 = 0; 回 < 多少(8); 回 += 1) {
    短的.push(await 打开往期(浏览器, 站, 三个月.token));
    长的.push(await 打开往期(浏览器, 站, 三年.token));
  }
  return [
    按标尺('celebration: from last tap to tick', 取('点击那一帧'), 标尺, 0.3),
    // 丢不丢帧要看机器，页面在这些帧里做了多少事不看。
    按标尺('celebration (4× slower): longest task', 取('最久的任务'), 4 * 标尺, 0.5),
    按标尺('celebration (4× slower): work in 300 frames', 取('全部'), 4 * 标尺, 35),
    { 名称: 'celebration (4× slower): frames lost of 300', 数值: 取('丢帧'), 单位: 'frames' },
    { 名称: 'celebration: lost by the machine itself, nothing moving', 数值: 取('不动时丢帧'), 单位: 'frames' },
    {
      名称: 'past plans: three years / three months',
      数值: Math.min(...长的) / Math.min(...短的),
      单位: 'times',
      上限: 1.2,
    },
  ];
};

export default 测量;

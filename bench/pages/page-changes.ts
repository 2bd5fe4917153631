/*
 * Walks a fixed route of page changes and reads two figures for each from the browser's trace:
 * frames lost after the click and the longest main-thread task. The route ends where it began, so
 * it can be walked again. The first walk is at full speed, and the processor is slowed before the
 * second. Results are kept by place in the route, because one button name comes up at several
 * steps.
 */
import type { Page } from 'playwright';
import { 新的人 } from '../../tests/browser.ts';
import { 按标尺, 放慢处理器, type 读数, type 页面测量 } from '../measure.ts';
import { 中位数 } from '../run-in-page.ts';
import { 跟踪, 量标尺 } from '../yardstick.ts';

/** 最短的换页动画有这么多帧。 */
const 看几帧 = 13;
/** 每一行是一次换页：按什么，名称。最后回到开头，好再来一遍。 */
const 路线: [按钮: string, 名称: string][] = [
  ['步骤、详情和弹层', 'flow page in'],
  ['看详情', 'detail in'],
  ['改名字', 'sheet up'],
  ['取消', 'sheet down'],
  ['返回', 'detail out'],
  ['返回', 'flow page out'],
  ['第 1 行', 'plan page in'],
  ['返回', 'plan page out'],
  ['我的', 'change of tab'],
  ['饮食', 'back to the long list'],
];

type 跟踪事件 = {
  name: string;
  ts: number;
  tid: number;
  tdur?: number;
  args?: { name?: string; data?: { type?: string }; frame_reporter?: { state: string; frame_sequence: number } };
};
type 一次 = { 掉帧: number; 最长任务: number };

/**
 * 换页的动画在合成线程上走，页面里的 requestAnimationFrame 看不到它；
 * 所以从浏览器的跟踪记录里数：动起来之后每秒比 60 帧少几帧；动起来之前，主线程最久一次占了多少处理器时间。
 */
async function 数掉帧(页: Page, 按钮: string): Promise<一次> {
  // For '返回' the pattern also takes '返回上一页' and '返回首页'. If several match, the last in the page is
  // used.
  const 目标 = await 页
    .getByRole('button', { name: new RegExp(`^${按钮}(上一页|首页)?$`) })
    .last()
    .elementHandle();
  const traceEvents = await 跟踪<跟踪事件>(页, ['disabled-by-default-devtools.timeline.frame'], async () => {
    await 目标?.evaluate((元素: HTMLElement) => 元素.click());
    await 页.waitForTimeout(600);
  });
  const 点击 = traceEvents.find(({ name, args }) => name === 'EventDispatch' && args?.data?.type === 'click');
  const 出了的 = traceEvents.flatMap(({ ts, args: { frame_reporter: 帧 } = {} }) =>
    帧?.state.startsWith('STATE_PRESENTED') && ts > (点击?.ts ?? 0) ? 帧.frame_sequence : [],
  );
  // 第一帧是点击那个任务画的，动画从下一帧才开始。
  const [, 起点 = 0] = [...new Set(出了的)].sort((甲, 乙) => 甲 - 乙);
  // Counts different frames in a window of 13. With one missing the loss is 60 × (1 − 12/13) = 4.6
  // a second, under the limit of 5; with two it is 9.2.
  const 出了 = new Set(出了的.filter((帧) => 帧 >= 起点 && 帧 < 起点 + 看几帧)).size;
  const 主线程们 = traceEvents.filter(({ args }) => args?.name === 'CrRendererMain').map(({ tid }) => tid);
  const 任务们 = traceEvents.filter(({ name, tid }) => name === 'RunTask' && 主线程们.includes(tid));
  return { 掉帧: 60 * (1 - 出了 / 看几帧), 最长任务: Math.max(...任务们.map(({ tdur = 0 }) => tdur / 1000)) };
}

const 测量: 页面测量 = async ({ 浏览器, 站点, 多少 }) => {
  const 站 = await 站点('probe');
  // The yardstick is taken at full speed, before the processor is slowed, hence the factor 4.
  const 慢四倍的标尺 = 4 * (await 量标尺(浏览器, 多少));
  const { token } = await 站.账号('mid-plan');
  const 页 = await (await 新的人(浏览器, { 地址: 站.地址, 令牌: token })).newPage();
  await 页.goto('/?trial#diet');
  await 页.getByRole('heading', { name: '长列表' }).waitFor();
  const 结果们 = 路线.map((): 一次[] => []);
  for (let 遍 = 0; 遍 < 多少(4); 遍 += 1) {
    for (const [位置, [按钮]] of 路线.entries()) 结果们[位置]?.push(await 数掉帧(页, 按钮));
    if (遍 === 0) await 放慢处理器(页);
  }
  // 第一遍在下载代码，不算。
  return 路线.flatMap(([, 名称], 位置): 读数[] => {
    // With four walks, the last three are kept.
    const 取 = (项: keyof 一次) => 中位数(结果们[位置]?.slice(-3).map((结果) => 结果[项]) ?? []);
    return [
      { 名称: `${名称} (4× slower): frames lost`, 数值: 取('掉帧'), 单位: 'a second', 上限: 5 },
      按标尺(`${名称} (4× slower): longest task`, 取('最长任务'), 慢四倍的标尺, 3),
    ];
  });
};

export default 测量;

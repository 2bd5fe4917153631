/*
 * Turns a browser trace into processor time on the page's main thread, and provides a fixed task
 * as the unit for other measurements. 跟踪 records while a function runs, 量用时 picks out the
 * main-thread events and adds them up through 合计, and 量标尺 applies this to its own page of cards.
 */
import type { Browser, Page } from 'playwright';
import type { 测量环境 } from './measure.ts';
import { 中位数 } from './run-in-page.ts';

type 跟踪事件 = {
  name: string;
  pid: number;
  tid: number;
  tts?: number;
  tdur?: number;
  args?: { name?: string; data?: { type?: string } };
};

/** 都是页面主线程真正用掉的处理器毫秒：机器再忙，排队的时间也不在里面。 */
export type 用时 = { 全部: number; 脚本: number; 点击那一帧: number; 最久的任务: number };

const 脚本事件 = new Set(['FunctionCall', 'RunMicrotasks', 'EvaluateScript', 'v8.evaluateModule', 'EventDispatch']);

/** 套在别的事件里的不再算一遍。 */
function 合计(事件们: 跟踪事件[]): number {
  const 算到 = new Map<number, number>();
  let 微秒 = 0;
  for (const { pid, tts = 0, tdur = 0 } of 事件们.toSorted((甲, 乙) => (甲.tts ?? 0) - (乙.tts ?? 0))) {
    // Counts only what lies beyond the time already covered in that process. An event from 0 to
    // 10,000 µs followed by one from 4,000 to 12,000 adds 10,000 + 2,000, or 12 ms; one nested
    // wholly inside adds nothing.
    const 起点 = Math.max(tts, 算到.get(pid) ?? 0);
    微秒 += Math.max(0, tts + tdur - 起点);
    算到.set(pid, Math.max(起点, tts + tdur));
  }
  return 微秒 / 1000;
}

/** 跟踪的是整个浏览器：量的时候别让其他页面开着。 */
export async function 跟踪<事件>(页: Page, categories: string[], 做: () => Promise<unknown>): Promise<事件[]> {
  const 浏览器 = 页.context().browser();
  await 浏览器?.startTracing(页, {
    categories: ['devtools.timeline', 'disabled-by-default-devtools.timeline', ...categories],
  });
  let 记录: Buffer | undefined;
  // Tracing must stop even when 做 throws, or the next measurement couldn't start its own.
  try {
    await 做();
  } finally {
    记录 = await 浏览器?.stopTracing();
  }
  return JSON.parse(String(记录)).traceEvents;
}

export async function 量用时(页: Page, 做: () => Promise<unknown>): Promise<用时> {
  const traceEvents = await 跟踪<跟踪事件>(页, ['v8.execute', 'v8'], 做);
  // Metadata events name the threads. There may be several renderer processes, so main threads are
  // matched by pid and tid together.
  const 主线程们 = traceEvents.filter(({ args }) => args?.name === 'CrRendererMain');
  const 事件们 = traceEvents.filter(({ pid, tid }) => 主线程们.some((线程) => 线程.pid === pid && 线程.tid === tid));
  const 任务们 = 事件们.filter(({ name }) => name === 'RunTask');
  const 点击 = 事件们.find(({ name, args }) => name === 'EventDispatch' && args?.data?.type === 'click');
  // The click's frame is the task whose thread time contains this moment: a click at 5,000 µs
  // falls into a task that starts at 4,000 and lasts 3,000, giving 3 ms. Without a click the
  // result is NaN.
  const 点击时 = 点击?.tts ?? Number.NaN;
  return {
    全部: 合计(任务们),
    脚本: 合计(事件们.filter(({ name }) => 脚本事件.has(name))),
    最久的任务: 任务们.reduce((最久, { tdur = 0 }) => Math.max(最久, tdur / 1000), 0),
    点击那一帧: 点击
      ? 合计(任务们.filter(({ pid, tts = 0, tdur = 0 }) => pid === 点击.pid && tts <= 点击时 && 点击时 <= tts + tdur))
      : Number.NaN,
  };
}

/** 三百张手写的卡片，建好、排好、画好。不用我们的任何代码；改了它，所有的上限就都变了。 */
const 标尺页面 = `<style>
  li { display: flex; gap: 12px; margin: 8px; padding: 12px; border-radius: 16px; background: #eee; font: 15px sans-serif }
  b { flex: 1 }
</style><ul></ul><script>
  document.onclick = () => document.querySelector('ul').replaceChildren(...Array.from({ length: 300 }, (_, i) => {
    const card = document.createElement('li');
    for (const tag of ['button', 'b', 'span']) card.appendChild(document.createElement(tag)).textContent = tag + i;
    return card;
  }));
</script>`;

/** 这台机器此刻做这件固定的事要多少毫秒。时间的上限都写成它的倍数，换一台机器也成立。 */
export async function 量标尺(浏览器: Browser, 多少: 测量环境['多少']): Promise<number> {
  const 页 = await 浏览器.newPage({ viewport: { width: 390, height: 844 } });
  await 页.setContent(标尺页面);
  const 做一遍 = () =>
    页.evaluate(async () => {
      await new Promise(requestAnimationFrame);
      document.body.click();
      await new Promise(requestAnimationFrame);
    });
  const 毫秒们: number[] = [];
  // If 多少(12) gives 12, the slice below drops the first three runs.
  for (let 遍 = 0; 遍 < 多少(12); 遍 += 1) 毫秒们.push((await 量用时(页, 做一遍)).点击那一帧);
  await 页.close();
  // 头几遍在找字体、编译。
  return 中位数(毫秒们.slice(-9));
}

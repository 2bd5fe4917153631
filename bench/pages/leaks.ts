/*
 * Looks for two kinds of waste in the running app. For the pages in the table, it opens and closes
 * one again and again and compares a debugger census plus the page's own ledger before and after.
 * For home and nest, it counts the animation frames still asked for once another page covers them.
 * The ledger goes in by init script, ahead of the app's code, or earlier calls would go
 * unrecorded. Both checks are returned as closures, so a page is opened only when its check is
 * run.
 */
import type { Page } from 'playwright';
import { 新的人 } from '../../tests/browser.ts';
import { 同意AI } from '../../tests/chat/steps.ts';
import { 跳过讲解 } from '../../tests/nest/room.ts';
import { 清点 } from '../census.ts';
import type { 测量环境, 页面测量 } from '../measure.ts';

/** 从哪一页、怎样打开（地址，或者要点的东西），打开以后等什么。都用返回键关。 */
const 各页: Record<string, [从: string, 开: string, 等到: string]> = {
  plan: ['#profile', '#protocol', '[data-task-id]'],
  chat: ['#profile', '#chat', '.chat-composer'],
  shelf: ['#profile', '#gear', '.gear-card'],
  memory: ['#profile', '#memory-book', '.memory-planet'],
  'skin-test': ['#profile', '#skin-test', '.skin-entry'],
  journey: ['#profile', '#journey', 'vorbel-journey textarea'],
  tour: ['#profile', '#guide', '.tour-scene'],
  wardrobe: ['#profile', '#wardrobe', 'canvas'],
  cabinet: ['#profile', '#cabinet', 'canvas'],
  camera: ['#diet', '[data-focus="snack"] .meal-camera', '[data-preview-ready]'],
  notices: ['#home', '[data-notice-bell]', '.notice-item'],
  unbox: ['#home', '.home-box-hit', 'vorbel-collection-unbox canvas'],
};

type 账 = { 计时器: Set<number>; 轨道: MediaStreamTrack[]; 上下文: WeakRef<WebGL2RenderingContext>[]; 帧: number };
declare const 账本: 账;

/** 浏览器不肯数的几样，自己记账。 */
function 记账(): void {
  // This function is pasted into the init script as source text, so it can use nothing from module
  // scope, not even the 账本 declared there.
  const 账本: 账 = { 计时器: new Set(), 轨道: [], 上下文: [], 帧: 0 };
  // Calls the original with the caller's own this and arguments and hands back its result
  // untouched; 记 sees just the result and the first argument.
  const 盯着 = (对象: object, 名: string, 记: (结果: never, 参数: never) => unknown) => {
    const 原来的 = Reflect.get(对象, 名);
    Reflect.set(对象, 名, function (this: unknown, ...参数们: never[]) {
      const 结果 = Reflect.apply(原来的, this, 参数们);
      记(结果 as never, 参数们[0] as never);
      return 结果;
    });
  };
  盯着(window, 'setInterval', (号: number) => 账本.计时器.add(号));
  盯着(window, 'clearInterval', (_, 号: number) => 账本.计时器.delete(号));
  盯着(window, 'requestAnimationFrame', () => (账本.帧 += 1));
  盯着(navigator.mediaDevices, 'getUserMedia', async (流: Promise<MediaStream>) =>
    账本.轨道.push(...(await 流).getTracks()),
  );
  盯着(HTMLCanvasElement.prototype, 'getContext', (上下文: WebGL2RenderingContext | null, 种类: string) => {
    // The weak reference keeps the ledger itself from holding a context alive. The prefix takes in
    // both webgl and webgl2.
    if (上下文 && 种类.startsWith('webgl')) 账本.上下文.push(new WeakRef(上下文));
  });
  Object.assign(window, { 账本 });
}

/**
 * Adds up intervals not cleared, tracks still live, and contexts neither collected nor lost. The
 * set is there because getContext returns the same object when a canvas is asked again.
 */
const 还占着的 = (页: Page) =>
  页.evaluate(
    () =>
      账本.计时器.size +
      账本.轨道.filter(({ readyState }) => readyState === 'live').length +
      new Set(账本.上下文.map((引用) => 引用.deref()).filter((上下文) => 上下文 && !上下文.isContextLost())).size,
  );

async function 一秒要几帧(页: Page, 多少: 测量环境['多少']): Promise<number> {
  await 页.waitForTimeout(多少(2000));
  const 起初 = await 页.evaluate(() => 账本.帧);
  await 页.waitForTimeout(多少(1000));
  return (await 页.evaluate(() => 账本.帧)) - 起初;
}

/** 从外面找过的元素会被调试器拉着不放，所以都在页面里做。 */
const 开关一次 = (页: Page, 开: string, 等到: string) =>
  页.evaluate(
    async ([开, 等到]) => {
      const 找 = (选择器: string) => {
        const 根们: ParentNode[] = [document];
        const [宿主, 里面] = 选择器.startsWith('vorbel-') ? 选择器.split(' ') : ['', 选择器];
        // The list grows while it is walked, so open shadow roots found on the way are searched
        // too, however deep. For 'vorbel-journey textarea', a textarea counts only directly inside
        // the shadow root of a vorbel-journey.
        for (const 根 of 根们) {
          const 元素 = 根.querySelector<HTMLElement>(里面 ?? '');
          if (元素 && (!宿主 || (根 as ShadowRoot).host?.localName === 宿主)) return 元素;
          for (const { shadowRoot } of 根.querySelectorAll('*')) if (shadowRoot) 根们.push(shadowRoot);
        }
        return null;
      };
      const 歇 = (毫秒: number) => new Promise((好) => setTimeout(好, 毫秒));
      const 直到 = async (成了: () => unknown) => {
        // Gives up after about 1200 waits of 50 ms, roughly one minute.
        for (let 次 = 0; !成了(); 次 += 1, await 歇(50)) if (次 > 1200) throw new Error(`${开} 没有等到`);
      };
      if (开.startsWith('#')) location.hash = 开;
      else await 直到(() => 找(开)).then(() => 找(开)?.click());
      await 直到(() => 找(等到));
      // Goes back once, gives an open dialog up to 4 seconds to leave, and goes back again if one
      // is still there.
      do {
        await 歇(400);
        history.back();
        for (let 次 = 0; 次 < 10 && 找('dialog[open]'); 次 += 1) await 歇(400);
      } while (找('dialog[open]'));
      await 歇(400);
    },
    [开, 等到] as const,
  );

const 测量: 页面测量 = async ({ 浏览器, 站点, 名字们, 多少 }) => {
  // 试一试时是 0：头一回打开过，就够了。
  const 次数 = 多少(21) - 1;
  const 站 = await 站点();
  const { token: 令牌 } = await 站.账号('three-months');
  await 同意AI(站, 令牌);
  const 打开 = async (地址: string) => {
    const 页 = await (await 新的人(浏览器, { 地址: 站.地址, 令牌, 少动: true, 摄像头: true })).newPage();
    // 编译器会给函数套上 __name。
    await Promise.all([页.addInitScript(`globalThis.__name ??= (函数) => 函数; (${记账})()`), 跳过讲解(页)]);
    await 页.goto(`/${地址}`, { waitUntil: 'networkidle' });
    return 页;
  };
  const 留下多少 = async (名: string, [从, 开, 等到]: [string, string, string]) => {
    const 页 = await 打开(从);
    const 会话 = await 页.context().newCDPSession(页);
    const 开关以后 = async (几次: number) => {
      for (let 次 = 0; 次 < 几次; 次 += 1) await 开关一次(页, 开, 等到);
      await 页.waitForTimeout(多少(2000));
      return (await 清点(会话)) + (await 还占着的(页));
    };
    // 头两次在下载代码、建只建一次的东西。数出来的会上下差一个；真漏的话，每次都多。
    const 起初 = await 开关以后(多少(2));
    const 数值 = (await 开关以后(次数)) - 起初;
    return [{ 名称: `left behind after opening ${次数} times: ${名}`, 数值, 单位: '', 上限: 1 }];
  };
  const 盖着时几帧 = async (名: string, 从: string) => {
    const 页 = await 打开(从);
    // Motion has to be allowed here, or a count of zero frames would prove nothing.
    await 页.emulateMedia({ reducedMotion: 'no-preference' });
    await 页.locator('canvas').first().waitFor();
    // Reading hash off the result gives evaluate a plain string to send back instead of the
    // Location object.
    await 页.evaluate(() => Object.assign(location, { hash: '#gear' }).hash);
    const 数值 = await 一秒要几帧(页, 多少);
    return [{ 名称: `frames a second asked for while covered: ${名}`, 数值, 单位: 'frames', 上限: 0 }];
  };
  return [
    ...Object.entries(各页).map(([名, 怎样]) => ({ 什么: 名, 量: () => 留下多少(名, 怎样) })),
    ...Object.entries({ home: '#home', nest: '#memory' }).map(([名, 从]) => ({
      什么: 名,
      量: () => 盖着时几帧(名, 从),
    })),
  ].filter(({ 什么 }) => 名字们.length === 0 || 名字们.includes(什么));
};

export default 测量;

/*
 * Turns home screen widget links into page jumps inside the app. A link is parsed, looked up,
 * filtered for repeats and recorded; its jump is then retried on an interval until the app is
 * ready, refuses or time runs out. A water link also leaves a timestamp in module state, to be
 * taken once by its reader. On a phone, one listener feeds both live links and the launch link
 * into the same handler.
 */
import { type 组件状态, 组件状态模式, type 组件种类, 组件种类模式 } from '../../../toolkit/contracts/analytics-events';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 在手机上 } from '../native/plugins';
import type { 页面名 } from '../navigation/page-ids';
import { 通知组件喝水 } from '../session/signals';

/** 手机有时把同一个链接送来两次。 */
const 重复间隔 = 1500;
const 重试间隔 = 400;
const 最多等 = 20_000;

type 链接 = { 页面: 页面名 | null; 组件: 组件种类; 喝水?: true };

/** 桌面组件的链接是 `vorbel://<种类>?kind=…&state=…`；`组件`是链接没有说明时算在谁头上。 */
const 链接表 = new Map<string, 链接>([
  ['skincare', { 页面: 'protocol', 组件: 'skincare' }],
  ['water', { 页面: 'memory', 组件: 'water', 喝水: true }],
  ['calories', { 页面: 'diet', 组件: 'calories' }],
  ['cycle', { 页面: 'profile', 组件: 'cycle' }],
  ['nest', { 页面: 'memory', 组件: 'nest' }],
  ['create-plan', { 页面: 'home', 组件: 'skincare' }],
  ['login', { 页面: null, 组件: 'skincare' }],
]);

export type 跳转时机 = '可以' | '还没准备好' | '不能打断';
type 组件链接配置 = {
  信号: AbortSignal;
  记录打开来源(来源: { source: 'widget'; widgetKind: 组件种类; widgetState: 组件状态 }): void;
  时机(): 跳转时机;
  跳转(页面: 页面名): void;
};

let 组件喝水请求: number | null = null;

/** 喝水组件是什么时候被点的；小窝取走以后就没有了。 */
export function 取走组件喝水请求(): number | null {
  const 时间 = 组件喝水请求;
  组件喝水请求 = null;
  return 时间;
}

function 解析链接(地址: string): { 种类: string; 参数: URLSearchParams } {
  const [路径 = '', 查询 = ''] = (地址.split('#')[0] ?? '').split('?');
  return { 种类: 路径.split('/').findLast(Boolean) ?? '', 参数: new URLSearchParams(查询) };
}

/** 答一个处理链接的函数：人还没进应用时，链接等他一会儿。 */
export function 创建组件链接处理({ 信号, 记录打开来源, 时机, 跳转 }: 组件链接配置): (地址: string) => void {
  let 上一个 = { 种类: '', 时间: 0 };
  let 计时: ReturnType<typeof setInterval> | undefined;
  信号.addEventListener('abort', () => clearInterval(计时));
  return (地址) => {
    const { 种类, 参数 } = 解析链接(地址);
    const 链接 = 链接表.get(种类);
    const 时间 = Date.now();
    if (信号.aborted || !链接 || (种类 === 上一个.种类 && 时间 - 上一个.时间 < 重复间隔)) return;
    // Only accepted links are remembered, so ignored repeats do not lengthen the 1500 ms window.
    上一个 = { 种类, 时间 };
    记录打开来源({
      source: 'widget',
      widgetKind: 组件种类模式.catch(链接.组件).parse(参数.get('kind')),
      widgetState: 组件状态模式.catch('unknown').parse(参数.get('state')),
    });
    const { 页面, 喝水 } = 链接;
    // A newer link replaces the one still waiting, even when the newer one has no page to go to.
    clearInterval(计时);
    if (页面 === null) return;
    const 试一次 = () => {
      // From 20 seconds on, the link is treated as refused, which ends the interval.
      const 现在的时机 = Date.now() - 时间 < 最多等 ? 时机() : '不能打断';
      if (现在的时机 === '还没准备好') return;
      clearInterval(计时);
      if (现在的时机 === '不能打断') return;
      // Set before the jump and the notice, so code they run at once can already take it.
      if (喝水) 组件喝水请求 = Date.now();
      跳转(页面);
      if (喝水) 通知组件喝水();
    };
    // The interval must exist before the first direct try, otherwise a try that settles
    // immediately would have nothing to clear.
    计时 = setInterval(试一次, 重试间隔);
    试一次();
  };
}

/** 点桌面组件打开应用，或者把开着的应用叫到前面。 */
export async function 监听组件链接(配置: 组件链接配置): Promise<void> {
  if (!在手机上()) return;
  const 处理 = 创建组件链接处理(配置);
  try {
    const { App } = await import('@capacitor/app');
    const 监听 = await App.addListener('appUrlOpen', ({ url }) => 处理(url));
    // The signal may have been aborted while the listener was being added, and an abort listener
    // attached now would not fire.
    if (配置.信号.aborted) return await 监听.remove();
    配置.信号.addEventListener('abort', () => void 监听.remove());
    // 换语言会重新载入页面，手机却还记得当初的链接。
    const [这次载入] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
    if (这次载入?.type !== 'reload') 处理((await App.getLaunchUrl())?.url ?? '');
  } catch (错误) {
    void 获得网页日志().warn('监听桌面组件链接失败', 错误);
  }
}

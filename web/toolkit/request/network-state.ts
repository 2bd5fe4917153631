/*
 * Keeps the app's single view of whether the service can be reached, built from reported request
 * results. Failures can turn it offline and keep the retry pace going; a success turns it online
 * and announces recovery, at once or when the current gap has passed. While offline, the retry
 * pace calls a registered probe whose requests report back through the same two functions. A
 * forced offline mode overrides the state until it is lifted.
 */
import { 创建信号 } from '../signal';
import { 重试节奏 } from './retry-pace';

/** 服务好着答 null，不然是它不答话的原因。 */
type 问服务 = (时限?: number) => Promise<unknown>;

const 最短恢复间隔 = 3000;
const 最长恢复间隔 = 60_000;
const 成功通知间隔 = 5000;
/** 丢一个请求是常事：接连两个有人等的都没成，才算断了。 */
const 几次算断 = 2;
/** 人自己选了离线，多半是嫌慢：答得这么快，才算好了。 */
const 答得快 = 5000;

/** 由请求的结果决定，不看浏览器的联网标志：设备连着网，服务也可能够不着。 */
let 网络状态: '未知' | '在线' | '离线' = '未知';
let 接连没成 = 0;
let 强制离线 = false;
let 待通知恢复 = false;
let 恢复计时: ReturnType<typeof setTimeout> | undefined;
let 上次恢复通知 = Number.NEGATIVE_INFINITY;
let 恢复间隔 = 最短恢复间隔;
let 上次成功通知 = Number.NEGATIVE_INFINITY;
let 探路: 问服务 | undefined;
let 正在看: Promise<boolean> | undefined;
const [通知网络恢复, 监听网络恢复] = 创建信号();
const [通知请求成功, 监听请求成功] = 创建信号();
/** `当前网络不可用` 也许变了。 */
const [通知网络变化, 监听网络变化] = 创建信号();

export { 监听网络变化, 监听网络恢复, 监听请求成功 };

/** 设备的钟可以拨，间隔不能跟着它走。 */
const 现在 = () => performance.now();
const 探路节奏 = new 重试节奏(() => void 去探路());
globalThis.addEventListener?.('online', 当浏览器联网);

/** 断了网，或者人自己选了离线：全应用只问这一处。 */
export function 当前网络不可用(): boolean {
  return 强制离线 || 网络状态 === '离线';
}

/** 强制离线时谁也不去问；放开时和网络恢复一样，请各处重读。 */
export function 设置强制离线(离线: boolean): void {
  const 放开了 = 强制离线 && !离线;
  强制离线 = 离线;
  通知网络变化();
  if (离线) 探路节奏.没成();
  if (!放开了) return;
  待通知恢复 = true;
  // 这是人自己放开的，不是网络在闪。
  上次恢复通知 = Number.NEGATIVE_INFINITY;
  恢复间隔 = 最短恢复间隔;
  clearTimeout(恢复计时);
  恢复计时 = undefined;
  通知恢复();
}

export const 强制离线中 = (): boolean => 强制离线;

export function 记录网络请求成功(): void {
  网络状态 = '在线';
  接连没成 = 0;
  if (!强制离线) 探路节奏.成了();
  通知网络变化();
  通知恢复();
  if (现在() - 上次成功通知 < 成功通知间隔) return;
  上次成功通知 = 现在();
  通知请求成功();
}

export function 记录网络请求失败(): void {
  接连没成 += 1;
  if (探路) 探路节奏.没成();
  const 浏览器也说断了 = globalThis.navigator?.onLine === false;
  if (网络状态 !== '离线' && 接连没成 < 几次算断 && !浏览器也说断了) return;
  // 一恢复就又断，多半是只有一条路径坏着：每次都请各处重读，就是自己给自己添乱。
  if (!待通知恢复) {
    // With a notice at 0 and a gap of 3000, a failure at 2000 is under 6000, so the gap becomes
    // 4500.
    const 又断了 = 现在() - 上次恢复通知 < 2 * 恢复间隔;
    恢复间隔 = 又断了 ? Math.min(最长恢复间隔, 恢复间隔 * 1.5) : 最短恢复间隔;
  }
  网络状态 = '离线';
  待通知恢复 = true;
  通知网络变化();
}

/** 断了以后没有人再问，就不会知道它好了：给一个便宜的请求，断着的时候隔一会儿问一次。 */
export function 断网时探路(问: 问服务): () => void {
  探路 = 问;
  if (网络状态 === '离线') 探路节奏.没成();
  return () => {
    // A newer probe may have taken over; an old disposer must leave it alone.
    if (探路 === 问) 探路 = undefined;
  };
}

async function 去探路(): Promise<void> {
  if (!探路) return;
  // 问的时候它自己会记下结果；还断着就再约下一次。
  const 好了 = await 服务好着(强制离线 ? 答得快 : undefined);
  if (强制离线 && 好了) 设置强制离线(false);
  if (当前网络不可用()) 探路节奏.没成();
}

/** 一页要读好几样：没读成的，先用一个便宜的请求看看服务好了没有。几处一起来，看的是同一次。 */
export function 服务好着(时限?: number): Promise<boolean> {
  // With no probe registered the answer is null, which counts as healthy. Callers joining a
  // running check get the first caller's time limit.
  正在看 ??= (探路?.(时限) ?? Promise.resolve(null))
    .then(
      (原因) => 原因 === null,
      () => false,
    )
    .finally(() => {
      正在看 = undefined;
    });
  return 正在看;
}

/** 设备说连上了，先请各处重试；真断没断，由随后的请求说。 */
function 当浏览器联网(): void {
  if (网络状态 !== '离线') return;
  网络状态 = '未知';
  待通知恢复 = true;
  恢复间隔 = 最短恢复间隔;
  通知恢复();
}

/** 刚通知过，就等间隔过了再说；那时又断了，便留给下一次恢复。 */
function 通知恢复(): void {
  // Returning while offline keeps the pending flag, so the next success still announces recovery.
  if (!待通知恢复 || 恢复计时 !== undefined || 当前网络不可用()) return;
  const 还差 = 恢复间隔 - (现在() - 上次恢复通知);
  if (还差 > 0) {
    恢复计时 = setTimeout(() => {
      恢复计时 = undefined;
      通知恢复();
    }, 还差);
    return;
  }
  待通知恢复 = false;
  上次恢复通知 = 现在();
  通知网络恢复();
}

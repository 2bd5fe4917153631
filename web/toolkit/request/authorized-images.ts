/*
 * Downloads images that need a token, keeps them as object URLs in a size-limited cache for one
 * token, and puts them into image elements. `设置API图片地址` shows a placeholder first, loads through
 * the given loader and lists failures in `空着的`. A pacing object, network recovery and a return to
 * the foreground go through that list again.
 */
import { 环境变量 } from '../contracts/settings';
import { 获得原生应用版本 } from './app-info';
import { 监听网络恢复 } from './network-state';
import { 重试节奏 } from './retry-pace';

type 已加载图片 = { 地址: string; 大小: number };
type 缓存项 = { 任务: Promise<已加载图片>; 已加载?: 已加载图片 };

const 授权路径 = '/api/project/vorbel/file/';
const 缓存上限 = 32 * 1024 * 1024;
/** 离开缓存的地址可能还有元素在显示，晚些再撤销。 */
const 撤销延迟 = 60_000;
const 下载时限 = 60_000;
const 空图片 = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg"/>')}`;
const 旧缓存名 = 'vorbel-authorized-images-v1';

/** 按最近使用排序，最旧的在前；只属于一个令牌。 */
const 缓存 = new Map<string, 缓存项>();
let 总大小 = 0;
let 所属token: string | undefined;
let 旧缓存清理 = 删除旧缓存();

/** 早先的版本把图片留在磁盘上。 */
async function 删除旧缓存(): Promise<void> {
  try {
    await globalThis.caches?.delete(旧缓存名);
  } catch (错误) {
    console.warn('清理旧图片缓存失败', 错误);
  }
}

export function 获得API资源地址(路径: string): string {
  return 路径.startsWith('/') ? 环境变量.VORBEL_API_BASE_URL + 路径 : 路径;
}

/** 地址可能来自文档内容；令牌只能交给服务自己的文件路径。 */
function 需要授权(路径: string): boolean {
  // Resolving to a full address first removes `..` and handles absolute addresses, so the prefix
  // is compared on the final path.
  const 解析 = (值: string) => new URL(获得API资源地址(值), location.href).href;
  try {
    return 解析(路径).startsWith(解析(授权路径));
  } catch {
    return false;
  }
}

/** 服务说没有、不给，或者给的不是图片：再问也是一样。 */
class 资源不在 extends Error {}

async function 下载图片(路径: string, token: string): Promise<已加载图片> {
  const 头们: Record<string, string> = {};
  if (需要授权(路径)) {
    头们.authorization = `Bearer ${token}`;
    const 版本 = await 获得原生应用版本();
    if (版本) 头们['X-Vorbel-App-Version'] = 版本;
  }
  const signal = AbortSignal.timeout(下载时限);
  const 响应 = await fetch(获得API资源地址(路径), { headers: 头们, cache: 'no-store', signal });
  // This error class keeps the image off the later retry list; other failures are put on it.
  if (响应.status >= 400 && 响应.status < 500) throw new 资源不在(`资源加载失败：${响应.status}`);
  if (!响应.ok) throw new Error(`资源加载失败：${响应.status}`);
  const 内容 = await 响应.blob();
  return { 地址: URL.createObjectURL(内容), 大小: 内容.size };
}

function 加载后撤销({ 任务 }: 缓存项): void {
  任务.then(
    ({ 地址 }) => setTimeout(() => URL.revokeObjectURL(地址), 撤销延迟),
    () => undefined,
  );
}

export async function 获得授权资源Blob地址(路径: string, token: string | null): Promise<string> {
  await 旧缓存清理;
  if (!token) throw new Error('未登录');
  if (token !== 所属token) {
    清理授权图片缓存();
    所属token = token;
  }
  const 键 = 获得API资源地址(路径);
  const 项 = 缓存.get(键) ?? { 任务: 下载图片(路径, token).catch(() => 下载图片(路径, token)) };
  // Deleting and setting again moves the entry to the end of the map, the most recently used
  // place; the result also tells whether it was there.
  const 是新的 = !缓存.delete(键);
  缓存.set(键, 项);
  if (是新的) 登记结果(键, 项);
  return (await 项.任务).地址;
}

function 登记结果(键: string, 项: 缓存项): void {
  项.任务.then(
    (图片) => {
      // The entry may have been dropped or replaced during the download; counting it then would
      // inflate the total.
      if (缓存.get(键) !== 项) return;
      项.已加载 = 图片;
      总大小 += 图片.大小;
      淘汰旧图片(项);
    },
    () => {
      if (缓存.get(键) === 项) 缓存.delete(键);
    },
  );
}

function 淘汰旧图片(新项: 缓存项): void {
  for (const [键, 项] of 缓存) {
    if (总大小 <= 缓存上限 || 缓存.size === 1) return;
    // Entries still downloading are skipped because their size is not yet in the total. With 20
    // and 10 MiB held and 8 new, 38 exceeds 32, so the oldest goes and 18 remain.
    if (项 !== 新项 && 项.已加载) 移出缓存(键);
  }
}

function 移出缓存(键: string): void {
  const 项 = 缓存.get(键);
  if (!项) return;
  缓存.delete(键);
  总大小 -= 项.已加载?.大小 ?? 0;
  加载后撤销(项);
}

export function 清理授权图片缓存(): void {
  缓存.forEach(加载后撤销);
  缓存.clear();
  总大小 = 0;
  所属token = undefined;
  旧缓存清理 = 删除旧缓存();
}

/** 一个图片元素只认最后一次设置，迟到的图片不能盖住新的。 */
const 当前设置 = new WeakMap<HTMLImageElement, symbol>();

/** 没加载出来的图片（或替它站着的），过一会儿、网络恢复和回到前台时各再试一次；离开了页面的就算了。 */
const 空着的 = new Map<Element, () => void>();
const 补图节奏 = new 重试节奏(补上空着的);
监听网络恢复(补上空着的);
globalThis.document?.addEventListener('visibilitychange', () => !document.hidden && 补上空着的());

function 补上空着的(): void {
  const 全部 = [...空着的];
  // Emptied first, so afterwards the map holds only failures of the new round.
  空着的.clear();
  for (const [处, 再试] of 全部) if (处.isConnected) 再试();
}

/** 加载不出来就显示占位；给了 `替身` 的由它站在那里，加载出来了再换回图片。 */
export function 设置API图片地址(
  图片: HTMLImageElement,
  路径: string,
  占位地址: string,
  加载: (路径: string) => Promise<string>,
  替身?: () => Element,
): void {
  const 本次 = Symbol();
  当前设置.set(图片, 本次);
  let 站着的: Element = 图片;
  const 显示占位 = () => {
    // Handlers go first, or the placeholder's own load would count as success.
    图片.onload = 图片.onerror = null;
    图片.src = 占位地址 || 空图片;
  };
  const 放弃 = () => {
    显示占位();
    if (!替身 || 站着的 !== 图片) return;
    站着的 = 替身();
    图片.replaceWith(站着的);
  };
  const 出来了 = () => {
    if (站着的 !== 图片) 站着的.replaceWith(图片);
    站着的 = 图片;
    if (空着的.size === 0) 补图节奏.成了();
  };
  const 尝试 = async (还可重试: boolean): Promise<void> => {
    const 失败 = (错误: unknown) => {
      // Dropping the entry makes the retry download again instead of reusing the same bad URL.
      移出缓存(获得API资源地址(路径));
      if (还可重试) return void 尝试(false);
      放弃();
      if (错误 instanceof 资源不在) return;
      空着的.set(站着的, () => 当前设置.get(图片) === 本次 && void 尝试(false));
      补图节奏.没成();
    };
    try {
      const 地址 = await 加载(路径);
      // A newer call owns the element now, so this late result is ignored.
      if (当前设置.get(图片) !== 本次) return;
      图片.onload = 出来了;
      图片.onerror = () => 失败(new 资源不在('下载到的不是图片'));
      图片.src = 地址;
    } catch (错误) {
      if (当前设置.get(图片) === 本次) 失败(错误);
    }
  };
  显示占位();
  if (需要授权(路径)) {
    void 尝试(true);
  } else {
    图片.onerror = 放弃;
    图片.src = 获得API资源地址(路径);
  }
}

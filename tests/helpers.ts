/*
 * Gives the browser tests their common tools: finding and pressing buttons by name, changing what
 * the browser offers, and holding requests back. The tools built on init scripts affect only
 * documents loaded afterwards, so they must be called before the page is opened. The ones that
 * hold requests return a function, and traffic stays stopped until the test calls it.
 */
import type { BrowserContext, Page } from 'playwright';

type 范围 = Pick<Page, 'getByRole' | 'getByText'>;

/**
 * A string must match the whole accessible name; for a regular expression, exact has no effect and
 * the pattern decides.
 */
export const 按钮 = (范围: 范围, name: string | RegExp) => 范围.getByRole('button', { name, exact: true });

/** 几层里有同名的按钮时，按最上面那层的。 */
export const 按 = (范围: 范围, 名: string | RegExp): Promise<void> => 按钮(范围, 名).last().click();

export const 说了 = (范围: 范围, 文字: string | RegExp): Promise<void> =>
  范围.getByText(文字, { exact: true }).first().waitFor();

/**
 * Goes strictly one by one, since a later button may appear only after an earlier press.
 */
export async function 依次按(范围: 范围, ...名们: (string | RegExp)[]): Promise<void> {
  for (const 名 of 名们) await 按(范围, 名);
}

/** 示例账号在这个下午是计划的第 4 天，晚餐还没记。 */
export const 下午 = '2026-12-26T15:00:00+08:00';

/** 像没有 WebGL 的设备那样，拿不到三维的上下文。 */
export const 关掉WebGL = (人: BrowserContext | Page) =>
  人.addInitScript(() => {
    const 原来的 = HTMLCanvasElement.prototype.getContext;
    HTMLCanvasElement.prototype.getContext = function (this: HTMLCanvasElement, 种类: string, 选项?: unknown) {
      // The prefix covers both 'webgl' and 'webgl2'; a kind such as '2d' still reaches the
      // original method with its own canvas as this.
      return 种类.startsWith('webgl') ? null : Reflect.apply(原来的, this, [种类, 选项]);
    } as typeof 原来的;
  });

/** 没有显卡时，三维慢在一个个像素上：少画四分之三。 */
export const 画粗些 = (人: BrowserContext) =>
  人.addInitScript(() => Object.defineProperty(window, 'devicePixelRatio', { value: 0.5 }));

/** 关掉了网站数据的浏览器，连问一声都抛出；满了的，读得到，写不进。 */
export const 不肯存 = (人: BrowserContext, 怎样: '关着' | '满了') =>
  人.addInitScript((怎样) => {
    const 拒绝 = (名: string) => () => {
      throw new DOMException('Access is denied for this document.', 名);
    };
    const 改成 = (什么: object, 名: string, 样子: PropertyDescriptor) => Object.defineProperty(什么, 名, 样子);
    // A full store replaces setItem alone and returns here, so reading and removing keep working.
    if (怎样 === '满了') return void 改成(Storage.prototype, 'setItem', { value: 拒绝('QuotaExceededError') });
    // The getter sits on window itself, so merely mentioning localStorage throws, before any
    // method is called.
    for (const 名 of ['localStorage', 'sessionStorage']) 改成(window, 名, { get: 拒绝('SecurityError') });
    // The async wrapper turns the throw into a rejected promise, which is how these
    // promise-returning methods fail.
    const 不答应 = { value: async () => 拒绝('SecurityError')() };
    改成(LockManager.prototype, 'request', 不答应);
    for (const 名 of ['keys', 'delete', 'open']) 改成(CacheStorage.prototype, 名, 不答应);
    改成(ServiceWorkerContainer.prototype, 'getRegistrations', 不答应);
  }, 怎样);

/** 页面从来没有真的藏起来，只是让它以为人刚回来。 */
export const 回到前台 = (页: Page): Promise<unknown> =>
  页.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));

/**
 * 服务办完了这件事，回答却停在路上；调用得到的函数，它就丢了。再问的也等到那时。
 * 别的函数走同一个路径，首页在后台也问，所以按名字挑。
 */
export async function 扣住回答(页: Page, 函数名: string): Promise<() => void> {
  let 丢掉 = () => {};
  // A promise runs its executor at once, so 丢掉 is already the real resolver when it is returned.
  const 丢了 = new Promise<void>((完成) => (丢掉 = 完成));
  let 来过 = false;
  await 页.route('**/call-function*', async (路) => {
    if (路.request().postDataJSON()?.name !== 函数名) return 路.fallback();
    // Read and set with no await in between, so two requests arriving together cannot both count
    // as the first.
    const 头一个 = !来过;
    来过 = true;
    // Fetching here lets the service do the work for real; the later abort loses only the answer.
    // Repeated calls wait for the same release and then go through.
    if (头一个) await 路.fetch();
    await 丢了;
    return 头一个 ? 路.abort() : 路.fallback();
  });
  return 丢掉;
}

/** 这样的请求停在路上，到放行为止：定好慢几秒的，忙着的机器会错过。 */
export async function 拦在路上(页: Page, 路径: string): Promise<() => void> {
  let 放行 = () => {};
  const 放行了 = new Promise<void>((完成) => (放行 = 完成));
  await 页.route(路径, (路) => 放行了.then(() => 路.fallback()));
  return 放行;
}

/** 拨快装了假钟的页面，到它自己送出这个请求为止：先后约好的几次，一下拨不完。 */
export async function 快进到送出(页: Page, 路径: string): Promise<void> {
  let 送了 = false;
  // Waiting begins before the first jump, so a request sent during that jump is not missed.
  const 等着 = 页.waitForRequest(路径).then(() => (送了 = true));
  while (!送了) {
    await 页.clock.fastForward(20_000);
    // This half second is real time in Node, untouched by the page's fake clock; it gives the page
    // a chance to react before the next 20 seconds are skipped.
    await Promise.race([等着, new Promise((到了) => setTimeout(到了, 500))]);
  }
}

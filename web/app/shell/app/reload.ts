/*
 * Works out whether a failed code download needs a page reload, and performs the reload. Both
 * paths start from the same probe, which fetches the current path and looks for the running entry
 * script in the answer. One path turns the original error into a reload error; the other asks the
 * person first if a scan of the document finds unfinished work.
 */
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 要重新载入 } from '../kit/failure/load-error-view';
import { 显示应用确认框 } from '../kit/sheets/confirm-dialog';
import { 是下载失败 } from '../session/service-status';

const 看页面时限 = 5000;
const 隔这么久 = 300_000;

/** 服务器上的页面：发布过新的一版，旧页面还没下载的代码就都不在了。 */
export async function 看看页面(): Promise<'原样' | '换了' | '取不到'> {
  const 入口 = document.querySelector('script[type=module][src]')?.getAttribute('src') ?? '';
  try {
    const 回答 = await fetch(location.pathname, { cache: 'no-store', signal: AbortSignal.timeout(看页面时限) });
    if (!回答.ok) return '取不到';
    return (await 回答.text()).includes(入口) ? '原样' : '换了';
  } catch {
    return '取不到';
  }
}

/** 不用人按就重新载入的，几分钟里只有一次。 */
export function 刚重新载入过(): boolean {
  // performance.now() counts from the start of this navigation, so a reload 299 seconds ago gives
  // true and one 300 seconds ago gives false.
  const [来路] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  return 来路?.type === 'reload' && performance.now() < 隔这么久;
}

/** 浏览器记着没下载成的代码，不肯再取：又没成，而页面取得到，就只有重新载入。 */
export async function 查明原因(错误: unknown, 又没成: boolean): Promise<unknown> {
  if (!是下载失败(错误)) return 错误;
  const 页面 = await 看看页面();
  return 页面 === '换了' || (页面 === '原样' && 又没成) ? new 要重新载入(String(错误)) : 错误;
}

/** 答 false 是页面取不到：这时重新载入，会连眼前的也丢掉。正在写的和正在打的电话，先问过人。 */
export async function 重新载入(根: ShadowRoot): Promise<boolean> {
  if ((await 看看页面()) === '取不到') return false;
  const 问一声 = () =>
    显示应用确认框(
      根,
      双语('现在重新加载？', 'Reload now?'),
      双语('没写完的内容和正在进行的通话不会保留。', 'Unfinished text and the current call will be lost.'),
      翻译固定文案('重新加载'),
    );
  // Declining the dialog still ends in true, because the result tells whether the page was
  // reachable, not whether it reloaded.
  if (!有没做完的() || (await 问一声())) location.reload();
  return true;
}

const 能写字的 = 'textarea, input:not([type=checkbox], [type=radio], [type=range], [type=file])';

function 有没做完的(根: ParentNode = document): boolean {
  if (根 === document && document.querySelector('vorbel-voice-panel')) return true;
  // querySelectorAll stops at shadow boundaries, hence the recursion into open shadow roots.
  // Comparing with defaultValue keeps untouched prefilled fields from counting as unfinished.
  return [...根.querySelectorAll<HTMLElement>('*')].some(
    (元素) =>
      (元素.matches(能写字的) &&
        (元素 as HTMLInputElement).value.trim() !== (元素 as HTMLInputElement).defaultValue.trim()) ||
      (元素.shadowRoot !== null && 有没做完的(元素.shadowRoot)),
  );
}

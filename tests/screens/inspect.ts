/*
 * Waits for a page to settle and looks for four kinds of trouble: sideways scrolling, leftover
 * Chinese, accessibility violations and page errors. The finders run inside the browser, so they
 * can use only their arguments and page globals. The check does not wait by itself, and it returns
 * an empty list when nothing is found.
 */
import { readFileSync } from 'node:fs';
import type axe from 'axe-core';
import type { Page } from 'playwright';
import type { 布置状态, 画面状态 } from './state.ts';

/** 等字体、图片和会结束的动画；一直不完的不等过三秒。 */
export async function 等画面落定(页: Page): Promise<void> {
  // Lazy images count as done at once, and a broken image only settles as rejected instead of
  // failing the wait.
  await 页
    .locator('img:visible')
    .evaluateAll((图们: HTMLImageElement[]) =>
      Promise.race([
        Promise.allSettled([document.fonts.ready, ...图们.map((图) => 图.loading === 'lazy' || 图.decode())]),
        new Promise((好) => setTimeout(好, 3000)),
      ]),
    );
  await 页.locator('*').evaluateAll((元素们) => {
    // Animations inside a shadow root are not listed by the document, so each root is asked.
    const 根们 = [document, ...元素们.flatMap((元素) => 元素.shadowRoot ?? [])];
    const 会完的 = 根们
      .flatMap((根) => 根.getAnimations())
      .filter((动画) => 动画.playState === 'running' && Number(动画.effect?.getComputedTiming().endTime) < 3000);
    // Endless animations have an infinite end time and were filtered out. The final `then` avoids
    // sending animation objects back from the browser.
    return Promise.allSettled(会完的.map((动画) => 动画.finished)).then(() => undefined);
  });
}

/** 看得见或读得出的中文；用 `lang` 标明是中文的不算。 */
const 找中文 = (元素们: Element[]): string[] =>
  元素们
    .filter((元素) => 元素.checkVisibility() && !元素.closest('[lang^="zh"]:not(html)'))
    .flatMap((元素) => [
      ...[...元素.childNodes, ...(元素.shadowRoot?.childNodes ?? [])].map((子) => (子 instanceof Text ? 子.data : '')),
      ...['aria-label', 'aria-valuetext', 'alt', 'title', 'placeholder'].map((名) => 元素.getAttribute(名) ?? ''),
    ])
    .filter((文字) => /\p{Script=Han}/u.test(文字));

/** 整页，或一个本该竖着滚的区域，能横着滚。只横着滚的一排（标签、表格）不算。 */
const 找横滚 = (元素们: Element[]): string[] =>
  元素们
    .filter((元素) => {
      // One pixel of rounding is tolerated: 391 in a width of 390 passes, 392 does not.
      if (元素.scrollWidth <= 元素.clientWidth + 1) return false;
      if (元素 === document.documentElement) return true;
      // In a 400 by 800 window this means at least 360 wide and 480 high.
      const 占满 = 元素.clientWidth >= innerWidth * 0.9 && 元素.clientHeight >= innerHeight * 0.6;
      return 占满 && /auto|scroll/.test(getComputedStyle(元素).overflowX);
    })
    .map((元素) => `<${元素.localName} class="${元素.className}"> by ${元素.scrollWidth - 元素.clientWidth}px`);

const 检查工具 = readFileSync(new URL('../../node_modules/axe-core/axe.min.js', import.meta.url), 'utf8');

/** 首页垫在每一页下面；这几个按钮读出来的名字是定好的文案，和上面写的字不同。 */
const 首页的名字 = '.home-week, .home-onboarding-clickable, [aria-label$="语音通话"], [aria-label^="Voice call"]';

async function 查无障碍(页: Page, 免检: Record<string, string>): Promise<string[]> {
  const 名字规则 = 'label-content-name-mismatch';
  // Joins the home page selectors and the caller's into one list, so a caller's exemption adds to
  // the common one.
  const 全部免检 = { ...免检, [名字规则]: [首页的名字, 免检[名字规则] ?? []].flat().join() };
  // 直接交给浏览器：经 `evaluate` 转手，这么长的一段要多花两倍的时间。
  const 直通 = await 页.context().newCDPSession(页);
  // The trailing `;0` makes the result a plain number.
  await 直通.send('Runtime.evaluate', { expression: `${检查工具};0` });
  return 页.evaluate(
    async (免检) => {
      const { violations } = await (window as unknown as { axe: typeof axe }).axe.run(document, {
        runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa'],
        resultTypes: ['violations'],
        elementRef: true,
        preload: false,
      });
      // A node is excused when it, or an ancestor in the same tree, matches the selector for that
      // rule.
      return violations.flatMap(({ id, nodes }) =>
        nodes
          .filter(({ element }) => !(免检[id] && element?.closest(免检[id])))
          .map(
            ({ target, failureSummary }) =>
              `${id}：${target.flat().join(' › ')} ${failureSummary?.replace(/\s+/g, ' ')}`,
          ),
      );
    },
    全部免检 as Record<string, string>,
  );
}

/** 一个已经走到的状态有什么毛病，一条一行。 */
export async function 查画面(
  { 页, 错误们, 英文 }: Pick<Awaited<ReturnType<typeof 布置状态>>, '页' | '错误们' | '英文'>,
  { 可留中文, 预期错误, 免检 = {} }: Partial<画面状态> = {},
): Promise<string[]> {
  const 全部 = 页.locator('*');
  const 中文们 = 英文 ? [...new Set(await 全部.evaluateAll(找中文))] : [];
  return [
    ...(await 全部.evaluateAll(找横滚)).map((哪里) => `scrolls sideways: ${哪里}`),
    ...中文们.filter((文字) => !可留中文?.test(文字)).map((文字) => `untranslated: ${文字.trim()}`),
    ...(await 查无障碍(页, 免检)),
    ...错误们.filter((错误) => !预期错误?.test(错误)).map((错误) => `error: ${错误}`),
  ];
}

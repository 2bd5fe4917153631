/*
 * Opens the same page twice, once with the browser's feature test made to deny certain CSS, and
 * compares boxes and screenshots after each step. A second check searches style text for modern
 * syntax: the ordinary copy must contain some, which shows the search works, and the restricted
 * copy must contain none. The phone app gets only the second check.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { 准备旅程 } from '../journey.ts';

const 旅程 = 准备旅程();

function 假装缺少五样功能(): void {
  const 支持 = CSS.supports.bind(CSS) as (...参数: string[]) => boolean;
  // Joining the arguments lets one pattern cover both call forms, a property with its value and a
  // whole condition. Other questions still get the browser's real answer.
  CSS.supports = (...参数: string[]) => !/dvh|mask-image|color-mix|cqw|translate/.test(参数.join()) && 支持(...参数);
}

/** 这个浏览器其实认识那些写法，没改写也照样好看：所以还要找出旧网页视图会丢掉的。 */
function 读取画面(): { 盒子们: string[]; 新写法们: string[] } {
  // Matches 100dvh, 10cqw, color-mix( and a declaration such as "translate: 4px", but not
  // "transform: translate(4px)", where the word is followed by a bracket instead of a colon.
  const 新写法 = /\d[dsl]v(h|w|min|max)\b|\dcq(w|h|i|b|min|max)\b|color-mix\(|(^|[\s;{])(translate|rotate|scale)\s*:/;
  const 盒子们: string[] = [];
  const 样式们: string[] = [];
  // querySelectorAll does not look into shadow roots, so each one found is walked as a root of its
  // own, with the style sheets adopted there.
  const 走 = (根: Document | ShadowRoot, 起点: ParentNode) => {
    for (const 表 of 根.adoptedStyleSheets) 样式们.push(...[...表.cssRules].map(({ cssText }) => cssText));
    for (const 元素 of 起点.querySelectorAll('*')) {
      样式们.push(元素 instanceof HTMLStyleElement ? 元素.textContent : (元素.getAttribute('style') ?? ''));
      const { x, y, width, height } = 元素.getBoundingClientRect();
      // Elements without width are left out, and rounding keeps fractions of a pixel from counting
      // as a difference.
      if (width > 0) 盒子们.push(`${元素.localName} ${[x, y, width, height].map(Math.round)}`);
      if (元素.shadowRoot) 走(元素.shadowRoot, 元素.shadowRoot);
    }
  };
  走(document, document.body);
  const 根样式 = getComputedStyle(document.documentElement);
  样式们.push(...[...根样式].filter((名) => 名.startsWith('--')).map((名) => 根样式.getPropertyValue(名)));
  // Filtering line by line makes a failure show the offending lines rather than a whole style
  // sheet.
  return { 盒子们, 新写法们: 样式们.flatMap((文本) => 文本.split('\n').filter((行) => 新写法.test(行))) };
}

/** 混出的颜色取整到 8 位，所以通道可以差一点。 */
async function 数不同的像素(页: Page, 两张: Buffer[]): Promise<number> {
  // Arguments to evaluate are serialised, so the images travel as base64 text and are decoded
  // again in the page.
  const 编码们 = 两张.map((图) => 图.toString('base64'));
  return 页.evaluate(async (编码们) => {
    const [甲 = [], 乙 = []] = await Promise.all(
      编码们.map(async (编码) => {
        const 字节们 = Uint8Array.from(atob(编码), (字) => 字.charCodeAt(0));
        const 图 = await createImageBitmap(new Blob([字节们], { type: 'image/png' }));
        const 画布 = new OffscreenCanvas(图.width, 图.height).getContext('2d');
        画布?.drawImage(图, 0, 0);
        return 画布?.getImageData(0, 0, 图.width, 图.height).data;
      }),
    );
    // A difference in size counts straight away. After that each colour channel counts separately:
    // a gap of 3 passes, a gap of 4 adds one, and a single pixel can add up to four.
    let 不同的 = Math.abs(甲.length - 乙.length);
    for (let 序 = 0; 序 < 甲.length; 序 += 1) if (Math.abs((甲[序] ?? 0) - (乙[序] ?? 0)) > 3) 不同的 += 1;
    return 不同的;
  }, 编码们);
}

/** 字体比第一次排版晚到，浏览器就把下拉框里的字留在差一个像素的地方：重新排过才算数。 */
const 重排 = (页: Page): Promise<void> =>
  页.evaluate(() => {
    const { style } = document.documentElement;
    style.display = 'none';
    // Reading a box forces a layout while nothing is displayed. Without it the two style changes
    // would merge and nothing would be laid out again.
    document.documentElement.getBoundingClientRect();
    style.display = '';
  });

const 换页 = (name: string, 等到: string) => async (页: Page) => {
  await 页.getByRole('tab', { name }).click();
  await 页.getByText(等到, { exact: true }).first().waitFor();
};

test.each<[路径: string, 各步: ((页: Page) => Promise<unknown>)[]]>([
  [
    '/login.html',
    [
      (页) => 页.getByRole('button', { name: '注册新账号' }).waitFor(),
      // 混出来的颜色，要跟着系统的主题重算。
      (页) => 页.emulateMedia({ colorScheme: 'dark' }).then(() => 页.getByRole('button', { name: '登录' }).focus()),
    ],
  ],
  [
    '/demo/index.html',
    [
      换页('表单组件', '强类型表单'),
      换页('扩展组件', '十三种控件'),
      (页) => 页.getByLabel('主题').selectOption('暗色'),
      换页('浮层反馈', '通用浮层'),
      换页('业务示例', 'admin'),
      async (页) => {
        await 页.getByRole('button', { name: '筛选' }).first().click();
        await 页.getByRole('textbox', { name: '输入筛选条件' }).fill('没有这个人');
        await 页.keyboard.press('Enter');
        await 页.getByRole('cell', { name: '暂无数据' }).waitFor();
      },
    ],
  ],
])('缺少五样样式功能时，%s 的每个盒子和像素都不变', async (路径, 各步) => {
  const { token } = await 旅程.站点.账号('administrator');
  const 打开 = async (旧的: boolean) => {
    const 页 = await (await 旅程.新的人({ 令牌: token })).newPage();
    // Must be registered before loading, because scripts may ask about features as soon as they
    // start.
    if (旧的) await 页.addInitScript(假装缺少五样功能);
    await 页.goto(路径, { waitUntil: 'networkidle' });
    return 页;
  };
  const [新, 旧] = await Promise.all([打开(false), 打开(true)]);
  expect((await 新.evaluate(读取画面)).新写法们).not.toEqual([]);
  for (const 一步 of 各步) {
    await Promise.all([一步(新), 一步(旧)]);
    await expect
      .poll(async () => {
        // Repeated on each attempt, since a font may arrive between two screenshots.
        await Promise.all([新, 旧].map(重排));
        const 两张 = await Promise.all([新, 旧].map((页) => 页.screenshot({ fullPage: true, animations: 'disabled' })));
        return 数不同的像素(新, 两张);
      })
      .toBe(0);
    const { 盒子们 } = await 新.evaluate(读取画面);
    await expect.poll(() => 旧.evaluate(读取画面)).toEqual({ 盒子们, 新写法们: [] });
  }
});

test('缺少五样样式功能时，手机应用照样打开，没有留下它不认识的写法', async () => {
  const { token } = await 旅程.站点.账号('mid-plan');
  const 页 = await (await 旅程.新的人({ 令牌: token })).newPage();
  await 页.addInitScript(假装缺少五样功能);
  await 页.goto('/');
  await 页.getByText(/还有 \d+ 件/).waitFor();
  expect((await 页.evaluate(读取画面)).新写法们).toEqual([]);
});

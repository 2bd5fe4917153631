/*
 * Compares the patched page with the same browser unpatched. The first hook makes `CSS.supports`
 * deny everything, loads the patches, and adds an iframe whose document has its own untouched
 * prototypes. The tests then check rewritten text exactly, layout and colours against the iframe,
 * recomputation after theme and size changes, a component's shared style, and keyframes.
 */
import { afterEach, beforeAll, expect, test } from 'vitest';
import { 创建元素, 应用样式 } from '../base/element';

/**
 * 让页面以为五样功能都没有，再与没有打补丁的同一浏览器（一个 iframe）比较算出来的结果。
 * 补丁只写旧网页视图认识的写法，所以两边应当一模一样。
 */
let 改写: (文本: string, 是声明体?: boolean) => string;
let 参照: Document;

beforeAll(async () => {
  // The entry module decides while loading whether to patch, so this answer must be in place
  // first. That is also why the module is imported dynamically: a static import would run before
  // this line.
  CSS.supports = () => false;
  await import('.');
  const [{ 改写样式文本 }, { 完整选项 }] = await Promise.all([import('./style-text'), import('./features')]);
  改写 = (文本, 是声明体 = false) => 改写样式文本(文本, 完整选项('测试', 是声明体));
  const 框 = document.createElement('iframe');
  框.setAttribute('style', 'position:fixed;inset:0;width:100vw;height:100vh;border:0;visibility:hidden');
  document.documentElement.append(框);
  参照 = 框.contentDocument as Document;
  // Both documents get the same variable and body style, so a difference in the measurements comes
  // from the patches.
  for (const 根 of [document, 参照]) {
    根.documentElement.setAttribute('style', '--主: #9b516f');
    根.body.setAttribute('style', 'margin: 0; color: black');
  }
});

afterEach(() => {
  document.body.replaceChildren();
  参照.body.replaceChildren();
});

// In the container row, the fallback in `var(--compat-cqw, 1vw)` makes 70cqw behave as 70vw where
// no ancestor is a registered container.
test.each([
  [
    '视口单位',
    'a{height:calc(100dvh - 20px);width:5SVMIN;--x:1lvmax}',
    'a{height:calc(100vh - 20px);width:5VMIN;--x:1vmax}',
  ],
  [
    '容器单位',
    'a{width:70cqw;top:-1.5cqb}',
    'a{width:calc(var(--compat-cqw, 1vw) * 70);top:calc(var(--compat-cqh, 1vh) * -1.5)}',
  ],
  ['像单位的名字不动', 'a{width:var(--x10cqw)}', 'a{width:var(--x10cqw)}'],
  ['混色', 'a{color:color-mix(in srgb, #9b516f 10%, transparent)}', 'a{color:rgba(155, 81, 111, 0.1)}'],
  ['不足一百的混色变淡', 'a{color:color-mix(in srgb, red 20%, 20% red)}', 'a{color:rgba(255, 0, 0, 0.4)}'],
  ['认不出的颜色留着', 'a{color:color-mix(in srgb, 没有 10%, red)}', 'a{color:color-mix(in srgb, 没有 10%, red)}'],
  [
    '里层算得出就换掉',
    'a{color:color-mix(in srgb, 没有, color-mix(in srgb, red, red))}',
    'a{color:color-mix(in srgb, 没有, rgba(255, 0, 0, 1))}',
  ],
  [
    '单独变换',
    'a{translate: 10px 20px; scale: 1.2 !important}',
    'a{transform: translate(10px, 20px) scale(1.2) !important}',
  ],
  ['两种变换都写的块不动', 'a{transform: none; rotate: 4deg}', 'a{transform: none; rotate: 4deg}'],
  [
    '关键帧里也改',
    '@keyframes k{to{rotate:x 5deg;scale:50% 1}}',
    '@keyframes k{to{transform: rotateX(5deg) scale(0.5, 1)}}',
  ],
  ['过渡跟着改名', 'a{transition:translate 1s,opacity 1s}', 'a{transition: transform 1s,opacity 1s}'],
  [
    '蒙版',
    'a{mask: url(a;b) add, url(b) subtract}',
    'a{mask: url(a;b) add, url(b) subtract;-webkit-mask: url(a;b), url(b);-webkit-mask-composite: source-over, source-out}',
  ],
])('样式文本：%s', (_, 原文, 期望) => {
  expect(改写(原文)).toBe(期望);
});

const 量 = (元素: Element) => {
  const { x, y, width, height } = 元素.getBoundingClientRect();
  // The element's own window computes the style, since half of the measured elements live in the
  // iframe.
  const 样式 = (元素.ownerDocument.defaultView as Window).getComputedStyle(元素);
  return { x, y, width, height, 颜色: 转通道(样式.color), 蒙版: 样式.maskImage };
};
/** 原生的混色写作 color(srgb …)，通道是 0 到 1。 */
const 转通道 = (颜色: string) => {
  const 数们 = (颜色.match(/[\d.]+/g) ?? []).map(Number);
  // Colours become whole numbers up to 255 and opacity becomes hundredths, so `color(srgb 1 0 0 /
  // 0.5)` and `rgba(255, 0, 0, 0.5)` both give 255, 0, 0, 50.
  return 数们.map((数, 序) => Math.round(颜色.startsWith('color(') && 序 < 3 ? 数 * 255 : 序 < 3 ? 数 : 数 * 100));
};

test('同一段页面，与原生结果一样：样式表、影子根、行内写入、变换的先后', async () => {
  const 搭建 = (根: Document) => {
    const 宿主 = 根.createElement('div');
    根.body.append(宿主);
    const 影子 = 宿主.attachShadow({ mode: 'open' });
    const 样式 = 根.createElement('style');
    样式.textContent = `
      .框 { container-type: inline-size; width: 60vw; }
      .内 { width: 50cqw; height: 10dvh; color: color-mix(in srgb, var(--主) 40%, white); transform: translateX(7px); }
      .静 { translate: 5px 6px; rotate: 10deg; width: 40px; height: 20px; }`;
    const 框 = 根.createElement('div');
    const 内 = 根.createElement('div');
    const 静 = 根.createElement('div');
    [框.className, 内.className, 静.className] = ['框', '内', '静'];
    框.append(内, 静);
    // The tree is attached before the inline writes: the first `rotate` picks up the sheet's
    // `translateX(7px)` from the computed style, which a detached element doesn't have.
    影子.append(样式, 框);
    // `rotate` is written before `translate`, yet the result must put `translate` first, as native
    // individual transforms do.
    内.style.setProperty('rotate', '20deg');
    内.style.translate = '12px 3px';
    内.style.scale = '1.5';
    // Clearing `scale` again must leave no trace of 1.5 in the combined transform.
    内.style.scale = '';
    内.style.maskImage = 'linear-gradient(red, transparent)';
    静.style.cssText = 'margin-left: 3cqi; color: color-mix(in srgb, var(--主), transparent)';
    return [框, 内, 静];
  };
  const 我们 = 搭建(document);
  const 原生 = 搭建(参照);
  // Resize observers report after the frame callbacks of the same frame, so the timeout inside the
  // frame waits until the container sizes are written.
  await new Promise((完成) => requestAnimationFrame(() => setTimeout(完成)));
  for (const [序, 元素] of 我们.entries()) {
    const 期望 = 量(原生[序] as Element);
    const 实际 = 量(元素);
    // One decimal place means that a difference below 0.05px passes.
    for (const 边 of ['x', 'y', 'width', 'height'] as const) expect(实际[边]).toBeCloseTo(期望[边], 1);
    expect([实际.颜色, 实际.蒙版]).toEqual([期望.颜色, 期望.蒙版]);
  }
  // 浏览器本来就会的写法也能得到同样的结果，所以还要确认走的是改写后的写法。
  expect((我们[1] as HTMLElement).getAttribute('style')).toMatch(
    /transform: translate\(12px, 3px\) rotate\(20deg\) matrix/,
  );
  // The first child of the shadow root is the style element, whose text must no longer hold the
  // newer syntax.
  expect(我们[1]?.getRootNode()).toHaveProperty(
    'firstChild.textContent',
    expect.not.stringMatching(/\ddvh|\dcqw|color-mix|rotate:/),
  );
});

test('主题变了，样式元素和行内的混色从原值重算；容器变窄，单位跟着变', async () => {
  const 下一帧 = () => new Promise((完成) => requestAnimationFrame(() => setTimeout(完成)));
  const 主题 = 创建元素('style', { textContent: ':root { --题: #000000 } :root[data-theme="dark"] { --题: #ffffff }' });
  document.body.append(主题);
  const 规则 = 创建元素('style', { textContent: '.字 { color: color-mix(in srgb, var(--题) 50%, transparent) }' });
  const 字 = 创建元素('p', { className: '字', style: { backgroundColor: 'color-mix(in srgb, var(--题) 50%, red)' } });
  const 容器 = 创建元素('div', { style: { width: '200px', containerType: 'size' }, children: 字 });
  document.body.append(规则, 容器);
  应用样式(字, { width: '50cqw' });
  const 现状 = () => [getComputedStyle(字).color, getComputedStyle(字).backgroundColor, 字.offsetWidth];
  await 下一帧();
  // Half black and half transparent gives opacity 0.5, half black and half red gives 255 / 2,
  // rounded to 128, and 50cqw of 200px is 100px.
  expect(现状()).toEqual(['rgba(0, 0, 0, 0.5)', 'rgb(128, 0, 0)', 100]);
  document.documentElement.dataset.theme = 'dark';
  应用样式(容器, { width: '120px' });
  await 下一帧();
  // With white in the variable, the mix with red has (255 + 0) / 2 = 128 in green and blue, and
  // 50cqw of 120px is 60px. Reaching these values takes the original text, since the rewritten one
  // has no variable left in it.
  expect(现状()).toEqual(['rgba(255, 255, 255, 0.5)', 'rgb(255, 128, 128)', 60]);
  // The hook after each test empties only the bodies, so the attribute on the root has to be
  // removed here.
  delete document.documentElement.dataset.theme;
});

test('组件共用的样式也被改写', async () => {
  const [{ 组件基类 }, { 创建共用样式 }] = await Promise.all([import('../base'), import('../base/shared-style')]);
  class 方块 extends 组件基类 {
    protected override 当加载时(): void {
      this.采用样式(创建共用样式(':host { color: color-mix(in srgb, red 50%, transparent); }'));
    }
  }
  组件基类.注册组件('test-shared-style', 方块);
  const 元素 = document.body.appendChild(new 方块());
  await expect.poll(() => getComputedStyle(元素).color).toBe('rgba(255, 0, 0, 0.5)');
});

test('关键帧：单独变换合进 transform；只动透明度的原样通过', () => {
  const 帧们 = (关键帧: Keyframe[] | PropertyIndexedKeyframes) => {
    // The inline `scale(2)` is what a frame without its own `transform` falls back on; it shows up
    // as `matrix(2, 0, 0, 2, 0, 0)`.
    const 元素 = 创建元素('div', { style: { transform: 'scale(2)' } });
    document.body.append(元素);
    return (元素.animate(关键帧, 1000).effect as KeyframeEffect).getKeyframes();
  };
  // A frame's own `transform: none` takes precedence over the element's `scale(2)`, so no matrix
  // follows the translation.
  expect(
    帧们([
      { translate: '0 10px', transform: 'none' },
      { translate: '0 0', transform: 'none' },
    ]),
  ).toMatchObject([{ transform: 'translate(0px, 10px)' }, { transform: 'translate(0px, 0px)' }]);
  // The second frame doesn't mention `rotate`, but the first one does, so it gets the neutral
  // `rotate(0deg)`.
  expect(帧们([{ rotate: '0deg' }, { height: '10dvh' }])[1]).toMatchObject({
    height: '10vh',
    transform: 'rotate(0deg) matrix(2, 0, 0, 2, 0, 0)',
  });
  // Three opacities and two heights must stay separate lists: the browser then puts the second
  // height at the end and leaves the middle frame with opacity alone.
  expect(帧们({ opacity: [0, 0.5, 1], height: ['1dvh', '2dvh'] })).toMatchObject([
    { opacity: '0', height: '1vh' },
    { opacity: '0.5' },
    { opacity: '1', height: '2vh' },
  ]);
});

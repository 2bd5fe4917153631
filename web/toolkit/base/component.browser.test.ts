/*
 * Tests how the base component loads, cleans up, refreshes and moves, how callers waiting on it
 * are settled, and how events cross shadow roots. 慢组件 writes each step to 经过 and pauses its
 * loading until the test calls a function from 放行, so a test can act in the middle of a load. 盒子
 * has replaceable content for the cases that need no pause.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { 创建元素, 组件基类 } from '.';

let 经过: string[] = [];
let 放行: (() => void)[] = [];

class 慢组件 extends 组件基类 {
  static {
    组件基类.注册组件('test-slow', 慢组件);
  }
  protected override async 当加载时(): Promise<void> {
    // Held from before the wait, so the check afterwards concerns this load and not one that came
    // later.
    const 信号 = this.渲染信号;
    经过.push('加载');
    this.注册清理(() => void 经过.push('清理一'));
    // Throws to show that a failing cleanup is reported and still lets the one registered before
    // it run.
    this.注册清理(() => {
      经过.push('清理二');
      throw new Error('清理失败');
    });
    this.监听冒泡事件('点', () => void 经过.push('听到'));
    await new Promise<void>((完成) => 放行.push(完成));
    经过.push(信号.aborted ? '已中止' : '完成');
    this.shadow.append(创建元素('p', { children: '内容' }));
  }
  protected override 当卸载时(): void {
    经过.push('卸载');
  }
}

class 盒子 extends 组件基类 {
  内容 = (): HTMLElement => 创建元素('p');
  static {
    组件基类.注册组件('test-box', 盒子);
  }
  protected override 当加载时(): void {
    this.shadow.append(this.内容());
  }
}

/**
 * A timer fires after the pending microtasks, so promise steps that are ready have run by then.
 */
const 等一轮 = () => new Promise((完成) => setTimeout(完成));
afterEach(async () => {
  document.body.replaceChildren();
  // Cleanup set off by the removal gets its turn here and writes to the old log before the log is
  // replaced.
  await 等一轮();
  经过 = [];
  放行 = [];
});

/**
 * Cleanups are expected in reverse order of registration.
 */
const 清理 = ['清理二', '清理一'];

// Removing or moving rejects the waiting caller with AbortError, while a refresh lets it wait for
// the new load. A refresh is also the one case without 卸载.
test.each([
  { 动作: '移走', 做: (组件: 慢组件) => 组件.remove(), 随后: [...清理, '卸载'], 等的人: 'AbortError' },
  {
    动作: '搬家',
    做: (组件: 慢组件) => void document.body.appendChild(创建元素('div')).append(组件),
    随后: [...清理, '卸载', '加载', '完成'],
    等的人: 'AbortError',
  },
  { 动作: '刷新', 做: (组件: 慢组件) => void 组件.刷新(), 随后: [...清理, '加载', '完成'], 等的人: '等到了' },
])('慢加载时$动作：立刻中止，等它结束后才轮到别的，不报告为错误', async ({ 做, 随后, 等的人 }) => {
  const 错误 = vi.spyOn(console, 'error').mockImplementation(() => undefined);
  错误.mockClear();
  const 组件 = new 慢组件();
  document.body.append(组件);
  await 等一轮();
  const 等待 = 组件.等待初始化().then(
    () => '等到了',
    (原因: Error) => 原因.name,
  );
  做(组件);
  await 等一轮();
  expect(经过).toEqual(['加载']);
  // The first release ends the aborted load, the second ends the load that follows it. After a
  // removal there is no second load, hence the optional call.
  for (const 第几次 of [0, 1]) {
    放行[第几次]?.();
    await 等一轮();
  }
  expect(经过).toEqual(['加载', '已中止', ...随后]);
  expect(await 等待).toBe(等的人);
  // An aborted load still appends its paragraph, so in the cases that load again a single p shows
  // that the leftover was cleared.
  expect([...组件.shadow.children].map((子) => 子.localName)).toEqual(['style', 'p']);
  expect(错误.mock.calls.map(([, 原因]) => String(原因))).toEqual(['Error: 清理失败']);
});

test('加载失败：要求渲染的人和等的人都知道；再渲染一次就好了', async () => {
  const 组件 = new 盒子();
  document.body.append(组件);
  组件.内容 = () => {
    throw new Error('坏了');
  };
  await expect(组件.刷新()).rejects.toThrow('坏了');
  await expect(组件.等待初始化()).rejects.toThrow('坏了');
  组件.内容 = () => 创建元素('p');
  await Promise.all([组件.刷新(), 组件.等待初始化()]);
});

test('事件穿过两层影子根：外层当作后代的听到，中间的不当作自己的', async () => {
  const [外, 中, 内] = [new 盒子(), new 盒子(), new 盒子()];
  外.内容 = () => 中;
  中.内容 = () => 内;
  document.body.append(外);
  await 内.等待初始化();
  外.监听冒泡事件('变化', (事件) => void 经过.push(`外 ${事件.detail} ${事件.composedPath()[0] === 内}`));
  中.监听发出事件('变化', () => void 经过.push('中'));
  内.监听发出事件('变化', () => void 经过.push('内'));
  // Listeners added from outside must survive a new render without doubling, so 内 is refreshed
  // before the event is sent.
  await 内.刷新();
  内.派发事件('变化', 7);
  expect(经过).toEqual(['内', '外 7 true']);
});

test('页面共用的动画在影子树里也会动', async () => {
  const 组件 = new 盒子();
  组件.内容 = () => 创建元素('p', { style: { animation: 'vorbel-breathe 1s infinite' } });
  document.body.append(组件);
  await 组件.等待初始化();
  expect(组件.shadow.getAnimations()).toHaveLength(1);
});

test('连着两次请求只重建一次，等着旧渲染的人等到新渲染', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const 组件 = new 慢组件();
  const 等待 = 组件.等待初始化();
  document.body.append(组件);
  const 再次 = 组件.请求渲染();
  await 等一轮();
  expect(经过).toEqual(['加载']);
  放行[0]?.();
  await Promise.all([等待, 再次]);
  expect(组件.shadow.querySelectorAll('p')).toHaveLength(1);
  // 重新渲染不会让监听器翻倍，普通事件也进不来。
  const 刷新 = 组件.刷新();
  await 等一轮();
  放行[1]?.();
  await 刷新;
  经过 = [];
  const 内部 = 组件.shadow.querySelector('p');
  内部?.dispatchEvent(new CustomEvent('点', { bubbles: true, composed: true }));
  // Has the same name but is not a CustomEvent, so the log must hold just the one entry from the
  // event before it.
  内部?.dispatchEvent(new Event('点', { bubbles: true, composed: true }));
  expect(经过).toEqual(['听到']);
});

test('创建元素：嵌套子内容、特性与属性、只读属性的报错', () => {
  const 片段 = document.createDocumentFragment();
  片段.append(document.createElement('i'));
  const 元素 = 创建元素('div', {
    'aria-label': '名字',
    title: '提示',
    style: { zIndex: 5, width: undefined, '--量': 3, cssFloat: 'left' },
    children: [null, false, 'a', 3, [document.createElement('b'), [片段]]],
  });
  // Style numbers are written without a unit, an undefined style is left out, and null and false
  // children leave no node.
  expect(元素.outerHTML).toBe(
    '<div aria-label="名字" title="提示" style="z-index: 5; --量: 3; float: left;">a3<b></b><i></i></div>',
  );
  expect(() => 创建元素('div', { dataset: {} as DOMStringMap })).toThrow('无法设置 div 元素属性: dataset');
});

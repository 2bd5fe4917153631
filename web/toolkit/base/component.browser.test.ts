import { afterEach, expect, test, vi } from 'vitest';
import { 创建元素, 组件基类 } from '.';

let 经过: string[] = [];
let 放行: (() => void)[] = [];

class 慢组件 extends 组件基类 {
  static {
    组件基类.注册组件('test-slow', 慢组件);
  }
  protected override async 当加载时(): Promise<void> {
    const 信号 = this.渲染信号;
    经过.push('加载');
    this.注册清理(() => void 经过.push('清理一'));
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

const 等一轮 = () => new Promise((完成) => setTimeout(完成));
afterEach(() => {
  document.body.replaceChildren();
  经过 = [];
  放行 = [];
});

test('慢加载时移走：先中止，等它结束后才清理和卸载，不报告为错误', async () => {
  const 错误 = vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const 组件 = new 慢组件();
  document.body.append(组件);
  await 等一轮();
  const 等待 = 组件.等待初始化();
  组件.remove();
  await expect(等待).rejects.toMatchObject({ name: 'AbortError' });
  expect(经过).toEqual(['加载']);
  放行[0]?.();
  await 等一轮();
  expect(经过).toEqual(['加载', '已中止', '清理二', '清理一', '卸载']);
  expect(错误).toHaveBeenCalledTimes(1); // 只有那个故意失败的清理
  错误.mockRestore();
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
  expect(元素.outerHTML).toBe(
    '<div aria-label="名字" title="提示" style="z-index: 5; --量: 3; float: left;">a3<b></b><i></i></div>',
  );
  expect(() => 创建元素('div', { dataset: {} as DOMStringMap })).toThrow('无法设置 div 元素属性: dataset');
});

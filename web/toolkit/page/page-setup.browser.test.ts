/*
 * Runs the theme and debug components in a real browser page, with service calls replaced by
 * spies. The tests share one page, one theme manager and one patched set of event methods, so
 * storage and the theme attribute are cleared before each test, while the manager's own state
 * carries over.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { cdp } from 'vitest/browser';
import { 环境变量 } from '../contracts/settings';
import { API管理器 } from '../request/api-manager';
import { 设置调试组件 } from './set-debug';
import { 设置主题组件 } from './set-theme';
import { 主题管理器 } from './theme-manager';

const 根 = document.documentElement;
const 系统主题 = matchMedia('(prefers-color-scheme: dark)').matches ? 'dark' : 'light';

beforeEach(() => {
  localStorage.clear();
  delete 根.dataset.theme;
});
afterEach(() => vi.restoreAllMocks());

async function 放进页面(元素: 设置主题组件 | 设置调试组件): Promise<void> {
  document.body.append(元素);
  await 元素.等待初始化();
}

// 要最先：只有这一页还没跟过系统。
test('打开时问不到服务，照样跟着系统，系统换了也换', async () => {
  vi.spyOn(API管理器, '请求postJson').mockResolvedValue({ status: 'unexpected', data: '断了' });
  await expect(主题管理器.初始化()).rejects.toThrow('加载主题失败');
  expect(根.dataset.theme).toBe(系统主题);
  const 换成 = (value: string) =>
    cdp().send('Emulation.setEmulatedMedia', { features: [{ name: 'prefers-color-scheme', value }] });
  // Switches to the opposite scheme first, so both steps are real changes, and ends on the one the
  // page started with.
  for (const 一种 of 系统主题 === 'dark' ? ['light', 'dark'] : ['dark', 'light']) {
    await 换成(一种);
    await expect.poll(() => 根.dataset.theme).toBe(一种);
  }
});

test.each<
  [名称: string, 本机: string | null, 从数据库加载: boolean, 服务主题: string | null, 结果: string, 问过服务: number]
>([
  ['本机选过就不问服务', '暗色', true, '亮色', 'dark', 0],
  ['本机存的不认识，问服务', '彩色', true, '暗色', 'dark', 1],
  ['没有登录，跟随系统', null, true, null, 系统主题, 1],
  ['只看本机', null, false, '暗色', 系统主题, 0],
])('%s', async (_名称, 本机, 从数据库加载, 服务主题, 结果, 问过服务) => {
  if (本机) localStorage.setItem('tovk-theme-local', 本机);
  const 请求 = vi
    .spyOn(API管理器, '请求postJson')
    .mockResolvedValue(
      服务主题 ? { status: 'success', data: { theme: 服务主题 } } : { status: 'fail', data: '未登录' },
    );
  await 放进页面(new 设置主题组件({ 从数据库加载 }));
  expect(根.dataset.theme).toBe(结果);
  expect(请求).toHaveBeenCalledTimes(问过服务);
});

test('主题没存成就换回来，但不盖住后来的选择', async () => {
  主题管理器.设置本机主题('亮色');
  let 存失败: (错误: Error) => void = () => undefined;
  // Each save stays pending until the test calls `存失败`, which holds the reject function of the
  // latest request.
  vi.spyOn(API管理器, '请求postJson').mockImplementation(() => new Promise((_, 失败) => (存失败 = 失败)));
  const 第一次 = 主题管理器.设置主题('暗色');
  expect(根.dataset.theme).toBe('dark');
  存失败(new Error('没存成'));
  await expect(第一次).rejects.toThrow('没存成');
  expect(根.dataset.theme).toBe('light');

  const 第二次 = 主题管理器.设置主题('亮色');
  // This later choice raises the counter, so the failure below finds a different number and leaves
  // the dark theme alone.
  主题管理器.设置本机主题('暗色');
  存失败(new Error('没存成'));
  await expect(第二次).rejects.toThrow();
  expect(根.dataset.theme).toBe('dark');
});

test('开发时记下整页事件，监听的去重和移除照旧', async () => {
  const 原环境 = 环境变量.NODE_ENV;
  环境变量.NODE_ENV = 'development';
  const 输出 = vi.spyOn(console, 'debug').mockImplementation(() => undefined);
  const 组件 = new 设置调试组件({ 排除事件: 'scroll,wheel' });
  await 放进页面(组件);
  // The component reads the environment only while loading, so it can be put back here.
  环境变量.NODE_ENV = 原环境;
  expect(localStorage.getItem('debug')).toBe('*');

  const 目标 = document.createElement('div');
  const 对象 = { 次数: 0, handleEvent: () => (对象.次数 += 1) };
  const 函数 = vi.fn(function (this: unknown) {
    expect(this).toBe(目标);
  });
  // The second bubble registration is a duplicate, so one bubble and one capture listener remain,
  // and one dispatch calls the function twice.
  for (const 捕获 of [false, false, true]) 目标.addEventListener('hello', 函数, 捕获);
  目标.addEventListener('hello', 对象);
  目标.addEventListener('scroll', 函数);
  目标.dispatchEvent(new CustomEvent('hello'));
  expect([函数.mock.calls.length, 对象.次数]).toEqual([2, 1]);

  目标.removeEventListener('hello', 函数);
  目标.removeEventListener('hello', 对象);
  目标.dispatchEvent(new CustomEvent('hello'));
  // Only the capture registration of the function is left: 2 + 1 = 3.
  expect([函数.mock.calls.length, 对象.次数]).toEqual([3, 1]);

  const 日志 = () => 输出.mock.calls.map((参数) => 参数.join(' ')).join('\n');
  await expect.poll(日志).toMatch(/监听事件: hello.*派发自定义事件: hello.*事件触发: hello/s);
  expect(日志()).not.toContain('scroll');

  组件.remove();
  await new Promise((完成) => setTimeout(完成, 50));
  输出.mockClear();
  // The capture listener is still attached and still runs through its wrapper, but nothing may be
  // logged.
  目标.dispatchEvent(new Event('hello'));
  expect(日志()).not.toContain('hello');
});

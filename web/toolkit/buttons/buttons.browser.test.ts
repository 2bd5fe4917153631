/*
 * Exercises the buttons in a real browser: single execution under double clicks, recovery after
 * failure, event timing, focus and the swap between icon and spinner. A helper attaches a button
 * and waits for its first render, so each test starts with the native button in place; the page is
 * emptied after each test.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { 创建图标 } from '../icons';
import { 主要按钮, type 按钮配置, 普通按钮 } from '.';

async function 放进页面(配置: 按钮配置): Promise<{ 按钮: 普通按钮; 原生: HTMLButtonElement }> {
  const 按钮 = new 普通按钮(配置);
  document.body.append(按钮);
  await 按钮.等待初始化();
  return { 按钮, 原生: 按钮.获得按钮元素() };
}

const 转圈 = (按钮: 普通按钮) => 按钮.shadow.querySelector('.转圈');

afterEach(() => document.body.replaceChildren());

describe('点击', () => {
  it.each([{ 自动加载: true }, { 自动加载: false }])('双击只运行一次：%o', async ({ 自动加载 }) => {
    let 放行 = () => {};
    const 点击处理函数 = vi.fn(
      () =>
        new Promise<void>((完成) => {
          // Hands the resolver to the test, which decides when the handler finishes.
          放行 = 完成;
        }),
    );
    const { 按钮, 原生 } = await 放进页面({ 文本: '保存', 自动加载, 点击处理函数 });
    const 点击 = vi.fn();
    按钮.addEventListener('点击', 点击);

    // Forced, because the first press may already have disabled the button and the normal
    // readiness checks would wait for it.
    await userEvent.dblClick(原生, { force: true });
    // With automatic loading the expected values are 1, true, true; without it 1, false, false,
    // where only the running flag stops the second press.
    expect([点击处理函数.mock.calls.length, 原生.disabled, 转圈(按钮) !== null]).toEqual([1, 自动加载, 自动加载]);
    expect(点击).not.toHaveBeenCalled();

    放行();
    await vi.waitFor(() => expect(点击).toHaveBeenCalledOnce(), 30_000);
    expect([原生.disabled, 转圈(按钮)]).toEqual([false, null]);
    原生.click();
    // No wait is needed, since the handler is called synchronously within the click.
    expect(点击处理函数).toHaveBeenCalledTimes(2);
  });

  it('失败后可以再按，不发出“点击”，错误有人报告', async () => {
    // Replaces the console method, so the reported error can be counted and stays out of the test
    // output.
    const 报告 = vi.spyOn(console, 'error').mockImplementation(() => undefined);
    const { 按钮, 原生 } = await 放进页面({
      点击处理函数: () => {
        throw new Error('存不下');
      },
    });
    const 点击 = vi.fn();
    按钮.addEventListener('点击', 点击);
    原生.click();
    await vi.waitFor(() => expect(报告).toHaveBeenCalledOnce(), 30_000);
    expect([原生.disabled, 点击.mock.calls.length]).toEqual([false, 0]);
    报告.mockRestore();
  });

  it('处理函数在事件派发期间就开始，可以拦住外层的点击', async () => {
    const 外层 = vi.fn();
    const { 原生 } = await 放进页面({ 点击处理函数: (事件) => 事件.stopPropagation() });
    // Body is an ancestor, so it would see the click if propagation were stopped too late.
    document.body.addEventListener('click', 外层);
    原生.click();
    document.body.removeEventListener('click', 外层);
    expect(外层).not.toHaveBeenCalled();
  });

  it('转圈期间的禁用不会丢掉键盘焦点', async () => {
    const { 按钮, 原生 } = await 放进页面({ 点击处理函数: () => new Promise((完成) => setTimeout(完成, 80)) });
    按钮.按钮聚焦();
    // Enter activates the focused native button, which is then disabled for about 80 ms while the
    // handler runs.
    await userEvent.keyboard('{Enter}');
    await vi.waitFor(() => expect(原生.disabled).toBe(false), 30_000);
    expect(按钮.shadow.activeElement).toBe(原生);
  });
});

it('转圈占用图标的位置，停下后图标回来', async () => {
  const 图标 = 创建图标('check');
  const { 按钮, 原生 } = await 放进页面({ 文本: '上传', 图标, 加载中: true });
  expect([转圈(按钮) !== null, 图标.isConnected, 原生.disabled, 原生.ariaBusy]).toEqual([true, false, true, 'true']);
  按钮.设置加载中(false);
  expect([转圈(按钮), 图标.isConnected, 原生.disabled]).toEqual([null, true, false]);
  按钮.设置图标();
  // Calling the setter without an argument removes the icon from the configuration and from the
  // page.
  expect(图标.isConnected).toBe(false);
});

it('三种尺寸的最小高度', async () => {
  const 高度们 = [];
  for (const 尺寸 of ['紧凑', '默认', '宽松'] as const) {
    const 按钮 = new 主要按钮({ 文本: '好', 尺寸 });
    document.body.append(按钮);
    await 按钮.等待初始化();
    高度们.push(按钮.获得按钮元素().offsetHeight);
  }
  expect(高度们).toEqual([36, 48, 44]);
});

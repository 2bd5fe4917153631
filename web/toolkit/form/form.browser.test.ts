/*
 * Exercises the form in a real browser with real controls, covering required values, late answers,
 * queued checks, submission, reset, descriptions and layout. A shared helper mounts a form, waits
 * until it has loaded and returns readers for the alert texts and the inner inputs. Tests steer
 * timing with validators whose promises they settle themselves, and the page body is emptied after
 * each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { 记住当前语言 } from '../contracts/language';
import { 复选框 } from './checkbox';
import { 复选框组 } from './checkbox-group';
import { 表单, type 表单配置, type 表单项配置 } from './form';
import { 数字输入框, 普通输入框 } from './inputs';

/**
 * With the default of 0 it still yields a full timer task, so promise callbacks that are already
 * queued run before the test goes on.
 */
const 等 = (毫秒 = 0) => new Promise((完成) => setTimeout(完成, 毫秒));

beforeEach(() => 记住当前语言('zh-CN'));
afterEach(() => document.body.replaceChildren());

async function 显示(项列表: 表单项配置[], 其他: Omit<表单配置, '项列表'> = {}) {
  const 元素 = new 表单({ 项列表, ...其他 });
  document.body.append(元素);
  await 元素.等待初始化();
  const 错误们 = () => [...元素.shadow.querySelectorAll('[role=alert]')].map((行) => 行.textContent);
  // The native input sits in the control's own shadow root, so the lookup passes through two
  // shadow trees.
  const 字段 = (键: string) => 元素.获得所有元素()[键]?.shadowRoot?.querySelector('input') as HTMLInputElement;
  return { 元素, 错误们, 字段 };
}

// Blank text, null and an empty array fail the required check, while 0 and false pass and leave
// their alerts empty. Focus lands on the first failing item, and the data keeps the two spaces
// untrimmed.
test('必填按值的种类判断，数据原样给出', async () => {
  const { 元素, 错误们 } = await 显示([
    { 键: '名', 标签: '名字', 必填: true, 组件: new 普通输入框({ 值: '  ' }) },
    { 键: '键名', 必填: true, 组件: new 数字输入框() },
    { 键: '零', 必填: true, 组件: new 数字输入框({ 值: 0 }) },
    { 键: '否', 必填: true, 组件: new 复选框() },
    { 键: '组', 标签: '组', 必填: true, 组件: new 复选框组({ 选项列表: ['甲'] }) },
  ]);
  expect(await 元素.校验()).toBe(false);
  expect(错误们()).toEqual(['名字为必填项', '键名为必填项', '', '', '组为必填项']);
  expect(元素.获得数据()).toEqual({ 名: '  ', 键名: null, 零: 0, 否: false, 组: [] });
  expect(元素.shadow.activeElement).toBe(元素.获得所有元素().名);
});

// The validator notes the abort but does not settle because of it. The call for "a" can therefore
// still answer after the one for "ab", and the form itself has to drop that answer.
test('慢校验器的旧回答不显示，只显示最新值的', async () => {
  const 回答 = new Map<unknown, (错误: string | null) => void>();
  const 中止的: unknown[] = [];
  const { 错误们, 字段 } = await 显示([
    {
      键: '名',
      变化时校验: true,
      组件: new 普通输入框(),
      校验器们: [
        (值, _数据, { 信号 }) => {
          信号.addEventListener('abort', () => 中止的.push(值));
          return new Promise((完成) => 回答.set(值, 完成));
        },
      ],
    },
  ]);
  字段('名').focus();
  await userEvent.keyboard('ab');
  await 等();
  expect(中止的).toContain('a');
  回答.get('ab')?.('新的错误');
  await 等();
  回答.get('a')?.('旧的错误');
  await 等();
  expect(错误们()).toEqual(['新的错误']);
});

// The listener writes a new value during the first report. That makes the finished run stale, so a
// second run follows and the event fires twice, while the caller gets a single result.
test('听到“校验”时改值：重新校验，报告的是改过的数据', async () => {
  const { 元素 } = await 显示([{ 键: '名', 组件: new 普通输入框({ 值: '旧' }), 校验器们: [async () => null] }]);
  const 报告: unknown[] = [];
  元素.addEventListener('校验', () => {
    报告.push(元素.获得项值('名'));
    if (报告.length === 1) 元素.设置项值('名', '新');
  });
  expect(await 元素.校验并获得数据()).toEqual({ 通过: true, 数据: { 名: '新' } });
  expect(报告).toEqual(['旧', '新']);
});

// This validator rejects as soon as it is aborted. Two calls for two requests show that the runs
// followed each other; runs that aborted one another would restart and push the count up.
test('同时要求两次整表校验，各得一个结果，不会互相中止下去', async () => {
  const 慢校验 = vi.fn((_值: unknown, _数据: unknown, { 信号 }: { 信号: AbortSignal }) => {
    return new Promise<null>((完成, 失败) => {
      信号.addEventListener('abort', () => 失败(信号.reason));
      setTimeout(() => 完成(null), 20);
    });
  });
  const { 元素 } = await 显示([{ 键: '名', 组件: new 普通输入框(), 校验器们: [慢校验] }]);
  expect(await Promise.all([元素.校验(), 元素.校验()])).toEqual([true, true]);
  expect(慢校验).toHaveBeenCalledTimes(2);
});

test('碰过以后每次变化都校验；依赖只传一层', async () => {
  const 次数: Record<string, number> = {};
  const 计数 = (键: string) => async () => {
    次数[键] = (次数[键] ?? 0) + 1;
    return null;
  };
  const { 字段 } = await 显示([
    { 键: '甲', 组件: new 普通输入框(), 校验器们: [计数('甲')], 校验防抖毫秒: 30 },
    { 键: '乙', 组件: new 普通输入框(), 校验器们: [计数('乙')], 依赖字段: ['甲'], 变化时校验: true },
    { 键: '丙', 组件: new 普通输入框(), 校验器们: [计数('丙')], 依赖字段: ['乙'], 变化时校验: true },
  ]);
  字段('甲').focus();
  await userEvent.keyboard('x');
  await 等(60);
  // 甲 is neither touched nor checked on change, so typing in it checks just 乙, which depends on
  // it. 丙 depends on 乙, whose own value did not change.
  expect(次数).toEqual({ 乙: 1 });
  字段('甲').blur();
  await 等();
  expect(次数.甲).toBe(1);
  字段('甲').focus();
  // Both insertions happen in one synchronous loop, well within the 30 ms debounce, so the first
  // pending check is aborted before its validator runs. The count goes from 1, after the blur, to
  // 2.
  for (const 字 of 'yz') document.execCommand('insertText', false, 字);
  await expect.poll(() => 次数.甲).toBe(2); // 两次击键，防抖后校验一次
  expect(次数.丙).toBeUndefined();
});

test('提交：期间禁用且不重入；失败交给调用者，然后恢复原状和焦点', async () => {
  const 禁着的 = new 普通输入框({ 禁用: true });
  const { 元素, 字段 } = await 显示([
    { 键: '甲', 组件: new 普通输入框({ 值: '1' }) },
    { 键: '乙', 组件: 禁着的 },
  ]);
  const 经过: unknown[] = [];
  for (const 事件 of ['提交开始', '提交结束']) {
    元素.addEventListener(事件, (项) => 经过.push([事件, (项 as CustomEvent).detail]));
  }
  字段('甲').focus();
  // The submit callback swaps in the real reject function, which lets the test inspect the locked
  // form first and fail the submission afterwards.
  let 拒绝: (错误: Error) => void = () => undefined;
  const 提交 = 元素.提交(() => new Promise((_, 失败) => (拒绝 = 失败)));
  await 等();
  expect([字段('甲').disabled, 元素.getAttribute('aria-busy')]).toEqual([true, 'true']);
  // The second call returns false without running its callback, so its marker is absent from the
  // recorded events below.
  expect(await 元素.提交(() => 经过.push('不该运行'))).toBe(false);
  await new Promise(requestAnimationFrame);
  拒绝(new Error('没网'));
  await expect(提交).rejects.toThrow('没网');
  expect([字段('甲').disabled, 禁着的.获得禁用(), 元素.获得正在提交()]).toEqual([false, true, false]);
  expect(元素.shadow.activeElement).toBe(元素.获得所有元素().甲);
  expect(经过).toEqual([
    ['提交开始', { 甲: '1', 乙: '' }],
    ['提交结束', { 成功: false }],
  ]);
});

test('重置回到最近的初始数据，只派发一次变化；重新连接后值和错误都在', async () => {
  const 组 = new 复选框组({ 选项列表: ['甲', '乙'] });
  const { 元素, 错误们, 字段 } = await 显示(
    [
      { 键: '名', 组件: new 普通输入框(), 校验器们: [async () => '不对'] },
      { 键: '组', 组件: 组 },
    ],
    { 初始数据: { 名: '起初', 没有这一项: 1 } },
  );
  // Replaces the default of 组 alone; 名 keeps the one from the constructor, and the later reset
  // shows both.
  元素.设置初始数据({ 组: ['乙'] });
  字段('名').focus();
  await userEvent.keyboard('!');
  await 元素.校验();
  元素.remove();
  await 等();
  document.body.append(元素);
  await 元素.等待初始化();
  expect(字段('名').value).toContain('!');
  expect(字段('名').getAttribute('aria-invalid')).toBe('true');
  expect(错误们()).toEqual(['不对', '']);
  组.设置值([]);
  const 变化 = vi.fn();
  元素.addEventListener('变化', 变化);
  元素.重置();
  expect(元素.获得数据()).toEqual({ 名: '起初', 组: ['乙'] });
  expect([变化.mock.calls.length, 元素.获得已修改(), 错误们()]).toEqual([1, false, ['', '']]);
});

test('说明和错误在控件里面也读得到；都没有时不留痕迹', async () => {
  const { 元素, 字段 } = await 显示([
    { 键: '甲', 标签: '名字', 必填: true, 帮助文本: '两个字', 组件: new 普通输入框() },
    { 键: '乙', 必填: true, 组件: new 普通输入框() },
  ]);
  const 描述 = (键: string) => {
    const 标识 = 字段(键).getAttribute('aria-describedby');
    // An id referenced by aria-describedby resolves within its own tree, so the description is
    // looked up in the root that holds the input.
    return 标识 && (字段(键).getRootNode() as ShadowRoot).getElementById(标识)?.textContent;
  };
  await 元素.校验();
  expect(['甲', '乙'].map(描述)).toEqual(['两个字；名字为必填项', '乙为必填项']);
  元素.重置();
  expect(['甲', '乙'].map(描述)).toEqual(['两个字', null]);
});

test('键重复或不存在时报错；560 像素一列，再宽两列', async () => {
  const 项 = { 键: '甲', 组件: new 普通输入框() };
  expect(() => new 表单({ 项列表: [项, 项] })).toThrow('表单项重复: 甲');
  const { 元素 } = await 显示([项, { 键: '乙', 组件: new 普通输入框() }]);
  expect(() => 元素.设置项值('丙', 1)).toThrow('表单项不存在: 丙');
  const { page } = await import('vitest/browser');
  await page.viewport(800, 600);
  const 列数 = (宽: number) => {
    元素.style.width = `${宽}px`;
    const 网格 = 元素.shadow.querySelector('[role=group]') as HTMLElement;
    return getComputedStyle(网格).gridTemplateColumns.split(' ').length;
  };
  // The container rule includes 560 itself. The viewport was set to 800 so that the media rule for
  // narrow windows does not apply and the form's own width decides.
  expect([列数(560), 列数(561)]).toEqual([1, 2]);
  await page.viewport(390, 844);
});

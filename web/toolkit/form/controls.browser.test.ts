/*
 * Runs the form controls in a real browser page, with key presses, focus moves and timers, and
 * checks the behaviour a form depends on. A table sends the listed controls through one shared
 * contract test; the tests after it cover what is particular to selects, growing text boxes,
 * multi-selects and the searchable select. The language is set to Chinese before each test because
 * expected texts are compared literally, and the page is emptied afterwards so no control or focus
 * carries over. Many steps wait briefly because blur is judged in a later task.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { 组件基类 } from '../base';
import { 记住当前语言 } from '../contracts/language';
import { 复选框 } from './checkbox';
import { 复选框组 } from './checkbox-group';
import { 可搜索下拉框 } from './combobox';
import type { 表单控件协议 } from './control';
import { 日期范围框 } from './date-range';
import { 密码输入框, 数字输入框, 普通输入框, 自动伸缩文本框 } from './inputs';
import { 多选下拉框 } from './multi-select';
import { 单选框组 } from './radio-group';
import { 普通下拉框 } from './select';
import { 开关组件 } from './switch';
import { 类型输入框 } from './typed-input';

const 选项列表 = [
  { 值: 'a', 文本: '甲' },
  { 值: 'b', 文本: '乙', 禁用: true },
  { 值: 'c', 文本: '丙' },
];
/**
 * With no argument it still yields one timer task, which lets timers already due, such as the blur
 * check, run first.
 */
const 等 = (毫秒 = 0) => new Promise((完成) => setTimeout(完成, 毫秒));

beforeEach(() => 记住当前语言('zh-CN'));
afterEach(() => document.body.replaceChildren());

/**
 * Required makes the optional contract members mandatory, so the shared test can call them without
 * checking that they exist.
 */
type 控件 = 组件基类 & Required<表单控件协议>;

/** 空值、先后写入的两个值、用键盘改变它的按键、改后的值。 */
const 控件表: [string, () => 控件, unknown, unknown, unknown, string, unknown][] = [
  ['普通输入框', () => new 普通输入框(), '', 'x', 'y', 'z{Tab}', 'yz'],
  ['密码输入框', () => new 密码输入框(), '', 'x', 'y', 'z{Tab}', 'yz'],
  ['数字输入框', () => new 数字输入框(), null, 0, 5, '{ArrowUp}', 6],
  ['自动伸缩文本框', () => new 自动伸缩文本框(), '', 'x', 'y', '{Enter}z{Tab}', 'y\nz'],
  ['普通下拉框', () => new 普通下拉框({ 选项列表, 占位符: '选' }), '', 'c', 'a', '{ArrowDown}{Enter}', 'c'],
  ['复选框', () => new 复选框({ 标签: '是' }), false, true, false, ' ', true],
  ['开关组件', () => new 开关组件(), false, true, false, ' ', true],
  ['复选框组', () => new 复选框组({ 选项列表: ['a', 'c'] }), [], ['a'], ['c'], ' ', ['a', 'c']],
  ['单选框组', () => new 单选框组({ 选项列表: ['a', 'c'] }), '', 'c', 'a', '{ArrowDown}', 'c'],
  ['多选下拉框', () => new 多选下拉框({ 选项列表 }), [], ['a'], ['c'], '{Enter}{Home} ', ['a', 'c']],
  ['可搜索下拉框', () => new 可搜索下拉框({ 选项列表 }), '', 'a', 'c', '{ArrowDown}{Enter}', 'a'],
  ['日期范围框', () => new 日期范围框(), ['', ''], ['2026-01-01', ''], ['2026-05-09', '2026-01-01'], '{ArrowUp}', null],
  ['类型输入框', () => new 类型输入框('text'), '', 'x', 'y', 'z{Tab}', 'yz'],
];

test.each(控件表)('%s 遵守控件协议', async (_名, 创建, 空值, 先, 后, 按键, 改后) => {
  const 控件 = 创建();
  const 变化 = vi.fn();
  控件.addEventListener('变化', (事件) => 变化((事件 as CustomEvent).detail));
  expect(控件.获得值()).toEqual(空值);
  // Value, disabled state and name are set before the control is connected; the checks after
  // loading prove that rendering picks them up instead of starting from defaults.
  控件.设置值(先);
  控件.设置禁用(true);
  控件.设置可访问名称('名字');
  expect(控件.获得值()).toEqual(先);
  // The extra button gives focus somewhere to go, both for the rows that end in Tab and for the
  // explicit focus move at the end.
  document.body.append(控件, document.createElement('button'));
  await 控件.等待初始化();

  const 里面 = () => [...控件.shadow.querySelectorAll<HTMLInputElement>('input, select, textarea, button')];
  expect(控件.获得值()).toEqual(先);
  expect(里面().every((元素) => 元素.disabled)).toBe(true);
  // A prefix match, because some controls add to the name: the date range turns 名字 into 名字开始 and
  // 名字结束.
  expect(控件.shadow.querySelector('[aria-label^="名字"]')).not.toBeNull();
  控件.设置禁用(false);
  控件.设置值(后);
  expect([控件.获得值(), 控件.获得禁用()]).toEqual([后, false]);
  // Up to here values were written only by code, and such writes must stay silent; a form would
  // otherwise mistake its own updates for user input.
  expect(变化).not.toHaveBeenCalled();

  控件.设置校验状态('错了', ['说明']);
  const 出错的 = 控件.shadow.querySelector('[aria-invalid=true]');
  const 描述 = 控件.shadow.getElementById(出错的?.getAttribute('aria-describedby') ?? '');
  expect(描述?.textContent).toBe('说明；错了');
  控件.设置校验状态(null, []);
  expect(控件.shadow.querySelector('[aria-describedby], [aria-invalid=true]')).toBeNull();
  // The reference is kept from before the reset, to show that the element itself left the tree and
  // not just the attribute pointing at it.
  expect(描述?.isConnected).toBe(false);

  const 失焦 = vi.fn();
  控件.addEventListener('失焦', 失焦);
  控件.聚焦();
  expect(控件.shadow.activeElement).not.toBeNull();
  // Lets work that a control schedules on receiving focus finish before the first key arrives.
  await 等(20);
  await userEvent.keyboard(按键);
  await 等();
  // The date range row has null here, so its resulting value isn't pinned; the next line still
  // requires the last event to carry the current value.
  if (改后 !== null) expect(控件.获得值()).toEqual(改后);
  expect(变化).toHaveBeenLastCalledWith(控件.获得值());
  (控件.nextElementSibling as HTMLElement).focus();
  await 等(10);
  // Rows ending in Tab have already moved focus to the button, so the call above changes nothing
  // for them; either way exactly one blur event is expected.
  expect(失焦).toHaveBeenCalledTimes(1);
  expect(document.activeElement).toBe(控件.nextElementSibling);
});

async function 连接<T extends 组件基类>(控件: T): Promise<T> {
  document.body.append(控件);
  await 控件.等待初始化();
  return 控件;
}

test('换选项：值还能选就不出声，否则清空并派发变化', async () => {
  const 下拉 = await 连接(new 普通下拉框({ 选项列表, 占位符: '选', 值: 'a' }));
  const 变化: unknown[] = [];
  下拉.addEventListener('变化', (事件) => 变化.push((事件 as CustomEvent).detail));
  下拉.设置选项列表([{ 值: 'a', 文本: '新甲' }]);
  下拉.设置选项列表([{ 值: 'a', 文本: '甲', 禁用: true }]);
  // The first replacement keeps 'a' selectable and stays silent. The second disables it, so the
  // value becomes '' and the only recorded event carries ''.
  expect([下拉.获得值(), 变化]).toEqual(['', ['']]);
});

test('文本框随内容长高，输入法选字的回车不算回车', async () => {
  const 文本框 = await 连接(new 自动伸缩文本框({ 回车提交: true }));
  const 字段 = 文本框.shadow.querySelector('textarea') as HTMLTextAreaElement;
  const 原高 = 字段.offsetHeight;
  文本框.设置值('一\n二\n三\n');
  // The text ends with a newline, so four lines must fit; the next check makes sure none of them
  // needs scrolling.
  expect(字段.offsetHeight).toBeGreaterThan(原高 + 40);
  expect(字段.scrollHeight).toBeLessThanOrEqual(字段.clientHeight);
  const 回车 = vi.fn();
  文本框.addEventListener('回车', 回车);
  字段.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', isComposing: true }));
  expect(回车).not.toHaveBeenCalled();
  字段.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  expect(回车).toHaveBeenCalledTimes(1);
});

test('多选面板：贴近下边时向上打开，换掉选中的选项会派发变化，禁用时关闭', async () => {
  const 多选 = await 连接(new 多选下拉框({ 选项列表, 值: ['a', 'c'] }));
  Object.assign(多选.style, { position: 'fixed', top: '700px', left: '0', width: '200px' });
  const 面板 = 多选.shadow.querySelector('[role=listbox]') as HTMLElement;
  多选.打开面板(false);
  // The field's top edge is at 700px, so a panel whose bottom is no lower than that has opened
  // upwards.
  expect(面板.getBoundingClientRect().bottom).toBeLessThanOrEqual(700);
  // The field starts at 0, yet the panel is kept 8px from the edge of the window.
  expect(面板.getBoundingClientRect().left).toBe(8);
  const 变化: unknown[] = [];
  多选.addEventListener('变化', (事件) => 变化.push((事件 as CustomEvent).detail));
  // Dropping 'a' shrinks ['a', 'c'] to ['c'] and fires once. The second refresh only adds 'd',
  // leaves the selection alone and must not fire again.
  多选.刷新列表(选项列表.slice(1));
  多选.刷新列表([...选项列表.slice(1), { 值: 'd', 文本: '丁' }]);
  expect(变化).toEqual([['c']]);
  多选.设置禁用(true);
  expect([多选.仍在展开状态(), 面板.checkVisibility()]).toEqual([false, false]);
});

test('多选下拉框的按键：绕回、禁用的到得了选不了、Escape 还回焦点', async () => {
  const 多选 = await 连接(new 多选下拉框({ 选项列表, 值: ['c'] }));
  多选.聚焦();
  // State carries over from row to row. Opening lands on the selected 丙, and ArrowDown wraps to 甲.
  // Space adds it, giving 'a,c'; 乙 is disabled, so Space there changes nothing. Home then ArrowUp
  // wraps back to 丙, where Enter removes 'c'. Escape puts focus on the trigger, whose text is the
  // count, and ArrowDown reopens at the selected 甲.
  for (const [按键, 焦点, 值, 开着] of [
    ['{Enter}', '丙', 'c', true],
    ['{ArrowDown}', '甲', 'c', true],
    [' ', '甲', 'a,c', true],
    ['{ArrowDown} ', '乙', 'a,c', true],
    ['{Home}{ArrowUp}{Enter}', '丙', 'a', true],
    ['{Home}{End}', '丙', 'a', true],
    ['{Escape}', '已选 1 项', 'a', false],
    ['{ArrowDown}', '甲', 'a', true],
  ] as const) {
    await userEvent.keyboard(按键);
    const 现状 = [多选.shadow.activeElement?.textContent, 多选.获得值().join(), 多选.仍在展开状态()];
    // The key sequence is repeated on both sides so that a failing comparison shows which row it
    // came from.
    expect([按键, ...现状]).toEqual([按键, 焦点, 值, 开着]);
  }
});

test('一帧之内路过可搜索下拉框：面板关上，焦点不被拉回去', async () => {
  const 下拉 = await 连接(new 可搜索下拉框({ 选项列表 }));
  const 下一个 = document.body.appendChild(document.createElement('button'));
  // 让帧抢在失焦的判断之前。
  const 下一帧们: FrameRequestCallback[] = [];
  // Holds back the frame callbacks instead of running them; push returns the new length, which
  // serves as the numeric handle the real function would return.
  const 帧 = vi.spyOn(window, 'requestAnimationFrame').mockImplementation((回调) => 下一帧们.push(回调));
  下拉.聚焦();
  // Restored at once, so only frames requested by 聚焦 are held back.
  帧.mockRestore();
  下一个.focus();
  // Runs synchronously after the focus move, before any timer task gets a turn, which is exactly
  // the order under test.
  for (const 回调 of 下一帧们) 回调(0);
  await expect.poll(() => 下拉.shadow.querySelector('input')?.ariaExpanded).toBe('false');
  expect(document.activeElement).toBe(下一个);
});

test('可搜索下拉框：三次击键只查一次；选中的文字不因后来的查询而消失', async () => {
  const 查询: string[] = [];
  const 下拉 = await 连接(
    new 可搜索下拉框({
      查询防抖毫秒: 40,
      加载选项命令: async (文字) => {
        查询.push(文字);
        if (文字 === 'bad') throw new Error('没网');
        return 文字 === 'xyz' ? [{ 值: 'z', 文本: '结果' }] : [];
      },
    }),
  );
  const 字段 = 下拉.shadow.querySelector('input') as HTMLInputElement;
  const 面板 = 下拉.shadow.querySelector('[role=listbox]') as HTMLElement;
  下拉.聚焦();
  // Inserted without awaiting, so all three edits fall inside the 40 ms debounce and lead to a
  // single query for 'xyz'. The '' in the expected list is the query made before typing.
  for (const 字 of 'xyz') document.execCommand('insertText', false, 字);
  await expect.poll(() => 面板.textContent).toBe('结果');
  expect(查询).toEqual(['', 'xyz']);
  // Typing and receiving results choose nothing; the value changes only when an option is picked.
  expect(下拉.获得值()).toBe('');
  await userEvent.keyboard('{ArrowDown}{Enter}');
  expect([下拉.获得值(), 字段.value]).toEqual(['z', '结果']);
  字段.select();
  await userEvent.keyboard('bad');
  await expect.poll(() => 面板.textContent).toBe('选项加载失败');
  字段.blur();
  await 等(10);
  // Leaving the field discards the unfinished 'bad': the text goes back to the label of the chosen
  // option, even though the latest query failed and returned no options.
  expect([字段.value, 下拉.获得值(), 面板.checkVisibility()]).toEqual(['结果', 'z', false]);
});

test('听到“搜索”后换选项，不抹掉正在打的字', async () => {
  const 下拉 = await 连接(new 可搜索下拉框({ 选项列表, 值: 'a' }));
  // The listener swaps the options while the keystroke is still being handled, and the new list no
  // longer holds the selected 'a'; neither may overwrite the field.
  下拉.addEventListener('搜索', (事件) => 下拉.设置选项列表([{ 值: 'n', 文本: (事件 as CustomEvent).detail }]));
  下拉.聚焦();
  await 等(10);
  await userEvent.keyboard('no');
  expect((下拉.shadow.querySelector('input') as HTMLInputElement).value).toBe('no');
});

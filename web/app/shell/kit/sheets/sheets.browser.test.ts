/*
 * Exercises the kit's sheets and some smaller controls in a real browser, inside a shadow root
 * made afresh for each test. The tests press buttons found by their text, send pointer events and
 * keys, then read back layout, focus, notices or request bodies. Promises whose reject is kept in
 * a variable let a test choose when a save fails. Cleanup ends the open layers and puts back
 * timers, mocks, globals, the keyboard height and local storage.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { 说着的, 说着的话 } from '../../../../../tests/notices';
import { 点一下 } from '../../../../../tests/pointer';
import { 创建元素 } from '../../../../toolkit/base';
import type { JSON对象 } from '../../../../toolkit/contracts/envelope';
import { 记住当前语言 } from '../../../../toolkit/contracts/language';
import { 错误提示 } from '../../../../toolkit/overlay/toast';
import { API管理器 } from '../../../../toolkit/request/api-manager';
import type { 用户档案 } from '../../data/profiles';
import { 结束全部交互层 } from '../../layers/interaction-layer';
import { 创建出生年份选择 } from '../../profile/birth-year';
import { 打开身体数据编辑 } from '../../profile/body-data';
import { 包装日期输入 } from '../date-input';
import { 健康内容来源, 创建参考来源说明 } from '../sources';
import { 创建面板按钮, 升起面板, 打开拖动面板 } from './drag-sheet';

let 根: ShadowRoot;

beforeEach(() => {
  记住当前语言('zh-CN');
  const 宿主 = document.body.appendChild(创建元素('div'));
  根 = 宿主.attachShadow({ mode: 'open' });
  // Vitest runs a function returned from beforeEach as cleanup after the test, so the host leaves
  // the page along with its shadow root.
  return () => 宿主.remove();
});
afterEach(() => {
  结束全部交互层();
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  document.documentElement.style.removeProperty('--软键盘高度');
  localStorage.clear();
});

/**
 * A dialog marked data-closing counts as closed although it is still in the tree.
 */
const 开着 = () => 根.querySelector('dialog[open]:not([data-closing])') !== null;
/**
 * Matches the whole text and does nothing when no button has it, so the expectations after a press
 * have to prove that it landed.
 */
const 按 = (文字: string) =>
  [...根.querySelectorAll('button')].find(({ textContent }) => textContent === 文字)?.click();

test('键盘上的“下一项”：换到的输入框不在底栏后面', () => {
  const 各项 = Array.from({ length: 20 }, () => 创建元素('input', { style: { display: 'block', height: '44px' } }));
  升起面板(根, { 标题: '装备', 内容: 各项, 底栏: 创建面板按钮('主要', '保存') });
  const 底栏的顶 = () => 根.querySelector('.kit-button')?.getBoundingClientRect().top ?? 0;
  for (const 一项 of 各项) {
    // focus() scrolls the field into view as moving on from the keyboard does, and the position is
    // measured straight away, field by field.
    一项.focus();
    expect(一项.getBoundingClientRect().bottom).toBeLessThan(底栏的顶());
  }
});

describe('拖动面板', () => {
  const 面板 = () => 根.querySelector('section') as HTMLElement;
  const 把手 = () => 根.querySelector('[data-sheet-handle]') as HTMLElement;
  const 打开 = (保存: (() => Promise<unknown>) | null = null) =>
    打开拖动面板(根, '面板', 创建元素('input'), 创建元素('div', { style: { height: '2000px' } }), 保存);
  // Plays one whole gesture on the handle: press at y 300, one move, then the ending. It returns
  // the transform read before the ending, while the panel still follows the finger.
  function 拖(距离: number, 结尾 = 'pointerup'): string {
    // The browser knows no active pointer behind a made-up event, and the real setPointerCapture
    // would throw for it.
    vi.spyOn(把手(), 'setPointerCapture').mockReturnValue();
    const 发 = (种类: string, clientY: number) =>
      把手().dispatchEvent(new PointerEvent(种类, { bubbles: true, isPrimary: true, clientY, detail: 1 }));
    发('pointerdown', 300);
    发('pointermove', 300 + 距离);
    const 拖着时 = 面板().style.transform;
    发(结尾, 300 + 距离);
    // A real release on the handle is followed by a click, which dispatched events do not bring
    // along, so it is sent by hand. A cancelled pointer gets none.
    if (结尾 === 'pointerup') 发('click', 300 + 距离);
    return 拖着时;
  }

  // Each row holds the distance, the ending, the offset shown and whether the panel stays. 80 px
  // stays and 81 closes; dragging up is held at 0; a cancelled drag stays even at 200; 0 px is a
  // plain tap on the handle, which closes.
  test.each([
    [80, 'pointerup', 80, true],
    [81, 'pointerup', 81, false],
    [-50, 'pointerup', 0, true],
    [200, 'pointercancel', 200, true],
    [0, 'pointerup', 0, false],
  ])('拖 %i 像素后 %s：跟着走了 %i，还开着 %s', (距离, 结尾, 走了, 还开着) => {
    打开();
    expect([拖(距离, 结尾), 开着()]).toEqual([`translateY(${走了}px)`, 还开着]);
    if (还开着) expect(面板().style.transform).toBe('translateY(0px)');
  });

  test('保存失败了留在原处，连按只存一次，再存成了才收起', async () => {
    let 失败: (错误: Error) => void = () => undefined;
    // Only the first call gets the promise that the test rejects. The second returns undefined,
    // which counts as saved and lets the panel close.
    const 保存 = vi.fn<() => Promise<unknown>>().mockReturnValueOnce(new Promise((_, 拒) => (失败 = 拒)));
    打开(保存);
    按('保存');
    // The label changes while saving, so the second press has to look for the new text.
    按('保存中…');
    expect(保存).toHaveBeenCalledOnce();
    // 这时写的不会送出去：不让写。
    根.querySelector('input')?.focus();
    expect(根.activeElement?.tagName).not.toBe('INPUT');
    失败(new Error('存不下'));
    await expect.poll(说着的话).toBe('存不下');
    expect(开着()).toBe(true);
    根.querySelector('input')?.focus();
    expect(根.activeElement?.tagName).toBe('INPUT');
    按('保存');
    await expect.poll(开着).toBe(false);
  });

  test.each<[string, () => unknown]>([
    ['叫“关闭”的“取消”', () => 按('关闭')],
    ['往下拖', () => 拖(200)],
    ['按把手', () => 把手().click()],
    ['按旁边', () => 面板().parentElement?.click()],
    ['Escape', () => userEvent.keyboard('{Escape}')],
  ])('保存着也关得上：%s；没存上，在人所在的地方说', async (_名, 关) => {
    let 失败: (错误: Error) => void = () => undefined;
    打开(() => new Promise((_, 拒) => (失败 = 拒)));
    按('保存');
    await 关();
    await expect.poll(() => 根.querySelector('dialog')).toBe(null);
    // Rejected only once the dialog has left the tree, so the notice has to be the one for someone
    // who has gone elsewhere. The pattern checks how it ends, since the name of the thing comes
    // first.
    失败(new Error('存不下'));
    await expect.poll(说着的话).toMatch(/没有成功：存不下$/);
  });

  test('从里面按住、拖到外面才松手：不算按旁边', () => {
    打开();
    const 旁边 = 面板().parentElement as HTMLElement;
    // The press starts in the panel and the click lands beside it, as when a text selection is
    // dragged out. Only a press that also starts outside may close.
    面板().dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
    旁边.click();
    expect(开着()).toBe(true);
    旁边.dispatchEvent(new PointerEvent('pointerdown'));
    旁边.click();
    expect(开着()).toBe(false);
  });

  test('按浮在旁边的一句话，不算按旁边：写着的还在', async () => {
    打开();
    // Stays for a minute, so it cannot vanish before the tap; that is why the test closes it
    // itself.
    const 一句 = 错误提示('存不下', 60_000);
    // 挡连点的走了，才按得到。
    await expect.poll(() => 根.querySelector('[popover][aria-hidden="true"]')).toBe(null);
    await 点一下(说着的()[0] as HTMLElement);
    expect(开着()).toBe(true);
    一句.关闭();
  });

  test('键盘升起时整个在它上面，“保存”也看得见', async () => {
    document.documentElement.style.setProperty('--软键盘高度', '400px');
    打开(async () => undefined);
    await expect.poll(() => 面板().getBoundingClientRect().bottom).toBe(innerHeight - 400);
    expect(面板().getBoundingClientRect().top).toBe(12);
    expect(page.getByRole('button', { name: '保存' }).element().getBoundingClientRect().bottom).toBeLessThan(444);
  });
});

describe('身体数据', () => {
  const 原有 = {
    _id: 'u1',
    gender: 'male',
    birthday: '1998-05-21',
    height: 170,
    weight: 60,
    activityLevel: 'very_active',
  };

  // Each row holds a name, the stored profile, the year to choose and the bodies expected to be
  // written. A null year leaves the select alone, while an empty one picks the blank option.
  test.each<[string, object | null, string | null, JSON对象[]]>([
    ['什么也没动：什么也不写', 原有, null, []],
    ['换了年份：只写它', 原有, '1990', [{ birthday: '1990-01-01' }]],
    ['不选年份', 原有, '', []],
    [
      '没有档案：看得见的都写',
      null,
      null,
      [{ _id: 'u1', gender: 'female', height: null, weight: null, activityLevel: 'moderate' }],
    ],
  ])('%s', async (_名, 档案, 年份, 写的) => {
    // The middle part carries the user id; the last row expects this u1 as _id although no profile
    // supplies it.
    API管理器.设置token(`头.${btoa('{"userId":"u1"}')}.签名`);
    const 写下: object[] = [];
    vi.stubGlobal('fetch', async (_地址: unknown, { body }: RequestInit = {}) => {
      const { data } = JSON.parse(String(body));
      // A body without data is treated as a read and answered with the profile or an empty list;
      // one with data is a write and gets recorded.
      if (!data) return Response.json({ status: 'success', data: { data: 档案 ? [档案] : [] } });
      // 什么时候改的，另有测试。
      写下.push(Object.fromEntries(Object.entries(data).filter(([名]) => !/At$|ersion|revision/.test(名))));
      return Response.json({ status: 'success', data: { data: [], updated: 1 } });
    });
    const 保存后 = vi.fn();
    打开身体数据编辑(根, 档案 as 用户档案 | null, 保存后);
    if (年份 !== null) (page.getByLabelText('出生年份').element() as HTMLSelectElement).value = 年份;
    按('保存');
    await expect.poll(开着).toBe(false);
    expect(写下).toEqual(写的);
    // Holds for the rows that write nothing as well: saving without changes still closes the
    // editor and calls back once.
    expect(保存后).toHaveBeenCalledOnce();
  });
});

test('出生年份从去年往前数一百二十年；更早的补在最后', () => {
  // Only Date is faked, so real timers go on running. With the clock in 2026 the list runs from
  // 2025 down to 1906, which is 120 years, and 1890 is added after them.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 5, 1) });
  const 选择 = 创建出生年份选择('1890-02-03', {});
  const 值们 = [...选择.options].map(({ value }) => value);
  expect([值们.slice(0, 2), 值们.slice(-2), 选择.value]).toEqual([['', '2025'], ['1906', '1890'], '1890']);
});

test('日期输入空着时说它是什么，填了就写成读得懂的日子', () => {
  const 输入 = 创建元素('input', { type: 'date', ariaLabel: '开始日期' });
  const 标签 = 包装日期输入(输入).querySelector('span');
  expect(标签?.textContent).toBe('开始日期');
  输入.value = '2026-03-01';
  // Setting value from a script fires no change event, so the test sends one.
  输入.dispatchEvent(new Event('change'));
  expect(标签?.textContent).toBe('2026年3月1日');
});

test('出处点开才看得见', () => {
  根.append(创建参考来源说明({ 文字: '仅供参考', 来源组: 健康内容来源.diet }));
  // checkVisibility also notices a hidden ancestor, which the link's own style would not show.
  const 样子 = () => [根.querySelector('button')?.ariaExpanded, 根.querySelector('a')?.checkVisibility()];
  expect(样子()).toEqual(['false', false]);
  根.querySelector('button')?.click();
  expect(样子()).toEqual(['true', true]);
});

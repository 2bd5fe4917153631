/*
 * Exercises the long-press gesture and its menu in a real browser, with events sent to a button
 * inside a shadow root. Clicks, long presses and menu choices are appended to 经过, so its contents
 * show both what happened and in which order. The gesture cases start on a fake clock moved
 * forward by 做, while the menu cases use real time.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { 创建元素 } from '../../../../toolkit/base';
import { 显示长按菜单 } from './bubble-menu';
import { 安装长按手势 } from './gesture';

let 根: ShadowRoot;
let 按钮: HTMLButtonElement;
let 经过: string[];

beforeEach(() => {
  经过 = [];
  const 宿主 = document.body.appendChild(创建元素('div'));
  根 = 宿主.attachShadow({ mode: 'open' });
  const style = { position: 'fixed', left: '170px', top: '400px', width: '40px', height: '40px', borderRadius: '50%' };
  按钮 = 根.appendChild(创建元素('button', { style, onclick: () => 经过.push('点击') }));
  // Vitest runs a function returned from beforeEach as cleanup, so each test starts without the
  // previous host.
  return () => 宿主.remove();
});
afterEach(() => vi.useRealTimers());

/** `晚到`：手机正忙，事件发生以后这么多毫秒才送来。 */
function 指针(种类: string, 更多: PointerEventInit = {}, 目标: Element = 按钮, 晚到 = 0): boolean {
  const 事件 = new PointerEvent(种类, { bubbles: true, composed: true, cancelable: true, isPrimary: true, ...更多 });
  // An event's timeStamp is read-only, so an own property covers it. It uses performance.now(),
  // which follows the fake clock in the gesture tests, and 晚到 moves it back to when the event
  // really happened.
  return 目标.dispatchEvent(Object.defineProperty(事件, 'timeStamp', { value: performance.now() - 晚到 }));
}

const 键 = (种类: string, repeat = false) =>
  按钮.dispatchEvent(new KeyboardEvent(种类, { key: 'Enter', repeat, bubbles: true, cancelable: true }));

describe('手势', () => {
  const 动作表 = {
    按下: () => 指针('pointerdown'),
    别的手指按下: () => 指针('pointerdown', { isPrimary: false }),
    移8: () => 指针('pointermove', { clientX: 8 }),
    移9: () => 指针('pointermove', { clientY: 9 }),
    // dispatchEvent returns false for a cancelled event, so the click follows only if nobody
    // prevented the pointerup.
    松手: () => 指针('pointerup') && 指针('click', { detail: 1 }),
    // After 300 ms on the clock, a stamp 200 ms in the past makes this a press of 100 ms, hence a
    // plain click.
    早就松了手: () => 指针('pointerup', {}, 按钮, 200) && 指针('click', { detail: 1 }),
    再来一次点击: () => 指针('click', { detail: 1 }),
    // click() produces a detail of 0, just like a click made with the keyboard.
    回车: () => 按钮.click(),
    被打断: () => 指针('pointercancel'),
    离开: () => 指针('pointerleave'),
    菜单键: () => 指针('contextmenu'),
    按下回车: () => 键('keydown'),
    回车连着来: () => 键('keydown', true),
    松开回车: () => 键('keyup'),
  };
  // A number moves the clock on by that many milliseconds; a name sends the matching events.
  const 做 = (...步骤们: (keyof typeof 动作表 | number)[]) => {
    for (const 步 of 步骤们) typeof 步 === 'number' ? vi.advanceTimersByTime(步) : 动作表[步]();
  };
  beforeEach(() => {
    // performance has to be faked along with the timers: the hold runs on setTimeout, but the
    // length of a press is judged by event times.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
    安装长按手势({ 元素: 按钮, 反馈元素: 按钮, 触发: () => 经过.push('长按') });
  });

  test.each<[string, Parameters<typeof 做>, string[]]>([
    ['200 毫秒是一点', ['按下', 200, '松手', 1000], ['点击']],
    ['300 毫秒是反悔', ['按下', 300, '松手', 1000], []],
    ['手机正忙，松手晚到了', ['按下', 300, '早就松了手', 1000], ['点击']],
    ['500 毫秒是长按', ['按下', 500, '松手'], ['长按']],
    ['只吞一次点击', ['按下', 500, '松手', '再来一次点击'], ['长按', '点击']],
    ['挪 8 像素还算', ['按下', '移8', 500], ['长按']],
    ['挪 9 像素不算', ['按下', '移9', 500], []],
    ['页面滚起来了', ['按下', 100, '被打断', 1000], []],
    ['第二根手指', ['别的手指按下', 500], []],
    ['系统的菜单先到', ['按下', 100, '菜单键', 1000, '松手'], ['长按']],
    ['系统的菜单后到', ['按下', 1200, '菜单键', '松手'], ['长按']],
    ['右键两回', ['菜单键', 1000, '菜单键'], ['长按', '长按']],
    ['松手落在菜单的遮罩上，之后右键', ['按下', 500, '离开', 1000, '菜单键'], ['长按', '长按']],
    ['回车点一下', ['按下回车', 100, '松开回车', 1000], ['点击']],
    ['按住回车', ['按下回车', 400, '回车连着来', 100, '回车连着来', '松开回车'], ['长按']],
    ['长按以后用键盘', ['按下', 500, '回车'], ['长按', '点击']],
  ])('%s', (_名, 步骤们, 结果) => {
    做(...步骤们);
    expect(经过).toEqual(结果);
  });

  test('环绕着元素画；按满就拿掉，半路松手就收回去', async () => {
    const 环 = () => 根.querySelector('svg');
    做('按下');
    const { x, y, width } = 环()?.getBoundingClientRect() ?? {};
    // The button is 40px wide at 170, 400 and the ring reaches 4px beyond it: 166, 396, a width of
    // 40 + 8 = 48 and a corner radius of 20 + 4 = 24.
    expect([x, y, width, 环()?.firstElementChild?.getAttribute('rx')]).toEqual([166, 396, 48, '24']);
    做(450);
    expect(环()).toBeNull();
    做('松手', '按下', 300, '松手');
    // After an unfinished press the ring is not gone at once. Its way back needs real time, hence
    // the switch of clocks and the polling.
    expect(环()).not.toBeNull();
    vi.useRealTimers();
    await expect.poll(环).toBeNull();
  });
});

describe('菜单', () => {
  const 菜单 = () => 根.querySelector<HTMLElement>('[role="menu"]');
  const 项 = (位置: number) => 根.querySelectorAll('[role="menuitemradio"]')[位置] as HTMLElement;
  const 打开 = () =>
    显示长按菜单(
      按钮,
      ['做了', '今天没做'].map((标签) => ({ 标签, 图标: 'check', 已选: false, 选择: () => 经过.push(标签) })),
    );

  test.each([
    ['贴着左边', 0, 400, { 左: 12, 箭头: 20, 在上: true }],
    ['上面放不下', 0, 110, { 左: 12, 箭头: 20, 在上: false }],
  ])('%s', (_名, 左, 上, 结果) => {
    Object.assign(按钮.style, { left: `${左}px`, top: `${上}px` });
    打开();
    // The offset values ignore the scale of the opening animation, so the position can be read
    // right away.
    const { offsetLeft, offsetTop, offsetHeight, firstElementChild } = 菜单() as HTMLElement;
    const 箭头 = Number.parseFloat((firstElementChild as HTMLElement).style.left);
    expect({ 左: offsetLeft, 箭头, 在上: offsetTop < 上 }).toEqual(结果);
    // The gap is 12px on either side; below, the button's height of 40 is added first.
    expect(offsetTop).toBe(结果.在上 ? 上 - offsetHeight - 12 : 上 + 40 + 12);
  });

  test('用键盘选，用 Esc 收起，焦点都回到原处', async () => {
    按钮.focus();
    for (const 按键 of ['{ArrowDown}{Enter}', '{Escape}']) {
      打开();
      await userEvent.keyboard(按键);
      // Opening focuses the first item and the arrow key moves on to the second, which Enter
      // picks. Esc in the second round adds nothing, so the same single entry is expected twice.
      expect([菜单(), 根.activeElement, 经过]).toEqual([null, 按钮, ['今天没做']]);
    }
  });

  test('打开它的那一按、收起它的那一按，都不会点到别的东西', () => {
    打开();
    // This click trails the opening press and is absorbed although it lands on an item. The menu's
    // parent is the overlay, so the press after it closes the menu, and the click that then falls
    // on the button is absorbed as well.
    指针('click', { detail: 1 }, 项(1));
    指针('pointerdown', {}, 菜单()?.parentElement as Element);
    指针('click', { detail: 1 });
    expect([菜单(), 经过]).toEqual([null, []]);
    打开();
    // A fresh press ends the wait for a trailing click, so the click that follows really chooses
    // the item.
    指针('pointerdown', {}, 项(0));
    指针('click', { detail: 1 }, 项(0));
    expect(经过).toEqual(['做了']);
  });

  test('锚点不在影子根里', () => {
    // The root of document.body is the document, not a shadow root, so the check throws before
    // anything is attached.
    expect(() => 显示长按菜单(document.body, [])).toThrow('气泡菜单锚点必须位于 Shadow DOM 内');
  });
});

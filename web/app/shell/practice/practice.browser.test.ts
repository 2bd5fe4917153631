/*
 * Runs practice sessions, single cards and the idle queue in a real browser and judges them by
 * their effects: which buttons respond, where focus goes and what is left behind. Each test gets a
 * fresh shadow root with two buttons whose clicks are logged in a shared array. Analytics and the
 * current user id are mocked, so reported events can be compared. Cleanup waits until no teaching
 * is active, because that state belongs to the whole page and would otherwise leak into the next
 * test.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { 创建元素 } from '../../../toolkit/base';
import { 记住当前语言 } from '../../../toolkit/contracts/language';
import { 记录漏斗事件 } from '../analytics/funnel';
import { 写入强制引导标记 } from '../data/first-run';
import { 底部导航栏 } from '../frame/bottom-bar';
import { 关闭交互层, 打开交互层, 结束全部交互层 } from '../layers/interaction-layer';
import { 获得最上层交互层 } from '../layers/layer-records';
import { 教学进行中 } from '../layers/teaching';
import type { 教学卡片 } from './card';
import { 邀请首次练习 } from './first-practice';
import { 等空闲再提示 } from './idle';
import { 打开练习会话, type 练习会话 } from './session';
import { 进度指引 } from './spotlight';
import { 展示用到才教卡片, 显示用到才教气泡, type 用到才教目标 } from './tips';

vi.mock('../analytics/funnel', () => ({ 记录漏斗事件: vi.fn() }));
vi.mock('../session/current-user', async (原来的) => ({ ...(await 原来的<object>()), 获得当前用户id: () => '我' }));

const 等到 = <T>(看: () => T) => expect.poll(看, { interval: 10 });
const 歇 = (毫秒: number) => new Promise((完成) => setTimeout(完成, 毫秒));
let 根: ShadowRoot;
let 甲: HTMLButtonElement;
let 乙: HTMLButtonElement;
let 按过: string[];

/**
 * Descends into open shadow roots, which querySelectorAll does not cross; a card that is found is
 * not searched further.
 */
const 卡片们 = (范围: ParentNode = 根): 教学卡片[] =>
  [...范围.querySelectorAll('*')].flatMap((元素) =>
    元素.localName === 'vorbel-diet-teaching' ? [元素 as 教学卡片] : 元素.shadowRoot ? 卡片们(元素.shadowRoot) : [],
  );
async function 卡片(标题: string): Promise<教学卡片> {
  // Expects exactly one card, with this title and operable, so a leftover second card fails the
  // wait as well.
  await 等到(() => 卡片们().map((卡) => `${卡.画面.标题} ${卡.卡片可操作状态()}`)).toEqual([`${标题} 可操作`]);
  return 卡片们()[0] as 教学卡片;
}
const 零件 = (卡: 教学卡片, 选择器: string) => 卡.shadow.querySelector(选择器) as HTMLElement;
const 按卡片 = async (标题: string, 选择器 = '.primary') => 零件(await 卡片(标题), 选择器).click();
const 指针 = (元素: Element, 类型: string) =>
  元素.dispatchEvent(new PointerEvent(类型, { bubbles: true, composed: true, isPrimary: true }));

/** 答脚本的结果，或者它抛出的话。 */
function 练<T>(脚本: (练习: 练习会话) => Promise<T>) {
  const 退出后 = vi.fn();
  const 结局 = vi.fn<(结局: T | string) => void>();
  const 运行 = async (练习: 练习会话) => {
    练习.页面(甲, 乙);
    const 跑 = 脚本(练习);
    // A separate listener records the value or message, while the await below still passes a
    // failure on to the session.
    跑.then(结局, (错误: Error) => 结局(错误.message));
    await 跑;
  };
  // The outcome is undefined while the script is running, and also when it resolved without a
  // value.
  return { 练习: 打开练习会话(根, '电话', 运行, true, 退出后), 退出后, 结局: () => 结局.mock.calls[0]?.[0] };
}

beforeEach(async () => {
  await page.viewport(390, 700);
  localStorage.clear();
  记住当前语言('zh-CN');
  vi.mocked(记录漏斗事件).mockClear();
  按过 = [];
  根 = document.body.appendChild(创建元素('div')).attachShadow({ mode: 'open' });
  // The log is written from onclick, the very property 等操作 replaces, so a click that completes
  // such a step is not logged.
  [甲, 乙] = ['甲', '乙'].map((名) => 创建元素('button', { children: 名, onclick: () => void 按过.push(名) })) as [
    HTMLButtonElement,
    HTMLButtonElement,
  ];
  根.append(甲, 乙);
});

afterEach(async () => {
  vi.useRealTimers();
  结束全部交互层();
  根.host.remove();
  await 等到(教学进行中).toBe(false);
});

test.each([[true], [false]])('减弱动效的设备上，预览动效是 %s，卡片就动不动', async (预览动效) => {
  // Simulates a device that asks for reduced motion; the preview flag has to win over it.
  vi.spyOn(window, 'matchMedia').mockReturnValue({ matches: true } as MediaQueryList);
  const 动了 = vi.spyOn(Element.prototype, 'animate');
  // Opened directly, because the 练 helper passes true for the preview flag.
  打开练习会话(根, '电话', (练习) => 练习.讲解(甲, '看', ''), 预览动效);
  await 卡片('看');
  expect(动了.mock.contexts.some((元素) => (元素 as Element).matches('.companion'))).toBe(预览动效);
  vi.restoreAllMocks();
});

describe('交互锁', () => {
  test('目标旁边点不动，Escape 也不退出；Tab 只在目标和卡片之间转', async () => {
    const { 结局, 退出后 } = 练((练习) => 练习.等操作(甲, '点甲', ''));
    const 卡 = await 卡片('点甲');
    await userEvent.click(乙);
    await userEvent.keyboard('{Escape}');
    const 焦点们 = [];
    for (const shift of [false, false, false, true]) {
      await userEvent.tab({ shift });
      // Index 0 is the target, 1 its neighbour and 2 the card's exit button; -1 would mean that
      // focus went somewhere else.
      焦点们.push([甲, 乙, 零件(卡, '.exit')].findIndex((元素) => 元素.matches(':focus')));
    }
    expect([焦点们, 按过, 退出后.mock.calls]).toEqual([[0, 2, 0, 2], [], []]);
    // Focus was on the exit button, so one more Tab returns to the target, where Enter produces
    // the click that completes the step.
    await userEvent.tab();
    await userEvent.keyboard('{Enter}');
    await 等到(() => 卡片们()).toEqual([]);
    await 等到(() => 甲.onclick).toBe(null);
    expect([结局(), 按过]).toEqual([undefined, []]);
  });

  test('浏览器的后退键不拦', async () => {
    练((练习) => 练习.讲解(甲, '看', ''));
    await 卡片('看');
    const 按键 = (altKey: boolean) =>
      document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowLeft', altKey, cancelable: true }));
    // dispatchEvent answers false once preventDefault was called: the plain arrow key is blocked,
    // and the one with Alt passes.
    expect([按键(false), 按键(true)]).toEqual([false, true]);
  });

  test.each<[string, (卡: 教学卡片) => unknown]>([
    ['卡片隐藏', (卡) => 卡.setAttribute('hidden', '')],
    ['卡片隐藏', () => 打开交互层(根, 创建元素('div'), 创建元素('div'), 'confirm')],
    ['在屏幕外', (卡) => 零件(卡, '.bubble').style.setProperty('translate', '0 2000px')],
  ])('%s（%#）：从第一下算起 1.5 秒后放行，只记一次', async (reason, 弄坏) => {
    练((练习) => 练习.讲解(甲, '看', ''));
    const 卡 = await 卡片('看');
    // Only Date is faked, since the fallback measures with Date.now; real timers keep running.
    vi.useFakeTimers({ toFake: ['Date'] });
    弄坏(卡);
    // The clicks fall at 0, 1499, 1500 and 1501 ms. The first one starts the clock, so the third
    // is the first to get through.
    const 放行了 = [0, 1499, 1, 1].map((毫秒) => {
      vi.advanceTimersByTime(毫秒);
      乙.click();
      return 按过.length;
    });
    expect(放行了).toEqual([0, 0, 1, 2]);
    expect(vi.mocked(记录漏斗事件).mock.calls).toEqual([['我', 'teaching_lock_released', { reason }]]);
  });
});

describe('练习', () => {
  // The steps that wait for a person, shared by the tests for leaving midway and for a lost
  // target.
  const 各步: Record<string, (练习: 练习会话) => Promise<unknown>> = {
    等操作: (练习) => 练习.等操作(甲, '这一步', ''),
    讲解: (练习) => 练习.讲解(甲, '这一步', ''),
    等长按: (练习) => 练习.等长按(甲, 甲, '这一步', ''),
    等点选: (练习) => 练习.等点选(甲, '这一步', '', 1, () => undefined),
    漫画讲解: (练习) => 练习.漫画讲解(甲, '这一步', '', '好'),
    完成: (练习) => 练习.完成(甲, '这一步', ''),
  };

  test.each(Object.entries(各步))('在%s时退出：什么也不留下', async (_, 这一步) => {
    const 清理 = vi.fn();
    // 乙 starts with a value of its own and 甲 with none, so the check below shows that pre-locking
    // restores the old state instead of just clearing it.
    乙.ariaDisabled = 'false';
    const { 练习, 结局, 退出后 } = 练((练习) => {
      练习.预锁(甲, 乙);
      练习.清理(清理);
      return 这一步(练习);
    });
    await 按卡片('这一步', '.exit');
    await 等到(() => 退出后.mock.calls.length).toBe(1);
    乙.click();
    expect([结局(), 甲.ariaDisabled, 乙.ariaDisabled, 按过]).toEqual(['练习已退出', null, 'false', ['乙']]);
    // The text 甲乙 shows that leaving did not bring up the failure page.
    expect([清理.mock.calls.length, 练习.内容.textContent, 教学进行中()]).toEqual([1, '甲乙', false]);
  });

  test('没有卡片时从右上角出得去，锁也不拦；脚本开了层，出口跟到上面', async () => {
    // The layer fills the viewport, so the click on the exit can only land if the exit has moved
    // onto the layer.
    const 层 = 创建元素('div', { style: { position: 'fixed', inset: '0' } });
    const { 练习, 退出后 } = 练(async (练习) => {
      await 练习.讲解(甲, '看', '');
      打开交互层(练习.宿主, 层, 层, 'detail');
      // Never settles, which leaves the session open with no card on screen.
      await new Promise(() => undefined);
    });
    await 卡片('看');
    const 出口 = page.getByRole('button', { name: '退出教学' });
    expect(练习.shadow.querySelector('[data-flow-exit]')?.checkVisibility()).toBe(false);
    await 按卡片('看');
    await 等到(() => 层.isConnected).toBe(true);
    await userEvent.click(出口);
    await 等到(() => 退出后.mock.calls.length).toBe(1);
  });

  test.each(Object.entries(各步))('%s的目标没了：不再干等，给一条出路', async (_, 这一步) => {
    const { 退出后 } = 练(这一步);
    await 卡片('这一步');
    甲.remove();
    await page.getByRole('button', { name: '返回教程列表' }).click();
    await 等到(() => 退出后.mock.calls.length).toBe(1);
  });

  test('卡片还没出来目标就没了，脚本开的层也一起收掉', async () => {
    const 层 = 创建元素('div');
    练(async (练习) => {
      打开交互层(练习.宿主, 层, 层, 'fade');
      const 这一步 = 练习.等操作(甲, '点甲', '');
      // The target goes away in the same turn in which the step starts, before the script waits
      // for it.
      甲.remove();
      await 这一步;
    });
    await expect.element(page.getByText('练习暂时没打开')).toBeVisible();
    expect([甲.ariaDisabled, 层.isConnected]).toEqual([null, false]);
  });

  test('做完的一步、提示和被赶上的卡片，目标没了都不算失败', async () => {
    const { 结局, 退出后 } = 练(async (练习) => {
      const 丙 = 练习.内容.appendChild(创建元素('p', { children: '丙' }));
      // The timer puts the removal after the click that completes the step; from then on a missing
      // target must not count as a failure.
      甲.addEventListener('click', () => setTimeout(() => 甲.remove()));
      await 练习.等操作(甲, '点甲', '');
      await 练习.提示({ 目标: 丙, 标题: '提示', 说明: '', 形式: '指引' });
      丙.remove();
      await 练习.指引.等待(60);
      // Not awaited, so the completion card overtakes this one. Its promise stays open until the
      // session ends, which is why the exit message gets logged.
      练习.讲解(丙, '来不及', '').catch((错误: Error) => 按过.push(错误.message));
      await 练习.完成(乙, '会了', '');
      return '走完了';
    });
    await 卡片('点甲');
    甲.click();
    // 完成 is sent as step 3, whatever step count was current before it.
    expect(零件(await 卡片('会了'), '.trail').ariaLabel).toBe('已完成 3 / 3 步');
    await userEvent.keyboard('{Enter}');
    await 等到(() => 退出后.mock.calls.length).toBe(1);
    expect([结局(), 按过]).toEqual(['走完了', ['练习已退出']]);
  });

  test('别人先让卡片退场，这一步照样做完，下一张照样出来', async () => {
    const { 练习 } = 练(async (练习) => {
      await 练习.等点选(甲, '选', '', 1, (做到了) => {
        // Starts the card's exit and the completion in the same click, so both deal with one card
        // at once.
        甲.onclick = () => void Promise.all([练习.指引.退场(), 做到了()]);
      });
      // Reports success while still registering, before the card is due, so no card may appear;
      // the count taken after 60 ms confirms it.
      await 练习.等点选(甲, '已经选好了', '', 1, (做到了) => 做到了());
      await 练习.指引.等待(60);
      按过.push(`${卡片们().length} 张`);
      await 练习.讲解(乙, '下一张', '');
    });
    await 卡片('选');
    甲.click();
    expect(await 练习.指引.退场()).toBe(false);
    await 卡片('下一张');
    expect([按过, 甲.ariaDisabled]).toEqual([['0 张'], null]);
  });

  test('挂在正在关的层里的卡片，不跟着它消失', async () => {
    练(async (练习) => {
      const 层 = 创建元素('div');
      打开交互层(练习.宿主, 层, 层, 'fade');
      await 练习.提示({ 目标: 甲, 标题: '还在', 说明: '', 形式: '指引' });
      关闭交互层(层, true);
      按过.push('关了');
    });
    await 等到(() => 按过).toEqual(['关了']);
    await 卡片('还在');
  });

  // The two values sit on either side of the hold threshold: 449 ms must not count and 450 ms
  // must.
  test.each([
    [449, false],
    [450, true],
  ])('按住 %i 毫秒；点一下不算，八秒后可以跳过', async (毫秒, 按到了) => {
    const { 练习 } = 练(async () => undefined);
    await 等到(() => 练习.内容.contains(甲)).toBe(true);
    // Faked before the step starts, so that the hold and the skip delay both run on the fake
    // clock.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const 这一步 = 练习.等长按(甲, 甲, '长按', '');
    await vi.advanceTimersByTimeAsync(20);
    const 跳过 = 零件(卡片们()[0] as 教学卡片, '.skip');
    甲.click();
    指针(甲, 'pointerdown');
    vi.advanceTimersByTime(毫秒);
    指针(甲, 'pointerup');
    expect(跳过.hidden).toBe(true);
    // Brings the time since the press to 8000 ms. After a hold of 450 ms the step is already
    // settled, and the skip click must not turn its answer into false.
    vi.advanceTimersByTime(8000 - 毫秒);
    跳过.click();
    expect([await 这一步, 按过]).toEqual([按到了, []]);
  });

  test('禁止退出只是没有按钮，返回照样能走', async () => {
    const { 结局 } = 练((练习) => {
      练习.禁止退出();
      return 练习.讲解(甲, '看', '');
    });
    expect(零件(await 卡片('看'), '.exit').hidden).toBe(true);
    // A dialog receives cancel on a close request such as the back key, so this takes the path
    // that does not need the card's button.
    获得最上层交互层()?.对话框.dispatchEvent(new Event('cancel', { cancelable: true }));
    await 等到(结局).toBe('练习已退出');
  });

  test('打字打到一半退出', async () => {
    const 框 = 创建元素('input');
    // At 90 ms per character the text needs 18 seconds, which leaves time to exit midway. Each
    // emoji is two UTF-16 units, so the pattern also proves that none is cut in half.
    const { 练习, 结局 } = 练((练习) => 练习.打字(框, '🙂'.repeat(200)));
    await 等到(() => 框.value).toMatch(/^(🙂){2,}$/u);
    练习.退出();
    await 等到(结局).toBe('练习已退出');
  });
});

describe('真页面上的卡片', () => {
  const 一条 = (功能: 用到才教目标['功能'], 目标 = 甲): 用到才教目标 => ({ 功能, 目标, 标题: 功能, 说明: '' });
  const 讲 = (...各条: 用到才教目标[]) => 显示用到才教气泡(根, 各条, { 排队: false });

  test('提示一条接一条，讲过的不再讲', async () => {
    讲(一条('gear-result'));
    await 卡片('gear-result');
    甲.click();
    await 按卡片('gear-result');
    await 等到(教学进行中).toBe(false);
    // The first entry was already taught above, so the queue has to open with voice.
    讲(一条('gear-result'), 一条('voice'), 一条('chat'));
    await 卡片('voice');
    // 通话里的挂断随时按得到，别的提示先要人看完。
    甲.click();
    await 按卡片('voice');
    await 按卡片('chat', '.exit');
    await 等到(教学进行中).toBe(false);
    甲.click();
    // The click under gear-result was blocked; the one under voice and the one after the last card
    // went through.
    expect(按过).toEqual(['甲', '甲']);
    expect(
      vi.mocked(记录漏斗事件).mock.calls.flatMap(([, 名, 字段]) => (名 === 'feature_tip_done' ? 字段 : [])),
    ).toEqual([
      { feature: 'gear_result', how: 'done' },
      { feature: 'voice', how: 'done' },
      { feature: 'chat', how: 'closed' },
    ]);
  });

  test('新的提示换掉旧的；页面藏起来，提示和锁跟着走', async () => {
    const 旧的 = 展示用到才教卡片(根, 一条('voice'));
    await 卡片('voice');
    讲(一条('chat', 乙));
    await 卡片('chat');
    expect(await 旧的).toBe('关闭');
    // The host stays in the document but loses its layout, which the card's regular check takes as
    // leaving the page.
    根.host.setAttribute('hidden', '');
    await 等到(() => [教学进行中(), 卡片们()]).toEqual([false, []]);
  });

  test('练习里不讲，也不算讲过', async () => {
    const { 练习, 退出后 } = 练(async (练习) => 练习.指引.挂起操作限制());
    await 等到(() => 练习.内容.contains(甲)).toBe(true);
    讲(一条('voice'));
    await 歇(700);
    expect(卡片们()).toEqual([]);
    练习.退出();
    await 等到(() => 退出后.mock.calls.length).toBe(1);
    // The 练 helper moved 甲 into the session's content, so it has to come back before a tip can
    // point at it.
    根.append(甲);
    讲(一条('voice'));
    await 卡片('voice');
  });

  test('邀请等面板关上才来，不答应也只来一次', async () => {
    const [层, 打开] = [创建元素('div'), vi.fn()];
    打开交互层(根, 层, 层, 'sheet');
    邀请首次练习(根, '我', 'diet', 打开);
    await 歇(200);
    expect(卡片们()).toEqual([]);
    关闭交互层(层, true);
    await 按卡片('第一次记饮食？', '.exit');
    await 等到(教学进行中).toBe(false);
    // The diet invitation was declined and counts as used, so the memory card is the only one to
    // come.
    邀请首次练习(根, '我', 'diet', 打开);
    邀请首次练习(根, '我', 'memory', 打开);
    await 按卡片('第一次来看记忆？');
    await 等到(() => 打开.mock.calls.length).toBe(1);
  });

  test('邀请在眼前，底栏照样按得动，别处不行；走开的人焦点不被拉回来', async () => {
    const 底栏 = 根.appendChild(new 底部导航栏((页) => void 按过.push(页)));
    await 底栏.等待初始化();
    const 我的 = [...底栏.shadow.querySelectorAll('button')].at(-1) as HTMLElement;
    // Gives the card a place to return focus to, so the last check can show that it leaves the
    // bar's focus alone.
    甲.focus();
    邀请首次练习(根, '我', 'diet', vi.fn());
    await 卡片('第一次记饮食？');
    甲.click();
    我的.focus();
    我的.click();
    expect(按过).toEqual(['profile']);
    // Nobody pressed anything on the card; the 100 ms check notices that it is gone and releases
    // the lock.
    卡片们()[0]?.remove();
    await 等到(教学进行中).toBe(false);
    expect(底栏.shadow.activeElement).toBe(我的);
  });

  test('排队：同一个键只排一次，等不到或者不必了就算了', () => {
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    // While this marker is set, ordinary tips count as blocked and have to queue.
    写入强制引导标记('我', 'tutorial');
    const 排 = (键: string, 引导中也可以 = false, 条件 = true, 最多几次?: number) =>
      等空闲再提示(
        键,
        根,
        '我',
        引导中也可以,
        () => 条件,
        () => 按过.push(键),
        最多几次,
      );
    排('等到了');
    排('等到了');
    // Its condition is false, so the first tick drops it.
    排('不必了', false, false);
    // Both of its tries fall while the marker is set. The third tick, after the marker is cleared,
    // gives up instead of acting.
    排('等不到', false, true, 2);
    排('引导自己的', true);
    vi.advanceTimersByTime(1800);
    写入强制引导标记('我', null);
    vi.advanceTimersByTime(9000);
    // The guide's own tip ignores the marker and ran before any tick, hence its place at the
    // front.
    expect(按过).toEqual(['引导自己的', '等到了']);
  });

  test.each<[string, () => unknown]>([
    ['知道了', () => 按卡片('看看你的进度')],
    ['换了页', () => window.dispatchEvent(new Event('hashchange'))],
    ['目标没了', () => 甲.remove()],
  ])('进度的聚光：%s就收起', async (_, 做) => {
    await new 进度指引(根).展示(甲, () => 按过.push('停了'));
    await 卡片('看看你的进度');
    乙.click();
    await 做();
    await 等到(教学进行中).toBe(false);
    乙.click();
    // 乙 appears once because the click made while the card was up was blocked.
    expect([按过, 卡片们()]).toEqual([['停了', '乙'], []]);
  });
});

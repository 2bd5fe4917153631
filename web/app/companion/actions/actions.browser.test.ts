/*
 * Checks the hint bar and the confirmation queue in a real DOM, with fake timers and a replaced
 * request method. Each test sets 回答 to decide what the service says, presses buttons through 按,
 * and lets time or pending promises move with 过. It then compares 问过, the ids sent in order, with
 * 写着, the text on the cards. The slot, the id list and the mocks are renewed around each test,
 * while 回答 keeps its last value, so a test that sends requests sets it first.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { JSON对象, 标准接口响应 } from '../../../toolkit/contracts/envelope';
import { 记住当前语言 } from '../../../toolkit/contracts/language';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 登记认得重复 } from '../../../toolkit/request/safe-repeats';
import { 待确认队列 } from './confirm-queue';
import { 行动提示条 } from './hint-bar';
import { 拆分不换行片段, 汇总动作结果, 计算撤销倒计时 } from './rules';

/**
 * The expiry is read when the helper is called inside a test, so it follows the fake clock and
 * lies 60 seconds ahead.
 */
const 提议 = (pendingId: string, kind = 'other') => ({
  ...{ pendingId, kind, title: `提议${pendingId}` },
  ...{ lines: [], confirmLabel: '好', description: '', 到期: Date.now() + 60_000 },
});
const 做了 = (operationId: string, undoable = true) => ({
  ...{ operationId, description: `事${operationId}`, undoable, 到期: Date.now() + 20_000 },
});
const 过期: 标准接口响应 = { status: 'fail', data: '操作不存在或已过期' };

let 槽: HTMLElement;
let 问过: unknown[];
let 回答: (体: JSON对象) => 标准接口响应;
const 按 = (选择器: string) => 槽.querySelector<HTMLElement>(选择器)?.click();
/**
 * Cards carry their CSS in a style child, which textContent would otherwise mix into the compared
 * text.
 */
const 写着 = () =>
  [...槽.querySelectorAll('.action-card > :not(style)')].map(({ textContent }) => textContent).join('');
/**
 * With 0 ms this moves no time but lets pending promises and timers already due finish, which is
 * how tests wait for an answer.
 */
const 过 = (毫秒 = 0) => vi.advanceTimersByTimeAsync(毫秒);

beforeEach(() => {
  登记认得重复(true);
  vi.useFakeTimers();
  记住当前语言('zh-CN');
  槽 = document.body.appendChild(document.createElement('div'));
  问过 = [];
  // Requests outside chat-action are answered with 过期 and not recorded, so 问过 holds just the undo,
  // confirm and cancel ids.
  vi.spyOn(API管理器, '请求postJson').mockImplementation((async (路径: string, 体: JSON对象) => {
    if (!路径.includes('chat-action')) return 过期;
    问过.push(体.operationId ?? 体.pendingId);
    return 回答(体);
  }) as never);
});
afterEach(() => {
  槽.remove();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test.each([
  ['other', [false], '坏0'],
  ['other', [true, false, false], '1 件完成，2 件没成功：坏1；坏2'],
  ['other', [], '已完成 0 件事'],
  ['protocol_regenerate', [true, true], '护肤计划已重新安排'],
])('汇总 %s %j', (种类, 各项, 文案) => {
  // Each message carries its index, so [true, false, false] must list 坏1 and 坏2. An empty list has
  // no false in it and therefore counts as success.
  const 项组 = 各项.map((ok, 序) => ({ description: '', ok, message: `坏${序}` }));
  expect(汇总动作结果(提议('1', 种类), 项组, 'zh-CN')).toEqual({ 成功: !各项.includes(false), 文案 });
});

test('倒计时向上取整；只有成对的、最里面的括号不折行', () => {
  // The input is elapsed time in a 5 second window: 4001 ms leaves 999 ms, which rounds up to 1,
  // and a negative value stays at 5.
  expect([-300, 0, 4001, 5000].map((毫秒) => 计算撤销倒计时(毫秒).剩余秒数)).toEqual([5, 5, 1, 0]);
  // The outer pair contains another bracket, so just （乙） is kept whole. (丁） mixes a half-width and
  // a full-width bracket and does not count as a pair.
  expect(拆分不换行片段('（甲（乙）丙）(丁）').map(({ 文字, 不换行 }) => [文字, 不换行])).toEqual([
    ['（甲', false],
    ['（乙）', true],
    ['丙）(丁）', false],
  ]);
});

test('连按两下撤销只发一遍，只撤销能撤销的，被拒的照实说', async () => {
  回答 = ({ operationId }) => (operationId === '1' ? { status: 'success', data: { description: '' } } : 过期);
  // Item 2 cannot be undone and the third has an empty id, so the request list must be 1 and 3
  // even though the text counts four.
  new 行动提示条(槽, () => 'zh-CN').显示动作([做了('1'), 做了('2', false), 做了(''), 做了('3')]);
  expect(写着()).toContain('已完成 4 件事');
  按('.action-undo');
  按('.action-undo');
  await 过();
  expect([问过, 写着()]).toEqual([['1', '3'], '部分已撤销，其余来不及了']);
});

test('没听到撤销的回答：不说来不及，再按一次听实话，先前撤掉的也算', async () => {
  const 成了: 标准接口响应 = { status: 'success', data: { description: '' } };
  回答 = ({ operationId }) => (operationId === '1' ? 成了 : { status: 'unexpected', data: '请求超时' });
  new 行动提示条(槽, () => 'zh-CN').显示动作([做了('1'), 做了('2')]);
  按('.action-undo');
  await 过();
  expect(写着()).toContain('没能撤销：事2');
  // The second press asks for 2 alone, because 1 was already undone. That earlier success still
  // turns the final refusal into a partial result.
  回答 = () => 过期;
  按('.action-card:not([inert]) .action-undo');
  await 过();
  expect([问过, 写着()]).toEqual([['1', '2', '2'], '部分已撤销，其余来不及了']);
});

test('服务不认得重复的：没听到撤销的回答，就说也许撤销了，不请人再按', async () => {
  // This reverses the default from beforeEach: when repeats are not recognised, the undo button
  // must be gone after an unheard answer.
  登记认得重复(false);
  回答 = () => ({ status: 'unexpected', data: '请求超时' });
  new 行动提示条(槽, () => 'zh-CN').显示动作([做了('1')]);
  按('.action-undo');
  await 过();
  expect([问过, 写着(), 槽.querySelector('.action-undo')]).toEqual([
    ['1'],
    expect.stringContaining('不知道办好了没有'),
    null,
  ]);
});

test('自己给的撤销失败了要改口；窗口过了就不能再按', async () => {
  const 条 = new 行动提示条(槽, () => 'zh-CN');
  条.显示可撤销文字('喝了水', '已撤销', () => Promise.reject(new Error('断网')));
  按('.action-undo');
  // The success text is shown before the promise settles, so the rejection has to replace it
  // afterwards.
  expect(写着()).toBe('已撤销');
  await 过();
  expect(写着()).toContain('没能完成');

  // The window is 3 seconds: at 2800 ms the remaining 200 ms round up to 1, and at 3000 ms no
  // active card may be left.
  条.显示可撤销文字('喝了水', '已撤销', () => {}, 3);
  await 过(2800);
  expect(槽.querySelector('.action-ring')?.textContent).toBe('1');
  await 过(200);
  expect(槽.querySelector('.action-card:not([inert])')).toBeNull();
});

test.each([
  ['办了', 过期, '已确认', '已完成 0 件事'],
  ['没办', { status: 'success', data: { description: '' } }, '已取消', '没有执行'],
  ['还是没听到', { status: 'unexpected', data: '请求超时' }, '没听到', expect.stringContaining('不知道办好了没有')],
] as const)('没听到确认的回答，取消前先问明白：%s', async (_, 取消的回答, 类型, 说的) => {
  const 显示文字 = vi.fn();
  const 队列 = new 待确认队列(槽, { 显示文字 });
  队列.加入待确认(提议('1'));
  回答 = () => ({ status: 'unexpected', data: '请求超时' });
  await 队列.确认当前();
  expect(写着()).toContain('不知道办好了没有');
  // The second request is the cancel and gets the row's answer. Later requests get a completed
  // result without items, which is where 已完成 0 件事 comes from.
  回答 = () =>
    问过.length === 2 ? 取消的回答 : { status: 'success', data: { description: '', result: '', items: [] } };
  expect(await 队列.取消当前()).toMatchObject({ 类型 });
  expect([写着(), 显示文字.mock.lastCall?.[0]]).toEqual(['', 说的]);
});

test('没听到过确认的回答，结局后来也不在了：不说过期，免得人再做一遍', async () => {
  const 队列 = new 待确认队列(槽, { 显示文字: vi.fn() });
  队列.加入待确认(提议('1'));
  回答 = () => ({ status: 'unexpected', data: '请求超时' });
  await 队列.确认当前();
  // The expired answer follows an unheard one, so the queue must keep reporting 没听到 instead of
  // 已过期.
  回答 = () => 过期;
  expect([await 队列.确认当前(), 写着()]).toEqual([{ 类型: '没听到' }, expect.stringContaining('不知道办好了没有')]);
});

test('按了确认就走开，没办成：在别处也听得到', async () => {
  const 队列 = new 待确认队列(槽, { 显示文字: vi.fn() });
  队列.加入待确认(提议('1'));
  回答 = () => 过期;
  // The queue is emptied after the request has started but before its answer is handled. The slot
  // has no card by then, so the text is looked for in the whole body.
  const 确认中 = 队列.确认当前();
  队列.清空();
  await 确认中;
  expect(document.body.textContent).toContain('提议1：这件事已经过期了，请重新告诉 Mirvo');
  await 过(6000);
});

test('队列：重复的不排，过期的留在原处，取消不看服务怎么答，清空后晚到的回答不算', async () => {
  const 显示文字 = vi.fn();
  const 队列 = new 待确认队列(槽, { 显示文字 });
  for (const 编号 of ['1', '1', '2']) 队列.加入待确认(提议(编号));
  回答 = () => 过期;
  // The second call finds the first still in progress and returns undefined, so just one request
  // is recorded.
  expect(await Promise.all([队列.确认当前(), 队列.确认当前()])).toEqual([{ 类型: '已过期' }, undefined]);
  expect([问过, 写着()]).toEqual([['1'], expect.stringContaining('已经过期了')]);
  // The service still answers 过期 here, yet the result is 已取消 and the next proposal moves up.
  expect(await 队列.取消当前()).toEqual({ 类型: '已取消' });
  expect(写着()).toContain('提议2');

  回答 = () => ({ status: 'success', data: { description: '', result: '', items: [] } });
  const 确认中 = 队列.确认当前();
  队列.清空();
  // A success that arrives after 清空 gives 失败 to the caller and shows no text.
  expect([await 确认中, 显示文字.mock.calls, 写着()]).toEqual([{ 类型: '失败' }, [], '']);
});

describe('焦点', () => {
  let 面板: HTMLElement;
  const 有焦点的 = () => document.activeElement;
  const 按钮 = (选择器: string) => 槽.querySelector<HTMLElement>(`.action-card:not([inert]) ${选择器}`);
  beforeEach(() => {
    面板 = document.body.appendChild(document.createElement('section'));
    面板.tabIndex = -1;
    // The slot moves into a focusable panel, so a test can tell focus kept in the panel from focus
    // lost to the body.
    面板.append(槽);
  });
  afterEach(() => 面板.remove());

  test('撤销：焦点在上面就不走，走到服务还认的时刻；走了，焦点留在面板里', async () => {
    const 条 = new 行动提示条(槽, () => 'zh-CN');
    条.显示动作([做了('1')]);
    按钮('.action-undo')?.focus();
    // With focus on the button the ring still reads 5 after 12 seconds. The button is there at
    // 24.7 seconds and gone by 25.1.
    await 过(12_000);
    expect(按钮('.action-ring')?.textContent).toBe('5');
    await 过(12_700);
    expect(按钮('.action-undo')).not.toBeNull();
    await 过(400);
    expect([按钮('.action-undo'), 有焦点的()]).toEqual([null, 面板]);

    条.显示动作([做了('2')]);
    按钮('.action-undo')?.focus();
    await 过(12_000);
    面板.focus();
    // Once focus leaves at 12 seconds the countdown runs, so 5.2 more seconds are enough to remove
    // the button.
    await 过(5200);
    expect(按钮('.action-undo')).toBeNull();
  });

  test('提议念得出来；没人用着焦点就交给它，不抢正在打字的；答了，焦点给下一件，再没有就留在面板里', async () => {
    回答 = () => 过期;
    const 队列 = new 待确认队列(槽, { 显示文字: vi.fn() });
    const 打字的 = 面板.appendChild(document.createElement('input'));
    打字的.focus();
    for (const 编号 of ['1', '2']) 队列.加入待确认(提议(编号));
    expect([槽.ariaLive, 有焦点的()]).toEqual(['polite', 打字的]);
    const 再想想 = () => {
      // The first button on the card is cancel. It is focused before the click so that the queue
      // sees focus inside the slot and passes it on.
      const 按的 = 按钮('.action-buttons button');
      按的?.focus();
      按的?.click();
    };
    再想想();
    expect(有焦点的()?.getAttribute('aria-label')).toBe('提议2');
    再想想();
    expect(有焦点的()).toBe(面板);
    队列.加入待确认(提议('3'));
    expect(有焦点的()?.getAttribute('aria-label')).toBe('提议3');
  });
});

test('按了撤销就走开，没撤销成：在别处听得到是哪一件，还能再来', async () => {
  const 条 = new 行动提示条(槽, () => 'zh-CN');
  回答 = ({ operationId }) => (operationId === '1' ? 过期 : { status: 'unexpected', data: '请求超时' });
  条.显示动作([做了('1'), 做了('2')]);
  按('.action-undo');
  条.收起(true);
  await 过();
  expect(document.body.textContent).toMatch(/来不及撤销了：事1.*没能撤销：事2/);
  回答 = () => ({ status: 'success', data: { description: '' } });
  // The retry button lives outside the slot and is found by a label naming 事2, so the repeat must
  // ask for id 2 alone.
  [...document.querySelectorAll('button')].find(({ ariaLabel }) => ariaLabel?.includes('事2'))?.click();
  await 过();
  expect([问过, document.body.textContent]).toEqual([['1', '2', '2'], expect.stringContaining('已撤销')]);
  await 过(6000);
});

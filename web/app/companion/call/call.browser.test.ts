/*
 * Tests the call's tool handling and its transcript keeping against a faked service, with time
 * under the tests' control. Requests are answered from 回答表, which each group fills with its own
 * replies and single tests override. Replies and notices are logged as they are sent, so the
 * expected arrays check order and number as well as content. Fake timers mean nothing with a delay
 * moves until a test advances the clock.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { 记住当前语言 } from '../../../toolkit/contracts/language';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 设置当前用户 } from '../../shell/session/current-user';
import { 删除用户的本机数据 } from '../../shell/storage-keys';
import { 截断工具结果内容 } from '../../shell/voice/rtc-frame';
import { 分批, 补整理通话记忆, 要整理 } from '../draw-memories';
import { 工具结果文本, 通话动作控制器 } from './tool-calls';
import { 保存通话记录, 通话记录箱 } from './transcript';

// Keeps the real settings module and changes only 有远端服务, so the code under test takes the path
// that talks to a service.
vi.mock('../../../toolkit/contracts/settings', async (原样) => ({ ...(await 原样<object>()), 有远端服务: true }));
vi.mock('../../shell/consent/ai-consent', () => ({
  哪次同意: () => 1,
  已有AI同意: () => true,
  确保AI同意: async () => undefined,
}));

type 体 = Record<string, string> & { data: Record<string, string> };
const 成功 = (data: object) => ({ status: 'success', data });
const 拒绝 = { status: 'fail', data: '操作不存在或已过期' };
/**
 * The async form also lets pending promises run between timers; even a step of 0 flushes work that
 * is ready.
 */
const 过 = (毫秒 = 0) => vi.advanceTimersByTimeAsync(毫秒);

/**
 * Keyed by the last segment of the request path. A missing entry, or a reply of undefined, falls
 * back to 拒绝, which several tests use on purpose.
 */
let 回答表: Record<string, (体: 体, 令牌: string) => unknown>;

beforeEach(() => {
  vi.useFakeTimers();
  记住当前语言('zh-CN');
  设置当前用户({ id: '甲', timeZone: 'Asia/Shanghai' } as never);
  vi.spyOn(API管理器, '获得token').mockReturnValue('现在的令牌');
  const 回答 = async (路径: string, 体: 体, { 授权token }: { 授权token: string }) =>
    (await 回答表[路径.split('/').pop() ?? '']?.(体, 授权token)) ?? 拒绝;
  vi.spyOn(API管理器, '请求postJson').mockImplementation(回答 as never);
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  localStorage.clear();
});

describe('工具调用', () => {
  const 会话 = { taskId: 't', botUserId: 'b', roomId: 'r', userId: '甲', simulated: true, 授权token: '' };
  let 控制器: 通话动作控制器;
  let 接通了: boolean;
  let 经过: string[];
  const 调 = (toolCallId: string, name = 'do') => 控制器.处理工具调用({ toolCallId, name, arguments: '{}' });
  const 按 = (选择器: string) => 控制器.视图.元素.querySelector<HTMLElement>(选择器)?.click();
  const 行数 = () => 控制器.视图.元素.querySelectorAll('.call-undo-row').length;

  beforeEach(() => {
    [接通了, 经过] = [true, []];
    控制器 = new 通话动作控制器(
      () => (接通了 ? 会话 : null),
      () => undefined,
    );
    回答表 = {
      async run({ toolCallId: id = '', name }) {
        // Only the id 慢 takes 300 ms, which gives later calls a chance to overtake it if the order
        // were not kept.
        await new Promise((好) => setTimeout(好, id === '慢' ? 300 : 0));
        // The numeric content stands for a malformed reply.
        if (name === 'broken') return 成功({ content: 1 });
        const 提议 = { pendingId: id, kind: '', title: id, lines: [], confirmLabel: '好', description: id };
        return name === 'ask'
          ? 成功({ content: id, actions: [], pendingActions: [提议] })
          : 成功({ content: id, actions: [{ operationId: id, description: id, undoable: true }], pendingActions: [] });
      },
      // Records what was said together with the undo rows on screen at that moment. push returns
      // the new length, which is truthy, so the success reply follows.
      reply: ({ json = '' }) => 经过.push(`${JSON.parse(json).Content} 屏上${行数()}`) && 成功({}),
      notify: ({ text, reply }) => 经过.push(`${text} ${reply}`) && 成功({}),
    };
  });

  test('等到会话，按先后，重复的只做一遍，先回答再显示；坏了的不挡住后面的', async () => {
    接通了 = false;
    // The third call repeats the first id and must leave no second entry in the log.
    for (const id of ['慢', '快', '慢']) 调(id);
    调('坏', 'broken');
    调('问', 'pending_confirm');
    await 过(1000);
    接通了 = true;
    await 过(1000);
    // 慢 is answered with 0 rows on screen and 快 with 1: each reply goes out before its own row
    // appears.
    expect(经过).toEqual([
      '慢 屏上0',
      '快 屏上1',
      expect.stringMatching(/"success":false.*也许已经做好了/),
      expect.stringMatching(/"success":false.*现在没有等待确认的事/),
    ]);
  });

  test('一直听不到回答，就不说它没做', async () => {
    回答表.run = () => ({ status: 'unexpected', data: 'TypeError: Failed to fetch' });
    调('一');
    await 过(5000);
    expect(经过).toEqual([expect.stringContaining('也许已经做好了')]);
  });

  test('确认的事要做很久：先说还在做，下一个愿望照样听得见，做好了再说结果', async () => {
    // Filled in when the confirm request arrives, so the test decides when the long job finishes.
    let 做好 = (_回答: unknown) => {};
    回答表.confirm = () => new Promise((完成) => (做好 = 完成));
    调('排', 'ask');
    调('1', 'pending_confirm');
    调('一');
    调('2', 'pending_confirm');
    await 过(9000);
    const 在做 = expect.stringMatching(/"success":true.*还在做/);
    // The first entry, the reply to the proposal itself, is cut off. What remains shows the new
    // request answered between two notes that the job is still running.
    expect(经过.slice(1)).toEqual([在做, expect.stringMatching(/^一 /), 在做]);
    做好(成功({ description: '', result: '', items: [{ description: '排', ok: true, message: '' }] }));
    await 过(10);
    expect(经过.at(-1)).toMatch(/^结果：.* true$/);
  });

  test('手指点了确认，嘴上又说好：说还在做，不说没成；结果只说一遍', async () => {
    回答表.confirm = async () => {
      await new Promise((好) => setTimeout(好, 4000));
      return 成功({ description: '', result: '', items: [{ description: '删', ok: true, message: '' }] });
    };
    调('删', 'ask');
    await 过(10);
    按('.action-buttons .kit-primary');
    调('1', 'pending_confirm');
    // Goes past the 4 s confirm, so both the interim reply and the final result are in the log.
    await 过(5000);
    expect(经过.slice(1)).toEqual([
      expect.stringMatching(/"success":true.*还在做/),
      '用户点了确认，结果：已完成 1 件事。 true',
    ]);
  });

  test('后来的动作让窗口从头走；撤销成没成，都告诉智能体', async () => {
    回答表.undo = ({ operationId }) => (operationId === '一' ? 成功({ description: '' }) : 拒绝);
    调('一');
    await 过(3000);
    调('二');
    // The press comes 7 s after the first action but 4 s after the second, so it finds the button
    // only because the second action restarted the window.
    await 过(4000);
    按('.action-undo');
    await 过(1700);
    expect(经过.slice(2)).toEqual(['用户在屏幕上撤销了：一。 false', '用户想撤销，但已经来不及了：二。 false']);
    expect(控制器.视图.元素.textContent).toContain('部分已撤销');
    // After 1.7 s the result is still fully shown, with nothing inert; 200 ms later no card
    // remains that is not inert.
    expect(控制器.视图.元素.querySelector('[inert]')).toBeNull();
    await 过(200);
    expect(控制器.视图.元素.querySelector('.action-card:not([inert])')).toBeNull();
  });

  test('过期的卡留着，用嘴也能取消', async () => {
    调('删', 'ask');
    // There is no confirm entry in 回答表, so the refusal text comes back and is read as expired.
    调('1', 'pending_confirm');
    调('2', 'pending_cancel');
    await 过(10);
    expect(经过.slice(1)).toEqual([expect.stringContaining('已经过期了'), expect.stringContaining('用户取消了')]);
    expect(控制器.视图.有内容()).toBe(false);
  });

  test('断线前排着的调用不落到重拨的那一通里', async () => {
    调('慢');
    调('快');
    // Stops partway through the 300 ms of 慢, with 快 still queued behind it, so the reset meets one
    // running and one waiting call.
    await 过(100);
    控制器.重置();
    await 过(1000);
    expect([经过, 控制器.视图.有内容()]).toEqual([[], false]);
  });

  test('很长的结果截断以后仍读得懂', () => {
    // Quotes need escaping in JSON and the emoji takes two UTF-16 units, so a careless cut could
    // land inside either.
    const 文本 = 工具结果文本(true, '长"😀'.repeat(300));
    expect(JSON.parse(截断工具结果内容(文本)).success).toBe(true);
  });
});

describe('通话记录', () => {
  // Builds sentences of the given lengths with timestamps 1, 2, 3 and so on; those numbers
  // reappear as message ids in the expected results.
  const 说了 = (...字数们: number[]) =>
    字数们.map((字数, 序) => ({ role: 'user' as const, content: '话'.repeat(字数), timestamp: 序 + 1 }));
  const 四十五句 = 说了(...Array<number>(45).fill(10));
  const 保存 = (清空 = () => undefined) =>
    保存通话记录('甲', { 文档id: '文档', 开始时间: 0, 消息组: 四十五句 }, 清空, '甲的');
  let 送了: string[];
  let 存给: string[];
  let 坏在: string;

  beforeEach(() => {
    vi.setSystemTime(100);
    [送了, 存给, 坏在] = [[], [], ''];
    // Marks the document as waiting to be processed from message 1, which the catch-up calls rely
    // on.
    要整理('甲', '文档', 1);
    const 文档 = { _id: '文档', messages: 四十五句, createdAt: 0, updatedAt: 0 };
    回答表 = {
      // Notes which token each database request carried, so a test can tell on whose behalf it was
      // made.
      database: (_, 令牌) => 存给.push(令牌) && 成功({ id: '文档', data: [文档] }),
      'call-function': ({ data: { transcript = '', lastMessageId } }) =>
        lastMessageId === 坏在
          ? 拒绝
          : 送了.push(`${transcript.split('\n').length}行到${lastMessageId}`) &&
            成功({ result: { success: true, count: 0 } }),
    };
  });

  // Each case lists sentence lengths, then sentences per batch. Two of 3000 are split up, 1996
  // twice fits in one batch and the next 2 starts another, a single 5000 stays whole, and two of 1
  // give no batch.
  test.each([
    [
      [3000, 3000],
      [1, 1],
    ],
    [
      [1996, 1996, 2],
      [2, 1],
    ],
    [[5000], [1]],
    [[1, 1], []],
  ])('%j 个字的几句分成 %j', (字数们, 各批) => {
    expect(分批(说了(...字数们), 0).map(({ length }) => length)).toEqual(各批);
  });

  test('整理到一半失败，打开聊天时从断的地方接着来，只来一次', async () => {
    // Refuses the batch ending at message 40, so only the first 20 messages are through when
    // saving rejects.
    坏在 = '40';
    await expect(保存()).rejects.toThrow();
    坏在 = '';
    await 补整理通话记忆('甲');
    // The second run must add nothing: the log holds 20, 20 and 5 lines, each batch once.
    await 补整理通话记忆('甲');
    expect(送了).toEqual(['20行到20', '20行到40', '5行到45']);
  });

  test('离开以后还在整理，又回来说了一句就走：每句只送一遍', async () => {
    const [说的, 函数] = [说了(5, 5), 回答表['call-function']];
    // Copies 说的 on each request, so the sentence added later shows up in later reads without
    // changing earlier replies.
    回答表.database = () => 成功({ data: [{ _id: '文档', messages: [...说的], createdAt: 0, updatedAt: 0 }] });
    回答表['call-function'] = async (...问) => {
      // A 10 s reply keeps the first round in flight while the second one starts, 1 s later.
      await new Promise((到了) => setTimeout(到了, 10_000));
      return 函数?.(...问);
    };
    for (const 第几句 of [1, 3]) {
      if (第几句 === 3) 说的.push({ ...说了(5)[0], timestamp: 3 } as (typeof 说的)[number]);
      要整理('甲', '文档', 第几句);
      void 补整理通话记忆('甲');
      await 过(1000);
    }
    await 过(60_000);
    await 补整理通话记忆('甲');
    // The new sentence goes out alone; the first two are not sent again although the rounds
    // overlapped.
    expect(送了).toEqual(['2行到2', '1行到3']);
  });

  test('断着网挂断：记录留在设备上，下一通从空的开始；连上网以后存好，整理一遍', async () => {
    const { database } = 回答表;
    回答表.database = () => ({ status: 'unexpected', data: 'TypeError: Failed to fetch' });
    const 清空 = vi.fn();
    // The expectation is attached before time moves, so the rejection already has a handler when
    // it happens.
    const 保存了 = expect(保存(清空)).rejects.toThrow();
    await 过(60_000);
    await 保存了;
    // The live transcript was cleared once, nothing was processed, and one record waits on the
    // device.
    expect([清空.mock.calls.length, 送了, 通话记录箱.排着的('甲').length]).toEqual([1, [], 1]);

    // 去看一眼也不答应：不等于不收。
    回答表.database = () => 拒绝;
    await 通话记录箱.送出排着的('甲');
    expect(通话记录箱.排着的('甲')).toHaveLength(1);

    // 还没存上，就先打开了聊天。
    回答表.database = () => 成功({ data: [] });
    // The service does not have the document yet, so this run finds no messages; the check below
    // shows that the mark for later work survived it.
    await 补整理通话记忆('甲');
    if (database) 回答表.database = database;
    await 通话记录箱.送出排着的('甲');
    await 过();
    expect([送了, 通话记录箱.排着的('甲')]).toEqual([['20行到20', '20行到40', '5行到45'], []]);
  });

  test('通话收起来时删掉了账号：说过的话不再留在设备上', async () => {
    // Signs out and deletes the local data before saving, so the failed save has a chance to write
    // the record back.
    设置当前用户(null);
    删除用户的本机数据('注销的');
    回答表.database = () => 拒绝;
    await expect(
      保存通话记录('注销的', { 文档id: '文档', 开始时间: 0, 消息组: 四十五句 }, () => undefined, '旧的'),
    ).rejects.toThrow();
    // Searches all remaining storage keys for the user id, which catches a leftover under whatever
    // prefix it was stored.
    expect(Object.keys(localStorage).filter((键) => 键.includes('注销的'))).toEqual([]);
  });

  test('换了人：记录存给拨号的人，话不记到下一个人头上，等他回来', async () => {
    设置当前用户({ id: '乙', timeZone: 'Asia/Shanghai' } as never);
    await 保存();
    for (const 谁 of ['乙', '甲']) await 补整理通话记忆(谁);
    // The record was saved with the caller's token although someone else is signed in, and neither
    // catch-up run sent anything.
    expect([存给, 送了]).toEqual([['甲的'], []]);
    设置当前用户({ id: '甲', timeZone: 'Asia/Shanghai' } as never);
    await 补整理通话记忆('甲');
    // Three batches, 20, 20 and 5 messages, go out once the caller is signed in again.
    expect(送了).toHaveLength(3);
  });
});

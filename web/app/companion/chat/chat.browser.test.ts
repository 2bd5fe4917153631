/*
 * Exercises the companion chat from small helpers up to a whole 聊天页, with the test playing both
 * server and clock. The shared setup replaces API管理器.请求postJson with a stub that parks calls in
 * 请求们, so a test decides when 最近的() is answered, pushed to or cut off; page tests swap in stubs
 * that reply by path or collection. Time stands still until 过 advances it, except in the two tests
 * that return to real timers for image work and animation frames. Drafts, pending rounds and tones
 * live in localStorage, which is emptied after each test, while the current user is set again
 * before each.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { 聊天进度状态 } from '../../../toolkit/contracts/api/chat';
import { 记住当前语言 } from '../../../toolkit/contracts/language';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 设置强制离线 } from '../../../toolkit/request/network-state';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 设置当前用户 } from '../../shell/session/current-user';
import { 重置会话数据 } from '../../shell/session/signals';
import { 写入存储, 每用户存储键, 清掉存储, 用户键 } from '../../shell/storage-keys';
import { 能拨的 } from '../dial';
import { 聊天页 } from './chat-page';
import { 聊天输入栏 } from './composer';
import { 打开的对话 } from './conversation';
import { 取走带路记录, 记下带路 } from './guide-links';
import type { 聊天图标按钮 } from './icon-button';
import { 列表样式, 聊天消息列表 } from './message-list';
import { 聊天选图器 } from './photo-picker';
import { 聊天过程卡 } from './progress-card';
import { type 回复流程宿主, 聊天回复流程 } from './reply-flow';
import { 获得待找回, 轮次找回器 } from './retrieval';
import { 聊天会话存储, type 聊天消息 } from './store';
import { 翻译项目词条 } from './texts';
import { 会话语气表 } from './tones';
import { 再打一步 } from './typing';
import { 聊天进度观察器 } from './watcher';

/**
 * Vitest moves vi.mock calls above the imports, so a mock used inside a factory has to be created
 * by vi.hoisted or it would not exist yet. It answers false by default, meaning consent is
 * refused; a test that needs consent queues a true with mockResolvedValueOnce.
 */
const 征求同意 = vi.hoisted(() => vi.fn(async () => false));
vi.mock('../../shell/consent/ai-consent', async (原样) => ({
  ...(await 原样<object>()),
  征求AI同意: 征求同意,
  确保AI同意: async () => undefined,
}));
// The real settings are spread first and one flag is overridden, so the rest of the module keeps
// its real values.
vi.mock('../../../toolkit/contracts/settings', async (原样) => ({ ...(await 原样<object>()), 有远端服务: true }));

const 问 = (content: string, timestamp = 1): 聊天消息 => ({ role: 'user', content, timestamp });
/**
 * Even with 0 ms the async form lets pending promise callbacks run, so a bare 过() means "let the
 * code react to what just happened" without moving the clock.
 */
const 过 = (毫秒 = 0) => vi.advanceTimersByTimeAsync(毫秒);
const 甲服务 = '00000000-0000-4000-8000-00000000000a';
/**
 * 更多 is spread last, so a test can override any default, including 状态, 轮次id or 服务id. The default
 * round is 'r', matching the requestId used in the retrieval tests.
 */
const 在做 = (revision: number, 更多 = {}): 聊天进度状态 => ({
  ...{ 状态: 'running', 服务id: 甲服务, revision, 轮次id: 'r', 开始时间: Date.now(), 步骤: [] },
  ...更多,
});

/**
 * One parked call. 答 settles its promise with a success wrapper, 推 feeds the message callback
 * while the promise is still open, and 断开 is the caller's own disconnect callback.
 */
type 请求 = {
  体: { data: Record<string, unknown> };
  答: (data: object) => void;
  推: (进度: unknown) => void;
  断开: () => void;
};
let 请求们: 请求[];
/**
 * The cast hides an undefined: if nothing has been sent yet, calling 答 or 推 on the result throws,
 * so the code under test must already have reached the network.
 */
const 最近的 = () => 请求们.at(-1) as 请求;

beforeEach(() => {
  vi.useFakeTimers();
  记住当前语言('zh-CN');
  设置当前用户({ id: '甲', timeZone: 'Asia/Shanghai' } as never);
  请求们 = [];
  vi.spyOn(API管理器, '获得token').mockReturnValue('令牌');
  // Parameters are matched by position to 请求postJson, so a change of its argument order has to be
  // copied here. The promise stays open until the test calls 答, and a second 答 on the same entry
  // does nothing, which lets loops go on answering after the code has given up.
  const 扣下 = (_路径: string, 体: 请求['体'], 收到: (消息: object) => void, _连上: unknown, 断开: () => void) =>
    new Promise((完成) => {
      请求们.push({ 体, 断开, 答: (data) => 完成({ status: 'success', data }), 推: (进度) => 收到({ 进度 }) });
    });
  vi.spyOn(API管理器, '请求postJson').mockImplementation(扣下 as never);
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  localStorage.clear();
});

// Covers how one typing step is chosen. 'Help' and 'Hello' share 'Hel', so the step keeps that and
// adds one letter: 'Hell'. A shorter target is taken at once. With 120 characters to go the step
// grows to 10. The last row guards surrogate pairs: 😀 and 😁 share their first UTF-16 unit, so a
// prefix compared unit by unit would cut the emoji in half.
test.each([
  ['Help', 'Hello', 'Hell'],
  ['Hello', 'He', 'He'],
  ['', 'a'.repeat(120), 'a'.repeat(10)],
  ['好', '好😀呀', '好😀'],
  ['😀', '😁呀', '😁'],
])('打字：%s → %s', (已显示, 目标, 下一步) => expect(再打一步(已显示, 目标)).toBe(下一步));

test('标题不留半个表情；换了人就一个请求也不送', async () => {
  const 对话 = new 打开的对话(new 聊天会话存储('甲'));
  // Fourteen characters plus an emoji make 16 UTF-16 units, so a cut at 15 would leave half an
  // emoji. The expected title drops the emoji whole and keeps the 14.
  对话.消息组.push(问(`${'字'.repeat(14)}😀`));
  // Not awaited here, because saving takes two exchanges: a read that finds nothing, then the
  // 'add'. Awaiting it before both are answered would hang the test.
  const 保存 = 对话.保存();
  await 过();
  最近的().答({ data: [] });
  await 过();
  expect(最近的().体).toMatchObject({ operation: 'add', data: { title: '字'.repeat(14), messageCount: 1 } });
  最近的().答({ data: [], id: 对话.文档id });
  await 保存;

  对话.消息组.push(问('二'));
  // The conversation belongs to a store made for 甲. After the switch to 乙 the save must reject
  // before sending, which is why the count stays at the two requests of the first save.
  设置当前用户({ id: '乙', timeZone: 'Asia/Shanghai' } as never);
  await expect(对话.保存()).rejects.toThrow();
  expect(请求们).toHaveLength(2);
});

describe('找回', () => {
  test('结局不明的才沿用编号', () => {
    // content is empty while retryContent is '问', so the match has to come from retryContent.
    // Adding a photo makes it a different question, and a 'failed' round has a known outcome, so
    // neither may reuse the id.
    const 没成 = (status: 'failed' | 'incomplete') => [{ ...问(''), status, requestId: 'r', retryContent: '问' }];
    expect(获得待找回(没成('incomplete'), '问', undefined)).toBe('r');
    expect(获得待找回(没成('incomplete'), '问', '照片')).toBeUndefined();
    expect(获得待找回(没成('failed'), '问', undefined)).toBeUndefined();
  });

  // The clock moves 2 s per answer, so 91 questions span 90 gaps, or 180 s of 'running'. An
  // 'unknown' round is given up after 3. The loop of 100 outlasts both, which shows that asking
  // really stops.
  test.each([
    ['running', 91],
    ['unknown', 3],
  ])('服务一直说 %s，问 %i 次就不再等', async (status, 次数) => {
    // The catch is attached right away so that a rejection during the loop is not reported as
    // unhandled. There is also no tick before the first 答, so 只找回 must send its request
    // synchronously.
    const 结局 = new 轮次找回器().只找回({ requestId: 'r', 发送时间: 0 }).catch(String);
    for (let 次 = 0; 次 < 100; 次 += 1) {
      最近的().答({ result: { status } });
      await 过(2000);
    }
    expect([await 结局, 请求们.length]).toEqual([expect.stringContaining('没等到'), 次数]);
  });

  const 做完了 = (结局: string) => ({ 状态: 'done', 结束时间: 1, 结局 });
  // Five ways a server can say "no result yet": a failed call, no result field, null, an empty
  // object and a status the client does not know. They must all lead to the same decision.
  const 没好的说法 = [
    { status: 'fail', data: '还没有结果' },
    ...[{}, { result: null }, { result: {} }, { result: { status: '排着队' } }].map((data) => ({
      ...{ status: 'success', data },
    })),
  ];
  // When the result is not there, progress decides. The same round still running, or finished with
  // success, is worth waiting for; another round in progress or a failed outcome means this result
  // will not come, so the wait ends.
  test.each([
    ['还在做', {}, true],
    ['做的是别的一轮', { 轮次id: '别的' }, false],
    ['做成了', 做完了('success'), true],
    ['没做成', 做完了('failed'), false],
  ])('服务说还没有，不论怎么说，进度说%s：还等着 %j %s', async (_, 状态, 还等着) => {
    for (const 答 of 没好的说法) {
      const 接住 = async (路径: string) =>
        路径.endsWith('chat/progress/watch')
          ? { status: 'success', data: { 进度: 在做(1, { 正文: null, ...状态 }) } }
          : 答;
      vi.mocked(API管理器.请求postJson).mockImplementation(接住 as never);
      const 没等到 = vi.fn();
      void new 轮次找回器().只找回({ requestId: 'r', 发送时间: 0 }).catch(没等到);
      await 过(60_000);
      // 答 stands on both sides so that a mismatch shows which of the five answers caused it. A
      // callback that was not called joins to an empty string, which stands for "still waiting".
      expect([答, 没等到.mock.calls.join()]).toEqual([答, 还等着 ? '' : expect.stringContaining('没等到')]);
    }
  });

  test('服务只是一时说没有：按了重试，也不再送一遍', async () => {
    let 看了几次 = 0;
    const 接住 = async (路径: string, { name }: { name?: string }) => {
      if (路径.endsWith('chat/progress/watch'))
        return { status: 'success', data: { 进度: 在做(1, { 轮次id: '别的' }) } };
      看了几次 += 1;
      // The text depends on the operation name, so the final message reveals whether the question
      // was looked up or submitted again. The first lookup fails and the second succeeds; '办好了'
      // proves that a retry kept asking by id.
      const result = { status: 'success', messages: [name === 'chat' ? '又办了一遍' : '办好了'] };
      return 看了几次 === 1 ? { status: 'fail', data: '请稍后再试' } : { status: 'success', data: { result } };
    };
    vi.mocked(API管理器.请求postJson).mockImplementation(接住 as never);
    const 参数 = { 内容: '问', requestId: 'r', 发送时间: 0, conversationId: '', 语言: 'zh-CN', 语气: '温柔' } as const;
    const 答 = new 轮次找回器().请求(参数, true);
    await 过(10_000);
    expect((await 答).messages).toEqual(['办好了']);
  });

  test('做了很久的一问只送一次；还在做就按了重试，也不再送', async () => {
    const 参数 = { 内容: '问', requestId: 'r', 发送时间: 0, conversationId: '', 语言: 'zh-CN', 语气: '温柔' } as const;
    void new 轮次找回器().请求(参数, false);
    await 过(120_000);
    expect(请求们.length).toBe(1);
    // A new finder retries the same id while the first request is still open. The five 'running'
    // answers go to lookups, and counting the bodies that carry a message shows that the question
    // itself went out once.
    void new 轮次找回器().请求(参数, true);
    for (let 次 = 0; 次 < 5; 次 += 1) {
      最近的().答({ result: { status: 'running' } });
      await 过(2000);
    }
    expect(请求们.filter(({ 体 }) => 'message' in 体.data)).toHaveLength(1);
  });

  test('断着网，几秒就不再等', async () => {
    设置强制离线(true);
    const 结局 = new 轮次找回器().只找回({ requestId: 'r', 发送时间: 0 }).catch(String);
    await 过(5000);
    // Offline mode is module state that the shared cleanup does not reset, so it is switched back
    // before the assertion; a failed expectation then cannot leave later tests offline.
    设置强制离线(false);
    expect(await 结局).toContain('网络断了');
  });
});

const 不做事 = () => undefined;
/**
 * Just enough host for 聊天回复流程. 存下 records its arguments, so a test can see which conversation was
 * saved under which id, and 应直接显示全文 returns true so the text need not be typed out step by step.
 */
const 造宿主 = (存了: unknown[]) =>
  ({
    进度: { 开始一轮: 不做事, 转交给回复: 不做事, 丢弃: 不做事 },
    存下: async (...存的: unknown[]) => void 存了.push(存的),
    应直接显示全文: () => true,
    ...{ 渲染消息: 不做事, 重绘: 不做事, 已卸载: () => false },
  }) as unknown as 回复流程宿主;

test('答案读不懂：事情也许办了，再取也一样，所以这一轮到此为止，不请人重试', async () => {
  const 对话 = new 打开的对话(new 聊天会话存储('甲'));
  const 存了: unknown[] = [];
  const 取结果 = () => new 轮次找回器().只找回({ requestId: 'r', 发送时间: 0 });
  const 完 = 聊天回复流程(对话, { requestId: 'r', 内容: '问', 取结果 }, 造宿主(存了));
  // The status is success but the message is an object rather than text. Asking again would bring
  // back the same answer, so the flow is expected to resolve, save once, and leave retryContent
  // empty so that no retry is offered.
  最近的().答({ result: { status: 'success', messages: [{ 图: 1 }] } });
  await 完;
  expect(存了).toEqual([[对话, 'r']]);
  expect(对话.消息组).toMatchObject([{ content: expect.stringContaining('可能已经办好'), retryContent: '' }]);
});

test('答案和会话编号写在问的那一段里，存的也是它', async () => {
  const 对话 = new 打开的对话(new 聊天会话存储('甲'));
  const 存了: unknown[] = [];
  const 结果 = { conversationId: 'c', attemptId: '', messages: ['答'], actions: [], pendingActions: [] };
  const 取结果 = async () => ({ ...结果, status: 'success' as const });
  // The conversation id comes back with the answer and must be written to the 对话 passed in, since
  // that is the one handed to 存下. Writing it anywhere else would save the answer without its id.
  expect(await 聊天回复流程(对话, { requestId: 'r', 内容: '问', 取结果 }, 造宿主(存了))).toMatchObject(结果);
  expect([对话.conversationId, 对话.消息组.map(({ content }) => content), 存了]).toEqual(['c', ['答'], [[对话, 'r']]]);
});

test('手机睡过一觉，长请求再也等不到回答：醒来凭编号取，只取一次', async () => {
  const 找回器 = new 轮次找回器();
  const 等着 = 找回器.请求(
    { 内容: '问', requestId: 'r', 发送时间: 0, conversationId: '', 语言: 'zh-CN', 语气: '温柔' },
    false,
  );
  await 过();
  // The long request stays unanswered, and this opens a second one that looks the round up by id.
  // Its answer settles the original promise. The later call comes after the round is settled and
  // must send nothing, so the total remains 2.
  找回器.立即查一次();
  const result = {
    status: 'success',
    conversationId: '',
    attemptId: '',
    messages: ['答'],
    actions: [],
    pendingActions: [],
  };
  最近的().答({ result });
  expect(await 等着).toEqual(result);
  找回器.立即查一次();
  expect(请求们).toHaveLength(2);
});

describe('进度观察', () => {
  let 观察器: 聊天进度观察器;
  let 收到: number[];
  beforeEach(async () => {
    观察器 = new 聊天进度观察器(() => false);
    收到 = [];
    // Subscribed before 启动, so the first state is not lost. 启动 is not awaited because its request
    // stays parked until a test answers it.
    观察器.订阅(({ revision }) => 收到.push(revision));
    void 观察器.启动();
    await 过();
  });
  afterEach(() => 观察器.停止());

  test('推送比回答先到，马上就算，旧的丢掉；换了服务就重连，从头数起', async () => {
    // Revisions count upwards within one service: 2 and 5 are accepted, 4 is older than 5 and
    // dropped, and so is the late answer 3. Revision 1 is accepted later because its 服务id differs,
    // which restarts the count. The same state arriving again through the new request adds
    // nothing, giving [2, 5, 1].
    for (const 序号 of [2, 5, 4]) 最近的().推(在做(序号, { 正文: null }));
    最近的().答({ 进度: 在做(3) });
    await 过();
    const 重启后 = 在做(1, { 服务id: 甲服务.replace(/a$/, 'b') });
    最近的().推(重启后);
    await 过(5000);
    最近的().答({ 进度: 重启后 });
    await 过();
    expect([收到, 请求们.length]).toEqual([[2, 5, 1], 2]);
  });

  test('回答得了、推送却总是马上断：越试越稀；闲着就不再试，下一轮开始时才补连', async () => {
    // Ten minutes in 10 s steps, with an answer and a cut for each new request. A fixed short
    // delay would give close to 60 requests; fewer than 30 shows the pauses growing, and more than
    // 10 shows that it has not given up.
    for (let 次 = 0, 几条 = 0; 次 < 60; 次 += 1) {
      if (请求们.length > 几条) {
        几条 = 请求们.length;
        最近的().答({ 进度: 在做(1) });
        await 过();
        最近的().断开();
      }
      await 过(10_000);
    }
    expect(请求们.length).toBeGreaterThan(10);
    expect(请求们.length).toBeLessThan(30);

    const 做完了 = 在做(2, { 状态: 'done', 结束时间: Date.now(), 结局: 'success' });
    void 观察器.启动();
    await 过();
    最近的().答({ 进度: 做完了 });
    await 过();
    最近的().断开();
    const 原来 = 请求们.length;
    await 过(120_000);
    expect(请求们.length).toBe(原来);
    // The first 尝试补连 reopens the dropped connection. The second finds it open and must not add
    // another, hence exactly one extra request. Its 答 lands on a settled promise and has no
    // effect.
    for (const _ of [1, 2]) {
      观察器.尝试补连();
      await 过();
      最近的().答({ 进度: 做完了 });
      await 过();
    }
    expect([请求们.length, 收到.at(-1)]).toEqual([原来 + 1, 2]);
  });
});

test('过程卡：条，胶囊，收尾后不再走', async () => {
  const 卡 = new 聊天过程卡();
  const 步骤 = ['读档案', '查计划', '查饮食'].map((种类, 序) => ({ 种类, 状态: 序 ? 'running' : 'failed' }));
  // The start lies 60 s ahead of the local clock and 更新 receives 60_000 as the offset, so the two
  // cancel out. After 2000 ms the card therefore shows 2 seconds rather than a negative time.
  const 状态 = 在做(1, { 步骤, 开始时间: Date.now() + 60_000 });
  卡.更新(状态, 60_000);
  await 过(2000);
  // The failed step counts as finished, giving 1/3, and of the two running steps the label is that
  // of the later one.
  expect(卡.元素.textContent).toBe('1/3查看饮食记录2 秒');
  卡.更新({ ...状态, 正文: '好' } as 聊天进度状态, 60_000);
  await 过(1600);
  expect(卡.元素.textContent).toBe('3 步 · 3 秒');
  // At 3600 ms the running card shows 3 seconds, while the closed card shows 4, so the final time
  // is rounded instead of cut. A running state arriving afterwards must neither reopen the card
  // nor start a timer, which the timer count of 0 confirms.
  卡.本机收尾(Date.now());
  卡.更新(状态, 60_000);
  expect([卡.元素.textContent, vi.getTimerCount()]).toEqual(['3 步 · 4 秒', 0]);
});

test('语气跟着对话，没记过的不算切换', () => {
  // This instance is thrown away, so the record has to reach the second one through storage. '旧的'
  // was noted as '温柔' and the stored mode now differs, so it counts as switched; the empty id and
  // '别处的' have no record to differ from.
  new 会话语气表('甲').记下('旧的', '温柔');
  写入存储(用户键(每用户存储键.毒舌模式, '甲'), 'true');
  const 表 = new 会话语气表('甲');
  expect(['旧的', '', '别处的'].map((编号) => 表.语气已切换(编号))).toEqual([true, false, false]);
});

test('写了没发的，重新打开还在；换了人看不见，发了、退出登录就没有', () => {
  // Builds a new composer each time, so any text it shows must come from storage for the current
  // user and not from an earlier instance.
  const 打开 = () => {
    const 栏 = new 聊天输入栏(async () => undefined, vi.fn());
    栏.接着写();
    return 栏;
  };
  const 写 = (文字: string) => {
    const 框 = 打开().元素.querySelector('textarea') as HTMLTextAreaElement;
    框.value = 文字;
    // Setting value from script fires no event, so the input event is sent by hand; without it the
    // composer would not learn of the text.
    框.dispatchEvent(new Event('input'));
  };
  const 登录 = (id: string) => 设置当前用户({ id } as never);
  写('脸有点痒');
  登录('乙');
  expect(打开().文字).toBe('');
  登录('甲');
  const 栏 = 打开();
  expect(栏.文字).toBe('脸有点痒');
  栏.拿走文字();
  expect(打开().文字).toBe('');
  写('又写了一句');
  清掉存储('退出');
  expect(打开().文字).toBe('');
});

test('带路记录只用一次，过两小时或换了人就没有', async () => {
  记下带路('gear');
  记下带路('diet_photo');
  expect([取走带路记录(), 取走带路记录()]).toEqual(['gear', undefined]);
  记下带路('gear');
  重置会话数据();
  expect(取走带路记录()).toBeUndefined();
  记下带路('gear');
  // One millisecond more than two hours, just beyond the lifetime of the record.
  await 过(7_200_001);
  expect(取走带路记录()).toBeUndefined();
});

test('上一轮还没答完，急事照样按得动发送', async () => {
  const 发了: string[] = [];
  const 栏 = new 聊天输入栏(
    async () => void 发了.push(栏.文字),
    () => undefined,
  );
  document.body.append(栏.元素);
  // A reply is still in progress, so the ordinary question must be held back while the two urgent
  // ones, Chinese and English, go through. The tick afterwards lets the controls update before
  // they are clicked.
  栏.设置状态({ 锁住: false, 只收急事: false, 发送中: true });
  await 过();
  const 输入框 = 栏.元素.querySelector('textarea') as HTMLTextAreaElement;
  const 发送按钮 = [...栏.元素.querySelectorAll<聊天图标按钮>('vorbel-chat-icon-button')].at(-1);
  for (const 话 of ['今晚做什么', '喘不上气', 'my throat is closing']) {
    输入框.value = 话;
    输入框.dispatchEvent(new Event('input'));
    发送按钮?.获得按钮元素().click();
    await 过();
  }
  expect(发了).toEqual(['喘不上气', 'my throat is closing']);
  const { width, height } = 发送按钮?.获得按钮元素().getBoundingClientRect() ?? {};
  expect([width, height], '圆的').toEqual([44, 44]);
  栏.元素.remove();
});

test('号码上下挨着，点在哪个字上就拨哪个', () => {
  记住当前语言('en-US');
  const 框 = document.body.appendChild(document.createElement('div'));
  框.append(...能拨的(翻译项目词条('轻生提示')));
  const 拨错的: string[] = [];
  // Different widths make the text wrap in different places, bringing numbers above and below each
  // other. A link split over two lines yields one rectangle per line, and each is probed 2 px
  // inside its top and bottom edge, where a neighbour's tap area would overlap first.
  for (let 宽 = 260; 宽 <= 350; 宽 += 10) {
    框.style.cssText = `width: ${宽}px; font: 600 15px/1.4 sans-serif; text-align: center`;
    for (const 号码 of 框.querySelectorAll('a')) {
      const 字 = document.createRange();
      字.selectNodeContents(号码);
      for (const { left, right, top, bottom } of 字.getClientRects()) {
        for (const y of [top + 2, bottom - 2]) {
          const 点到 = document.elementFromPoint((left + right) / 2, y);
          if (点到 !== 号码) 拨错的.push(`${宽}: ${号码.textContent} → ${点到?.textContent}`);
        }
      }
    }
  }
  框.remove();
  expect(拨错的).toEqual([]);
});

test('连选两张照片，留下的是后一张', async () => {
  vi.useRealTimers();
  const 选图 = new 聊天选图器(vi.fn(), vi.fn());
  // The large picture is chosen first and the small one straight after, without waiting, so the
  // first may still be in work when the second arrives. Both files are prepared beforehand so that
  // encoding time does not separate the two choices.
  const 照片们 = [1000, 20].map(async (边长) => {
    const 画布 = new OffscreenCanvas(边长, 边长);
    画布.getContext('2d');
    return new File([await 画布.convertToBlob()], 'x.png', { type: 'image/png' });
  });
  for (const 照片 of await Promise.all(照片们)) {
    // A FileList cannot be constructed directly, so a DataTransfer supplies one. Assigning files
    // fires no event, hence the explicit change.
    const 传送 = new DataTransfer();
    传送.items.add(照片);
    选图.文件输入.files = 传送.files;
    选图.文件输入.dispatchEvent(new Event('change'));
  }
  await expect.poll(() => 选图.预览.querySelector('img')?.naturalWidth).toBe(20);
  expect(选图.正在处理()).toBe(false);
});

test('在最底下就跟着回复走，往上翻着看的人不被拉下去；回复只是文字', async () => {
  vi.useRealTimers();
  const 列表 = new 聊天消息列表({ 会话语言: () => 'zh-CN', 过程卡: vi.fn(), 重试() {}, 动作() {}, 带路() {} });
  const { 元素 } = 列表;
  const 宿主 = document.body.appendChild(document.createElement('div'));
  const 样式 = Object.assign(document.createElement('style'), { textContent: 列表样式 });
  宿主.attachShadow({ mode: 'open' }).append(样式, 元素);
  Object.assign(元素.style, { width: '300px', height: '300px' });
  const 回复: 聊天消息 = { role: 'assistant', content: '', timestamp: 1, status: 'typing' };
  列表.显示消息([], [...Array.from({ length: 30 }, () => 问('问')), 回复]);
  const 停止 = 列表.监听聊天布局尺寸(宿主);
  // Waits two frames, so work that one frame's layout schedules for the next is finished before
  // measuring.
  const 等两帧 = () => new Promise((完成) => requestAnimationFrame(() => requestAnimationFrame(完成)));
  const 再打几行 = async () => {
    回复.content += '<b>很长</b>的一句话 '.repeat(20);
    列表.重绘(回复);
    await 等两帧();
  };
  // 底栏的高度晚一帧才垫上：等它落定，再开始量。
  await expect.poll(() => 元素.querySelector('[style*="--聊天底栏高度"]')).not.toBeNull();
  await 等两帧();
  await 再打几行();
  expect(元素.scrollHeight - 元素.clientHeight - 元素.scrollTop).toBeLessThan(2);
  // A small scroll away from the bottom counts as the reader's own. The two frames after it let
  // the scroll event arrive before more text is added; otherwise the list could still believe it
  // is at the bottom and pull the reader down.
  元素.scrollTop -= 20;
  const 位置 = 元素.scrollTop;
  await 等两帧();
  await 再打几行();
  // The reply contains literal b tags, so finding no b element proves the content was inserted as
  // text and not parsed as HTML.
  expect([元素.scrollTop, 列表.用户滑动过, 元素.querySelector('b')]).toEqual([位置, true, null]);
  停止();
  宿主.remove();
});

test('头一次只读到对话、没读到档案：再读一次，每句话还是只有一份', async () => {
  const 会话 = { _id: '一段', messages: [问('说过的')], createdAt: 1, updatedAt: 1, revision: '1' };
  const 各集合: Record<string, object[] | undefined> = { user_chat_conversations: [会话] };
  vi.mocked(API管理器.请求postJson).mockImplementation((async (_路径: string, 体: { collection: string }) => {
    // Looked up at call time, so adding user_profiles later changes what the next read gets. On
    // the first load just the conversations succeed; the refresh then reads them again and must
    // not append a second copy.
    const data = 各集合[体.collection];
    return data ? { status: 'success', data: { data } } : { status: 'unexpected', data: '' };
  }) as never);
  const 页 = new 聊天页({ 离开许可: () => () => undefined } as never, '甲');
  document.body.append(页);
  await 过(100);
  各集合.user_profiles = [];
  await 页.后台刷新();
  expect(页.shadowRoot?.querySelector('.chat-list')?.textContent?.match(/说过的/g)).toHaveLength(1);
  页.remove();
});

// The rows at 23 and 25 hours bracket the time limit for urgent words, and the last row shows that
// recent but ordinary words bring up no number.
test.each([
  [23, '我不想活了', true],
  [23, '有点胸痛', true],
  [25, '我不想活了', false],
  [23, '今晚做什么', false],
])('打完电话，应用重新打开：%i 小时前说的“%s”，号码还在：%s', async (几小时前, 话, 还在) => {
  const 说过的 = [问(话, Date.now() - 几小时前 * 3_600_000)];
  const 会话 = { _id: '一段', messages: 说过的, createdAt: 1, updatedAt: 1, revision: '1' };
  vi.mocked(API管理器.请求postJson).mockImplementation((async (_路径: string, 体: { collection: string }) => ({
    ...{ status: 'success', data: { data: 体.collection === 'user_chat_conversations' ? [会话] : [] } },
  })) as never);
  const 页 = document.body.appendChild(new 聊天页({ 离开许可: () => () => undefined } as never, '甲'));
  await 过(100);
  const 号码 = 页.shadowRoot?.querySelector('.chat-urgent a[href="tel:120"]');
  // The bubble text is checked together with the number, so a false in the second place cannot
  // merely mean that the conversation failed to load.
  expect([页.shadowRoot?.querySelector('.chat-bubble')?.textContent, Boolean(号码)]).toEqual([话, 还在]);
  页.remove();
});

test('写着字就按“展开讲讲”：说该先做什么，写着的还在；清空了就展开', async () => {
  // Two one-time approvals take precedence over the default refusal, so consent does not stop the
  // expansion.
  征求同意.mockResolvedValueOnce(true).mockResolvedValueOnce(true);
  const 回复: 聊天消息 = { role: 'assistant', content: '试试皮肤舒缓与恢复方案', timestamp: 1, status: 'complete' };
  const 会话 = { _id: '一段', messages: [问('脸红'), 回复], createdAt: 1, updatedAt: 1, revision: '1' };
  vi.mocked(API管理器.请求postJson).mockImplementation((async (_路径: string, 体: { collection: string }) => ({
    ...{ status: 'success', data: { data: 体.collection === 'user_chat_conversations' ? [会话] : [] } },
  })) as never);
  const 页 = document.body.appendChild(new 聊天页({ 离开许可: () => () => undefined } as never, '甲'));
  await 过(100);
  const 看 = (选择器: string) => 页.shadowRoot?.querySelector<HTMLElement>(选择器);
  const 输入框 = 看('textarea') as HTMLTextAreaElement;
  for (const [写着, 说的] of [
    ['还没发的', '请先发送或清空当前输入，再展开恢复方案。'],
    ['', ''],
  ] as const) {
    输入框.value = 写着;
    输入框.dispatchEvent(new Event('input'));
    看('.chat-offer button')?.click();
    await 过(100);
    expect([看('.chat-input-hint')?.textContent, 输入框.value]).toEqual([说的, 写着]);
  }
  expect(看('.chat-list')?.textContent).toContain('请继续讲讲刚才提到的皮肤舒缓与恢复方案。');
  页.remove();
});

test('不问 AI 的急事也马上存：她去打电话，手机也许就关掉应用', async () => {
  const 送出 = vi.mocked(API管理器.请求postJson);
  送出.mockImplementation((async () => ({ status: 'success', data: { data: [] } })) as never);
  const 页 = document.body.appendChild(new 聊天页({ 离开许可: () => () => undefined } as never, '甲'));
  await 过(100);
  const 输入框 = 页.shadowRoot?.querySelector('textarea') as HTMLTextAreaElement;
  输入框.value = '有点胸痛';
  输入框.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  await 过(100);
  // Reads the body of the latest request just 100 ms after Enter. A messageCount of 2 means the
  // save holds her words and one more message, not the question alone.
  expect(送出.mock.lastCall?.[1]).toMatchObject({ operation: 'add', data: { title: '有点胸痛', messageCount: 2 } });
  页.remove();
});

test('没同意 AI：每说一件急事都先看得见号码，再发一次才问', async () => {
  vi.mocked(API管理器.请求postJson).mockResolvedValue({ status: 'success', data: { data: [] } });
  const 页 = document.body.appendChild(new 聊天页({ 离开许可: () => () => undefined } as never, '甲'));
  await 过(100);
  const 输入框 = 页.shadowRoot?.querySelector('textarea') as HTMLTextAreaElement;
  const 问了同意 = async (话: string) => {
    // mockClear forgets earlier calls but keeps the refusing implementation, so the result speaks
    // for this message alone.
    征求同意.mockClear();
    输入框.value = 话;
    输入框.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    await 过(1000);
    return 征求同意.mock.calls.length > 0;
  };
  expect([await 问了同意('我不想活了'), await 问了同意('我把安眠药全吃了')]).toEqual([false, false]);
  expect(await 问了同意('我把安眠药全吃了')).toBe(true);
  // 换了一段，号码收起了：又要先看得见。
  await 问了同意('有点胸痛');
  // A new conversation puts the numbers away, so the sentence that asked for consent a moment ago
  // must first show them again.
  await 页.开始新对话(true);
  expect(await 问了同意('我把安眠药全吃了')).toBe(false);
  页.remove();
});

test('打开时接着等上一问，人已经在发下一句：写着的还在，“还没打开”收回了', async () => {
  const 哪段 = { 会话id: '', 历史文档id: null, 新文档id: '新的' };
  const 上一问 = {
    用户id: '甲',
    requestId: 'r',
    内容: '问',
    发送时间: Date.now(),
    业务日期: 取用户业务日期(),
    ...哪段,
  };
  // 以前一个人只记一问，不是列表。
  写入存储(用户键(每用户存储键.待找回轮次, '甲'), JSON.stringify(上一问));
  // Each answer takes 50 ms, so the Enter pressed after 10 ms reaches a page that is still
  // loading. That produces the "not open yet" hint, which has to vanish once loading ends while
  // the typed text stays.
  vi.mocked(API管理器.请求postJson).mockImplementation(async () => {
    await new Promise((好) => setTimeout(好, 50));
    return { status: 'success', data: { data: [] } };
  });
  const 页 = new 聊天页({ 离开许可: () => () => undefined } as never, '甲');
  document.body.append(页);
  await 过(10);
  const 输入框 = 页.shadowRoot?.querySelector('textarea') as HTMLTextAreaElement;
  const 提示 = () => 页.shadowRoot?.querySelector('.chat-input-hint')?.textContent;
  输入框.value = '下一句';
  输入框.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  await 过();
  expect(提示()).toContain('对话还没打开');
  await 过(100);
  expect(提示()).toBe('');
  expect(页.shadowRoot?.querySelector('.chat-list')?.textContent).toContain('问');
  expect(输入框.value).toBe('下一句');
  页.remove();
});

describe('Mirvo 做了的和提议的', () => {
  const 一段 = { _id: '一段', messages: [问('删掉晚餐')], createdAt: 1, updatedAt: 1, revision: '1' };
  const 做了 = { operationId: 'o', description: '已记入晚餐', undoable: true };
  const 提议 = { pendingId: 'p', kind: '', title: '删除晚餐', lines: ['米饭'], confirmLabel: '确认删除' };
  const 结果 = { status: 'success', messages: ['好'], actions: [做了], pendingActions: [提议] };

  /** 问完就离开了聊天，回答在背后存好了；网慢，每个回答晚 4 秒。 */
  async function 回来(几秒前问的: number): Promise<聊天页> {
    const 哪段 = { 会话id: '', 历史文档id: 一段._id, 业务日期: 取用户业务日期(), 做完的一半: '存好了' };
    const 记录 = { 用户id: '甲', requestId: 'r', 内容: '删掉晚餐', 发送时间: Date.now() - 几秒前问的 * 1000, ...哪段 };
    写入存储(用户键(每用户存储键.待找回轮次, '甲'), JSON.stringify([记录]));
    return 打开();
  }
  async function 打开(): Promise<聊天页> {
    vi.mocked(API管理器.请求postJson).mockImplementation((async (路径: string, 体: Record<string, unknown>) => {
      await new Promise((好) => setTimeout(好, 4000));
      if (体.name === 'chatResult') return { status: 'success', data: { result: 结果 } };
      if (体.collection) return { status: 'success', data: { data: 体.collection === 'user_profiles' ? [] : [一段] } };
      return { status: 'unexpected', data: 路径 };
    }) as never);
    const 页 = document.body.appendChild(new 聊天页({ 离开许可: () => () => undefined } as never, '甲'));
    页.当页面激活();
    // Leaves room for two 4 s answers one after the other. It also ages the round: one asked 15 s
    // ago is 24 s old when the test looks.
    await 过(9000);
    return 页;
  }
  const 看见 = (页: 聊天页) => {
    // A card marked inert is left out, because its buttons cannot be used even though they are
    // still in the DOM.
    const 有 = (选择器: string) => Boolean(页.shadowRoot?.querySelector(`.action-card:not([inert]) ${选择器}`));
    return { 说了: 有('.action-title'), 能撤销: 有('.action-undo'), 问着: 有('.action-confirm') };
  };
  afterEach(() => {
    清掉存储('退出');
    document.body.replaceChildren();
  });

  // Undo and confirmation expire separately: after 5 minutes undo is gone but the proposal can
  // still be confirmed, and after 15 minutes both are gone. The description of what was done
  // remains in all three rows.
  test.each([
    [15, { 说了: true, 能撤销: true, 问着: true }],
    [5 * 60, { 说了: true, 能撤销: false, 问着: true }],
    [15 * 60, { 说了: true, 能撤销: false, 问着: false }],
  ])('%i 秒以前问的：只给还办得到的按钮', async (几秒, 该看见的) => {
    expect(看见(await 回来(几秒))).toEqual(该看见的);
  });

  test('手机锁了一阵再看：过了期的提议不再问', async () => {
    const 页 = await 回来(15);
    // Moves the clock without running timers, much like a phone that slept. The refresh is not
    // awaited, so the expired proposal has to disappear at once and not after the 4 s answer.
    vi.setSystemTime(Date.now() + 11 * 60_000);
    void 页.后台刷新();
    expect(看见(页).问着).toBe(false);
  });

  test('没答的提议跟着那段对话回来：盖住过、关掉过都在；换一段就不在，答过就不再问', async () => {
    let 页 = await 回来(15);
    // Reads 页 at the time of the call, so after the page is reopened the same helper looks at the
    // new one.
    const 问着 = () => 看见(页).问着;
    页.当页面停用();
    const 盖住时 = 问着();
    await 页.当页面激活();
    const 露出来 = 问着();
    await 页.开始新对话(false);
    const 换了一段 = 问着();
    页.remove();
    页 = await 打开();
    expect([盖住时, 露出来, 换了一段, 问着()]).toEqual([false, true, false, true]);
    // Clicking the first button counts as an answer. The page is then removed and opened anew, so
    // the proposal staying away shows that the answer was remembered outside the page.
    页.shadowRoot?.querySelector<HTMLElement>('.action-buttons button')?.click();
    页.remove();
    页 = await 打开();
    expect(问着()).toBe(false);
  });
});

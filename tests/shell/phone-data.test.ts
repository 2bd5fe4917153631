/*
 * Follows a person's data between a simulated phone and the service: through a day offline, a
 * change of account, a late answer, a second phone, a killed page and a voice call. The tests act
 * through globals on the page and then read the service directly, either with the person's token
 * or by SQL as administrator. Both sides can so be compared without trusting what the screen says.
 * Reopening the app is the recurring step, since only stored data outlives it.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import type { 埋点事件 } from '../../web/toolkit/contracts/analytics-events.ts';
import type { 协议文档 } from '../../web/toolkit/contracts/plan-document.ts';
import { 按 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';

const 旅程 = 准备旅程('probe');
const 一天 = 86_400_000;
const 许可们 = { 通知: 'granted', 定位: 'prompt', 麦克风: 'prompt', 健康: 'prompt', 跟踪: 'prompt' } as const;

const 到了首页 = (页: Page) => 页.getByRole('navigation', { name: '主导航' }).waitFor();

async function 拿起手机(令牌: string, 地址 = '/'): Promise<Page> {
  const 页 = await 旅程.打开(地址, { 令牌, 手机: { 许可们 } });
  await 到了首页(页);
  return 页;
}

async function 重开(页: Page): Promise<void> {
  // The blank page removes the running document first, so the next load starts with nothing in
  // memory.
  await 页.goto('about:blank');
  await 页.goto('/');
  await 到了首页(页);
}

const 联网 = (页: Page, 联网: boolean) => 页.evaluate((值) => window.模拟手机.修改({ 联网: 值 }), 联网);
const 吃了 = (页: Page, 名称: string) =>
  页.evaluate(
    (名) => 探针.添加饮食记录({ 名称: 名, 热量: 200, 克数: 100, 日期: 探针.取用户业务日期(), 餐次: 'snack' }),
    名称,
  );

async function 读集合<文档>(collection: string, 令牌: string): Promise<文档[]> {
  const 正文 = { operation: 'get', collection, filters: {}, limit: 1000, skip: 0 };
  return (await 旅程.站点.请求<{ data: 文档[] }>('database', 正文, 令牌)).data.data;
}

/**
 * One line of text per record, such as "date 苹果 100", and sorted, so two lists can be compared
 * whole whatever order the service answers in.
 */
const 服务里的饮食 = async (令牌: string) =>
  (await 读集合<{ foodName: string; amount: number; date: string }>('diet_records', 令牌))
    .map(({ date, foodName, amount }) => `${date} ${foodName} ${amount}`)
    .sort();

async function 查库<行>(sql: string, ...parameters: string[]): Promise<行[]> {
  const { token } = await 旅程.站点.账号('administrator');
  return (await 旅程.站点.请求<{ rows: 行[] }>('/api/admin-sqlite/execute-query', { sql, parameters }, token)).data
    .rows;
}

test('断网一整天：加的、改的、删的、勾的，关掉重开都在；联网后服务里正好是这些', async () => {
  const { token } = await 旅程.站点.账号('mid-plan');
  const 页 = await 拿起手机(token);
  const 没接住的: Error[] = [];
  页.on('pageerror', (错误) => 没接住的.push(错误));
  for (const 名称 of ['苹果', '饼干']) await 吃了(页, 名称);
  const 今天 = await 页.evaluate(async () => {
    await 探针.读取饮食记录(探针.取用户业务日期());
    return 探针.取用户业务日期();
  });
  const 断网前 = await 服务里的饮食(token);

  await 联网(页, false);
  for (const 名称 of ['酸奶', '坚果', '薯片']) await 吃了(页, 名称);
  await 页.evaluate(async (日期) => {
    // 苹果 and 饼干 were added online, 酸奶 and 薯片 offline. Changing and deleting are thus each tried on
    // a record from before the cut and on one made after it.
    for (const 记录 of await 探针.读取饮食记录(日期)) {
      if (['苹果', '酸奶'].includes(记录.foodName)) await 探针.修改饮食记录份量(记录, 150, 300);
      if (['饼干', '薯片'].includes(记录.foodName)) await 探针.删除饮食记录(记录._id);
    }
  }, 今天);
  await 页.goto('/#protocol');
  const 没勾的 = 页.locator('[data-task-id]:has(.protocol-task-main[aria-pressed="false"]:enabled)').first();
  // The id is taken before the click: once the task is ticked, the selector above no longer fits
  // it and would find another one.
  const 任务id = (await 没勾的.getAttribute('data-task-id')) ?? '';
  await 没勾的.locator('.protocol-task-main').click();
  await 页.locator(`[data-task-id="${任务id}"] [aria-pressed="true"][aria-busy="false"]`).waitFor();

  // Site and phone are moved by the same day; moving only one would leave them disagreeing about
  // the date.
  await 旅程.站点.控制('clock', { offset: 一天 });
  await 页.evaluate((时钟偏移) => window.模拟手机.修改({ 时钟偏移 }), 一天);
  await 重开(页);
  await 吃了(页, '燕麦');
  const [明天, 手机上的] = await 页.evaluate(
    async (日期) => [探针.取用户业务日期(), await 探针.读取饮食记录(日期)] as const,
    今天,
  );
  expect(明天).not.toBe(今天);
  expect(await 服务里的饮食(token)).toEqual(断网前);

  // Today's 苹果 100 and 饼干 lines go, and 苹果 150, 酸奶 150 and 坚果 100 come in; 薯片 was added and
  // deleted, so it is absent. Lines with the same names on other days stay. 燕麦 belongs to
  // tomorrow, as it was added after the clock moved.
  const 应该是 = [
    ...断网前.filter((行) => !/苹果 100|饼干/.test(行) || !行.startsWith(今天)),
    ...['苹果 150', '酸奶 150', '坚果 100'].map((行) => `${今天} ${行}`),
    `${明天} 燕麦 100`,
  ].sort();
  expect(手机上的.map(({ date, foodName, amount }) => `${date} ${foodName} ${amount}`).sort()).toEqual(
    应该是.filter((行) => 行.startsWith(今天)),
  );

  await 联网(页, true);
  await 重开(页);
  // No pending keys left means the phone has nothing more to send, so the service can be compared
  // from here on.
  await expect
    .poll(() => 页.evaluate(() => Object.keys(localStorage).filter((键) => 键.includes('_pending:'))))
    .toEqual([]);
  // One more start with nothing pending: the exact comparison below would fail if a change were
  // sent twice.
  await 重开(页);
  expect(await 服务里的饮食(token)).toEqual(应该是);
  const [计划] = await 读集合<协议文档>('user_protocols', token);
  expect(计划?.weeklyProtocol?.completedMap).toMatchObject({ [今天]: { [任务id]: true } });
  expect(没接住的).toEqual([]);
});

test('另一个人在同一部手机上登录：前一个人的东西不显示、不响、不送出', async () => {
  const [甲, 乙] = [await 旅程.站点.账号('mid-plan'), await 旅程.站点.账号('ended-plan')];
  const 页 = await 拿起手机(甲.token);
  const 提醒们 = () => 页.evaluate(() => window.模拟手机.读取().通知们.map(({ id }) => id));
  await expect.poll(提醒们).toContain(21001);
  const 乙的饮食 = await 服务里的饮食(乙.token);
  await 联网(页, false);
  await 吃了(页, '甲的夜宵');
  // Besides the snack, three other kinds of change are made offline: a preference, a hidden item
  // and the tutorial marks. None of them may pass to the next person.
  await 页.evaluate((id) => {
    探针.更新账号偏好(id, { soundEnabled: false });
    探针.保存已看记录(id, 'journeyHidden', '甲藏起的');
    void 探针.同步教程标记();
  }, 甲.userId);

  // 甲的登录过期了；服务那边这时什么也不收。
  for (const path of ['database', 'me/preferences', 'me/tutorials', 'analytics/track']) {
    await 旅程.站点.控制('rules', { path, fault: 'unexpected' });
  }
  await 旅程.站点.控制('rules', { path: 'me', fault: 'expired-token' });
  await 联网(页, true);
  // Ends with true, so the phone is in the foreground again when the login screen is awaited.
  await 页.evaluate(() => [false, true].map((前台) => window.模拟手机.切换前台(前台)));
  await 页.locator('vorbel-login').waitFor();
  await expect.poll(提醒们).toEqual([]);
  // The rules have to go before the next login, or the second person would be refused as well.
  await 旅程.站点.复原();

  const 用乙的令牌送出的: string[] = [];
  // Attached only now, so it holds what is sent from the second login onwards. Requests without a
  // body count as empty text.
  页.on('request', (请求) => 用乙的令牌送出的.push(请求.postData() ?? ''));
  await 用手机号登录(页, '13800000003');
  await 到了首页(页);
  await 页.evaluate(() => window.模拟手机.切换前台(false));
  await expect.poll(() => 查库('select 1 from remote_analytics_event where user_id = ?', 乙.userId)).not.toEqual([]);

  const 看到的 = await 页.evaluate(
    async (id) => ({
      夜宵: (await 探针.读取饮食记录()).some(({ foodName }) => foodName === '甲的夜宵'),
      声音: 探针.读取本机偏好(id).soundEnabled,
      藏起的: [...探针.读取已看记录(id, 'journeyHidden')],
    }),
    乙.userId,
  );
  // null means that the second person has no sound choice stored here; false would be the first
  // person's choice carried over.
  expect(看到的).toEqual({ 夜宵: false, 声音: null, 藏起的: [] });
  // 乙的计划过完了，只有他自己的绒豆来找他。
  await expect.poll(提醒们).toContain(22004);
  expect((await 提醒们()).filter((id) => id < 22000)).toEqual([]);
  expect(await 服务里的饮食(乙.token)).toEqual(乙的饮食);
  expect(用乙的令牌送出的.filter((正文) => 正文.includes(甲.userId) || 正文.includes('甲的夜宵'))).toEqual([]);
  // The second person was moved to the background once after logging in, and that must yield
  // exactly one session event.
  expect(
    await 查库('select id from remote_analytics_event where user_id = ? and kind = ?', 乙.userId, 'app_session'),
  ).toHaveLength(1);

  // 甲回来，他的夜宵和他的选择才送到。
  await 页.evaluate((令牌) => {
    // Clearing comes before the new token is set, since clearing afterwards could take the new
    // login away again.
    探针.退出登录清理();
    探针.API管理器.设置token(令牌);
  }, 甲.token);
  await 重开(页);
  await expect.poll(async () => (await 服务里的饮食(甲.token)).filter((行) => 行.includes('甲的夜宵'))).toHaveLength(1);
  await expect
    .poll(async () => (await 旅程.站点.请求('me', {}, 甲.token)).data)
    .toMatchObject({
      preferences: { soundEnabled: false },
      seenSets: { journeyHidden: ['甲藏起的'] },
    });
});

async function 用手机号登录(页: Page, 号码: string): Promise<void> {
  await 页.getByRole('checkbox').check();
  await 页.locator('.welcome-bottom button').first().click();
  await 页.locator('input[type=tel]').fill(号码);
  // The wait is set up before Enter is pressed, so a quick answer is not missed. The code to type
  // in is read from that answer.
  const 回答 = 页.waitForResponse('**/auth/phone');
  await 页.keyboard.press('Enter');
  await 页.locator('input[autocomplete=one-time-code]').fill((await (await 回答).json()).data.testCode);
}

test('等账号的回答时退出了：迟到的回答不会把人带回来', async () => {
  const 页 = await 拿起手机((await 旅程.站点.账号('mid-plan')).token);
  const 结果 = await 页.evaluate(async () => {
    // Started but not awaited, so signing out happens while the answer is still on its way. The
    // late result must be null and leave neither a user nor a token in storage.
    const 在等 = 探针.读取当前账号();
    探针.退出登录清理();
    return { 用户: await 在等, 留下的: Object.keys(localStorage).filter((键) => /session_user|api-token/.test(键)) };
  });
  expect(结果).toEqual({ 用户: null, 留下的: [] });
});

test('在一部手机上看过的提示，另一部不再出现', async () => {
  const { userId, token } = await 旅程.站点.账号('new');
  await 旅程.站点.请求('database', { operation: 'add', collection: 'user_profiles', filters: {}, data: {} }, token);
  await 旅程.站点.请求('onboarding/complete', {}, token);
  await 旅程.站点.请求('me/privacy-policy', { version: '2026-11-24' }, token);
  // Confirms that the service holds no marks yet, so one found on the second phone can only come
  // from the first.
  expect((await 旅程.站点.请求('me', {}, token)).data).toMatchObject({ hasOnboarded: true, seenMarks: [] });
  await (await 拿起手机(token)).evaluate((id) => 探针.设置教程标记(id, 'first-guide-stage-draft-seen'), userId);
  // The second phone opens only after the service has the mark; sooner, it could miss it merely by
  // being early.
  await expect.poll(async () => JSON.stringify(await 旅程.站点.请求('me', {}, token))).toContain('draft-seen');
  const 另一部 = await 拿起手机(token);
  expect(await 另一部.evaluate((id) => 探针.教程标记已设置(id, 'first-guide-stage-draft-seen'), userId)).toBe(true);
});

test('页面被杀掉：再开时服务得到一段会话，到它最后活跃的那一刻为止', async () => {
  const { userId, token } = await 旅程.站点.账号('mid-plan');
  // 要启动三次：首页还要画三维的绒豆，机器忙的时候一次就是二十秒。
  const 页 = await 拿起手机(token, '/#diet');
  await 按(页, '我的');
  const 读会话 = () =>
    页.evaluate((id) => JSON.parse(localStorage.getItem(`vorbel_event_session:${id}`) ?? '{}'), userId);
  await expect.poll(async () => (await 读会话()).页面?.页面).toBe('profile');
  // 这一刻的存储就是被杀掉时留下的：没有机会道别。
  const [会话, 存储] = await 页.evaluate(
    (id) => [JSON.parse(localStorage.getItem(`vorbel_event_session:${id}`) ?? ''), { ...localStorage }] as const,
    userId,
  );
  // Going offline first keeps the closing page from sending a farewell, so the service has to
  // learn of the session from the stored copy.
  await 联网(页, false);
  await 页.context().close();

  const 再开 = await 旅程.打开('/terms', { 手机: {} });
  // The same storage is put back twice, so the same session can be reported twice, yet the service
  // must end with one event. /terms is loaded first because localStorage can only be written on a
  // page of that origin.
  for (let 次 = 0; 次 < 2; 次 += 1) {
    await 再开.goto('/terms');
    await 再开.evaluate((项们) => Object.assign(localStorage, 项们), 存储);
    await 再开.goto('/#diet');
    await 到了首页(再开);
  }
  const 这段会话 = async () =>
    (await 查库<{ event_json: string }>('select event_json from remote_analytics_event where user_id = ?', userId))
      .map(({ event_json }) => JSON.parse(event_json) as 埋点事件)
      .filter(({ kind, sessionId }) => kind === 'app_session' && sessionId === 会话.会话id);
  // With a start at 1000 and last activity at 6000 the length must be 5000, however much later the
  // app is reopened.
  await expect
    .poll(这段会话)
    .toMatchObject([{ page: 'profile', data: { foregroundMs: 会话.最后活跃 - 会话.开始时间 } }]);
});

test('模拟的通话：先问同意，字幕一句句来，工具的结果回到服务，用量也记下', async () => {
  const { userId, token } = await 旅程.站点.账号('mid-plan');
  // Consent is withdrawn so that the question appears; the button pressed below depends on it.
  await 旅程.站点.请求('me/preferences', { aiConsent: null }, token);
  const 页 = await 旅程.打开('/', { 令牌: token });
  await 到了首页(页);
  // Left unawaited: the call asks for consent, which is given by the click below, so waiting here
  // would block the test.
  const 通话 = 页.evaluate(async (id) => {
    const 字幕们: string[] = [];
    let 说完了 = () => {};
    const 听完 = new Promise<void>((完成) => {
      说完了 = 完成;
    });
    await 探针.监听语音通话事件({
      字幕({ text, isBot, isFinal }) {
        // push returns the new length, so the third finished subtitle ends the wait. Unfinished
        // ones are skipped before they are stored.
        if (isFinal && 字幕们.push(`${isBot ? 'Mirvo' : '我'}：${text}`) === 3) 说完了();
      },
      工具调用({ toolCallId }) {
        // The tool's result goes back to the service under its own call id, and the third subtitle
        // repeats its text, which proves the round trip.
        const json = 探针.生成工具结果JSON(toolCallId, '没有执行');
        void 探针.API管理器.请求postJson('/api/project/vorbel/voice-test/reply', { magic: 'func', json });
      },
    });
    const 会话 = await 探针.开始语音通话(id);
    const body = JSON.stringify({ text: '算了' });
    await fetch('/api/dev/say', { method: 'POST', headers: { 'content-type': 'application/json' }, body });
    await 听完;
    await 探针.结束语音通话(会话);
    // The call starts 30 seconds before 03:00 and lasts 90, so it is recorded in two parts: 30
    // seconds before that hour and 60 after it.
    await 探针.记录通话使用(id, 会话.taskId, Date.parse(`${探针.取用户业务日期()}T02:59:30+08:00`), 90, true);
    return 字幕们;
  }, userId);
  await 页.getByRole('button', { name: '同意并继续' }).click();
  expect(await 通话).toEqual(['Mirvo：你好呀，这是一通模拟的通话。', '我：算了', 'Mirvo：没有执行']);
  const 用量 = await 查库<{ record_json: string }>(
    'select record_json from remote_usage_record where user_id = ?',
    userId,
  );
  expect(用量.map(({ record_json }) => JSON.parse(record_json).seconds).sort()).toEqual([30, 60]);
});

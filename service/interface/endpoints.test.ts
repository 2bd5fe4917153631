/*
 * Drives the service over HTTP through 远端路: first the shared walk over the endpoints, then tests
 * that move the clock or reach into the database and the chat action registry. Those tests work
 * because the service runs in the same process, so a changed Date, environment flag or registry
 * entry is seen by it at once.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { 准备替身 } from '../../dev/remote/test-remote';
import { 读取签名密钥 } from '../../scripts/signing-key';
import { 走一遍所有接口 } from '../../tests/both-roads';
import { 失败, type 客户端, 成功 } from '../../tests/both-roads/client';
import { 新用户 } from '../../tests/both-roads/new-user';
import { 环境变量 } from '../../web/toolkit/contracts/settings';
import { JWT管理器 } from '../app/token/manager';
import { 全局数据库管理器 } from '../global/global';
import { 聊天动作登记 } from '../interface-logic/project/chat-action-registry';
import { 重置管理员密码 } from '../interface-logic/user/account';

const 应用 = '/api/project/vorbel';
/**
 * 来源 is a function called on each request, so the address is looked up then and not while the
 * module loads.
 */
const { 来源 } = 准备替身();
const db = () => 全局数据库管理器.获得句柄();

// Without this, a date set by 拨到 would leak into the following test.
afterEach(() => void vi.useRealTimers());

const 远端路: 客户端 = {
  async 请求(路径, 正文, 令牌) {
    // A string body goes out unchanged, so a check can also post text that isn't valid JSON; other
    // bodies are serialised.
    const 响应 = await fetch(来源() + 路径, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', ...(令牌 ? { authorization: `Bearer ${令牌}` } : {}) },
      body: typeof 正文 === 'string' ? 正文 : JSON.stringify(正文),
    });
    const 文本 = await 响应.text();
    return { 状态: 响应.status, 正文: 响应.ok ? JSON.parse(文本) : 文本 };
  },
  async 重设管理员密码(密码) {
    (await 重置管理员密码(全局数据库管理器, 密码)).tryAndWrap();
  },
  async 放入文件(user_id, 编号们) {
    const 行们 = 编号们.map((id) => ({ id, user_id, extension: 'jpg' }));
    await db().insertInto('vorbel_file').values(行们).execute();
  },
};

走一遍所有接口(远端路);

/* 下面的要拨钟，或者伸手到服务里面，只在这条路上试。 */

const 拨到 = (时刻: string | number) => vi.useFakeTimers({ toFake: ['Date'], now: new Date(时刻) });

test('页面里那把谁都读得到的密钥，签不出这个服务认的令牌', async () => {
  const { userId } = await 新用户(远端路, 'inside-1');
  // The token names an existing user and lasts seven days, and a missing generation counts as 0,
  // so the refusal comes down to the signing key.
  const 令牌 = await new JWT管理器(读取签名密钥('页面'), '7d').异步签名({ userId });
  await expect(远端路.请求(`${应用}/me`, {}, 令牌)).resolves.toEqual(失败('未登录'));
});

test('本地模式里不用密码，就是默认的管理员', async () => {
  环境变量.LOCAL_MODE = true;
  // 环境变量 is a shared object. Registering the reset here makes it run even when an expectation
  // below fails.
  onTestFinished(() => void Object.assign(环境变量, { LOCAL_MODE: false }));
  for (const 路径 of ['/api/project/local-login', `${应用}/auth/local-login`]) {
    const { token } = ((await 远端路.请求(路径, {})).正文 as { data: { token: string } }).data;
    await expect(远端路.请求('/api/user/get-user-info', {}, token)).resolves.toMatchObject({
      正文: { data: { name: 'admin', is_admin: true } },
    });
  }
});

test('凌晨 02:59 还是前一天，03:00 才能打当天的卡；七天后要重新登录', async () => {
  // Only Date is faked, so timers and network waits keep running. At this moment the business day
  // is still 1 May, which puts a protocol starting on 2 May in the future.
  拨到('2026-05-02T02:59:59+08:00');
  const 我 = await 新用户(远端路, 'inside-1');
  const weeklyProtocol = { startDate: '2026-05-02', days: [[{ id: '洗脸' }]] };
  await 我.请求({ operation: 'set', collection: 'user_protocols', documentId: 'night', data: { weeklyProtocol } });
  const 正文 = { documentId: 'night', itemId: '洗脸', completed: true };
  const 打卡 = () => 远端路.请求(`${应用}/protocol/toggle`, 正文, 我.token);
  await expect(打卡()).resolves.toEqual(失败('未来日期不可打卡'));
  // One second later the business day becomes 2 May, and the very same request succeeds.
  拨到('2026-05-02T03:00:00+08:00');
  await expect(打卡()).resolves.toEqual(成功({ completed: true }));
  // The token was issued on 2 May at 02:59:59, so a life of seven days ended one second before
  // this moment.
  拨到('2026-05-09T03:00:00+08:00');
  await expect(打卡()).resolves.toEqual(失败('未登录'));
});

test('来源问卷第一次的回答算数；新版本留下的标记不妨碍启动', async () => {
  const 我 = await 新用户(远端路, 'inside-1');
  const 问 = (路径: string, 正文: object = {}) => 远端路.请求(`${应用}/${路径}`, 正文, 我.token);
  // The padded and lower-case values check the clean-up: the text is stored without its spaces and
  // the country as USA.
  await 问('me/signup-source', { option: 'other', otherText: ' 海报 ', language: 'en-US', storeCountry: ' usa ' });
  // This later answer must neither change the row nor add a second one; the expected array has
  // exactly one entry.
  await 问('me/signup-source', { option: 'friend', language: 'zh-CN' });
  await expect(
    db().selectFrom('vorbel_signup_source').selectAll().where('user_id', '=', 我.userId).execute(),
  ).resolves.toMatchObject([{ option: 'other', other_text: '海报', language: 'en-US', store_country: 'USA' }]);

  // Adds a profile first, so the update of vorbel_profile below has a row to change.
  await 我.请求({ operation: 'add', collection: 'user_profiles', data: {} });
  // 新的 plays a mark this version doesn't know. It must be left out of seenMarks without making the
  // read fail.
  const onboarding_state_json = JSON.stringify({ tutorialsSeen: { diet: true, 新的: true }, seenSets: { 新的: {} } });
  await db().updateTable('vorbel_profile').set({ onboarding_state_json }).where('user_id', '=', 我.userId).execute();
  // The phone is stored with its country code and must come back without it.
  await db().updateTable('user').set({ phone: '+8613900000000' }).where('id', '=', 我.userId).execute();
  await expect(问('me')).resolves.toMatchObject(
    成功({ phone: '13900000000', seenMarks: ['diet'], seenSets: { journeyHidden: [] } }),
  );
});

test('对话里的照片后来删掉了，对话还能接着存', async () => {
  const 我 = await 新用户(远端路, 'inside-1');
  const imageId = crypto.randomUUID();
  await 远端路.放入文件(我.userId, [imageId]);
  const 对话 = { operation: 'set', collection: 'user_chat_conversations', documentId: 'c' };
  await 我.请求({ ...对话, data: { messages: [{ content: '看', imageId }] } });
  // Removes the row behind the service's back, so the stored conversation points to an image that
  // is gone.
  await db().deleteFrom('vorbel_file').where('id', '=', imageId).execute();
  // The whole message list is sent again, lost image included, and both messages must be kept.
  await 我.请求({ ...对话, data: { messages: [{ content: '看', imageId }, { content: '好了吗' }] } });
  await expect(我.读('user_chat_conversations')).resolves.toMatchObject([{ messageCount: 2 }]);
});

test('伙伴提议的动作：只有本人能确认，只做一次；再问还是那个结局，过期就没有了', async () => {
  const [我, 别人] = [await 新用户(远端路, 'inside-1'), await 新用户(远端路, 'inside-2')];
  // The result contains a failed item on purpose: the action still counts as done, and the failure
  // must reach the caller in items.
  const 执行 = vi.fn(async () => ({ 说明: '记好了', 项组: [{ 描述: '午饭', 成功: false, 说明: '没认出来' }] }));
  // The first call rejects and later ones resolve, which sets up the retry of a failed undo.
  const 撤销 = vi.fn(async () => {}).mockRejectedValueOnce(new Error('库正忙'));
  for (const 编号 of ['做', '不做']) 聊天动作登记.登记待确认(我.userId, 编号, { 描述: '记一餐', 执行 });
  for (const 编号 of ['反悔', '晚了']) 聊天动作登记.登记可撤销(我.userId, 编号, { 描述: '记了一餐', 撤销 });
  // The number is sent under both keys because confirm and cancel read pendingId while undo reads
  // operationId.
  const 问 = (动作: string, 编号: string, { token } = 我) =>
    远端路.请求(`${应用}/chat-action/${动作}`, { pendingId: 编号, operationId: 编号 }, token);
  const 没有 = 失败('操作不存在或已过期');
  const items = [{ description: '午饭', ok: false, message: '没认出来' }];

  // The number exists but belongs to 我; another user gets the same answer as for an unknown one.
  await expect(问('confirm', '做', 别人)).resolves.toEqual(没有);
  // 出了岔子的不算做过，还能再来。
  await expect(聊天动作登记.撤销(我.userId, '反悔')).rejects.toThrow('库正忙');
  // 头一次的回答可能丢在路上。
  for (const _次 of [1, 2]) {
    // The second round must return the same outcomes without running the work again.
    await expect(问('confirm', '做')).resolves.toEqual(成功({ description: '记一餐', result: '记好了', items }));
    await expect(问('cancel', '不做')).resolves.toEqual(成功({ description: '记一餐' }));
    await expect(问('undo', '反悔')).resolves.toEqual(成功({ description: '记了一餐' }));
  }
  // A remembered outcome belongs to its own kind of request: what was confirmed can't be
  // cancelled, and what was cancelled can't be confirmed.
  await expect(问('cancel', '做')).resolves.toEqual(没有);
  await expect(问('confirm', '不做')).resolves.toEqual(没有);
  // One hour on, both the unused 晚了 and the already undone 反悔 have expired.
  拨到(Date.now() + 3_600_000);
  for (const 编号 of ['晚了', '反悔']) await expect(问('undo', 编号)).resolves.toEqual(没有);
  // 执行 ran once for two confirmations. 撤销 ran twice, once rejected and once successful; repeating
  // the undo added no call.
  expect([执行.mock.calls.length, 撤销.mock.calls.length]).toEqual([1, 2]);
});

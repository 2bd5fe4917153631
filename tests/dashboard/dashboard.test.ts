/*
 * Drives the admin dashboard in a browser, often beside a second tab or an ordinary user's
 * session, and compares what is shown with what was requested or stored. The administrator's token
 * is fetched once and shared by the tests. Faults are set on the site just before the step they
 * should hit, and many are limited to one time so that the next attempt succeeds. Waits for
 * requests, events and page loads are set up before the action that causes them.
 */
import type { Page } from 'playwright';
import { beforeAll, expect, test } from 'vitest';
import { 管理员密码 } from '../../dev/remote/settings.ts';
import { 聊天契约 } from '../../web/toolkit/contracts/api/chat.ts';
import { 项目标识 } from '../../web/toolkit/contracts/identity.ts';
import { 同意AI } from '../chat/steps.ts';
import { 拦在路上, 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 打开后台, 桌面 } from './steps.ts';

const 旅程 = 准备旅程();
let 令牌: string;

beforeAll(async () => {
  令牌 = (await 旅程.站点.账号('operations')).token;
});

const 打开 = (组: string, 标签?: string) => 打开后台(旅程, 令牌, 组, 标签);

async function 登录后台(页: Page): Promise<void> {
  await 页.getByPlaceholder('请输入管理员用户名').fill('admin');
  await 页.getByPlaceholder('请输入密码').fill(管理员密码);
  await 按(页, '登录后台');
}

test('不是管理员的账号进不去，也不留令牌；管理员的令牌和应用的各存各的', async () => {
  const 账号 = { userName: 'plainuser', userPassword: 'plain-password' };
  await 旅程.站点.请求('/api/project/register', 账号);
  const 页 = await 旅程.打开('/dashboard.html', 桌面);
  // Lists any key ending in -token, so a token left under the app's name would be noticed as well.
  const 令牌键们 = () => 页.evaluate(() => Object.keys(localStorage).filter((键) => 键.endsWith('-token')));
  const 登录 = async (名字: string, 密码: string) => {
    await 页.getByPlaceholder('请输入管理员用户名').fill(名字);
    await 页.getByPlaceholder('请输入密码').fill(密码);
    await 按(页, '登录后台');
  };
  await 登录(账号.userName, 账号.userPassword);
  await 说了(页, '此账号没有后台管理员权限');
  expect(await 令牌键们()).toEqual([]);
  await 登录('admin', 管理员密码);
  await 说了(页, '需要注意');
  expect(await 令牌键们()).toEqual([`${项目标识}-dashboard-token`]);
  // 登录页不留在历史里；还登录着，再打开它就直接进来。
  await 页.goBack();
  // The blank page the tab started with comes straight before the dashboard, which shows that the
  // login page left no entry of its own.
  expect(页.url()).toBe('about:blank');
  await 页.goto('/dashboard-login.html');
  await 说了(页, '需要注意');
  // 别的标签页里有人登录应用，不打断看着后台的人。
  const 另一页 = await 页.context().newPage();
  await 另一页.goto('/login.html');
  const 听到了 = 页.evaluate(
    () => new Promise((到了) => window.addEventListener('storage', () => setTimeout(到了, 500, '还是这一页'))),
  );
  // The listener is already waiting in the dashboard tab and answers half a second after the
  // event. If that page reloaded in the meantime, the evaluation would fail and not return its
  // text.
  await 另一页.evaluate((键) => localStorage.setItem(键, '别人的'), `${项目标识}-api-token`);
  expect(await 听到了).toBe('还是这一页');
  // Removed again, so that the check after signing out sees just what the dashboard itself left
  // behind.
  await 另一页.evaluate((键) => localStorage.removeItem(键), `${项目标识}-api-token`);
  await 按(页, '退出登录');
  await 按钮(页, '登录后台').waitFor();
  expect(await 令牌键们()).toEqual([]);
});

test('重新载入、登录过期，写到一半的公告都还在，也只存成一份；存下以后就不再提起；维护不怪令牌', async () => {
  const 页 = await 打开('运营工具');
  await 按(页, '新建公告');
  await 页.getByLabel('中文标题').fill('今晚停机');
  // 存下了，还没听到回答就重新载入。
  const 存下了 = new Promise<void>((完成) => {
    // Fetches the real answer, so the server has saved the draft, but never hands it to the page.
    // It applies to one request, and the next save goes through normally.
    void 页.route('**/notice/save', (路) => 路.fetch().then(() => 完成()), { times: 1 });
  });
  await 按(页, '保存草稿');
  await 存下了;
  await 页.reload();
  await 说了(页, /再按一次会先去看/);
  // The next save is told that the login has expired, which must lead to the login form and back
  // with the draft intact.
  await 旅程.站点.控制('rules', { path: 'dashboard/notice/save', fault: 'fail', text: '未登录', times: 1 });
  await 按(页, '保存草稿');
  await 登录后台(页);
  await 说了(页, '离开前写的都在这里，还没有保存。');
  // 存下了，回答却丢了：也只有一份。
  await 旅程.站点.控制('rules', { path: 'dashboard/notice/save', fault: 'lost-answer', times: 1 });
  await 页.getByLabel('中文正文').fill('两点到三点');
  await 按(页, '发布');
  // The save belonging to 发布 has happened by now with its answer lost. Cancelling leaves a draft
  // on the server and nothing that needs to be offered again.
  await 按(页, '取消发布');
  await 页.reload();
  await 按(页.locator('.groups'), '运营工具');
  await 页.getByRole('row', { name: /今晚停机/ }).waitFor();
  // Three saves were tried, with one answer withheld and one lost, and still there must be a
  // single row.
  expect(await 页.getByRole('row', { name: /今晚停机/ }).count()).toBe(1);
  expect(await 页.getByRole('dialog').count()).toBe(0);

  // A failed session check because of maintenance must show the upgrade message and keep the
  // token, so that loading again gets in without a login.
  await 旅程.站点.控制('rules', { path: 'dashboard/session', fault: 'maintenance', times: 1 });
  await 页.reload();
  await 说了(页, /服务正在升级/);
  await 旅程.站点.控制('rules', { path: 'dashboard/ai/daily', fault: 'unexpected', times: 1 });
  await 按(页, '重新加载');
  await 说了(页, /^没能查看 AI 有没有超时/);
  // 提示条上的“重试”按下去，就是这一声。
  await 页.evaluate(() => window.dispatchEvent(new CustomEvent('vorbel-retry-failed-requests')));
  await 说了(页, /看用量和费用|没有需要特别注意的事/);
});

test('别的标签页里换了人登录后台：这一页马上重开，写到一半的公告只给写它的人', async () => {
  const 页 = await 打开('运营工具');
  await 按(页, '新建公告');
  await 页.getByLabel('中文标题').fill('甲写的');
  // Answers every dashboard path with an empty object, so the page can open under the other
  // account, which is not an administrator here.
  await 旅程.站点.控制('rules', { path: 'dashboard/*', fault: 'answer', data: {} });
  const 别处 = await 页.context().newPage();
  await 别处.goto('/dashboard-login.html');
  const 换成 = (token: string) =>
    别处.evaluate(([键, 值]) => localStorage.setItem(键, 值), [`${项目标识}-dashboard-token`, token] as const);
  // Set up before the token changes, since the reload may follow immediately.
  const 重开了 = 页.waitForEvent('load');
  await 换成((await 旅程.站点.账号('mid-plan')).token);
  await 重开了;
  await 页.getByRole('heading', { name: '总览', level: 1 }).waitFor();
  expect(await 页.getByRole('dialog').count()).toBe(0);
  await 旅程.站点.控制('rules', {}, 'DELETE');
  // With the first token back, the draft returns. Under the other one, no dialog was open.
  await 换成(令牌);
  await 说了(页, '离开前写的都在这里，还没有保存。');
  expect(await 页.getByLabel('中文标题').inputValue()).toBe('甲写的');
});

test('哪一页发现登录过期，都去登录；连点两下退出，应用还登录着，却顶不上；在管理中心重新登录就能进', async () => {
  const 页 = await 打开('总览');
  const 应用的令牌 = () => 页.evaluate((键) => localStorage.getItem(键), `${项目标识}-api-token`);
  // Fails the request made by the growth page, so the expired login is discovered there and not on
  // the overview.
  await 旅程.站点.控制('rules', { path: 'dashboard/onboarding-funnel', fault: 'fail', text: '未登录', times: 1 });
  await 按(页.locator('.groups'), '增长');
  await 登录后台(页);
  await 说了(页, '需要注意');

  await 按钮(页, '退出登录').dblclick();
  await 按钮(页, '登录后台').waitFor();
  // Signing out of the dashboard leaves the app's token alone, but that token must not open the
  // dashboard again.
  expect(await 应用的令牌()).toBe(令牌);
  await 页.goto('/dashboard.html');
  await 按钮(页, '登录后台').waitFor();

  // 令牌里的时间只精确到秒。
  await 页.waitForTimeout(1000);
  // The pause before this puts the new login in a later second than the signing out, so the two
  // can be told apart.
  await 页.goto('/login.html?redirect=/dashboard.html');
  await 页.getByLabel('用户名', { exact: true }).fill('admin');
  await 页.getByLabel('密码', { exact: true }).fill(管理员密码);
  await 页.keyboard.press('Enter');
  await 说了(页, '需要注意');
});

test('看过什么都有记录；他在应用里关了数据使用，下一个回答里就没有原文', async () => {
  const 他 = await 旅程.站点.账号('mid-plan');
  const message = '这句话只有绒豆知道';
  await 同意AI(旅程.站点, 他.token);
  // The turn is sent directly to the service without opening the chat. Its sentence is unusual
  // enough to be searched for in later answers.
  const 一轮 = { message, conversationId: '', requestId: '一', locale: 'zh-CN', tone: '温柔', navigateTargets: [] };
  expect(await 旅程.站点.请求(聊天契约.路径, { name: 聊天契约.函数名, data: 一轮 }, 他.token)).toMatchObject({
    status: 'success',
  });

  const 页 = await 打开('用户');
  async function 打开他(): Promise<void> {
    await 页.getByLabel('搜索用户').fill(他.userId);
    await 页.keyboard.press('Enter');
    await 说了(页, '共 1 位用户 · 第 1 页');
  }
  const 点名字 = () => 页.locator('tbody button').first().click();
  await 打开他();
  await 按(页, '查看');
  await 说了(页, '13800000002');
  await 点名字();
  await 按(页, '行为记录');
  await 说了(页, '范围内事件总数');
  await 按(页, 'AI 对话');
  await 说了(页, '查看原文已记录');
  await 说了(页, message);
  await 按(页.locator('.groups'), '系统');
  await 按(页.locator('.tabs'), '查看记录');
  // Four rows are expected after revealing the number, opening the name, the behaviour records and
  // the conversation. They are found by the first six characters of the user id.
  await expect
    .poll(() =>
      页
        .getByRole('row')
        .filter({ hasText: 他.userId.slice(0, 6) })
        .count(),
    )
    .toBe(4);

  const 应用 = await 旅程.打开('/#profile', { 令牌: 他.token });
  await 按(应用, '账户与设置');
  await 按(应用, /^数据用于优化体验/);
  // Waiting for the answer together with the click makes sure that it is not missed, and that the
  // setting has been saved before the administrator looks again.
  await Promise.all([
    应用.waitForResponse('**/experience-improvement*'),
    应用.getByLabel('允许数据用于优化体验').click(),
  ]);
  const 回答们: Promise<string>[] = [];
  // Collects the answers themselves. Text that was sent but merely hidden on the page would be
  // found here too.
  页.on('response', (回答) => 回答.url().includes('/dashboard/ai/') && 回答们.push(回答.text()));
  await 按(页.locator('.groups'), '用户');
  await 打开他();
  await 点名字();
  await 按(页, 'AI 对话');
  await 页.locator('.ai-steps').waitFor();
  expect(回答们).toHaveLength(2);
  expect((await Promise.all(回答们)).join()).not.toContain(message);
});

test('全补：停在间歇里，续上，失败一批，再续上，最后什么都不缺', async () => {
  const 页 = await 打开('AI', '记忆向量');
  const 开始 = async (名: string) => {
    await 按(页, 名);
    await 按(页, '确定');
  };
  await 页.locator('td .ds-tag.warn').first().waitFor();
  // 按了停止，第一批才有回答。
  const 放行 = await 拦在路上(页, '**/dashboard/memory/backfill-vectors');
  await 开始('一键全补');
  await 按(页, '停止');
  放行();
  await 说了(页, /^已停止/);
  // One batch loses its answer, so the round ends in an error. Continuing afterwards has to cope
  // with work that may already be done.
  await 旅程.站点.控制('rules', { path: 'dashboard/memory/backfill-vectors', fault: 'lost-answer', times: 1 });
  await 开始('继续全补');
  await 说了(页, /^请求失败/);
  await 开始('继续全补');
  await 说了(页, '这一轮走完了，没有发现遗留的缺失。');
  await 页.locator('td .ds-tag.ok').first().waitFor();
  await expect.poll(() => 页.locator('td .ds-tag.warn').count()).toBe(0);
});

test('开着过了一夜，“今天”不亮在昨天的数字上', async () => {
  const 页 = await 旅程.打开('/dashboard.html', { 令牌, ...桌面 });
  await 页.clock.install();
  // The reload comes after the clock is installed, so the page starts its timers and reads the
  // date under the controlled clock.
  await 页.reload();
  const 亮着 = (name: string) => 页.getByRole('button', { name, exact: true, pressed: true }).waitFor();
  await 亮着('今天');
  // Moves on by one day. The chosen date stays the same, so the button that fits it is now 昨天.
  await 页.clock.fastForward(86_400_000);
  await 亮着('昨天');
});

test('从某个人的对话回来，总览和焦点都在原来的位置；预览只问一次', async () => {
  const 页 = await 打开('AI');
  const 行 = 页.locator('.ai-user-row', { hasText: '开启' }).nth(14);
  const 预览请求: string[] = [];
  页.on('request', (请求) => 请求.url().endsWith('ai/turns') && 预览请求.push(请求.url()));
  // Three clicks open, close and open the preview again. It ends up open, and the second opening
  // must not send another request.
  for (let 次 = 0; 次 < 3; 次 += 1) await 按(行, '展开最近对话');
  await 按钮(页, '查看详情').scrollIntoViewIfNeeded();
  expect(预览请求).toHaveLength(1);
  const 位置 = async () => (await 行.boundingBox())?.y;
  const 原来 = await 位置();
  await 按(页, '查看详情');
  await 说了(页, '查看原文已记录');
  await 按(页, '返回');
  await expect.poll(位置).toBe(原来);
  // Inside a shadow root the document reports just the host as focused, so the element's own root
  // has to be asked.
  const 有焦点 = (元素: Element) => (元素.getRootNode() as ShadowRoot).activeElement === 元素;
  await expect.poll(() => 按钮(页, '查看详情').evaluate(有焦点)).toBe(true);
});

test('450 人的草稿三次读完；发布后收件人读得到，撤回就没了', async () => {
  const 他 = await 旅程.站点.账号('new');
  await 旅程.站点.控制('seeds', { seed: 'crowd' });
  const copy = { titleZh: '写给很多人', bodyZh: '你们好', titleEn: '', bodyEn: '' };
  // Gives crowd-00001 to crowd-00450, matching the ids of the seeded users.
  const userIds = Array.from({ length: 450 }, (_, 位) => `crowd-${String(位 + 1).padStart(5, '0')}`);
  const 草稿 = { id: null, copy, audience: 'selected', userIds };
  const { id } = (await 旅程.站点.请求<{ id: string }>('dashboard/notice/save', 草稿, 令牌)).data;
  const 页 = await 打开('运营工具');
  const 名单请求: string[] = [];
  页.on('request', (请求) => 请求.url().endsWith('notice/recipients') && 名单请求.push(请求.url()));
  await 按(页.getByRole('row', { name: /写给很多人/ }), '编辑公告');
  await 说了(页, '已选择 450 位用户');
  // Counts requests for the list of recipients: 450 names must arrive in three, not one by one.
  expect(名单请求).toHaveLength(3);

  await 页.getByLabel('搜索用户关键词').fill('13800000001');
  await 页.keyboard.press('Enter');
  await 说了(页, '共 1 位用户 · 第 1 页');
  await 页.getByLabel('全选当前页用户').check();
  await 按(页, '批量加入');
  await 按(页, '发布');
  // The 450 from the draft plus the one user just added.
  await 说了(页, '将发送给 451 位用户');
  await 按(页, '确认发布');
  await 按(页.getByRole('row', { name: /451/ }), '查看公告阅读明细');

  const 他的 = (路径: string) => 旅程.站点.请求(`notice/${路径}`, { id }, 他.token);
  // Waits for a count of zero before the recipient reads it, so the name listed afterwards comes
  // from this reading.
  await 按钮(页, '筛选：已读').getByText('已读 0').waitFor();
  expect(await 他的('read')).toMatchObject({ status: 'success' });
  await 按(页, '筛选：已读');
  await 说了(页, '138****0001');
  await 按(页, '撤回公告');
  await 说了(页, /撤回了就不能再发布/);
  await 按(页, '撤回');
  await 页.locator('.ds-tag:visible', { hasText: '已撤回' }).waitFor();
  expect(await 他的('detail')).toMatchObject({ data: '公告不存在' });
});

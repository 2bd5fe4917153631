/*
 * Covers how the app starts and returns to the login page, for the remote service and for the
 * local one. Remote tests put a fault on a service path, open a signed-in page, then move the
 * page's clock or the simulated phone's network and look at where the app lands. Faults stay in
 * force until replaced, used up or reset by 复原, so the order of the steps inside a test matters.
 * Phone tests mostly begin with 用过的手机, which leaves data behind for offline starts.
 */
import type { Page } from 'playwright';
import { describe, expect, test } from 'vitest';
import type { 种子名 } from '../../dev/remote/seeds/index.ts';
import { 收集错误, type 页面选项 } from '../browser.ts';
import { 依次按, 快进到送出, 按 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 提示了 } from '../notices.ts';

const 首页 = '你好，小满';
const 安卓: 页面选项 = { 手机: { 平台: 'android' } };

const 看到 = (页: Page, name: string) => 页.getByRole('heading', { name }).first().waitFor();
/**
 * Direct children alone are read, and callers compare the array whole, so an extra button or
 * another order fails.
 */
const 启动页按钮 = (页: Page) => 页.locator('.startup-recovery > button').allTextContents();
const 本周卡片 = (页: Page) => 页.getByText('计划第 4 天').waitFor();
const 联网 = (页: Page, 联网: boolean) => 页.evaluate((联网) => window.模拟手机.修改({ 联网 }), 联网);
const 地址 = (页: Page) => new URL(页.url()).hash;

/** 离线时打的卡，计划后来删掉了。 */
const 排一条打卡 = (页: Page) =>
  页.evaluate(() => {
    // Needs a signed-in page, because the queue's key carries the stored user's id.
    const { id } = JSON.parse(localStorage.getItem('vorbel_session_user') ?? '');
    const 打卡 = { protocolId: '删掉的', baseVersion: 1, itemId: 'a', businessDate: '2026-01-01' };
    const 队列 = [{ ...打卡, operationId: crypto.randomUUID(), baseCompleted: false, completed: true }];
    // Replaces the queue with a single check-in instead of appending to it.
    localStorage.setItem(`vorbel_protocol_pending:${id}`, JSON.stringify(队列));
  });

describe('远程的路', () => {
  const 旅程 = 准备旅程();
  const 故障 = (path: string, fault: string, 其余 = {}) => 旅程.站点.控制('rules', { path, fault, ...其余 });

  async function 登录着打开(选项: 页面选项 = {}, 种子: 种子名 = 'mid-plan', 路径 = '/'): Promise<Page> {
    const { token } = await 旅程.站点.账号(种子);
    const 页 = await (await 旅程.新的人({ ...选项, 令牌: token })).newPage();
    // Installed before navigation so that the app's own timers use it. Time still runs by itself;
    // fastForward lets a test skip the long waits.
    await 页.clock.install();
    await 页.goto(路径);
    return 页;
  }

  /** 联网用过一次，手机里留下了数据。 */
  async function 用过的手机(): Promise<Page> {
    const 页 = await 登录着打开(安卓);
    // Waiting for the weekly card means the online start has finished before a test cuts the
    // network or adds a fault.
    await 本周卡片(页);
    return 页;
  }

  // The tests inside run twice, as a plain browser page and as an Android phone.
  describe.each<[string, 页面选项]>([
    ['浏览器', {}],
    ['手机', 安卓],
  ])('%s', (_哪里, 选项) => {
    test('没有同意过的先看同意页；同意过而没有登录的看登录页', async () => {
      const 页 = await 旅程.打开('/', 选项);
      await 看到(页, '先和你约定一下');
      await 按(页, '同意并继续');
      await 页.reload();
      await 看到(页, '你好，我是 Mirvo');
    });

    test('新用户：记不下建档就改问基础档案；下次启动记下了，进首次引导，不落在没做好的页面上', async () => {
      // Fails just once, so the first start falls back to the basic profile and the reload can
      // record the setup.
      await 故障('onboarding/complete', 'fail', { times: 1 });
      const 页 = await 登录着打开(选项, 'new');
      await 按(页, '同意并继续');
      await 页.getByText('认识你 · 1 / 4').waitFor();
      await 页.reload();
      await 页.getByRole('button', { name: '你好 Mirvo！' }).waitFor();
      // Checked after the greeting is visible; earlier, a zero could merely mean that nothing had
      // been drawn yet.
      expect(await 页.getByText('认识你 · 1 / 4').count()).toBe(0);
    });

    test('平常的启动落在地址指着的那一页', async () => {
      const 页 = await 登录着打开(选项, 'mid-plan', '/#protocol');
      const 错误们 = 收集错误(页);
      await 页.locator('vorbel-protocol-page').waitFor();
      await 页.getByRole('button', { name: '返回' }).click();
      await 本周卡片(页);
      expect(错误们).toEqual([]);
    });

    test('四种原因，四种说法；等服务的两种，好了自己进去', async () => {
      await 故障('me', 'refuse');
      const 页 = await 登录着打开(选项);
      await 看到(页, '暂时连不上服务');
      await expect.poll(() => 启动页按钮(页)).toEqual(['重新连接']);
      // The service answers here, but without usable content, so the page blames itself and offers
      // the error details instead of a connection problem.
      await 故障('me', 'answer', { data: {} });
      await 按(页, '重新连接');
      await 看到(页, '页面没能打开');
      // The copy button and the readText call below both need clipboard permission.
      await 页.context().grantPermissions(['clipboard-read', 'clipboard-write']);
      await 按(页, '查看报错详情');
      await 按(页, '复制');
      await 页.getByText('报错详情已复制').waitFor();
      expect(await 页.evaluate(() => navigator.clipboard.readText())).toMatch(/^发生时间: .*\nApp 版本: 2\.3\.0\n/);
      await 故障('me', 'gateway');
      await 按(页, '重试');
      await 看到(页, '服务暂时出了点问题');
      await 故障('me', 'maintenance', { minutes: 15 });
      // No button is pressed: thirty seconds pass and the app asks again by itself, moving from
      // the gateway error to the maintenance notice. The same jump after 复原 brings it to the home
      // page.
      await 页.clock.fastForward(30_000);
      await 页.getByText('预计 15 分钟后恢复，好了会自动进入。').waitFor();
      expect(await 页.getByText('查看报错详情').count()).toBe(0);
      await 旅程.站点.复原();
      await 页.clock.fastForward(30_000);
      await 看到(页, 首页);
    });
  });

  test('发布了新的一版：没打开过的页面不怪网络，重新加载就好；正在写的先问过人', async () => {
    const 页 = await 旅程.打开('/#chat', { 令牌: (await 旅程.站点.账号('mid-plan')).token });
    const 输入框 = 页.locator('textarea').first();
    // Unsaved text is what makes the reload ask first.
    await 输入框.fill('写到一半');
    // 旧的包都不在了；重新载入的页面拿到新的。
    let 新页面 = false;
    // Until the page is loaded anew, scripts not yet fetched get a 404, as after a release that
    // removed the old bundles.
    await 页.route('**/assets/*.js', (路) => (新页面 ? 路.continue() : 路.fulfill({ status: 404 })));
    await 页.route(/\/$/, async (路) => {
      // Once a navigation has set this it stays true, so the reloaded page gets real files. Before
      // that, a background request for the root gets a page naming a different script, which
      // stands for the new release.
      新页面 ||= 路.request().isNavigationRequest();
      if (新页面) return 路.continue();
      await 路.fulfill({ contentType: 'text/html', body: '<script type="module" src="/assets/new.js"></script>' });
    });
    const 去衣柜 = () => 页.evaluate(() => location.assign('#wardrobe'));
    await 去衣柜();
    await 页.getByText('应用也许刚更新过，重新加载就好。').waitFor();
    await 按(页, '重新加载');
    await 页.getByText('没写完的内容和正在进行的通话不会保留。').waitFor();
    await 按(页, '取消');
    await 页.keyboard.press('Escape');
    await expect.poll(() => 输入框.inputValue()).toBe('写到一半');
    // With the field empty, the second reload goes ahead without a question.
    await 输入框.fill('');
    await 去衣柜();
    await 按(页, '重新加载');
    await 页.locator('vorbel-wardrobe').waitFor();
  });

  test('换一台设备登录，概况来得再慢，没走完的第一份计划也接得上', async () => {
    const { token } = await 旅程.站点.账号('new');
    const 打开 = () => 旅程.打开('/', { 令牌: token });
    const 原来的设备 = await 打开();
    await 按(原来的设备, '同意并继续');
    await 原来的设备.getByRole('button', { name: '你好 Mirvo！' }).waitFor();
    // Set after the first device has finished, so the 2.5 second delay falls on the second
    // device's start.
    await 故障('database', 'delay', { delay: 2500 });
    const 页 = await 打开();
    await 页.locator('vorbel-home-page').waitFor();
    await 页.getByRole('button', { name: '你好 Mirvo！' }).waitFor();
  });

  test('没有网：没有数据就说连不上，有数据就进首页，只缺摘要就进计划页', async () => {
    // Starts offline with nothing stored, so there is no offline entry to offer.
    const 页 = await 登录着打开({ 手机: { 平台: 'android', 联网: false } });
    await 看到(页, '暂时连不上服务');
    await expect.poll(() => 启动页按钮(页)).toEqual(['重新连接']);
    // Coming back online is enough; the app goes in without a press on the button.
    await 联网(页, true);
    await 本周卡片(页);
    await 联网(页, false);
    await 页.reload();
    await 本周卡片(页);
    await 页.evaluate(() => {
      // Object.keys returns a separate array, so removing entries inside the loop skips none.
      for (const 键 of Object.keys(localStorage)) if (键.endsWith(':vorbel-summary')) localStorage.removeItem(键);
    });
    await 页.reload();
    await 页.locator('vorbel-protocol-page').waitFor();
  });

  test('手机里有数据：够不着服务就自己离线进去，服务在维护则由人选', async () => {
    const 页 = await 用过的手机();
    // An unreachable service leads straight to the offline home page, while maintenance below
    // waits for the person to choose.
    await 故障('/api/project/*', 'refuse');
    await 页.reload();
    await 本周卡片(页);
    await 故障('/api/project/*', 'maintenance');
    await 页.reload();
    await 看到(页, '服务正在升级');
    await 按(页, '离线进入');
    await 本周卡片(页);
  });

  test('服务迟迟不答：可以离线进去，迟到的回答不再动屏幕', async () => {
    const 页 = await 用过的手机();
    let 放行: () => void = () => undefined;
    const 放行了 = new Promise<void>((完成) => {
      // The promise's callback runs at once, so 放行 already holds the real release function when it
      // is called later.
      放行 = 完成;
    });
    await 页.route('**/vorbel/me', (路) => 放行了.then(() => 路.continue()));
    // The wait is registered before the reload, because the request may leave before the reload
    // finishes.
    await Promise.all([页.waitForRequest('**/vorbel/me'), 页.reload()]);
    await 页.locator('vorbel-startup-screen main').waitFor();
    await 页.clock.fastForward(10_000);
    await expect.poll(() => 启动页按钮(页)).toEqual(['重新连接', '离线进入']);
    await 按(页, '离线进入');
    await 本周卡片(页);
    const 原来的首页 = await 页.locator('vorbel-home-page').elementHandle();
    // The held request has not reached the service yet, so once released it meets this fault and
    // comes back late with a maintenance answer.
    await 故障('me', 'maintenance');
    放行();
    await (await 页.waitForResponse('**/vorbel/me')).finished();
    await 按(页, '饮食');
    await expect.poll(() => 地址(页)).toBe('#diet');
    // Still being connected shows that the late answer did not replace the home page the person
    // was using.
    expect(await 原来的首页?.evaluate((元素) => 元素.isConnected)).toBe(true);
  });

  test('服务不收的离线打卡不挡着启动，进去后说一声；后来排的，网络回来时再交', async () => {
    const 页 = await 用过的手机();
    await 排一条打卡(页);
    await 页.reload();
    await 提示了(页, /^离线时的部分打卡已经失效/);
    await 看到(页, 首页);
    await 联网(页, false);
    await 排一条打卡(页);
    // The second check-in was queued offline, so the request can be tied to the network coming
    // back.
    await Promise.all([页.waitForRequest('**/merge-checkins*'), 联网(页, true)]);
  });

  test('服务一直不答，就离线进去了；等它好了，排着的自己交上去', async () => {
    const 页 = await 用过的手机();
    await 排一条打卡(页);
    await 故障('/api/project/*', 'silent');
    await Promise.all([页.waitForRequest('**/vorbel/me'), 页.reload()]);
    // Twenty-one seconds without an answer take the app into offline use with no button pressed.
    await 页.clock.fastForward(21_000);
    await 页.locator('vorbel-home-page').waitFor();
    await 旅程.站点.复原();
    // The queue has to go out on a timer, so time is moved on until the request appears.
    await 快进到送出(页, '**/merge-checkins*');
  });

  test('连着网打的卡没等到回答，人又离开了计划页：服务好了照样交上去', async () => {
    const 页 = await 用过的手机();
    await 按(页, '查看今天的协议');
    // 先画的是手机上的那份；标着没做的也读到了，才换成了新读来的。
    await 页.locator('[data-task-id] [aria-description]').first().waitFor();
    // Added after the plan has loaded, so the check-in is sent but gets no answer.
    await 故障('protocol/toggle', 'silent');
    // 机器忙的时候，鼠标的一点会拖成按住。
    const 打勾 = 页.locator('[data-task-id] button').first().press('Enter');
    await Promise.all([页.waitForRequest('**/protocol/toggle*'), 打勾]);
    await 页.getByRole('button', { name: '返回' }).click();
    await 本周卡片(页);
    await 页.clock.fastForward(21_000);
    // The unanswered check-in must first be in the stored queue; that is what survives leaving the
    // plan page and is sent later.
    await expect
      .poll(() => 页.evaluate(() => Object.keys(localStorage).some((键) => 键.startsWith('vorbel_protocol_pending'))))
      .toBe(true);
    await 快进到送出(页, '**/merge-checkins*');
  });

  test.each([
    ['自己退出', '你好，我是 Mirvo'],
    ['登录失效', '欢迎回来'],
  ])('%s：回登录页，原来的页面都不在了，离线也进不去', async (原因, 标题) => {
    const 页 = await 用过的手机();
    if (原因 === '自己退出') {
      // Signing out has to finish even though the analytics call gets no answer.
      await 故障('analytics/track', 'silent');
      await 按(页, '我的');
      for (const 名 of ['账户与设置', '退出登录', '确定']) await 按(页, 名);
    } else {
      await 故障('me', 'expired-token');
      // Returning to the foreground makes the app check the session, which meets the expired
      // token.
      await 页.evaluate(() => window.模拟手机.切换前台(true));
    }
    await 看到(页, 标题);
    expect(await 页.locator('vorbel-home-page').count()).toBe(0);
    await 联网(页, false);
    await 页.reload();
    await 看到(页, '暂时连不上服务');
    // 离线进入 must be missing: the earlier user's data may not open the app after signing out.
    await expect.poll(() => 启动页按钮(页)).toEqual(['重新连接']);
  });

  test('用着的时候登录过期：只核对一次就到登录页；再登录，写到一半的和刚打的勾都在', async () => {
    const 页 = await 登录着打开(安卓, 'mid-plan', '/#protocol');
    const 任务 = 页.locator('[data-task-id]:has([aria-pressed="false"])').first();
    await 任务.waitFor();
    // Lets the start-up requests finish, so that the count below covers just the check caused by
    // the expired token.
    await 页.waitForLoadState('networkidle');
    const 去 = (散列: string) => 页.evaluate((散列) => location.assign(散列), 散列);
    await 去('#chat');
    await 页.locator('textarea').first().fill('写到一半');
    await 页.goBack();
    let 核对了 = 0;
    页.on('request', (请求) => {
      if (请求.url().endsWith('/vorbel/me')) 核对了 += 1;
    });
    for (const 路径 of ['protocol/toggle', 'me']) await 故障(路径, 'expired-token');
    // The id is read before the press, since the locator looks for an unchecked task and would
    // resolve to another one once this is checked.
    const id = await 任务.getAttribute('data-task-id');
    await 任务.locator('button').first().press('Enter');
    await 看到(页, '欢迎回来');
    await 页.getByText('登录过期了。你的东西都还在，再登录一次就好。').waitFor();
    // Two calls can fail here, yet the session is checked once and no notice is left on top of the
    // login page.
    expect([核对了, await 页.locator('[data-notice]').allTextContents()]).toEqual([1, []]);
    await 页.reload();
    await 看到(页, '欢迎回来');

    await 旅程.站点.复原();
    await 页.getByRole('checkbox').check();
    await 按(页, '手机号登录');
    await 页.getByRole('textbox', { name: '手机号' }).fill('13800000002');
    // Listening begins before the button is pressed; the answer carries the test code to type in.
    const 回答 = 页.waitForResponse('**/auth/phone');
    await 按(页, '发送验证码');
    await 页.getByRole('textbox', { name: '短信验证码' }).fill((await (await 回答).json()).data.testCode);
    await 看到(页, 首页);
    // 以后令牌又没了（在别的页面退出了），不是过期。
    expect(await 页.evaluate(() => localStorage.getItem('vorbel_login_expired'))).toBeNull();
    await 去('#protocol');
    await 页.locator(`[data-task-id="${id}"] [aria-pressed="true"]`).waitFor();
    await 去('#chat');
    await expect.poll(() => 页.locator('textarea').first().inputValue()).toBe('写到一半');
  });

  test('还欠着功能引导的人先看引导，退得回首页', async () => {
    const 页 = await 用过的手机();
    await 页.evaluate(() => {
      const { id } = JSON.parse(localStorage.getItem('vorbel_session_user') ?? '');
      localStorage.setItem(`vorbel_forced_guide:${id}`, 'flow');
    });
    // An empty answer from the database must not keep the guide from showing.
    await 故障('database', 'answer', { data: { data: [] } });
    await 页.reload();
    await expect.poll(() => 地址(页)).toBe('#guide');
    await 页.locator('vorbel-feature-guide').getByRole('button', { name: '返回' }).click();
    await 看到(页, 首页);
  });

  test('桌面组件的链接等人进了应用再跳', async () => {
    await 故障('me', 'gateway');
    const 页 = await 登录着打开(安卓);
    await 看到(页, '服务暂时出了点问题');
    await 旅程.站点.复原();
    // 链接只等二十秒；机器再慢，也不让这二十秒过去。
    await 页.clock.setFixedTime(Date.now());
    await 页.evaluate(() => window.模拟手机.打开链接('vorbel://skincare?kind=overview&state=s3'));
    await 按(页, '重试');
    await 页.locator('vorbel-protocol-page').waitFor();
    await 页.evaluate(() => window.模拟手机.打开链接('vorbel://calories'));
    await expect.poll(() => 地址(页)).toBe('#diet');

    // The link is now there at launch, instead of arriving while the app is open.
    await 页.evaluate(() => window.模拟手机.修改({ 启动链接: 'vorbel://nest' }));
    await 页.goto('/');
    await expect.poll(() => 地址(页)).toBe('#memory');
  });

  describe('更新', () => {
    const 最新是 = (version: string, forceUpdate: boolean, 其余 = {}) => {
      const 渠道 = { version, forceUpdate, downloadUrl: 'https://download.invalid/app' };
      const 没发布 = { version: null, downloadUrl: null, forceUpdate: false };
      const data = { android: { ...渠道, storeName: '应用商店' }, ios: 渠道, harmony: 没发布, electron: 没发布 };
      return 故障('app-update/get', 'answer', { data, ...其余 });
    };

    test('必须的更新拦着启动，怎么按也不走；回来时版本够新了，启动自己继续', async () => {
      // 2.10.0 is newer than 2.3.0 when compared by number; compared as text it would look older.
      await 最新是('2.10.0', true);
      const 页 = await 登录着打开(安卓);
      await 看到(页, '请更新应用后继续使用');
      await 页.getByText('当前版本 2.3.0，最新版本 2.10.0。请前往应用商店下载更新。').waitFor();
      expect(await 页.getByRole('button', { name: '稍后更新' }).count()).toBe(0);
      for (let 次 = 0; 次 < 3; 次 += 1) await 页.keyboard.press('Escape');
      await 页.evaluate(() => window.模拟手机.按返回键());
      await 故障('app-update/get', 'fail');
      await 按(页, '重新检查');
      await 页.getByText('检查更新失败，请重试；仍可前往下载页面更新。').waitFor();
      // No stored user means the start has not gone on behind the update screen.
      expect(await 页.evaluate(() => localStorage.getItem('vorbel_session_user'))).toBeNull();
      // The latest version now equals the installed 2.3.0, so even a forced update no longer
      // blocks.
      await 最新是('2.3.0', true);
      await 页.evaluate(() => window.模拟手机.切换前台(true));
      await 看到(页, 首页);
    });

    test('可以稍后的更新，返回键就是稍后；更新服务答得慢，应用先打开，新版本随后再说', async () => {
      await 最新是('2.4.0', false);
      const 页 = await 登录着打开(安卓);
      await 看到(页, '发现新版本');
      await 页.evaluate(() => window.模拟手机.按返回键());
      await 看到(页, 首页);
      // With a five-second delay the home page comes first, and the update has to appear over it
      // afterwards.
      await 最新是('2.4.0', false, { delay: 5000 });
      await 页.reload();
      await 看到(页, 首页);
      await 看到(页, '发现新版本');
    });

    test('没有登录的人也一样：必须的更新答得再慢，也盖在后来的那一屏上', async () => {
      await 最新是('2.10.0', true, { delay: 4000 });
      const 页 = await 旅程.打开('/', 安卓);
      await 看到(页, '先和你约定一下');
      await 看到(页, '请更新应用后继续使用');
    });
  });
});

// The same concerns against the local service, where an account is registered with a name and
// password and the login page is a separate document. The first test breaks the stored token, the
// second goes through consent, reload and signing out.
describe('本地的路', () => {
  const 旅程 = 准备旅程('local');

  test('自己注册的人，登录过期了、自己退出了都再登录，不落到内置的账号里', async () => {
    const 页 = await 旅程.打开('/login.html');
    await 按(页, '注册新账号');
    await 页.getByLabel('用户名').fill('xiaoman');
    await 页.getByLabel('密码', { exact: true }).fill('secret-1');
    await 页.getByLabel('再次输入密码').fill('secret-1');
    await 按(页, '注册并登录');
    await 页.waitForURL('**/index.html');
    // The session user may be stored after the URL changes, so this polls before the token is
    // touched.
    await expect.poll(() => 页.evaluate(() => localStorage.getItem('vorbel_session_user'))).not.toBeNull();
    await 页.evaluate(() => {
      const 键 = 'tovk-vorbel-protocol-api-token';
      // One extra character makes the stored token invalid, which leads the next load to the login
      // page.
      localStorage.setItem(键, `${localStorage.getItem(键)}x`);
    });
    await 页.reload();
    await 页.waitForURL('**/login.html');
    await 页.getByLabel('用户名').fill('xiaoman');
    await 页.getByLabel('密码', { exact: true }).fill('secret-1');
    await 按(页, '登录');
    await 页.waitForURL('**/index.html');
    // A successful login must clear the expiry mark, so that a later sign-out is not taken for an
    // expired session.
    await expect.poll(() => 页.evaluate(() => localStorage.getItem('vorbel_login_expired'))).toBeNull();
    // Consent is asked again after signing out, and agreeing leads to the login page, not into a
    // built-in account.
    await 依次按(页, '同意并继续', '我的', '账户与设置', '退出登录', '确定', '同意并继续');
    await 页.waitForURL('**/login.html');
  });

  test('本地账号到同一个首页，协议也打得开，没有失败的提示', async () => {
    const 页 = await 旅程.打开('/');
    const 错误们 = 收集错误(页);
    await 页.getByRole('link', { name: /隐私政策/ }).click();
    await 页.frameLocator('iframe').getByText('版本 2026-11-24').waitFor();
    await 按(页, '← 返回');
    await 按(页, '同意并继续');
    await 页.locator('.home-onboarding-clickable').waitFor();
    await 页.reload();
    await 页.locator('.home-onboarding-clickable').waitFor();
    await 按(页, '我的');
    for (const 名 of ['账户与设置', '退出登录', '确定']) await 按(页, 名);
    await 按(页, '同意并继续');
    await 页.locator('.home-onboarding-clickable').waitFor();
    // Compared as one pair, so a failure shows both the collected errors and the visible alerts.
    expect([错误们, await 页.locator('[role=alert], [data-notice=error]').allTextContents()]).toEqual([[], []]);
    for (const 路径 of ['/terms', '/terms/en', '/privacy', '/privacy/en']) {
      // `/terms/en` must contain the English phrase and `/terms` the Chinese one.
      expect(await (await 页.request.get(路径)).text()).toContain(路径.endsWith('/en') ? 'A lawyer' : '律师');
    }
  });
});

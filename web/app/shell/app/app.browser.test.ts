/*
 * Runs the whole 应用根组件 in a real browser and checks what a person would see: navigation and scroll
 * position, page failures, sign-in, offline entry and login checks. 启动 replaces fetch and several
 * pages, mounts the app and waits until it is still; tests then press buttons, move through
 * history or change the server's answer. The test pages share 上下文们 and 发生的事, which hold their
 * contexts and lifecycle events and are emptied before each test. 安定 waits out a navigation before
 * its result is asserted.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { 说着的话 } from '../../../../tests/notices';
import { 创建元素 } from '../../../toolkit/base';
import { 每个开关 } from '../../../toolkit/contracts/account';
import { 记忆数契约 } from '../../../toolkit/contracts/api/memory';
import { 当前政策版本 } from '../../../toolkit/contracts/identity';
import { 保存已选语言 } from '../../../toolkit/contracts/language';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静调用 } from '../../../toolkit/request/call';
import { 强制离线中, 记录网络请求失败, 记录网络请求成功, 设置强制离线 } from '../../../toolkit/request/network-state';
import { 首页头像就绪 } from '../curtain/home-avatar-hook';
import type { 应用页面 } from '../frame/page-element';
import type { 页面上下文 } from '../navigation/page-context';
import { 打开页面, 获得界面桥 } from '../navigation/router';
import type { 当前用户 } from '../session/current-user';
import { 通知答了旧的 } from '../session/signals';
import { 应用根组件 } from './app';
import { 应用页面表, type 页面表 } from './page-table';

const 用户: 当前用户 = {
  id: 'u1',
  nickname: '小满',
  avatarUrl: null,
  phone: null,
  hasOnboarded: true,
  timeZone: Intl.DateTimeFormat().resolvedOptions().timeZone,
  experienceImprovementEnabled: false,
  privacyPolicyVersion: 当前政策版本,
  seenMarks: [],
  seenSets: {},
  preferences: { ...每个开关(() => false), aiConsent: null },
  signupSourceAnswered: true,
  calendar: { businessDate: '2026-01-10', weekStartDate: '2026-01-05' },
};

let 应用: 应用根组件;
let 上下文们: Record<string, 页面上下文>;
let 发生的事: string[];

/** 历史的移动和进出的动画都停了，滚动的位置也放回去了。 */
async function 安定(): Promise<void> {
  const 在动 = () =>
    影子()
      .getAnimations()
      .some(({ playState }) => playState === 'running');
  // biome-ignore lint/complexity/useLiteralKeys: 私有成员，只有测试才看。
  await vi.waitUntil(() => 获得界面桥()['历史'].可操作() && !在动(), { timeout: 30_000, interval: 10 });
  // One more frame, so that work queued for the next paint is done before a test looks.
  await new Promise(requestAnimationFrame);
}
async function 移动(几条: number): Promise<void> {
  history.go(几条);
  // history.go returns before the move happens, so a listener added here still catches its
  // popstate.
  await new Promise((到了) => window.addEventListener('popstate', 到了, { once: true }));
  await 安定();
}
const 影子 = () => 应用.shadow;
const 框架 = () => 影子().querySelector('vorbel-app-layout')?.shadowRoot as ShadowRoot;
const 滚动元素 = () =>
  框架().querySelector('tovk-scroll-container')?.shadowRoot?.querySelector('.scroll-container') as HTMLElement;
const 开着的 = () => [...影子().querySelectorAll('dialog')].filter(({ open }) => open).length;
const 点底栏 = (位置: number) =>
  框架().querySelector('vorbel-bottom-bar')?.shadowRoot?.querySelectorAll('button')[位置]?.click();

/**
 * Keeps the real page's 种类 but loads a plain div that hands its context to the test and logs when
 * the app activates, deactivates or refreshes it.
 */
const 试页 = (名: keyof 页面表, 高 = 300): 页面表[keyof 页面表] => ({
  种类: 应用页面表[名].种类,
  载入: async () => (上下文) => {
    上下文们[名] = 上下文;
    const 记 = (事: string) => () => void 发生的事.push(`${名} ${事}`);
    const 元素: 应用页面 = 创建元素('div', { style: { height: `${高}px` }, children: 名 });
    return Object.assign(元素, { 当页面激活: 记('激活'), 当页面停用: 记('停用'), 后台刷新: 记('刷新') });
  },
});

async function 启动(回答: object = { status: 'success', data: 用户 }, 改动: Partial<页面表> = {}): Promise<void> {
  const 原来的 = window.fetch.bind(window);
  vi.stubGlobal('fetch', async (地址: RequestInfo | URL, 选项?: RequestInit) => {
    // Whatever is not an API call still goes to the real fetch.
    if (!String(地址).includes('/api/')) return 原来的(地址, 选项);
    if (/database$|count$/.test(String(地址)))
      return Response.json({ status: 'success', data: { data: [], count: 0 } });
    // 回答 is turned into text at each request, so a test can change the server's mind later by
    // writing into the same object. Other endpoints that get this far fail.
    return new Response(JSON.stringify(String(地址).endsWith('/me') ? 回答 : { status: 'fail', data: '' }));
  });
  const 页面表 = {
    ...应用页面表,
    home: 试页('home'),
    diet: 试页('diet', 4000),
    protocol: 试页('protocol'),
    chat: 试页('chat'),
    ...改动,
  };
  应用 = new 应用根组件({ 页面表 });
  document.body.append(应用);
  await 应用.等待初始化();
  await 安定();
}

beforeEach(() => {
  history.replaceState(null, '', '#home');
  保存已选语言('zh-CN');
  API管理器.设置token('试');
  上下文们 = {};
  发生的事 = [];
});

afterEach(async () => {
  // Local storage outlives a test, so consent given in one must not carry over into the next.
  localStorage.removeItem('vorbel_privacy_consent');
  // Lets a running transition or history move end first; otherwise it could reach into the next
  // test.
  await 安定();
  应用.remove();
  vi.unstubAllGlobals();
});

test('从滚动过的主页打开一页再退回，停在原处；点底栏则从头看起', async () => {
  await 启动();
  点底栏(1);
  await 安定();
  滚动元素().scrollTop = 1234;
  上下文们.diet?.打开('protocol');
  await 安定();
  expect(开着的()).toBe(1);
  await 移动(-1);
  expect([开着的(), 滚动元素().scrollTop]).toEqual([0, 1234]);
  点底栏(0);
  await 安定();
  点底栏(1);
  await 安定();
  expect([location.hash, 滚动元素().scrollTop]).toEqual(['#diet', 0]);
  // A first showing logs nothing: diet appears with 停用 before it has any 激活. Coming back logs 激活
  // and then 刷新, whether through history or through the bottom bar.
  expect(发生的事).toEqual([
    ...['home 停用', 'diet 停用'],
    ...['protocol 停用', 'diet 激活', 'diet 刷新'],
    ...['diet 停用', 'home 激活', 'home 刷新'],
    ...['home 停用', 'diet 激活', 'diet 刷新'],
  ]);
});

test('连按 Escape 时，不肯离开的页面留在屏幕上', async () => {
  await 启动();
  打开页面('protocol');
  await 安定();
  上下文们.protocol?.离开许可(() => false);
  // A browser may close a dialog on a repeated Escape even when the first one was cancelled, so a
  // single press would not prove enough.
  for (let 次 = 0; 次 < 4; 次 += 1) {
    await userEvent.keyboard('{Escape}');
  }
  await 安定();
  expect([开着的(), location.hash]).toEqual([1, '#protocol']);
});

test('再显示的主栏刷新失败：说一声，页面留着', async () => {
  const 载入 = async () => () => Object.assign(创建元素('p'), { 后台刷新: () => Promise.reject('没有原因') });
  await 启动(undefined, { home: { 种类: 'home', 载入 } });
  点底栏(1);
  点底栏(0);
  await expect.poll(说着的话).toBe('页面刷新失败，请重试');
});

test('有一样答的是存着的：只再问那一样，问得到了才重读这一页', async () => {
  await 启动();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const 再问 = vi.fn().mockRejectedValueOnce(new Error('还坏着')).mockResolvedValue(null);
  通知答了旧的(再问);
  await vi.advanceTimersByTimeAsync(5000);
  // The first retry fails within 5 seconds and no page is read again; the second answers within
  // the next 60 and causes exactly one refresh.
  expect([再问.mock.calls.length, 发生的事]).toEqual([1, []]);
  await vi.advanceTimersByTimeAsync(60_000);
  expect([再问.mock.calls.length, 发生的事]).toEqual([2, ['home 刷新']]);
  vi.useRealTimers();
});

test('盖住的页面留着，退走的页面拆掉', async () => {
  await 启动();
  打开页面('protocol');
  await 安定();
  打开页面('chat');
  await 安定();
  expect(开着的()).toBe(2);
  await 移动(-1);
  await 移动(1);
  点底栏(2);
  await 安定();
  // Zero dialog elements, not just zero open ones, shows that the pages were removed rather than
  // hidden.
  expect([开着的(), 影子().querySelectorAll('dialog').length, location.hash]).toEqual([0, 0, '#memory']);
});

test.each(['人按了重试', '网络好了'])('下载不了的页面说清楚；%s就再下载，也能退回', async (由头) => {
  let 次数 = 0;
  const 好的 = 试页('gear');
  const 载入 = () => {
    // The app starts on #home, so the first load of gear comes from 打开页面 and is the one that
    // fails.
    次数 += 1;
    return 次数 === 1 ? Promise.reject(new TypeError('Failed to fetch dynamically imported module')) : 好的.载入();
  };
  await 启动(undefined, { gear: { 种类: 'gear', 载入 } });
  打开页面('gear');
  await 安定();
  const 页面 = 影子().querySelector('vorbel-lazy-page')?.shadowRoot as ShadowRoot;
  await expect.poll(() => 页面.querySelector('h2')?.textContent).toBe('页面加载失败');
  if (由头 === '网络好了') {
    // A failure followed by a success is what the app takes as the network coming back.
    记录网络请求失败();
    记录网络请求成功();
  } else 页面.querySelector<HTMLButtonElement>('[role=alert] button')?.click();
  await expect.poll(() => 页面.textContent).toContain('gear');
  await userEvent.keyboard('{Escape}');
  await 安定();
  expect(开着的()).toBe(0);
});

test('没有登录的人先同意隐私条款，登录后到首页，不管地址原来指着哪里', async () => {
  history.replaceState(null, '', '#diet');
  const 账号回答 = { status: 'fail', data: '未登录' as unknown };
  const 载入 = async () => () => {
    const 头像 = 创建元素('button', { children: 'home' });
    首页头像就绪(头像);
    return 头像;
  };
  await 启动(账号回答, { home: { 种类: 'home', 载入 } });
  const 页面 = (标签: string) => 框架().querySelector(标签)?.shadowRoot as ShadowRoot;
  // Looks one shadow root deeper as well, since a button may sit inside another component.
  const 按 = (根: ShadowRoot, 文字: string) =>
    userEvent.click(
      [...根.querySelectorAll('*')]
        .flatMap((项) => [项, ...(项.shadowRoot?.querySelectorAll('*') ?? [])])
        .find((项) => 项.matches('button') && 项.textContent?.includes(文字)) as HTMLElement,
    );
  await 按(页面('vorbel-privacy-consent'), '同意并继续');
  await expect.poll(() => 页面('vorbel-login')?.querySelector('[type=checkbox]')).toBeTruthy();
  await userEvent.click(页面('vorbel-login').querySelector('[type=checkbox]') as HTMLElement);
  await 按(页面('vorbel-login'), '手机号登录');
  await userEvent.fill(页面('vorbel-login').querySelector('[type=tel]') as HTMLElement, '13800138000');
  const 原来的 = window.fetch;
  vi.stubGlobal('fetch', async (地址: RequestInfo | URL, 选项?: RequestInit) => {
    if (!String(地址).endsWith('/auth/phone')) return 原来的(地址, 选项);
    // From here on /me knows the person too, because 启动 answers it from this same object. The
    // token and the account have to change together.
    Object.assign(账号回答, { status: 'success', data: 用户 });
    return new Response(JSON.stringify({ status: 'success', data: { action: 'login', token: '新' } }));
  });
  await 按(页面('vorbel-login'), '发送验证码');
  await expect.poll(() => 页面('vorbel-lazy-page')?.textContent).toContain('home');
  await expect.poll(() => 影子().querySelector('.login-curtain')).toBeNull();
  expect(location.hash).toBe('#home');
});

test.each([
  ['升级', { status: 'fail', data: { 错误码: '服务维护中', 预计恢复分钟: 5 } }, '服务正在升级'],
  ['答得不对', { status: 'success', data: {} }, '页面没能打开'],
])('启动时服务说%s', async (_名称, 回答, 标题) => {
  await 启动(回答);
  const 启动页 = 框架().querySelector('vorbel-startup-screen')?.shadowRoot;
  expect(启动页?.querySelector('h1')?.textContent).toBe(标题);
  expect(启动页?.querySelector('button')).not.toBeNull();
});

test.each([
  ['答了', { status: 'success', data: 用户 }, false],
  ['还是够不着', { status: 'unexpected', data: '' }, true],
])('离线进入的人回到前台，服务%s', async (_名称, 之后, 仍离线) => {
  const 回答 = { status: 'success', data: 用户 };
  await 启动(回答);
  // Set after a normal start, which leaves a person inside the app and offline by choice.
  设置强制离线(true);
  Object.assign(回答, 之后);
  // biome-ignore lint/complexity/useLiteralKeys: 私有成员，要等它做完。
  await 应用['回到前台']();
  // An answer from the account ends the chosen offline state; a service that cannot be reached
  // leaves it as it was.
  expect(强制离线中()).toBe(仍离线);
  设置强制离线(false);
});

function 记忆数说没登录() {
  const 原来的 = window.fetch;
  const 问 = vi.fn(async (地址: RequestInfo | URL, 选项?: RequestInit) =>
    String(地址).endsWith('/count') ? Response.json({ status: 'fail', data: '未登录' }) : 原来的(地址, 选项),
  );
  vi.stubGlobal('fetch', 问);
  return 问;
}

test.each([
  ['账号还认', true, 'vorbel-lazy-page'],
  ['账号也不认', false, 'vorbel-privacy-consent'],
])('十个请求同时被说成没登录，%s：只核对一次', async (_名称, 还认, 留在) => {
  const 回答: object = { status: 'success', data: 用户 };
  await 启动(回答);
  if (!还认) Object.assign(回答, { status: 'fail', data: '未登录' });
  const 问 = 记忆数说没登录();
  // The second round comes after the check has shown its result. A confirmed token is remembered,
  // and a rejected one leaves nobody signed in; either way /me is not asked again.
  for (let 次 = 0; 次 < 2; 次 += 1) {
    await Promise.all(Array.from({ length: 10 }, () => 安静调用(记忆数契约, {})));
    await expect.poll(() => 框架().querySelector(留在)).not.toBeNull();
  }
  expect(问.mock.calls.filter(([地址]) => String(地址).endsWith('/me'))).toHaveLength(1);
});

test('核对登录时正好没人答：下一个被拒的请求再核对，人不会困在里面', async () => {
  const 回答: object = { status: 'success', data: 用户 };
  await 启动(回答);
  const 问 = 记忆数说没登录();
  // This check gets no verdict, so the token must not be remembered as confirmed; otherwise the
  // refusals below would be ignored.
  Object.assign(回答, { status: 'fail', data: { 错误码: '服务暂时不可用' } });
  await 安静调用(记忆数契约, {});
  await expect.poll(() => 问.mock.calls.map(([地址]) => String(地址).split('/').pop())).toContain('me');
  Object.assign(回答, { status: 'fail', data: '未登录' });
  await expect
    .poll(async () => {
      // Each poll sends another refused request, because that is what starts a new check.
      await 安静调用(记忆数契约, {});
      return 框架().querySelector('vorbel-privacy-consent');
    })
    .not.toBeNull();
});

test('网络恢复了，不用离开应用也和服务对一遍账号：没有网的时候，人也许到了别处', async () => {
  await 启动();
  // Spied on after the start, so the /me request seen here is a new one.
  const 问 = vi.spyOn(window, 'fetch');
  记录网络请求失败();
  记录网络请求失败();
  记录网络请求成功();
  await expect.poll(() => 问.mock.calls.map(([地址]) => String(地址).split('/').pop())).toContain('me');
});

import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { 创建元素 } from '../../../toolkit/base';
import { 当前政策版本 } from '../../../toolkit/contracts/identity';
import { 保存已选语言 } from '../../../toolkit/contracts/language';
import { API管理器 } from '../../../toolkit/request/api-manager';
import type { 应用页面 } from '../frame/page-element';
import { 首页头像就绪 } from '../home-avatar-hook';
import { 打开表单底部弹层 } from '../layers/form-sheet';
import { 打开交互层 } from '../layers/interaction-layer';
import type { 页面上下文 } from '../navigation/page-context';
import { 打开页面, 路由返回 } from '../navigation/router';
import type { 当前用户 } from '../session/current-user';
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
  preferences: { soundEnabled: false, hapticsEnabled: false, optionalAnalyticsEnabled: false, aiConsent: null },
  signupSourceAnswered: true,
  calendar: { businessDate: '2026-01-10', weekStartDate: '2026-01-05' },
};

let 应用: 应用根组件;
let 上下文们: Record<string, 页面上下文>;
let 发生的事: string[];

const 等待 = (毫秒: number) => new Promise((完成) => setTimeout(完成, 毫秒));
/** 历史的移动和进出的动画都停了。 */
async function 安定(): Promise<void> {
  let 相同 = 0;
  for (let 上次 = ''; 相同 < 8; 相同 += 1) {
    await 等待(16);
    const 动画们 = 影子()
      .getAnimations()
      .filter(({ playState }) => playState === 'running');
    const 现在 = `${location.hash}|${history.state?.index}|${开着的()}|${动画们.length}`;
    if (现在 !== 上次 || !现在.endsWith('|0')) 相同 = 0;
    上次 = 现在;
  }
}
const 影子 = () => 应用.shadow;
const 框架 = () => 影子().querySelector('vorbel-app-layout')?.shadowRoot as ShadowRoot;
const 滚动元素 = () =>
  框架().querySelector('tovk-scroll-container')?.shadowRoot?.querySelector('.scroll-container') as HTMLElement;
const 开着的 = () => [...影子().querySelectorAll('dialog')].filter(({ open }) => open).length;
const 点底栏 = (位置: number) =>
  框架().querySelector('vorbel-bottom-bar')?.shadowRoot?.querySelectorAll('button')[位置]?.click();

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
    if (!String(地址).includes('/api/')) return 原来的(地址, 选项);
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
  localStorage.removeItem('vorbel_privacy_consent');
  应用.remove();
  await 安定();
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
  history.back();
  await 安定();
  expect([开着的(), 滚动元素().scrollTop]).toEqual([0, 1234]);
  点底栏(0);
  await 安定();
  点底栏(1);
  await 安定();
  expect([location.hash, 滚动元素().scrollTop]).toEqual(['#diet', 0]);
  expect(发生的事).toEqual([
    ...['home 停用', 'diet 停用'],
    ...['protocol 停用', 'diet 激活', 'diet 刷新'],
    ...['diet 停用', 'home 激活', 'home 刷新'],
    ...['home 停用', 'diet 激活', 'diet 刷新'],
  ]);
});

test.each([
  ['浏览器后退', () => history.back()],
  ['应用里的返回', () => 路由返回()],
  ['Escape', () => userEvent.keyboard('{Escape}')],
])('%s：一次只收最上面的一层', async (_名称, 返回) => {
  await 启动();
  打开页面('protocol');
  await 安定();
  const 详情 = 创建元素('section', { children: '详情' });
  打开交互层(影子(), 详情, 详情, 'detail');
  await 安定();
  打开表单底部弹层(影子(), '改名', '', 创建元素('input'), async () => undefined);
  await 安定();
  const 层数们 = [开着的()];
  for (let 次 = 0; 次 < 3; 次 += 1) {
    await 返回();
    await 安定();
    层数们.push(开着的());
  }
  expect([层数们, location.hash]).toEqual([[3, 2, 1, 0], '#home']);
});

test('正在提交的表单关不掉，连按 Escape 也一样', async () => {
  await 启动();
  let 完成提交: () => void = () => undefined;
  const 提交 = () =>
    new Promise<void>((完成) => {
      完成提交 = 完成;
    });
  打开表单底部弹层(影子(), '改名', '', 创建元素('input'), 提交, '存下');
  await 安定();
  const 存下 = [...影子().querySelectorAll('button')].find(({ textContent }) => textContent === '存下');
  await userEvent.click(存下 as HTMLElement);
  for (let 次 = 0; 次 < 3; 次 += 1) await userEvent.keyboard('{Escape}');
  history.back();
  await 安定();
  expect(开着的()).toBe(1);
  完成提交();
  await 安定();
  expect(开着的()).toBe(0);
});

test('连按 Escape 时，不肯离开的页面留在屏幕上', async () => {
  await 启动();
  打开页面('protocol');
  await 安定();
  上下文们.protocol?.离开许可(() => false);
  for (let 次 = 0; 次 < 4; 次 += 1) {
    await userEvent.keyboard('{Escape}');
    await 等待(60);
  }
  await 安定();
  expect([开着的(), location.hash]).toEqual([1, '#protocol']);
});

test('盖住的页面留着，退走的页面拆掉', async () => {
  await 启动();
  打开页面('protocol');
  await 安定();
  打开页面('chat');
  await 安定();
  expect(开着的()).toBe(2);
  history.back();
  await 安定();
  history.forward();
  await 安定();
  点底栏(2);
  await 安定();
  expect([开着的(), 影子().querySelectorAll('dialog').length, location.hash]).toEqual([0, 0, '#memory']);
});

test('下载不了的页面说清楚，能重试，也能退回', async () => {
  let 次数 = 0;
  const 好的 = 试页('gear');
  const 载入 = () => {
    次数 += 1;
    return 次数 === 1 ? Promise.reject(new TypeError('Failed to fetch dynamically imported module')) : 好的.载入();
  };
  await 启动(undefined, { gear: { 种类: 'gear', 载入 } });
  打开页面('gear');
  await 安定();
  const 页面 = 影子().querySelector('vorbel-lazy-page')?.shadowRoot as ShadowRoot;
  expect(页面.querySelector('h2')?.textContent).toBe('页面加载失败');
  页面.querySelector<HTMLButtonElement>('[role=alert] button')?.click();
  await 安定();
  expect(页面.textContent).toContain('gear');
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
    Object.assign(账号回答, { status: 'success', data: 用户 });
    return new Response(JSON.stringify({ status: 'success', data: { action: 'login', token: '新' } }));
  });
  await 按(页面('vorbel-login'), '发送验证码');
  await expect.poll(() => 页面('vorbel-lazy-page')?.textContent, { timeout: 3000 }).toContain('home');
  await expect.poll(() => 影子().querySelector('.login-curtain'), { timeout: 3000 }).toBeNull();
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

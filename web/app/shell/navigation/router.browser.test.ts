/*
 * Drives the router through real browser history and checks the page, the hash and the number of
 * open dialogs. Every test starts on '#home' with a fresh shadow root, an installed router and one
 * built page, whose context lands in the shared 上下文. History moves are asynchronous, so tests that
 * press back go through 后退, which waits for popstate and then for the router to settle. Tests
 * without an await check what must already hold synchronously.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { 显示应用确认框 } from '../kit/sheets/confirm-dialog';
import { 关闭交互层, 打开交互层, 结束全部交互层 } from '../layers/interaction-layer';
import { 交互层列表 } from '../layers/layer-records';
import { 构造页面, type 页面上下文 } from './page-context';
import { 切换主栏, 安装路由, 打开页面, 拦截返回, 替换页面, 获得当前记录, 获得界面桥, 路由返回 } from './router';
import { 开始步骤流程 } from './step-flow';

let 影子: ShadowRoot;
let 卸下: () => void;
let 上下文: 页面上下文;

// biome-ignore lint/complexity/useLiteralKeys: 私有成员，只有测试才看。
const 停稳 = () => vi.waitUntil(() => 获得界面桥()['历史'].可操作(), { timeout: 30_000, interval: 5 });

/**
 * back() only schedules the move, so the listener added after it still hears its popstate.
 */
async function 后退(): Promise<void> {
  history.back();
  await new Promise((到了) => window.addEventListener('popstate', 到了, { once: true }));
  await 停稳();
}

/**
 * Each build overwrites 上下文; a test that needs the context of the page it left must save it first.
 */
function 建页面(): void {
  const 页面 = 构造页面({
    种类: 获得当前记录().页面,
    创建内容(新上下文) {
      上下文 = 新上下文;
      return document.createElement('div');
    },
  });
  影子.append(页面);
  获得界面桥().设置活动宿主(页面);
}

function 开一层(允许关闭 = () => true): HTMLElement {
  const 层 = document.createElement('section');
  打开交互层(影子, 层, 层, 'sheet', () => 关闭交互层(层, true), 允许关闭);
  return 层;
}
const 开着的 = () => 交互层列表.filter(({ 对话框 }) => 对话框.open).map(({ 层 }) => 层);
const 所在 = () => [获得当前记录().页面, location.hash, 开着的().length];

beforeEach(() => {
  history.pushState(null, '', '#home');
  影子 = document.body.appendChild(document.createElement('div')).attachShadow({ mode: 'open' });
  卸下 = 安装路由(影子, 建页面);
  建页面();
});

afterEach(async () => {
  // A move still in flight would otherwise deliver its popstate after the router is gone, into the
  // next test.
  await 停稳();
  卸下();
  结束全部交互层();
  影子.host.remove();
  vi.restoreAllMocks();
});

test('拒绝离开的页面留在原处，询问期间再按返回不会越过问题', async () => {
  打开页面('protocol');
  const 回答们: ((允许: boolean) => void)[] = [];
  // Each question stays open until the test answers it, so 回答们 counts how often the router asked.
  上下文.离开许可(() => new Promise((回答) => 回答们.push(回答)));
  await 后退();
  await 后退();
  expect(回答们).toHaveLength(1);
  回答们[0]?.(false);
  await 后退();
  expect(所在()).toEqual(['protocol', '#protocol', 0]);
  回答们[1]?.(true);
  await expect.poll(所在).toEqual(['home', '#home', 0]);
});

test.each([
  ['抛出', () => JSON.parse('')],
  ['落空', () => Promise.reject(new Error('问不了'))],
])('离开条件%s，算作拒绝，下一次照样问', async (_名, 条件) => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  打开页面('protocol');
  const 撤销 = 上下文.离开许可(条件);
  await 后退();
  expect(获得当前记录().页面).toBe('protocol');
  撤销();
  await 后退();
  expect(获得当前记录().页面).toBe('home');
});

test('不许关的层拦住返回；不在最上面的层，只有作为完成才关得掉', async () => {
  const 下 = 开一层();
  const 上 = 开一层(() => false);
  await 后退();
  // 上 is still on top, so an ordinary close of 下 does nothing; the fourth argument below makes it
  // a completion, which takes both layers away.
  关闭交互层(下, true);
  expect(开着的()).toEqual([下, 上]);
  关闭交互层(下, true, undefined, true);
  await 停稳();
  expect(所在()).toEqual(['home', '#home', 0]);
});

test('内页只显示最上面的；换掉的那一步退不回去；回到页面时恢复它的内容', async () => {
  打开页面('skin-test');
  const 发生: string[] = [];
  const 配置 = (名: string) => ({
    激活: () => void 发生.push(`${名}显示`),
    暂停: () => void 发生.push(`${名}暂停`),
    结束: () => void 发生.push(`${名}结束`),
  });
  上下文.恢复内容(() => 发生.push('恢复'));
  上下文.内部节点('测肤相机', 配置('相机')).进入();
  上下文.内部节点('测肤分析', 配置('分析')).进入();
  上下文.替换状态节点('测肤结果', null, 配置('结果')).进入();
  expect(发生.splice(0)).toEqual(['相机显示', '相机暂停', '分析显示', '分析结束', '结果显示']);
  await 后退();
  await 后退();
  expect(发生).toEqual(['结果暂停', '相机显示', '相机暂停', '恢复']);
});

test('离开了的页面动不了历史', () => {
  const 首页的 = 上下文;
  切换主栏('profile');
  首页的.打开('chat');
  expect(获得当前记录().页面).toBe('profile');
  expect(() => 首页的.内部节点('报告中心', { 激活() {}, 结束() {} })).toThrow('已离开的页面不能打开内部节点');
  expect(() => 上下文.完成()).toThrow('当前页面没有完成流程能力');
  expect(() => 上下文.交回子任务()).toThrow('当前页面没有子任务交回能力');
});

test('顶替了首页的引导页，按一次返回就到首页', () => {
  替换页面('guide');
  路由返回();
  expect(所在()).toEqual(['home', '#home', 0]);
});

function 开流程() {
  const 发生: string[] = [];
  const 容器 = 开一层();
  const 退出 = () => {
    发生.push('退出');
    关闭交互层(容器, true);
  };
  return { 发生, 容器, 流程: 开始步骤流程({ 容器, 初始步骤: '一', 恢复步骤: (步骤) => 发生.push(步骤), 退出 }) };
}

test('流程一步步退回，退出首步时整个流程结束', async () => {
  const { 发生, 流程 } = 开流程();
  流程.前进('二');
  流程.替换步骤('二乙');
  流程.前进('三');
  await 后退();
  // '二' was replaced by '二乙' and has no entry of its own, so back from '三' lands on '二乙'.
  expect([location.hash.split('&')[1], 流程.返回会被拦住()]).toEqual([`step=${encodeURIComponent('二乙')}`, false]);
  await 后退();
  expect(流程.返回会被拦住()).toBe(true);
  await 后退();
  expect([发生, 所在()]).toEqual([
    ['二乙', '一', '退出'],
    ['home', '#home', 0],
  ]);
});

test('在首页上完成的流程留着它的层，首页已经能用；人去了别处才收掉', () => {
  const { 发生, 容器, 流程 } = 开流程();
  expect(() => 流程.完成(document.body)).toThrow('只能保留当前流程的交互层');
  流程.完成(容器);
  // Finishing calls no 退出: the layer stays as the single open dialog until another page opens.
  expect([发生, 所在()]).toEqual([[], ['home', '#home', 1]]);
  上下文.打开('protocol');
  expect([发生, 所在()]).toEqual([['退出'], ['protocol', '#protocol', 0]]);
});

test('完成以后还留着的层，返回键收掉它，再按才是首页自己的', () => {
  const { 发生, 容器, 流程 } = 开流程();
  流程.完成(容器);
  // Elements are evaluated left to right, and 发生 is the live array, so a second '退出' would show up
  // here too.
  expect([拦截返回(), 发生, 拦截返回()]).toEqual([true, ['退出'], false]);
});

test.each<[string, () => void, unknown[]]>([
  ['返回', () => 上下文.返回(), ['home', '#home', 0]],
  ['退出', () => 上下文.退出(), ['home', '#home', 0]],
  ['打开', () => 上下文.打开('chat'), ['chat', '#chat', 0]],
  ['切换主栏', () => 上下文.切换主栏('diet'), ['diet', '#diet', 0]],
  ['开两层', () => void [开一层(), 开一层()], ['gear', '#gear', 2]],
  ['开了又关', () => 关闭交互层(开一层(), true), ['gear', '#gear', 0]],
  ['开始流程', () => 开流程().流程.前进('二'), ['gear', expect.stringContaining('step='), 1]],
])('刚关掉一层、历史还在移动时%s，不会丢', async (_名, 动作, 预期) => {
  打开页面('gear');
  // Starts a history move and does not wait for it, so 动作 runs while the router is still busy.
  关闭交互层(开一层(), true);
  动作();
  await 停稳();
  expect(所在()).toEqual(预期);
  // Browser entry and router record must agree, or the next back would start from the wrong place.
  expect(history.state.index).toBe(获得当前记录().序号);
});

test('退回的半路上问的问题，照样问得出来', async () => {
  打开页面('gear');
  路由返回();
  const 回答 = 显示应用确认框(影子, '还在吗', '');
  await 停稳();
  expect(所在()).toEqual(['home', '#home', 1]);
  await 后退();
  expect(await 回答).toBe(false);
});

test('浏览器不理会移动时，不会永远等下去', async () => {
  打开页面('gear');
  // With go() doing nothing no popstate arrives, so the router has to settle by itself.
  vi.spyOn(history, 'go').mockImplementation(() => undefined);
  路由返回();
  await 停稳();
  expect(所在()).toEqual(['home', '#home', 0]);
});

/*
 * Runs the real cabinet page in a browser with the server reads, the unboxing layer and the 3D
 * renderer replaced. 打开 mounts a page and waits until the box bar is no longer busy, 再答 feeds a
 * new status through a background refresh, and 拆盒结束 plays the part of the unboxing layer by
 * calling the callback it was given. The tests then read what the page wrote into its shadow DOM.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { 按住, 点一下 } from '../../../../tests/pointer';
import type { 盲盒状态, 绒豆记录 } from '../../../toolkit/contracts/api/collection';
import { 计算拆层状态 } from '../../../toolkit/contracts/box-layers';
import { 记住当前语言 } from '../../../toolkit/contracts/language';
import { 显示吐司 } from '../../../toolkit/overlay/toast';
import { 教程标记已设置 } from '../../shell/session/tutorial-marks';
import { 打开拆盒层 } from '../boxes/chain';
import type { 断签事件 } from '../boxes/reconcile';
import { 看过的绒豆 } from '../boxes/requests';
import { type 盲盒读取结果, 读取盲盒状态 } from '../boxes/status';
import { 翻译固定文案 } from '../boxes/texts';
import { 取剪影提示 } from '../catalogue';
import { 展柜组件 } from './page';

vi.mock('../../../toolkit/contracts/settings', async (原样) => ({ ...(await 原样<object>()), 有远端服务: true }));
// A spy keeps the other functions of the module real, while each test sets what 读取盲盒状态 answers.
vi.mock('../boxes/status', { spy: true });
vi.mock('../boxes/chain', () => ({ 打开拆盒层: vi.fn(async () => true), 拆盒后续: vi.fn() }));
vi.mock('../../shell/data/plans', async (原来的) => ({
  ...(await 原来的<object>()),
  // One plan is returned, so the cabinets are not covered for lack of a plan.
  读取最近护肤计划: async () => [{}],
}));
vi.mock('../../shell/data/memories', () => ({ 读取记忆列表: async () => [] }));
// Creation fails on purpose, so these tests run on the flat pictures.
vi.mock('./stage/renderer', () => ({ 展柜渲染器: { 创建: () => Promise.reject(new Error('没有 WebGL')) } }));

const 一只 = (键: string, 几号: number, 更多: Partial<绒豆记录> = {}): 绒豆记录 => {
  const [seriesId = '', figureId = ''] = 键.split('/');
  const 时间 = `2026-03-0${几号}T08:00:00Z`;
  return { id: 键, seriesId, figureId, boxNumber: 几号, obtainedAt: 时间, revealedAt: 时间, ...更多 };
};
const 两只 = [一只('dessert-1/milk-pudding', 1), 一只('flower-1/rose', 2)];

function 回答(改动: Partial<盲盒状态> = {}, 事件: 断签事件 = { 类型: '无' }): 盲盒读取结果 {
  const 状态: 盲盒状态 = {
    ...{ boxNumber: 7, requiredDays: 5, displayProgress: 2, openedLayers: 2, openedToday: false, allCollected: false },
    ...{ bonusBoxCount: 0, today: '未完成', figures: 两只, marks: [], ...改动 },
  };
  const 进度 = { 盒号: 7, 已拆层数: 状态.openedLayers, 上次进度: 状态.displayProgress };
  const 层 = 计算拆层状态(5, 进度.上次进度, 进度.已拆层数);
  return { 类型: '正常', 状态, 层视图: 状态.allCollected ? null : { 状态: 层, 进度, 事件 } };
}

const 读状态 = vi.mocked(读取盲盒状态);
const 拆盒 = vi.mocked(打开拆盒层);
const 返回 = vi.fn();
let 页: 展柜组件;
const 找 = (选择器: string) => 页.shadow.querySelector(选择器) as HTMLElement;
const 眼前的 = () => 找('.展柜视图[aria-hidden="false"]');
const 灯 = () => [...页.shadow.querySelectorAll<HTMLElement>('.顶灯')].map(({ style }) => Number(style.opacity));
const 等灯亮 = (目录序号: number) => expect.poll(() => 灯()[目录序号]).toBe(1);
/**
 * 1083 is the 柜距 of layout.ts, turned into screen pixels by the cabinet's own width.
 */
const 间距 = () => (眼前的().offsetWidth * 1083) / 1170;

beforeEach(() => {
  记住当前语言('zh-CN');
  const 原来的 = matchMedia.bind(window);
  // The query “all” matches everywhere, so the page runs as it does for users who ask for reduced
  // motion.
  vi.stubGlobal('matchMedia', (查询: string) => 原来的(查询.includes('reduce') ? 'all' : 查询));
});
afterEach(() => {
  页.remove();
  vi.unstubAllGlobals();
  vi.clearAllMocks();
});

async function 打开(第一次: 盲盒读取结果 | Error = 回答()): Promise<void> {
  读状态.mockImplementation(async () => (第一次 instanceof Error ? Promise.reject(第一次) : 第一次));
  页 = new 展柜组件({ 返回, 打开: vi.fn() }, 'u1');
  页.style.cssText = 'position: fixed; inset: 0; --主页面可用高度: 100vh; --安全区顶部: 0px; --安全区底部: 0px';
  document.body.append(页);
  await expect.poll(() => 找('.盲盒栏')?.ariaBusy).toBe('false');
}

function 再答(结果: 盲盒读取结果): Promise<void> {
  读状态.mockResolvedValue(结果);
  return 页.后台刷新();
}

async function 拆盒结束(结局: Parameters<Parameters<typeof 打开拆盒层>[2]>[0]): Promise<void> {
  // The page skips whatever is in 看过的绒豆, so a finished replay has to be recorded before the
  // callback refreshes.
  if (结局.类型 === '完成') 看过的绒豆.add(拆盒.mock.lastCall?.[1].补播绒豆?.id ?? '');
  拆盒.mock.lastCall?.[2](结局, (_, 关闭后) => {
    关闭后?.();
    return true;
  });
  // Lets the refresh started by the closing callback finish before the test goes on.
  await new Promise((完成) => setTimeout(完成));
}

test('看过伙伴住在这里，首页就不再说；柜子还空着，不算', async () => {
  await 打开(回答({ figures: [] }));
  // Loading ends with 展柜教学, so this waits for it before checking that no mark was set.
  await new Promise((完成) => setTimeout(完成, 100));
  expect(教程标记已设置('u1', 'blindbox-cabinet')).toBe(false);
  await 再答(回答());
  页.当页面激活();
  expect(教程标记已设置('u1', 'blindbox-cabinet')).toBe(true);
});

// biome-ignore format: 一例一行
test.each<[Partial<盲盒状态>, string, boolean, number | undefined]>([
  [{}, '第 7 个盲盒 已拆 2 / 5 层 再坚持 3 天 去拆盒 ›', false, 7],
  [{ displayProgress: 4 }, '第 7 个盲盒 已拆 2 / 5 层 现在可以拆 2 层 去拆盒 ›', true, 7],
  [{ displayProgress: 3, bonusBoxCount: 2 }, '第 7 个盲盒 已拆 2 / 5 层 现在可以拆 1 层 去拆盒 › 礼物 ×2', true, 0],
  [{ giftBoxState: '等待' }, '第 7 个盲盒 送你的盲盒 做完今天的计划就能拆 去拆盒 ›', false, 7],
  [{ allCollected: true }, '第 7 个盲盒 全部集齐啦', false, undefined],
])('操作栏 %j：连点两下也只开一次', async (改动, 文字, 可拆, 盒号) => {
  await 打开(回答(改动));
  const 栏 = 找('.盲盒栏');
  // biome-ignore lint/performance/useDomNodeTextContent: 要的正是看得见的字
  expect([栏.innerText.replace(/\s+/g, ' ').trim(), 栏.classList.contains('可拆')]).toEqual([文字, 可拆]);
  栏.click();
  栏.click();
  // Two taps must give a single call, as the layer stays open here; 盒号 0 stands for a gift box,
  // which goes before box 7.
  expect(拆盒.mock.calls.map(([, 参数]) => 参数.盒号)).toEqual(盒号 === undefined ? [] : [盒号]);
});

test('断了网的提示停在盒子和换柜子的按钮上面', async () => {
  await 打开(回答());
  const 提示 = 显示吐司('没有网络', { 位置: 'bottom', 持续时间: 0 });
  const 离按钮 = () => {
    const [条, 按钮] = [document.querySelector('[data-notice]'), 找('.滑动指示')];
    return 按钮.getBoundingClientRect().top - (条?.getBoundingClientRect().bottom ?? 0);
  };
  await expect.poll(离按钮).toBeGreaterThan(0);
  提示.关闭();
});

test('三维起不来：收集到的立着卡片，柜子不会像是空的；没有的不立', async () => {
  await 打开();
  const 立着的 = () => [...眼前的().querySelectorAll<HTMLImageElement>('.立牌')].filter((牌) => 牌.offsetWidth > 0);
  // The rose has the later date, so its cabinet is in front and the pudding's card is out of view.
  await expect.poll(() => 立着的().map(({ src }) => src.split('/').at(-1))).toEqual(['card-01-rose-s.webp']);
});

test('离线的副本里，已经开过的盒子不再拿出来拆', async () => {
  const 副本 = 回答({ displayProgress: 5 });
  if (副本.层视图) 副本.层视图.开过了 = true;
  await 打开(副本);
  找('.盲盒栏').click();
  expect([找('.栏说明').textContent, 拆盒.mock.calls.length]).toEqual(['这个拆过了，联网后看下一个', 0]);
});

test('读不到就点一下重试；读到过的，不被后来的失败和迟到的回答换掉', async () => {
  await 打开(new Error('断了'));
  读状态.mockResolvedValue(回答({}, { 类型: '少了机会', 次数: 2 }));
  找('.盲盒栏').click();
  await expect.poll(() => 找('.绒豆台词.显示')?.textContent).toBe(翻译固定文案('绒豆台词少了机会'));
  let 迟到 = (_: 盲盒读取结果) => {};
  // The first reread hangs and the second fails; the old answer then arrives for box 1 and must
  // lose to the status already shown.
  读状态.mockReturnValueOnce(new Promise((答) => (迟到 = 答))).mockRejectedValueOnce(new Error('又断了'));
  const 两次 = [页.后台刷新(), 页.后台刷新()];
  迟到(回答({ boxNumber: 1 }));
  await Promise.all(两次);
  expect(找('.栏标题').textContent).toBe('第 7 个盲盒');
});

test('网慢，重读又开始了：还什么都没有，先到的状态就先用', async () => {
  let 答 = (_: 盲盒读取结果) => {};
  // The first read is held back and the reread never ends, so the page can only use the late first
  // answer.
  读状态.mockReturnValueOnce(new Promise((好) => (答 = 好))).mockReturnValueOnce(new Promise(() => undefined));
  const 打开着 = 打开();
  await expect.poll(() => 读状态.mock.calls.length).toBe(1);
  void 页.后台刷新();
  答(回答());
  await 打开着;
  expect(找('.栏标题').textContent).toBe('第 7 个盲盒');
});

test('补播：跳过不认得的；关掉以后，离开过再回来才又演；演完接着演下一只，穿上了就回去', async () => {
  const 没揭晓 = { revealedAt: null };
  // The first two keys are not in the catalogue, so rose is the first to be played.
  const figures = ['flower-1/from-the-future', 'space-1/moon', 'flower-1/rose', 'weather-1/sunny'];
  const 状态 = 回答({ figures: figures.map((键, 序) => 一只(键, 序 + 1, 没揭晓)) });
  const 演过 = () => 拆盒.mock.calls.map(([, { 补播绒豆 }]) => 补播绒豆?.figureId);
  await 打开(状态);
  await 拆盒结束({ 类型: '关闭', 已拆: false });
  await 再答(状态);
  expect(演过()).toEqual(['rose']);
  // Leaving and returning allows the replay again; finishing rose then leads on to sunny by
  // itself.
  页.当页面停用();
  页.当页面激活();
  await 再答(状态);
  await 拆盒结束({ 类型: '完成', 继续: false });
  expect([演过(), 返回.mock.calls.length]).toEqual([['rose', 'rose', 'sunny'], 0]);
  await 拆盒结束({ 类型: '完成', 继续: false, 穿上: true });
  // Still three replays: 穿上 calls 返回, and with sunny seen nothing is left to play.
  expect([演过().length, 返回.mock.calls.length]).toEqual([3, 1]);
});

test('拖到一半：两盏灯都暗着，这时来的回答不把柜子拽回去；有新玩偶也等停稳了才去看', async () => {
  await 打开();
  // Lamp indexes follow the catalogue: 3 is flower-1, 1 dessert-1, 2 weather-1 and 0 skincare-1.
  await 等灯亮(3);
  const 起点 = 眼前的().getBoundingClientRect().left;
  const 花草 = 眼前的();
  const 手 = await 按住(花草);
  await 手.移动(-20, 0, 50, 1);
  await 手.移动(-间距() / 2, 0);
  await 再答(回答());
  // Halfway between two cabinets the closeness is 0.5 and the light 0.25, so both lamps show
  // 0.125.
  await expect.poll(灯).toEqual([0, expect.closeTo(0.125, 2), 0, expect.closeTo(0.125, 2), 0]);
  await 手.松开(200);
  await 再答(回答());
  await 等灯亮(1);
  expect([眼前的().dataset.series, 眼前的().getBoundingClientRect().left]).toEqual(['dessert-1', 起点]);
  expect(花草.getBoundingClientRect().width / 眼前的().getBoundingClientRect().width).toBeCloseTo(0.9);
  expect(花草.querySelector<HTMLElement>('.柜图')?.style.filter).toBe('brightness(0.55)');

  找('[aria-label="下一个系列"]').click();
  // The answer comes while the row still slides to skincare-1, so the new order waits and
  // weather-1 comes forward only after the stop.
  await 再答(回答({ figures: [...两只, 一只('weather-1/sunny', 3)] }));
  expect(眼前的().dataset.series).toBe('skincare-1');
  await 等灯亮(2);
  expect([眼前的().dataset.series, 眼前的().getBoundingClientRect().left]).toEqual(['weather-1', 起点]);
});

test('只有点在没盖着的柜子里的剪影上，才有谜语', async () => {
  await 打开();
  const 说的 = () => 找('.绒豆台词.显示')?.textContent;
  const 剪影 = () => 眼前的().querySelector('.剪影:not([hidden])') as HTMLImageElement;
  // A card, a moved finger and a covered cabinet must each stay silent.
  await 点一下(眼前的().querySelector('.小卡:not([hidden])') as Element);
  const 手 = await 按住(剪影());
  await 手.移动(0, 20);
  await 手.移动(0, -20);
  await 手.松开();
  // Two steps on lies skincare-1, which has no figures yet and is therefore covered.
  找('[aria-label="下一个系列"]').click();
  找('[aria-label="下一个系列"]').click();
  await 等灯亮(0);
  await 点一下(剪影());
  expect(说的()).toBeUndefined();
  await 再答(回答({ figures: [...两只, 一只('skincare-1/hyaluronic', 3)] }));
  await 点一下(剪影());
  expect(说的()).toBe(取剪影提示('niacinamide'));
});

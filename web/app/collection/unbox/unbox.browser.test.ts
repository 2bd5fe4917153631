/*
 * Drives the unbox component in a real browser, with fetch replaced by canned answers and the 3D
 * director by a stub or a loader that rejects. Most tests open a scene, press visible buttons or
 * call the interface callbacks handed to the director, then check the text on screen, the requests
 * made and the events sent. The shared variables are reset before each test, and cleanup removes
 * the scene before storage and mocks are restored.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { 计算拆层状态 } from '../../../toolkit/contracts/box-layers';
import { 记住当前语言 } from '../../../toolkit/contracts/language';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 重置会话数据 } from '../../shell/session/signals';
import { 音效仲裁 } from '../../shell/sound/effects';
import { 保存断签提示, 补交拆层进度, 读取拆层进度, 送盒层参数 } from '../boxes/layer-progress';
import type { 拆盒参数 } from '../boxes/parameters';
import type { 导演接口, 导演选项 } from '../scene/types';
import { 层状态界面 } from './layer-status';
import { type 加载导演, 拆盒组件 } from './unbox';

const 玻尿酸 = { id: '记录', seriesId: 'skincare-1', figureId: 'hyaluronic', obtainedAt: '', revealedAt: null };
/**
 * Builds progress for box 5, the number 打开 uses by default, so hints for 5 match and others do
 * not.
 */
const 层 = (天数: number, 上次进度: number, 已拆层数: number) => ({
  配置: 计算拆层状态(天数, 上次进度, 已拆层数),
  进度: { 盒号: 5, 已拆层数, 上次进度 },
});

/** 路径 → 下一次不照常回答，而是答这个。 */
let 下一次: Record<string, object | Promise<object>>;
let 问过: string[];
let 事件们: unknown[];
let 场景: 拆盒组件;

beforeEach(() => {
  记住当前语言('zh-CN');
  API管理器.设置token(`头.${btoa('{"userId":"u1"}')}.签名`);
  [下一次, 问过, 事件们] = [{}, [], []];
  vi.stubGlobal('fetch', async (地址: RequestInfo | URL, 选项?: RequestInit) => {
    const 路径 = String(地址).replace(/\?.*/, '').split('/').at(-1) ?? '';
    const { openedLayers = '', costumeId } = JSON.parse(String(选项?.body));
    // Layer submissions carry openedLayers, so the second one is logged as layers2; other paths
    // are logged bare.
    问过.push(`${路径}${openedLayers}`);
    const 回答 = 下一次[路径] ?? { status: 'success', data: { figure: 玻尿酸, costumeId } };
    // An override serves one request, so a retry to the same path gets the normal success answer.
    delete 下一次[路径];
    return new Response(JSON.stringify(await 回答));
  });
});
afterEach(async () => {
  场景?.remove();
  // Awaited while fetch is still stubbed and storage still filled; any later, a submission could
  // reach the real network.
  await 补交拆层进度();
  重置会话数据();
  localStorage.clear();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const 坏了 = { status: 'unexpected', data: '坏了' };
const 没有三维: 加载导演 = () => Promise.reject(new Error('没有 WebGL'));

async function 打开(参数: Partial<拆盒参数>, 加载 = 没有三维): Promise<拆盒组件> {
  场景 = new 拆盒组件({ 用户id: 'u1', 盒号: 5, 补播绒豆: null, 层: null, 送的盒子: null, ...参数 }, 加载);
  for (const 名 of ['完成', '关闭']) 场景.监听发出事件(名, ({ detail }) => void 事件们.push([名, detail]));
  document.body.append(场景);
  await 场景.等待初始化();
  return 场景;
}

/** 只记下被叫了什么的导演。 */
async function 打开三维的(参数: Partial<拆盒参数>, 准备角色 = vi.fn(async () => {})) {
  const 导演 = {
    舞台: { 设置低配: vi.fn(), 展示台: { visible: true }, 地光: { visible: true } },
    卡: { 光环: { visible: true } },
    ...{ 调整尺寸: vi.fn(), 设置像素比: vi.fn(), 帧: vi.fn(), 补播: vi.fn(), 翻面: vi.fn(), 代为操作: vi.fn() },
    ...{ 加载卡背: vi.fn(async () => {}), 准备角色, 允许重新请求: vi.fn(), 销毁: vi.fn() },
    获得音效: () => ({ 点击() {} }),
    获得状态: vi.fn(),
    停止等待: vi.fn(),
  };
  const 创建拆盒导演 = vi.fn((_: 导演选项) => 导演 as unknown as 导演接口);
  await 打开(参数, async () => ({ 创建拆盒导演 }));
  // The first frame proves that startup, including the card back, has finished and the loop is
  // running.
  await expect.poll(() => 导演.帧).toHaveBeenCalled();
  const [{ 界面, 舞台画布 }] = 创建拆盒导演.mock.lastCall as [导演选项];
  return { 导演, 界面, 丢掉上下文: () => 舞台画布.dispatchEvent(new Event('webglcontextlost')) };
}

const 找 = (选择器: string) => 场景.shadow.querySelector<HTMLButtonElement>(选择器);
const 看得见 = (选择器: string) => 找(选择器)?.checkVisibility({ visibilityProperty: true }) ?? false;
async function 按(选择器: string): Promise<void> {
  // Waiting for the button to be visible and enabled matters, because click() on a disabled one
  // does nothing and would pass silently.
  await expect.poll(() => 看得见(选择器) && !找(选择器)?.disabled).toBe(true);
  找(选择器)?.click();
}
const 写着 = (选择器: string) => expect.poll(() => 看得见(选择器) && 找(选择器)?.textContent);

test('没有三维：一层层点开，最后一层不报；收进失败了还能再收', async () => {
  await 打开({ 层: 层(3, 3, 0) });
  await 按('.降级拆开');
  await 写着('.层状态条').toBe('已拆 1 / 3 层，可拆 2 层');
  await 写着('.绒豆台词').toBe('还能拆 2 层');
  await 按('.降级拆开');
  await 按('.降级拆开');
  await 按('.降级卡');
  await 写着('.名字').toBe('玻尿酸绒豆');
  // Three taps give two layer reports and one open, because the last layer goes straight to the
  // draw.
  expect([问过, 看得见('.继续'), 看得见('.穿搭面板')]).toEqual([['layers1', 'layers2', 'open'], false, false]);

  下一次.reveal = 坏了;
  await 按('.收藏:not(.继续)');
  await 写着('.状态条').toBe('没有收好，请再试一次');
  expect(事件们).toEqual([]);
  await 按('.收藏:not(.继续)');
  await expect.poll(() => 事件们).toEqual([['完成', { 继续: false }]]);
});

test('只用键盘：每一步焦点都在该按的那一个上，最后在得到的名字上；三维的舞台也说得出现在能做什么', async () => {
  await 打开({ 层: 层(1, 1, 0) });
  const 焦点上 = () => 场景.shadow.activeElement?.textContent;
  for (const 这一步 of ['点一下拆开', '点一下翻开']) {
    await expect.poll(焦点上).toBe(这一步);
    await userEvent.keyboard('{Enter}');
  }
  await expect.poll(焦点上).toBe('玻尿酸绒豆');
  场景.remove();

  const { 界面 } = await 打开三维的({ 补播绒豆: 玻尿酸 });
  界面.显示翻面提示(true);
  expect([找('.舞台')?.ariaLabel, 焦点上()]).toEqual(['点一下翻开', '点一下翻开']);
  // Showing the result turns the stage from something to operate into an image named after the
  // figure.
  界面.显示收藏界面(true);
  expect([找('.舞台')?.role, 找('.舞台')?.ariaLabel, 焦点上()]).toEqual(['img', '玻尿酸', '玻尿酸']);
});

test('机会用完了就只提示；什么也没抽就走', async () => {
  await 打开({ 层: 层(5, 2, 1) });
  await 按('.降级拆开');
  // One chance existed, 2 minus 1; using it leaves none, so the line counts the remaining layers,
  // 5 minus 2.
  await 写着('.绒豆台词').toBe('还剩 3 层，每做完一天拆一层');
  await 按('.降级拆开');
  await 写着('.状态条').toBe('再做完一天的计划，就能拆下一层');
  expect(读取拆层进度('u1')).toEqual({ 盒号: 5, 已拆层数: 2, 上次进度: 2 });
  await 按('.关闭');
  expect(事件们).toEqual([['关闭', { 已拆: false }]]);
});

test('平面里重试也摆出卡片；揭晓没有回音，要走的人照样走得了', async () => {
  下一次['open-bonus'] = 坏了;
  await 打开({ 盒号: 0, 层: 送盒层参数(), 送的盒子: { 剩余: 3 }, 继续拆: { 剩余: 2 } });
  await 按('.降级拆开');
  await 按('.错误卡 button');
  await 按('.降级卡');
  await 写着('.继续').toBe('继续拆（还有 2 个）');
  let 答 = (_: object) => {};
  // A promise that stays pending keeps 收进中 true, so closing must not send a second reveal.
  下一次.reveal = new Promise((完成) => (答 = 完成));
  await 按('.继续');
  await 写着('.状态条').toBe('正在收好…');
  await 按('.关闭');
  expect([事件们, 问过]).toEqual([[['关闭', { 已拆: true }]], ['open-bonus', 'open-bonus', 'reveal']]);
  答(坏了);
});

test('不认识的玩偶：报错，按钮不会一直灰着', async () => {
  // The draw itself succeeds; looking up the unknown figure is what fails.
  下一次.open = { status: 'success', data: { figure: { ...玻尿酸, figureId: '新来的' } } };
  await 打开({});
  await 按('.降级拆开');
  await 写着('.错误卡 p').toBe('没有打开，请再试一次');
  expect(找('.降级拆开')?.disabled).toBe(false);
});

test('抽不成：等待的字收起来，业务上的失败不给重试', async () => {
  const { 界面 } = await 打开三维的({ 层: 层(1, 1, 0) });
  下一次.open = { status: 'fail', data: '已集齐' };
  界面.请求开盒();
  // The second call lands while the first is pending and is dropped, which is why one open is
  // logged.
  界面.请求开盒();
  界面.设置等待(true);
  await 写着('.错误卡').toBe('全部伙伴都集齐啦先回去');
  expect([看得见('.状态条'), 问过]).toEqual([false, ['open']]);
});

test.each(['回答之前', '亮相之后'])('上下文在%s丢了：导演收拾干净，卡片照样摆出来', async (时候) => {
  const { 导演, 界面, 丢掉上下文 } = await 打开三维的({ 层: 层(1, 1, 0) });
  let 回答 = (_: object) => {};
  下一次.open = new Promise((完成) => {
    回答 = 完成;
  });
  界面.请求开盒();
  // Losing the context now leaves no figure yet, so the card has to appear when the answer
  // arrives.
  if (时候 === '回答之前') 丢掉上下文();
  回答({ status: 'success', data: { figure: 玻尿酸 } });
  if (时候 === '亮相之后') {
    await expect.poll(() => 导演.准备角色).toHaveBeenCalled();
    界面.拆掉一层({ 序号: 0, 层: '盒盖', 是最后一层: true, 已拆: 1, 总层数: 1, 可拆: 0 });
    界面.显示收藏界面(true);
    丢掉上下文();
  }
  await 按('.降级卡');
  await 写着('.名字').toBe('玻尿酸绒豆');
  expect([导演.销毁.mock.calls.length, 问过, 看得见('.穿搭面板')]).toEqual([1, ['open'], false]);
});

test('补播不再抽；素材没到，重试以后接着演；穿上它的装扮', async () => {
  let 素材到了 = () => {};
  const 重试时 = new Promise<void>((完成) => {
    素材到了 = 完成;
  });
  // Fails once, then hangs until the test lets the material arrive.
  const 加载失败 = vi.fn().mockRejectedValueOnce(new Error('断网')).mockReturnValueOnce(重试时);
  const { 导演, 界面 } = await 打开三维的({ 补播绒豆: 玻尿酸, 层: 层(5, 5, 4) }, 加载失败);
  await 按('.错误卡 button');
  await 写着('.状态条').toBe('正在打开…');
  素材到了();
  await expect.poll(() => 导演.补播).toHaveBeenCalledOnce();
  界面.显示收藏界面(true);
  await 写着('.穿搭名').toBe('玻尿酸');
  // A replay shows no layer status even though layers were passed in, and the outfit panel takes
  // the place of the usual result area.
  expect([看得见('.界面'), 看得见('.层状态条'), 看得见('.状态条')]).toEqual([false, false, false]);
  await 按('.穿搭主钮');
  await expect.poll(() => 事件们).toEqual([['完成', { 继续: false, 穿上: true }]]);
  expect(问过).toEqual(['reveal', 'set']);
});

test('连着拆：上一个场景走了，不恢复下一个的音效', async () => {
  const 设置暂停 = vi.spyOn(音效仲裁, '设置暂停');
  const 上一个 = await 打开({});
  await 打开({});
  上一个.remove();
  await 按('.关闭');
  // The later scene is still open, so removing the earlier one leaves effects paused.
  expect(设置暂停).toHaveBeenLastCalledWith('开盒', true);
  场景.remove();
  await expect.poll(() => 设置暂停).toHaveBeenLastCalledWith('开盒', false);
});

test.each([
  ['包回两层', { 盒号: 5, 起始层号: 1, 层数: 2 }, { 起始层号: 1, 层数: 2 }, true],
  ['超出了层数，只说不演', { 盒号: 5, 起始层号: 2, 层数: 2 }, undefined, true],
  ['别的盒子的', { 盒号: 4, 起始层号: 1, 层数: 1 }, undefined, false],
])('断签提示：%s', (_, 提示, 包回, 说了) => {
  保存断签提示('u1', { 类型: '包回', ...提示 });
  const 看一次 = () => {
    const 界面 = new 层状态界面('u1', 层(3, 1, 1), false, null);
    const 配置 = 界面.获得配置();
    界面.播断签台词(0);
    界面.清理();
    return [配置?.包回, 界面.台词.元素.classList.contains('惊讶')];
  };
  // The second look checks that a stored hint is used up by the first and is not replayed.
  expect([看一次(), 看一次()]).toEqual([
    [包回, 说了],
    [undefined, false],
  ]);
});

/*
 * Drives the real 饮食页 in a browser through labels, roles and pointer events, against a small
 * in-memory service put in place of `fetch`. A request is logged in 问过, answered by 回答 from 服务 and
 * 没吃的, and then passes 路上, which can delay, lose or refuse the answer after the service has
 * already acted. That gap between stored and answered is what many of the cases rest on. The setup
 * rebuilds this state and puts the clock at noon on 2026-03-04 before each test, and the teardown
 * clears layers, session and storage.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { 说着的, 说着的话 } from '../../../tests/notices';
import type { 食物项 } from '../../toolkit/contracts/api/food';
import type { JSON对象 } from '../../toolkit/contracts/envelope';
import { AI同意版本 } from '../../toolkit/contracts/identity';
import { 记住当前语言 } from '../../toolkit/contracts/language';
import { API管理器 } from '../../toolkit/request/api-manager';
import { 记录网络请求失败, 记录网络请求成功 } from '../../toolkit/request/network-state';
import { 选定饮食日 } from '../protocol/page/handover';
import { 结束全部交互层 } from '../shell/layers/interaction-layer';
import type { 页面上下文 } from '../shell/navigation/page-context';
import { 更新账号偏好 } from '../shell/session/preferences';
import { 重置会话数据 } from '../shell/session/signals';
import { 读取示例照片 } from './camera/capture';
import type { 食物相机 } from './camera/food-camera';
import { 饮食页 } from './day/diet-page';
import { 提交拍照预约 } from './hand-over';
import { 写成饮食输入, 合并候选, 手填的食物 } from './meal/candidates';
import { 领取喂食提示 } from './meal/feed-prompt';
import { 餐照识别 } from './meal/photo-batches';
import { 改餐照 } from './meal/photo-list';
import { 解析饮食描述 } from './meal/recognition';
import type { 练习饮食数据, 饮食教学钩子 } from './practice';

/**
 * Polls every 10 ms, so that short-lived states are seen and the tests need no fixed waits.
 */
const 等到 = (看: () => unknown) => expect.poll(看, { interval: 10 });
/**
 * These stay the same strings when a test moves the clock, so 今天 may then be a past day.
 */
const [今天, 昨天] = ['2026-03-04', '2026-03-03'];

/** 这个服务每次都从 1 数起。 */
const 食物 = (name: string, 其余: Partial<食物项> = {}): 食物项 => ({
  ...{ id: '1', name, calories: 70, carbs: 10, protein: 4, fat: 2, estimatedGrams: 200, per100g: true },
  ...其余,
});

type 请求 = { 路径: string; 体: JSON对象; 令牌?: string };
/**
 * 记录 is keyed by `_id`, 认出 is handed back as the result of a function call, and without 档案 the
 * profile query finds nothing.
 */
let 服务: { 记录: Map<unknown, JSON对象>; 餐照: JSON对象[]; 认出: unknown; 档案?: JSON对象 };
let 没吃的: JSON对象[];
/**
 * Every request to the project's API in order, whether its answer gets through or not.
 */
let 问过: 请求[];
/** 服务办完以后、回答到达之前：可以等，也可以抛出。 */
let 路上: (请求: 请求) => unknown;
let 页面: 饮食页;
const 切换主栏 = vi.fn();

function 回答({ 路径, 体 }: 请求): unknown {
  if (路径 === 'collection/status') return { marks: 没吃的 };
  if (路径 === 'call-function') return { result: 服务.认出 };
  if (路径 === 'diet/analyze') {
    // The address takes in the number of requests so far, so two photos in one test do not share a
    // URL.
    const 图片 = { id: 'f', url: `/photo-${问过.length}.jpg`, mimeType: 'image/jpeg', size: 1 };
    return { 图片, 食物组: [食物('照片里的')], 识别错误: null };
  }
  if (路径 !== 'database') return {};
  const { collection, operation, documentId, filters, data } = 体 as Record<string, JSON对象>;
  if (String(collection) === 'user_profiles') return { data: 服务.档案 ? [服务.档案] : [] };
  const 是餐照 = String(collection) === 'meal_photos';
  if (String(operation) === 'get') {
    const 全部 = 是餐照 ? 服务.餐照 : String(collection) === 'diet_records' ? [...服务.记录.values()] : [];
    // A document id decides alone; the date filter counts when no id is given.
    return { data: 全部.filter(({ _id, date }) => (documentId ? _id === documentId : date === filters?.date)) };
  }
  // Photos live in one document, and new data is merged over it. Records are stored under their
  // own `_id`, so sending the same add twice overwrites one entry and does not make two.
  if (是餐照) 服务.餐照 = [{ ...服务.餐照[0], _id: 'm', ...data }];
  else if (String(operation) === 'remove') 服务.记录.delete(documentId);
  else 服务.记录.set(data?._id ?? documentId, { ...服务.记录.get(documentId), ...data });
  return { id: 'x', updated: 1 };
}

/**
 * Shaped like a three-part token whose middle part is base64 JSON with the user id.
 */
const 登录 = (userId: string) => API管理器.设置token(`头.${btoa(JSON.stringify({ userId }))}.签名`);

beforeEach(() => {
  记住当前语言('zh-CN');
  // Just `Date` is faked, so timers, polling and animation frames keep running. Month 2 is March.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 4, 12) });
  [服务, 没吃的, 问过, 路上] = [{ 记录: new Map(), 餐照: [], 认出: null }, [], [], () => undefined];
  登录('u1');
  记录网络请求成功();
  // Kept and bound before stubbing, because requests outside the project's API still need the real
  // `fetch`.
  const 原来的 = window.fetch.bind(window);
  vi.stubGlobal('fetch', async (地址: RequestInfo | URL, 选项?: RequestInit) => {
    const 路径 = String(地址).split('/api/project/vorbel/')[1]?.replace(/\?.*/, '');
    if (路径 === undefined) return 原来的(地址, 选项);
    // The headers are stored as text so a test can tell which user's token a request carried.
    const 令牌 = JSON.stringify(选项?.headers);
    const 请求 = { 路径, 体: typeof 选项?.body === 'string' ? JSON.parse(选项.body) : {}, 令牌 };
    问过.push(请求);
    // Built before 路上 is awaited: an answer held back shows the service as it was when the request
    // came in.
    const 正文 = JSON.stringify({ status: 'success', data: 回答(请求) });
    const 拒绝了 = (await 路上(请求)) === '拒绝';
    // A refused add is taken out again, as if never stored. An answer lost by throwing leaves the
    // record in place, and the retry tests depend on that difference.
    if (拒绝了 && 是添加(请求)) 服务.记录.delete(请求.体.data._id);
    return new Response(拒绝了 ? '{"status":"fail","data":"不行"}' : 正文);
  });
  更新账号偏好('u1', { aiConsent: { version: AI同意版本, agreedAt: new Date().toISOString() } });
});

afterEach(() => {
  // Open layers are closed while their elements are still in the document.
  结束全部交互层();
  document.body.replaceChildren();
  重置会话数据();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  localStorage.clear();
});

/**
 * The navigation stub has just the two methods these tests reach. Waiting for initialisation means
 * the first load has ended when this returns.
 */
async function 打开(...练习: [练习饮食数据?, (() => 饮食教学钩子)?]): Promise<void> {
  页面 = new 饮食页({ 切换主栏, 打开: () => undefined } as unknown as 页面上下文, 'u1', ...练习);
  document.body.append(页面);
  await 页面.等待初始化();
}
/**
 * Searches the page's own shadow root; the camera has another one and is queried through its
 * element.
 */
const 找 = <元素 extends HTMLElement>(选择器: string) => 页面.shadow.querySelector<元素>(选择器);
const 显示着的日期 = () => 找('[data-date]')?.dataset.date;
const 按 = (name: string) => page.getByRole('button', { name, exact: true }).click();
const 填 = (name: string, 值: string) => page.getByLabelText(name, { exact: true }).fill(值);
const 名字们 = (行: string) => [...页面.shadow.querySelectorAll(`${行} b`)].map(({ textContent }) => textContent);
const 待确认的 = () => 名字们('.diet-food-row');
const 存下的 = () => [...服务.记录.values()];
const 是添加 = ({ 体 }: 请求) => 体.operation === 'add';

/**
 * Opens lunch only if no panel is open, so a test that opened dinner first records into dinner. It
 * returns once the first food appears among the rows to confirm.
 */
async function 说吃了(...foods: 食物项[]): Promise<void> {
  服务.认出 = { success: true, foods };
  if (!找('.meal-panel')) 找('[data-focus="lunch"] .meal-open')?.click();
  await 填('吃了什么', '随便');
  await userEvent.keyboard('{Enter}');
  await 等到(待确认的).toContain(foods[0]?.name);
}

/** 按了就关上面板，回答这时才到。 */
async function 没等到就离开(名: string, 结局: (请求: 请求) => unknown): Promise<void> {
  let 关上了: () => void = () => undefined;
  const 等关上 = new Promise<void>((好) => (关上了 = 好));
  // Each answer waits for the panel to be closed, and 结局 then settles what becomes of it.
  路上 = (请求) => 等关上.then(() => 结局(请求));
  await 按(名);
  await 按('关闭面板');
  关上了();
}

/** 扣下合条件的回答，直到放行。 */
function 扣下(条件: (请求: 请求) => boolean): () => void {
  const 扣着的: (() => void)[] = [];
  路上 = (请求) => 条件(请求) && new Promise<void>((放行) => 扣着的.push(放行));
  // Later requests pass freely before the held ones are let go, so a follow-up read is not caught
  // again.
  return () => {
    路上 = () => undefined;
    for (const 放行 of 扣着的) 放行();
  };
}

describe('一天', () => {
  test.each([
    ['不瘦的人吃多了', 56, 2000, ['比目标多', '每日目标']],
    ['太瘦的人吃得再多', 35, 2000, ['每日目标']],
    ['太瘦的人还没吃够', 35, 1799, ['还可以吃', '每日目标']],
  ])('热量卡对%s说什么', async (_, weight, calories, 说的) => {
    // At 35 kg, 1799 kcal still leaves a remainder and 2000 does not, so her target lies between
    // them. At 56 kg, 2000 is over target and is said so.
    const 她 = { gender: 'female', birthday: '2000-01-01', height: 165, activityLevel: 'sedentary' };
    服务.档案 = { _id: 'u1', ...她, weight };
    服务.记录.set('面', { _id: '面', date: 今天, meal: 'lunch', foodName: '面', amount: 100, calories });
    await 打开();
    expect([...页面.shadow.querySelectorAll('.diet-calories dt')].map(({ textContent }) => textContent)).toEqual(说的);
  });

  test('连着往前翻，停在最后那天；翻不过今天；打不开的那天退回来', async () => {
    await 打开();
    await 页面.切换日期(1);
    // Holds the answers for yesterday, so the second step back is taken while the first is still
    // loading.
    const 放行 = 扣下(({ 体 }) => JSON.stringify(体).includes(昨天));
    const 慢的 = 页面.切换日期(-1);
    await 按('前一天');
    // The second step counts from the day already chosen, not from the day last drawn: 03-04,
    // 03-03, 03-02.
    await 等到(显示着的日期).toBe('2026-03-02');
    放行();
    // The late answer for 03-03 has been overtaken and must not replace 03-02.
    await 慢的;
    路上 = ({ 体 }) => JSON.stringify(体).includes('2026-03-01') && '拒绝';
    await 页面.切换日期(-1);
    // Both the chosen date and the drawn one are compared, since a failed step has to restore the
    // two together.
    expect([页面.日期, 显示着的日期()]).toEqual(['2026-03-02', '2026-03-02']);
    expect(说着的话()).toContain('那一天没能打开');
  });

  test('后台刷新：没变不重画；赶在加载前面或跟在失败后面时照样画出来', async () => {
    await 打开();
    const 原来的 = 找('main');
    await 页面.后台刷新();
    // Same element, not just equal content: an unchanged refresh leaves the DOM alone.
    expect(找('main')).toBe(原来的);
    // The refresh overtakes the load while the waiting view is up. It must draw although the data
    // is unchanged, or the page would stay on the spinner.
    await Promise.all([页面.加载并渲染(), 页面.后台刷新()]);
    expect(显示着的日期()).toBe(今天);

    路上 = () => '拒绝';
    await expect(页面.后台刷新()).rejects.toThrow();
    expect(显示着的日期()).toBe(今天);
    // With the failure view up, a failed refresh still rejects and the alert stays on screen.
    await 页面.加载并渲染().then(() => expect(页面.后台刷新()).rejects.toThrow());
    expect(找('[role="alert"]')).not.toBeNull();
    路上 = () => undefined;
    await 页面.后台刷新();
    expect(显示着的日期()).toBe(今天);
  });

  test('过了三点，看着今天的人跟着走，看着别的日子的留下', async () => {
    await 打开();
    // One minute past three already belongs to the 5th, as the stored date below shows. No refresh
    // has run yet, so the tap itself has to move the page.
    vi.setSystemTime(new Date(2026, 2, 5, 3, 1));
    await 说吃了(食物('粥'));
    await 按('保存所选食物');
    await 等到(存下的).toMatchObject([{ date: '2026-03-05' }]);
    await 页面.切换日期(-1);
    // The page was turned back to the 4th by hand while the 5th was today, so the new day does not
    // pull it along.
    vi.setSystemTime(new Date(2026, 2, 6, 8));
    页面.当页面激活();
    await 页面.后台刷新();
    expect(显示着的日期()).toBe(今天);
  });

  test('离开这一页，或者把应用放下一阵，回来看的是今天；记着那天的一餐时出去看一眼，还是那一天', async () => {
    // Plays one trip to the background: hidden, clock moved on, visible again, then the refresh
    // that would follow.
    const 放下 = async (分钟: number) => {
      const 藏着 = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
      document.dispatchEvent(new Event('visibilitychange'));
      vi.setSystemTime(Date.now() + 分钟 * 60_000);
      藏着.mockRestore();
      document.dispatchEvent(new Event('visibilitychange'));
      await 页面.后台刷新();
    };
    await 打开();
    await 页面.切换日期(-1);
    // Three minutes is under the ten-minute limit and keeps yesterday; sixty goes back to today.
    await 放下(3);
    expect(显示着的日期()).toBe(昨天);
    await 放下(60);
    expect(显示着的日期()).toBe(今天);

    await 页面.切换日期(-1);
    找('[data-focus="dinner"] .meal-open')?.click();
    await 放下(3);
    await 说吃了(食物('粥'));
    // The page moves on to today, but the panel holds an unsaved row, so it stays open and the
    // food is stored under yesterday's dinner.
    await 放下(60);
    await 按('保存所选食物');
    await 等到(存下的).toMatchObject([{ date: 昨天, meal: 'dinner' }]);
    await 按('关闭面板');
    await 等到(显示着的日期).toBe(今天);

    await 页面.切换日期(-1);
    找('[data-focus="dinner"] .meal-open')?.click();
    // Nothing was entered this time, so the panel closes and today is shown.
    await 放下(60);
    await 等到(() => [找('.meal-panel'), 显示着的日期()]).toEqual([null, 今天]);

    await 页面.切换日期(-1);
    const 走开一下 = async () => {
      页面.当页面停用();
      页面.当页面激活();
      await 页面.后台刷新();
      return 显示着的日期();
    };
    await page.getByRole('button', { name: /护肤架/ }).click();
    // The shelf visit protects the day for one departure; the second one counts as really leaving.
    expect([await 走开一下(), await 走开一下()]).toEqual([昨天, 今天]);
    页面.当页面停用();
    页面.当页面激活();
    const 刷新 = 页面.后台刷新();
    // Arrives while the refresh is on its way to today, and the reserved day must still win.
    提交拍照预约({ 日期: 昨天, 餐次: 'lunch', 拍完回宠物页: false });
    await 刷新;
    await 等到(显示着的日期).toBe(昨天);
  });

  test('从计划页来补哪一天，就看着哪一天：头一回打开、回来都一样；再走开就回今天', async () => {
    const 前天 = '2026-03-02';
    // Handed over before the page exists, so the first load has to pick it up.
    选定饮食日(昨天);
    await 打开();
    expect(显示着的日期()).toBe(昨天);
    页面.当页面停用();
    选定饮食日(前天);
    页面.当页面激活();
    await 页面.后台刷新();
    await 等到(显示着的日期).toBe(前天);
    // 已经看着的那一天，不用等，断了网也还在。
    页面.当页面停用();
    选定饮食日(前天);
    路上 = () => '拒绝';
    页面.当页面激活();
    await expect(页面.后台刷新()).rejects.toThrow();
    expect(显示着的日期()).toBe(前天);
    路上 = () => undefined;
    页面.当页面停用();
    页面.当页面激活();
    await 页面.后台刷新();
    await 等到(显示着的日期).toBe(今天);
  });

  test('过了三点才按的一餐，新的一天还没读到时又刷新了一遍：照样打开', async () => {
    await 打开();
    vi.setSystemTime(new Date(2026, 2, 5, 12));
    // Holds everything, so the load started by the tap is overtaken by the refresh. The tap must
    // then wait for that newer read before it opens the panel.
    const 放行 = 扣下(() => true);
    找('[data-focus="lunch"] .meal-open')?.click();
    const 刷新 = 页面.后台刷新();
    放行();
    await 刷新;
    await 等到(() => 找('.meal-panel')).not.toBeNull();
  });

  test('等着回答时换了日子，“没吃”还是标在原来那天', async () => {
    const 标记们: JSON对象[] = [];
    await 打开();
    // `push` returns the new length, so one expression both notes the body and holds the answer.
    const 放行 = 扣下(({ 路径, 体 }) => 路径 === 'collection/mark' && 标记们.push(体) > 0);
    const 标记中 = 页面.切换没吃('dinner', true);
    await 页面.切换日期(-1);
    放行();
    await 标记中;
    // The request names today, and yesterday, now on screen, has no skipped tile.
    expect([标记们, 找('[data-skipped]')]).toMatchObject([[{ businessDate: 今天, kind: '餐次' }], null]);
  });

  test('按住相机：当场标上“没吃”，没存上就退回来；格子已经重画，松手那一下也不算拍照', async () => {
    await 打开();
    let 答 = (_: string) => {};
    const 回音 = new Promise<string>((到了) => (答 = 到了));
    // The service's reply to the mark waits for 答, so the tile can be seen while the request is
    // still open.
    路上 = ({ 路径 }) => 路径 === 'collection/mark' && 回音;
    const 没吃的格子 = () => 找('[data-focus="lunch"][data-skipped] .meal-camera');
    const 手指 = { bubbles: true, composed: true, isPrimary: true, detail: 1 };
    找('[data-focus="lunch"] .meal-camera')?.dispatchEvent(new PointerEvent('pointerdown', 手指));
    // No pointerup is sent; holding alone has to trigger the mark, before any answer arrives.
    await 等到(没吃的格子).not.toBeNull();
    // The redraw replaced the button under the finger, so the click from letting go lands on a new
    // element. It must not open the camera.
    没吃的格子()?.dispatchEvent(new PointerEvent('click', 手指));
    答('拒绝');
    await 等到(没吃的格子).toBeNull();
    expect(找('.meal-panel')).toBeNull();
    // 为什么没存上，只说一遍。
    expect(说着的().map(({ textContent }) => textContent)).toEqual(['不行']);
  });

  test('在一餐里说“没吃”：按一下就标上；看着记过的只是不再问，自己又记了才收回那句话', async () => {
    // An empty result makes the panel say that it found no food, and there it offers the skip
    // button.
    服务.认出 = { success: true, foods: [] };
    await 打开();
    const 说没吃 = async () => {
      找('[data-focus="lunch"] .meal-open')?.click();
      await 填('吃了什么', '没吃');
      await userEvent.keyboard('{Enter}');
      await 等到(() => 找('.meal-panel [role="status"]')?.textContent).toContain('没有找到食物');
    };
    await 说没吃();
    await 按('这顿没吃');
    await 等到(() => 找('[data-focus="lunch"][data-skipped]')).not.toBeNull();
    await 等到(() => 找('.meal-panel')).toBeNull();
    const 标过的 = () => 问过.flatMap(({ 路径, 体 }) => (路径 === 'collection/mark' ? [[体.targetId, 体.marked]] : []));
    expect(标过的()).toEqual([['lunch', true]]);

    // Mark and record now exist side by side, as when the meal was logged elsewhere.
    没吃的 = [{ kind: '餐次', targetId: 'lunch', businessDate: 今天 }];
    服务.记录.set('粥', { _id: '粥', foodName: '粥', calories: 70, amount: 100, meal: 'lunch', date: 今天 });
    await 页面.加载并渲染();
    await 说没吃();
    expect(找('.meal-panel [role="status"] button')).toBeNull();
    // Loading and looking at the logged meal sends no change to the mark.
    expect(标过的().slice(1)).toEqual([]);
    await 说吃了(食物('米饭'));
    await 按('保存所选食物');
    // Saving food here does withdraw the mark, once.
    await 等到(() => 标过的().slice(1)).toEqual([['lunch', false]]);
    // 没说过没吃的，存食物时一句也不多问。
    没吃的 = [];
    await 说吃了(食物('面'));
    await 按('保存所选食物');
    // Porridge 70, then rice and noodles at 200 g × 70 per 100 g = 140 each, makes 350.
    await 等到(() => 找('.meal-total')?.textContent).toBe('350 kcal');
    expect(标过的()).toHaveLength(2);
  });
});

describe('一餐', () => {
  test('分一半：改过的热量按比例，没改的重算；下一样又是整份，也不被当成重试', async () => {
    await 打开();
    await 说吃了(食物('粥'), 食物('蛋'));
    // Typed by hand, so halving scales this 90 to 45. The porridge is worked out again from its
    // grams: 100 g at 70 per 100 g is 70, and both make 115.
    await 填('蛋实际热量', '90');
    await 按('不分食');
    await 按('1/2');
    await expect.element(page.getByLabelText('粥克数')).toHaveValue('100');
    await expect.element(page.getByLabelText('粥实际热量')).toHaveValue('70');
    await 按('保存所选食物');
    await 等到(() => 找('[data-focus="lunch"] .meal-state')?.textContent).toBe('115 kcal');
    await 等到(() => 页面.shadow.activeElement?.className).toBe('meal-records');
    await 说吃了(食物('粥'));
    await 按('保存所选食物');
    // The second porridge is a whole portion with its own record, although a row of the same name
    // was saved just before.
    await 等到(存下的).toMatchObject([
      { amount: 100, portion: 0.5, calories: 70, fullCalories: 140, caloriesPer100g: 70, carbs: 10 },
      { calories: 45 },
      { amount: 200, portion: 1, calories: 140 },
    ]);
  });

  test('第二行只丢了回答，第三行没送到，第四行填错：后两行留下，再存以后一条不多一条不少', async () => {
    await 打开();
    await 说吃了(食物('甲'), 食物('乙'), 食物('丙'), 食物('丁'));
    await 填('丁克数', '0');
    // 甲 goes through. 乙 is stored but its answer is lost, 丙 is removed as if it never arrived, and
    // 丁 has 0 g and cannot be saved.
    路上 = (请求) => {
      const { _id, foodName } = (请求.体.data ?? {}) as JSON对象;
      if (!是添加(请求) || foodName === '甲') return;
      if (foodName === '丙') 服务.记录.delete(_id);
      throw new TypeError('断了');
    };
    await 按('保存所选食物');
    // 乙 counts as saved in spite of the lost answer.
    await 等到(() => 找('.diet-candidates')?.textContent).toContain('已保存 2 项，2 项失败');
    expect(待确认的()).toEqual(['丙', '丁']);
    路上 = () => undefined;
    await 填('丁克数', '50');
    await 按('保存所选食物');
    await 等到(待确认的).toEqual([]);
    // Four records in order: the second save adds 丙 and 丁 and does not repeat 乙.
    expect(存下的().map(({ foodName }) => foodName)).toEqual(['甲', '乙', '丙', '丁']);
  });

  test('连点“添加”：第二下落在刚出来的“保存”上，也不替人存', async () => {
    await 打开();
    找('[data-focus="lunch"] .meal-open')?.click();
    await 按('手动录入');
    await 填('食物名称', '饼');
    await page.getByRole('textbox', { name: '热量', exact: true }).fill('20');
    // After the first click the save button sits where the add button was, so the second click
    // hits it.
    await page.getByRole('button', { name: '添加', exact: true }).dblClick();
    await 等到(待确认的).toEqual(['饼']);
    // Gives an unwanted save time to happen before checking that none was sent.
    await new Promise((好) => setTimeout(好, 300));
    expect([待确认的(), 问过.some(是添加)]).toEqual([['饼'], false]);
  });

  test('存下了，重读却没成：照实说；后来读到了，那句话就收走', async () => {
    await 打开();
    await 说吃了(食物('米饭'));
    // Reads are refused once a record exists, so the save succeeds and the reload after it fails.
    路上 = ({ 体 }) => 体.operation === 'get' && 服务.记录.size > 0 && '拒绝';
    await 按('保存所选食物');
    await 等到(() => 找('.diet-candidates')?.textContent).toContain('但刷新失败');
    路上 = () => undefined;
    await 页面.后台刷新();
    expect([找('.meal-total')?.textContent, 找('.diet-candidates')?.hidden]).toEqual(['140 kcal', true]);
  });

  test('早先的记录没有热量、克数和编号：没存的一行不会被当成它收走', async () => {
    // Has neither calories nor grams; absent values must not count as a match for the waiting row.
    服务.记录.set('旧', { _id: '旧', foodName: '早先记的', date: 今天, meal: 'lunch' });
    await 打开();
    await 说吃了(食物('米饭'));
    await 页面.后台刷新();
    expect(待确认的()).toEqual(['米饭']);
  });

  test('没等到回答的一行：看见存下了就收走，有零头也认得；人又改了克数的不收，再存就改成新的', async () => {
    await 打开();
    const 存了没回答 = async () => {
      await 说吃了(食物('米饭'));
      // Rejects after the service has stored the record, so the row looks failed while it is in
      // fact saved.
      路上 = () => Promise.reject(new TypeError('断了'));
      await 按('保存所选食物');
      await 等到(() => 找('.diet-candidates')?.textContent).toContain('1 项失败');
      路上 = () => undefined;
    };
    await 存了没回答();
    // The stored value differs by 0.04 from the 140 in the row, and the row must still be
    // recognised as saved.
    Object.assign(存下的()[0] ?? {}, { calories: 140.04 });
    await 页面.后台刷新();
    expect(待确认的()).toEqual([]);
    服务.记录.clear();
    await 存了没回答();
    await 填('米饭克数', '150');
    await 页面.后台刷新();
    // The grams were changed after the failed save, so the stored record is no longer what the
    // person wants and the row stays.
    expect(待确认的()).toEqual(['米饭']);
    await 按('保存所选食物');
    // One record with 150 g: saving again replaces the stored 200 g instead of adding a second
    // entry.
    await 等到(存下的).toMatchObject([{ amount: 150 }]);
  });

  test('还在存就离开：再打开还是那几样；没存上的在别处听到，再存一次，一条不多', async () => {
    await 打开();
    await 说吃了(食物('甲'), 食物('乙', { id: '2' }));
    let 放行 = () => {};
    const 放行了 = new Promise<void>((完成) => (放行 = 完成));
    // Both adds wait for the release; after that 甲 is accepted and 乙 refused.
    路上 = (请求) => 是添加(请求) && 放行了.then(() => (请求.体.data as JSON对象).foodName === '乙' && '拒绝');
    await 按('保存所选食物');
    await userEvent.keyboard('{Escape}');
    await 等到(() => 找('.meal-panel')).toBeNull();
    找('[data-focus="lunch"] .meal-open')?.click();
    // Reopening shows the same rows, still saving, and the button stays disabled so they cannot be
    // sent twice.
    await 等到(待确认的).toEqual(['甲', '乙']);
    await expect.element(page.getByRole('button', { name: '正在保存…' })).toBeDisabled();
    await 按('关闭面板');
    await 等到(() => 找('.meal-panel')).toBeNull();
    放行();
    await expect.element(page.getByText('午餐有 1 样没存上')).toBeVisible();
    路上 = () => undefined;
    await 按('再存一次');
    // Three adds in all: 甲, the refused 乙, and 乙 again. 甲 is not sent a second time.
    await 等到(() => 问过.filter(是添加).length).toBe(3);
    expect(存下的().map(({ foodName }) => foodName)).toEqual(['甲', '乙']);
  });

  test('回答都慢，关上又打开：正在存的一样始终站在一处，从不两处，也从不没有', async () => {
    await 打开();
    await 说吃了(食物('甲'), 食物('乙', { id: '2' }));
    const 见过 = new Set<string>();
    // Joins waiting rows and stored records into one text. A food in both places would read twice
    // and a lost one not at all, so any text other than “甲,乙” shows a slip.
    const 看一眼 = () => 找('.meal-panel') && 见过.add([...待确认的(), ...名字们('.meal-record')].join());
    const 盯着 = new MutationObserver(看一眼);
    盯着.observe(页面.shadow, { childList: true, subtree: true });
    const 答添加 = 扣下(是添加);
    await 按('保存所选食物');
    await 等到(存下的).toHaveLength(2);
    await 按('关闭面板');
    await 等到(() => 找('.meal-panel')).toBeNull();
    // The service already holds both records while the adds are unanswered, so this read returns
    // foods that the closed panel still counts as being saved.
    await 页面.后台刷新();
    找('[data-focus="lunch"] .meal-open')?.click();
    await expect.element(page.getByRole('button', { name: '正在保存…' })).toBeDisabled();
    答添加();
    // Holds the reload after the save, the moment when rows could vanish before the records
    // appear.
    const 答读取 = 扣下(({ 体 }) => 体.operation === 'get');
    await 等到(() => 问过.at(-1)?.体.operation).toBe('get');
    答读取();
    await 等到(() => 名字们('.meal-record')).toEqual(['甲', '乙']);
    盯着.disconnect();
    expect([...见过]).toEqual(['甲,乙']);
  });

  test('离开后说没存上，其实已经在了：看见它就收回那句话，再打开也只有一条', async () => {
    await 打开();
    await 说吃了(食物('甲'));
    // The record is stored but its answer fails after the panel is closed, so a notice appears
    // about something that did arrive.
    await 没等到就离开('保存所选食物', () => Promise.reject(new TypeError('断了')));
    await expect.element(page.getByText('午餐有 1 样没存上')).toBeVisible();
    路上 = () => undefined;
    await 页面.后台刷新();
    // A refresh that finds the record takes the notice back without anyone pressing retry.
    await expect.element(page.getByText('午餐有 1 样没存上')).not.toBeInTheDocument();
    找('[data-focus="lunch"] .meal-open')?.click();
    await 等到(() => [待确认的(), 名字们('.meal-record')]).toEqual([[], ['甲']]);
  });

  test('听着用的人：识别时还在那一栏，认出后到第一样；哪一样没存上、数不对，那一行自己说', async () => {
    await 打开();
    找('[data-focus="lunch"] .meal-open')?.click();
    const 在哪 = () => 页面.shadow.activeElement?.ariaLabel;
    const 放行 = 扣下(({ 路径 }) => 路径 === 'call-function');
    // 9000 kcal per 100 g at 200 g makes 18000, which the row reports in its own description.
    服务.认出 = { success: true, foods: [食物('甲'), 食物('灯油', { id: '2', calories: 9000 })] };
    await 填('吃了什么', '随便');
    await userEvent.keyboard('{Enter}');
    await expect.element(page.getByLabelText('吃了什么')).toHaveAttribute('readonly');
    // Focus stays in the field while recognition runs, so the field is read-only and not disabled.
    expect(在哪()).toBe('吃了什么');
    放行();
    await 等到(在哪).toBe('选择 甲');
    const 那一行 = (名: string) => expect.element(page.getByRole('checkbox', { name: `选择 ${名}` }));
    await 那一行('灯油').toHaveAccessibleDescription('请检查份量与热量');
    路上 = (请求) => 是添加(请求) && '拒绝';
    await 按('保存所选食物');
    await 那一行('甲').toHaveAccessibleDescription('这项未保存，请重试。');
    // After a failed save the focus goes to the row that failed, not to a general message.
    await 等到(在哪).toBe('选择 甲');
    路上 = () => undefined;
    await 按('保存所选食物');
    await 等到(在哪).toBe('已记录 1 样');
  });

  test('存到一半换了人，哪一样也不记到别人名下', async () => {
    await 打开();
    await 说吃了(食物('甲'), 食物('乙', { id: '2' }));
    const 我的 = API管理器.获得token();
    // The user changes as soon as an add is on its way, before its answer arrives.
    路上 = (请求) => 是添加(请求) && 登录('u2');
    await 按('保存所选食物');
    // Both adds carry the token that was in force when saving began, including one sent after the
    // switch.
    await 等到(() => 问过.filter(是添加).map(({ 令牌 }) => 令牌?.includes(String(我的)))).toEqual([true, true]);
  });

  // Sets the limits: grams above 0 and up to 5000, calories up to 20000, and an empty calorie
  // field is refused. One step beyond a limit sends no update.
  test.each([
    ['0', '10', false],
    ['5001', '10', false],
    ['10', '20001', false],
    ['10', '', false],
    ['5000', '20000', true],
  ])('改成 %s 克、%s 千卡', async (克, 千卡, 收下) => {
    服务.记录.set('a', { _id: 'a', foodName: '面', date: 今天, meal: 'lunch', amount: 100, calories: 110 });
    await 打开();
    找('[data-focus="lunch"] .meal-open')?.click();
    await 按('编辑 面');
    await 填('编辑 面 克数', 克);
    await 填('编辑 面 热量', 千卡);
    await 按('保存 面 修改');
    await 等到(() => 问过.some(({ 体 }) => 体.operation === 'update')).toBe(收下);
  });

  test('改了、删了，回答却丢了：合计照样是服务手里的', async () => {
    for (const _id of ['甲', '乙', '丙']) {
      服务.记录.set(_id, { _id, foodName: _id, date: 今天, meal: 'lunch', amount: 100, calories: 100 });
    }
    await 打开();
    找('[data-focus="lunch"] .meal-open')?.click();
    // The service has carried out the update or removal, and just the answer is lost.
    路上 = ({ 体 }) => /update|remove/.test(String(体.operation)) && Promise.reject(new TypeError('断了'));
    await 按('删除 甲');
    await 按('编辑 乙');
    await 填('编辑 乙 热量', '30');
    await 按('保存 乙 修改');
    // 甲 is gone, 乙 is now 30 and 丙 still 100, so the total is 130 on the panel and on the tile.
    await 等到(() => 找('.meal-total')?.textContent).toBe('130 kcal');
    expect(找('[data-focus="lunch"] .meal-state')?.textContent).toBe('130 kcal');
    await 等到(() => 页面.shadow.activeElement?.className).toBe('meal-records');
  });

  test('删一样，没等它成就关了面板：没成时说清是哪一样，按一下就再删', async () => {
    服务.记录.set('这一样', { _id: '这一样', foodName: '面', date: 今天, meal: 'lunch', amount: 100, calories: 110 });
    await 打开();
    找('[data-focus="lunch"] .meal-open')?.click();
    await 没等到就离开('删除 面', ({ 体 }) => 体.operation === 'remove' && '拒绝');
    await expect.element(page.getByText('“面”可能没有删掉')).toBeVisible();
    路上 = () => undefined;
    // 上一个测试的提示也许还在。
    for (const 按钮 of page.getByRole('button', { name: '再删一次' }).elements()) (按钮 as HTMLElement).click();
    await 等到(() => 服务.记录.has('这一样')).toBe(false);
  });

  test('面板开着时网断了又好：该联网的跟着停、跟着开', async () => {
    await 打开();
    // Two reported failures put the page into its offline state here; one success further down
    // brings it back.
    记录网络请求失败();
    记录网络请求失败();
    找('.meal-open')?.click();
    await expect.element(page.getByRole('button', { name: '需联网' })).toBeDisabled();
    记录网络请求成功();
    await expect.element(page.getByRole('button', { name: '拍照', exact: true })).toBeEnabled();
    await expect.element(page.getByLabelText('吃了什么')).toBeEnabled();
  });

  test('说出来的话只填进去，等人自己发', async () => {
    vi.stubGlobal(
      'SpeechRecognition',
      class {
        /**
         * Result and end come from a timer, after the caller has had time to attach its handlers.
         */
        start(this: { onresult(事件: unknown): void; onend(): void }) {
          setTimeout(() => [this.onresult({ results: [[{ transcript: '一碗面' }]] }), this.onend()]);
        }
      },
    );
    await 打开();
    找('.meal-open')?.click();
    await 按('语音输入');
    await expect.element(page.getByRole('button', { name: '识别这句话' })).toBeEnabled();
    // The spoken text is in the field and no function call went out; sending is left to the
    // person.
    expect([找<HTMLInputElement>('.meal-text input')?.value, 问过.some(({ 体 }) => 体.name)]).toEqual([
      '一碗面',
      false,
    ]);
  });

  test('话筒听了就不停：再按一下就停，动手写的照样发得出去', async () => {
    vi.stubGlobal(
      'SpeechRecognition',
      class {
        start() {}
        abort() {}
      },
    );
    await 打开();
    找('.meal-open')?.click();
    await 按('语音输入');
    await 按('停止语音输入');
    await 按('语音输入');
    // Typing while listening has to end the listening; the status line is empty right after.
    await 填('吃了什么', '一碗面');
    expect(找('.meal-panel [role="status"]')?.textContent).toBe('');
    await 按('识别这句话');
    await 等到(() => 问过.some(({ 体 }) => 体.name === 'foodService')).toBe(true);
  });

  test('同名的并成一行，没有口径的不收；手填的不带营养', () => {
    const { estimatedGrams: _, ...没克数的 } = 食物(' 粥 ', { id: '2' });
    // The two names match once spaces are trimmed. The one without grams adds 100 to the 200,
    // giving 300, and the food not stated per 100 g is counted as invalid.
    const { 候选们, 无效数 } = 合并候选([食物('粥'), 没克数的, 食物('汤', { per100g: false })], 'ai_parse');
    expect([候选们, 无效数]).toMatchObject([[{ estimatedGrams: 300, 来源编号: '1,2' }], 1]);
    const 这一餐 = { 日期: 今天, 餐次: 'lunch' } as const;
    const [输入] = 合并候选([手填的食物('饼', 300, 150) as 食物项], 'manual').候选们.map((饼) =>
      写成饮食输入(饼, { 克数: 150, 热量: 300 }, 1, 这一餐),
    );
    // 300 kcal for 150 g gives 200 per 100 g. Nutrients stay undefined and not zero, since nobody
    // entered them.
    expect([输入?.每百克热量, 输入?.营养已知, 输入?.碳水]).toEqual([200, false, undefined]);
    expect([手填的食物(' ', 1, 1), 手填的食物('饼', null, 1), 手填的食物('饼', 1, Number.NaN)]).toEqual([
      expect.stringContaining('名称'),
      expect.stringMatching(/^(?!.*名称).*热量/),
      expect.stringContaining('份量'),
    ]);
  });

  test('认出来的数不可能：不替人勾上，勾上也不存；没有名字、没有热量的不收，也说少了几样', async () => {
    await 打开();
    await 说吃了(
      食物('灯油', { calories: 9000 }),
      食物('影子', { estimatedGrams: '一大碗' as never }),
      食物('米饭', { estimatedGrams: 20_000 }),
      食物(' '),
      { ...食物('豆浆'), calories: null } as never,
      食物('粥'),
    );
    // The two that are dropped are the blank name and the one with null calories.
    expect(找('.diet-candidates > [role="alert"]')?.textContent).toMatch(/^2 项/);
    const 勾着 = () => [...页面.shadow.querySelectorAll<HTMLInputElement>('.diet-food-row [type="checkbox"]')];
    // The rows are 灯油, 影子, 米饭 and 粥; only the last has believable numbers and comes ticked.
    expect(勾着().map(({ checked }) => checked)).toEqual([false, false, false, true]);
    expect(
      [...页面.shadow.querySelectorAll('.diet-food-row .diet-message')].map(({ textContent }) => textContent),
    ).toEqual(['请检查份量与热量', '请输入大于 0 的份量和不小于 0 的热量。', '请检查份量与热量', '']);
    // Ticking the doubtful rows by hand must not get them past the check when saving.
    for (const 框 of 勾着()) if (!框.checked) 框.click();
    await 填('影子克数', '两百');
    await 按('保存所选食物');
    await 等到(待确认的).toEqual(['灯油', '影子', '米饭']);
    // Full-width digits with a unit behind them are read as 200, while the worded number above was
    // not accepted.
    await 填('影子克数', '２００克');
    await 填('米饭克数', '200');
    await 填('灯油实际热量', '90');
    await 按('保存所选食物');
    await 等到(待确认的).toEqual([]);
    expect(存下的()).toMatchObject([
      { foodName: '粥' },
      { foodName: '灯油', calories: 90 },
      { foodName: '影子', amount: 200 },
      { foodName: '米饭', amount: 200 },
    ]);
  });

  // `detail` is preferred over `error`. A food list that is not an array and a reply that is no
  // object each end in a general message.
  test.each([
    [{ success: false, detail: '太长了', error: 'x' }, '太长了'],
    [{ success: false, error: '今天用完了' }, '今天用完了'],
    [{ success: true, foods: '一碗面' }, '没能查到这份食物'],
    ['读不懂', '暂时没能识别食物'],
  ])('不好的回答 %j', async (认出, 说法) => {
    服务.认出 = 认出;
    await expect(解析饮食描述('面')).rejects.toThrow(说法);
  });
});

describe('照片', () => {
  const 勾着的 = ({ shadow }: 食物相机) =>
    [...shadow.querySelectorAll<HTMLInputElement>('.diet-food-row [type="checkbox"]')].map(({ checked }) => checked);

  test('两张一批；一张失败不连累别的；存下却没认出的只重认，不再传', async () => {
    const [照片, 经过] = [await 读取示例照片(undefined), [] as string[]];
    const 三张 = ['一', '二', '三'].map((名) => new File([照片], 名));
    const 识别 = new 餐照识别(
      () => true,
      async ({ name }) => {
        经过.push(`传${name}`);
        // Waiting one frame lets the second upload start before the first ends, so the order shows
        // the batch size.
        await new Promise(requestAnimationFrame);
        经过.push(`完${name}`);
        if (name === '二') throw new Error('传不上');
        const 文件 = { id: name, url: name, mimeType: '', size: 1 };
        return name === '一'
          ? { 文件, 食物组: [], 识别错误: '看不清' }
          : { 文件, 食物组: [食物('面')], 识别错误: null };
      },
    );
    // 一 was uploaded but not recognised and 三 gave one food; both count as results. 二 failed to
    // upload and supplies the message.
    expect(await 识别.识别(三张)).toMatchObject({
      食物数: 1,
      结果组: [{}, {}],
      失败说明: expect.stringMatching('传不上'),
    });
    服务.认出 = { success: true, foods: [食物('汤')] };
    expect(await 识别.识别(三张)).toMatchObject({ 食物数: 2, 失败说明: '传不上' });
    // First round: 一 and 二 together, then 三. The second round uploads 二 alone; 一 is recognised
    // again from its stored file, which brings the count to 2.
    expect(经过.join('')).toBe('传一传二完一完二传三完三传二完二');
  });

  test('别处刚加的照片不被盖掉，同一张不加两次', async () => {
    const 这一餐 = { 日期: 今天, 餐次: 'lunch', 还是这个人: () => true } as const;
    // Three changes start at once on the same meal. They must build on each other, so 乙 survives,
    // the second 甲 is dropped and one document is created.
    await Promise.all(['甲', '乙', '甲'].map((地址) => 改餐照(这一餐, (照片们) => [...照片们, 地址])));
    expect([服务.餐照[0]?.photos, 问过.filter(是添加).length]).toEqual([['甲', '乙'], 1]);
  });

  test('小窝的预约：到那一天，开相机；重拍不翻倍；全存好了才回小窝', async () => {
    const 照片 = await 读取示例照片(undefined);
    await 打开();
    页面.当页面停用();
    // Made while the page is inactive, so nothing opens until it is active again and yesterday has
    // been drawn.
    提交拍照预约({ 日期: 昨天, 餐次: 'dinner', 拍完回宠物页: true });
    页面.当页面激活();
    await 页面.后台刷新();
    await 等到(() => 找('vorbel-food-camera')).not.toBeNull();
    const 相机 = 找('vorbel-food-camera') as 食物相机;
    await 相机.收到照片([照片]);
    await 按('重拍');
    await 相机.收到照片([new File([照片], '第二张')]);
    // The retake replaces the rows of the first shot, although both photos are kept with the meal.
    expect(相机.shadow.querySelectorAll('.diet-food-row')).toHaveLength(1);
    await 等到(() => 服务.餐照[0]?.photos).toHaveLength(2);

    路上 = (请求) => 是添加(请求) && '拒绝';
    await 按('确认记录晚餐');
    await expect.element(page.getByText('这项未保存，请重试。')).toBeVisible();
    // A refused save leaves the camera on its result view instead of going back.
    expect(相机.视图.根.dataset.state).toBe('result');
    路上 = () => undefined;
    await 按('确认记录晚餐');
    // The main tab changes once, after the save that went through.
    await 等到(() => 切换主栏.mock.calls).toEqual([['memory']]);
    expect([存下的(), 找('dialog')]).toMatchObject([[{ date: 昨天, meal: 'dinner', amount: 200 }], null]);
  });

  test('两盘拍两张：看过的还勾着；存到一半再拍一盘，也不盖掉存下的', async () => {
    const 照片 = await 读取示例照片(undefined);
    const 拍一盘 = async () => {
      await 按('拍照');
      await 等到(() => 找('vorbel-food-camera')).not.toBeNull();
      const 相机 = 找('vorbel-food-camera') as 食物相机;
      await 相机.收到照片([new File([照片], '一盘')]);
      return 相机;
    };
    const 几盘 = () => 存下的().filter(({ foodName }) => foodName === '照片里的').length;
    await 打开();
    await 说吃了(食物('甲'));
    (await 拍一盘()).关闭();
    await 等到(() => 找('vorbel-food-camera')).toBeNull();
    const 相机 = await 拍一盘();
    // 甲 from the text and one row per plate. The first plate was already seen before the camera
    // was closed, so it stays ticked.
    expect(勾着的(相机)).toEqual([true, true, true]);
    // The note counts the new photo alone, while the focus starts at the first row of the whole
    // list.
    expect([相机.shadow.activeElement?.ariaLabel, 相机.视图.识别说明.textContent]).toEqual([
      '选择 甲',
      '识别到 1 项，请确认后保存。',
    ]);
    // Refuses 甲 and lets both plates through, so the save stops halfway with two plates stored.
    路上 = ({ 体 }) => (体.data as JSON对象 | undefined)?.foodName === '甲' && '拒绝';
    await 按('确认记录午餐');
    await expect.element(page.getByText('这项未保存，请重试。')).toBeVisible();
    相机.关闭();
    await 等到(() => 找('vorbel-food-camera')).toBeNull();
    await 拍一盘();
    await 按('确认记录午餐');
    // The third plate has the same name as the stored ones and must become a record of its own.
    await 等到(几盘).toBe(3);
  });

  test.each(['拍好第二张以后', '第二张取景时'])(
    '认得慢，关掉又拍同一盘：先前那张在%s才到，站到自己的照片下面，不记两遍',
    async (何时) => {
      const 照片 = await 读取示例照片(undefined);
      const 开 = async (怎么开: () => unknown) => {
        await 怎么开();
        await 等到(() => 找('vorbel-food-camera')).not.toBeNull();
        return 找('vorbel-food-camera') as 食物相机;
      };
      await 打开();
      // Keeps the first photo's recognition open while the camera is closed and opened again.
      const 放行 = 扣下(({ 路径 }) => 路径 === 'diet/analyze');
      const 慢的 = await 开(() => 找('[data-focus="lunch"] .meal-camera')?.click());
      void 慢的.收到照片([new File([照片], '一')]);
      await 等到(() => 问过.some(({ 路径 }) => 路径 === 'diet/analyze')).toBe(true);
      慢的.关闭();
      await 等到(() => 找('vorbel-food-camera')).toBeNull();
      // Lets the second photo be recognised at once; the first remains held until 放行 is called.
      路上 = () => undefined;
      const 相机 = await 开(() => 按('拍照'));
      if (何时 === '第二张取景时') {
        放行();
        await 等到(待确认的).toEqual(['照片里的']);
      }
      await 相机.收到照片([new File([照片], '二')]);
      放行();
      // The second photo is ticked. The late one is shown under its own picture but unticked, so
      // the same plate is stored once.
      await 等到(() => 勾着的(相机)).toEqual([true, false]);
      expect(相机.shadow.querySelector('.diet-earlier img')).not.toBeNull();
      await 按('确认记录午餐');
      await 等到(存下的).toHaveLength(1);
    },
  );

  test('存到一半断了网，不重试而是重拍，还是一条；存完再拍一份，才是两条', async () => {
    const 照片 = await 读取示例照片(undefined);
    const 拍了就存 = async () => {
      await 等到(() => 找('vorbel-food-camera')).not.toBeNull();
      await 找<食物相机>('vorbel-food-camera')?.收到照片([new File([照片], '午餐')]);
      // 照片进了这一餐会重读一遍：晚到断网以后，就看见已经存下，相机自己收起。
      await 等到(() => 找('.meal-thumb:enabled')).not.toBeNull();
      await 按('确认记录午餐');
    };
    await 打开();
    找('[data-focus="lunch"] .meal-camera')?.click();
    // The connection breaks as soon as a record exists, so the save reaches the service and its
    // answer does not come back.
    路上 = () => 服务.记录.size > 0 && Promise.reject(new TypeError('断了'));
    await 拍了就存();
    await expect.element(page.getByText('这项未保存，请重试。')).toBeVisible();
    路上 = () => undefined;
    await 按('重拍');
    await 拍了就存();
    await 等到(() => 找('vorbel-food-camera')).toBeNull();
    // The retake after the lost answer is taken as the same food and adds nothing.
    expect(存下的()).toHaveLength(1);
    await 按('拍照');
    await 拍了就存();
    // The first round was completed, so another shot is a new helping with a record of its own.
    await 等到(存下的).toHaveLength(2);
    await 等到(() => 页面.shadow.activeElement?.ariaLabel).toBe('已记录 2 样');
  });
});

test('喂食的提示：今天的、够 30 千卡的、不是小窝要的，每餐一次，一天三次', () => {
  // The reservation already asks for a return after lunch, so the first lunch below gets no
  // prompt.
  提交拍照预约({ 日期: 今天, 餐次: 'lunch', 拍完回宠物页: true });
  // Traced in order: reserved lunch no, yesterday no, 25 kcal no, 30 yes, the same snack again no,
  // then lunch and dinner yes. That makes three, so breakfast gets none.
  const 依次存的 = [
    [今天, 'lunch', 500, false],
    [昨天, 'lunch', 500, false],
    [今天, 'snack', 25, false],
    [今天, 'snack', 30, true],
    [今天, 'snack', 500, false],
    [今天, 'lunch', 500, true],
    [今天, 'dinner', 500, true],
    [今天, 'breakfast', 500, false],
  ] as const;
  for (const [日期, 餐次, 最大单条热量, 提示] of 依次存的) {
    expect(领取喂食提示('u1', { 日期, 餐次, 最大单条热量 }), `${日期} ${餐次} ${最大单条热量}`).toBe(提示);
  }
});

test('练习只写练习数据，教学的人每一步都听得到', async () => {
  const 听到的: unknown[] = [];
  // Any hook that is read becomes a function noting its own name. `push` returns a length above 0,
  // so the result is true just for 操作前退场, and that lets the page go on.
  const 教学 = new Proxy({} as 饮食教学钩子, { get: (_, 名) => () => 听到的.push(名) && 名 === '操作前退场' });
  const 练习: 练习饮食数据 = { 记录: [], 没吃标记: new Set(), 文字食物: () => [食物('燕麦粥')], 照片食物: () => [] };
  await 打开(练习, () => 教学);
  // The service has no profile, so the practice target of 1969 kcal applies and gives 246 g of
  // carbohydrates.
  expect(找('.diet-macros [role="img"]')?.ariaLabel).toBe('碳水 0 / 246g');
  找('.meal-open')?.click();
  await 按('识别这句话');
  await 按('保存所选食物');
  await 等到(() => 听到的).toEqual(
    expect.arrayContaining(['注册首页', '餐次就绪', '文字输入就绪', '核对', '保存成功']),
  );
  // Picks out function calls and any request to a diet or meal collection; practice must cause
  // neither.
  const 碰了饮食 = 问过.filter(({ 体 }) => 体.name || /diet|meal/.test(String(体.collection)));
  expect([练习.记录.length, 碰了饮食]).toEqual([1, []]);
});

/*
 * Tests the shelf in a browser against a small simulated service. `fetch` is replaced by a
 * function that reads and writes 架上 and 档案, logs request names in 问过, and lets a test delay,
 * refuse or break an answer through 路上. Tests mount the page with a minimal navigation object, act
 * through visible labels, then compare the screen with what the service holds. Setup and teardown
 * reset this shared state, so one test's data does not reach the next.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { 装备 } from '../../../toolkit/contracts/api/products';
import { AI同意版本 } from '../../../toolkit/contracts/identity';
import { 记住当前语言 } from '../../../toolkit/contracts/language';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 记录网络请求成功 } from '../../../toolkit/request/network-state';
import { 保持新鲜 } from '../../shell/frame/freshness';
import { 结束全部交互层 } from '../../shell/layers/interaction-layer';
import { 交互层列表 } from '../../shell/layers/layer-records';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 打开练习会话 } from '../../shell/practice/session';
import { 更新账号偏好 } from '../../shell/session/preferences';
import { 重置会话数据 } from '../../shell/session/signals';
import { 读取示例照片 } from '../camera/capture';
import type { 食物相机 } from '../camera/food-camera';
import { 创建装备卡片 } from './cards';
import { 保存使用状态, 显示手动新增, 显示编辑面板, 标记装备用完 } from './deeds';
import { 装备拍照练习 } from './photo-practice';
import { 读取成分表照片 } from './recognition';
import { 拆开成分, 用了几天 } from './rules';
import { 装备库页 } from './shelf-page';

/**
 * Polls every 10 ms until the matcher passes, so tests need no fixed delays.
 */
const 等到 = (看: () => unknown) => expect.poll(看, { interval: 10 });
/**
 * Takes the last match in document order, which matters when several cards or layers carry the
 * same label.
 */
const 按 = (name: string) => page.getByRole('button', { name, exact: true }).last().click();
const 说了 = (文字: string | RegExp) => 等到(() => page.getByText(文字).query()).not.toBeNull();

/**
 * 其余 is spread last, so a test can override any default.
 */
const 产品 = (id: string, 其余: Partial<装备> = {}): 装备 => ({
  ...{ id, type: 'skincare', name: id, brand: '', role: '', instructions: '', ingredients: ['水'] },
  ...{ usedToday: false, status: 'active', version: 1, ...其余 },
});
const 照片地址 = (id: string) => `/api/project/vorbel/file/${id}.jpg`;

let 架上: 装备[];
let 档案: object | undefined;
/** 每个请求的名字：路径，或者“操作 集合”。 */
let 问过: string[];
let 删掉的文件: string[];
/** 服务办完以后、回答到达之前：可以等，也可以抛出。 */
let 路上: (名: string) => unknown;
let 页面: 装备库页;
let 外壳: AbortController;

function 回答(名: string, 体: { id?: string; data?: { assets: 装备[] } }): unknown {
  if (名 === 'get user_assets') return { data: 架上.length > 0 ? [{ _id: 'u1', assets: 架上 }] : [] };
  if (名 === 'get user_profiles') return { data: 档案 ? [档案] : [] };
  // Stored before 路上 is consulted, so a write whose answer is then refused or lost has still
  // happened.
  if (名.endsWith(' user_assets')) 架上 = 体.data?.assets ?? [];
  // 让它删就删，不看架上还用不用。
  if (名 === 'file/delete') 删掉的文件.push(体.id ?? '');
  if (名 === 'asset/analyze-ingredients') return { ingredients: [] };
  // The current request is already in 问过, so the first 'asset/analyze' gets photo1 and the second
  // photo2.
  const id = `photo${问过.filter((问) => 问 === 名).length}`;
  return 名 === 'asset/analyze' ? { type: 'skincare', name: '新的', image: { id, url: 照片地址(id) } } : { data: [] };
}

/**
 * Hands out a promise together with its resolver, so a test can hold an answer back; the value
 * passed to 放行 also decides how it turns out.
 */
function 扣住() {
  let 放行: (值: unknown) => void = () => undefined;
  const 回答 = new Promise((完成) => {
    放行 = 完成;
  });
  return { 回答, 放行 };
}

/**
 * Shaped like a signed token, but only the middle part carries data: the user id as Base64 JSON.
 */
const 登录 = (userId: string) => API管理器.设置token(`头.${btoa(JSON.stringify({ userId }))}.签名`);

beforeEach(() => {
  记住当前语言('zh-CN');
  外壳 = new AbortController();
  [架上, 档案, 问过, 删掉的文件, 路上] = [[], undefined, [], [], () => undefined];
  登录('u1');
  记录网络请求成功();
  const 原来的 = window.fetch.bind(window);
  vi.stubGlobal('fetch', async (地址: RequestInfo | URL, 选项?: RequestInit) => {
    const 路径 = String(地址).split('/api/project/vorbel/')[1]?.replace(/\?.*/, '');
    // Requests outside the project's API, such as images and modules, go to the real `fetch`.
    if (路径 === undefined) return 原来的(地址, 选项);
    const 体 = typeof 选项?.body === 'string' ? JSON.parse(选项.body) : {};
    const 名 = 路径 === 'database' ? `${体.operation} ${体.collection}` : 路径;
    问过.push(名);
    // The reply text is fixed before the wait below, so it reflects the data at the time the
    // service handled the request.
    const 正文 = JSON.stringify({ status: 'success', data: 回答(名, 体) });
    const 没成的: Record<string, string> = {
      拒绝: '{"status":"fail","data":"不行"}',
      答坏了: '{"status":"unexpected","data":"坏了"}',
    };
    // '拒绝' and '答坏了' swap in a failing body. Other values, undefined and false included, let the
    // normal one through, and a rejection looks like a broken connection.
    return new Response(没成的[String(await 路上(名))] ?? 正文);
  });
  // Consent is given in advance, so recognition is not held up by the consent prompt.
  更新账号偏好('u1', { aiConsent: { version: AI同意版本, agreedAt: new Date().toISOString() } });
});

afterEach(() => {
  // Ends the refreshing that 打开 set up for this test's page.
  外壳.abort();
  vi.useRealTimers();
  结束全部交互层();
  document.body.replaceChildren();
  重置会话数据();
  vi.unstubAllGlobals();
  localStorage.clear();
});

async function 打开(...装备们: 装备[]): Promise<void> {
  架上 = 装备们;
  // A tiny navigation node: entering activates it with its state, and finishing calls the end
  // handler directly.
  const 状态节点 = (_名: string, 状态: unknown, { 激活, 结束 }: { 激活(状态: unknown): void; 结束(): void }) => ({
    有效: () => true,
    进入: () => 激活(状态),
    完成: () => 结束(),
  });
  const 导航 = { 有效: () => true, 恢复内容: () => () => undefined, 状态节点 };
  页面 = new 装备库页(导航 as unknown as 页面上下文, 'u1');
  document.body.append(页面);
  保持新鲜(() => 页面.后台刷新(), 外壳.signal);
  await 页面.等待初始化();
}
const 卡们 = () => [...页面.宿主.querySelectorAll('.gear-card')];
/**
 * Sums up the stored items, not the screen, as in “甲 active ✓”.
 */
const 概况 = () => 架上.map(({ id, status, usedToday }) => `${id} ${status}${usedToday ? ' ✓' : ''}`);

// Full-width commas inside a name come out as plain ones, while those between names split.
test.each([
  ['水, 1,2-Hexanediol;甘油、 \n泛醇；', ['水', '1,2-Hexanediol', '甘油', '泛醇']],
  [
    'Laureth-7,1,2-Hexanediol,CI 77491,2-Bromo-2-Nitropropane-1,3-Diol',
    ['Laureth-7', '1,2-Hexanediol', 'CI 77491', '2-Bromo-2-Nitropropane-1,3-Diol'],
  ],
  ['水，1，2-己二醇，N,N-二甲基甘氨酸', ['水', '1,2-己二醇', 'N,N-二甲基甘氨酸']],
])('拆开 %s', (文字, 成分) => expect(拆开成分(文字)).toEqual(成分));

test('用了几天按业务日算，至少一天', () => {
  // Counted from noon on 1 March. At 02:00 on the 4th the business day is still the 3rd, giving 2;
  // at 04:00 it is the 4th, giving 3.
  const 天数 = (日: number, 时: number) =>
    用了几天({ createdAt: new Date(2026, 2, 1, 12).getTime(), usedUpAt: new Date(2026, 2, 日, 时).getTime() });
  expect([天数(1, 13), 天数(4, 2), 天数(4, 4), 用了几天({ usedUpAt: 1 })]).toEqual([1, 2, 3, 1]);
});

test('打勾只改那一件、只重画那一张；别处添的和过了三点的都不被盖回去', async () => {
  await 打开(产品('甲'), 产品('乙'), 产品('丙', { usedToday: true }));
  // Changes the stored list behind the page's back: 丙 loses its mark and 丁 is new. Saving the
  // page's own copy would undo both.
  架上 = [产品('甲'), 产品('乙'), 产品('丙'), 产品('丁', { type: 'supplement' })];
  const [甲, 乙] = 卡们();
  await 按('标记今天已使用 甲');
  await 等到(() => 卡们()[0]).not.toBe(甲);
  // Compares element identity: 乙 was not redrawn.
  expect(卡们()[1]).toBe(乙);
  expect(概况()).toEqual(['甲 active ✓', '乙 active', '丙 active', '丁 active']);
});

test('怀孕时，A醇先停用：不教怎么用、怎么搭配，说用了也先问；答案改回去，就和平常一样', async () => {
  const 说 = (pregnancy: boolean, gender = 'female') => {
    档案 = { _id: 'u1', gender, onboardingStages: { safetyScreen: { pregnancy, confirmedAt: 1 } } };
  };
  const A醇 = 产品('A醇', { ingredients: ['视黄醇'], instructions: '每周两晚' });
  const 写着 = () => 页面.宿主.querySelector('main')?.textContent ?? '';
  说(true);
  await 打开(A醇, 产品('维C', { ingredients: ['维生素C'] }), 产品('防晒'));
  expect(卡们().map((卡) => 卡.querySelector('.gear-warning')?.textContent)).toEqual(['先停用', undefined, undefined]);
  页面.打开装备详情(A醇);
  expect(写着()).toMatch(/先停用里面有维A类成分/);
  expect(写着()).not.toMatch(/每周两晚|搭配/);
  await 按('标记今天已使用 A醇');
  await 按('取消');
  // Cancelling the question must not send a write.
  expect(问过).not.toContain('update user_assets');
  await 按('标记今天已使用 A醇');
  await 按('已经用了');
  await 等到(() => 概况()[0]).toBe('A醇 active ✓');
  // Two ways to lift the stop: the answer becomes no, or the gender is male although the pregnancy
  // field is still true. Setting it back each time shows that the stop returns.
  for (const 改 of [() => 说(false), () => 说(true, 'male')]) {
    改();
    await 页面.后台刷新();
    await 等到(写着).toMatch(/搭配.*每周两晚/);
    expect(写着()).not.toContain('先停用');
    说(true);
    await 页面.后台刷新();
    await 等到(写着).toContain('先停用');
  }
  // 架子照样看得到、改得动；以前知道的也还算数。
  路上 = (名) => 名 === 'get user_profiles' && '拒绝';
  await 页面.后台刷新();
  expect(写着()).toContain('先停用');
  await 打开(产品('只有架子读到了'));
  await 等到(卡们).toHaveLength(1);
});

test('开着过了三点，昨天的勾自己消失；照片打不开就说打不开', async () => {
  // Starts 40 seconds before three, so advancing one minute lands at 03:00:20. `setTimeout` stays
  // real.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], now: new Date(2026, 2, 1, 2, 59, 20) });
  await 打开(产品('甲', { usedToday: true, imageUrl: 照片地址('bad') }));
  await vi.waitUntil(() => page.getByText('图片加载失败').query(), { interval: 10, timeout: 30_000 });
  架上 = [产品('甲')];
  vi.advanceTimersByTime(60_000);
  vi.useRealTimers();
  await 等到(() => 卡们()[0]?.querySelector('.gear-check')?.ariaPressed).toBe('false');
});

test('别处已经删掉的存不上；中途换了人，什么也不写', async () => {
  await 打开(产品('甲'), 产品('乙'));
  架上 = [产品('甲', { status: 'deleted' }), 产品('乙')];
  await 按('标记今天已使用 甲');
  await 说了('没有找到装备');
  await 等到(() => 卡们().length).toBe(1);
  // The account switches while the list is being read, between the service handling the request
  // and its answer arriving, so the write that would follow must not be sent.
  路上 = (名) => 名 === 'get user_assets' && 登录('u2');
  await 保存使用状态(页面, 产品('乙'), true);
  expect(问过).not.toContain('update user_assets');
});

// A 'fail' reply shows the service's own words; an unknown status gets the general sentence.
test.each([
  ['拒绝', '不行'],
  ['答坏了', '发生了问题，请稍后重试。'],
])('连着网，“今天用”被%s：说的不是没有网', async (怎么答, 说的) => {
  await 打开(产品('甲'));
  路上 = (名) => 名.endsWith(' user_assets') && 怎么答;
  await 按('标记今天已使用 甲');
  await 说了(说的);
});

test('正改着的一件在别处删掉了：回到架子，也说一声', async () => {
  await 打开(产品('甲'), 产品('乙'));
  页面.打开装备详情(产品('甲'));
  await 显示编辑面板(页面, 产品('甲'));
  架上 = [产品('甲', { status: 'deleted' }), 产品('乙')];
  await page.getByLabelText('名称').fill('晚霜');
  await 按('保存');
  await 说了('“甲”已经不在架上了');
  expect(卡们()).toHaveLength(1);
});

test('补拍成分表：照片选完，教人怎么拍的那句就收起来', async () => {
  const 读着 = 读取成分表照片();
  await 说了(/对准背面/);
  // The event a browser sends when the file picker is closed without a choice.
  document.querySelector('input[type=file]')?.dispatchEvent(new Event('cancel'));
  expect(await 读着).toEqual({ 状态: '取消' });
  await 等到(() => page.getByText(/对准背面/).query()).toBeNull();
});

test('编辑只存改过的几样：开着表单时，别处刚读到的成分还在', async () => {
  await 打开(产品('甲', { ingredients: [] }));
  页面.打开装备详情(产品('甲'));
  await 按('编辑护肤品 甲');
  await page.getByLabelText('名称').click();
  // The form was opened with no ingredients. Writing back all its fields would erase these, so the
  // expected result has the new name, both ingredients and version 3.
  架上 = [产品('甲', { ingredients: ['水', '甘油'], version: 2 })];
  await page.getByLabelText('名称').fill('乙');
  await 按('保存');
  await 等到(() => 架上).toMatchObject([{ name: '乙', ingredients: ['水', '甘油'], version: 3 }]);
  // The edit button was redrawn under the new name, and focus has to land on the new one.
  await 等到(() => 页面.宿主.activeElement?.ariaLabel).toBe('编辑护肤品 乙');
});

test('用完了一件：离开详情不等计划；计划没跟上就照实说，屏幕上是存下的样子', async () => {
  await 打开(产品('甲'), 产品('乙'));
  页面.打开装备详情(产品('甲'));
  const 离开详情 = vi.spyOn(页面, '离开详情');
  路上 = (名) => {
    if (名 !== 'get user_protocols') return;
    // Runs at the moment the plan is requested, which proves the detail was left first. `soft`
    // records a failure without throwing into the request.
    expect.soft(离开详情).toHaveBeenCalledWith('甲');
    return '拒绝';
  };
  await 标记装备用完(页面, 产品('甲'));
  await 说了(/计划没能跟着更新/);
  await 说了('已用完（1）');
  // 乙 is the one card left. The card of 甲 is gone, so focus falls back to the back button.
  expect([卡们().length, 页面.宿主.activeElement?.ariaLabel]).toEqual([1, '返回']);
});

test('没确认的记录：中断的清掉，取消的也没了，确认的上架', async () => {
  const 识别中 = (id: string, 秒: number) => 产品(id, { status: 'recognizing', updatedAt: Date.now() - 秒 * 1000 });
  // 旧 is past the two-minute limit at 180 seconds and gets cleared; 新 at 30 seconds stays.
  await 打开(识别中('旧', 180), 识别中('新', 30), 产品('待', { status: 'pending' }), 产品('败', { status: 'failed' }));
  await 说了('1 件装备的识别中断了，请重新拍照添加');
  // The last such button belongs to 败, so 新 and 待 remain.
  await 按('取消');
  await 等到(概况).toEqual(['新 recognizing', '待 pending']);
  await 按('确认信息');
  await page.getByLabelText('名称').fill(' ');
  await 按('保存');
  await 说了('请填写产品名称');
  await page.getByLabelText('名称').fill('面霜');
  await 按('保存');
  await 说了('已入库： 面霜');
  expect(概况()).toEqual(['新 recognizing', '待 active']);
});

test('还在存就关上表单：架子说着它；没存上的在别处听到，再存一次，只有一件', async () => {
  await 打开(产品('甲'));
  await 显示手动新增(页面, 'skincare');
  await page.getByLabelText('名称').fill('面霜');
  const { 回答, 放行 } = 扣住();
  路上 = (名) => 名 === 'update user_assets' && 回答;
  // The typed draft is kept in session storage until the save starts.
  expect(JSON.stringify(sessionStorage)).toContain('面霜');
  await 按('保存');
  expect(JSON.stringify(sessionStorage)).not.toContain('面霜');
  await 按('关闭');
  await 说了('正在保存“面霜”…');
  放行('拒绝');
  await 说了('“面霜”没存上');
  路上 = () => undefined;
  await 按('再存一次');
  await 说了('已入库： 面霜');
  // The refused answer came after the write, so 面霜 was already stored. Saving again must reuse its
  // id, leaving 甲 and one 面霜.
  expect(概况()).toHaveLength(2);
});

test('手动添加补剂，不问用在护肤的哪一步；卡片也不说还缺它', async () => {
  const 鱼油 = 产品('鱼油', { type: 'supplement', role: '', ingredients: ['EPA'] });
  const 卡 = 创建装备卡片(
    鱼油,
    [],
    async () => undefined,
    () => undefined,
  );
  expect(卡.querySelector('.gear-card-role')?.textContent).toBe('补剂');
  await 打开();
  await 显示手动新增(页面, 'supplement');
  await 说了('手动添加补剂');
  await expect.element(page.getByLabelText('用在哪一步')).not.toBeInTheDocument();
});

/**
 * Opens an empty shelf with the camera ready. 拍 feeds it a sample photo without the shutter; tests
 * call it twice, for the front and then the back of the product.
 */
async function 开相机(): Promise<{ 相机: 食物相机; 拍: () => Promise<void> }> {
  await 打开();
  await 页面.打开相机();
  const 相机 = 页面.宿主.querySelector('vorbel-food-camera') as 食物相机;
  await 相机.等待初始化();
  return { 相机, 拍: async () => 相机.收到照片([await 读取示例照片('装备')]) };
}

test('正面失败以后，再识别真的再问；背面读不出来，正面照样留着，成分请人自己填', async () => {
  const { 相机, 拍 } = await 开相机();
  路上 = (名) => 名 === 'asset/analyze' && '拒绝';
  await 拍();
  await 拍();
  await 说了('不行');
  路上 = (名) => 名 === 'asset/analyze-ingredients' && '拒绝';
  相机.视图.再识别.click();
  await 等到(() => 相机.shadowRoot?.activeElement?.getAttribute('name')).toBe('ingredients');
  相机.关闭();
  // The refused first attempt used up photo1, so the retry's picture is photo2. Nothing was
  // shelved, so closing the camera deletes it.
  await 等到(() => 删掉的文件).toEqual(['photo2']);
});

test('还在入库就关掉相机：照样上架，照片留着；说完那一句，不一直盖着架子', async () => {
  const { 相机, 拍 } = await 开相机();
  await 拍();
  await 拍();
  await 按('这件你是：刚开始用');
  const { 回答, 放行 } = 扣住();
  // Holds the list read that comes before the write, so the camera closes while the save is still
  // under way.
  路上 = (名) => 名 === 'get user_assets' && 回答;
  await 按('确认入库');
  相机.关闭();
  await 等到(() => 相机.isConnected).toBe(false);
  // '好' is not one of the failing replies, so the normal answer goes through.
  放行('好');
  await 说了('装备已收好');
  expect([架上.map(({ imageUrl }) => imageUrl), 删掉的文件]).toEqual([[照片地址('photo1')], []]);
  await expect.poll(() => page.getByText('装备已收好').elements()).toEqual([]);
});

test.each(['再存一次', '关掉'])('入库的回答丢了，然后%s：架上只有一件，照片还在', async (然后) => {
  const { 相机, 拍 } = await 开相机();
  await 拍();
  await 拍();
  await 按('确认入库');
  await 说了(/^先选一下/);
  await 按('这件你是：刚开始用');
  // 写下以后网就断了，也看不到存没存上。
  let 写过 = false;
  路上 = (名) => {
    // Turns true at the first write and stays so. That write is stored, but its answer and the
    // later reads fail, leaving the page unable to tell whether it was saved.
    写过 ||= /^(add|update) user_assets/.test(名);
    return 写过 && Promise.reject(new TypeError('断了'));
  };
  await 按('确认入库');
  await 说了('需要联网才能保存，请联网后再试');
  路上 = () => undefined;
  if (然后 === '关掉') 相机.关闭();
  else await 按('确认入库');
  await 等到(() => 相机.isConnected).toBe(false);
  await 页面.后台刷新();
  await 页面.后台刷新();
  // The array must match in length too, so a duplicate from the second attempt would fail here.
  expect(架上).toMatchObject([{ name: '新的', usage: 'new', status: 'active', imageUrl: 照片地址('photo1') }]);
  expect(删掉的文件).not.toContain('photo1');
});

/**
 * Pairs the title to wait for with the action that leads to the next step. The shutter sits inside
 * the shadow root of the topmost layer.
 */
const 练习的每一步 = [
  [
    '产品正面，拍清楚。',
    () => page.elementLocator(交互层列表.at(-1)?.层.shadowRoot?.querySelector('.camera-shutter') as Element).click(),
  ],
  ['这件是刚开始用，还是一直在用？', () => 按('这件你是：一直在用')],
  ['好，记下了。', () => 按('继续')],
  ['识别好了，先核对。', () => 按('核对好了')],
  ['确认后，才会收进仓库。', () => 按('确认入库')],
] as const;

test.each([0, 1, 4, 5])('练习走了 %i 步就离开：不留下任何一层，也不问服务', async (步数) => {
  let 结果: unknown;
  const 练习 = 打开练习会话(document.body, '装备', async (会话) => {
    结果 = await 装备拍照练习(会话, 产品('示例')).catch((错误: Error) => 错误.message);
  });
  // Takes one step more than is acted on: with 1, the second title is awaited but not answered, so
  // the exit happens while it is showing. With 5, the whole list is carried out.
  for (const [序, [标题, 做]] of 练习的每一步.slice(0, 步数 + 1).entries()) {
    await 说了(标题);
    if (序 < 步数) await 做();
  }
  if (步数 === 5) await 等到(() => 结果).toBe(true);
  练习.退出();
  // At step 1 the flow is waiting for a choice, and leaving rejects it with this message. At 0 and
  // 4 it ends with false, and after all five steps with true.
  await 等到(() => 结果).toBe(步数 === 1 ? '练习已退出' : 步数 === 5);
  await 等到(() => 交互层列表.length).toBe(0);
  expect(问过.filter((名) => 名.includes('asset'))).toEqual([]);
});

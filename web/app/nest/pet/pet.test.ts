/*
 * Runs the pet's reads, queued writes and reminders against an in-memory service, with the
 * network, notifications, diet records and profile replaced by fakes. beforeEach builds a fresh 服务
 * object and registers handlers that change it, so a test can compare what the service holds with
 * what the pet state shows. Faults come from several switches: 世界 loses or holds traffic, 以为 sets
 * what the app believes about the network, and 丢请求 swallows requests before they are handled. Many
 * tests end with a reread, because the optimistic view and the service must agree by then.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 拒绝, 放行, 登录, 走完, 重来 } from '../../../../tests/fake-service';
import type { 服务端宠物 } from '../../../toolkit/contracts/api/pet';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import type { JSON对象, 标准接口响应 } from '../../../toolkit/contracts/envelope';
import { 超时码 } from '../../../toolkit/request/failure-texts';
import { 服务认得重复, 登记认得重复 } from '../../../toolkit/request/safe-repeats';
import { 要再存一次 } from '../../diet/left-behind';
import { 排入离线打卡 } from '../../shell/data/checkin-queue';
import { 设置绒豆名字 } from '../../shell/data/mascot-name';
import { 保存离线护肤计划 } from '../../shell/data/plans';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 取用户业务日期, 登记业务日期锚点 } from '../../shell/session/business-day';
import { 通知数据已变, 重置会话数据 } from '../../shell/session/signals';
import { 翻译固定文案 } from '../texts';
import { 宠物同步, 小窝箱, 重读宠物状态 } from './chain';
import { 列出宠物提醒, 宠物提醒文案表 } from './reminder-plan';
import { 启动宠物提醒 } from './reminders';
import { 取宠物状态 } from './state';
import { 买装饰, 删除喝水记录, 处理菜, 收团币, 添加喝水记录 } from './writes';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
/**
 * vi.mock factories are lifted above ordinary declarations, so the state they share has to be
 * created with vi.hoisted to exist in time.
 */
const { 以为, 手机 } = vi.hoisted(() => ({
  以为: { 断网: false, 体重: 0 },
  手机: { 排着: [] as { id: number; body: string; schedule: { at?: Date } }[], 坏几次: 0 },
}));
vi.mock('../../../toolkit/request/network-state', async () => ({
  ...(await import('../../../../tests/fake-service')),
  当前网络不可用: () => 以为.断网,
}));
vi.mock('@capacitor/local-notifications', () => ({
  LocalNotifications: {
    checkPermissions: async () => ({ display: 'granted' }),
    getPending: async () => ({ notifications: 手机.排着 }),
    getDeliveredNotifications: async () => ({ notifications: [] }),
    schedule: async ({ notifications }: { notifications: typeof 手机.排着 }) => {
      // The counter drops on every call, also after the failures are used up, so it goes below
      // zero; that is why a later test waits for it to be at most 0.
      if (手机.坏几次-- > 0) throw new Error('系统没收下');
      手机.排着.push(...notifications);
    },
    cancel: async ({ notifications }: { notifications: { id: number }[] }) => {
      手机.排着 = 手机.排着.filter((排着的) => !notifications.some(({ id }) => id === 排着的.id));
    },
  },
}));
vi.mock('@capacitor/core', async () => ({
  ...(await import('../../../../tests/fake-service')),
  registerPlugin: () => ({}),
}));
vi.mock('../../shell/kit/toasts/short-toast', () => ({ 显示短提示: vi.fn() }));
vi.mock('../../diet/left-behind', () => ({ 要再存一次: vi.fn(async () => false) }));
vi.mock('../../shell/data/profiles', () => ({
  // No profile exists until a test sets a weight, so by default the calorie target falls back to
  // its fixed value.
  读取用户档案: async () =>
    以为.体重
      ? { gender: 'female', birthday: '1996-03-02', height: 165, weight: 以为.体重, activityLevel: 'light' }
      : null,
}));
vi.mock('../../shell/data/diet-records', () => ({
  // Covers three cases at once: given calories, missing calories, and 25, which is too little for
  // the table. The date in each id keeps today's dishes apart from yesterday's.
  读取饮食记录: async (date: string) => [
    { _id: `饭-${date}`, foodName: '米饭', date, calories: 200 },
    { _id: `蛋-${date}`, foodName: '鸡蛋', date },
    { _id: `茶-${date}`, foodName: '绿茶', date, calories: 25 },
  ],
}));
vi.stubGlobal('document', { body: null });

const 米饭 = { id: '饭', 菜名中文: '', 菜名英文: '', 图标: 'rice', 热量: 200 };
let 服务: 服务端宠物;
let 杯号 = 0;
/**
 * Keeps what follows /pet/, so a water request reads as water/add.
 */
const 问过的 = () => 世界.收到的.map(({ 路径 }) => 路径.split('/pet/')[1]);
const 水量们 = () => 取宠物状态().今日喝水记录.map(({ 毫升 }) => 毫升);

// A fake clock or a date anchor left behind would shift the business day of the next test.
afterEach(() => {
  vi.useRealTimers();
  登记业务日期锚点(null);
});
beforeEach(() => {
  重来();
  vi.clearAllMocks();
  Object.assign(以为, { 断网: false, 体重: 0 });
  登录('甲');
  // Module-level caches outlive a test, so they are cleared before the business date for the new
  // service is taken.
  重置会话数据();
  服务 = {
    businessDate: 取用户业务日期(),
    coins: { balance: 5, pending: [{ id: '币', source: '来看它', amount: 1 }], visitedToday: true },
    checkin: {
      todayHasPlan: true,
      todayChecked: false,
      streakDays: 0,
      recent7: [],
      brokenDays: 0,
      canMakeup: false,
      yesterdayNeedsMakeup: false,
      madeupThisWeek: false,
      recoverNeededDays: 0,
      recoverDoneDays: 0,
      makeupCost: 2,
    },
    feeds: [],
    water: [],
    shop: [],
    decorations: [],
    costumeId: '不认识的',
  };
  // Remembers the outcome for each request number, which lets a repeated request get its first
  // answer without being carried out again.
  const 办过的 = new Map<unknown, 标准接口响应>();
  登记认得重复(true);
  const 写 = (路径: string, 办: (体: JSON对象) => 标准接口响应) =>
    世界.路径表.set(路径, (体, _用户id, 送来的) => {
      // When repeats are not recognised, a new object serves as the key. It never equals an
      // earlier key, so each delivery is carried out afresh.
      const 编号 = 服务认得重复() ? 送来的.路径.split('=')[1] : {};
      // The clone freezes the answer as it was then; without it, later changes to the service
      // arrays would show up in a replayed answer.
      const 结局 = 办过的.get(编号) ?? structuredClone(办(体));
      办过的.set(编号, 结局);
      return 结局;
    });
  世界.路径表.set('pet/visit', () => 成功()).set('pet/state', () => 成功(服务 as never));
  写('pet/water/add', ({ amountMl }) => {
    // An amount of 0 gives tests a plain refusal, as opposed to a lost request.
    if (amountMl === 0) return 拒绝('参数不合法');
    const id = `杯${++杯号}`;
    服务.water.push({ id, amountMl: Number(amountMl), drankAt: new Date().toISOString() });
    return 成功({ id, water: 服务.water });
  });
  写('pet/water/delete', ({ id }) => {
    服务.water = 服务.water.filter((杯) => 杯.id !== id);
    return 成功({ water: 服务.water });
  });
  写('pet/feed', ({ dietRecordId }) => {
    const 喂的 = { businessDate: 服务.businessDate, action: '喂', dietRecordId: String(dietRecordId), calories: 200 };
    服务.feeds.push(喂的 as (typeof 服务.feeds)[number]);
    return 成功({ feeds: 服务.feeds });
  });
  写('pet/coin/collect', () => 成功({ balance: ++服务.coins.balance }));
  写('pet/shop/buy', () => {
    // A second purchase is refused, which is what a resend meets when the first one succeeded but
    // its answer was lost.
    if (服务.decorations.length > 0) return 拒绝('已经拥有');
    服务.decorations.push({ id: 'candle' });
    return 成功({ balance: --服务.coins.balance, decorations: [{ id: 'candle' }] });
  });
});

test('三杯水，第二杯没成：先都显示，按次序发，最后只重读一次', async () => {
  // Nothing is awaited between the three, so all of them must show before any answer arrives.
  for (const 毫升 of [100, 0, 300]) 添加喝水记录(毫升);
  expect(水量们()).toEqual([100, 0, 300]);
  await 走完();
  expect([问过的(), 水量们()]).toEqual([
    ['water/add', 'water/add', 'water/add', 'state'],
    [100, 300],
  ]);
  // The service sends a costume id that is not known, and the state must settle on the original
  // look.
  expect(取宠物状态().当前造型).toBe('original');
});

test('还没答就撤销：删的是自己那一杯，不是别的设备上一样多的', async () => {
  服务.water.push({ id: '别处的', amountMl: 250, drankAt: new Date().toISOString() });
  // The id is available at once, before the service has given its own, so the deletion has to find
  // the matching glass later.
  删除喝水记录(添加喝水记录(250).id);
  await 走完();
  expect([服务.water.map(({ id }) => id), 水量们()]).toEqual([['别处的'], [250]]);
});

test('设备的日期慢了三天：补记的一杯，还是服务的今天那个钟点', async () => {
  // Months count from 0, so the device says 23 December while the service is at the 26th. The
  // glass entered for 09:00 must go out as the 26th at 09:00.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 23, 15) });
  登记业务日期锚点('2026-12-26');
  添加喝水记录(250, '09:00');
  await 走完();
  expect(世界.收到的.at(-1)?.体.drankAt).toBe(new Date(2026, 11, 26, 9).toISOString());
});

test.each([true, false])(
  '回答丢了（服务认得重复：%s）：一下还是一杯，也撤销得掉；买成了的不说已经有了',
  async (认得) => {
    登记认得重复(认得);
    服务.water.push({ id: '早上的', amountMl: 250, drankAt: new Date().toISOString() });
    await 重读宠物状态();
    // The service does the work but its answer never arrives, so there must be two glasses there,
    // the early one and this one, and no report of failure.
    世界.丢回答 = 1;
    const 没成 = vi.fn();
    const { id } = 添加喝水记录(250, null, 没成);
    await 重读宠物状态();
    expect([水量们(), 服务.water.length, 没成.mock.calls]).toEqual([[250, 250], 2, []]);
    删除喝水记录(id);
    await 重读宠物状态();
    expect([服务.water.map((杯) => 杯.id), 水量们()]).toEqual([['早上的'], [250]]);
    世界.丢回答 = 1;
    // The balance goes from 5 to 4 once. The purchase must report true even where a resend would
    // be told the item is already owned.
    expect([await 买装饰({ id: 'candle', 价格: 1 }), 服务.coins.balance]).toEqual([true, 4]);
  },
);

/** 接下来几次没有送到，服务什么也没办。 */
function 丢请求(路径: string, 几次: number, 怎么没的 = 'TypeError: 断了'): void {
  // Wraps the registered handler and skips it while the count lasts. Unlike a lost answer, this
  // leaves the service unchanged.
  const 办 = 世界.路径表.get(路径);
  世界.路径表.set(路径, (...这次) => {
    if (几次-- > 0) return { status: 'unexpected', data: 怎么没的 };
    return 办?.(...这次) ?? 成功();
  });
}

// The last function in each row counts what the service really did; coins start at 5, so the
// balance less 5 is the number collected.
test.each([
  ['一杯水', 'pet/water/add', async () => void 添加喝水记录(250), () => 服务.water.length],
  ['一样菜', 'pet/feed', () => 处理菜(米饭, '喂'), () => 服务.feeds.length],
  ['一枚团币', 'pet/coin/collect', () => 收团币({ id: '币', 来源: '', 数量: 1 }, 走完()), () => 服务.coins.balance - 5],
  ['一件装饰', 'pet/shop/buy', () => 买装饰({ id: 'candle', 价格: 1 }), () => 服务.decorations.length],
])(
  '服务不认得重复的，请求丢了一次，%s还在；总是送不到，就问要不要再试，一点只成一件',
  async (_哪样, 路径, 做, 几件) => {
    登记认得重复(false);
    await 重读宠物状态();
    丢请求(路径, 1);
    await 做();
    await 重读宠物状态();
    // One lost request must be made good without asking the person.
    expect([几件(), vi.mocked(要再存一次).mock.calls.length]).toEqual([1, 0]);

    Object.assign(服务, { water: [], feeds: [], decorations: [] });
    服务.coins.balance = 5;
    await 重读宠物状态();
    // With two losses the question appears once, and the answer yes must still lead to exactly one
    // item.
    丢请求(路径, 2);
    vi.mocked(要再存一次).mockResolvedValueOnce(true);
    await 做();
    await vi.waitFor(() => expect(要再存一次).toHaveBeenCalledOnce(), 9000);
    await 重读宠物状态();
    expect(几件()).toBe(1);
  },
);

test('小窝还没读出来就记一杯，请求丢了：不把早上一样多的那杯当成它', async () => {
  登记认得重复(false);
  // An equal glass already exists that the app has not read, so a matching amount alone must not
  // pass as proof of delivery.
  服务.water.push({ id: '早上的', amountMl: 250, drankAt: new Date().toISOString() });
  丢请求('pet/water/add', 1);
  添加喝水记录(250);
  await 重读宠物状态();
  expect([服务.water.length, 水量们()]).toEqual([2, [250, 250]]);
});

test('等过了时限的一杯也许还在路上：服务不认得重复，就等人来点，不自己送第二次；点之前到了也只有一杯', async () => {
  登记认得重复(false);
  await 重读宠物状态();
  丢请求('pet/water/add', 1, 超时码);
  // Holds the resolver of the pending question, so the test decides when the person answers.
  let 点 = (_要: boolean) => {};
  vi.mocked(要再存一次).mockReturnValueOnce(new Promise((答) => (点 = 答)));
  添加喝水记录(250);
  await vi.waitFor(() => expect(要再存一次).toHaveBeenCalledOnce(), 9000);
  expect(服务.water).toEqual([]);
  // The delayed glass arrives while the question is still open. Answering yes must then find it
  // rather than add a second one.
  服务.water.push({ id: '迟到的', amountMl: 250, drankAt: new Date().toISOString() });
  点(true);
  await 走完();
  await 重读宠物状态();
  expect([服务.water.map(({ id }) => id), 水量们()]).toEqual([['迟到的'], [250]]);
});

test('隔了一夜才点重试：是昨晚喝的那杯，不算今天的', async () => {
  // Only Date is faked, so real timers still drive the retries and vi.waitFor.
  vi.useFakeTimers({ toFake: ['Date'] });
  const 昨晚 = new Date().toISOString();
  丢请求('pet/water/add', 4);
  vi.mocked(要再存一次).mockImplementationOnce(async () => {
    // The clock jumps ten hours while the question is open, yet the resent glass must keep its
    // original drinking time.
    vi.setSystemTime(Date.now() + 10 * 3_600_000);
    return true;
  });
  添加喝水记录(250);
  await vi.waitFor(() => expect(服务.water.length).toBe(1), 9000);
  expect(世界.收到的.findLast(({ 路径 }) => 路径.includes('water/add'))?.体).toMatchObject({ drankAt: 昨晚 });
});

test('看也看不到：不说没成，读到实情为止', async () => {
  await 重读宠物状态();
  世界.丢回答 = 4;
  添加喝水记录(250);
  await vi.waitFor(() => expect(要再存一次).toHaveBeenCalled(), 5000);
  await 重读宠物状态();
  expect(水量们()).toEqual([250]);
});

test('没等到回答就刷新，服务不认得重复的：送到了的不再送，没送到的过一会儿再送，没轮到的接着送', async () => {
  登记认得重复(false);
  vi.useFakeTimers({ toFake: ['Date'] });
  await 重读宠物状态();
  for (const 送到了 of [true, false]) {
    // 回 holds the answer after the service has done the work, 去 holds the request before it gets
    // there.
    世界.停在 = 送到了 ? '回' : '去';
    for (const 毫升 of [100, 200]) 添加喝水记录(毫升);
    await 走完();
    // 没送到的那次，跟着旧页面一起没了。
    世界.在途 = [];
    世界.停在 = null;
    重置会话数据();
    await 小窝箱.送出排着的('甲');
    // Right after the reload, a glass that arrived is not sent again, and one that did not is not
    // resent yet.
    expect(服务.water.length).toBe(送到了 ? 1 : 0);
    // Just over a minute later both runs must end with 100 then 200, without duplicates.
    vi.setSystemTime(Date.now() + 61_000);
    await 小窝箱.送出排着的('甲');
    expect(服务.water.map(({ amountMl }) => amountMl)).toEqual([100, 200]);
    服务.water = [];
  }
});

test('先看一眼，服务却不给看：喝下的还是要记上', async () => {
  登记认得重复(false);
  await 重读宠物状态();
  const 给看 = 世界.路径表.get('pet/state');
  世界.停在 = '去';
  添加喝水记录(100);
  await 走完();
  世界.在途 = [];
  世界.停在 = null;
  重置会话数据();
  世界.路径表.set('pet/state', () => 拒绝('稍后再试'));
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 61_000 });
  await 小窝箱.送出排着的('甲');
  // The state cannot be read, so whether the glass arrived is unknown and it has to stay in the
  // queue.
  expect(小窝箱.排着的('甲').length).toBe(1);
  // The new glass must get through while the old one still waits, which is why the final order is
  // 200, then 100.
  以为.断网 = true;
  添加喝水记录(200);
  await 走完();
  expect(服务.water.map(({ amountMl }) => amountMl)).toEqual([200]);
  if (给看) 世界.路径表.set('pet/state', 给看);
  await 小窝箱.送出排着的('甲');
  expect(服务.water.map(({ amountMl }) => amountMl)).toEqual([200, 100]);
});

test('以为断了网：先看一眼，网好着就照样记上；真断了才说要联网', async () => {
  // This is only the app's belief; 世界.断网 further down cuts the network for real. The first glass
  // costs one state read before it is sent, the second reaches nothing.
  以为.断网 = true;
  添加喝水记录(100);
  await 走完();
  世界.断网 = true;
  添加喝水记录(200);
  await 走完();
  expect([问过的(), 水量们()]).toEqual([['state', 'water/add'], [100]]);
  expect(vi.mocked(显示短提示).mock.lastCall?.[0]).toBe(翻译固定文案('小窝离线不能操作'));
});

test('计划过完了，手机上每天的两条护肤提醒就撤掉', async () => {
  启动宠物提醒();
  // The two daily skincare reminders have ids below 22000, the pet's own start from there.
  const 每天的 = () => 手机.排着.map(({ id }) => id).filter((id) => id < 22000);
  await 重读宠物状态();
  await vi.waitFor(() => expect(每天的()).toEqual([21001, 21002]), 30_000);
  服务.checkin.todayHasPlan = false;
  await 重读宠物状态();
  await vi.waitFor(() => expect(每天的()).toEqual([]), 30_000);
});

test('系统没收下提醒：撤掉了旧的，下一次读到状态再排', async () => {
  手机.坏几次 = 2;
  启动宠物提醒();
  await 重读宠物状态();
  await vi.waitFor(() => expect(手机.坏几次).toBeLessThanOrEqual(0), 30_000);
  await 走完();
  await 重读宠物状态();
  const 排着的 = () => 手机.排着.map(({ id }) => id);
  await vi.waitFor(() => expect(排着的()).toEqual(expect.arrayContaining([21001, 22004])), 5000);
});

test('给绒豆改了名字，排着的提醒马上改口', async () => {
  启动宠物提醒();
  await 重读宠物状态();
  // 22004 is tomorrow's reminder, which is planned at any hour, so its text can be checked
  // whatever the clock says.
  const 明天说的 = () => 手机.排着.find(({ id }) => id === 22004)?.body;
  await vi.waitFor(() => expect(明天说的()).toContain('绒豆'), 30_000);
  设置绒豆名字('甲', '团团圆');
  await vi.waitFor(() => expect(明天说的()).toContain('团团圆'), 30_000);
});

test.each(['在别的设备上', '没网时'])('今天的护肤%s做完了，晚上不再来催；明天的还在', async (哪里) => {
  const 今天 = 服务.businessDate;
  // Ten in the morning lies before the 20:00 reminder, so today's one is still due at the start.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse(`${今天}T10:00`) });
  启动宠物提醒();
  const 宠物的 = () => 手机.排着.map(({ id }) => id).filter((id) => id >= 22000);
  // With a feed on record, the feeding reminder cannot take the place of the skincare one once
  // that is done.
  服务.feeds.push({ businessDate: 今天, action: '喂', dietRecordId: '饭', calories: 200 });
  await 重读宠物状态();
  await vi.waitFor(() => expect(宠物的()).toEqual([22002, 22004]), 30_000);
  if (哪里 === '没网时') {
    const 任务 = { id: '洁面', category: '护肤', content: '', optional: false, isNew: false, assetDataChanged: false };
    // Each day has a single task, so one queued tick completes today.
    const days = Array.from({ length: 7 }, () => [{ ...任务, completed: false }]);
    const weeklyProtocol = { startDate: 今天, generatedAt: 1, days };
    保存离线护肤计划('甲', { _id: '计划', userId: '甲', generatedAt: 1, weeklyProtocol });
    世界.断网 = true;
    const 勾上 = { itemId: '洁面', businessDate: 今天, baseVersion: 1, baseCompleted: false, completed: true };
    排入离线打卡('甲', { protocolId: '计划', ...勾上 });
    通知数据已变();
  } else {
    服务.checkin.todayChecked = true;
    await 重读宠物状态();
  }
  await vi.waitFor(() => expect(宠物的()).toEqual([22004]), 30_000);
});

test('昨天问过以后就没有网，今晚八点半才动一下：过了的不补响，明天的排上', async () => {
  const 今天 = 服务.businessDate;
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse(`${今天}T10:00`) });
  启动宠物提醒();
  await 重读宠物状态();
  世界.断网 = true;
  // It is now 20:30 on the next day: that evening's 20:00 has passed, and the next reminder falls
  // two days after the starting date.
  vi.setSystemTime(Date.parse(`${今天}T20:30`) + 86_400_000);
  通知数据已变();
  const 宠物的 = () =>
    手机.排着.filter(({ id }) => id >= 22000).map(({ id, schedule }) => [id, schedule.at?.getTime()]);
  const 明晚 = Date.parse(`${今天}T20:00`) + 2 * 86_400_000;
  await vi.waitFor(() => expect(宠物的()).toEqual([[22004, 明晚]]), 30_000);
});

test('第一次读的时候记了一杯：那份回答不用，写完再读', async () => {
  // Holds the answer of the first read, taken before the glass existed. Using it on release would
  // wipe the glass from view.
  世界.停在 = '回';
  const 读 = 重读宠物状态();
  await 走完();
  添加喝水记录(250);
  await 走完();
  放行();
  await 读;
  await 走完();
  expect([取宠物状态().已载入, 水量们()]).toEqual([true, [250]]);
});

test('刷新以后，还没轮到送的几杯也算喝过', async () => {
  世界.停在 = '回';
  for (const 毫升 of [100, 200, 300]) 添加喝水记录(毫升);
  await 走完();
  // The reset stands in for a page reload, so the three glasses can only come back from what was
  // queued.
  重置会话数据();
  世界.停在 = null;
  await 重读宠物状态();
  expect(水量们()).toEqual([100, 200, 300]);
});

test('换了人：排着的不再发，路上的回答不算数', async () => {
  世界.停在 = '回';
  添加喝水记录(100);
  添加喝水记录(200);
  await 走完();
  登录('乙');
  重置会话数据();
  放行();
  await 走完();
  // Only the first request was sent, under the first user. The second glass must not go out under
  // the new login, and the late answer must not fill the new user's view.
  expect([世界.收到的.map(({ 用户id }) => 用户id), 水量们()]).toEqual([['甲'], []]);
});

test('退出登录时一杯还在路上，后来断了：回来以后补上', async () => {
  await 重读宠物状态();
  const 记水 = 世界.路径表.get('pet/water/add');
  世界.路径表.set('pet/water/add', () => ({ status: 'unexpected', data: 'TypeError: 断了' }));
  世界.停在 = '去';
  添加喝水记录(100);
  await 走完();
  登录('甲');
  重置会话数据();
  放行();
  // The broken handler stays for a real 700 ms after release, so quick retries fail too; the
  // queued glass is delivered only once the handler is back.
  await new Promise((好) => setTimeout(好, 700));
  if (记水) 世界.路径表.set('pet/water/add', 记水);
  await 小窝箱.送出排着的('甲');
  expect(服务.water.map(({ amountMl }) => amountMl)).toEqual([100]);
});

test('服务没写穿着什么，答的热量带小数或者没有：小窝照样读得出，喂过的不回到桌上', async () => {
  Object.assign(服务, { costumeId: null });
  世界.路径表.set('pet/feed', ({ dietRecordId }) => {
    const 这道 = { businessDate: 服务.businessDate, action: '喂', dietRecordId: String(dietRecordId) };
    // The first feed has fractional calories and later ones have none, so both shapes must be
    // readable.
    服务.feeds.push({ ...这道, ...(服务.feeds.length === 0 && { calories: 79.2 }) } as (typeof 服务.feeds)[number]);
    return 成功({ feeds: 服务.feeds });
  });
  await 宠物同步('甲');
  // Today's dishes come before the spoiled ones, so the first two are the rice and the egg.
  for (const 菜 of 取宠物状态().今日已拍的菜.slice(0, 2)) expect(await 处理菜(菜, '喂')).toBe(true);
  await 重读宠物状态();
  expect(取宠物状态().今日已拍的菜.filter(({ 变质 }) => !变质)).toEqual([]);
});

test.each([
  ['网好了，新问的先答', 1, 0],
  ['服务只是慢，原来那次先答', 0, 1],
])('头一次读悬着，按了重试就另问一次；%s，就算它；另一次后来才答，也不盖掉它', async (_, 先, 后) => {
  // Collects one resolver per state request in the order asked, so each row can choose which of
  // the two reads answers first.
  const 答们: ((balance: number) => void)[] = [];
  const 答 = (balance: number) => 成功({ ...服务, coins: { ...服务.coins, balance } } as never);
  世界.路径表.set('pet/state', () => new Promise((好) => 答们.push((balance) => 好(答(balance)))));
  const 又读了 = vi.fn();
  void 宠物同步('甲');
  await 走完();
  void 宠物同步('甲', true).then(又读了);
  await 走完();
  答们[先]?.(7);
  await 走完();
  expect([又读了.mock.calls, 取宠物状态().代币]).toEqual([[['成功']], 7]);
  // The slower read brings a balance of 3, which must not replace the 7 already shown.
  答们[后]?.(3);
  await 走完();
  expect(取宠物状态().代币).toBe(7);
});

test('过了 03:00：没吃的菜变质了，吃掉的不回来', async () => {
  await 宠物同步('甲');
  const 第一天 = 服务.businessDate;
  const [饭] = 取宠物状态().今日已拍的菜;
  if (饭) await 处理菜(饭, '喂');
  // Moves the service one day on. The rice was fed and stays away, while the uneaten egg returns
  // marked as spoiled, at the default 300.
  服务.businessDate = 业务日期偏移(第一天, 1);
  await 重读宠物状态();
  await 走完();
  expect(取宠物状态().今日已拍的菜.map(({ id, 热量, 变质 }) => [id, 热量, 变质])).toEqual([
    [`饭-${服务.businessDate}`, 200, undefined],
    [`蛋-${服务.businessDate}`, 300, undefined],
    [`蛋-${第一天}`, 300, true],
  ]);
});

test.each([
  ['不瘦的人吃多了，绒豆撑得躺下', 56, true, 100],
  ['太瘦的人吃得再多，绒豆总还吃得下', 45, false, 99],
])('%s', async (_, 体重, 今日已撑, 饱腹) => {
  以为.体重 = 体重;
  const { businessDate } = 服务;
  const 一个蛋 = { businessDate, action: '喂' as const, dietRecordId: `蛋-${businessDate}`, calories: 300 };
  // Twelve feeds of 300 come to 3600, well over a day's target. At 165 cm, 56 kg is a BMI of about
  // 20.6 and 45 kg about 16.5.
  服务.feeds = Array(12).fill(一个蛋);
  await 宠物同步('甲');
  await 走完();
  expect(取宠物状态()).toMatchObject({ 今日已撑, 饱腹 });
});

test('团币还在飞就买了东西：余额不跳回买之前', async () => {
  await 重读宠物状态();
  let 飞到 = () => {};
  const 收 = 收团币(
    { id: '币', 来源: '来看它', 数量: 1 },
    new Promise<void>((完成) => {
      飞到 = 完成;
    }),
  );
  await 走完();
  世界.停在 = '去';
  const 买 = 买装饰({ id: 'candle', 价格: 1 });
  飞到();
  await 收;
  // The purchase is still held, and 4 is the starting 5 less the price. The coin's late landing
  // must not undo that.
  expect(取宠物状态().代币).toBe(4);
  放行();
  await 买;
  expect(取宠物状态().代币).toBe(服务.coins.balance);
});

test('明天的护肤提醒今天就排好了，那时计划也许过完了：不说计划在等', () => {
  expect(JSON.stringify(宠物提醒文案表.护肤)).not.toMatch(/计划|\bplan\b/);
});

test.each([
  [true, true, '12:00', [22002, 22004]],
  [false, true, '12:00', [22001, 22004]],
  [false, false, '12:00', [22004]],
  [true, true, '22:30', [22004]],
])('提醒：护肤没做完 %s，没喂 %s，%s', (今天护肤没做完, 今天没喂, 钟点, 编号们) => {
  const 今天 = { 业务日期: '2025-12-30', 今天没喂, 今天护肤没做完 };
  // The name has outer spaces, which must be trimmed, and a $& that String.replace would treat as
  // a pattern.
  const 提醒们 = 列出宠物提醒({
    现在: new Date(`2025-12-30T${钟点}`),
    今天,
    语气: '温柔',
    语言: 'zh-CN',
    名字: ' $& ',
  });
  expect(提醒们.map(({ id }) => id)).toEqual(编号们);
  expect(提醒们.at(-1)).toMatchObject({ 句序: 2, body: '忙了一天辛苦了，$&想和你一起香香地睡' });
});

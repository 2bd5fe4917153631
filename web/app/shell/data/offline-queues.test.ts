/*
 * Checks what the service ends up with when diet records and check-ins are made offline, sent
 * late, lost halfway or refused. The fake service keeps a diet store for each of two users, and
 * switches on `世界` cut the network, drop answers or hold a request on its way out or back. The
 * table cases run their steps in order, then restore the network, release what was held, send the
 * queue and compare. Both the service's data and what is left in the queue matter.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { 世界, 成功, 拒绝, 放行, 登录, 走完, 重来 } from '../../../../tests/fake-service';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 设置强制离线 } from '../../../toolkit/request/network-state';
import { 登记认得重复 } from '../../../toolkit/request/safe-repeats';
import { 补传离线饮食记录 } from '../app/diet-flush';
import { 排着的行 } from '../app/outbox-table';
import { 合并离线打卡, 排入离线打卡, 读取离线打卡队列 } from './checkin-queue';
import { 上传离线饮食队列, 读取饮食队列 } from './diet-queue';
import { 修改饮食记录份量, 删除饮食记录, 添加饮食记录, 读取饮食记录 } from './diet-records';
import { 更新用户档案, 读取用户档案 } from './profiles';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));
/**
 * Mock factories are moved above the imports, so the function they use has to be hoisted with
 * them.
 */
const 提示 = vi.hoisted(() => vi.fn());
vi.mock('../kit/toasts/short-toast', () => ({ 提示没留住: 提示 }));

const 日期 = '2026-03-02';
/** 服务写下的时间是它自己的，比这台设备快。 */
const 服务的钟 = () => Date.now() + 300_000;
/** 每个人名下的饮食记录。 */
let 饮食库: Record<string, JSON对象[]>;

beforeEach(() => {
  重来();
  // The tests start with a service that recognizes a repeated operation; a later group switches
  // this off.
  登记认得重复(true);
  设置强制离线(false);
  登录('甲');
  饮食库 = { 甲: [], 乙: [] };
  世界.路径表.set('database', (体, 用户id) => {
    // A caller without a store is answered as not signed in.
    const 库 = 饮食库[用户id ?? ''];
    if (!库) return 拒绝('未登录');
    const { operation, documentId } = 体;
    const 数据 = 体.data as JSON对象;
    const 位置 = 库.findIndex(({ _id }) => _id === documentId);
    if (operation === 'get') {
      // Newest first, which the expected lists further down rely on.
      return 成功({ data: 库.filter(({ _id }) => !documentId || _id === documentId).reverse() });
    }
    if (operation === 'add') {
      if (数据.foodName === '坏的') return 拒绝('请求无效');
      // A repeated `operationId` answers success without storing a second entry.
      if (!库.some(({ operationId }) => operationId === 数据.operationId)) 库.push({ ...数据, updatedAt: 服务的钟() });
    } else if (位置 >= 0) {
      if (operation === 'remove') 库.splice(位置, 1);
      else 库[位置] = { ...库[位置], ...数据, updatedAt: 服务的钟() };
    }
    // Updates and removals for an unknown id end here too: success, with nothing changed.
    return 成功({ data: [] });
  });
});

/**
 * The helpers return functions, so a case can list its steps without running them.
 */
const 加 = (名称: string) => () => 添加饮食记录({ 名称, 热量: 100, 克数: 100, 日期, 餐次: 'lunch' });
/**
 * Looks through the same read the page uses, and throws if the record isn't there, so a step can't
 * quietly do nothing.
 */
const 找 = async (名称: string) => {
  const 记录 = (await 读取饮食记录(日期)).find(({ foodName }) => foodName === 名称);
  if (!记录) throw new Error(`界面上没有${名称}`);
  return 记录;
};
const 改 = (名称: string, 克数: number) => async () => 修改饮食记录份量(await 找(名称), 克数, 克数);
/**
 * Edits the store directly with a clock five minutes ahead, so this counts as later than an edit
 * just made on the device.
 */
const 别处改 = (名称: string, amount: number) => () =>
  Object.assign(饮食库.甲?.find(({ foodName }) => foodName === 名称) ?? {}, { amount, updatedAt: 服务的钟() });
const 删 = (名称: string) => async () => 删除饮食记录((await 找(名称))._id);
const 让世界 = (改变: Partial<typeof 世界>) => () => Object.assign(世界, 改变);
const 断网 = 让世界({ 断网: true });
const 联网 = 让世界({ 断网: false });
/** 断线以后自己重问的那一次，回答也丢了。 */
const 丢了回答 = 让世界({ 丢回答: 2 });
const 停在 = (方向: '去' | '回') => 让世界({ 停在: 方向 });
/**
 * Not awaited, because a held request would keep the steps after it from running.
 */
const 送出 = () => void 上传离线饮食队列('甲');
const 看 = () => 读取饮食记录(日期);
/**
 * With a request still held, this puts the next edit into the queue instead of sending it.
 */
const 手动离线 = () => 设置强制离线(true);
const 换成 = (谁: string) => () => 登录(谁);

/** 满了的存储：换成短一些的还行。 */
function 存满(): void {
  const 存 = localStorage.setItem.bind(localStorage);
  vi.spyOn(localStorage, 'setItem').mockImplementation((键, 值) => {
    // A value is refused only if it is longer than the one already stored under that key, so a
    // queue can still shrink.
    if (值.length > (localStorage.getItem(键)?.length ?? 0)) throw new DOMException('满了', 'QuotaExceededError');
    存(键, 值);
  });
}

type 步骤 = () => unknown;
/**
 * The results give grams by food, and their order counts as well, since both sides are compared as
 * lists.
 */
const 情形: [名字: string, 步骤们: 步骤[], 结果: Record<string, number>][] = [
  ['离线加、改', [断网, 加('粥'), 改('粥', 250)], { 粥: 250 }],
  ['离线加了又删', [断网, 加('粥'), 删('粥')], {}],
  ['服务上的先改两次再删', [加('粥'), 看, 断网, 改('粥', 200), 改('粥', 300), 删('粥')], {}],
  ['添加在去的路上时改', [断网, 加('粥'), 联网, 停在('去'), 送出, 走完, 手动离线, 改('粥', 250)], { 粥: 250 }],
  ['添加的回答在路上时改', [断网, 加('粥'), 联网, 停在('回'), 送出, 走完, 手动离线, 改('粥', 250)], { 粥: 250 }],
  ['添加在去的路上时删', [断网, 加('粥'), 联网, 停在('去'), 送出, 走完, 手动离线, 删('粥')], {}],
  ['添加的回答在路上时删', [断网, 加('粥'), 联网, 停在('回'), 送出, 走完, 手动离线, 删('粥')], {}],
  [
    '排在后面的改了、删了',
    [断网, 加('粥'), 加('蛋'), 加('面'), 联网, 停在('去'), 送出, 走完, 手动离线, 改('蛋', 60), 删('面')],
    { 粥: 100, 蛋: 60 },
  ],
  [
    '修改在路上时再改',
    [加('粥'), 看, 断网, 改('粥', 200), 联网, 停在('去'), 送出, 走完, 手动离线, 改('粥', 300)],
    { 粥: 300 },
  ],
  ['补传丢了回答', [断网, 加('粥'), 联网, 丢了回答, 送出], { 粥: 100 }],
  ['添加丢了回答', [丢了回答, 加('粥')], { 粥: 100 }],
  ['添加丢了回答，离线改', [丢了回答, 加('粥'), 断网, 改('粥', 250)], { 粥: 250 }],
  ['添加丢了回答，离线删', [丢了回答, 加('粥'), 断网, 删('粥')], {}],
  ['还没补传就联网改', [断网, 加('粥'), 联网, 改('粥', 250)], { 粥: 250 }],
  ['还没补传就联网删', [断网, 加('粥'), 联网, 删('粥')], {}],
  ['离线改了服务上的', [加('粥'), 看, 断网, 改('粥', 200), 联网], { 粥: 200 }],
  ['离线改过，别处后来又改', [加('粥'), 看, 断网, 改('粥', 200), 别处改('粥', 300), 联网], { 粥: 300 }],
  ['路上换了人', [断网, 加('粥'), 加('蛋'), 联网, 停在('去'), 送出, 走完, 换成('乙')], { 粥: 100, 蛋: 100 }],
];

describe('离线饮食：最后服务手里的，每条正好一次', () => {
  test.each(情形)('%s', async (_名字, 步骤们, 结果) => {
    for (const 步骤 of 步骤们) await 步骤();
    // The network comes back and held requests are released before the steps' leftover work is
    // allowed to finish; only then is anything compared.
    设置强制离线(false);
    联网();
    放行();
    await 走完();
    // Checked before signing in as 甲 again: work begun for 甲 mustn't land with 乙 after a change of
    // user.
    expect(饮食库.乙).toEqual([]);
    登录('甲');
    // Whatever the steps left unsent goes out now, so the queue must be empty below.
    await 上传离线饮食队列('甲');
    expect(读取饮食队列('甲')).toEqual([]);
    expect(饮食库.甲?.map(({ foodName, amount }) => [foodName, amount])).toEqual(Object.entries(结果));
  });
});

// Both services know a repeat by the record id alone; one refuses it, the other overwrites the
// stored record.
describe.each([
  ['同一个编号不收第二遍', true],
  ['同一个编号就盖掉', false],
])('只认记录编号的服务：%s', (_名, 不收) => {
  beforeEach(() => {
    登记认得重复(false);
    const 照常 = 世界.路径表.get('database');
    世界.路径表.set('database', (体, ...其余) => {
      const 数据 = 体.data as JSON对象;
      const 原来的 = 饮食库.甲?.find(({ _id }) => _id === 数据?._id);
      // A first add is passed on with the record id as its `operationId`, so the usual handler
      // can't tell repeats by the operation.
      if (体.operation !== 'add' || !原来的)
        return 照常?.({ ...体, data: { ...数据, operationId: 数据?._id ?? '' } }, ...其余) ?? 拒绝('');
      if (不收) return 拒绝('请求无效');
      Object.assign(原来的, 数据);
      return 成功({ data: [] });
    });
  });
  const 服务里的 = () => 饮食库.甲?.map(({ foodName, amount }) => [foodName, amount]);

  test.each([
    ['没人动过', () => undefined, 100],
    ['别处又改了', 别处改('粥', 300), 300],
  ])('手机上丢了回答，%s：补传时认得，不说没保存', async (_名, 别处, 克数) => {
    // The record is stored but its answer is lost, so the phone still has it queued and will send
    // the same id again.
    世界.丢回答 = 1;
    await 加('粥')();
    别处();
    // The repeat must count as synced and not as refused, and an amount of 300 set elsewhere must
    // survive.
    await expect(上传离线饮食队列('甲')).resolves.toMatchObject({ 被拒绝: [], 已同步数量: 1 });
    expect([服务里的(), 读取饮食队列('甲')]).toEqual([[['粥', 克数]], []]);
  });

  test.each([
    ['照原样', 100, 0],
    ['改了克数', 250, 0],
    ['改了克数，回答又丢了', 250, 1],
  ])('浏览器里没等到回答，%s再按到存上为止：还是一条，是后来的样子', async (_名, 克数, 再丢) => {
    世界.在手机上 = false;
    // Fixed ids make each call the same row pressed again, even when the amount differs.
    const 存 = (多少: number) =>
      添加饮食记录({ 名称: '粥', 热量: 多少, 克数: 多少, 日期, 餐次: 'lunch', 编号: '这一行', 操作编号: '这一行:1' });
    // 添加的，还有去看的两次。
    世界.丢回答 = 3;
    await expect(存(100)).rejects.toThrow();
    世界.丢回答 = 再丢;
    // Presses again until a save succeeds; what counts is the state after that.
    while (
      !(await 存(克数).then(
        () => true,
        () => false,
      ))
    );
    // One entry with the latest amount: neither a second row nor the 100 from the first press.
    expect(服务里的()).toEqual([['粥', 克数]]);
  });
});

test('断网时界面上就是改过的样子，服务答了同一条也不出现两次；没改成的，页面重读', async () => {
  await 加('蛋')();
  // This read leaves a list on the device for the offline view to build on.
  await 读取饮食记录(日期);
  断网();
  await 加('粥')();
  await 改('蛋', 60)();
  const 样子 = async () => (await 读取饮食记录(日期)).map(({ foodName, amount }) => [foodName, amount]);
  // The queued add and the queued edit both show up before anything was sent.
  await expect(样子()).resolves.toEqual([
    ['粥', 100],
    ['蛋', 60],
  ]);
  联网();
  // The service takes the changes but the phone doesn't hear of it, so 粥 could now come from both
  // the queue and the service.
  丢了回答();
  await 上传离线饮食队列('甲');
  await expect(样子()).resolves.toEqual([
    ['粥', 100],
    ['蛋', 60],
  ]);
  await 上传离线饮食队列('甲');
  断网();
  await 改('蛋', 70)();
  // The edit elsewhere is later than the offline 70, so the 70 must lose.
  别处改('蛋', 300)();
  联网();
  const 重读 = vi.fn(样子);
  // The reload is how the page learns that its 70 wasn't kept and that 300 holds.
  await 补传离线饮食记录('甲', async () => void (await 重读()));
  await expect(重读.mock.results[0]?.value).resolves.toContainEqual(['蛋', 300]);
});

test('存好、补传好以后才断网：刚存下的还看得到', async () => {
  await 加('蛋')();
  const 蛋 = await 找('蛋');
  await 加('面')();
  // 面 and this edit come after the last read of the list, so the offline view can only know them
  // from the saves themselves.
  await 修改饮食记录份量(蛋, 60, 60);
  断网();
  await 加('粥')();
  联网();
  await 上传离线饮食队列('甲');
  断网();
  expect((await 看()).map(({ foodName, amount }) => [foodName, amount])).toEqual([
    ['粥', 100],
    ['面', 100],
    ['蛋', 60],
  ]);

  联网();
  const 档案 = { _id: '甲', height: 160, weight: 56 };
  世界.路径表.set('database', ({ operation, data }) => {
    if (operation !== 'get') Object.assign(档案, data);
    return 成功({ data: [档案] });
  });
  await 读取用户档案();
  // The same for the profile: the new weight comes after the read, and the height must still be
  // there offline.
  await 更新用户档案('甲', { weight: 51 });
  断网();
  expect(await 读取用户档案()).toMatchObject({ height: 160, weight: 51 });
});

test('被拒绝的报一次就丢掉；没登录和断网的留着', async () => {
  断网();
  for (const 名称 of ['粥', '坏的', '蛋']) await 加(名称)();
  // The bad record gets a queued edit as well, yet it must be reported only once.
  await 改('坏的', 1)();
  联网();
  const 照常 = 世界.路径表.get('database');
  // 蛋 is refused for lack of a sign-in, which says nothing about the record itself.
  世界.路径表.set('database', (体, ...其余) =>
    (体.data as JSON对象 | undefined)?.foodName === '蛋' ? 拒绝('未登录') : (照常?.(体, ...其余) ?? 拒绝('')),
  );
  // Only 粥 is synced. 坏的 is dropped with its reason, while the missing sign-in is reported like a
  // missing network and leaves 蛋 queued.
  await expect(上传离线饮食队列('甲')).resolves.toEqual({
    已同步数量: 1,
    被拒绝: [{ 名称: '坏的', 原因: '请求无效' }],
    网络不可用: true,
    涉及日期: [日期],
  });
  expect(读取饮食队列('甲')).toMatchObject([{ 类型: 'add', 记录: { foodName: '蛋' } }]);
});

test('服务说不清为什么的一条，不挡着后面的；它自己留着再送', async () => {
  断网();
  for (const 名称 of ['粥', '怪的', '蛋']) await 加(名称)();
  联网();
  const 照常 = 世界.路径表.get('database');
  let 怪 = true;
  // An unexpected status is neither a refusal nor a lost connection, so the record has to stay
  // without blocking the others.
  世界.路径表.set('database', (体, ...其余) =>
    怪 && (体.data as JSON对象 | undefined)?.foodName === '怪的'
      ? { status: 'unexpected', data: '服务器内部错误' }
      : (照常?.(体, ...其余) ?? 拒绝('')),
  );
  const 名字们 = () => 饮食库.甲?.map(({ foodName }) => foodName);
  await 上传离线饮食队列('甲');
  expect([名字们(), 读取饮食队列('甲').length]).toEqual([['粥', '蛋'], 1]);
  // 这时再记的，也不用排在它后面。
  await 加('茶')();
  expect(名字们()).toEqual(['粥', '蛋', '茶']);
  怪 = false;
  await 上传离线饮食队列('甲');
  // The delayed record arrives last, after 茶, which was made later.
  expect([名字们(), 读取饮食队列('甲')]).toEqual([['粥', '蛋', '茶', '怪的'], []]);
});

test.each([
  ['手机', true],
  ['浏览器', false],
])('%s上正在存一餐，还没送到页面就没了：下次打开补上，只有一条', async (_名字, 在手机上) => {
  世界.在手机上 = 在手机上;
  停在('去')();
  // These saves are going to fail, and `allSettled` keeps that from ending the test.
  const 没人等了 = Promise.allSettled([加('粥')(), 加('蛋')()]);
  await 走完();
  // A copy of storage at the moment the page is gone.
  const 留在设备上 = { ...localStorage };
  const 照常 = 世界.路径表.get('database');
  // Without a handler the released requests can't store anything on the service.
  世界.路径表.delete('database');
  放行();
  await 没人等了;
  // Putting the copy back undoes whatever the dying page still wrote after that moment.
  for (const 键 of Object.keys(localStorage)) localStorage.removeItem(键);
  Object.assign(localStorage, 留在设备上);
  if (照常) 世界.路径表.set('database', 照常);
  expect(饮食库.甲).toEqual([]);
  const 重读 = vi.fn();
  // The first round delivers both records and reloads once; the second must find nothing to do.
  for (let 次 = 1; 次 <= 2; 次 += 1) await 补传离线饮食记录('甲', 重读);
  expect([饮食库.甲?.map(({ foodName }) => foodName), 重读.mock.calls.length]).toEqual([['粥', '蛋'], 1]);
});

test('补传以后请页面重读一次，被拒绝的说一次；换了人就都不说', async () => {
  const 补传两次 = async () => {
    断网();
    for (const 名称 of ['粥', '坏的']) await 加(名称)();
    联网();
    const 重读 = vi.fn();
    停在('去')();
    // Both calls overlap while the first request is held, so they compete for the same queue.
    const 两次 = [补传离线饮食记录('甲', 重读), 补传离线饮食记录('甲', () => undefined)];
    await 走完();
    return { 两次, 重读 };
  };
  const 正常 = await 补传两次();
  放行();
  await Promise.all(正常.两次);
  // One 粥 in spite of two calls; 坏的 was refused.
  expect(饮食库.甲).toHaveLength(1);
  expect(正常.重读).toHaveBeenCalledTimes(1);
  expect(提示).toHaveBeenCalledWith('有 1 条离线记录的饮食没能保存，已被服务器拒绝。');

  提示.mockClear();
  const 换人 = await 补传两次();
  // The user changes while the requests are held, so neither the reload nor the message may reach
  // 乙.
  登录('乙');
  放行();
  await Promise.all(换人.两次);
  expect([换人.重读.mock.calls, 提示.mock.calls]).toEqual([[], []]);
});

test('留在设备上的餐照，服务后来不收：说一声，不再送', async () => {
  提示.mockClear();
  // Written straight into storage, as photos left waiting from an earlier visit.
  localStorage.setItem('vorbel_meal_photos_pending:甲', JSON.stringify([{ 日期, 餐次: 'lunch', 照片们: ['图'] }]));
  世界.路径表.set('database', ({ operation }) => (operation === 'get' ? 成功({ data: [] }) : 拒绝('不收')));
  // The photo is sent through the outbox rows, and the refusal must both be told and empty the
  // list.
  for (const { 送出 } of 排着的行('甲')) await 送出('甲', () => undefined);
  expect([提示.mock.calls.map(([文字]) => 文字), 排着的行('甲')]).toEqual([['有餐照没能加进那一餐。'], []]);
});

test('浏览器里没有队列：断网就是失败', async () => {
  世界.在手机上 = false;
  // A successful read beforehand makes sure the failure below isn't just for want of earlier data.
  await 读取饮食记录(日期);
  断网();
  await expect(加('粥')()).rejects.toThrow('发生了问题');
  await expect(读取饮食记录(日期)).rejects.toThrow('发生了问题');
});

describe('离线打卡：最后服务手里的状态', () => {
  let 打过的: Record<string, boolean>;
  let 办过的: Map<string, boolean>;
  beforeEach(() => {
    打过的 = {};
    界面.clear();
    办过的 = new Map();
    世界.路径表.set('protocol/merge-checkins', ({ documentId, changes }, 用户id) => {
      if (documentId === '删掉的计划') return 拒绝('协议不存在');
      const 应用: string[] = [];
      const 作废: JSON对象[] = [];
      for (const { operationId, itemId, baseCompleted, completed } of changes as {
        operationId: string;
        itemId: string;
        baseCompleted: boolean;
        completed: boolean;
      }[]) {
        const 键 = `${用户id}:${documentId}:${itemId}`;
        const 现状 = 打过的[键] ?? false;
        // An operation seen before keeps its first verdict. A new one is accepted if the current
        // state is already its target or still its base.
        const 行 = 办过的.get(operationId) ?? (现状 === completed || 现状 === baseCompleted);
        // Repeats don't write again, so a resend can't undo a change made after the first
        // delivery.
        if (行 && !办过的.has(operationId)) 打过的[键] = completed;
        办过的.set(operationId, 行);
        if (行) 应用.push(operationId);
        else 作废.push({ operationId });
      }
      return 成功({ appliedOperationIds: 应用, discardedOperations: 作废 });
    });
  });

  /** 页面上的状态反过来。 */
  const 界面 = new Map<string, boolean>();
  // Flips what the page shows and queues the change with the old state as its base. The page state
  // is tracked separately from the service, because it has to move on while nothing is delivered.
  const 点 =
    (itemId = '洁面', protocolId = '计划') =>
    () => {
      const 原来 = 界面.get(itemId) ?? false;
      界面.set(itemId, !原来);
      const 项 = { protocolId, itemId, baseVersion: 1, businessDate: 日期 };
      排入离线打卡('甲', { ...项, baseCompleted: 原来, completed: !原来 });
    };
  // Neither awaited nor allowed to fail the test, since cases tap again while the merge is held or
  // cut off.
  const 合并 = () => void 合并离线打卡('甲').catch(() => undefined);
  const 完成 = { '甲:计划:洁面': true };
  const 没完成 = { '甲:计划:洁面': false };

  // An empty result means the service was never told, whereas `没完成` means it recorded the item and
  // then took it back.
  test.each<[string, 步骤[], Record<string, boolean>]>([
    ['勾上', [点()], 完成],
    ['勾上，存储满了', [点(), 存满], 完成],
    ['勾上又取消，什么也不送', [点(), 点()], {}],
    ['合并在去的路上时取消', [点(), 停在('去'), 合并, 走完, 点()], 没完成],
    ['合并的回答在路上时取消', [点(), 停在('回'), 合并, 走完, 点()], 没完成],
    ['路上取消了又勾上', [点(), 停在('去'), 合并, 走完, 点(), 点()], 完成],
    ['丢了回答再送', [点(), 丢了回答, 合并], 完成],
    ['丢了回答以后取消', [点(), 丢了回答, 合并, 走完, 点()], 没完成],
    ['没送到以后取消又勾上', [点(), 断网, 合并, 走完, 点(), 点()], 完成],
    [
      '路上换了人',
      [点(), 点('防晒', '另一份'), 停在('去'), 合并, 走完, 换成('乙')],
      { ...完成, '甲:另一份:防晒': true },
    ],
    ['一份计划没了，别的照样送到', [点('面膜', '删掉的计划'), 点()], 完成],
  ])('%s', async (_名字, 步骤们, 结果) => {
    for (const 步骤 of 步骤们) await 步骤();
    联网();
    放行();
    await 走完();
    // Some cases end signed in as 乙, so 甲 has to return before the queue can be finished.
    登录('甲');
    await 合并离线打卡('甲');
    expect(打过的).toEqual(结果);
    expect(读取离线打卡队列('甲')).toEqual([]);
  });

  // The last number is how many changes are reported as lost. One that was sent before without an
  // answer counts as synced, although the service discards it now.
  test.each([
    ['没送过的，说没留住', [], 1],
    ['上次没等到回答的，不认得重复的服务多半已经记上了', [断网, 合并, 走完, () => 登记认得重复(false)], 0],
  ])('服务都作废：%s', async (_名, 先, 失效) => {
    for (const 步骤 of [点(), ...先]) await 步骤();
    联网();
    放行();
    await 走完();
    // Both cases meet the same answer, so only the history of the change can make the difference.
    世界.路径表.set('protocol/merge-checkins', ({ changes }) =>
      成功({ appliedOperationIds: [], discardedOperations: changes as JSON对象[] }),
    );
    await expect(合并离线打卡('甲')).resolves.toMatchObject({ 已同步数量: 1 - 失效, 已失效数量: 失效 });
    expect(读取离线打卡队列('甲')).toEqual([]);
  });

  test('一份计划服务说不清为什么，别的照样送到', async () => {
    // Each name serves as item and plan at once, giving two plans with one change apiece.
    for (const 计划 of ['怪的', '计划']) 点(计划, 计划)();
    const 照常 = 世界.路径表.get('protocol/merge-checkins');
    世界.路径表.set('protocol/merge-checkins', (体, ...其余) =>
      体.documentId === '怪的' ? { status: 'unexpected', data: '服务器内部错误' } : (照常?.(体, ...其余) ?? 拒绝('')),
    );
    await 合并离线打卡('甲');
    expect(读取离线打卡队列('甲').map(({ protocolId }) => protocolId)).toEqual(['怪的']);
  });

  test.each([
    ['协议不存在', [1, 0], 0],
    ['未登录', [0, 0], 1],
  ])('服务答“%s”：两次合并各报 %j 条失效，队列里剩 %i 条', async (原因, 失效, 剩下) => {
    点()();
    世界.路径表.set('protocol/merge-checkins', () => 拒绝(原因));
    // Merging twice shows that a vanished plan is reported lost once and then forgotten, while a
    // missing sign-in loses nothing and keeps the change queued.
    const 两次 = [await 合并离线打卡('甲'), await 合并离线打卡('甲')];
    expect(两次.map(({ 已失效数量 }) => 已失效数量)).toEqual(失效);
    expect(读取离线打卡队列('甲')).toHaveLength(剩下);
  });
});

test('没写克数的、存坏了的一条，都不连累队列里别的', async () => {
  断网();
  await 加('蛋')();
  const 键 = 'vorbel_diet_pending:甲';
  // The broken entry has a type but no record, and it goes in front so that the good one has to
  // get past it.
  localStorage.setItem(键, JSON.stringify([{ 类型: 'add' }, ...JSON.parse(localStorage.getItem(键) ?? '')]));
  await 添加饮食记录({ 名称: '茶', 热量: 0, 克数: 0, 日期, 餐次: 'snack' });
  联网();
  await 上传离线饮食队列('甲');
  // 茶 was added with 0 grams and must arrive as well.
  expect(饮食库.甲?.map(({ foodName }) => foodName)).toEqual(['蛋', '茶']);
});

test('存储满了，又没等到回答：没记住的不说存好了', async () => {
  await 加('蛋')();
  const { _id } = await 找('蛋');
  存满();
  断网();
  // Offline, a delete can only succeed by being queued; with storage full it has to fail openly.
  await expect(删除饮食记录(_id)).rejects.toThrow();
  联网();
  // With no handler the add gets no proper answer, and the full storage can't keep it either, so
  // it mustn't claim success.
  世界.路径表.delete('database');
  await expect(加('粥')()).rejects.toThrow();
});

test('以前的版本留在手机上的队列，照样送到', async () => {
  饮食库.甲 = [{ _id: '旧', foodName: '面', amount: 100 }];
  const 记录 = { foodName: '粥', _id: '新', date: 日期, amount: 200, operationId: '粥', createdAt: 1 };
  // The stored update has no operation number, only the record id and its fields, and it must
  // still be sent.
  const 存着的 = [
    { 记录, 操作编号: '粥', 类型: 'add' },
    { 字段: { updatedAt: 2, amount: 50 }, 记录id: '旧', 类型: 'update' },
  ];
  localStorage.setItem('vorbel_diet_pending:甲', JSON.stringify(存着的));
  await 上传离线饮食队列('甲');
  // The update changes the existing record in place, and the add is appended after it with its own
  // id.
  expect(饮食库.甲).toMatchObject([{ foodName: '面', amount: 50 }, 记录]);
  expect(读取饮食队列('甲')).toEqual([]);
});

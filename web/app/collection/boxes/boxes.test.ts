/*
 * Exercises layer progress, box opening, revealing and the home page status against a fake
 * service. The shared 盒子 object plays the service's state: status requests answer with it and
 * layer submissions write to it. 世界 controls the connection, by cutting it, holding traffic on the
 * way out or back, or losing answers, and records what was received. Storage, login and session
 * data start fresh before each test, since the code under test keeps state in them.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { 世界, 成功, 拒绝, 放行, 登录, 走完, 重来 } from '../../../../tests/fake-service';
import type { JSON对象, 标准接口响应 } from '../../../toolkit/contracts/envelope';
import { 重置会话数据 } from '../../shell/session/signals';
import { 清掉存储 } from '../../shell/storage-keys';
import { 保存拆层进度, 取走断签提示, 排队提交拆层进度, 补交拆层进度 } from './layer-progress';
import { 当前盒层参数 } from './reconcile';
import { 看过的绒豆, 请求开盒接口, 请求拆送的盒子接口, 请求揭晓接口 } from './requests';
import { 取可拆送盒数, 盒子可拆, 读取标记和盲盒, 读取盲盒状态, 读取盲盒进度情况, 读取首页盲盒状态 } from './status';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const 空盒子 = {
  ...{ boxNumber: 5, requiredDays: 5, displayProgress: 0, openedLayers: 0, openedToday: false, allCollected: false },
  ...{ giftBoxState: null, bonusBoxCount: 0, today: '未完成', figures: [], marks: [] },
};
const 玩偶 = {
  id: '记录',
  seriesId: 'flower-1',
  figureId: 'rose',
  obtainedAt: '2026-03-01T00:00:00Z',
  revealedAt: null,
};
const 断了: 标准接口响应 = { status: 'unexpected', data: 'TypeError: 断了' };
/**
 * A fresh copy for each test; an accepted layer submission changes `openedLayers` here and so
 * shows up in the next status read.
 */
let 盒子: typeof 空盒子;

beforeEach(() => {
  重来();
  登录('甲');
  重置会话数据();
  盒子 = { ...空盒子 };
  世界.路径表.set('collection/status', () => 成功(盒子));
  世界.路径表.set('collection/layers', ({ openedLayers }) => {
    盒子.openedLayers = Number(openedLayers);
    return 成功();
  });
  世界.路径表.set('collection/open', () => 成功({ figure: 玩偶 }));
  世界.路径表.set('collection/reveal', () => 成功());
});

/**
 * Changes the service's side first and then reads, so a row of calls plays out a row of days.
 */
async function 读(改动: Partial<typeof 空盒子> = {}) {
  Object.assign(盒子, 改动);
  const { 层视图 } = await 读取盲盒状态();
  if (!层视图) throw new Error('没有层');
  return 层视图;
}
/**
 * Saves locally before queueing, and does not wait for the submission, which lets a test step in
 * while it is still on its way.
 */
function 拆到(已拆层数: number, 上次进度: number): void {
  保存拆层进度('甲', { 盒号: 5, 已拆层数, 上次进度 });
  排队提交拆层进度({ 盒号: 5, 已拆层数, 上次进度 });
}
const 送到 = (路径: string): JSON对象[] => 世界.收到的.filter((一个) => 一个.路径.endsWith(路径)).map(({ 体 }) => 体);

describe('对账', () => {
  test('只从首页进来，第二天也有一层可拆', async () => {
    await 读({ displayProgress: 1 });
    拆到(1, 1);
    // Set directly instead of through 读, because the second day must be noticed by the home page
    // read alone.
    盒子.displayProgress = 2;
    const 盲盒 = await 读取首页盲盒状态('甲', false);
    if (!盲盒?.进度) throw new Error('没有盒子');
    expect(当前盒层参数('甲', { 状态: 盲盒.层状态, 进度: 盲盒.进度 })).toMatchObject({
      配置: { 已拆层数: 1, 可拆层数: 1 },
      进度: { 已拆层数: 1, 上次进度: 2 },
    });
  });

  // Every row starts from progress 4 with 2 layers opened. Progress 3 with 2 still opened loses a
  // chance but wraps nothing back. Opened layers falling from 2 to 1 wrap back one layer, starting
  // at index 1; falling to 0 wraps back both, starting at index 0. A new box number gives no
  // notice.
  test.each([
    [
      { displayProgress: 3, openedLayers: 2 },
      { 类型: '少机会', 起始层号: 0, 层数: 0 },
    ],
    [
      { displayProgress: 1, openedLayers: 1 },
      { 类型: '包回', 起始层号: 1, 层数: 1 },
    ],
    [
      { displayProgress: 0, openedLayers: 0 },
      { 类型: '包回', 起始层号: 0, 层数: 2 },
    ],
    [{ displayProgress: 0, openedLayers: 0, boxNumber: 6 }, null],
    [{ displayProgress: 3, openedLayers: 4, openedToday: true }, null],
    // 断了三天，又做回来两天：补上的是进度，包回去的层还包着。
    [
      { displayProgress: 3, openedLayers: 1 },
      { 类型: '包回', 起始层号: 1, 层数: 1 },
    ],
  ])('攒了四天、拆了两层，然后是 %o：提示只有一次', async (后来, 提示) => {
    await 读({ displayProgress: 4, openedLayers: 2 });
    await 读(后来);
    // The event belongs to the change, so reading the same state again reports 无.
    expect((await 读()).事件.类型).toBe('无');
    // Taking the notice also removes it, hence the null on the second call.
    expect([取走断签提示('甲'), 取走断签提示('甲')]).toEqual([提示 && { 盒号: 5, ...提示 }, null]);
  });

  test.each([
    ['补上了', 4, null],
    ['没补，只做完了今天', 3, '包回'],
  ])('漏了一天，%s：拆盒时不再说断了，或者还说', async (_, displayProgress, 提示) => {
    // The missed day lowers both numbers from 3 to 2. Reaching 4 means the missed day and today
    // both count, which withdraws the notice; reaching 3 means just today was added, so it stays.
    await 读({ displayProgress: 3, openedLayers: 3 });
    await 读({ displayProgress: 2, openedLayers: 2 });
    await 读({ displayProgress, today: '完成' });
    expect(取走断签提示('甲')?.类型 ?? null).toBe(提示);
  });

  test('自己取消了今天的勾，不说断签', async () => {
    await 读({ displayProgress: 2, today: '完成' });
    // The drop from 2 to 1 is explained by today going back to 未完成, so it is no missed day.
    expect((await 读({ displayProgress: 1, today: '未完成' })).状态.可拆层数).toBe(1);
    expect(取走断签提示('甲')).toBeNull();
  });
});

describe('拆掉的层不会长回来', () => {
  beforeEach(async () => void (await 读({ displayProgress: 3 })));

  test.each(['退出', '清缓存'] as const)('没有送到：先算上，%s以后补交', async (遇到) => {
    // Keeps the working handler so the connection can recover later in the test.
    const 收下 = 世界.路径表.get('collection/layers');
    世界.路径表.set('collection/layers', () => 断了);
    拆到(1, 3);
    拆到(2, 3);
    // Neither submission arrived, yet the local layers count: 3 earned minus 2 opened leaves 1.
    expect((await 读()).状态).toMatchObject({ 已拆层数: 2, 可拆层数: 1 });
    // The unsent progress has to survive both the clearing and the new session.
    清掉存储(遇到);
    登录('甲');
    重置会话数据();
    if (收下) 世界.路径表.set('collection/layers', 收下);
    await 读();
    expect(盒子.openedLayers).toBe(2);
    世界.收到的 = [];
    // Once delivered, the record must not be sent a second time.
    await 补交拆层进度();
    expect(世界.收到的).toEqual([]);
  });

  test('服务一时不收：先算上，不说包了回去；开盒以前再送一次，开了就不用再送', async () => {
    世界.路径表.set('collection/layers', () => 拒绝('稍后再试'));
    拆到(1, 3);
    await 补交拆层进度();
    expect([(await 读()).进度.已拆层数, 取走断签提示('甲')]).toEqual([1, null]);
    世界.收到的 = [];
    await 请求开盒接口('甲', 5);
    await 补交拆层进度();
    // The refused layer is offered again ahead of the opening, and the last 补交拆层进度 adds nothing
    // after `open`.
    expect(世界.收到的.map(({ 路径 }) => 路径.split('/').at(-1))).toEqual(['layers', 'layers', 'open']);
  });

  test.each([
    ['断了签，又做回来两天', {}],
    ['盒子在别处开了', { boxNumber: 6 }],
  ])('没网时拆的两层，服务从此不收；%s：新攒的照样拆得了，旧的不再送', async (_, 后来) => {
    世界.路径表.set('collection/layers', () => 拒绝('不收'));
    拆到(2, 3);
    await 读({ ...后来, displayProgress: 0 });
    // The two refused layers belong to a run that ended at progress 0. Subtracting them here would
    // leave nothing to open from the newly earned days.
    expect((await 读({ displayProgress: 1 })).状态.可拆层数).toBe(1);
    expect((await 读({ displayProgress: 2 })).状态.可拆层数).toBe(2);
    世界.收到的 = [];
    await 补交拆层进度();
    expect(世界.收到的).toEqual([]);
  });

  test('没网时打的卡还在路上，服务先不认这一层：留着，认了就送到', async () => {
    const 收下 = 世界.路径表.get('collection/layers');
    世界.路径表.set('collection/layers', () => 拒绝('还没攒到'));
    拆到(3, 3);
    // Progress 2 is below the three layers opened locally, but the record is kept. At progress 4
    // it counts again and leaves 4 - 3 = 1 layer.
    await 读({ displayProgress: 2 });
    if (收下) 世界.路径表.set('collection/layers', 收下);
    expect((await 读({ displayProgress: 4 })).状态).toMatchObject({ 已拆层数: 3, 可拆层数: 1 });
  });

  test('离线的副本比本机旧', async () => {
    拆到(1, 3);
    await 补交拆层进度();
    // The last status was read before the layer was opened and still says 0, so the local record
    // has to win.
    世界.断网 = true;
    expect((await 读()).进度.已拆层数).toBe(1);
  });

  test.each([
    ['开了', false],
    ['没开成', true],
  ])('%s盒子，然后断着网看首页：还拿得出它 %s', async (_, 还在) => {
    await 读({ displayProgress: 5, openedLayers: 4 });
    // 还在 doubles as input: true cuts the connection before the opening so it fails, false lets it
    // succeed.
    世界.断网 = 还在;
    await 请求开盒接口('甲', 5);
    世界.断网 = true;
    expect((await 读取首页盲盒状态('甲', false)) !== null).toBe(还在);
    世界.断网 = false;
    // Back online, the service's own state counts again: 5 earned minus 4 opened.
    expect((await 读取首页盲盒状态('甲', false))?.层状态.可拆层数).toBe(1);
  });

  test('拆之前问的状态，拆完才答', async () => {
    世界.停在 = '回';
    // Copies the state at the time of asking. Passing the shared object would let the later layer
    // slip into the held answer.
    世界.路径表.set('collection/status', () => 成功({ ...盒子 }));
    const 旧的 = 读();
    await 走完();
    // Later requests pass freely, while the status answer stays held until 放行.
    世界.停在 = null;
    拆到(1, 3);
    await 补交拆层进度();
    放行();
    expect((await 旧的).进度.已拆层数).toBe(1);
  });

  test('换了人，排着的层不以他的名义送出', async () => {
    世界.停在 = '去';
    拆到(1, 3);
    // Waits behind the first layer, so it is still unsent when the account changes.
    拆到(2, 3);
    await 走完();
    登录('乙');
    重置会话数据();
    放行();
    await 走完();
    await 补交拆层进度();
    expect(世界.收到的.filter(({ 用户id }) => 用户id === '乙')).toEqual([]);
  });
});

describe('开盒', () => {
  const 编号们 = (路径 = '/open') => 送到(路径).map(({ operationId }) => operationId);

  test('回答丢了、退出过登录，编号都不变；揭晓以后才换', async () => {
    // The service may have done the work even though its answer was lost, so a retry must repeat
    // the operation number or it could draw another figure.
    世界.丢回答 = 2;
    expect(await 请求开盒接口('甲', 5)).toEqual({ 类型: '网络失败' });
    清掉存储('退出');
    expect(await 请求开盒接口('甲', 5)).toEqual({ 类型: '成功', 绒豆: 玩偶 });
    世界.丢回答 = 2;
    expect(await 请求揭晓接口('甲', 5, '记录')).toBe(false);
    await 请求开盒接口('甲', 5);
    // A reveal that was not confirmed does not release the number either.
    expect(new Set(编号们()).size).toBe(1);
    expect(await 请求揭晓接口('甲', 5, '记录')).toBe(true);
    世界.路径表.set('collection/open', () => 成功({ figure: { ...玩偶, id: '下一只' } }));
    await 请求开盒接口('甲', 5);
    expect(new Set(编号们()).size).toBe(2);
  });

  test('先补交没送到的层；补交不成也照样去开', async () => {
    世界.路径表.set('collection/layers', () => 断了);
    拆到(4, 5);
    expect((await 请求开盒接口('甲', 5)).类型).toBe('成功');
    expect(世界.收到的.map(({ 路径 }) => 路径.split('/').at(-1))).toEqual(['layers', 'layers', 'open']);
  });

  test('上一层还在路上就拆了下一层、去开盒：两层都先送到', async () => {
    世界.停在 = '去';
    拆到(3, 5);
    await 走完();
    拆到(4, 5);
    const 开 = 请求开盒接口('甲', 5);
    await 走完();
    放行();
    await 开;
    // The last entry is the opening request, which carries no `openedLayers`.
    expect(世界.收到的.map(({ 体 }) => 体.openedLayers)).toEqual([3, 4, undefined]);
  });

  test('存储满了，最后一层没能先记下：也等它送到才去开盒', async () => {
    // With storage refusing writes, the opening cannot rely on a saved record and must wait for
    // the submission itself.
    vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
      throw new DOMException('满了', 'QuotaExceededError');
    });
    世界.停在 = '回';
    拆到(4, 5);
    const 开 = 请求开盒接口('甲', 5);
    await 走完();
    // While the layer's answer is held, the opening has not been sent.
    expect([送到('/layers').length, 送到('/open').length]).toEqual([1, 0]);
    放行();
    expect((await 开).类型).toBe('成功');
  });

  test('换了人：上一个人的场景不开他的盒子，也不以他的名义揭晓', async () => {
    登录('乙');
    expect(await 请求开盒接口('甲', 5)).toEqual({ 类型: '网络失败' });
    expect(await 请求揭晓接口('甲', 5, '记录')).toBe(false);
    expect(世界.收到的).toEqual([]);
  });

  test('旧编号开出的是别处揭晓过的：换个编号再问', async () => {
    // The first answer is already revealed, which marks the number as used up; the second is a
    // figure still to be seen.
    const 回答们 = [{ ...玩偶, id: '旧的', revealedAt: 玩偶.obtainedAt }, 玩偶];
    世界.路径表.set('collection/open-bonus', () => 成功({ figure: 回答们.shift() ?? null }));
    expect(await 请求拆送的盒子接口('甲', 0)).toEqual({ 类型: '成功', 绒豆: 玩偶 });
    expect(new Set(编号们('/open-bonus')).size).toBe(2);
  });

  test('送的盒子开了，没看是谁就关上：它还算一个；看过了才少；直接发的、在别处拆了的都不算', async () => {
    const 几个 = async () => {
      const 盲盒 = await 读取首页盲盒状态('甲', false);
      return 盲盒 && 取可拆送盒数(盲盒.数据);
    };
    世界.路径表.set('collection/open-bonus', () => 成功({ figure: 玩偶 }));
    Object.assign(盒子, { bonusBoxCount: 1, figures: [玩偶] });
    await 请求拆送的盒子接口('甲', 0);
    // One unopened box plus one figure drawn but not yet seen makes 2.
    expect(await 几个()).toBe(2);
    // Unseen figures of these series do not count as opened bonus boxes, so just the unopened one
    // remains.
    for (const seriesId of ['identity-1', '新出的']) {
      Object.assign(盒子, { figures: [{ ...玩偶, seriesId }] });
      expect(await 几个()).toBe(1);
    }
    Object.assign(盒子, { figures: [玩偶] });
    await 请求揭晓接口('甲', 0, 玩偶.id);
    expect(await 几个()).toBe(1);
    // Forgets the local reveal, so the figure looks unseen again; the refusal then shows it was
    // not drawn from a box waiting here.
    看过的绒豆.clear();
    世界.路径表.set('collection/open-bonus', () => 拒绝('没有可拆的盒子'));
    await 请求拆送的盒子接口('甲', 0);
    expect(await 几个()).toBe(1);
  });

  test('上一只的揭晓还在路上就去拆下一个：不会又是它', async () => {
    // Mimics a service that repeats its answer for a known number and draws a new figure for a new
    // one.
    const 抽过 = new Map<unknown, string>();
    世界.路径表.set('collection/open-bonus', ({ operationId }) => {
      const id = 抽过.get(operationId) ?? `第 ${抽过.size + 1} 只`;
      抽过.set(operationId, id);
      return 成功({ figure: { ...玩偶, id } });
    });
    // Never answers, so the next opening has to change its number without waiting for the
    // confirmation.
    世界.路径表.set('collection/reveal', () => new Promise(() => undefined));
    await 请求拆送的盒子接口('甲', 0);
    void 请求揭晓接口('甲', 0, '第 1 只');
    expect(await 请求拆送的盒子接口('甲', 0)).toMatchObject({ 绒豆: { id: '第 2 只' } });
  });

  // Texts become outcomes here. The last one belongs to bonus boxes and is no business failure of
  // this call, so it ends as 网络失败.
  test.each([
    ['盲盒还没攒满', { 类型: '业务失败', 原因: '盒子没攒满' }],
    ['包装还没拆完', { 类型: '业务失败', 原因: '其他' }],
    ['已集齐', { 类型: '业务失败', 原因: '已集齐' }],
    ['没有可拆的盒子', { 类型: '网络失败' }],
  ])('服务说“%s”', async (文字, 结果) => {
    世界.路径表.set('collection/open', () => 拒绝(文字));
    expect(await 请求开盒接口('甲', 5)).toEqual(结果);
  });
});

test('服务多了一种标记，没写送了几个：计划页照样有盒子', async () => {
  Object.assign(盒子, {
    bonusBoxCount: undefined,
    marks: [{ kind: '新的', businessDate: '2026-03-01', targetId: '甲' }],
  });
  const 收下 = vi.fn();
  await 读取标记和盲盒(收下);
  expect(收下).toHaveBeenCalledOnce();
});

// Expected values are whether the box can be opened, then the two fields of the progress summary;
// null means no box is shown. In the second row 5 required minus 2 earned leaves 3. In the fifth,
// a bonus box still counts after everything is collected.
test.each([
  [{ displayProgress: 2, today: '完成' }, false, [true, '能拆了', null]],
  [{ displayProgress: 2, openedLayers: 2, today: '完成' }, false, [false, '攒一格', 3]],
  [{ displayProgress: 2 }, false, [true, '还差三餐', null]],
  [{ boxNumber: 1, requiredDays: 1, displayProgress: 1 }, false, [true, '能拆了', null]],
  [{ allCollected: true, bonusBoxCount: 1, today: '完成' }, false, [true, '能拆了', null]],
  [{ allCollected: true }, false, null],
  [{ displayProgress: 2 }, true, null],
])('首页的盒子：%o，只看送的：%s', async (改动, 仅送的, 该是) => {
  Object.assign(盒子, 改动);
  const 盲盒 = await 读取首页盲盒状态('甲', 仅送的);
  expect(盲盒 && [盒子可拆(盲盒), ...Object.values(读取盲盒进度情况(盲盒))]).toEqual(该是);
});

/*
 * Checks that saved answers survive refusals, lost connections, changes made elsewhere and clocks
 * that disagree. Scenarios given to 走遍坏日子 describe an action, a reopening step, a change from
 * elsewhere and a view of the outcome; the tests after them install their own handlers in 世界.路径表
 * and follow specific cases. Both kinds run the real answer box on top of a fake service. Those
 * later tests start with 重来 and then 登录, since they share the fake's state.
 */
import { expect, test, vi } from 'vitest';
import { 走遍坏日子, type 问替身 } from '../../../../tests/bad-days';
import { 世界, 成功, 拒绝, 放行, 登录, 重来 } from '../../../../tests/fake-service';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 算上次生理期 } from '../../shell/data/periods';
import { 改写用户档案, type 用户档案, 读取用户档案 } from '../../shell/data/profiles';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 存好回答, 带上没收下的, 监听档案变化, 要重答的, 记下回答, 记忆书跟上过敏, 读取答过的经期 } from './answer-box';
import { 保存新手档案回答, 保存生理期选择, 过敏前缀 } from './answers';

// Vitest hoists these mocks above the imports, so the modules under test receive the same fake
// service for requests, network state and the native bridge.
vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));
vi.mock('../../shell/navigation/router', () => ({ 获得路由影子: () => null }));
vi.mock('../../shell/kit/toasts/short-toast', () => ({ 提示没留住: () => undefined }));

const 都读 = async (问: 问替身, collection: string) =>
  (await 问('database', { operation: 'get', collection, limit: 100 })).data;
const 档案 = async (问: 问替身) => (await 都读(问, 'user_profiles'))[0] ?? {};
const 记忆们 = async (问: 问替身) =>
  (await 问('memory/list', {})).memories.map(({ content }: { content: string }) => content).toSorted();
/**
 * Writes straight to the service, past the answer box. The views include height, so a save that
 * overwrote this 171 with older data would show.
 */
const 在别处长高 = async (问: 问替身) =>
  void (await 问('database', {
    ...{ operation: 'update', collection: 'user_profiles' },
    ...{ documentId: (await 档案(问))._id, data: { height: 171 } },
  }));

/** 没存上的过一会儿会再送。 */
const 存着 = async () => {
  const 我 = 获得当前用户id() ?? '';
  await 存好回答(我).catch(() => 存好回答(我));
};
const 说过敏 = async (allergy: string) => {
  await 保存新手档案回答(await 读取用户档案(), { exercise: '几乎不运动', sleep: '11 点前', allergy }, true);
};
const 说生理期 = async (几天前: number, 没网 = false) => {
  const 经期 = 算上次生理期(业务日期偏移(取用户业务日期(), -几天前), await 读取答过的经期());
  const 我的 = await 读取用户档案();
  // Set after the profile and periods have been read, so only the saving happens offline.
  世界.断网 = 没网;
  await 保存生理期选择(我的, { 使用: true, 规律: 'irregular', 经期 });
  await 存着().catch((错误: unknown) => {
    if (!没网) throw 错误;
  });
  世界.断网 = false;
};
/** 第一次引导里加上一次，退回来又说不用了。 */
const 加的 = { _id: '首轮加的', startDate: 取用户业务日期() };
const 不说生理期了 = async () => {
  // A null startDate with the earlier date in 原来 expresses taking back the period that was added.
  const 经期 = { _id: 加的._id, startDate: null, 原来: 加的.startDate };
  await 保存生理期选择(await 读取用户档案(), { 使用: false, 经期 });
  await 存着();
};
const 看生理期 = async (问: 问替身) => [
  (await 都读(问, 'user_menstrual_cycles')).map(({ startDate }: { startDate: string }) => startDate).toSorted(),
  (await 档案(问)).menstrual.cycleRegularity,
  (await 档案(问)).height,
];
const 看习惯 = async (问: 问替身) => {
  const { allergies, bedtime, height, onboardTasks } = await 档案(问);
  return [allergies, bedtime, height, onboardTasks?.info, await 记忆们(问)];
};

走遍坏日子({
  答昵称: {
    种子: 'new',
    做: async () => {
      await 记下回答(await 读取用户档案(), { 字段: { nickname: '小禾', gender: 'female' } });
      await 存着();
    },
    重开: 存着,
    别处: 在别处长高,
    看: async (问) => {
      const { nickname, gender, height } = await 档案(问);
      return [nickname, gender, height];
    },
  },
  说了过敏: {
    做: async () => {
      await 说过敏(`${过敏前缀}花生`);
      await 存着();
    },
    重开: 存着,
    别处: 在别处长高,
    看: 看习惯,
  },
  说了过敏又收回: {
    做: async () => {
      await 说过敏(`${过敏前缀}花生`);
      await 存着();
      await 说过敏('没有过敏');
      await 存着();
    },
    // The interruption may come before the second answer was recorded, so reopening sends what is
    // left and then gives that answer again.
    重开: async () => {
      await 存着();
      await 说过敏('没有过敏');
      await 存着();
    },
    别处: 在别处长高,
    看: 看习惯,
  },
  在我的里改了过敏: {
    写到: 'memory/add',
    做: async () => {
      // Read before the rewrite: the sentences to withdraw are derived from the old allergy.
      const 原来的 = (await 读取用户档案()) as 用户档案;
      await 改写用户档案(原来的._id, () => ({ allergies: '花生' }));
      await 记忆书跟上过敏(原来的, '花生');
      await 存着();
    },
    重开: 存着,
    别处: 在别处长高,
    看: 看习惯,
  },
  答生理期: {
    种子: 'three-months',
    做: () => 说生理期(0),
    重开: 存着,
    别处: 在别处长高,
    看: 看生理期,
  },
  生理期加了又收回: {
    种子: 'three-months',
    做: async () => {
      const 经期 = { ...加的, 原来: null };
      await 保存生理期选择(await 读取用户档案(), { 使用: true, 规律: 'irregular', 经期 });
      await 存着();
      await 不说生理期了();
    },
    重开: async () => {
      await 存着();
      await 不说生理期了();
    },
    别处: 在别处长高,
    看: 看生理期,
  },
  生理期改了又改: {
    种子: 'three-months',
    做: async () => {
      // The first date, 25 days back, is saved without a network and may still be queued when 26
      // days back replaces it.
      await 说生理期(25, true);
      await 说生理期(26);
    },
    重开: () => 说生理期(26),
    别处: 在别处长高,
    看: 看生理期,
  },
});

// Traces one refusal: the answer shows 花生 at once, the refused write brings back the account's 无,
// and the page is listed for answering again with 花生 still filled in. A successful second answer
// clears the list. Logged in as 乙, an answer for 甲's profile is rejected before anything is
// queued.
test('服务不收的回答不再当作答过，要重答，填过的还在；换了人，也不记到他名下', async () => {
  重来();
  登录('甲');
  let 收 = false;
  世界.路径表.set('database', ({ operation }) => {
    if (operation === 'get') return 成功({ data: [{ _id: '甲', allergies: '无' }] });
    return 收 ? 成功({ updated: 1 }) : 拒绝('写不下');
  });
  let 看到的: 用户档案 | null = null;
  监听档案变化((换) => {
    看到的 = 换(看到的);
  });
  await 记下回答({ _id: '甲' }, { 字段: { allergies: '花生' } });
  expect(看到的).toMatchObject({ allergies: '花生' });
  await 存好回答('甲');
  expect(看到的).toMatchObject({ allergies: '无' });
  expect([要重答的('甲'), 带上没收下的('甲', 看到的)?.allergies]).toEqual(['基本信息', '花生']);
  收 = true;
  await 记下回答({ _id: '甲' }, { 字段: { allergies: '坚果' } });
  await 存好回答('甲');
  expect([要重答的('甲'), 要重答的('乙')]).toEqual([undefined, undefined]);
  登录('乙');
  await expect(记下回答({ _id: '甲' }, { 字段: { allergies: '花生' } })).rejects.toThrow('请先登录');
});

test('存着一页时又答了几页：剩下的一次写下；服务不收其中一页，别的照样存下', async () => {
  重来();
  登录('甲');
  let 档案: JSON对象 = { _id: '甲' };
  const 写的: JSON对象[] = [];
  世界.路径表.set('database', ({ operation, data }) => {
    if (operation === 'get') return 成功({ data: [档案] });
    const { updatedAt: _时刻, profileDataChangedAt: _改过, revision: _修订, ...字段 } = data as JSON对象;
    写的.push(字段);
    // Any batch holding a nickname is refused, which forces the box to retry its pages one at a
    // time.
    if ('nickname' in 字段) return 拒绝('写不下');
    档案 = { ...档案, ...字段 };
    return 成功({ updated: 1 });
  });
  const 答 = (字段: object, 并入 = {}) => 记下回答(档案, { 字段, 并入 });
  世界.停在 = '去';
  await 答({ height: 160 });
  // The first page must be under way alone before the others are given, or all three could go out
  // in one write.
  await vi.waitFor(() => expect(世界.在途).toHaveLength(1));
  await Promise.all([
    答({ weight: 50 }, { onboardTasks: { gear: true } }),
    答({ weight: 51 }, { onboardTasks: { menstrual: true } }),
  ]);
  放行();
  await 存好回答('甲');
  const onboardTasks = { info: false, skinTest: false, menstrual: true, gear: true };
  // Two writes for three pages: weight 50 and 51 collapse to 51, and the gear and menstrual marks
  // share one group.
  expect(写的).toEqual([{ height: 160 }, { weight: 51, onboardTasks }]);

  await Promise.all([
    答({ height: 161 }),
    答({ weight: 52 }),
    答({ nickname: '小禾' }),
    答({ birthday: '2001-01-01' }),
  ]);
  await 存好回答('甲');
  expect(档案).toEqual({ _id: '甲', height: 161, weight: 52, birthday: '2001-01-01', onboardTasks });
});

test('没网时答的，晚到了也不盖掉在别处后来说的；没人动过的照样存下', async () => {
  重来();
  登录('甲');
  let 档案: JSON对象 = { _id: '甲', height: 160, weight: 50, skinConcerns: ['出油'], updatedAt: 1 };
  const 记忆: string[] = [];
  世界.路径表.set('database', ({ operation, data }) => {
    if (operation === 'get') return 成功({ data: [档案] });
    档案 = { ...档案, ...(data as JSON对象) };
    return 成功({ updated: 1 });
  });
  世界.路径表.set('memory/list', () => 成功({ memories: [] }));
  世界.路径表.set('memory/add', ({ content }) => {
    记忆.push(String(content));
    return 成功({ memory: { _id: '1', content: String(content) } });
  });
  const 看着的 = await 读取用户档案();
  世界.断网 = true;
  await 记下回答(看着的, { 字段: { height: 161, weight: 51, skinConcerns: ['痘痘'] } });
  await 说过敏('没有过敏');
  await expect(存好回答('甲')).rejects.toThrow();
  // 在另一台手机上答完了首次引导，说皮肤没什么要紧的。
  const onboardTasks = { info: true, skinTest: true, menstrual: true, gear: true };
  档案 = { ...档案, allergies: '烟酰胺', weight: 53, skinConcerns: [], onboardTasks };
  // Two days ahead, so the queued answers count as older than the profile and each member is
  // checked against what was seen.
  档案.updatedAt = Date.now() + 2 * 86_400_000;
  世界.断网 = false;
  await 存好回答('甲');
  // Height was still the seen 160, so 161 goes in; weight had moved from 50 to 53 and stays;
  // bedtime was empty, so 23:00 fills it.
  expect(档案).toMatchObject({ allergies: '烟酰胺', height: 161, weight: 53, bedtime: '23:00', onboardTasks });
  expect(档案.skinConcerns).toEqual([]);
  // Memories follow the merged profile, not the queued answer, so the allergy named is the one
  // given elsewhere.
  expect(记忆).toEqual(['对烟酰胺过敏']);
});

test('手机的钟慢了一天半，服务照自己的钟记时间：改过的回答照样算数', async () => {
  重来();
  登录('甲');
  let 档案: JSON对象 = { _id: '甲' };
  世界.路径表.set('database', ({ operation, data }) => {
    if (operation === 'get') return 成功({ data: [档案] });
    // Each write stamps the profile 36 hours ahead, so from the second round the answer looks
    // older and passes only because the current type equals the one last seen: OSPT before DSPT,
    // then DSPT before OSPT.
    档案 = { ...档案, ...(data as JSON对象), updatedAt: Date.now() + 1.5 * 86_400_000 };
    return 成功({ updated: 1 });
  });
  for (const 类型 of ['OSPT', 'DSPT', 'OSPT']) {
    await 记下回答(null, { 字段: { baumannType: 类型 }, 并入: { onboardTasks: { skinTest: true } } });
    await 存好回答('甲');
    expect(档案).toMatchObject({ baumannType: 类型, onboardTasks: { skinTest: true } });
  }
});

test('手机的钟慢了一分钟，账号上的困扰是空的一列：头一回说的照样存下', async () => {
  重来();
  登录('乙');
  // An empty list and an empty name compare equal to never seen, so both can be replaced although
  // the profile is a minute newer.
  let 档案: JSON对象 = { _id: '乙', skinConcerns: [], nickname: '', updatedAt: Date.now() + 60_000 };
  世界.路径表.set('database', ({ operation, data }) => {
    if (operation === 'get') return 成功({ data: [档案] });
    档案 = { ...档案, ...(data as JSON对象) };
    return 成功({ updated: 1 });
  });
  await 记下回答(null, { 字段: { skinConcerns: ['痘痘'], nickname: '小禾' } });
  await 存好回答('乙');
  expect(档案).toMatchObject({ skinConcerns: ['痘痘'], nickname: '小禾' });
});

test('存之前先看一眼：不给看、看不懂，回答都留着；时刻写成文字的档案照样改得了', async () => {
  重来();
  登录('甲');
  let 档案: JSON对象 = { _id: '甲', createdAt: '2026-01-01T08:00:00Z' };
  // The first read is refused and the second returns an unusable _id; both must leave the answer
  // queued until the third read works.
  const 先答的 = [拒绝('太忙'), 成功({ data: [{ _id: {} }] })];
  世界.路径表.set('database', ({ operation, data }) => {
    if (operation === 'get') return 先答的.shift() ?? 成功({ data: [档案] });
    档案 = { ...档案, ...(data as JSON对象) };
    return 成功({ updated: 1 });
  });
  await 记下回答({ _id: '甲' }, { 字段: { nickname: '小禾' } });
  await vi.waitFor(() => 存好回答('甲'));
  expect([档案.nickname, 先答的]).toEqual(['小禾', []]);
});

test('服务不说记忆是从哪来的：过敏改对了，旧的那条也不留', async () => {
  重来();
  登录('甲');
  const 档案 = { _id: '甲', allergies: '花生' };
  // The entry has no source field, yet its text equals a withdrawn sentence, so it is deleted.
  let 记忆们 = [{ _id: '旧', content: '对烟酰胺过敏' }];
  世界.路径表.set('database', ({ operation }) => 成功(operation === 'get' ? { data: [档案] } : { updated: 1 }));
  世界.路径表.set('memory/list', () => 成功({ memories: 记忆们 }));
  世界.路径表.set('memory/delete', ({ id }) => {
    记忆们 = 记忆们.filter(({ _id }) => _id !== id);
    return 成功();
  });
  世界.路径表.set('memory/add', ({ content }) => 成功({ 条数: 记忆们.push({ _id: '新', content: String(content) }) }));
  await 记忆书跟上过敏({ _id: '甲', allergies: '烟酰胺' } as 用户档案, '花生');
  await 存好回答('甲');
  expect(记忆们.map(({ content }) => content)).toEqual(['对花生过敏']);
});

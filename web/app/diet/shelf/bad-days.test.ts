/*
 * Runs two shelf edits, changing a product's role and marking it used today, through the shared
 * 走遍坏日子 scenarios against a fake service. A scenario supplies the edit (做), a competing write (别处)
 * and a view of the stored result (看); those with follow-up work also supply 重开, which sends what
 * is still queued. The helpers read through the 问 they are given, so they look at stored documents
 * and not at page state.
 */
import { vi } from 'vitest';
import { 走遍坏日子, type 问替身 } from '../../../../tests/bad-days';
import type { 装备, 装备文档 } from '../../../toolkit/contracts/api/products';
import type { 协议文档 } from '../../../toolkit/contracts/plan-document';
import { 认定用户 } from '../../../toolkit/request/call';
import { 修改装备们 } from '../../shell/data/products';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 写成后续, 后续箱, 改装备们 } from './look-again';
import { 改资料 } from './rules';

// Vitest hoists these mocks above the imports, so the modules under test receive the fake from the
// start. The three paths resolve to one and the same fake module.
vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const 最新在前 = { orderBy: { field: 'generatedAt', direction: 'desc' } };
const 读 = async (问: 问替身, collection: string) =>
  (await 问('database', { operation: 'get', collection, includeUsedUp: true, ...最新在前 })).data[0];
/**
 * days holds one task array per day; flat joins them, and a missing plan gives an empty list.
 */
const 任务们 = async (问: 问替身) =>
  ((await 读(问, 'user_protocols')) as 协议文档 | undefined)?.weeklyProtocol?.days.flat() ?? [];

/** 计划今天建议用的那一件。 */
async function 今天该用的(问: 问替身): Promise<装备> {
  const 任务 = (await 任务们(问)).find(({ linkedAssetAction }) => linkedAssetAction === '建议使用');
  const { assets } = (await 读(问, 'user_assets')) as 装备文档;
  const 那件 = assets.find(({ id }) => id === 任务?.linkedAssetId);
  // Stops at once when the sample plan names no product, since the edits below would have nothing
  // to act on.
  if (!那件) throw new Error('样例账号的计划没有提到产品');
  return 那件;
}

/** 在另一台设备上读到了每一件的成分。 */
async function 在别处补成分(问: 问替身): Promise<void> {
  const { _id, assets } = (await 读(问, 'user_assets')) as 装备文档;
  // Only ingredients differ from what was just read, and 架上的 prints them, so a lost write shows up
  // in the view.
  const data = { assets: assets.map((一件) => ({ ...一件, ingredients: ['水'] })) };
  await 问('database', { operation: 'update', collection: 'user_assets', documentId: _id, data });
}
const 架上的 = async (问: 问替身) =>
  ((await 读(问, 'user_assets'))?.assets ?? []).map(
    ({ name, role, usedToday, ingredients }: 装备) => `${name} ${role} ${usedToday} ${ingredients}`,
  );
const 架上和计划 = async (问: 问替身) => [
  await 架上的(问),
  (await 任务们(问)).filter(({ completed }) => completed).map(({ id }) => id),
];
const 我 = () => 获得当前用户id() ?? '';
const 接着做 = () => 后续箱.送出排着的(我());
const 今天用了 = async (问: 问替身) => {
  const 那件 = await 今天该用的(问);
  // One follow-up object goes both to the save and to the queue, so the two refer to the same
  // piece of work.
  const [谁, 后续] = [我(), 写成后续('打卡', 那件)];
  await 改装备们(改资料(那件.id, { usedToday: true }), 后续, 谁, 认定用户().安静取得);
  // 断在半路的，过一会儿再做一遍。
  await 后续箱.做(谁, 后续).catch(接着做);
};

走遍坏日子({
  改一件的功效: {
    做: async (问) => 修改装备们(改资料((await 今天该用的(问)).id, { role: '乳霜' })),
    别处: 在别处补成分,
    看: 架上的,
  },
  今天用了一件: { 做: 今天用了, 重开: 接着做, 别处: 在别处补成分, 看: 架上和计划 },
  计划里的那一项也要勾上: {
    ...{ 写到: 'protocol/toggle', 做: 今天用了, 重开: 接着做 },
    ...{ 别处: 在别处补成分, 看: 架上和计划 },
  },
});

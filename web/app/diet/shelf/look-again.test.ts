/*
 * Runs the follow-up box against a fake service whose shelf the tests swap between deliveries,
 * then checks which follow-ups were carried out. Fake timers decide whether an unseen save may
 * still be on its way.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 拒绝, 登录, 重来 } from '../../../../tests/fake-service';
import { type 装备, 装备模式 } from '../../../toolkit/contracts/api/products';
import { 写成后续, type 后续, 后续箱 } from './look-again';
import { 删除, type 改动, 改资料 } from './rules';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));
const 做过的: string[] = [];
// Vitest hoists these mocks above the imports; the stubs touch 做过的 only when called, and by then
// it is initialised.
vi.mock('../../shell/data/product-links', () => ({
  同步今日装备打卡: async (id: string, 用了: boolean) => void 做过的.push(`打卡 ${id} ${用了}`),
  标记协议装备已变: async (id: string) => void 做过的.push(`计划 ${id}`),
}));

const 全部 = ['甲', '乙'].map((id): 装备 => 装备模式.parse({ id, name: id, type: 'skincare' }));
const 甲 = 全部[0] as 装备;
let 架上: 装备[];

beforeEach(() => {
  重来();
  登录('我');
  vi.useFakeTimers();
  做过的.length = 0;
  // 服务写下的时间是它自己的，比这台设备慢。
  const 存着的 = () => 架上.map((一件) => ({ ...一件, updatedAt: Date.now() - 300_000 }));
  世界.路径表.set('database', () => 成功({ data: [{ _id: 'a', assets: JSON.parse(JSON.stringify(存着的())) }] }));
});

test.each<[string, 改动, () => 后续, string]>([
  ['用了', 改资料('甲', { usedToday: true }), () => 写成后续('打卡', 甲), '打卡 甲 true'],
  ['改了成分', 改资料('甲', { ingredients: ['水'] }), () => 写成后续('计划', 甲), '计划 甲'],
  ['删掉', 删除('甲'), () => 写成后续('计划', 甲), '计划 甲'],
])('页面没了，不知道%s存没存下：看见存下了才接着做，只做一次；没存下就不做', async (_名字, 改, 写, 该做的) => {
  const 再打开 = () => 后续箱.送出排着的('我');
  架上 = 全部;
  后续箱.记下('我', 写());
  // The shelf still shows the recorded version and no time has passed, so this look has to leave
  // the entry queued.
  await 再打开();
  // 还在路上的那次到了。
  架上 = 改(全部) ?? [];
  await 再打开();
  // A third look proves that the second one removed the entry.
  await 再打开();
  expect(做过的).toEqual([该做的]);

  架上 = 全部;
  后续箱.记下('我', 写());
  // 180,000 ms is beyond the 120,000 ms grace period, so an unchanged shelf now means the save
  // failed and the entry goes without running.
  vi.advanceTimersByTime(180_000);
  await 再打开();
  expect([做过的, 后续箱.排着的('我')]).toEqual([[该做的], []]);
});

test('去看的时候服务一时不答应：留着，下次再看', async () => {
  架上 = 改资料('甲', { usedToday: true })(全部) ?? [];
  const 照常 = 世界.路径表.get('database');
  世界.路径表.set('database', () => 拒绝('稍后再试'));
  后续箱.记下('我', 写成后续('打卡', 甲));
  await 后续箱.送出排着的('我');
  if (照常) 世界.路径表.set('database', 照常);
  await 后续箱.送出排着的('我');
  expect(做过的).toEqual(['打卡 甲 true']);
});

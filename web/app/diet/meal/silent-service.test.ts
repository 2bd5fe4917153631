/*
 * Checks how quiet calls and the offline food queue behave when the service is silent, slow or
 * loses an answer. Fake timers stand in for the waiting, so promises are started first, the clock
 * is moved, and only then are they awaited. The fake service supplies the answers and logs the
 * requests it receives.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 登录, 重来 } from '../../../../tests/fake-service';
import type { 契约 } from '../../../toolkit/contracts/api/contract';
import { 食物服务契约, 餐照识别契约 } from '../../../toolkit/contracts/api/food';
import { 成分表识别契约, 装备识别契约 } from '../../../toolkit/contracts/api/products';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 安静调用 } from '../../../toolkit/request/call';
import { 上传离线饮食队列, 读取饮食队列 } from '../../shell/data/diet-queue';
import { 修改饮食记录份量, 添加饮食记录, 读取饮食记录 } from '../../shell/data/diet-records';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const 日期 = '2026-03-04';
let 服务里的: JSON对象[];

beforeEach(() => {
  重来();
  登录('甲');
  vi.useFakeTimers();
  服务里的 = [];
  // The fake database holds one record at most: an add replaces it, an update merges into it, and
  // a read returns it as it is.
  世界.路径表.set('database', ({ operation, data }) => {
    if (operation === 'add') 服务里的 = [data as JSON对象];
    if (operation === 'update') 服务里的 = [{ ...服务里的[0], ...(data as JSON对象) }];
    return 成功({ data: 服务里的, updated: 1 });
  });
});

test('离线记的一餐，补传时服务不答话：改它的人不会一直等，服务好了就送到', async () => {
  世界.断网 = true;
  await 添加饮食记录({ 名称: '粥', 热量: 90, 克数: 200, 日期, 餐次: 'lunch' });
  世界.断网 = false;
  世界.停在 = '去';
  const 补传 = 上传离线饮食队列('甲');
  // After 25 seconds without an answer the upload must settle and report the network as
  // unavailable, not stay pending.
  await vi.advanceTimersByTimeAsync(25_000);
  await expect(补传).resolves.toMatchObject({ 网络不可用: true });
  // The edit starts while the service is still silent. Awaiting it before moving the clock could
  // block the test, since time passes only when advanced.
  const 改好 = 读取饮食记录(日期).then(([粥]) => 粥 && 修改饮食记录份量(粥, 100, 45));
  await vi.advanceTimersByTimeAsync(60_000);
  await 改好;
  世界.停在 = null;
  await 上传离线饮食队列('甲');
  // The queue must be empty and the record must hold 100 g, the edited amount, not the 200 g first
  // entered.
  expect([读取饮食队列('甲'), 服务里的]).toMatchObject([[], [{ foodName: '粥', amount: 100 }]]);
});

// Each row gives a label for the title, a contract and a request body that fits it.
test.each<[string, 契约, object]>([
  ['一句话', 食物服务契约, { action: 'parse', text: '一碗粥' }],
  ['再认一次的餐照', 食物服务契约, { action: 'recognize', img: 'data:image/jpeg;base64,' }],
  ['餐照', 餐照识别契约, { files: new Blob(), locale: 'zh-CN' }],
  ['产品', 装备识别契约, { files: new Blob(), locale: 'zh-CN' }],
  ['成分表', 成分表识别契约, { files: new Blob(), locale: 'zh-CN' }],
])('%s要认半分钟：只问一遍，不付两次钱', async (_名, 约, 体) => {
  // The answer comes after 30 seconds and the clock is moved by 31. A call that gave up earlier
  // and asked again would leave a second request on the same path and fail the count.
  const 慢慢答 = () =>
    new Promise<never>((答) => setTimeout(答, 30_000, 成功({ result: { success: true, foods: [] } })));
  世界.其余路径 = 慢慢答;
  const 结果 = 安静调用(约, 体 as never);
  await vi.advanceTimersByTimeAsync(31_000);
  await 结果;
  expect(世界.收到的.filter(({ 路径 }) => 路径 === 约.路径)).toHaveLength(1);
});

test('认一句话时网络闪了一下：自己再问一次', async () => {
  世界.其余路径 = () => 成功({ result: { success: true, foods: [] } });
  // One answer is lost, and the call must recover within one second of fake time without help from
  // its caller.
  世界.丢回答 = 1;
  const 结果 = 安静调用(食物服务契约, { action: 'parse', text: '一碗粥' });
  await vi.advanceTimersByTimeAsync(1000);
  await expect(结果).resolves.toMatchObject({ status: 'success' });
});

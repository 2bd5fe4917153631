import { beforeEach, expect, test, vi } from 'vitest';
import { 世界, 成功, 登录, 重来 } from '../../../../tests/fake-service';
import { type 装备, 装备模式 } from '../../../toolkit/contracts/api/products';
import { 认定用户 } from '../../../toolkit/request/call';
import { 回头再看 } from './look-again';
import { 丢掉临时的, 删除, 改资料 } from './rules';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const 原来 = ['甲', '乙'].map((id): 装备 => 装备模式.parse({ id, name: id, type: 'skincare' }));
const 临时的 = 装备模式.parse({ id: '丙', name: '丙', type: 'skincare', status: 'pending' });
let 架上: unknown;

beforeEach(() => {
  重来();
  登录('我');
  vi.useFakeTimers();
  世界.路径表.set('database', () => 成功({ data: [{ _id: 'a', assets: JSON.parse(JSON.stringify(架上)) }] }));
});

test.each([
  ['用了', 改资料('甲', { usedToday: true })],
  ['删掉', 删除('甲')],
  ['取消临时的', 丢掉临时的('丙')],
])('断网时不知道%s成没成：网回来看见成了才接着做，没成就不做', async (_名字, 改) => {
  const 全部 = [...原来, 临时的];
  const 新的 = 改(全部) ?? [];
  const 随后 = vi.fn(async () => undefined);
  for (const [留下的, 次数] of [
    [全部, 0],
    [新的, 1],
  ] as const) {
    架上 = 留下的;
    世界.断网 = true;
    回头再看({ 原来: 全部, 新的 }, 认定用户().安静取得, 随后);
    await vi.advanceTimersByTimeAsync(20_000);
    expect(随后).not.toHaveBeenCalled();
    世界.断网 = false;
    await vi.advanceTimersByTimeAsync(60_000);
    expect(随后).toHaveBeenCalledTimes(次数);
  }
});

/*
 * Hands a table of pet actions to 走遍坏日子, each with the endpoint it writes to, the action itself
 * and a view of what the service holds. The actions go through the real functions in writes and
 * chain, while the request layer below is replaced by a fake service. Failure has to surface as a
 * throw, which 成 and 水成 take care of.
 */
import { vi } from 'vitest';
import { 走遍坏日子, type 问替身 } from '../../../../tests/bad-days';
import type { 服务端宠物 } from '../../../toolkit/contracts/api/pet';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 小窝箱, 重读宠物状态 } from './chain';
import { 应用喝水, 更新宠物状态 } from './state';
import { 买装饰, 删除喝水记录, 处理菜, 收团币, 添加喝水记录 } from './writes';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));
vi.mock('../../diet/left-behind', () => ({ 要再存一次: async () => false }));
vi.mock('../../shell/kit/toasts/short-toast', () => ({ 显示短提示: vi.fn() }));
vi.stubGlobal('document', { body: null });

const 读 = (问: 问替身): Promise<服务端宠物> => 问('pet/state', {});
const 在别处喝 = (问: 问替身) => 问('pet/water/add', { amountMl: 120 });
async function 成(做: Promise<boolean>): Promise<void> {
  if (!(await 做)) throw new Error('没成');
}
/** 水先显示后送出：成没成，等链上都走完才知道。 */
async function 水成(做: (没成: () => void) => unknown): Promise<void> {
  const 没成 = vi.fn();
  做(没成);
  // A reread waits for the tail of the write queue before asking, so by now the queued cups have
  // been answered and 没成 has been called if one failed.
  await 重读宠物状态();
  if (没成.mock.calls.length > 0) throw new Error('没成');
}
const 剩下 = async (问: 问替身) => {
  const { water, feeds, coins, decorations } = await 读(问);
  // Sorting removes the order of arrival from the comparison. The default sort compares as text,
  // which is enough for a stable result.
  return [water.map(({ amountMl }) => amountMl).toSorted(), feeds.length, coins.balance, decorations.length];
};
const 一件 = (写到: string, 做: (问: 问替身) => Promise<unknown>) => ({
  写到,
  做,
  别处: 在别处喝,
  看: 剩下,
});

走遍坏日子({
  记一杯水: {
    ...一件('water/add', () => 水成((没成) => 添加喝水记录(250, null, 没成))),
    async 再改(问) {
      const { water } = await 读(问);
      // The local state takes over the service's cups first, so the deletion works on a cup with
      // an id the service issued.
      更新宠物状态(应用喝水(water));
      await 水成((没成) => 删除喝水记录(water.find(({ amountMl }) => amountMl === 250)?.id ?? '', 没成));
    },
  },
  点得快的后一下: {
    ...一件('water/add', () =>
      水成((没成) => {
        添加喝水记录(250, null, 没成);
        添加喝水记录(150, null, 没成);
      }),
    ),
    // Leaves out the first cup of 250, so the count shows the later 150 along with cups from
    // elsewhere, such as the 120.
    看: async (问) => (await 读(问)).water.filter(({ amountMl }) => amountMl !== 250).length,
    // Sends what the outbox still holds for this user.
    重开: () => 小窝箱.送出排着的(获得当前用户id() ?? ''),
  },
  删两杯里的一杯: 一件('water/delete', async (问) => {
    // Both cups go straight to the service; deleting the first by its id should leave the 200
    // alone.
    const { id } = await 问('pet/water/add', { amountMl: 300 });
    const { water } = await 问('pet/water/add', { amountMl: 200 });
    更新宠物状态(应用喝水(water));
    await 水成((没成) => 删除喝水记录(id, 没成));
  }),
  喂一样菜: 一件('pet/feed', async (问) => {
    // The dish comes from the service's own records for its business date, so the id being fed
    // exists there.
    const 查 = { operation: 'get', collection: 'diet_records', filters: { date: (await 读(问)).businessDate } };
    const [{ _id }] = (await 问('database', 查)).data;
    await 成(处理菜({ id: _id, 菜名中文: '', 菜名英文: '', 图标: 'rice', 热量: 100 }, '喂'));
  }),
  捡一枚团币: 一件('coin/collect', async (问) => {
    // The visit comes before the read because the coin is taken from the pending list that the
    // read returns.
    await 问('pet/visit', {});
    const [币] = (await 读(问)).coins.pending;
    await 成(收团币({ id: 币?.id ?? '', 来源: '', 数量: 1 }, Promise.resolve()));
  }),
  买一件装饰: {
    ...一件('shop/buy', async (问) => {
      const { shop, coins } = await 读(问);
      更新宠物状态({ 代币: coins.balance, 已拥有装饰: [] });
      await 成(买装饰({ id: shop[0]?.id ?? '', 价格: shop[0]?.price ?? 0 }));
    }),
    // 每个人的货架不同，花了多少也不同。
    看: async (问) => (await 读(问)).decorations.length,
  },
});

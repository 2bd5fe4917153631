/*
 * Describes three pet writes as cases for 走遍坏日子: placing a decoration, changing the costume and
 * making up yesterday's check-in. Each case names its endpoint, does the write, offers a competing
 * water write from elsewhere and says what to look at afterwards. Preparation goes through 问
 * directly, while the write under test goes through ./writes.
 */
import { vi } from 'vitest';
import { 走遍坏日子, type 问替身 } from '../../../../tests/bad-days';
import type { 服务端宠物 } from '../../../toolkit/contracts/api/pet';
import { 装饰位, 装饰放得下 } from '../../../toolkit/contracts/decorations';
import { 列出全部造型 } from '../../../toolkit/contracts/looks';
import { 重读宠物状态 } from './chain';
import { 换造型, 提交补签, 摆放装饰 } from './writes';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));
vi.mock('../../diet/left-behind', () => ({ 要再存一次: async () => false }));
vi.mock('../../shell/kit/toasts/short-toast', () => ({ 显示短提示: vi.fn() }));
vi.stubGlobal('document', { body: null });

const 读 = (问: 问替身): Promise<服务端宠物> => 问('pet/state', {});
/**
 * The writes resolve to false when they fail, so false becomes a throw here; otherwise a failed
 * step would pass unnoticed.
 */
async function 成(做: Promise<boolean>): Promise<void> {
  if (!(await 做)) throw new Error('没成');
}
const 一件 = (写到: string, 做: (问: 问替身) => Promise<unknown>) => ({
  写到,
  做,
  别处: (问: 问替身) => 问('pet/water/add', { amountMl: 120 }),
  // Owned decorations without a slotId are left out, so buying alone does not change the second
  // value.
  看: async (问: 问替身) => {
    const { water, decorations, costumeId, checkin } = await 读(问);
    return [water.length, decorations.filter(({ slotId }) => slotId).length, costumeId, checkin.madeupThisWeek];
  },
});

走遍坏日子({
  摆一件装饰: {
    ...一件('decoration/place', async (问) => {
      const { shop, coins } = await 读(问);
      const id = shop.find(({ price }) => price <= coins.balance)?.id ?? '';
      await 问('pet/shop/buy', { itemId: id });
      await 成(摆放装饰(装饰位.find((位) => 装饰放得下(id, 位.id))?.id ?? '', id));
    }),
    再改: async (问) => {
      const 摆着的 = (await 读(问)).decorations.find(({ slotId }) => slotId);
      await 成(摆放装饰(摆着的?.slotId ?? '', null));
    },
  },
  换一身造型: {
    ...一件('costume/set', () => 成(换造型(列出全部造型().at(-1)?.id ?? ''))),
    再改: () => 成(换造型(列出全部造型()[0]?.id ?? '')),
    种子: 'all-figures',
  },
  补签昨天: 一件('checkin/makeup', async (问) => {
    const [计划] = (await 问('database', { operation: 'get', collection: 'user_protocols' })).data;
    // This goes straight to the service, so the local pet state learns of it only through the
    // reread that follows.
    await 问('protocol/toggle', { documentId: 计划._id, itemId: 'd3-am-cleanse', completed: false });
    await 重读宠物状态();
    await 成(提交补签());
  }),
});

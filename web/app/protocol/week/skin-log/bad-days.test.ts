/*
 * Describes one scenario for 走遍坏日子: saving the day 7 picture comparison for the newest plan. The
 * steps get a function that queries the fake service, and look up the plan again each time instead
 * of sharing it.
 */
import { vi } from 'vitest';
import { 走遍坏日子, type 问替身 } from '../../../../../tests/bad-days';
import type { 协议文档 } from '../../../../toolkit/contracts/plan-document';
import { 保存第七天图片对比 } from './records';

// Vitest hoists these mocks above the imports, so the code under test meets the fake service from
// its first load.
vi.mock('../../../../toolkit/request/api-manager', () => import('../../../../../tests/fake-service'));
vi.mock('../../../../toolkit/request/network-state', () => import('../../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../../tests/fake-service'));

const 最新的计划 = async (问: 问替身): Promise<协议文档> => {
  const orderBy = { field: 'generatedAt', direction: 'desc' };
  return (await 问('database', { operation: 'get', collection: 'user_protocols', orderBy })).data[0];
};

走遍坏日子({
  记第七天的皮肤: {
    种子: 'ended-plan',
    写到: 'skin/record-save',
    迟到算没成: true,
    做: async (问) => {
      const { reportId } = await 最新的计划(问);
      const 选择们 = (['od', 'sr', 'pn', 'wt'] as const).map((维度) => ({ 维度, 分数: 3 }));
      await 保存第七天图片对比(reportId ?? '', 选择们);
    },
    别处: async (问) => {
      const { _id, weeklyProtocol } = await 最新的计划(问);
      await 问('protocol/toggle', { documentId: _id, itemId: weeklyProtocol?.days[0]?.[0]?.id, completed: false });
    },
    看: async (问) => {
      // Reads back both the day 7 record and every completed flag, so a lost save and a lost tick
      // from 别处 would each show.
      const { reportId, weeklyProtocol } = await 最新的计划(问);
      const { day7 } = await 问('skin/review', { reportId });
      return [day7, weeklyProtocol?.days.flat().map(({ completed }) => completed)];
    },
  },
});

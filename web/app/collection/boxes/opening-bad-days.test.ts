/*
 * Runs two flows, opening one layer and opening a full box, through the shared bad-day scenarios
 * against a fake service. For each, 别处 is an action from elsewhere, 做 is the user's own path
 * through the real client functions, and 看 reads back figure count, box number and opened layers.
 */
import { vi } from 'vitest';
import { 走遍坏日子, type 问替身 } from '../../../../tests/bad-days';
import { 支持的系列ids } from '../../../toolkit/contracts/collectibles';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 排队提交拆层进度, 补交拆层进度 } from './layer-progress';
import { 请求开盒接口 } from './requests';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const supportedSeriesIds = 支持的系列ids();
const 状态 = (问: 问替身) => 问('collection/status', { supportedSeriesIds });

const 共同 = {
  种子: 'given-boxes',
  别处: (问: 问替身) => 问('collection/open-bonus', { operationId: '别处', supportedSeriesIds }),
  看: async (问: 问替身) => {
    const { figures, boxNumber, openedLayers } = await 状态(问);
    return [figures.length, boxNumber, openedLayers];
  },
};

走遍坏日子({
  拆一层: {
    ...共同,
    写到: 'collection/layers',
    做: async (问) => {
      const { boxNumber: 盒号, openedLayers } = await 状态(问);
      // 上次进度 is only there for the type; the queue sends just the box number and the layer count.
      排队提交拆层进度({ 盒号, 已拆层数: openedLayers + 1, 上次进度: 0 });
      await 补交拆层进度();
    },
  },
  打开攒满的盒子: {
    ...共同,
    写到: 'collection/open',
    做: async (问) => {
      const { boxNumber } = await 状态(问);
      // 只照约定的服务，头一次可以不收。
      for (let 次 = 0; 次 < 2; 次 += 1) await 问('collection/layers', { boxNumber, openedLayers: 99 });
      const 我 = 获得当前用户id() ?? '';
      // 没听到回答的人会按重试。
      const 开了 = async () => (await 请求开盒接口(我, boxNumber)).类型 === '成功';
      // The second press reuses the stored operation id, since a network failure does not drop it.
      if (!((await 开了()) || (await 开了()))) throw new Error('没成');
    },
  },
});

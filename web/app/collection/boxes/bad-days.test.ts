/*
 * Hands two operations to 走遍坏日子: opening a bonus box and revealing the figure just drawn. Each
 * comes with the action itself, a competing opening done elsewhere, and a readout of the resulting
 * numbers.
 */
import { vi } from 'vitest';
import { 走遍坏日子, type 问替身 } from '../../../../tests/bad-days';
import { 支持的系列ids } from '../../../toolkit/contracts/collectibles';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 请求拆送的盒子接口, 请求揭晓接口 } from './requests';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const supportedSeriesIds = 支持的系列ids();

const 一件 = (写到: string, 做: (我: string, 问: 问替身) => Promise<boolean>) => ({
  种子: 'given-boxes',
  写到,
  做: async (问: 问替身) => {
    // Turns a false answer into a throw, so the failure cannot pass unnoticed.
    if (!(await 做(获得当前用户id() ?? '', 问))) throw new Error('没成');
  },
  别处: (问: 问替身) => 问('collection/open-bonus', { operationId: '别处', supportedSeriesIds }),
  看: async (问: 问替身) => {
    const { figures, bonusBoxCount } = await 问('collection/status', { supportedSeriesIds });
    const 看过的 = figures.filter(({ revealedAt }: { revealedAt: string | null }) => revealedAt);
    // The state boils down to figures owned, figures already revealed and bonus boxes left.
    return [figures.length, 看过的.length, bonusBoxCount];
  },
});

走遍坏日子({
  拆一个送的盒子: 一件('collection/open-bonus', async (我) => {
    // 没听到回答的人会按重试：得的还是那一只。
    const 拆了 = async () => (await 请求拆送的盒子接口(我, 0)).类型 === '成功';
    return (await 拆了()) || 拆了();
  }),
  收下刚拆出的: 一件('collection/reveal', async (我, 问) => {
    // Draws the figure through 问 directly, so that the reveal is the step being exercised.
    const { figure } = await 问('collection/open-bonus', { operationId: '这一只', supportedSeriesIds });
    // The second attempt runs only if the first answers false.
    return (await 请求揭晓接口(我, 0, figure.id)) || 请求揭晓接口(我, 0, figure.id);
  }),
});

/*
 * Runs profile, period and feedback writes through the shared 走遍坏日子 runner against fake services.
 * Each entry does one write with the app's own functions, makes a competing change through the raw
 * database call and reads back what the two may have touched. The helpers at the top hold the raw
 * reads and the sample data.
 */
import { readFileSync } from 'node:fs';
import { vi } from 'vitest';
import { 走遍坏日子, type 问替身 } from '../../../../tests/bad-days';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 写下上次生理期, 算上次生理期, 读取生理期记录 } from '../../shell/data/periods';
import { 改写用户档案, 读取用户档案 } from '../../shell/data/profiles';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 保存头像, 保存昵称, 切换体验优化, 反馈稿 } from './requests';
import { 改进周期资料 } from './rules';

// Vitest hoists these mocks above the imports, so the request functions imported above already get
// the fakes.
vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));
// 压缩要有画布。
vi.mock('../../shell/data/compress-photo', () => ({ 压缩照片: async (图片: Blob) => 图片 }));

const 我 = () => 获得当前用户id() ?? '';
const 都读 = async (问: 问替身, collection: string): Promise<JSON对象[]> =>
  (await 问('database', { operation: 'get', collection, limit: 100 })).data;
const 档案 = async (问: 问替身): Promise<JSON对象> => (await 都读(问, 'user_profiles'))[0] ?? {};
/**
 * Looks up the document id on each call and writes with 问 directly, bypassing the app's profile
 * functions.
 */
const 在别处改档案 = async (问: 问替身, data: object) =>
  void (await 问('database', {
    ...{ operation: 'update', collection: 'user_profiles' },
    ...{ documentId: (await 档案(问))._id, data },
  }));
const 照片 = () => new File([readFileSync('public/images/objects/camera.webp')], '图.webp', { type: 'image/webp' });
const 周期 = {
  ...{ enabled: true, cycleRegularity: 'regular', averageCycleLength: 30, averagePeriodDuration: 5 },
  ...{ dysmenorrheaLevel: 'mild', moodFluctuationLevel: null, periodAcneLevel: null, helpPreferences: [] },
};

/**
 * Sorted so the order the rows come back in does not matter.
 */
const 经期们 = async (问: 问替身) =>
  (await 都读(问, 'user_menstrual_cycles')).map(({ startDate }) => startDate).toSorted();
const 改成 = async (日期: string) => {
  const 改动 = 算上次生理期(日期, await 读取生理期记录());
  if (改动) await 写下上次生理期(改动);
};

走遍坏日子({
  改昵称: {
    写到: 'profile/update',
    迟到算没成: true,
    做: () => 保存昵称(我(), '小豆'),
    再改: () => 保存昵称(我(), '大豆'),
    // Touches height, another field of the same profile, so the readback shows whether either
    // write wiped the other.
    别处: (问) => 在别处改档案(问, { height: 171 }),
    看: async (问) => {
      const { nickname, height } = await 档案(问);
      // The nickname is read from both the profile and the account, so a write that reached just
      // one of them shows.
      return [nickname, height, (await 问('me', {})).nickname];
    },
  },
  不让看聊天: {
    写到: 'me/experience-improvement',
    做: () => 切换体验优化(false),
    再改: () => 切换体验优化(true),
    别处: (问) => 在别处改档案(问, { height: 171 }),
    看: async (问) => [(await 问('me', {})).experienceImprovementEnabled, (await 档案(问)).height],
  },
  换头像: {
    写到: 'profile/avatar',
    迟到算没成: true,
    做: () => 保存头像(照片(), null),
    别处: (问) => 在别处改档案(问, { height: 171 }),
    看: async (问) => [typeof (await 档案(问)).avatarUrl, (await 档案(问)).height],
  },
  改周期: {
    做: async () => {
      const 打开时的 = (await 读取用户档案())?.menstrual;
      // Later spreads win: stored values replace the samples, then the cycle length is forced to
      // 30. A stored 28 becomes 30 while a stored regularity stays.
      const 新的 = { ...周期, ...打开时的, averageCycleLength: 30 } as typeof 周期;
      await 改写用户档案(我(), (现在的) => ({ menstrual: 改进周期资料(新的, 打开时的, 现在的?.menstrual) }));
    },
    别处: async (问) =>
      在别处改档案(问, { menstrual: { ...((await 档案(问)).menstrual as object), periodAcneLevel: 'severe' } }),
    看: async (问) => (await 档案(问)).menstrual,
  },
  上次生理期改早一天: {
    种子: 'three-months',
    // Moves the first record one day back, for example from 2024-05-10 to 2024-05-09.
    做: async () => 改成(业务日期偏移((await 读取生理期记录())[0]?.startDate ?? '', -1)),
    别处: (问) =>
      问('database', {
        ...{ operation: 'add', collection: 'user_menstrual_cycles' },
        data: { startDate: 取用户业务日期() },
      }),
    看: 经期们,
  },
  交反馈: {
    做: () => new 反馈稿().提交('很好', [照片()]),
    别处: (问) =>
      问('database', { operation: 'add', collection: 'user_feedback', data: { content: '别的', images: [] } }),
    看: async (问) =>
      (await 都读(问, 'user_feedback')).map(({ content, images }) => [content, (images as string[]).length]).toSorted(),
  },
});

import { vi } from 'vitest';
import { 走遍坏日子, type 问替身 } from '../../../../tests/bad-days';
import { 世界 } from '../../../../tests/fake-service';
import { 记录隐私政策同意 } from '../consent/policy-record';
import { type 当前用户, 获得当前用户id } from './current-user';
import { 同步账号偏好, 更新账号偏好 } from './preferences';
import { 同步设备时区 } from './session';
import { 保存来源问卷答案, 补传来源问卷答案 } from './signup-source';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));
vi.mock('./business-day', async (读原来的) => ({
  ...(await 读原来的<typeof import('./business-day')>()),
  设备时区: () => 'America/New_York',
}));

const 我 = () => 获得当前用户id() ?? '';

/** 都不让人等，也不提示：没送到的，下次进入应用时再来。 */
const 一件 = (写到: string, 记下: () => void, 进入应用: (用户: 当前用户) => Promise<unknown>) => ({
  写到,
  做: async (问: 问替身) => {
    const token = 世界.token;
    const 用户 = await 问('me', {});
    记下();
    await 进入应用(用户);
    if (世界.token === token) await 进入应用(用户);
  },
  别处: (问: 问替身) => 问('me/experience-improvement', { enabled: false }),
  看: async (问: 问替身) => {
    const 账号 = await 问('me', {});
    const { experienceImprovementEnabled, timeZone, privacyPolicyVersion, signupSourceAnswered, preferences } = 账号;
    return [experienceImprovementEnabled, timeZone, privacyPolicyVersion, signupSourceAnswered, preferences];
  },
});

走遍坏日子({
  关掉声音: {
    ...一件(
      'me/preferences',
      () => 更新账号偏好(我(), { soundEnabled: false }),
      () => 同步账号偏好(我(), 世界.token, null),
    ),
    async 再改() {
      更新账号偏好(我(), { soundEnabled: true });
      await 同步账号偏好(我(), 世界.token, null);
    },
    重开: () => 同步账号偏好(我(), 世界.token, null),
  },
  说从哪里来: {
    ...一件(
      'me/signup-source',
      () => {
        const 答案 = { option: 'friend', otherText: '', language: 'zh-CN', answeredAt: 1, uploaded: false } as const;
        保存来源问卷答案(我(), 答案);
      },
      () => 补传来源问卷答案(我(), false),
    ),
    种子: 'new',
  },
  同意隐私政策: { ...一件('me/privacy-policy', () => undefined, 记录隐私政策同意), 种子: 'new' },
  换时区: 一件('me/time-zone', () => undefined, 同步设备时区),
});

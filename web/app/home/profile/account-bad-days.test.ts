/*
 * Hands two account operations, changing the phone number and deleting the account, to the shared
 * 走遍坏日子 runner. Each entry gives the endpoint it writes to, the action, a change made from
 * elsewhere and the state to read back.
 */
import { vi } from 'vitest';
import { 走遍坏日子, type 问替身 } from '../../../../tests/bad-days';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 删除云端账号, 确认绑定手机号 } from './requests';

vi.mock('../../../toolkit/request/api-manager', () => import('../../../../tests/fake-service'));
vi.mock('../../../toolkit/request/network-state', () => import('../../../../tests/fake-service'));
vi.mock('@capacitor/core', () => import('../../../../tests/fake-service'));

const 看 = async (问: 问替身) => {
  const 账号 = await 问('me', {});
  return 账号.phone ? [账号.phone, 账号.experienceImprovementEnabled] : 账号;
};
const 别处 = (问: 问替身) => 问('me/experience-improvement', { enabled: false });
/**
 * Incremented before use, so the first number sent is 13900000001.
 */
let 下一个号码 = 13_900_000_000;

走遍坏日子({
  换手机号: {
    写到: 'me/phone/confirm',
    做: async (问) => {
      const phone = String(++下一个号码);
      const { verificationId, testCode } = await 问('auth/sms/send', { phone });
      await 确认绑定手机号(phone, testCode, verificationId);
    },
    别处,
    // 一个号码只能给一个人：每次换的都是新的。
    看: async (问) => {
      const [phone, ...其余] = await 看(问);
      // Reduced to a yes or no because the number itself differs from one change to the next.
      return [phone.includes('139'), ...其余];
    },
    迟到算没成: true,
  },
  删除账号: {
    写到: 'deleteAccount',
    做: () => 删除云端账号(获得当前用户id() ?? '', '这一次'),
    别处,
    看,
    迟到算没成: true,
  },
});

/*
 * Describes how to bring the login page to three states, with the later ones reusing the steps of
 * the earlier.
 */
import type { 现场, 画面表 } from '../screens/state.ts';

const 同意 = ({ 按 }: 现场) => 按('同意并继续', 'Agree and continue');

async function 走到手机号(场: 现场): Promise<void> {
  await 同意(场);
  await 场.页.getByRole('checkbox').check();
  await 场.按('手机号登录', 'Sign in with phone');
}

export const 画面们 = {
  start: { 步骤: 同意, 等到: 'role=checkbox', 是起点: true },
  phone: { 手机: { 平台: 'android' }, 步骤: 走到手机号, 等到: 'role=textbox' },
  code: {
    async 步骤(场) {
      await 走到手机号(场);
      // 同一个号码不能连着要验证码。
      await 场.页.getByRole('textbox').fill(`139${String(Date.now()).slice(-8)}`);
      await 场.按('发送验证码', 'Send code');
    },
    等到: '[autocomplete="one-time-code"]',
  },
} satisfies 画面表;

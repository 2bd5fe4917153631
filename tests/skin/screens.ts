/*
 * Describes the skin test's screens and the first greeting. 测肤里 gives the shared start, and the
 * step functions walk from there to the wanted screen.
 */
import type { 现场, 画面状态, 画面表 } from '../screens/state.ts';

/** 对比图读出来时，名称和说明之间多一个逗号。 */
const 免检 = { 'label-content-name-mismatch': '.skin-picture-choice' };

const 测肤里 = (等到: string, 步骤?: (场: 现场) => Promise<unknown>): 画面状态 => ({
  种子: 'mid-plan',
  地址: '/#skin-test',
  免检,
  ...(步骤 && { 步骤 }),
  等到,
});

/** 用对比图答上几题，每题选最后一项。 */
const 答了 =
  (题数: number) =>
  async ({ 页 }: 现场) => {
    await 页.locator('.skin-entry').last().click();
    // Waits for the page showing this question number before clicking, so a quick click can't land
    // on the previous one. 答了(4) answers questions 0 to 3 and stops at the next; 答了(7) reaches the
    // result.
    for (let 题 = 0; 题 < 题数; 题 += 1)
      await 页.locator(`.skin-flow-page:has([aria-valuenow="${题}"]) button[aria-pressed]:enabled`).last().click();
  };

const 开相机 = async ({ 页, 按 }: 现场) => {
  // The first entry leads to the camera, the last one to the pictures.
  await 页.locator('.skin-entry').first().click();
  await 按('同意并继续', 'Agree and continue');
};

const 打过招呼 = {
  种子: 'new',
  // 盖在底下的首页：它的卡片读出来是整句话。
  免检: { 'label-content-name-mismatch': '.home-onboarding' },
  async 步骤({ 按 }: 现场) {
    await 按('同意并继续', 'Agree and continue');
    await 按('你好 Mirvo！', 'Hi Mirvo!');
  },
} as const;

export const 画面们 = {
  camera: { ...测肤里('.skin-camera-shutter:enabled', 开相机), 摄像头: true },
  'basic-profile': {
    ...打过招呼,
    // The failing rule is in place before the greeting is answered.
    准备: ({ 站点, 说 }) =>
      站点.控制('rules', { path: 'onboarding/complete', fault: 'fail', text: 说('出错了', 'Failed') }),
    等到: '.meet-field',
  },
  intro: { ...打过招呼, 等到: '.fi-phone' },
  entry: 测肤里('.skin-entry'),
  't-zone': 测肤里('.skin-pictures', 答了(0)),
  cheeks: 测肤里('.skin-three', 答了(1)),
  question: 测肤里('.skin-question-options', 答了(4)),
  result: 测肤里('.skin-flow-primary:enabled', 答了(7)),
} satisfies 画面表;

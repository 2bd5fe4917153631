/*
 * Describes the wardrobe's screens and one room screen with a costume on. 穿着 sets the costume
 * through the service before the page opens and waits for the model to be drawn.
 */
import type { Page } from 'playwright';
import { 关掉WebGL } from '../helpers.ts';
import { 在小窝 } from '../nest/screens.ts';
import type { 布景, 画面状态, 画面表 } from '../screens/state.ts';

export const 穿上 = (costumeId: string) => (场: 布景) => 场.站点.请求('pet/costume/set', { costumeId }, 场.令牌);

/** 模型都下载完，又画过几帧。 */
async function 等模型(页: Page): Promise<void> {
  await 页.waitForLoadState('networkidle');
  await 页.evaluate(async () => {
    // 45 frames are about three quarters of a second on a 60 Hz screen.
    for (let 帧 = 0; 帧 < 45; 帧 += 1) await new Promise(requestAnimationFrame);
  });
}

/**
 * 更多 is spread last, so a screen can replace the seed, the preparation or the whole step.
 */
const 穿着 = (造型id: string, 更多: Partial<画面状态> = {}): 画面状态 => ({
  种子: 'all-figures',
  地址: '/#wardrobe',
  准备: 穿上(造型id),
  async 步骤({ 页 }) {
    await 页.locator('.主按钮').waitFor();
    await 等模型(页);
  },
  等到: '.主按钮',
  ...更多,
});

export const 画面们 = {
  costume: 穿着('costume/skincare-1/moonlight-peptide'),
  figure: 穿着('flower-1/sakura'),
  plain: 穿着('original', { 种子: 'mid-plan' }),
  flat: 穿着('costume/dessert-1/macaron-compact', {
    // Replaces the usual step, which would wait for a drawn model. The reload follows 关掉WebGL so
    // that the page starts without it.
    async 步骤({ 页, 按 }) {
      await 关掉WebGL(页);
      await 页.reload();
      await 按('下一件', 'Next look');
    },
    等到: '.替身',
    预期错误: /WebGL/,
  }),
  failed: 穿着('original', {
    准备: ({ 站点 }) => 站点.控制('rules', { path: 'collection/status', fault: 'fail' }),
    等到: '.没读到',
    预期错误: /请求错误/,
  }),
  worn: 在小窝('.舞台画布', ({ 页 }) => 等模型(页), {
    种子: 'all-figures',
    准备: 穿上('costume/identity-1/little-chef'),
  }),
} satisfies 画面表;

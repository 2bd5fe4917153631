/*
 * Lists the blind-box screens for the screen walk: how to reach one and which selector shows it
 * has arrived. The flat ones share 平面的, which switches WebGL off, reloads, taps the box on the
 * home page and then runs the entry's own step.
 */
import { 关掉WebGL } from '../helpers.ts';
import type { 现场, 画面状态, 画面表 } from '../screens/state.ts';
import { 点首页的盒子, 等开场 } from './scene.ts';

const 点盒子 = ({ 按 }: 现场) => 按('点一下拆开', 'Tap to open');

/** 没有 WebGL 的设备上，从首页进来。 */
const 平面的 = (
  种子: NonNullable<画面状态['种子']>,
  等到: string,
  然后?: (场: 现场) => Promise<unknown>,
): 画面状态 => ({
  种子,
  async 步骤(场) {
    await 关掉WebGL(场.页);
    // Loads again, so that the page starts up without WebGL.
    await 场.页.reload();
    await 点首页的盒子(场.页);
    await 然后?.(场);
  },
  等到,
  预期错误: /WebGL|拆盒|请求错误/,
});

export const 画面们 = {
  wrapped: { 种子: 'three-months', 步骤: ({ 页 }) => 点首页的盒子(页).then(() => 等开场(页)), 等到: '.撕环.显示' },
  // 收着一只没看过的玩偶：一进展柜就演它。
  outfit: {
    种子: 'unrevealed',
    地址: '/#cabinet',
    步骤: async ({ 页, 按 }) => {
      await 页.locator('.翻面提示.显示').waitFor();
      await 按('点一下翻开', 'Tap to flip');
      await 页.locator('.穿搭面板.显示').waitFor();
    },
    等到: '.穿搭主钮',
    // 底下展柜的整条栏是一个按钮：名称只念到标题，其余的字是它的说明。
    免检: { 'label-content-name-mismatch': '.盲盒栏' },
  },
  'flat-wrapped': 平面的('five-day-box', '.状态条', 点盒子),
  'flat-torn': 平面的('three-months', '.绒豆台词.显示', 点盒子),
  'flat-card': 平面的('given-boxes', '.降级卡', 点盒子),
  'flat-result': 平面的('given-boxes', '.界面.显示', async (场) => {
    await 点盒子(场);
    await 场.按('点一下翻开', 'Tap to flip');
  }),
  'flat-failed': {
    ...平面的('mid-plan', '.错误卡', 点盒子),
    // Opening the box fails on the site, so the tap ends at the error card.
    准备: ({ 站点 }) => 站点.控制('rules', { path: 'collection/open', fault: 'fail' }),
  },
} satisfies 画面表;

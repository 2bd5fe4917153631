/*
 * Lists the cabinet screens for the screen walk. 在展柜 supplies the address and the exemption, and
 * the entries add a seed, the steps and the selector to wait for.
 */
import { 关掉WebGL } from '../helpers.ts';
import type { 现场, 画面状态, 画面表 } from '../screens/state.ts';
import { 柜子, 点剪影, 等玩偶 } from './cabinet.ts';

const 在展柜 = (种子: NonNullable<画面状态['种子']>, 等到: string, 步骤: (场: 现场) => Promise<unknown>): 画面状态 => ({
  种子,
  地址: '/#cabinet',
  步骤,
  等到,
  // 整条栏是一个按钮：名称只念到标题，其余的字是它的说明。
  免检: { 'label-content-name-mismatch': '.盲盒栏' },
});

export const 画面们 = {
  some: 在展柜('three-months', '.气泡云朵', ({ 页 }) => 等玩偶(页, 4)),
  empty: 在展柜('mid-plan', '.盖布', ({ 页 }) => 等玩偶(页, 0)),
  gifts: 在展柜('given-boxes', '.绒豆台词.显示', async ({ 页 }) => {
    await 等玩偶(页, 1);
    await 点剪影(页, 柜子(页, 'dessert-1'));
  }),
  'no-plan': 在展柜('no-plan', '.提示气泡:enabled', async ({ 页, 按 }) => {
    await 按('知道了', 'Got it');
    await 等玩偶(页, 0);
  }),
  'no-plan-flat': {
    ...在展柜('no-plan', '.提示替身:visible', async ({ 页, 按 }) => {
      // The visit starts on about:blank, so WebGL is already off when the cabinet first loads.
      await 关掉WebGL(页);
      await 页.goto('/#cabinet');
      await 按('知道了', 'Got it');
    }),
    地址: 'about:blank',
    预期错误: /WebGL/,
  },
  full: 在展柜('all-figures', '.气泡云朵', async ({ 页, 按 }) => {
    // The first cabinet holds six figures, the next one twelve.
    await 等玩偶(页, 6);
    await 按('下一个系列', 'Next series');
    await 等玩偶(页, 12);
  }),
  failed: {
    ...在展柜('three-months', '.栏说明', ({ 页 }) => 等玩偶(页, 0)),
    // The request is answered but carries empty data, a different case from a failed one.
    准备: ({ 站点 }) => 站点.控制('rules', { path: 'collection/status', fault: 'answer', data: {} }),
    预期错误: /collection\/status/,
  },
} satisfies 画面表;

import type { 布景, 现场, 画面状态, 画面表 } from '../screens/state.ts';

const 我的 = (等到: string, 步骤?: (场: 现场) => Promise<unknown>): 画面状态 => ({
  种子: 'three-months',
  地址: '/#profile',
  等到,
  ...(步骤 && { 步骤 }),
});

const 写一站 = ({ 站点, 令牌 }: 布景, milestone: number, 内容: object) => {
  const content = {
    energy: 2,
    title: '',
    direction: 'rest',
    less: [],
    more: [],
    template: 'story',
    showWords: true,
    showEnergy: true,
    showDay: true,
    ...内容,
  };
  return 站点.请求(
    'journey',
    { request: { operation: 'save', milestone, expectedVersion: 0, content, photoId: null } },
    令牌,
  );
};
const 出发过 = (景: 布景) =>
  写一站(景, 0, { words: 景.说('明明很累，却舍不得睡。', 'So tired, and still not going to bed.') });

export const 画面们 = {
  body: 我的('.profile-tile'),
  skin: 我的('.profile-report h1', ({ 按 }) => 按('查看肤质', 'View')),
  habits: 我的('.profile-choice >> nth=0', async ({ 按, 页 }) => {
    await 按('习惯', 'Habits');
    await 页.locator('.profile-rows .kit-row').nth(2).click();
  }),
  health: { ...我的('.profile-pair + .profile-note', ({ 按 }) => 按('健康', 'Health')), 手机: {} },
  period: 我的('role=combobox', async ({ 按 }) => {
    await 按('健康', 'Health');
    await 按('修改生理期', 'Edit period');
  }),
  settings: 我的('.profile-detail', ({ 按 }) => 按('账户与设置', 'Account & settings')),
  'journey-start': { 种子: 'mid-plan', 地址: '/#journey', 等到: '.journey textarea' },
  'journey-waiting': {
    种子: 'mid-plan',
    地址: '/#journey',
    准备: 出发过,
    等到: '.journey-gauge',
    // 罐子上的数字和底下的“第几天”只念一遍。
    免检: { 'label-content-name-mismatch': '.journey-node' },
  },
} satisfies 画面表;

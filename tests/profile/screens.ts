/*
 * Describes how to reach each profile and journey state: an account seed, an address, optional
 * steps and a selector that shows the page is ready. Journey states that need a past write their
 * entries straight to the site through its API, with the clock moved to give them the right age.
 */
import type { 布景, 现场, 画面状态, 画面表 } from '../screens/state.ts';

/**
 * The steps key is left out entirely when no function is given, rather than being set to
 * undefined.
 */
const 我的 = (等到: string, 步骤?: (场: 现场) => Promise<unknown>): 画面状态 => ({
  种子: 'three-months',
  地址: '/#profile',
  等到,
  ...(步骤 && { 步骤 }),
});

/**
 * Fields in `内容` come last and replace the defaults, so callers pass only what matters to them.
 */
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
/** 一周前出发，今天也写过了。 */
async function 走完一周(景: 布景): Promise<void> {
  await 景.站点.控制('clock', { offset: -7 * 86_400_000 });
  await 出发过(景);
  // The clock must return before the second entry is written, or both would carry the same day
  // instead of being seven days apart.
  await 景.站点.控制('clock', { offset: 0 });
  const 一句 = 景.说('把夜晚还给自己', 'Phone down. Night mine.');
  await 写一站(景, 7, { words: 一句, title: 一句, energy: 4 });
}

export const 画面们 = {
  body: 我的('.profile-tile'),
  skin: 我的('.profile-report h1', ({ 按 }) => 按('查看肤质', 'View')),
  habits: 我的('.profile-choice >> nth=0', async ({ 页 }) => {
    await 页.getByRole('radio').nth(1).check();
    await 页.locator('.profile-rows .kit-row').nth(2).click();
  }),
  health: { ...我的('.profile-pair + .profile-note', ({ 页 }) => 页.getByRole('radio').last().check()), 手机: {} },
  period: 我的('role=combobox', async ({ 按, 页 }) => {
    await 页.getByRole('radio').last().check();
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
  'journey-share': {
    种子: 'mid-plan',
    地址: '/#journey',
    准备: 走完一周,
    步骤: async ({ 按, 页 }) => {
      await 按('查看这次回顾', 'Open this check-in');
      await 按('下一步', 'Next');
      await 页.getByRole('checkbox').check();
      await 按('看看我的分享卡', 'See my share card');
    },
    // 画好了才能确认。
    等到: '.preview ~ .journey-check input:enabled',
  },
} satisfies 画面表;

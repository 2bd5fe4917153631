/*
 * Describes the screens around a finished day, past guides and the review of an ended plan. 庆祝 and
 * 往期 build families of screens that differ in how far their steps go, while the last two are
 * written out on their own.
 */
import { 答过安全确认 } from '../generation/settings.ts';
import { 下午 } from '../helpers.ts';
import type { 现场, 画面状态, 画面表 } from '../screens/state.ts';
import { 任务, 做完, 没吃晚餐 } from './steps.ts';

/** 日子、分组和任务读出来的是整句话，不是上面写的那几个字。 */
const 免检 = {
  'label-content-name-mismatch':
    '[data-focus^="day-"], [data-focus^="group-"], [data-task-id] > button, .skin-picture-choice',
};

/**
 * The final selector skips screens that are hidden or still hold a disabled control, so it matches
 * only the one ready for use.
 */
const 庆祝 = (第几屏: number, 等到: string): 画面状态 => ({
  种子: 'three-months',
  时刻: 下午,
  地址: '/#protocol',
  async 准备({ 站点, 令牌 }) {
    await 没吃晚餐(站点, 令牌);
    // Leaves d4-pm-cream open; ticking it in the step below is what starts the celebration.
    await 做完(站点, 令牌, 3, 'pm-cream');
  },
  async 步骤({ 页, 按 }) {
    await 任务(页, 'd4-pm-cream').click();
    // slice decides how many screens are passed: 0 stays on the cards, 1 continues past them, 2
    // also passes the strip.
    for (const 这一屏 of ['.cheer-cards', '.cheer-strip'].slice(0, 第几屏)) {
      await 页.locator(这一屏).waitFor();
      await 按('继续', 'Continue');
    }
  },
  等到: `.cheer-screen:not([aria-hidden], :has([aria-disabled])) ${等到}`,
  免检,
});

const 往期 = (等到: string, 然后?: (场: 现场) => Promise<unknown>): 画面状态 => ({
  种子: 'three-months',
  地址: '/#profile',
  async 步骤(场) {
    await 场.按('我的皮肤说明书', 'My skin guides');
    await 然后?.(场);
  },
  等到,
});
/**
 * nth counts from zero, so this opens the second row of the history.
 */
const 打开上一期 = ({ 页 }: 现场) => 页.locator('.history-rows button').nth(1).click();

export const 画面们 = {
  history: 往期('.history-rate'),
  'past-guide': 往期('.guide-screen', 打开上一期),
  'past-review': 往期('.review-pair', async (场) => {
    await 打开上一期(场);
    await 场.页.getByRole('button', { name: /查看本期复盘|View review/ }).click();
  }),
  'day-done': 庆祝(0, '.cheer-cards'),
  streak: 庆祝(1, '.cheer-strip'),
  box: 庆祝(2, '.cheer-steps'),
  'log-drawer': {
    种子: 'ended-plan',
    时刻: 下午,
    地址: '/#protocol',
    async 步骤({ 页 }) {
      // The seventh day, matching the d7 task on the next line.
      await 页.locator('.protocol-days button').nth(6).click();
      await 任务(页, 'd7-skin-record').click();
    },
    等到: '.week-checks',
    免检,
  },
  review: {
    种子: 'ended-plan',
    地址: '/#protocol',
    准备: ({ 站点, 令牌 }) => 答过安全确认(站点, 令牌),
    async 步骤({ 页, 按 }) {
      await 页.locator('.protocol-generate').click();
      await 按('开始', 'Start');
      await 按('和上次一样，没变', 'Same as last time');
      await 按('下一步', 'Next');
      await 按('开始生成', 'Build my guide');
      await 按('同意并继续', 'Agree and continue');
      // Goes diagonally: first choice in the first group, second in the second, third in the
      // third. Each group thus shows a different choice pressed.
      for (const 序 of [0, 1, 2]) await 页.locator('.review-choices').nth(序).getByRole('button').nth(序).click();
    },
    等到: '.review-worse[aria-pressed="true"]',
    免检,
  },
} satisfies 画面表;

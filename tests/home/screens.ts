/*
 * Lists the states of the home page, its notices and its tutorials as data for the screen checks.
 * Preparation changes the account through the service, steps then act on the page, and the
 * selector says when the screen is ready. Small builders cover accounts without a plan and
 * accounts whose plan has just arrived.
 */
import type { 现场, 画面状态, 画面表 } from '../screens/state.ts';
import { 写完说明书, 开始写说明书, 拿走一件, 采纳 } from './set-up.ts';

/** 卡片的名字是规定好的一句话，不照抄上面所有的字。 */
const 免检 = {
  'label-content-name-mismatch': '.home-week, .home-onboarding-clickable, .notice-item, .kit-row, [data-notice-bell]',
};
const 许可们 = { 通知: 'granted', 定位: 'granted', 麦克风: 'prompt', 健康: 'prompt', 跟踪: 'prompt' } as const;
const 按铃铛 = ({ 页 }: 现场) => 页.locator('[data-notice-bell]').click();

/**
 * Several of these states wait for the same selector and differ only in how far the guide got
 * beforehand. The preparation key is left out entirely when none is given.
 */
const 还没计划 = (等到: string, 准备?: 画面状态['准备']): 画面状态 => ({
  种子: 'no-plan',
  等到,
  ...(准备 && { 准备 }),
});

/** 计划在后台排好了，人还没看。 */
const 新计划 = (按几下: number): 画面状态 => ({
  种子: 'no-plan',
  // The draft has to be finished first, because accepting it needs the number that finishing
  // returns.
  准备: async ({ 站点, 令牌, 英文 }) => 采纳(站点, 令牌, await 写完说明书(站点, 令牌, 'guide-quick', 英文)),
  async 步骤({ 页, 站点, 令牌 }) {
    const { data } = await 站点.请求<{ id: string }>('me', {}, 令牌);
    // The mark lives in the browser, so it can be written only once a page is open, and the reload
    // lets the app start with it.
    await 页.evaluate((id) => localStorage.setItem(`vorbel_plan_unseen:${id}`, 'unseen'), data.id);
    await 页.reload();
    // One press stays inside the gift scene; three presses lead out to the home page, where the
    // box peeks in. The selector below is chosen by the same number.
    for (let 次 = 0; 次 < 按几下; 次 += 1) await 页.locator('.gift-stage > .kit-button').click();
  },
  等到: 按几下 < 3 ? '.gift-stage' : '.home-box-peek',
  免检,
});

export const 画面们 = {
  'mid-plan': { 种子: 'mid-plan', 等到: '.home-box-hit', 免检 },
  summer: { 种子: 'three-months', 手机: { 许可们 }, 时刻: '2027-07-01T09:00:00+08:00', 等到: '.home-uv', 免检 },
  new: {
    种子: 'new',
    手机: {},
    async 步骤({ 按, 页 }) {
      // 新账号还没同意过现行的隐私政策。
      await 按('同意并继续', 'Agree and continue');
      await 页.locator('.flow-layer .guided-page').waitFor();
      // Going back closes the layer that opens after consent. Waiting until it has left keeps it
      // out of the screen being checked.
      await 页.goBack();
      await 页.locator('.flow-layer').waitFor({ state: 'detached' });
    },
    等到: '.home-onboarding-clickable',
    免检,
  },
  ready: 还没计划('.home-plan-primary'),
  writing: 还没计划('.home-card-busy', ({ 站点, 令牌 }) => 开始写说明书(站点, 令牌, 'guide-slow')),
  draft: 还没计划('.home-plan-primary', ({ 站点, 令牌 }) => 写完说明书(站点, 令牌)),
  failed: 还没计划('.home-plan-primary', ({ 站点, 令牌 }) => 写完说明书(站点, 令牌, 'guide-fails')),
  stale: {
    种子: 'mid-plan',
    async 准备({ 站点, 令牌 }) {
      await 写完说明书(站点, 令牌);
      // The order matters: taking an item away before the guide was written would leave the draft
      // matching the shelf.
      await 拿走一件(站点, 令牌);
    },
    等到: '[data-focus="plan-2"]',
    免检,
  },
  gift: 新计划(1),
  'gift-home': 新计划(3),
  notices: { 种子: 'three-months', 步骤: 按铃铛, 等到: '.notice-item', 免检 },
  notice: {
    种子: 'mid-plan',
    async 步骤(场) {
      await 按铃铛(场);
      await 场.页.locator('.notice-item').first().click();
    },
    等到: '.notice-text',
    免检,
  },
  tutorials: { 种子: 'mid-plan', 步骤: ({ 按 }) => 按('教学清单', 'Tutorials'), 等到: '.tutorial-screen', 免检 },
  tutorial: {
    种子: 'mid-plan',
    async 步骤({ 按 }) {
      await 按('教学清单', 'Tutorials');
      await 按('练习首页新手教学', 'Practice Home Tutorial');
      await 按('下一步', 'Next');
    },
    等到: 'text=/记在这里|goes here/',
    免检,
  },
  tour: {
    种子: 'mid-plan',
    地址: '/#guide',
    // The tour opens on its first dot, so one press makes the second one current.
    步骤: ({ 按 }) => 按('下一步', 'Next'),
    等到: '.tour-dots [data-current]:nth-child(2)',
  },
} satisfies 画面表;

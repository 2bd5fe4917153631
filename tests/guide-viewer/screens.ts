/*
 * Describes the skin guide's screens as data: a seed account, optional preparation, the steps to
 * reach the screen and the selector that shows it has arrived. One builder opens the current guide
 * from the plan page and turns to a given page; another first has a new draft written and starts
 * from the home page. Preparation talks to the service, while steps act on the page.
 */
import { 写完说明书 } from '../home/set-up.ts';
import type { 现场, 画面状态, 画面表 } from '../screens/state.ts';
import { 回到首次引导 } from './drafts.ts';

/** 从计划页打开本期的说明书，翻到第几张。 */
const 说明书里 = (第几张: number, 然后?: (场: 现场) => Promise<unknown>, 等到 = '.deck-live'): 画面状态 => ({
  种子: 'mid-plan',
  地址: '/#protocol',
  // The dot index counts from zero, so 说明书里(3) presses the fourth dot. The extra step comes last
  // because it acts on elements of the page just turned to.
  async 步骤(场) {
    await 场.按('看本期皮肤说明书', 'View this plan’s skin guide');
    await 场.页.locator('.deck-dots button').nth(第几张).click();
    await 然后?.(场);
  },
  等到,
  // 盖在底下的计划页：它的按钮读出来是整句话。
  免检: { 'label-content-name-mismatch': '[data-focus^="day-"], [data-focus^="group-"], [data-task-id] > button' },
});

/** 首页盖在底下，它的卡片也是整句话。 */
const 首页免检 = { 'label-content-name-mismatch': '.home-week, .home-onboarding-clickable, [data-notice-bell]' };

const 草稿 = (种子: 'mid-plan' | 'no-plan', 等到: string, 步骤: (场: 现场) => Promise<unknown>): 画面状态 => ({
  种子,
  准备: ({ 站点, 令牌, 英文 }) => 写完说明书(站点, 令牌, 'guide-quick', 英文),
  步骤,
  等到,
  免检: 首页免检,
});
const 看草稿 = ({ 按 }: 现场) => 按('查看说明书', 'Open my skin guide');
/**
 * Shared by the usage and verdict screens: the draft has to be open before its dots can be
 * pressed.
 */
async function 看用法(场: 现场) {
  await 看草稿(场);
  await 场.页.locator('.deck-dots button').nth(3).click();
  await 场.页.locator('.guide-grid').scrollIntoViewIfNeeded();
}

export const 画面们 = {
  status: 说明书里(0),
  why: 说明书里(1),
  term: 说明书里(1, ({ 页 }) => 页.locator('.guide-term').first().click(), '.guide-sheet'),
  goals: 说明书里(2),
  routine: 说明书里(3),
  week: 说明书里(3, ({ 页 }) => 页.locator('.guide-week').scrollIntoViewIfNeeded()),
  cautions: 说明书里(4),
  basic: {
    ...说明书里(3, ({ 页 }) => 页.locator('.guide-product button').first().click(), '.guide-sheet'),
    // The allergy and the pregnancy answer are both saved before generateProtocol is called, so
    // the plan is requested with them already on record.
    async 准备({ 站点, 令牌, 说 }) {
      const 函数 = (name: string, data: object) => 站点.请求('call-function', { name, data }, 令牌);
      const { id } = (await 站点.请求<{ id: string }>('me', {}, 令牌)).data;
      const 过敏 = {
        operation: 'update',
        collection: 'user_profiles',
        documentId: id,
        data: { allergies: 说('燕麦', 'oat') },
      };
      await 站点.请求('database', 过敏, 令牌);
      // These four stay false so that pregnancy is the one positive answer in the screening.
      const 其余 = { acneMedication: false, activeCondition: false, recentProcedure: false, severeLesion: false };
      await 函数('saveGenerationSettings', {
        categories: ['护肤'],
        safetyScreen: { ...其余, pregnancy: true, confirmedAt: Date.now() },
      });
      await 函数('generateProtocol', { locale: 说('zh-CN', 'en-US') });
    },
  },
  usage: 草稿('mid-plan', '.deck-live .guide-grid', 看用法),
  verdict: 草稿('mid-plan', '.guide-choice', async (场) => {
    await 看用法(场);
    // Pressing the first product's button brings up the choices that this state waits for.
    await 场.页.locator('.guide-product button').first().click();
  }),
  first: 草稿('no-plan', '.sign-frame .deck-live', (场) => 回到首次引导(场, 'flow')),
  preview: { 种子: 'mid-plan', 步骤: (场) => 回到首次引导(场, 'tutorial'), 等到: '.preview-step img', 免检: 首页免检 },
} satisfies 画面表;

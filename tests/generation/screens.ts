/*
 * Describes the screens of plan generation as a table: each entry says which account to start
 * from, how to prepare the site, which buttons to press and which element shows that the screen is
 * there. 重新生成 builds the entries for a running plan, 头一回 those for a guided first plan, and 收尾
 * those for the steps after the plan is made. The first two cut their presses from the same
 * ordered list, 到生成. Labels come in Chinese and English, so the same steps work in both languages.
 */
import { 每用户存储键, 用户键 } from '../../web/app/shell/storage-keys.ts';
import { 项目标识 } from '../../web/toolkit/contracts/identity.ts';
import type { 现场, 画面状态, 画面表 } from '../screens/state.ts';
import { 答过安全确认 } from './settings.ts';

type 按钮字 = [中文: string, 英文: string];
const 下一步: 按钮字 = ['下一步', 'Next'];
const 同意: 按钮字 = ['同意并继续', 'Agree and continue'];
const 同意了: 按钮字[] = [同意, ['认识一下', 'Say hello']];
/**
 * The order matters because entries refer to it by count and position; inserting a button shifts
 * every number passed to 重新生成 and the slice in 头一回.
 */
const 到生成: 按钮字[] = [
  ['重新生成', 'Regenerate'],
  ['开始', 'Start'],
  ['和上次一样，没变', 'Same as last time'],
  下一步,
  ['开始生成', 'Build my guide'],
  同意,
];

/** 计划进行到一半的人重新生成，按过前几个按钮。 */
const 重新生成 = (
  几步: number,
  等到: string,
  场景?: string,
  然后?: (场: 现场) => Promise<unknown>,
  缺的资料?: object,
): 画面状态 => ({
  种子: 'mid-plan',
  地址: '/#protocol',
  async 准备({ 站点, 令牌 }) {
    await 答过安全确认(站点, 令牌);
    const { id } = (await 站点.请求<{ id: string }>('me', {}, 令牌)).data;
    const 改 = { operation: 'update', collection: 'user_profiles', documentId: id, data: 缺的资料 };
    // Runs after the safety answers are stored, so fields can be blanked on an account that is
    // otherwise ready. Entries without missing details skip the update.
    if (缺的资料) await 站点.请求('database', 改, 令牌);
    if (场景) await 站点.控制('scenarios', { scenario: 场景 });
  },
  async 步骤(场) {
    // A count of 3 presses 重新生成, 开始 and 和上次一样，没变, which stops at the plan contents; 6 goes on
    // through the AI consent.
    for (const 字 of 到生成.slice(0, 几步)) await 场.按(...字);
    await 然后?.(场);
  },
  等到,
  免检: { 'label-content-name-mismatch': '[data-focus^="day-"], [data-focus^="group-"], [data-task-id] > button' },
});

/** 带着强制引导的标记重新打开应用；`走过` 是收尾里已经走过的段。 */
async function 被带着走({ 页, 站点, 令牌 }: 现场, 标记: 'flow' | 'tutorial', 走过: string[] = []): Promise<void> {
  // The storage keys are kept per user, so the id is needed before the marks can be written.
  const { id } = (await 站点.请求<{ id: string }>('me', {}, 令牌)).data;
  const 各项 = [[每用户存储键.强制引导, 标记], ...[每用户存储键.功能引导完成, ...走过].map((键) => [键, 'true'])];
  await 页.addInitScript(
    (各项) => 各项.map(([键, 值]) => localStorage.setItem(键, 值)),
    各项.map(([键 = '', 值 = '']) => [用户键(键, id), 值] as const),
  );
  // The marks are written by an init script, so they exist before the app starts again. It runs on
  // every later load too and would set them back.
  await 页.reload();
}

/** 资料齐了的人被带着做第一份计划，按到同意 AI 的那一步。 */
const 头一回 = (场景: string, 再按: 按钮字[], 等到: string, 然后?: (场: 现场) => Promise<unknown>): 画面状态 => ({
  种子: 'no-plan',
  async 准备({ 站点, 令牌 }) {
    await 答过安全确认(站点, 令牌);
    await 站点.控制('scenarios', { scenario: 场景 });
  },
  async 步骤(场) {
    await 被带着走(场, 'flow');
    // Keeps 和上次一样，没变, 下一步 and 开始生成. The first two buttons belong to regenerating, and consent is
    // left to the entry, which may agree, refuse or stop there.
    for (const 字 of [...到生成.slice(2, -1), ...再按]) await 场.按(...字);
    await 然后?.(场);
  },
  等到,
});

const 收尾 = (走过: string[], 等到: string, 再按: 按钮字[] = [], 平台: 'ios' | 'android' = 'ios'): 画面状态 => ({
  种子: 'mid-plan',
  手机: { 平台 },
  async 步骤(场) {
    // The plan preview is marked as seen for every entry; the keys in 走过 skip further parts, so
    // each screen is reached without playing through those before it.
    await 被带着走(场, 'tutorial', [`${项目标识}:plan-preview-done`, ...走过]);
    for (const 字 of 再按) await 场.按(...字);
  },
  等到,
});
const 到组件 = [每用户存储键.承诺已签, 每用户存储键.通知引导已看];
const 添加: 按钮字 = ['添加到桌面', 'Add to home screen'];

export const 画面们 = {
  intro: {
    种子: 'new',
    准备: ({ 站点, 令牌 }) => 站点.请求('onboarding/complete', {}, 令牌),
    async 步骤({ 页, 按 }) {
      await 按('同意并继续', 'Agree and continue');
      await 页.locator('.home-onboarding-clickable').click();
    },
    等到: '.flow-layer .meet-row',
  },
  again: 重新生成(1, '.flow-rows'),
  checklist: 重新生成(1, '.flow-rows [data-state="done"]', undefined, undefined, { birthday: '', baumannType: '' }),
  'safety-same': 重新生成(2, '.safety-more'),
  safety: 重新生成(2, '.safety-row [role="status"]', undefined, async ({ 页 }) => {
    // Opens the full list of questions and answers yes to the first, which makes the status
    // message appear.
    await 页.locator('.safety-more').click();
    await 页.locator('.safety-row button').first().click();
  }),
  categories: 重新生成(3, '.flow-rows [aria-pressed]'),
  products: 重新生成(4, '.flow-shelf'),
  waiting: 重新生成(6, '.wait-step', 'guide-slow'),
  failed: 重新生成(6, '.flow-trouble', 'guide-fails'),
  background: 重新生成(6, '.tracker', 'guide-slow', async ({ 按, 页 }) => {
    await 按('先退出', 'Leave');
    await 页.locator('.flow-layer').waitFor({ state: 'detached' });
  }),
  'ask-ai': 头一回('guide-slow', [], 'text=/^(让 AI 帮你看看|Let the AI help)/'),
  'no-ai': 头一回('guide-slow', [['先不用', 'Not now']], '.flow-trouble'),
  naming: 头一回('guide-slow', 同意了, '.ob-page:only-of-type .ob-name-card'),
  ready: 头一回('guide-slow', [...同意了, ['跳过', 'Skip']], '.wait-continue', async ({ 页, 站点 }) => {
    // The clock jumps 300 seconds only after the naming card has gone, so the guide becomes ready
    // on the waiting screen and not behind the card.
    await 页.locator('.ob-name-card').waitFor({ state: 'detached' });
    await 站点.控制('clock', { offset: 300_000 });
  }),
  promise: 收尾([], '.promise-digit[style]'),
  notifications: 收尾([每用户存储键.承诺已签], '.finale-notice'),
  widget: 收尾(到组件, '.finale-stage'),
  'widget-ios': 收尾(到组件, '.wgi-row', [添加, 下一步]),
  'widget-android': 收尾(到组件, '.wgi-sheet img', [添加, 下一步, 下一步], 'android'),
} satisfies 画面表;

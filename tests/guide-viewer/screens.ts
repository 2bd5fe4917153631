import type { 现场, 画面状态, 画面表 } from '../screens/state.ts';

/** 从计划页打开本期的说明书，翻到第几张。 */
const 说明书里 = (第几张: number, 然后?: (场: 现场) => Promise<unknown>, 等到 = '.deck-live'): 画面状态 => ({
  种子: 'mid-plan',
  地址: '/#protocol',
  async 步骤(场) {
    await 场.按('看本期皮肤说明书', 'View this period’s skin guide');
    await 场.页.locator('.deck-dots button').nth(第几张).click();
    await 然后?.(场);
  },
  等到,
  // 盖在底下的计划页：它的按钮读出来是整句话。
  免检: { 'label-content-name-mismatch': '[data-focus^="day-"], [data-focus^="group-"], [data-task-id] > button' },
});

export const 画面们 = {
  status: 说明书里(0),
  why: 说明书里(1),
  term: 说明书里(1, ({ 页 }) => 页.locator('.guide-term').first().click(), '.guide-sheet'),
  goals: 说明书里(2),
  routine: 说明书里(3),
  week: 说明书里(3, ({ 页 }) => 页.locator('.guide-week').scrollIntoViewIfNeeded()),
  cautions: 说明书里(4),
} satisfies 画面表;

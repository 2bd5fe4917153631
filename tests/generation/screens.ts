import type { 现场, 画面状态, 画面表 } from '../screens/state.ts';
import { 答过安全确认 } from './settings.ts';

type 按钮字 = [中文: string, 英文: string];
const 下一步: 按钮字 = ['下一步', 'Next'];
const 到生成: 按钮字[] = [
  ['重新生成', 'Regenerate'],
  ['开始', 'Start'],
  ['和上次一样，没变', 'Same as last time'],
  下一步,
  ['开始生成', 'Build my guide'],
  ['同意并继续', 'Agree'],
];

/** 计划进行到一半的人重新生成，按过前几个按钮。 */
const 重新生成 = (几步: number, 等到: string, 场景?: string, 然后?: (场: 现场) => Promise<unknown>): 画面状态 => ({
  种子: 'mid-plan',
  地址: '/#protocol',
  async 准备({ 站点, 令牌 }) {
    await 答过安全确认(站点, 令牌);
    if (场景) await 站点.控制('scenarios', { scenario: 场景 });
  },
  async 步骤(场) {
    for (const 字 of 到生成.slice(0, 几步)) await 场.按(...字);
    await 然后?.(场);
  },
  等到,
  免检: { 'label-content-name-mismatch': '[data-focus^="day-"], [data-focus^="group-"], [data-task-id] > button' },
});

export const 画面们 = {
  again: 重新生成(1, '.flow-rows'),
  safety: 重新生成(2, '.safety-row [role="status"]', undefined, async ({ 页 }) => {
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
} satisfies 画面表;

/*
 * Describes how to reach nine practice states, each with an account seed, steps to take and a
 * selector to wait for. Diet states replay the step list from its start, while the others open a
 * practice from the list and advance a set number of cards.
 */
import type { 现场, 画面状态, 画面表 } from '../screens/state.ts';
import { 饮食练习的各步 } from './diet-steps.ts';
import { 从清单开始, 照做一步 } from './follow.ts';

/** 第一次进饮食页，照着卡片走到这一步。 */
const 走到 = (到第几步: number): 画面状态 => ({
  种子: 'no-plan',
  地址: '/#diet',
  步骤: async ({ 页, 英文 }: 现场) => {
    for (const [序, { 标题, 目标, 长按 }] of 饮食练习的各步.slice(0, 到第几步 + 1).entries()) {
      await 页.getByRole('heading', { name: 标题[英文 ? 1 : 0] }).waitFor();
      // The last step is shown but not done: for 4, headings 0 to 4 are awaited and only targets 0
      // to 3 are clicked.
      if (序 < 到第几步)
        await 页
          .locator(目标)
          .last()
          .click({ button: 长按 ? 'right' : 'left' });
    }
  },
  等到: 'vorbel-diet-teaching .bubble',
});

const 清单里的 = (名: [string, string], 几步: number, 等到 = 'vorbel-diet-teaching .bubble'): 画面状态 => ({
  种子: 'mid-plan',
  async 步骤({ 页, 英文, 说 }) {
    await 从清单开始(页, 说(...名), 英文);
    for (let 步 = 0; 步 < 几步; 步 += 1) await 照做一步(页, '鼠标');
  },
  等到,
  免检: {
    'label-content-name-mismatch':
      '.kit-row, .home-week, [data-notice-bell], [data-focus^="day-"], [data-focus^="group-"], [data-task-id] > button',
  },
});

export const 画面们 = {
  plan: 清单里的(['首页与护肤计划', 'Home and Plan'], 3),
  call: 清单里的(['电话', 'Calls'], 3),
  comic: 清单里的(['记忆宇宙', 'Memory Universe'], 0, '.memory-comic-pages > img'),
  planet: 清单里的(['记忆宇宙', 'Memory Universe'], 4),
  invite: 走到(1),
  check: 走到(4),
  shutter: 走到(8),
  photo: 走到(9),
  hold: 走到(12),
} satisfies 画面表;

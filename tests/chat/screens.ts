/*
 * Describes the chat screens to be captured, as data that a runner elsewhere carries out. Most are
 * built by 说过, which stores consent, sets an optional scenario, sends the messages in order and
 * names the element to wait for. The moment is fixed, so dates on the screens stay the same.
 */
import type { 现场, 画面状态, 画面表 } from '../screens/state.ts';
import { 发, 同意AI, 放一段对话 } from './steps.ts';

type 话 = [中文: string, 英文: string];
const 时刻 = '2026-12-26T20:10:00+08:00';

/** 过程卡上写的是步数和秒数，读出来的是“查看过程”。 */
const 免检 = { 'label-content-name-mismatch': '.chat-progress-face' };

/**
 * Consent and scenario belong to 准备, before the messages are sent in 步骤. 然后 runs last, for screens
 * that need one more action.
 */
const 说过 = (
  话们: 话[],
  等到: string,
  { 场景, 然后 }: { 场景?: string; 然后?: (场: 现场) => Promise<unknown> } = {},
) =>
  ({
    ...{ 种子: 'mid-plan', 时刻, 地址: '/#chat', 等到, 免检 },
    async 准备({ 站点, 令牌 }) {
      await 同意AI(站点, 令牌);
      if (场景) await 站点.控制('scenarios', { scenario: 场景 });
    },
    async 步骤(场) {
      for (const 话 of 话们) await 发(场.页, 场.说(...话));
      await 然后?.(场);
    },
  }) satisfies 画面状态;

const 米饭: 话 = ['我中午吃了一碗米饭', 'I had a bowl of rice for lunch'];

export const 画面们 = {
  empty: { 种子: 'mid-plan', 时刻, 地址: '/#chat', 等到: '.chat-greeting' },
  working: 说过([米饭], '.chat-progress-ring span', { 场景: 'chat-slow' }),
  undo: 说过([['今晚做什么', 'What should I do tonight?'], 米饭], '.action-undo'),
  confirm: 说过([['删掉今天的午餐', 'Delete today’s lunch']], '.action-confirm', {
    async 然后({ 页 }) {
      // 卡片来之前就点，那一行正在换位置，列表会被点击带着往上滚。
      await 页.locator('.action-confirm').waitFor();
      await 页.locator('[data-form="胶囊"] button').click();
    },
  }),
  offers: 说过(
    [
      ['脸有点泛红', 'I have some redness'],
      ['看看我的护肤架', 'Show my shelf'],
    ],
    '.chat-offer p',
  ),
  failed: 说过([米饭], '.chat-attachment img', {
    场景: 'chat-fails',
    async 然后({ 页 }) {
      await 页.locator('.chat-extras button').waitFor();
      await 页.locator('input[type="file"]:enabled').setInputFiles('public/images/objects/bowl.webp');
    },
  }),
  history: {
    ...{ 种子: 'mid-plan', 时刻, 地址: '/#chat', 等到: '.chat-history-row' },
    async 准备({ 站点, 令牌, 说 }) {
      const 标题们 = [
        说('今晚回来得晚，哪几步可以先不做', 'What should I do tonight if I only have five minutes?'),
        说('我中午吃了一碗米饭', 'I had some rice'),
        说('脸有点泛红', 'What should I do about some redness?'),
      ];
      // 90e6 milliseconds are 25 hours, so the three rows fall on different days: 26 December
      // 20:10, 25 December 19:10 and 24 December 18:10.
      for (const [天, 标题] of 标题们.entries()) await 放一段对话(站点, 令牌, 标题, 2, Date.parse(时刻) - 天 * 90e6);
    },
    步骤: ({ 按 }) => 按('历史对话', 'Past chats'),
  },
} satisfies 画面表;

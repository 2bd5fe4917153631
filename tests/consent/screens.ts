/*
 * Lists two consent screens: the first question, and the reply after declining.
 */
import type { 画面表 } from '../screens/state.ts';

export const 画面们 = {
  first: { 等到: 'role=button[name=/同意并继续|Agree and continue/]' },
  declined: { 手机: {}, 步骤: ({ 按 }) => 按('暂不同意', 'Not now'), 等到: 'text=/没关系|No rush/' },
} satisfies 画面表;

import type { 画面表 } from '../screens/state.ts';

export const 画面们 = {
  'mid-plan': { 种子: 'mid-plan', 等到: 'role=button[name=/查看今天的协议|View today’s plan/]' },
  new: {
    种子: 'new',
    手机: {},
    // 新账号还没同意过现行的隐私政策。
    步骤: ({ 按 }) => 按('同意并继续', 'Agree and continue'),
    等到: 'role=heading[name=/你好|Hi|Hello/]',
  },
} satisfies 画面表;

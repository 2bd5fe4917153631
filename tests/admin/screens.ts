import type { 画面表 } from '../screens/state.ts';

export const 画面们 = {
  login: { 地址: '/login.html', 桌面: true, 只有中文: true, 等到: 'role=textbox' },
} satisfies 画面表;

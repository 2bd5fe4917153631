import type { 布景, 画面状态, 画面表 } from '../screens/state.ts';

/** 启动时问账号，得到的是这种回答。 */
const 启动遇到 = (fault: string, 其余 = {}): 画面状态 => ({
  种子: 'mid-plan',
  // 其余 is spread last and carries what one fault needs, such as minutes: 15 for maintenance.
  准备: ({ 站点 }: 布景) => 站点.控制('rules', { path: 'me', fault, ...其余 }),
  等到: '.startup-recovery',
  预期错误: /./,
});
const 新版 = { version: '2.10.0', forceUpdate: false, downloadUrl: 'https://download.invalid/app', storeName: 'App' };

export const 画面们 = {
  unreachable: 启动遇到('refuse'),
  upgrading: 启动遇到('maintenance', { minutes: 15 }),
  broken: 启动遇到('answer', { data: {} }),
  update: {
    种子: 'mid-plan',
    手机: { 平台: 'ios' },
    准备: ({ 站点 }) => {
      // The same release is listed under all four platform keys.
      const data = { android: 新版, ios: 新版, harmony: 新版, electron: 新版 };
      return 站点.控制('rules', { path: 'app-update/get', fault: 'answer', data });
    },
    等到: 'role=button[name=/稍后更新|Later/]',
  },
} satisfies 画面表;

/*
 * Lists the admin screens by name, each with the address to open, the seed to start from, any
 * steps to take and the selector that shows it is ready. Shared settings are spread in from 桌面中文,
 * and 数据库 builds the entries that differ only by tab and steps.
 */
import { 按钮 } from '../helpers.ts';
import type { 画面状态, 画面表 } from '../screens/state.ts';

const 桌面中文 = { 桌面: true, 只有中文: true };

/** 以管理员看数据库管理的一个标签页。 */
const 数据库 = (标签: string, 步骤: 画面状态['步骤']): 画面状态 => ({
  ...桌面中文,
  种子: 'administrator',
  地址: '/admin-sqlite.html',
  等到: 'tbody tr[tabindex]',
  // The tab must be open before the entry's own steps, since those act on its contents; an entry
  // may have none.
  async 步骤(现场) {
    await 现场.页.getByRole('tab', { name: 标签 }).click();
    await 步骤?.(现场);
  },
});

export const 画面们 = {
  login: { ...桌面中文, 地址: '/login.html', 等到: 'role=textbox' },
  hub: { ...桌面中文, 种子: 'administrator', 地址: '/admin.html', 等到: 'text=User guide' },
  settings: {
    ...桌面中文,
    种子: 'administrator',
    地址: '/admin.html',
    步骤: ({ 页 }) => 按钮(页, '编辑安卓').click(),
    等到: 'role=dialog',
  },
  jobs: {
    ...桌面中文,
    种子: 'administrator',
    地址: '/admin-job.html?type=scheduled',
    等到: 'tbody tr[tabindex]',
  },
  log: { ...桌面中文, 种子: 'administrator', 地址: '/admin-log.html', 等到: '[data-log-row]' },
  table: 数据库('数据库管理', ({ 页 }) => 按钮(页, 'user').click()),
  query: 数据库('查询', async ({ 页 }) => {
    await 页.getByRole('textbox').fill('select id, name, time_zone from user');
    await 按钮(页, '执行').click();
  }),
  gallery: {
    种子: 'administrator',
    地址: '/demo/index.html?tab=extended',
    等到: 'tovk-file-picker',
    // 日志组件只说中文；两个图标的名字是中文。
    可留中文: /^(语言 \/ Language|暂无日志|回到底部|不建议用|未分类)$/,
  },
} satisfies 画面表;

import type { 词条表 } from './row';

/** 运营后台的登录页、外壳与用户列表。 */
export const 运营后台词条 = {
  // 登录
  请输入管理员用户名: 'Enter the administrator’s user name',
  请输入密码: 'Enter the password',
  登录后台: 'Sign in',
  '使用当前环境的管理员账号查看运营数据。':
    'Sign in with an administrator account of this environment to see how things are going.',
  '绒豆协议 · 后台登录': 'Mirvo · Dashboard sign-in',
  '绒豆协议 · 运营后台': 'Mirvo · Dashboard',

  // 外壳
  后台导航: 'Dashboard navigation',
  '从每一次记录，看见变化。': 'See change in every record.',
  '业务日期：北京时间': 'Business dates: Beijing time',
  切换语言: 'Switch language',
  退出登录: 'Sign out',

  // 日期与用户列表
  开始日期: 'Start date',
  结束日期: 'End date',
  查询: 'Search',
  至: 'to',
  用户使用情况: 'User activity',
  '没有匹配的用户。': 'No matching users.',
  搜索用户: 'Search users',
} satisfies 词条表;

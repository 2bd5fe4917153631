/** 十个页面；每个都是 pages/ 下的一个 HTML 文件和同名的入口模块。 */
export const 页面们 = [
  'index',
  'dashboard',
  'dashboard-login',
  'admin',
  'admin-job',
  'admin-log',
  'admin-sqlite',
  'login',
  'demo/index',
  'demo/login',
];

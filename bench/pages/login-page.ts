/*
 * Adds up the gzipped size of the login page's responses until a login attempt is answered, once
 * without fonts and pictures and once with everything.
 */
import { gzipSync } from 'node:zlib';
import { 新的人 } from '../../tests/browser.ts';
import type { 页面测量 } from '../measure.ts';

const 测量: 页面测量 = async ({ 浏览器, 站点 }) => {
  const { 地址 } = await 站点();
  /** 一直数到登录请求发出去。 */
  const 数下载 = async (不给: string[]) => {
    const 页 = await (await 新的人(浏览器, { 地址 })).newPage();
    const 各个大小: Promise<number>[] = [];
    // An aborted request gets no response and so adds nothing to the sum.
    await 页.route('**/*', (路由) => (不给.includes(路由.request().resourceType()) ? 路由.abort() : 路由.fallback()));
    页.on('response', (回答) => 各个大小.push(回答.body().then((内容) => gzipSync(内容).length)));
    await 页.goto('/login.html', { waitUntil: 'networkidle' });
    for (const 名称 of ['用户名', '密码']) await 页.getByLabel(名称, { exact: true }).fill('nobody');
    // The wait is set up before Enter, so a quick answer can't be missed.
    await Promise.all([页.waitForResponse('**/api/project/login'), 页.keyboard.press('Enter')]);
    return (await Promise.all(各个大小)).reduce((和, 大小) => 和 + 大小, 0) / 1000;
  };
  return [
    // 字体和图片都不挡着登录：不给它们，照样登录得了。
    {
      名称: 'login page: compressed download until usable',
      数值: await 数下载(['font', 'image']),
      单位: 'KB',
      上限: 120,
    },
    { 名称: 'login page with fonts and pictures', 数值: await 数下载([]), 单位: 'KB' },
  ];
};

export default 测量;

/*
 * Loads the start page as a new user, once without a token and once with one, and adds up the
 * bytes of the picture and model responses until the network is quiet.
 */
import { 新的人, type 页面选项 } from '../../tests/browser.ts';
import type { 页面测量 } from '../measure.ts';

/** 缓存是空的时候，第一屏要下载多少图片和模型。 */
const 测量: 页面测量 = async ({ 浏览器, 站点 }) => {
  const 站 = await 站点();
  const 量 = async (名称: string, 选项: 页面选项, 等到: string) => {
    const 页 = await (await 新的人(浏览器, { 地址: 站.地址, ...选项 })).newPage();
    const 大小们 = new Map<string, Promise<Buffer>>();
    页.on('response', (回答) => {
      // The map is keyed by URL, so a file fetched twice counts once, and the body is asked for as
      // soon as the response arrives.
      if (/\/(images|models)\//.test(回答.url()) && !大小们.has(回答.url())) 大小们.set(回答.url(), 回答.body());
    });
    await 页.goto('/');
    await 页.locator(等到).first().waitFor({ timeout: 120_000 });
    await 页.waitForLoadState('networkidle');
    const 字节 = Buffer.concat(await Promise.all(大小们.values())).length;
    return { 名称: `pictures of the first screen: ${名称}`, 数值: 字节 / 1024, 单位: 'KB', 上限: 400 };
  };
  const { token } = await 站.账号('mid-plan');
  return [
    await 量('first start', {}, 'role=button[name=/同意/]'),
    await 量('home', { 令牌: token }, 'vorbel-home-mascot canvas'),
  ];
};

export default 测量;

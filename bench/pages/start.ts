import { 新的人 } from '../../tests/browser.ts';
import { 放慢处理器, type 页面测量 } from '../measure.ts';

/** 用了三个月的人打开应用：到首页画出这一周要多久，之前问了服务几次。 */
const 测量: 页面测量 = async ({ 浏览器, 站点 }) => {
  const 站 = await 站点();
  const { token } = await 站.账号('three-months');
  const 页 = await (await 新的人(浏览器, { 地址: 站.地址, 令牌: token, 手机: { 平台: 'android' } })).newPage();
  await 放慢处理器(页);
  await 页.goto('/');
  await 页.locator('.home-day').first().waitFor({ timeout: 120_000 });
  const { 毫秒, 请求数 } = await 页.evaluate(() => ({
    毫秒: performance.now(),
    请求数: performance.getEntriesByType('resource').filter(({ name }) => name.includes('/api/')).length,
  }));
  return [
    { 名称: 'start to home (4× slower)', 数值: 毫秒, 单位: 'ms' },
    { 名称: 'requests from start to home', 数值: 请求数, 单位: '', 上限: 14 },
  ];
};

export default 测量;

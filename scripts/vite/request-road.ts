/*
 * Puts one more import in front of the demo page's entry module; for other modules null tells the
 * bundler to leave the code as it is.
 */
import type { Plugin } from 'vite';

/** 陈列室里会发验证码、会叫替身捣乱的那一节：只有开发服务器和旅程的构建才装它，发布的页面里没有。 */
export const 陈列请求之路 = (): Plugin => ({
  name: 'request-road',
  transform: (代码, 文件) =>
    文件.endsWith('/pages/demo/index.ts') ? `import '../../web/admin/demo/request-road';\n${代码}` : null,
});

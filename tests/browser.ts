import { type Browser, type BrowserContext, chromium, type Page } from 'playwright';
import { 准备浏览器, 启动参数 } from '../scripts/browser.ts';
import { 项目标识 } from '../web/toolkit/contracts/identity.ts';

export type 页面选项 = { 宽?: number; 高?: number; 英文?: boolean; 深色?: boolean; 令牌?: string };

export const 打开浏览器 = (): Promise<Browser> => chromium.launch({ executablePath: 准备浏览器(), args: 启动参数 });

/** 一个全新的人：自己的存储，从不连到外面去。 */
export async function 新的人(
  浏览器: Browser,
  { 宽 = 390, 高 = 844, 英文 = false, 深色 = false, 令牌 }: 页面选项 = {},
): Promise<BrowserContext> {
  const 人 = await 浏览器.newContext({
    viewport: { width: 宽, height: 高 },
    locale: 英文 ? 'en-US' : 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    colorScheme: 深色 ? 'dark' : 'light',
  });
  await 人.route(
    ({ hostname }) => !['127.0.0.1', 'localhost'].includes(hostname),
    (路由) => 路由.abort(),
  );
  if (令牌) {
    await 人.addInitScript(
      ([键, token]) => {
        localStorage.setItem(键, token);
        localStorage.setItem('vorbel_privacy_consent', 'true');
      },
      [`${项目标识}-api-token`, 令牌] as const,
    );
  }
  return 人;
}

/** 页面自己报的错；断开的网络请求由各个测试自己看。 */
export function 收集错误(页面: Page): string[] {
  const 错误们: string[] = [];
  页面.on('pageerror', (错误) => 错误们.push(String(错误)));
  页面.on('console', (消息) => {
    if (消息.type() === 'error' && !消息.text().startsWith('Failed to load resource')) 错误们.push(消息.text());
  });
  return 错误们;
}

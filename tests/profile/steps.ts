/*
 * Gives the profile tests their common start and a few repeated actions. Opening returns the page
 * with helpers bound to the same token, so stored data and files are read as the signed-in user.
 */
import type { Page } from 'playwright';
import { 按 } from '../helpers.ts';
import type { 准备旅程 } from '../journey.ts';
import type { 站点 } from '../site.ts';

export const 宽图 = 'public/images/nest/diary-book.webp';

export async function 打开(旅程: ReturnType<typeof 准备旅程>, 地址 = '/#profile', 手机 = false) {
  const { token, userId } = await 旅程.站点.账号('mid-plan');
  const 页 = await 旅程.打开(地址, { 令牌: token, ...(手机 && { 手机: {} }) });
  // Asks the site directly, so a result shows what was stored and not what the page displays.
  const 读 = async <行>(collection: string) =>
    (
      await 旅程.站点.请求<{ data: 行[] }>(
        'database',
        { operation: 'get', collection, filters: {}, limit: 100, skip: 0 },
        token,
      )
    ).data.data;
  const 文件 = (链接: string) => fetch(旅程.站点.地址 + 链接, { headers: { authorization: `Bearer ${token}` } });
  return { 页, token, userId, 读, 文件 };
}

/**
 * `times: 1` limits the loss to one answer.
 */
export const 丢一次回答 = (站: 站点, path: string) => 站.控制('rules', { path, fault: 'lost-answer', times: 1 });

export async function 存好(页: Page, 按钮名 = '保存'): Promise<void> {
  await 按(页, 按钮名);
  await 页.locator('[data-interaction="sheet"]').waitFor({ state: 'detached' });
}

export async function 选文件(页: Page, 按钮名: string, 文件: string | string[]): Promise<void> {
  const [选择] = await Promise.all([页.waitForEvent('filechooser'), 按(页, 按钮名)]);
  await 选择.setFiles(文件);
}

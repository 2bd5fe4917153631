/*
 * Shared steps for the shelf tests: feeding the camera, reading and writing the stored shelf, and
 * opening a page for a fresh account. Reads go straight to the service with the person's token, so
 * tests can compare stored data with what the page shows.
 */
import type { Page } from 'playwright';
import type { 装备 } from '../../web/toolkit/contracts/api/products.ts';
import { 下午 } from '../helpers.ts';
import type { 准备旅程 } from '../journey.ts';
import type { 站点 } from '../site.ts';

export const 照片 = 'dev/remote/shelf/serum.jpg';

/** 从相册给相机一张，等它收好。 */
export async function 给一张(页: Page): Promise<void> {
  // Waits for the album button to be enabled, since the file input is filled directly and would
  // not wait for the camera itself.
  await 页.getByRole('button', { name: /^(相册|Album)$/, disabled: false }).waitFor();
  await 页.locator('vorbel-food-camera input[type=file]').setInputFiles(照片);
}

export async function 读架子(站: 站点, 令牌: string): Promise<装备[]> {
  const 查询 = { operation: 'get', collection: 'user_assets', includeUsedUp: true };
  // Uses the first record, or an empty list when there is none; used-up items are included.
  return (await 站.请求<{ data: { assets: 装备[] }[] }>('database', 查询, 令牌)).data.data[0]?.assets ?? [];
}

export async function 添到架上(站: 站点, 令牌: string, 产品们: Partial<装备>[]): Promise<void> {
  // Old items are sent along with the new because the whole list is written. `skincare` is a
  // default that an item's own type overrides.
  const assets = [...(await 读架子(站, 令牌)), ...产品们.map((一件) => ({ type: 'skincare', ...一件 }))];
  await 站.请求('database', { operation: 'add', collection: 'user_assets', data: { assets } }, 令牌);
}

/** 服务替这个人存着几个文件。 */
export async function 数文件(站: 站点, 用户id: string): Promise<number> {
  // The query runs with the administrator's token, while the id picks whose files are counted.
  const { token } = await 站.账号('administrator');
  const 查询 = { sql: 'select id from vorbel_file where user_id = ?', parameters: [用户id] };
  return (await 站.请求<{ rows: unknown[] }>('/api/admin-sqlite/execute-query', 查询, token)).data.rows.length;
}

export async function 打开(旅程: ReturnType<typeof 准备旅程>, 地址: string, 英文 = false) {
  const { 站点: 站 } = 旅程;
  await 站.控制('clock', { at: 下午 });
  const { token: 令牌, userId } = await 站.账号('mid-plan', { language: 英文 ? 'en-US' : 'zh-CN' });
  const 人 = await 旅程.新的人({ 令牌, 英文 });
  await 人.clock.setSystemTime(下午);
  const 页 = await 人.newPage();
  await 页.goto(地址);
  // Reads the service afresh at each call and needs the full name, such as `2% 水杨酸凝胶`; 卡 below
  // also matches part of it.
  const 架上的 = async (名: string) => (await 读架子(站, 令牌)).find(({ name }) => name === 名);
  return { 页, 令牌, 架上的, 文件数: () => 数文件(站, userId) };
}

export const 卡 = (页: Page, 名: string) => 页.locator('.gear-card', { hasText: 名 });

import type { Page } from 'playwright';
import type { 装备 } from '../../web/toolkit/contracts/api/products.ts';
import type { 站点 } from '../site.ts';

export const 照片 = 'dev/remote/shelf/serum.jpg';

/** 从相册给相机一张，等它收好。 */
export async function 给一张(页: Page): Promise<void> {
  await 页.getByRole('button', { name: /^(相册|Album)$/, disabled: false }).waitFor();
  await 页.locator('vorbel-food-camera input[type=file]').setInputFiles(照片);
}

export async function 读架子(站: 站点, 令牌: string): Promise<装备[]> {
  const 查询 = { operation: 'get', collection: 'user_assets', includeUsedUp: true };
  return (await 站.请求<{ data: { assets: 装备[] }[] }>('database', 查询, 令牌)).data.data[0]?.assets ?? [];
}

export async function 添到架上(站: 站点, 令牌: string, 产品们: Partial<装备>[]): Promise<void> {
  const assets = [...(await 读架子(站, 令牌)), ...产品们.map((一件) => ({ type: 'skincare', ...一件 }))];
  await 站.请求('database', { operation: 'add', collection: 'user_assets', data: { assets } }, 令牌);
}

/** 服务替这个人存着几个文件。 */
export async function 数文件(站: 站点, 用户id: string): Promise<number> {
  const { token } = await 站.账号('administrator');
  const 查询 = { sql: 'select id from vorbel_file where user_id = ?', parameters: [用户id] };
  return (await 站.请求<{ rows: unknown[] }>('/api/admin-sqlite/execute-query', 查询, token)).data.rows.length;
}

/*
 * Lists the shelf's screen states for the screen walker, most of them differing in the selector to
 * wait for and the steps leading there. 架子上 supplies the shared account, address and time, and 准备
 * changes the stored data or the service before the page opens.
 */
import { 下午 } from '../helpers.ts';
import type { 现场, 画面状态, 画面表 } from '../screens/state.ts';
import { 添到架上, 给一张 } from './steps.ts';

/**
 * 其余 is spread last and replaces whole fields, so passing 免检 would drop the default exemption
 * instead of adding to it.
 */
const 架子上 = (等到: string, 步骤?: (场: 现场) => Promise<unknown>, 其余: Partial<画面状态> = {}): 画面状态 => ({
  种子: 'mid-plan',
  地址: '/#gear',
  时刻: 下午,
  ...(步骤 && { 步骤 }),
  等到,
  // 读出来的是“查看护肤品 某某”，不带卡上的小字。
  免检: { 'label-content-name-mismatch': '.gear-card-open, .gear-used-row, .gear-use' },
  ...其余,
});

const 看 = ({ 按 }: 现场, 中文: string, 英文: string) => 按(`查看护肤品 ${中文}`, `View product ${英文}`);

/**
 * Consent is asked between the two photos, so this needs an account that has not yet agreed to it.
 */
async function 拍两面(场: 现场): Promise<void> {
  await 场.按('拍照添加装备', 'Snap a product');
  await 给一张(场.页);
  await 场.按('同意并继续', 'Agree and continue');
  await 给一张(场.页);
}

export const 画面们 = {
  list: 架子上('.gear-check[aria-pressed="true"]', ({ 页 }) => 页.locator('.gear-check').first().click()),
  'used-up': 架子上('.gear-used-row', ({ 页 }) => 页.locator('.gear-used-toggle').click()),
  empty: 架子上('.gear-empty', undefined, {
    // Adds a record with an empty list, so the page opens on a shelf without products.
    准备: ({ 站点, 令牌 }) =>
      站点.请求('database', { operation: 'add', collection: 'user_assets', data: { assets: [] } }, 令牌),
  }),
  pending: 架子上('.gear-pending', ({ 按 }) => 按('营养补充剂', 'Supplements'), {
    // 添到架上 keeps the seeded items and appends one pending and one failed, the latter without a
    // name.
    准备: ({ 站点, 令牌, 说 }) =>
      添到架上(站点, 令牌, [{ status: 'pending', name: 说('修护面霜', 'Repair Cream') }, { status: 'failed' }]),
  }),
  detail: 架子上('.gear-pairing[open]', async (场) => {
    await 看(场, '杏仁酸精华', 'Mandelic Acid Serum');
    await 场.页.locator('.gear-pairing summary').click();
  }),
  'no-list': 架子上('.gear-manage-menu', async ({ 按 }) => {
    await 按('去补', 'Fix');
    await 按('管理', 'Manage');
  }),
  edit: 架子上('.gear-form', async (场) => {
    await 看(场, '杏仁酸精华', 'Mandelic Acid Serum');
    await 场.页.locator('.gear-secondary').click();
  }),
  confirm: 架子上('[data-state="result"]', 拍两面),
  unreadable: 架子上('vorbel-food-camera [data-sheet-handle]', 拍两面, {
    // The scenario has to be chosen before the photos are sent; the steps are the same as for
    // `confirm`.
    准备: ({ 站点 }) => 站点.控制('scenarios', { scenario: 'product-unreadable' }),
  }),
} satisfies 画面表;

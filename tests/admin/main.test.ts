/*
 * Follows an update setting from the admin page, where it is saved, to a phone page opened
 * afterwards on the same site, which must show it in a dialog.
 */
import { test } from 'vitest';
import { 按钮 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';

const 旅程 = 准备旅程();

test('管理中心存下的更新设置，手机上的应用下次启动就看到', async () => {
  const { token: 令牌 } = await 旅程.站点.账号('administrator');
  const 页 = await 旅程.打开('/admin.html', { 令牌, 宽: 1280, 高: 800 });
  await 按钮(页, '编辑安卓').click();
  await 页.getByRole('textbox', { name: '最新版本' }).fill('9.1.0');
  // A refused address must leave the form open, because the next fill corrects that same field.
  await 页.getByRole('textbox', { name: '下载地址' }).fill('javascript:alert(1)');
  await 按钮(页, '保存').click();
  await 页.getByRole('alert').getByText('要以 https:// 开头的完整地址').waitFor();
  await 页.getByRole('textbox', { name: '下载地址' }).fill('https://store.example/mirvo');
  await 按钮(页, '保存').click();
  await 页.getByText('9.1.0 · 应用商店').waitFor();

  const 手机 = await 旅程.打开('/', { 手机: { 平台: 'android' } });
  await 手机
    .getByRole('dialog', { name: '应用更新' })
    .getByText(/9\.1\.0/)
    .waitFor();
});

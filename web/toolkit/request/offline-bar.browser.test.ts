/*
 * Checks in a browser page that the offline bar stays through an online event, that failure toasts
 * are held back while the bar can be seen, and that they show once a sheet covers it.
 */
import { expect, test } from 'vitest';
import { 创建元素 } from '../base';
import { 保存已选语言 } from '../contracts/language';
import { 登记模态对话框, 通知模态对话框关闭 } from '../overlay/modal-registry';
import { 提示接口失败 } from './failure-toasts';
import { 记录网络请求失败, 记录网络请求成功 } from './network-state';
import { 安装离线提示 } from './offline-bar';

test('断着时留一条，请求成功才收；被面板盖着时，失败自己说', async () => {
  保存已选语言('zh-CN');
  const 卸下 = 安装离线提示('没有网络');
  for (const _次 of [1, 2]) 记录网络请求失败();
  // This resets the state without announcing a change, so the bar isn't closed.
  window.dispatchEvent(new Event('online'));
  expect(document.body.textContent).toContain('没有网络');
  for (const _次 of [1, 2]) 记录网络请求失败();
  提示接口失败('存不了');
  expect(document.body.textContent).not.toContain('存不了');

  const 面板 = 创建元素('dialog', { 'data-interaction': 'sheet' });
  document.body.append(面板);
  面板.showModal();
  登记模态对话框(面板);
  提示接口失败('存不了');
  await expect.poll(() => document.body.textContent).toContain('存不了');
  面板.close();
  通知模态对话框关闭();
  记录网络请求成功();
  await expect.poll(() => document.body.textContent).not.toContain('没有网络');
  卸下();
});

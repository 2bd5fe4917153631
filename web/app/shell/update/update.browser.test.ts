import { Capacitor } from '@capacitor/core';
import { expect, test, vi } from 'vitest';
import { 说着的话 } from '../../../../tests/notices';
import { 创建元素 } from '../../../toolkit/base';
import { 环境变量 } from '../../../toolkit/contracts/settings';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 前往更新地址, 检查应用更新 } from './check';
import { 应用更新控制器 } from './controller';

test('网页上手动检查：不问服务，只说一声', async () => {
  const 请求 = vi.spyOn(window, 'fetch');
  const 影子 = document.body.appendChild(创建元素('div')).attachShadow({ mode: 'open' });
  await new 应用更新控制器(影子).启动(true);
  expect(说着的话()).toBe(翻译固定文案('网页版随网站发布更新。'));
  expect(请求).not.toHaveBeenCalled();
});

test.each([
  ['没有设更新服务，就问服务自己', {}, [`${location.origin}/api/project/vorbel/app-update/get`]],
  [
    '设了别处的',
    { VORBEL_UPDATE_API_BASE_URL: 'https://update.example/' },
    ['https://update.example/api/project/vorbel/app-update/get'],
  ],
  ['设成空的，不查', { VORBEL_UPDATE_API_BASE_URL: '' }, []],
])('手机上检查更新：%s', async (_名, 设了, 问了) => {
  const 原来 = { ...环境变量 };
  Object.assign(环境变量, 设了);
  // Empty data means no channel was published, so the expected result is null whichever address
  // was asked.
  const 请求 = vi.spyOn(window, 'fetch').mockImplementation(async () => Response.json({ status: 'success', data: {} }));
  await expect(检查应用更新('android', new AbortController().signal)).resolves.toBeNull();
  expect(请求.mock.calls.map(([地址]) => 地址)).toEqual(问了);
  Object.assign(环境变量, 原来);
  vi.restoreAllMocks();
});

test('只有 https 的更新地址才打开', async () => {
  const 打开更新地址 = vi.fn();
  vi.stubGlobal('electronAPI', { 打开更新地址 });
  const 地址们 = ['http://a.example/app', 'javascript:alert(1)', '不是地址', 'https://a.example/app'];
  // allSettled is needed because the first three addresses are rejected; the valid one must still
  // reach the bridge.
  await Promise.allSettled(地址们.map(前往更新地址));
  vi.unstubAllGlobals();
  expect(打开更新地址.mock.calls).toEqual([['https://a.example/app']]);
});

test('外壳没有打开商店的插件，就用应用里的浏览器打开', async () => {
  // The platform says Android but the plugin is absent, so the call falls through to Capacitor's
  // Browser, whose web version uses window.open.
  vi.spyOn(Capacitor, 'getPlatform').mockReturnValue('android');
  vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true);
  const 打开 = vi.spyOn(window, 'open').mockReturnValue(null);
  await 前往更新地址('https://a.example/app');
  vi.restoreAllMocks();
  expect(打开.mock.calls[0]?.[0]).toBe('https://a.example/app');
});

/*
 * Checks the wording shown for failed answers in both languages, and which data count as a
 * maintenance marker. The chosen language is global to the module, so it is set back to Chinese
 * after each test.
 */
import { afterEach, expect, test } from 'vitest';
import type { 标准接口响应 } from '../contracts/envelope';
import { 记住当前语言 } from '../contracts/language';
import { 翻译错误码, 获得接口错误提示, 解析服务升级标记 } from './failure-texts';

afterEach(() => 记住当前语言('zh-CN'));

// A blank detail is ignored and a filled one replaces the translation, but an unexpected failure
// never shows its detail. The word constructor must come back as it is, not match an inherited
// object property.
test.each<[标准接口响应, 中文: string, 英文: string]>([
  [{ status: 'fail', data: '未登录', detail: '  ' }, '未登录', 'Please sign in first.'],
  [{ status: 'fail', data: '未登录', detail: '请先来' }, '请先来', '请先来'],
  [{ status: 'fail', data: { code: 3 } }, '{"code":3}', '{"code":3}'],
  [{ status: 'fail', data: 'constructor' }, 'constructor', 'constructor'],
  [
    { status: 'fail', data: '麦克风启动失败：被占用' },
    '麦克风启动失败：被占用',
    'Could not start the microphone. Please try again.',
  ],
  [
    { status: 'unexpected', data: '未登录', detail: '内部细节' },
    '发生了问题，请稍后重试。',
    'Something went wrong. Please try again.',
  ],
  [
    { status: 'unexpected', data: { 错误码: '服务暂时不可用' } },
    '服务暂时出了点问题，请稍后再试。',
    "Something's wrong on our side. Please try again shortly.",
  ],
])('%j', (响应, 中文, 英文) => {
  记住当前语言('zh-CN');
  expect(获得接口错误提示(响应)).toBe(中文);
  记住当前语言('en-US');
  expect(获得接口错误提示(响应)).toBe(英文);
});

test('维护标记只认约定的样子和整数分钟', () => {
  const 标记们 = [
    '服务维护中，请稍后再试 Under maintenance, please try again later',
    { 错误码: '服务维护中', 预计恢复分钟: 15 },
    { 错误码: '服务维护中', 预计恢复分钟: 2.5 },
    { 错误码: '服务维护中', 预计恢复分钟: 0 },
    ['服务维护中'],
    null,
    { 错误码: '别的' },
  ];
  // null means maintenance without a usable time, as for 2.5 or 0 minutes; undefined means the
  // data is no maintenance marker.
  expect(标记们.map((标记) => 解析服务升级标记(标记)?.预计恢复分钟)).toEqual([
    null,
    15,
    null,
    null,
    undefined,
    undefined,
    undefined,
  ]);
});

test('“当前安装包暂不支持”后面跟空格的是泛指，不跟的有自己的说法', () => {
  记住当前语言('en-US');
  expect(翻译错误码('当前安装包暂不支持 步数')).toMatch(/this feature/);
  expect(翻译错误码('当前安装包暂不支持语音通话，请更新后再试。')).toMatch(/voice calls/);
});

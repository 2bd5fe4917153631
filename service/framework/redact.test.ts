import { expect, test } from 'vitest';
import { 写成日志JSON, 截断字符串, 递归截断字符串, 隐藏敏感值 } from './redact';

test('密码和令牌不论多深、怎样大小写都被隐藏，其余照旧', () => {
  const 原值 = {
    userName: 'a',
    userPassword: 'x',
    列表: [{ Authorization: 'Bearer x', 数: 1, 空: null }],
    data: { token: { 深: 'x' }, PWD: 'x', newPassword: 'x', tokenizer: '留下' },
    登录: { code: '123456', identityToken: 'x', authorizationCode: 'x', barcode: '留下' },
  };
  expect(隐藏敏感值(原值)).toEqual({
    userName: 'a',
    userPassword: '[已隐藏]',
    列表: [{ Authorization: '[已隐藏]', 数: 1, 空: null }],
    data: { token: '[已隐藏]', PWD: '[已隐藏]', newPassword: '[已隐藏]', tokenizer: '留下' },
    登录: { code: '[已隐藏]', identityToken: '[已隐藏]', authorizationCode: '[已隐藏]', barcode: '留下' },
  });
  expect(原值.userPassword).toBe('x');
});

test('长文本截短，正好一千字不动', () => {
  expect(截断字符串('豆'.repeat(1000))).toBe('豆'.repeat(1000));
  expect(写成日志JSON({ a: ['豆'.repeat(1001)], token: { b: 1 } })).toBe(
    `{"a":["${'豆'.repeat(1000)}..."],"token":"[已隐藏]"}`,
  );
});

test('写不成 JSON 的值不让日志出错', () => {
  const 循环: Record<string, unknown> = {};
  循环.自己 = 循环;
  expect(写成日志JSON(循环)).toBe('[无法写成 JSON]');
  expect(写成日志JSON(undefined)).toBe('undefined');
});

test('多深的长文本都截短，原来的不动', () => {
  const 原来 = { 列: [{ 文: '豆'.repeat(1001) }, null, 1] };
  expect(递归截断字符串(原来)).toEqual({ 列: [{ 文: `${'豆'.repeat(1000)}...` }, null, 1] });
  expect(原来.列[0]).toEqual({ 文: '豆'.repeat(1001) });
});

/*
 * These tests pin down what reaches the log: hidden fields, descriptions by size, masked phone
 * numbers and shortened text. They also check that hiding and shortening work on copies.
 */
import { expect, test } from 'vitest';
import { 截断字符串, 描述数据, 收拾日志行, 递归截断字符串, 隐藏敏感值 } from './redact';

test('密码和令牌不论多深、怎样大小写都被隐藏，其余照旧', () => {
  const 原值 = {
    userName: 'a',
    userPassword: 'x',
    列表: [{ Authorization: 'Bearer x', 数: 1, 空: null }],
    data: { token: { 深: 'x' }, PWD: 'x', newPassword: 'x', tokenizer: '留下' },
    登录: { code: '123456', identityToken: 'x', authorizationCode: 'x', barcode: '留下' },
  };
  // tokenizer and barcode stay because a key must match as a whole; token is replaced together
  // with the object under it.
  expect(隐藏敏感值(原值)).toEqual({
    userName: 'a',
    userPassword: '[已隐藏]',
    列表: [{ Authorization: '[已隐藏]', 数: 1, 空: null }],
    data: { token: '[已隐藏]', PWD: '[已隐藏]', newPassword: '[已隐藏]', tokenizer: '留下' },
    登录: { code: '[已隐藏]', identityToken: '[已隐藏]', authorizationCode: '[已隐藏]', barcode: '留下' },
  });
  expect(原值.userPassword).toBe('x');
});

const 循环: Record<string, unknown> = {};
// A self-reference makes JSON.stringify throw, so its case expects a kind without a size.
循环.自己 = 循环;
// Sizes are lengths of the JSON text, punctuation included: {"话":"秘密"} has 10 characters.
test.each([
  [{ 话: '秘密' }, '记录，10 字'],
  [['秘密'], '列表，6 字'],
  ['秘密', '文本，4 字'],
  [undefined, '无，0 字'],
  [循环, '记录'],
])('数据只说是什么、有多大：%o', (值, 应该) => {
  expect(描述数据(值)).toBe(应该);
});

// The timestamp has 13 digits and the tail of the id 12, so neither is taken for an 11-digit phone
// number.
test.each([
  ['没有这个人 +8613800000001', '没有这个人 +86138****0001'],
  ["{ phone: '13800000001', 时间: 1766700000000 }", "{ phone: '138****0001', 时间: 1766700000000 }"],
  ['3f2b8c1e-5d4a-4c6b-9e7f-138000000012', '3f2b8c1e-5d4a-4c6b-9e7f-138000000012'],
  ['豆'.repeat(10_001), `${'豆'.repeat(10_000)}...`],
])('日志行里没有完整的手机号，也不会太长：%#', (文本, 应该) => {
  expect(收拾日志行(文本)).toBe(应该);
});

test('多深的长文本都截短，原来的不动', () => {
  const 原来 = { 列: [{ 文: '豆'.repeat(1001) }, null, 1] };
  expect(递归截断字符串(原来)).toEqual({ 列: [{ 文: `${'豆'.repeat(1000)}...` }, null, 1] });
  expect(原来.列[0]).toEqual({ 文: '豆'.repeat(1001) });
  expect(截断字符串('豆'.repeat(1000))).toBe('豆'.repeat(1000));
});

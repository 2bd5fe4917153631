/*
 * Checks the limits of the save request and the fallback from English to Chinese text.
 */
import { expect, test } from 'vitest';
import { 公告保存请求模式, 选择公告文案 } from './announcement';

const 文案 = { titleZh: '新功能', bodyZh: '上线了', titleEn: '', bodyEn: '' };
const 请求 = { id: null, copy: 文案, audience: 'selected', userIds: ['u1'] };

// Length is counted in UTF-16 units: 26 emoji of two units each make 52, over the limit of 50.
test.each<[收: boolean, 说明: string, 请求: object]>([
  [true, '新公告', 请求],
  [false, '空的编号', { ...请求, id: '' }],
  [true, '标题正好 50 字', { ...请求, copy: { ...文案, titleZh: '字'.repeat(50) } }],
  [false, '标题 51 字', { ...请求, copy: { ...文案, titleZh: '字'.repeat(51) } }],
  [false, '26 个表情算 52 字', { ...请求, copy: { ...文案, titleZh: '😀'.repeat(26) } }],
  [false, '文案里有多余的键', { ...请求, copy: { ...文案, html: '<b>' } }],
  [false, '5001 个用户', { ...请求, userIds: Array.from({ length: 5001 }, (_, 序) => `u${序}`) }],
])('保存请求 %s：%s', (收, _说明, 值) => {
  expect(公告保存请求模式.safeParse(值).success).toBe(收);
});

// Two spaces are truthy in JavaScript, so this case depends on the trimming.
test('英文是空白时用中文', () => {
  expect(选择公告文案('标题', '  ', true)).toBe('标题');
  expect(选择公告文案('标题', 'Title', true)).toBe('Title');
  expect(选择公告文案('标题', 'Title', false)).toBe('标题');
});

/*
 * Checks how texts are looked up and filled in both languages, using lookup functions bound once
 * to a few tables. The current language is shared state: tests switch it to English, and the hook
 * after each test puts Chinese back, which the Chinese expectations rely on.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { 记住当前语言 } from '../contracts/language';
import { 填入文案, 带上固定词条, 带上项目词条, 翻译协议完成说明, 选择语言文案 } from '.';
import { 习惯词条 } from './tables/habits';
import { 档案词条 } from './tables/profile';
import { 饮食项目词条 } from './tables/project-diet';
import { 协议项目词条 } from './tables/project-plan';

const { 翻译固定文案, 翻译已登记原文, 翻译脚本或保留输入 } = 带上固定词条(档案词条, 习惯词条);
const { 翻译项目词条, 翻译项目姓名, 翻译项目数量 } = 带上项目词条(饮食项目词条, 协议项目词条);

afterEach(() => 记住当前语言('zh-CN'));

test('只执行当前语言的函数', () => {
  记住当前语言('en-US');
  const 中文 = vi.fn();
  expect(选择语言文案(中文, () => 'Hello')).toBe('Hello');
  expect(中文).not.toHaveBeenCalled();
});

test('原文登记过才翻译', () => {
  expect(翻译固定文案('我的报告')).toBe('我的皮肤说明书');
  记住当前语言('en-US');
  expect(翻译已登记原文('我的报告')).toBe('My skin guides');
  expect(() => 翻译已登记原文('没有这句')).toThrow('缺少固定文案词条: 没有这句');
  // “constructor” 这类词不能被当成登记过。
  expect(['油', '油、干', '油、我自己写的', 'constructor'].map(翻译脚本或保留输入)).toEqual([
    'Oily',
    'Oily, Dry',
    '油、我自己写的',
    'constructor',
  ]);
});

test('数量、名字和进度填进项目词条', () => {
  记住当前语言('en-US');
  // Only 1 takes the singular; 0 takes the plural, and 1200 is written with a thousands separator.
  expect([0, 1, 1200].map((数量) => 翻译项目数量('未提供营养数据', 数量))).toEqual([
    '0 entries have no nutrition data',
    '1 entry has no nutrition data',
    '1,200 entries have no nutrition data',
  ]);
  expect(翻译协议完成说明('May 5', 2, 6)).toBe('May 5, 2 of 6 done');
  // 用户写的内容原样放进去，里面的符号没有特别含义。
  expect(翻译项目姓名('取消项目打卡', '$& {name}')).toBe('“$& {name}” will be marked as not done.');
  // Zero counts as a given value, while a placeholder with no value stays in the text.
  expect(填入文案('{city} {n}', { n: 0 })).toBe('{city} 0');
});

test('中文名字的占位也填得上，对象自带的属性不算给出的值', () => {
  // The value for {内容} is itself “{名字}” and stays that way, so inserted text is not filled again.
  expect(填入文案('{名字}：{内容} {constructor}', { 名字: '绒豆', 内容: '{名字}' })).toBe('绒豆：{名字} {constructor}');
});

test('后面的表说了算，也只对带上它的人算', () => {
  // 确定 is in neither table passed here yet still resolves, so these tables add to a built-in set.
  const 改过的 = 带上固定词条({ 取消: ['不了', 'No'] }, { 取消: ['算了', 'Never mind'] });
  expect([改过的.翻译固定文案('取消'), 改过的.翻译固定文案('确定')]).toEqual(['算了', '确定']);
  expect(翻译固定文案('取消')).toBe('取消');
});

test('没带上的表里的键过不了类型，硬查也只是什么都得不到', () => {
  // @ts-expect-error 公告词条没有带上
  expect(翻译固定文案('公告页标题')).toBeUndefined();
  // @ts-expect-error 登录项目词条没有带上
  expect(翻译项目词条('手机号')).toBeUndefined();
});

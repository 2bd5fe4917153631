/*
 * Checks that each benchmark can still be measured, without judging its figures. A shared browser
 * and set of sites are handed to the side-by-side comparison and to each page module found in
 * bench/pages. The last test feeds 逐件量 made-up items to pin down how failures are reported.
 */
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import type { Browser } from 'playwright';
import { afterAll, beforeAll, expect, inject, test } from 'vitest';
import { type 一件, 准备站点们, type 测量环境, 逐件量, type 页面测量 } from '../../bench/measure.ts';
import { 并排比较 } from '../../bench/side-by-side.ts';
import { 打开浏览器 } from '../browser.ts';
import { 要构建 } from '../built-pages.ts';

let 浏览器: Browser;
let 环境: 测量环境;
const 站点们 = 准备站点们((种类) => 要构建(inject('构建目录'), 种类));
beforeAll(async () => {
  浏览器 = await 打开浏览器({ 完整: true });
  环境 = { 浏览器, 站点: 站点们.取, 名字们: [], 多少: () => 1 };
});
// The ?. covers a browser that never opened; the sites are closed all the same.
afterAll(() => Promise.all([浏览器?.close(), 站点们.关闭()]));

/** 数值多大都行：只看每一条都还量得成。 */
const 都量得成 = (一件: 一件) =>
  逐件量(浏览器, 一件, {
    // Throwing here turns an item that could not be measured into a failed test, with the first
    // error kept as its cause.
    没量成(什么, 错误) {
      throw new Error(什么, { cause: 错误 });
    },
  });

test('并排比较的每一项都量得成', { timeout: 600_000 }, () =>
  都量得成(并排比较(环境, join(inject('构建目录'), 'bench'))),
);

const 各页 = readdirSync('bench/pages').map((文件) => 文件.replace('.ts', ''));
test.each(各页)('%s 量得成', { timeout: 600_000 }, async (名) => {
  const { default: 测量 } = (await import(`../../bench/pages/${名}.ts`)) as { default: 页面测量 };
  await 都量得成({ 什么: 名, 量: () => 测量(环境) });
});

test('一件量不成，说清是哪件，别的照样量', async () => {
  const 记下的: string[] = [];
  const 好的 = { 名称: '好的', 数值: 1, 单位: '' };
  const 几件: 一件[] = [
    { 什么: '坏的', 量: () => Promise.reject(new Error('没有这个按钮')) },
    { 什么: '没数的', 量: async () => [{ ...好的, 数值: Number.NaN }] },
    { 什么: '后面的', 量: async () => [好的] },
  ];
  await 逐件量(
    浏览器,
    { 什么: '全部', 量: async () => 几件 },
    { 量好了: ({ 名称 }) => 记下的.push(名称), 没量成: (什么) => 记下的.push(`没量成 ${什么}`) },
  );
  // A rejected promise and a NaN figure both count as not measured, and the item after them still
  // runs.
  expect(记下的).toEqual(['没量成 坏的', '没量成 没数的', '好的']);
});

/*
 * Shows three messages at once over eight prepared screen states and checks that they are visible
 * and that the two with an action can be pressed. The first-guide screen appears twice, once with
 * the option for an old web view. Presses are noted in an array that lives in the page.
 */
import { expect, test } from 'vitest';
import type { 页面选项 } from '../browser.ts';
import { 画面们 as 通话 } from '../call/screens.ts';
import { 画面们 as 生成 } from '../generation/screens.ts';
import { 画面们 as 说明书 } from '../guide-viewer/screens.ts';
import { 准备旅程 } from '../journey.ts';
import { 提示了 } from '../notices.ts';
import { 画面们 as 练习 } from '../practice/screens.ts';
import { 布置状态, type 画面状态 } from '../screens/state.ts';
import { 画面们 as 护肤架 } from '../shelf/screens.ts';
import { 画面们 as 一周 } from '../week/screens.ts';

const 旅程 = 准备旅程('probe');

test.each<[string, 画面状态, 页面选项?]>([
  ['没有顶层的网页视图里，首次引导', 生成['ask-ai'], { 最老的: true }],
  ['首次引导', 生成['ask-ai']],
  ['重新生成', 生成.again],
  ['复盘', 一周.review],
  ['说明书', 说明书.first],
  ['填着的表', 护肤架.edit],
  ['练习的卡片', 练习.check],
  ['通话', 通话.undo],
])('%s上面说的三句都看得见，也按得到', async (_名, 状态, 选项) => {
  const { 页, 走到 } = await 布置状态(旅程.浏览器, 旅程.站点, 状态, undefined, 选项);
  await 走到();
  // A handle keeps pointing at the page's array, so later presses show up when it is read. A plain
  // evaluate would copy it while it is still empty.
  const 按了 = await 页.evaluateHandle(() => {
    const 按了: string[] = [];
    探针.显示短提示('一句话');
    // 按到了才走：机器再慢也来得及。
    const 停留毫秒 = 600_000;
    探针.显示顶部行动提示({ 文字: '好消息', 停留毫秒, 点击: () => 按了.push('好消息') });
    const 操作 = { 文字: '再来', 点击: () => 按了.push('再来') };
    探针.显示吐司('没成', { 类型: 'error', 持续时间: 停留毫秒, 操作 });
    return 按了;
  });
  for (const 文字 of ['一句话', '好消息', /^没成/]) await 提示了(页, 文字);
  for (const name of ['好消息', '再来']) await 页.getByRole('button', { name, exact: true }).click();
  expect(await 按了.jsonValue()).toEqual(['好消息', '再来']);
});

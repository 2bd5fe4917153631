/*
 * One call from start to end: a meal is logged and undone on screen, logged again and deleted by
 * voice, and a remark becomes a saved memory after hanging up. The agent's received messages, the
 * record count and the stored words are read from the site, beside the page.
 */
import { expect, test } from 'vitest';
import { 同意AI, 数伙伴记的 } from '../chat/steps.ts';
import { 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 各通电话, 在通话里说, 接通, 星球, 没有面板, 读存下的话 } from './steps.ts';

const 旅程 = 准备旅程();

test('记一餐再撤销，用嘴确认，挂断以后有记录、有星球', async () => {
  const { token: 令牌 } = await 旅程.站点.账号('mid-plan');
  await 同意AI(旅程.站点, 令牌);
  const 说 = (话: string) => 在通话里说(旅程.站点, 话);
  const 电话们 = () => 各通电话(旅程.站点);
  const 伙伴记的 = () => 数伙伴记的(旅程.站点, 令牌);
  await 旅程.站点.控制('scenarios', { scenario: 'call-doubled' });
  const 页 = await 旅程.打开('/', { 令牌 });
  const 外面的请求: string[] = [];
  // The address is added only when the host is not the site's own.
  页.on('request', (请求) => 请求.url().includes(new URL(旅程.站点.地址).host) || 外面的请求.push(请求.url()));
  await 接通(页);
  await 说('我中午吃了一碗米饭');
  await 按钮(页, '撤销').waitFor();
  expect(await 伙伴记的()).toBe(1);
  await 按(页, '撤销');
  await expect
    .poll(电话们)
    .toEqual([
      ['run log_food', expect.stringMatching(/^reply 米饭记到/), 'notify 用户在屏幕上撤销了：已记入午餐：米饭。'],
    ]);
  expect(await 伙伴记的()).toBe(0);

  await 说('我中午吃了一碗米饭');
  await 按钮(页, '撤销').waitFor();
  await 说('删掉今天的午餐');
  await 按钮(页, '确认删除').waitFor();
  await 说('好');
  // The spoken yes is enough; the button is never pressed.
  await expect.poll(伙伴记的).toBe(0);

  await 说('我喜欢下班后散步');
  await 说了(页, '我喜欢下班后散步');
  await 按(页, '挂断');
  await 没有面板(页);
  await 页.goto('/#memory-book');
  await 星球(页, '我喜欢下班后散步').waitFor();
  // RTC 客户端一载入就会往外发日志。
  expect([await 电话们(), 外面的请求]).toEqual([[], []]);
  await expect.poll(() => 读存下的话(旅程.站点, 令牌)).toContain('我喜欢下班后散步');
});

/*
 * Runs five practices from the list in one session, by mouse and by keyboard, and collects API
 * requests that are not known reads. One listener covers all five, so the list must still be empty
 * at the end.
 */
import { expect, test } from 'vitest';
import { 按 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 从清单开始, 到首页, 照做一步, 练习层 } from './follow.ts';

const 旅程 = 准备旅程();
const 只是读 = /\/(me|me\/tutorials|pet\/state|collection\/status|memory\/count|notice\/unread-count)$/;

test.each(['鼠标', '键盘'] as const)('用%s走完清单里的练习，服务收不到写入', async (用) => {
  const { 页, 错误们 } = await 到首页(旅程);
  const 写入们: string[] = [];
  页.on('request', (请求) => {
    const [路径, 正文] = [new URL(请求.url()).pathname, 请求.postData() ?? ''];
    const 无妨 = 只是读.test(路径) || /"operation":"get"|analytics/.test(正文 + 路径);
    if (路径.startsWith('/api/') && !无妨) 写入们.push(`${路径} ${正文}`);
  });
  for (const 名 of ['首页新手教学', '首页与护肤计划', '电话', '记忆宇宙', '装备']) {
    await 从清单开始(页, 名);
    // The condition does the work: each call performs one step.
    while (!(await 照做一步(页, 用)));
    await 练习层(页).waitFor({ state: 'detached' });
  }
  await 按(页, '返回首页');
  // 真的计划页一打开就会自己打卡，那不是练习写的。
  expect(写入们).toEqual([]);
  await 按(页, '查看今天的协议');
  await 页.locator('[data-day="3"]').waitFor();
  expect(错误们).toEqual([]);
});

import { expect, test } from 'vitest';
import { 收集错误 } from '../browser.ts';
import { 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 从清单开始, 照做一步, 练习层 } from './follow.ts';

const 旅程 = 准备旅程();
const 只是读 = /\/(me|me\/tutorials|pet\/state|collection\/status|memory\/count|notice\/unread-count)$/;

async function 到首页() {
  const { token: 令牌 } = await 旅程.站点.账号('mid-plan');
  const 页 = await 旅程.打开('/', { 令牌 });
  await 页.locator('.home-box-hit').waitFor();
  return { 页, 错误们: 收集错误(页) };
}

test.each(['鼠标', '键盘'] as const)('用%s走完清单里的练习，服务收不到写入', async (用) => {
  const { 页, 错误们 } = await 到首页();
  const 写入们: string[] = [];
  页.on('request', (请求) => {
    const [路径, 正文] = [new URL(请求.url()).pathname, 请求.postData() ?? ''];
    const 无妨 = 只是读.test(路径) || /"operation":"get"|analytics|generationPrecheck/.test(正文 + 路径);
    if (路径.startsWith('/api/') && !无妨) 写入们.push(`${路径} ${正文}`);
  });
  for (const 名 of ['首页新手教学', '首页与护肤计划', '电话', '记忆宇宙', '装备']) {
    await 从清单开始(页, 名);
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

test('漫画没下载下来也走得下去；在漫画上、在星球的弹层里按返回，都回到清单', async () => {
  const { 页 } = await 到首页();
  await 页.route('**/comic.webp*', (请求) => 请求.abort());
  for (const 走几步 of [0, 2]) {
    await 从清单开始(页, '记忆宇宙');
    await 说了(页, '漫画暂时加载失败，可以继续星球练习。');
    for (let 步 = 0; 步 < 走几步; 步 += 1) await 照做一步(页, '鼠标');
    if (走几步) await 说了(页, '这条对你很重要？');
    await 页.goBack();
    await 练习层(页).waitFor({ state: 'detached' });
    expect(await 页.locator('vorbel-diet-teaching, [aria-disabled="true"]').count()).toBe(0);
  }
  await 按(页, '返回首页');
  await 按钮(页, '查看今天的协议').click();
});

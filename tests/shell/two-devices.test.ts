/*
 * Checks that open pages catch up with data changed elsewhere when they return to the foreground.
 * Changes are sent straight to the service with the same token, so the pages get no local hint of
 * them.
 */
import { test } from 'vitest';
import { 下午, 依次按, 回到前台, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';

const 旅程 = 准备旅程();

test('另一台设备上改的，回到前台就看得见；那边退出登录，这边还登录着', async () => {
  await 旅程.站点.控制('clock', { at: 下午 });
  const { token: 令牌 } = await 旅程.站点.账号('mid-plan');
  type 答 = { data: { _id: string; assets: { name: string }[] }[] };
  const 文档 = (collection: string, 正文: object) => 旅程.站点.请求<答>('database', { collection, ...正文 }, 令牌);
  const 人 = await 旅程.新的人({ 令牌 });
  // The service and the browser are set to the same moment, so both agree on which day it is.
  await 人.clock.setSystemTime(下午);
  const 打开 = async (路径: string, 看到: string) => {
    const 页 = await 人.newPage();
    await 页.goto(路径);
    await 说了(页, 看到);
    return 页;
  };
  const 架 = await 打开('/#gear', '氨基酸洁面乳');
  const 记忆 = await 打开('/#memory-book', '你的3条记忆 我都记得的');
  const 饮食 = await 打开('/#diet', '早餐');

  const [装备] = (await 文档('user_assets', { operation: 'get' })).data.data;
  // The update sends the whole assets array, so the other items must be carried along and only the
  // removed one left out.
  const assets = 装备?.assets.filter(({ name }) => name !== '氨基酸洁面乳');
  await 文档('user_assets', { operation: 'update', documentId: 装备?._id, data: { assets } });
  await 旅程.站点.请求('memory/add', { content: '养了一只猫', category: '习惯', source: 'manual' }, 令牌);
  const 面 = { date: '2026-12-26', meal: 'dinner', foodName: '番茄鸡蛋面', amount: 300, calories: 420 };
  await 文档('diet_records', { operation: 'add', data: { ...面, nutritionKnown: true, source: 'manual' } });
  for (const 页 of [架, 记忆, 饮食]) await 回到前台(页);
  await 架.getByText('氨基酸洁面乳').waitFor({ state: 'detached' });
  await 说了(记忆, '你的4条记忆 我都记得的');
  await 说了(饮食, '番茄鸡蛋面');

  const 那边 = await 旅程.打开('/#profile', { 令牌 });
  await 依次按(那边, '账户与设置', '退出登录', '确定');
  await 那边.locator('vorbel-login').waitFor();
  // A reload drops what the page held in memory, so the record shows up again only if this login
  // outlived the other one's logout.
  await 饮食.reload();
  await 说了(饮食, '番茄鸡蛋面');
});

test('手机上读不到时先看着上次的；服务好了自己跟上，不用人碰', async () => {
  const { token: 令牌 } = await 旅程.站点.账号('mid-plan');
  const 页 = await 旅程.打开('/#memory-book', { 令牌, 手机: { 平台: 'android' } });
  await 说了(页, '你的3条记忆 我都记得的');
  await 旅程.站点.请求('memory/add', { content: '养了一只猫', category: '习惯', source: 'manual' }, 令牌);
  await 旅程.站点.控制('rules', { path: 'memory/list', fault: 'gateway' });
  // Listening starts before the page comes forward, so the response can't be missed, and the fault
  // is known to have been met before the next line removes it.
  await Promise.all([页.waitForResponse('**/memory/list'), 回到前台(页)]);
  await 旅程.站点.控制('rules', {}, 'DELETE');
  // Nothing touches the page after the rule is gone, so the fourth memory can only come from a
  // retry of its own.
  await 说了(页, '你的4条记忆 我都记得的');
});

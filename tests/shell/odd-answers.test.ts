/*
 * Gives the app answers with unexpected parts and checks that people can still chat, see their
 * plan and save a meal. A rule on the site replaces fields named by dotted paths, where numbers
 * are positions or keys. Site and page are set to the same afternoon, so both agree on the day
 * under which records are filed.
 */
import { beforeEach, expect, test } from 'vitest';
import { 发, 同意AI, 能发了 } from '../chat/steps.ts';
import { 下午, 按, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';

const 旅程 = 准备旅程();
let 令牌: string;

beforeEach(async () => {
  await 旅程.站点.控制('clock', { at: 下午 });
  ({ token: 令牌 } = await 旅程.站点.账号('mid-plan'));
  await 同意AI(旅程.站点, 令牌);
});

const 答得怪 = (path: string, data: object) => 旅程.站点.控制('rules', { path, fault: 'odd', data });
async function 打开(路径: string) {
  const 人 = await 旅程.新的人({ 令牌, 少动: true });
  await 人.clock.setSystemTime(下午);
  const 页 = await 人.newPage();
  await 页.goto(路径);
  return 页;
}

test('聊天回答带着没见过的卡片和标记：话照样到，能撤销，马上能问下一句', async () => {
  await 答得怪('call-function', { 'result.guideCard': 'spa', 'result.messages': ['**米饭**记好了<br>多喝水', null] });
  const 页 = await 打开('/#chat');
  await 发(页, '我中午吃了一碗米饭');
  await 按钮(页, '撤销').waitFor();
  // Stars must vanish, <br> must become a line break, and the null message must leave no bubble,
  // so exactly two remain.
  await expect
    .poll(() => 页.locator('.chat-bubble').allInnerTexts())
    .toEqual(['我中午吃了一碗米饭', '米饭记好了\n多喝水']);
  await 能发了(页);
});

test('计划里有一项时段没见过：计划照样打开，那一项也在', async () => {
  await 答得怪('database', {
    'data.0.weeklyProtocol.days.3.0.slot': '午后',
    'data.0.weeklyProtocol.days.3.0.content': '没见过的**时段**',
  });
  const 页 = await 打开('/#protocol');
  await 说了(页, '没见过的时段');
});

test('一样食物的碳水是空的：认出的几样都在，存得下', async () => {
  await 答得怪('call-function', { 'result.foods.0.carbs': null, 'result.foods.0.name': '**鸡蛋**' });
  const 页 = await 打开('/#diet');
  await 页.locator('.meal-card[data-focus="dinner"] .meal-open').click({ delay: 350 });
  await 页.getByLabel('吃了什么').fill('两个鸡蛋和半碗米饭');
  await 页.keyboard.press('Enter');
  await 按(页, '保存所选食物');
  const 晚餐 = async () => {
    const 查询 = { operation: 'get', collection: 'diet_records', filters: { date: '2026-12-26', meal: 'dinner' } };
    const { data } = await 旅程.站点.请求<{ data: { foodName: string }[] }>('database', 查询, 令牌);
    // Sorted because the order of saving does not matter. The stored name must be 鸡蛋, without the
    // stars it arrived with.
    return data.data.map(({ foodName }) => foodName).toSorted();
  };
  await expect.poll(晚餐).toEqual(['米饭', '鸡蛋']);
});

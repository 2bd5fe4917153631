/*
 * Tests that ticks, records and marks survive lost networks, lost replies, wrong clocks and
 * reopened pages. The first suite runs against the service with a new mid-plan account for each
 * test, and moves the phone's clock and the service's clock separately; the second runs the same
 * kind of plan on the local backend. Assertions usually pair what the page shows with what the
 * service stored and what still waits in localStorage, because any one of them alone could look
 * right too early.
 */
import type { Page } from 'playwright';
import { beforeEach, describe, expect, test } from 'vitest';
import { 创建示例计划 } from '../../dev/remote/seeds/content/plan.ts';
import { 业务日期偏移, 计算用户业务日期 } from '../../web/toolkit/contracts/business-date.ts';
import { 项目标识 } from '../../web/toolkit/contracts/identity.ts';
import { 收集错误 } from '../browser.ts';
import { 回到前台, 按钮, 说了 } from '../helpers.ts';
import { 准备旅程 } from '../journey.ts';
import { 打开标签页 } from '../local-tab.ts';
import { 提示了 } from '../notices.ts';
import { 读计划 } from '../week/steps.ts';
import { 从首页打开, 卡片, 变成, 换到, 收藏状态, 服务上, 点, 状态, 看着, 计划页, 记一次, 面板收起 } from './steps.ts';

async function 重开(页: Page, 天: number): Promise<void> {
  // Going through about:blank unloads the app, so what shows afterwards comes from storage or the
  // backend and not from memory.
  await 页.goto('about:blank');
  await 页.goto('/');
  await 从首页打开(页, 天);
}

describe('对着服务', () => {
  const 旅程 = 准备旅程();
  /** 星期六下午，计划的第 4 天：早饭午饭记过了，晚上要歇酸。 */
  const 今天 = '2026-12-26';
  const 下午 = Date.parse(`${今天}T15:00:00+08:00`);
  const 明早 = Date.parse('2026-12-27T03:00:30+08:00');
  let 令牌: string;

  const 拨服务的钟 = (时刻: number) => 旅程.站点.控制('clock', { at: new Date(时刻).toISOString() });
  // The service's clock is put back for each test, since some tests move it to the next morning.
  beforeEach(async () => {
    await 拨服务的钟(下午);
    令牌 = (await 旅程.站点.账号('mid-plan')).token;
  });

  const 改饮食 = async (怎么改: object) => {
    const 正文 = { collection: 'diet_records', ...怎么改 };
    const { status, data } = await 旅程.站点.请求<{ id: string }>('database', 正文, 令牌);
    // Stops here when the diet change was refused, instead of failing later on a meal count.
    expect(status).toBe('success');
    return data;
  };
  async function 拿起手机(): Promise<Page> {
    // The offset makes the phone read 15:00 on the plan's day 4, whatever the real time is.
    const 页 = await 旅程.打开('/', { 令牌, 手机: { 时钟偏移: 下午 - Date.now() } });
    await 从首页打开(页, 3);
    return 页;
  }
  const 联网 = (页: Page, 联网: boolean) => 页.evaluate((值) => window.模拟手机.修改({ 联网: 值 }), 联网);
  // Lists the item ids still waiting to be sent, gathered from all keys with the pending prefix.
  const 排着的 = (页: Page) =>
    页.evaluate(() =>
      Object.entries(localStorage)
        .filter(([键]) => 键.startsWith('vorbel_protocol_pending:'))
        .flatMap(([, 值]) => (JSON.parse(值) as { itemId: string }[]).map(({ itemId }) => itemId)),
    );

  test('手机一天没有网：勾留在手机上，过了三点接着勾；记录和“没做”不假装存下；联网后服务里正好是这些', async () => {
    const 页 = await 拿起手机();
    // 读到了哪些标着没做，才按得出菜单。
    await 页.locator('[data-task-id="d4-am-cream"] [aria-description]').waitFor();
    await 联网(页, false);
    await 点(页, 'd4-am-serum', '待同步');
    // Three clicks go on, off, on, and must leave one queued entry, not three.
    for (let 次 = 0; 次 < 3; 次 += 1) await 点(页, 'd4-pm-cleanse', 次 === 1 ? '未完成' : '待同步');
    // On and off again cancels out: this item must not show up in the queue checked below.
    await 点(页, 'd4-hands-off', '待同步');
    await 点(页, 'd4-hands-off', '未完成');
    await 卡片(页, 'd4-am-cream').click({ button: 'right' });
    await 页.getByRole('menuitemradio', { name: '没做' }).click();
    await 提示了(页, '联网后才能标记');
    await expect.poll(() => 排着的(页)).toEqual(['d4-am-serum', 'd4-pm-cleanse']);

    await 重开(页, 3);
    await expect.poll(() => 卡片(页, 'd4-pm-cleanse').getAttribute('aria-pressed')).toBe('true');
    // Both clocks go to 03:00:30 the next day before the page returns to the foreground, which is
    // when it should move on to day 5.
    await 拨服务的钟(明早);
    await 页.evaluate((时钟偏移) => window.模拟手机.修改({ 时钟偏移 }), 明早 - Date.now());
    await 回到前台(页);
    await 看着(页, 4);
    await 点(页, 'd5-am-cleanse', '待同步');
    await 记一次(页, 'd5-exercise', '散步');
    await 提示了(页, '现在没有网络，联网后再记录');

    await 联网(页, true);
    await 变成(页, 'd5-am-cleanse', '已完成');
    // The panel stayed open after the offline refusal, so pressing save again sends the same
    // choice.
    await 按钮(页, '记好了').click();
    await 面板收起(页);
    // Results follow the order of the ids: the serum was done and got unticked offline, the cream
    // keeps its tick because marking it as not done was refused, and hands-off ended where it
    // began.
    await expect
      .poll(() =>
        服务上(
          旅程.站点,
          令牌,
          'd4-am-serum',
          'd4-am-cream',
          'd4-pm-cleanse',
          'd4-hands-off',
          'd5-am-cleanse',
          'd5-exercise',
        ),
      )
      .toEqual([false, true, true, false, true, true]);
    await expect.poll(() => 排着的(页)).toEqual([]);
  });

  test('回答都丢在路上，以后又反悔：不用等网络断了再连，服务里是最后的意思', async () => {
    const 页 = await 拿起手机();
    // 断了的，请求客户端自己会再问一次。
    await 页.route('**/protocol/toggle*', (路由) => 路由.fetch().then(() => 路由.abort()), { times: 2 });
    // The two requests do reach the service and are carried out there; the replies alone are
    // dropped. The page can't know that the tick was stored, hence the pending state.
    await 点(页, 'd4-pm-cleanse', '待同步');
    await 卡片(页, 'd4-pm-cleanse').click();
    await 变成(页, 'd4-pm-cleanse', '未完成');
    // Polled as a pair: an untick on the service counts once nothing is left waiting.
    await expect
      .poll(async () => [await 服务上(旅程.站点, 令牌, 'd4-pm-cleanse'), await 排着的(页)])
      .toEqual([[false], []]);
    await 点(页, 'd4-pm-cream', '已完成');
  });

  test('手机的钟快了一天：服务不收那一天的勾，页面说一声', async () => {
    const 页 = await 拿起手机();
    await 联网(页, false);
    // The phone's clock alone moves. The service still has December 26, so a tick for day 5 lies
    // in its future.
    await 页.evaluate((时钟偏移) => window.模拟手机.修改({ 时钟偏移 }), 明早 - Date.now());
    await 回到前台(页);
    await 点(页, 'd5-am-cleanse', '待同步');
    await 联网(页, true);
    await 提示了(页, '离线时的部分打卡已经失效，请核对最新的护肤计划');
    // 服务一说今天是哪天，看着“今天”的人就跟着走。
    const 还勾着 = async () => {
      await 换到(页, 4);
      return 卡片(页, 'd5-am-cleanse').getAttribute('aria-pressed', { timeout: 2000 });
    };
    await expect.poll(还勾着).toBe('false');
    await expect
      .poll(async () => [await 服务上(旅程.站点, 令牌, 'd5-am-cleanse'), await 排着的(页)])
      .toEqual([[false], []]);
  });

  test('三餐齐了自己打勾，删掉一餐自己取消；问不到标记时不取消', async () => {
    const 页 = await 旅程.打开('/', { 令牌 });
    await 从首页打开(页, 3);
    await 说了(页, '已记 2/3 顿');
    await 卡片(页, 'd4-meals').click();
    // This card leads to another page and is not ticked by hand.
    await 计划页(页).waitFor({ state: 'detached' });
    const 晚饭 = { date: 今天, meal: 'dinner', foodName: '面', amount: 100, calories: 100, operationId: '晚饭' };
    const { id } = await 改饮食({ operation: 'add', data: 晚饭 });
    await 重开(页, 3);
    await 变成(页, 'd4-meals', '已记录 ›');

    await 改饮食({ operation: 'remove', documentId: id });
    await 旅程.站点.控制('rules', { path: 'collection/status', fault: 'fail' });
    await 回到前台(页);
    // Seeing 2/3 proves that the page has read the removal, so the tick checked next was kept
    // despite it.
    await 说了(页, '已记 2/3 顿');
    expect([await 状态(页, 'd4-meals'), await 服务上(旅程.站点, 令牌, 'd4-meals')]).toEqual(['已记录 ›', [true]]);

    await 旅程.站点.控制('rules', {}, 'DELETE');
    await 回到前台(页);
    await 变成(页, 'd4-meals', '去记录 ›');
    await expect.poll(() => 服务上(旅程.站点, 令牌, 'd4-meals')).toEqual([false]);
  });

  test('每一项都有了交代，盒子就多攒一天', async () => {
    const { _id: protocolId, weeklyProtocol } = await 读计划(旅程.站点, 令牌);
    const 攒的 = async () => {
      const { today, displayProgress } = await 收藏状态(旅程.站点, 令牌);
      return [today, displayProgress];
    };
    const 先拆掉见面礼 = { operationId: '见面礼', supportedSeriesIds: ['flower-1'] };
    await 旅程.站点.请求('collection/open', 先拆掉见面礼, 令牌);
    expect(await 攒的()).toEqual(['未完成', 0]);
    // Marks go in for all of day 4, and the progress may rise by one for the whole day, not per
    // item.
    for (const { id: targetId } of weeklyProtocol?.days[3] ?? []) {
      const 标记 = { kind: '协议任务', protocolId, targetId, businessDate: 今天, marked: true };
      await 旅程.站点.请求('collection/mark', 标记, 令牌);
    }
    expect(await 攒的()).toEqual(['完成', 1]);
  });
});

describe('对着页面里的线程', () => {
  const 旅程 = 准备旅程('local');

  test('同一份计划在本地也能勾、能记，重开还在；只有远程服务才答的不去问', async () => {
    const 人 = await 旅程.新的人();
    const 后台 = await 打开标签页(人);
    // Starting three days before today puts today at index 3, which is what the d4- ids and the
    // opened day rely on.
    const { 计划, 报告 } = 创建示例计划({
      ...{ 语言: 'zh-CN', 计划编号: '计划', 报告编号: '报告', 期数: 1, 时间: Date.now() },
      开始日期: 业务日期偏移(计算用户业务日期(Date.now(), 'Asia/Shanghai'), -3),
      产品编号: (名) => 名,
      做了: () => false,
    });
    // Runs in the page, so the documents travel as a JSON string. The session token is copied to
    // localStorage, where the page opened next can find it.
    await 后台.evaluate(
      async ([文档们, 令牌键]) => {
        for (const [collection, data] of Object.entries(JSON.parse(文档们) as Record<string, { _id: string }>)) {
          await window.要('database', { operation: 'set', collection, documentId: data._id, filters: {}, data });
        }
        await window.要('onboarding/complete');
        localStorage.setItem(令牌键, sessionStorage.getItem('token') ?? '');
        localStorage.setItem('vorbel_privacy_consent', 'true');
      },
      [JSON.stringify({ user_weekly_reports: 报告, user_protocols: 计划 }), `${项目标识}-api-token`] as const,
    );
    await 后台.close();

    const 页 = await 人.newPage();
    const 错误们 = 收集错误(页);
    // Console messages naming a collection path count as errors too, which proves those requests
    // are not made locally.
    页.on('console', (消息) => 消息.text().includes('/collection/') && 错误们.push(消息.text()));
    await 页.goto('/');
    await 按钮(页, '同意并继续').click();
    await 从首页打开(页, 3);
    // 卡片上的那个；练习自己的出口，卡片一来就收起了。
    await 页.locator('vorbel-diet-teaching').getByRole('button', { name: '退出教学' }).click();
    await 页.locator('vorbel-practice-session').waitFor({ state: 'detached' });
    await 点(页, 'd4-am-cleanse', '已完成');
    await 记一次(页, 'd4-sleep', '睡得香');
    await 面板收起(页);
    await 重开(页, 3);
    await 说了(页, '23:00 睡 · 睡得香');
    await 说了(页, '已记 0/3 顿');
    expect([await 状态(页, 'd4-am-cleanse'), 错误们]).toEqual(['已完成', []]);
  });
});

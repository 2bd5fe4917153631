/*
 * Describes the plan page's states for the screen checks: which seed and clock to use, what to do
 * after opening, and which selector shows that the state is reached. 计划里 builds the common route
 * from the home page, and the entries add a last step or override fields after spreading it, so
 * the order of the spread matters.
 */
import { 答过安全确认 } from '../generation/settings.ts';
import type { 现场, 画面状态, 画面表 } from '../screens/state.ts';
import { 换成A醇 } from './retinol.ts';

/** 日子、分组和任务读出来的是整句话，不是上面写的那几个字。 */
const 免检 = { 'label-content-name-mismatch': '[data-focus^="day-"], [data-focus^="group-"], [data-task-id] > button' };

/** 计划第 4 天的下午，从首页进来，再做点什么。 */
const 计划里 = (等到: string, 然后?: (场: 现场) => Promise<unknown>): 画面状态 => ({
  种子: 'mid-plan',
  时刻: '2026-12-26T15:00:00+08:00',
  async 步骤(场) {
    // 首页还在读时，卡片会从手指下挪开。
    await 场.页.waitForLoadState('networkidle');
    await 场.按('查看今天的协议', 'View today’s plan');
    // Runs after the plan has been asked for; clicks in it wait for their own targets.
    await 然后?.(场);
  },
  等到,
  免检,
});
const 卡片 = ({ 页 }: 现场, id: string) => 页.locator(`[data-task-id="${id}"] button`).first();

export const 画面们 = {
  today: 计划里('[data-day="3"]'),
  tomorrow: 计划里('[data-day="4"]', ({ 页 }) => 页.locator('.protocol-days button').nth(4).click()),
  sleep: 计划里('role=spinbutton', (场) => 卡片(场, 'd4-sleep').click()),
  'not-done': 计划里('role=menu', (场) => 卡片(场, 'd4-fish-oil').click({ button: 'right' })),
  /** 别的设备上说了怀孕，今晚正好排着 A 醇。 */
  paused: {
    ...计划里('.chip-avoid', ({ 页 }) => 页.locator('[data-focus="group-早"]').click()),
    时刻: '2026-12-25T15:00:00+08:00',
    准备: async ({ 站点, 令牌 }) => {
      await 换成A醇(站点, 令牌);
      await 答过安全确认(站点, 令牌, { pregnancy: true });
    },
  },
  offline: {
    ...计划里('role=button[name=/待同步|sync/i]', async (场) => {
      // The card must be there before the network goes, since the plan could not be loaded
      // afterwards.
      await 卡片(场, 'd4-pm-cleanse').waitFor();
      await 场.页.evaluate(() => window.模拟手机.修改({ 联网: false }));
      await 卡片(场, 'd4-pm-cleanse').click();
    }),
    手机: {},
    // 断网的那一刻，后台的订阅可能正在连；模拟手机让它连去一个不存在的地址。
    预期错误: /请求错误|WebSocket connection|\/offline/,
  },
  ended: { 种子: 'ended-plan', 地址: '/#protocol', 等到: '[data-day]', 免检 },
} satisfies 画面表;

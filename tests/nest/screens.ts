/*
 * Describes the nest scenes as data: an account to start from, an optional preparation, the steps
 * on the page and the selector that marks it ready. 在小窝 supplies the usual path for a returning
 * visitor, and a scene overrides just the parts that differ.
 */
import { 下午, 关掉WebGL } from '../helpers.ts';
import type { 布景, 现场, 画面状态, 画面表 } from '../screens/state.ts';
import { 当天的菜, 断签几天, 点家具, 等小窝, 跳过讲解 } from './room.ts';

/** 来过的人，下午走进小窝，再做点什么。 */
export const 在小窝 = (
  等到: string,
  然后?: (场: 现场) => Promise<unknown>,
  更多: Partial<画面状态> = {},
): 画面状态 => ({
  种子: 'mid-plan',
  时刻: 下午,
  // 先停在一个没有脚本的地址上，好赶在页面之前记下“都看过了”。
  地址: 'about:blank',
  async 步骤(场) {
    await 跳过讲解(场.页);
    await 场.页.goto('/#memory');
    await 等小窝(场.页);
    // Runs once the nest is ready, so scene steps can click without waiting for the first load.
    await 然后?.(场);
  },
  等到,
  ...更多,
});

async function 喂过(场: 布景): Promise<void> {
  for (const { _id } of await 当天的菜(场.站点, 场.令牌)) {
    await 场.站点.请求('pet/feed', { dietRecordId: _id, action: '喂' }, 场.令牌);
  }
}
async function 吃饱喝足(场: 布景): Promise<void> {
  await 喂过(场);
  await 场.站点.请求('pet/water/add', { amountMl: 1000 }, 场.令牌);
}
async function 吃撑(场: 布景): Promise<void> {
  const data = {
    foodName: 场.说('火锅', 'Hot pot'),
    date: 下午.slice(0, 10),
    meal: 'lunch',
    amount: 900,
    calories: 1800,
  };
  // The heavy meal is added before feeding, because 喂过 feeds whatever records the day has at that
  // point.
  await 场.站点.请求('database', { operation: 'add', collection: 'diet_records', data }, 场.令牌);
  await 喂过(场);
}
const 断签 = (天数: number) => ({ 准备: ({ 站点, 英文 }: 布景) => 断签几天(站点, 天数, 英文) });
const 不补签 = (场: 现场) => 场.按('算了', 'No, thanks');

export const 画面们 = {
  content: 在小窝('.团币掉落', undefined, { 准备: 吃饱喝足 }),
  thirsty: 在小窝('.团币掉落', undefined, { 准备: 喂过 }),
  full: 在小窝('.团币掉落', undefined, { 准备: 吃撑 }),
  'make-up': 在小窝('.补签卡', undefined, 断签(1)),
  frozen: 在小窝('.团币掉落', 不补签, 断签(3)),
  asleep: 在小窝('.团币掉落', undefined, { 时刻: '2026-12-26T23:30:00+08:00' }),
  streak: 在小窝('.七天行', ({ 页 }) => 页.locator('.连续行').click()),
  coins: 在小窝('.抽屉余额', ({ 页 }) => 页.locator('.金币药丸').click()),
  diary: 在小窝('.日记正文 p', ({ 页 }) => 点家具(页, '日记本')),
  tour: {
    ...在小窝('text=2/3'),
    地址: '/#memory',
    // Replaces the usual steps, including the one that marks hints as seen; otherwise the tour
    // would not appear.
    步骤: (场) => 场.按('下一句', 'Next'),
  },
  card: 在小窝('.家具卡', ({ 页 }) => 点家具(页, '衣柜')),
  'no-sync': {
    ...在小窝('.同步失败条'),
    种子: 'ended-plan',
    准备: ({ 站点 }) => 站点.控制('rules', { path: 'pet/state', fault: 'maintenance' }),
    async 步骤({ 页 }) {
      await Promise.all([关掉WebGL(页), 跳过讲解(页)]);
      await 页.goto('/#memory');
      await 页.locator('.主角替身').waitFor();
    },
    预期错误: /WebGL|请求错误|503/,
  },
} satisfies 画面表;

/*
 * Runs the guided tour of a practice copy of the home page, stopping at the hero area, the diet
 * and gear cards, the plan card and sometimes the bell. The screen is built first, then the
 * explanations are awaited one after another, so a step starts once the step before it resolves.
 * Funnel events and step timings are recorded along the way when a completion callback and a user
 * id are both present.
 */
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 双语 } from '../../../toolkit/texts/pair';
import { type 漏斗事件名, 记录漏斗事件 } from '../../shell/analytics/funnel';
import { 打开练习会话, type 练习会话 } from '../../shell/practice/session';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 新手任务开启 } from '../starter-tasks';
import { 创建首页练习画面, 读取首页教学数据 } from './home-replica';
import { 翻译固定文案 } from './texts';

/** 给了 `完成后` 的是自己冒出来的那一次：只有它记进漏斗。 */
export async function 首页新手教学脚本(练习: 练习会话, 完成后?: () => void): Promise<void> {
  const 数据 = 读取首页教学数据();
  练习.禁止退出();
  const { 主角区, 任务, 装备, 铃铛 } = 创建首页练习画面(练习, 数据);
  const 用户id = 获得当前用户id();
  // Without a bell, a user id or open starter tasks this is null, which drops step 4 and cuts the
  // progress total from 4 to 3.
  const 教铃铛 = 铃铛 && 用户id && 新手任务开启(用户id) ? 铃铛 : null;
  const [下一步, 知道了] = [翻译固定文案('下一步'), 翻译固定文案('知道了')];
  const 记 = (事件: 漏斗事件名, 字段?: JSON对象) => 完成后 && 用户id && void 记录漏斗事件(用户id, 事件, 字段);
  const 讲 = async (第几张: number, 目标: HTMLElement, 标题: string, 说明: string, 卡片位置: '上' | '下' = '下') => {
    const [总数, 从] = [教铃铛 ? 4 : 3, Date.now()];
    const 其余 = { 进度格: { 总数, 当前: 第几张 }, 卡片位置, 停靠保留遮罩: true };
    // Steps 1, 2, 3, 4 pass 0, 1, 2, 2 here, and the last step swaps the button text to 知道了.
    await 练习.讲解(目标, 标题, 说明, 第几张 < 总数 ? 下一步 : 知道了, '指引', Math.min(2, 第几张 - 1), 其余);
    return Date.now() - 从;
  };

  const 开始 = Date.now();
  记('home_intro_started');
  练习.预锁(任务);
  await new Promise(requestAnimationFrame);
  主角区.scrollIntoView({ block: 'start', behavior: 'instant' });
  const 看头像 = await 讲(
    1,
    主角区,
    翻译固定文案('点击这里，给 Mirvo 发消息。'),
    翻译固定文案('文字、照片都能发，也可以和 Mirvo 打语音电话哦。'),
  );
  记('home_intro_step_next', { step: 'avatar', ms_on_step: 看头像 });
  if (!装备.parentElement) throw new Error('首页练习缺少饮食和装备卡片');
  const 看卡片 = await 讲(
    2,
    装备.parentElement,
    翻译固定文案('吃了什么、用什么护肤品，记在这里。'),
    翻译固定文案('「饮食记录」拍一张就能记一餐，「你的装备」收好你的护肤品。'),
    '上',
  );
  记('home_intro_step_next', { step: 'cards', ms_on_step: 看卡片 });
  await 讲(3, 任务, 翻译固定文案('这是你的护肤计划。'), 翻译固定文案('每天来这里看今天要做什么，做完打勾。'));
  记('home_intro_card_tapped', { ms_total: Date.now() - 开始 });
  if (教铃铛)
    await 讲(
      4,
      教铃铛,
      双语('新手任务在这里', 'Your starter tasks are here'),
      双语('做完送你一个盲盒，点铃铛就能看到。', 'Finish them to get a blind box. Tap the bell to see them.'),
    );
  完成后?.();
  练习.退出();
}

export function 打开首页新手教学(根: ShadowRoot, 退出后: () => void): void {
  // The empty callback still counts as present, so this run reaches the funnel.
  打开练习会话(根, '首页新手教学', (练习) => 首页新手教学脚本(练习, () => undefined), false, 退出后);
}

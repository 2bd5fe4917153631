/*
 * Builds the settings from which the waiting page is drawn, one set for writing the skin guide and
 * one for arranging the plan. Each has a first-time variant that spreads the base set and
 * overrides a few fields. The sets are made by functions, so texts and start time are picked up at
 * the call and not at import. The start time is that of the running task if there is one, which
 * lets a reopened page carry on the same clock; otherwise the clock starts now.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 双语 } from '../../../toolkit/texts/pair';
import type { 线条图标名 } from '../../shell/kit/line-icons';
import { 计划排好了文案, 采纳开始时间 } from './adoption';
import { 说明书生成 } from './guide-task';
import { 翻译固定文案 } from './texts';

export type 等待步骤 = { 文字: () => string; 图片?: string; 图标?: 线条图标名 };
export type 等待页配置 = {
  标题: string;
  气泡: string;
  做好了: string;
  预计: string;
  说明: string;
  较慢说明: string;
  /**
   * Whole seconds after which 走钟 swaps 说明 for 较慢说明. It changes the text only and does not end the
   * wait.
   */
  较慢秒数: number;
  /** 从这里计时：离开再回来，接着同一个钟。 */
  开始时间: number;
  /**
   * Second marks for the pill layout; not read when 逐条内容 or 详情 is set. The first has to be 0, or
   * no step is current at the start. With [0, 30, 75], 40 seconds has passed two marks, so the
   * second step is current.
   */
  点亮秒数: number[];
  步骤组: 等待步骤[];
  /** 步骤一条条出现，不计时；最后一条等到结果才算完。 */
  逐条内容?: boolean;
  /** 步骤一条条出现，下面是进度条。 */
  详情?: boolean;
  /** 做好以后要人点一下才往下走：按钮上的字。 */
  继续?: string;
};

export const 说明书等待配置 = (): 等待页配置 => ({
  标题: 双语('正在做你的皮肤说明书', 'Building your skin guide'),
  气泡: 双语('正在写你的皮肤说明书，大约 1～3 分钟。', 'Writing your skin guide. About 1–3 minutes.'),
  做好了: 翻译固定文案('你的皮肤说明书写好了'),
  预计: 双语('大约 1～3 分钟', 'About 1–3 minutes'),
  说明: 双语(
    '把身体、肤质和生活记录放在一起考虑，需要一点时间。可以先退出，做好后会替你留着。',
    'Your body, skin and daily records are considered together. You can leave now; your skin guide will be kept for you.',
  ),
  较慢说明: 双语(
    '这次比平时慢一些，再等一会。也可以先退出，做好后会替你留着。',
    'This is taking longer than usual. Keep waiting, or leave now and your skin guide will be kept for you.',
  ),
  较慢秒数: 180,
  开始时间: 说明书生成.当前任务?.开始时间 ?? Date.now(),
  点亮秒数: [0, 30, 75],
  步骤组: [
    { 文字: () => 双语('正在看你的护肤品', 'Looking at your skincare'), 图片: 素材地址('等待步骤', 'default') },
    { 文字: () => 双语('正在核对安全信息', 'Checking your safety answers'), 图片: 素材地址('等待步骤', 'allergy') },
    {
      文字: () => 双语('最后按你选的类别排这一期', 'Then arranging what you picked'),
      图片: 素材地址('等待步骤', 'questionnaire'),
    },
  ],
});

/** 头一回等的人最需要看见事情在往前走。 */
export const 首次说明书等待配置 = (): 等待页配置 => ({
  ...说明书等待配置(),
  气泡: 翻译固定文案('正在写你的皮肤说明书'),
  详情: true,
  继续: 双语('看看我的说明书', 'See my skin guide'),
});

export const 计划等待配置 = (): 等待页配置 => ({
  标题: 翻译固定文案('正在排你的护肤计划'),
  气泡: 双语('马上就好，稍等几秒', 'Almost there, just a few seconds'),
  做好了: 计划排好了文案(),
  预计: 双语('通常几秒钟', 'Usually a few seconds'),
  说明: 双语(
    '把皮肤说明书拆成每天的安排。可以先退出，排好后会替你留着。',
    'Turning your skin guide into a plan for each day. You can leave now; it will be kept for you.',
  ),
  较慢说明: 双语(
    '这次比平时慢一些，再等一会。也可以先退出，排好后会替你留着。',
    'This is taking longer than usual. Keep waiting, or leave now and your plan will be kept for you.',
  ),
  较慢秒数: 30,
  开始时间: 采纳开始时间() ?? Date.now(),
  点亮秒数: [0, 2, 5],
  步骤组: [
    { 文字: () => 双语('正在保存你的皮肤说明书', 'Saving your skin guide'), 图标: 'list' },
    { 文字: () => 双语('正在把计划排进这 7 天', 'Fitting the plan into these 7 days'), 图标: 'shield' },
    { 文字: () => 双语('正在准备首页的今日任务', "Getting today's tasks ready on Home"), 图标: 'check' },
  ],
});

export const 首次计划等待配置 = (): 等待页配置 => ({ ...计划等待配置(), 逐条内容: true });

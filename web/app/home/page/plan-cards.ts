/*
 * Builds the cards that stand in the plan area of the home page. 创建状态卡 lays out a heading, title,
 * text, busy bar and row of buttons from a 状态卡内容 object, and 创建协议就绪卡 feeds it fixed texts.
 * 创建首页建档进度卡 goes another way: it takes its steps from plan-state and makes the whole card one
 * button. Both kinds wrap their actions in 轻触再 and mark buttons with data-focus names that start
 * at plan-0.
 */
import { 创建元素, type 子内容 } from '../../../toolkit/base';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 双语 } from '../../../toolkit/texts/pair';
import type { 首页摘要 } from '../../shell/frame/home-summary';
import { 创建按钮, 创建胶囊 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 轻触再 } from '../../shell/native/haptics';
import { 翻译固定文案, 翻译项目词条 } from '../texts';
import { 列出建档步骤 } from './plan-state';

export type 卡上按钮 = [文字: string, 动作: () => unknown];
export type 状态卡内容 = {
  抬头?: string;
  徽章: string;
  标题: string;
  说明: string;
  忙?: boolean;
  /** 第一个是主要的。 */
  按钮们: 卡上按钮[];
};

const 创建抬头 = (左: string, 右: 子内容) =>
  创建元素('span', { className: 'home-card-heading', children: [创建元素('span', { children: 左 }), 创建胶囊(右)] });

export function 创建状态卡(
  { 抬头, 徽章, 标题, 说明, 忙, 按钮们 }: 状态卡内容,
  类名 = 'home-plan-primary',
): HTMLElement {
  // The position decides the look and the focus name: index 0 takes the class passed in, later
  // ones become '次要'. Two buttons therefore give plan-0 and plan-1, whatever their labels say, so
  // reordering 按钮们 changes both.
  const 建按钮 = ([文字, 动作]: 卡上按钮, 位置: number) =>
    创建按钮(文字, {
      ...(位置 === 0 ? { className: 类名 } : { 种类: '次要' }),
      'data-focus': `plan-${位置}`,
      onclick: 轻触再(动作),
    });
  return 创建元素('section', {
    className: 'home-onboarding',
    role: 'status',
    ariaLabel: 翻译项目词条('协议生成状态'),
    children: [
      创建抬头(抬头 ?? 翻译项目词条('你的专属协议'), 徽章),
      创建元素('span', { className: 'home-card-title', children: 标题 }),
      创建元素('span', { children: 说明 }),
      忙 && 创建元素('span', { className: 'home-card-busy' }),
      创建元素('div', { className: 'home-card-actions', children: 按钮们.map(建按钮) }),
    ],
  });
}

/** 教学里没有计划可摆时，摆这一张。 */
export const 创建协议就绪卡 = (): HTMLElement =>
  创建状态卡(
    {
      徽章: 翻译项目词条('协议已就绪状态'),
      标题: 翻译项目词条('协议就绪标题'),
      说明: 翻译项目词条('协议就绪说明'),
      按钮们: [[双语('查看护肤计划 ›', 'View plan ›'), () => undefined]],
    },
    'home-ready-open',
  );

export function 创建首页建档进度卡(摘要: 首页摘要, 动作: () => void): HTMLElement {
  // The length of this list is the denominator, and it depends on 性别: four steps for 'female',
  // three otherwise. A man with two steps done reads 2/3.
  const 步骤们 = 列出建档步骤(摘要);
  const 完成数 = 步骤们.filter(([, 完成]) => 完成).length;
  const 进度 = `${翻译固定文案('已完成')} ${完成数}/${步骤们.length}`;
  // The card itself is the button, so its children are spans and hold no further controls. With a
  // remote service and nothing done, the chip invites the user to start; from the first finished
  // step, or without a service, it shows the count, even 0/3.
  return 创建元素('button', {
    className: 'home-onboarding home-onboarding-clickable',
    ariaLabel: `${翻译项目词条('打开协议引导')}${双语('，', ', ')}${进度}`,
    'data-focus': 'plan-0',
    onclick: 轻触再(动作),
    children: [
      创建抬头(
        翻译项目词条('你的专属协议'),
        完成数 > 0 || !有远端服务 ? 进度 : [翻译项目词条('开始制定协议'), 创建线条图标('arrow-right', 14)],
      ),
      创建元素('span', { children: 翻译项目词条(有远端服务 ? '首页引导说明' : '排计划要服务') }),
      有远端服务 &&
        创建元素('span', {
          className: 'home-gift-line',
          children: [创建线条图标('gift', 16), 翻译固定文案('首页协议送盲盒引导')],
        }),
      创建元素('span', {
        className: 'home-steps',
        children: 步骤们.map(([名, 完成]) =>
          创建元素('span', { 'data-complete': String(完成), children: 翻译固定文案(名) }),
        ),
      }),
    ],
  });
}

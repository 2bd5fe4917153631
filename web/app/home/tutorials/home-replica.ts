/*
 * Builds a practice copy of the home page from the page's own parts, with callbacks that do
 * nothing. It uses what the home page currently shows if given that data, or an empty summary if
 * not. The returned elements are the ones placed on the practice stage, so a script can point at
 * them or wait for taps on them.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 计算日期字符串差 } from '../../../toolkit/contracts/business-date';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 空首页摘要 } from '../../shell/frame/home-summary';
import type { 练习会话 } from '../../shell/practice/session';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 获得当前用户 } from '../../shell/session/current-user';
import { 创建装备卡, 创建饮食卡 } from '../page/cards';
import { 首页头部 } from '../page/header';
import { 创建协议就绪卡 } from '../page/plan-cards';
import { 取首页所见, type 首页所见 } from '../page/shown';
import { 首页样式 } from '../page/style';
import { 创建首页聊天头像 } from '../widgets/chat-avatar';
import { 创建首页周卡 } from '../widgets/week-card';

export type 首页教学数据 = 首页所见 & {
  用户: { nickname?: string | null | undefined };
  日序号: number;
};
export type 首页练习目标 = Record<'聊天' | '通话' | '主角区' | '任务' | '装备', HTMLElement> & {
  铃铛: HTMLElement | null;
};

const 不做事 = () => undefined;

/** 首页眼下显示着什么，教学就用什么；还没有读到，画面上是默认的内容。 */
export function 读取首页教学数据(): 首页教学数据 | null {
  const [用户, 所见] = [获得当前用户(), 取首页所见()];
  // Without a user or anything shown yet there is no teaching data, and callers can pass this null
  // straight on to the replica.
  if (!用户 || !所见) return null;
  const 开始 = 所见.协议?.weeklyProtocol?.startDate;
  // A plan without a start date, or no plan, gives -1 as the day number.
  return { 用户, ...所见, 日序号: 开始 ? 计算日期字符串差(开始, 取用户业务日期()) : -1 };
}

/** 用首页自己的零件搭一页，按哪里都不做事。 */
export function 创建首页练习画面(练习: 练习会话, 数据: 首页教学数据 | null): 首页练习目标 {
  const 摘要 = 数据?.摘要 ?? 空首页摘要;
  // Without a remote service the notice callback is undefined rather than idle, and the bell in
  // the result may be null.
  const 头部 = new 首页头部({ 用户id: 'practice', 打开教学: 不做事, 打开公告: 有远端服务 ? 不做事 : undefined });
  头部.问好(数据?.用户.nickname, 取用户业务日期());
  // 真的那一只就在下面：不再多开一个三维画面。
  const 头像 = 创建元素('img', { src: 素材地址('绒豆', '头像'), alt: '', style: { width: '100%', height: '100%' } });
  const { 页面: 主角区, 聊天, 通话 } = 创建首页聊天头像(不做事, 不做事, undefined, 头像);
  // With a plan the task slot holds the week card; without one it holds the plan-ready card, so a
  // script always has an element to point at.
  const 任务 = 数据?.协议 ? 创建首页周卡(数据.协议, 数据.日序号, 不做事).页面 : 创建协议就绪卡();
  const 装备 = 创建装备卡(摘要, 不做事);
  const 两张卡 = 创建元素('div', { className: 'home-cards', children: [创建饮食卡(摘要, 不做事), 装备] });
  // The home styles travel inside this section, since the copy is shown outside the real home
  // page.
  const 计划区 = 创建元素('section', {
    className: 'home-protocol-area',
    children: [创建元素('style', { textContent: 首页样式 }), 任务, 两张卡],
  });
  练习.正式页面('home-page', 'home', 头部.元素, 主角区, 计划区);
  return { 聊天, 通话, 主角区, 任务, 装备, 铃铛: 头部.铃铛 };
}

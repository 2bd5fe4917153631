/*
 * Draws the plan section of the home page: one slot for the card that fits the plan's current
 * stage and one for the mascot with its box. The caller passes a full snapshot to 画 each time; the
 * stage is derived once and shared by both slots, so the bubble and the card agree. A slot is
 * given a key beside a builder, which lets it decide whether to rebuild. Missing data is kept
 * apart from known absence: an undefined plan draws a placeholder or a retry card, while null can
 * lead to the setup steps.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 创建卡片失败状态 } from '../../../toolkit/card-state';
import { 计算日期字符串差 } from '../../../toolkit/contracts/business-date';
import type { 协议文档 } from '../../../toolkit/contracts/plan-document';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 创建抱盒绒豆按钮 } from '../../collection/boxes/box-button';
import type { 首页盲盒 } from '../../collection/boxes/status';
import { 更新首次引导阶段, 读取首次引导阶段 } from '../../protocol/first-guide';
import { 新计划未看, 清除新计划标记, 清除选定计划, 选定计划日 } from '../../protocol/page/handover';
import { 记录漏斗事件 } from '../../shell/analytics/funnel';
import type { 如实标记集 } from '../../shell/data/honest-marks';
import type { 首页摘要 } from '../../shell/frame/home-summary';
import { 成功反馈 } from '../../shell/native/haptics';
import { 等空闲再提示 } from '../../shell/practice/idle';
import { 取用户业务日期 } from '../../shell/session/business-day';
import type { 简单标记名 } from '../../shell/session/tutorial-marks';
import { 创建首页周卡 } from '../widgets/week-card';
import { 决定盒子说的话 } from './box-speech';
import { 创建首页建档进度卡 } from './plan-cards';
import { 列出建档步骤, 推导首页协议状态, 选引导气泡, type 首页协议状态, type 首页生成状态 } from './plan-state';
import { 弹入 } from './pop-in';
import { 一格 } from './slot';
import { 创建协议状态卡, type 状态卡环境 } from './state-card';

/** undefined 是还没读到。 */
export type 协议区域数据 = {
  协议: 协议文档 | null | undefined;
  /** 计划或摘要有一次没读到：还缺着，就请人重试。 */
  没读成: boolean;
  生成: 首页生成状态 | undefined;
  盲盒: 首页盲盒 | null | undefined;
  /** 如实说了没做、没吃的；没读到时没有。 */
  标记?: 如实标记集;
};

export type 协议区域环境 = Omit<状态卡环境, '有协议'> & {
  在眼前(): boolean;
  重试(): Promise<void>;
  重画(): void;
  拆盒(): void;
  画了建档进度(完成数: number): void;
  /** 只说一次的话。 */
  说了(标记: 简单标记名): void;
};

/** `安静`：盒子先不抢话。`过场说了`：计划好了的消息由过场来说。 */
type 此刻 = 协议区域数据 & { 摘要: 首页摘要 | null; 安静: boolean; 过场说了: boolean };

/** 计划走到哪一步的那张卡，和它下面抱着盒子的绒豆；`其余` 排在它们后面。 */
export function 创建首页协议区域(环境: 协议区域环境, ...其余: HTMLElement[]) {
  const { 用户id } = 环境;
  const [协议卡, 绒豆] = [new 一格(), new 一格()];
  const 元素 = 创建元素('section', { className: 'home-protocol-area', children: [协议卡.元素, 绒豆.元素, ...其余] });

  // Remembers that a guide was being written in an earlier draw, so a draft that was there from
  // the start sets off no celebration.
  let 看着它写 = false;

  function 打开某天(日序号: number): void {
    if (新计划未看(用户id)) {
      清除新计划标记(用户id);
      清除选定计划();
    }
    选定计划日(日序号);
    环境.打开计划();
  }

  /** 在首页上等着的人，说明书写好时看得见：上面还有东西挡着，就等它走开。 */
  function 庆祝写好了(): void {
    const 卡 = 协议卡.元素;
    const 还在 = () => 卡.isConnected;
    等空闲再提示('说明书写好了', 环境.宿主, 用户id, true, 还在, () => {
      弹入(卡);
      成功反馈();
    });
  }

  function 画状态卡(状态: 首页协议状态, 有协议: boolean): void {
    const 重画了 = 协议卡.画([状态, 有协议], () => 创建协议状态卡(状态, { ...环境, 有协议 }));
    // Adoption does not count as writing. If the draft arrives while the page is out of view, the
    // flag stays up and a later draw can celebrate.
    if (状态.状态 !== '草稿') 看着它写 = 状态.状态 === '进行中' && !状态.采用中;
    else if (看着它写 && 环境.在眼前()) {
      看着它写 = false;
      庆祝写好了();
    }
    // The listener goes on a freshly built card only; adding it to an unchanged card would stack a
    // second one.
    if (!重画了 || 状态.状态 !== '草稿') return;
    协议卡.元素.querySelector('.home-plan-primary')?.addEventListener('click', () => {
      更新首次引导阶段(用户id, 'draft-seen');
      环境.重画();
    });
  }

  function 画建档进度(摘要: 首页摘要): void {
    const 步骤们 = 列出建档步骤(摘要);
    协议卡.画(步骤们, () => {
      const 四样 = [摘要.基本资料完成, 摘要.肤质完成, 摘要.生理期完成, 摘要.装备选择完成];
      void 记录漏斗事件(用户id, 'plan_card_shown', { done_count: 四样.filter(Boolean).length });
      return 创建首页建档进度卡(摘要, () => {
        void 记录漏斗事件(用户id, 'plan_card_tapped', { entry: 'home_card' });
        // 没有远程服务就写不出说明书；资料照样可以在计划页上补。
        if (有远端服务) 环境.走流程();
        else 环境.打开计划();
      });
    });
    // Reported on each draw, while the shown event sits in the builder and is sent when the card
    // is built.
    环境.画了建档进度(步骤们.filter(([, 完成]) => 完成).length);
  }

  function 画协议卡({ 协议, 没读成, 生成, 摘要, 标记 }: 此刻, 状态: 首页协议状态 | null): void {
    if (状态) 画状态卡(状态, Boolean(协议));
    else if (协议?.weeklyProtocol) {
      const 日序号 = 计算日期字符串差(协议.weeklyProtocol.startDate, 取用户业务日期());
      const { 页面 } = 创建首页周卡(协议, 日序号, 打开某天, 标记);
      // The card is built first because its text is part of the key.
      协议卡.画([日序号, 页面.textContent], () => 页面);
    } else if (协议 === null && 生成 && 摘要) 画建档进度(摘要);
    else if (没读成) 协议卡.画('没读成', () => 创建卡片失败状态(undefined, 环境.重试));
    else 协议卡.画('等着', () => 创建元素('div', { className: 'home-placeholder' }));
  }

  function 画绒豆({ 协议, 盲盒, 安静, 过场说了 }: 此刻, 状态: 首页协议状态 | null): void {
    // The new-plan argument is false when the cutscene tells the user itself, even though the
    // stored mark is still set.
    const 文字 = 选引导气泡(读取首次引导阶段(用户id), 状态, Boolean(协议) && 新计划未看(用户id) && !过场说了);
    if (文字) {
      // Tapping the bubble presses the card above it, looked up at tap time, so a rebuilt card
      // still works.
      const 按主要的 = () => 元素.querySelector<HTMLElement>('.home-plan-primary, .home-week')?.click();
      绒豆.画(文字, () => 创建抱盒绒豆按钮(用户id, { 文字 }, 按主要的, null));
    } else if (盲盒) {
      const 话 = 决定盒子说的话(用户id, 盲盒, 安静);
      if (话.说一次) 环境.说了(话.说一次);
      绒豆.画(话, () => 创建抱盒绒豆按钮(用户id, 话.引导, 环境.拆盒, 话.状态));
    } else {
      // 盒子读到时，下面的卡片不跳。流程要飞向抱着盒子的那一只，不是这一只：类名不一样。
      const 坐着的 = () => 创建元素('img', { src: 素材地址('绒豆', '坐着'), alt: '' });
      绒豆.画('坐着', () => 创建元素('div', { className: 'home-lone-vorbel', children: 坐着的() }));
    }
    元素.dataset.guide = String(Boolean(文字 || 盲盒));
  }

  function 画(现在: 此刻): void {
    const { 协议, 生成, 摘要 } = 现在;
    const 状态 = 生成 && 摘要 && 协议 !== undefined ? 推导首页协议状态(协议 !== null, 摘要, 生成) : null;
    画协议卡(现在, 状态);
    画绒豆(现在, 状态);
  }

  return { 元素, 协议卡, 画 };
}

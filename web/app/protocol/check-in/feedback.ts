/*
 * Gives the haptic and sound after a check-in, then tries the celebration and the coin message.
 * 打卡反馈 reads the plan state after the tick has been applied, so it must be called once 打卡 has
 * succeeded. If the tick settles today's last item, its sound is handed to the celebration instead
 * of being played here. The page may close or the tick may be undone meanwhile, so both are
 * checked again later.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 成功反馈, 轻触反馈 } from '../../shell/native/haptics';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 播放音效 } from '../../shell/sound/effects';
import { 忘记盒子 } from '../day/box-cache';
import { 取计划状态, 更新计划状态 } from '../plan/state';
import type { 庆祝导航 } from '../week/celebration/request';
import { 安排今日庆祝 } from '../week/celebration/schedule';
import { 提示团币 } from './coin-toast';
import { 任务日期, 当天任务全部完成 } from './day-complete';

/** 说话、庆祝的地方：打卡时开着的那一页。 */
export type 打卡场所 = {
  readonly 宿主: ShadowRoot;
  readonly 导航: 庆祝导航;
  /** 没有被别的页面盖着，也没有离开。 */
  readonly 页面激活: boolean;
};

/** 眼前的计划上，这一天的每一项都有了交代。 */
function 都有交代(日序号: number): boolean {
  const { 协议, 没做标记 } = 取计划状态();
  return 协议 !== null && 当天任务全部完成(协议, 日序号, 没做标记);
}

/** 今天的最后一项不在这里出声：它的声音归庆祝。 */
export function 打卡反馈(场所: 打卡场所, 日序号: number, 自动: boolean): void {
  const { 协议 } = 取计划状态();
  const 要庆祝 = 协议 !== null && 任务日期(协议, 日序号) === 取用户业务日期() && 都有交代(日序号);
  if (要庆祝) 成功反馈();
  else 轻触反馈();
  // Automatic ticks make no sound of their own; the vibration above applies to both kinds.
  if (!自动 && !要庆祝) 播放音效('打卡勾选');
  // Not awaited, so the tap returns at once. The coin message waits until the celebration step has
  // finished, and a failure in either is logged without undoing the check-in.
  尝试今日庆祝(场所, 日序号, !自动)
    .then(() => 场所.页面激活 && 提示团币(场所.导航, 日序号))
    .catch((错误: unknown) => 获得网页日志().error('今日庆祝没能开始', 错误));
}

export async function 尝试今日庆祝(场所: 打卡场所, 日序号: number, 补打卡音 = false): Promise<void> {
  const { 用户id, 协议 } = 取计划状态();
  if (用户id === null || !协议?.weeklyProtocol) return;
  await 安排今日庆祝(场所.导航, {
    宿主: 场所.宿主,
    用户id,
    业务日期: 任务日期(协议, 日序号),
    日序号,
    补打卡音,
    // Reads the state when called, so the celebration sees the plan as it is then, not as it was
    // at the tap.
    读取协议: () => {
      const { 协议, 说明书 } = 取计划状态();
      return { 协议, 元数据组: 说明书?.taskMeta };
    },
    重新渲染: () => {
      // The cache is cleared before the empty state update, so that a redraw does not start from
      // old boxes.
      忘记盒子();
      更新计划状态({});
    },
    // Evaluated when asked: unticking an item or covering the page in the meantime turns it false.
    仍需要: () => 场所.页面激活 && 都有交代(日序号),
  });
}

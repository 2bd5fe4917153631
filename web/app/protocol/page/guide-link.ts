/*
 * Opens the current guide full screen on request, loading the viewer code and any guide not yet in
 * the plan state together. A failed load is logged, and both that and a missing guide end in the
 * same short message.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 读取协议到期 } from '../../../toolkit/contracts/plan-document';
import { 创建按钮 } from '../../shell/kit/controls';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 轻触再 } from '../../shell/native/haptics';
import { 取用户业务日期 } from '../../shell/session/business-day';
import type { 打卡场所 } from '../check-in/feedback';
import type { 说明书位置 } from '../day/usage-card';
import { 有停着的 } from '../plan/paused';
import { 读取说明书 } from '../plan/skin-guide';
import { 取计划状态 } from '../plan/state';
import { 翻译固定文案 } from '../texts';

/** 看说明书的代码到这时才下载；打开计划时没读到的说明书，再读一回。 */
export async function 打开说明书({ 导航, 宿主 }: 打卡场所, 位置?: 说明书位置): Promise<void> {
  const { 协议, 用户id, 说明书: 读过的 } = 取计划状态();
  try {
    const [{ 打开说明书全屏 }, 说明书] = await Promise.all([
      import('../guide/viewer'),
      读过的 ?? 读取说明书(用户id ?? '', 协议?.reportId),
    ]);
    // Only a plan past its end shows as 已完成; having no plan counts as 执行中.
    const 状态 = 协议 && 读取协议到期(协议, 取用户业务日期()) ? '已完成' : '执行中';
    // 这句话在第一张卡上：不直接翻到劝她用的那几步。
    const 提醒 = 有停着的() && { 过期横幅文字: 翻译固定文案('只给基础的清洁、保湿、防晒，建议先问医生。') };
    // With a warning, the position is dropped and the guide opens on its first card; otherwise 位置
    // decides where it lands.
    if (说明书) return 打开说明书全屏(导航, 宿主, 说明书, { ...(提醒 || 位置), 状态 });
  } catch (错误) {
    void 获得网页日志().warn('打开说明书失败', 错误);
  }
  显示短提示(翻译固定文案('本期说明书暂时打不开，联网后再试。'));
}

export const 创建说明书链接 = (场所: 打卡场所): HTMLElement | null =>
  取计划状态().协议?.reportId
    ? 创建按钮(翻译固定文案('看本期说明书'), {
        种类: '安静',
        通栏: true,
        'data-focus': 'guide',
        onclick: 轻触再(() => 打开说明书(场所)),
      })
    : null;

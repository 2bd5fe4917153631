/*
 * Carries out one tick, cancel or log entry, from the question beforehand to the sound and
 * feedback afterwards. 切换任务 asks where needed, hands the saving to 打卡, then reacts according to
 * what the task was before. False covers a refusal, an absent plan and a failed save alike.
 */
import { 是中止错误 } from '../../../toolkit/contracts/abort';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { type 协议任务项, 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { 接口请求错误 } from '../../../toolkit/request/failure-texts';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 记录任务完成事件 } from '../../shell/analytics/documents';
import { 说没读全 } from '../../shell/kit/failure/incomplete';
import { 显示应用确认框 } from '../../shell/kit/sheets/confirm-dialog';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 失败反馈, 轻触反馈 } from '../../shell/native/haptics';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 通知别处改动 } from '../../shell/session/signals';
import { 播放音效 } from '../../shell/sound/effects';
import { 取计划状态 } from '../plan/state';
import { 翻译项目姓名, 翻译项目词条 } from '../texts';
import { type 一次打卡, 打卡 } from './deeds';
import { 打卡反馈, type 打卡场所 } from './feedback';

export type 切换方式 = 一次打卡 & {
  /** 跟着饮食记录自己变的：不出声，失败也不打扰人。 */
  自动?: boolean;
  /** 取消之前已经问过人了。 */
  问过?: boolean;
};

/** 守住了的“今日禁用”，取消之前问一句。 */
export const 要问再取消 = (任务: 协议任务项): boolean => 任务.linkedAssetAction === '今日禁用';
export const 确认取消打卡 = ({ 宿主 }: 打卡场所, 任务: 协议任务项): Promise<boolean> =>
  显示应用确认框(宿主, 翻译项目词条('取消打卡'), 翻译项目姓名('取消项目打卡', 任务.content));

/** 勾上、取消，或者记下内容；问人、出声和庆祝都在这里。答是否成了。 */
export async function 切换任务(场所: 打卡场所, 方式: 切换方式): Promise<boolean> {
  const { 任务, 日序号, 完成, 自动 = false, 问过 = false } = 方式;
  // Ticking, automatic changes and callers that set 问过 skip the question.
  if (!完成 && !自动 && !问过 && 要问再取消(任务) && !(await 确认取消打卡(场所, 任务))) return false;
  // Read after the question, because the plan may change while the dialog is open.
  const { 协议, 用户id } = 取计划状态();
  if (!协议) return false;
  // Must be read before 打卡, which may change the answer. Saving a new log on a task already ticked
  // therefore brings no second celebration.
  const 原来做了 = 读取任务完成(协议, 日序号, 任务.id);
  try {
    if (!(await 打卡(方式))) return false;
  } catch (错误) {
    void 获得网页日志().error('协议打卡失败', 错误);
    // An automatic change fails silently, and so does one whose user has since switched.
    if (自动 || 获得当前用户id() !== 用户id) return false;
    说明打卡失败(场所, 错误, 翻译项目词条('打卡失败'));
    播放音效('错误');
    return false;
  }
  if (!场所.页面激活) 通知别处改动();
  if (!完成) {
    轻触反馈();
    if (!自动) 播放音效('打卡取消');
  } else if (!原来做了) {
    打卡反馈(场所, 日序号, 自动);
    if (!当前网络不可用()) void 记录任务完成事件(用户id ?? '', `${协议._id}:${任务.id}`);
  }
  return true;
}

/** 服务说了原因就照着说。没有回音的也许已经存下：过一会儿重读，屏幕上是实情。 */
export function 说明打卡失败({ 宿主 }: 打卡场所, 错误: unknown, 平常的话: string): void {
  // An aborted request is no failure to report, so nothing is shown.
  if (是中止错误(错误)) return;
  显示短提示(错误 instanceof 接口请求错误 ? 错误.message : 平常的话);
  失败反馈();
  说没读全(宿主.host);
}

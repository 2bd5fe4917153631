/*
 * Saves or withdraws a "not done" mark for one task on one day. The mark set and the in-flight set
 * belong to the caller and are changed in place, with a redraw on entering and leaving the
 * in-flight state. The mark set changes only after the submission succeeds, so a failure leaves
 * nothing to roll back.
 */
import { Capacitor } from '@capacitor/core';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import type { 协议任务项, 协议文档 } from '../../../toolkit/contracts/plan-document';
import { 接口请求错误 } from '../../../toolkit/request/failure-texts';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 提交如实标记, 标记键 } from '../../shell/data/honest-marks';
import { 失败反馈, 轻触反馈 } from '../../shell/haptics';
import { 显示短提示 } from '../../shell/layers/short-toast';

export type 没做标记环境 = {
  宿主: HTMLElement | ShadowRoot;
  协议: 协议文档 | null;
  /** 就地改；null 是不知道，那时什么也不做。 */
  没做标记: Set<string> | null;
  /** 正在路上的修改，键是“第几天:任务”；打卡也用它。 */
  正在切换任务组: Set<string>;
  离线: boolean;
  重新渲染: () => void;
};

/** 记下或撤回“今天没做”。同一项同时只送一次。 */
export async function 保存没做标记(
  { 宿主, 协议, 没做标记, 正在切换任务组, 离线, 重新渲染 }: 没做标记环境,
  任务: 协议任务项,
  日序号: number,
  标为没做: boolean,
): Promise<void> {
  const 在途键 = `${日序号}:${任务.id}`;
  if (!协议?.weeklyProtocol || !没做标记 || 正在切换任务组.has(在途键)) return;
  // Only the native app stops here when offline; in a browser the request is still tried.
  if (Capacitor.isNativePlatform() && (离线 || 当前网络不可用())) {
    显示短提示(宿主, 翻译固定文案('没做需要联网'));
    return;
  }
  const 业务日期 = 业务日期偏移(协议.weeklyProtocol.startDate, 日序号);
  const 键 = 标记键('协议任务', 业务日期, 任务.id);
  正在切换任务组.add(在途键);
  重新渲染();
  try {
    await 提交如实标记({ 种类: '协议任务', 业务日期, 目标id: 任务.id }, 标为没做, 协议._id);
    if (标为没做) 没做标记.add(键);
    else 没做标记.delete(键);
    轻触反馈();
  } catch (错误) {
    void 获得网页日志().error('协议今天没做保存失败', 错误);
    // 服务说了原因时，请求那边已经把它显示出来了。
    if (!(错误 instanceof 接口请求错误)) 显示短提示(宿主, 翻译固定文案('标记保存失败'));
    失败反馈();
  } finally {
    // Runs after success and failure alike; otherwise the key would stay and block this item.
    正在切换任务组.delete(在途键);
    重新渲染();
  }
}

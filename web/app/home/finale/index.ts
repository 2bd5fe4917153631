/*
 * Decides which closing pages a user still has to see and runs them in a fixed order: plan
 * preview, promise, notifications, home-screen widget. The same checks serve the question of
 * whether anything is left and the run itself, and per-user marks let a later run skip what is
 * done.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 读取首次引导阶段 } from '../../protocol/first-guide';
import { 待签计划预览, 计划预览待展示 } from '../../protocol/preview/mark';
import { 展示计划预览 } from '../../protocol/preview/preview-page';
import { 承诺标记, 组件引导标记, 通知引导标记 } from '../../shell/data/finale-marks';
import { 查询护肤组件已添加 } from '../../shell/native/device';
import { 读取原生平台 } from '../../shell/native/plugins';
import { 设置教程标记 } from '../../shell/session/mark-sync';
import { 通知引导页, 通知权限状态 } from './notification-guide';
import { 显示承诺签名页 } from './promise';
import { 运行桌面组件引导 } from './widget-guide';

const 记下 = (话: string) => void 获得网页日志().info(话);

/**
 * Only 'web' and 'prompt' bring the page up. Other statuses skip it without writing the mark, so
 * the permission is read again next time.
 */
export async function 判断显示通知引导(用户id: string, 记日志 = false): Promise<boolean> {
  const 状态 = 通知引导标记.已写(用户id) ? null : await 通知权限状态();
  const 出 = 状态 === 'web' || 状态 === 'prompt';
  if (记日志) 记下(`通知引导页：${出 ? '出' : '不出'}，${状态 ? `系统权限状态=${状态}` : '已经播过'}`);
  return 出;
}

export function 判断显示组件引导(用户id: string, 记日志 = false): boolean {
  const [播过, 平台] = [组件引导标记.已写(用户id), 读取原生平台()];
  const 出 = !播过 && 平台 !== null;
  // This query feeds the log alone; it is not awaited and does not change the answer.
  if (记日志 && 出) void 查询护肤组件已添加().then((有) => 记下(`组件引导页：出，平台=${平台}，桌面已有组件=${有}`));
  else if (记日志) 记下(`组件引导页：不出，${播过 ? '已经播过' : '平台=web（不支持）'}`);
  return 出;
}

/**
 * The checks short-circuit, so the permission is read only once preview and promise are done.
 */
export const 收尾还有页 = async (用户id: string): Promise<boolean> =>
  计划预览待展示(用户id) || !承诺标记.已写(用户id) || (await 判断显示通知引导(用户id)) || 判断显示组件引导(用户id);

/** 第一份计划之后：预览、承诺、通知、桌面组件。每一段各留标记，被打断了就从缺的那一段接着来。 */
export async function 运行新手收尾流程(宿主: HTMLElement, 用户id: string): Promise<void> {
  if (读取首次引导阶段(用户id) === null) 设置教程标记(用户id, 'first-guide-stage-active');
  // A click promise already held in 待签计划预览 is awaited instead of opening another preview.
  const 预览 = await (待签计划预览.值?.点击 ?? (计划预览待展示(用户id) ? 展示计划预览(宿主, 用户id) : null));
  if (!宿主.isConnected) return;
  if (承诺标记.已写(用户id)) 预览?.remove();
  else {
    // The preview stays underneath for 800 ms while the promise page comes in.
    setTimeout(() => 预览?.remove(), 800);
    await 显示承诺签名页(宿主, 用户id);
  }
  if (await 判断显示通知引导(用户id, true)) {
    await 通知引导页(宿主, 用户id);
    通知引导标记.写入(用户id);
  }
  if (判断显示组件引导(用户id, true)) {
    await 运行桌面组件引导(宿主);
    // The guide also resolves when its page was detached, so this check keeps an interrupted run
    // from being marked as seen.
    if (!宿主.isConnected) return;
    组件引导标记.写入(用户id);
  }
}

/*
 * Works out where guide writing, adoption and plan reordering stand for the home page. One
 * function takes a snapshot of what is already known locally; the other adds the service's answer,
 * and returns early when there is a plan and nothing unfinished. On the longer path it may also
 * resume an adoption in the background and start the progress subscription, waiting for neither.
 */
import { 记下失败 } from '../../../toolkit/contracts/log';
import { 安静取得 } from '../../../toolkit/request/call';
import { 后台采纳说明书, 读取送过的采纳, 读取采纳中报告id } from '../../protocol/generation/adoption';
import { 说明书生成 } from '../../protocol/generation/guide-task';
import { 协议重排进行中, 确保协议生成订阅, 读取协议重排观察 } from '../../protocol/generation/plan-stream';
import { 读取生成预检 } from '../../protocol/generation/precheck';
import { 读取生成流程续接 } from '../../protocol/generation/resume';
import { 取最新草稿, type 说明书草稿, 读取最近说明书 } from '../../protocol/guide/lookups';
import { 获得当前用户id } from '../../shell/session/current-user';
import type { 首页生成状态 } from './plan-state';

/** 这台设备正跟着的。少了一样，就是它刚有了结果。 */
export const 列出在做的 = (): string[] => [
  ...(说明书生成.当前任务 ? ['说明书'] : []),
  ...(读取采纳中报告id() === null ? [] : ['采纳']),
  ...(协议重排进行中() ? ['重排'] : []),
];

/** 不必再问服务的那几样。 */
export function 写生成现况(预检: 首页生成状态['预检']): Omit<首页生成状态, '草稿'> & { 草稿?: 说明书草稿 } {
  const [重排, 采纳中] = [读取协议重排观察().状态, 读取采纳中报告id() !== null];
  const { 当前任务: 在写, 刚写好, 最近生成失败 } = 说明书生成;
  // A finished reorder with no 结局 counts as failed too.
  const 重排失败 = 重排?.状态 === 'done' && !重排.结局?.success;
  return {
    协议生成: 协议重排进行中() ? 'generating' : 重排失败 ? 'failed' : null,
    任务: 在写 || 采纳中 ? { 原因: 在写?.原因, 复盘: 在写?.复盘, 采纳中 } : null,
    最近失败: 最近生成失败,
    预检,
    // 预检看的是旧的一份。
    ...(刚写好 && { 草稿: 刚写好, 预检: null }),
  };
}

/**
 * 有计划、也没有做到一半的事，就只看一眼最近的说明书：不连推送。
 * 推送只是跟着看，谁也不等它：连不上推送的网络里，卡片照样画得出来。
 */
export async function 读取首页生成状态(有协议: Promise<boolean>): Promise<首页生成状态> {
  说明书生成.刚写好 = null;
  const [说明书们, 有] = await Promise.all([读取最近说明书(安静取得), 有协议]);
  const 做到一半 = 读取送过的采纳() ?? 读取生成流程续接(获得当前用户id() ?? '');
  if (有 && !做到一半 && !取最新草稿(说明书们)) return { ...写生成现况(null), 草稿: null };
  const 预检 = await 读取生成预检(Promise.resolve(说明书们));
  const { accepting, generating, 草稿 } = 预检;
  if (accepting) 后台采纳说明书(accepting).catch(() => undefined);
  const { 状态, 读取失败 } = 读取协议重排观察();
  // 没问到的，它自己会再问。
  if (!有 && 状态 === null && !读取失败) 确保协议生成订阅().catch(记下失败('首页订阅生成状态失败'));
  // A draft is withheld while a new guide is being written or one is being adopted.
  return { ...写生成现况(预检), 预检, 草稿: generating || accepting ? null : 草稿 };
}

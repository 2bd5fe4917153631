import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 后台采纳说明书, 读取采纳中报告id } from '../../protocol/generation/adoption';
import { 确保说明书生成订阅, 说明书生成 } from '../../protocol/generation/guide-task';
import { 协议重排进行中, 确保协议生成订阅, 读取协议重排观察 } from '../../protocol/generation/plan-stream';
import { 读取生成预检 } from '../../protocol/generation/precheck';
import { 读取最新说明书草稿 } from '../../protocol/guide/lookups';
import type { 首页生成状态 } from './plan-state';

/** 每份只从这里请求采纳一次：被拒绝了，就接着看预检怎么说。 */
const 接过的采纳 = new Set<string>();

/** 这台设备正跟着的。少了一样，就是它刚有了结果。 */
export const 列出在做的 = (): string[] => [
  ...(说明书生成.当前任务 ? ['说明书'] : []),
  ...(读取采纳中报告id() === null ? [] : ['采纳']),
  ...(协议重排进行中() ? ['重排'] : []),
];

/** 照听到的说；推送还没有话的，就照预检。 */
function 说任务(预检: 首页生成状态['预检']): 首页生成状态['任务'] {
  const { 当前任务, 最近推送 } = 说明书生成;
  const 采纳中 = 读取采纳中报告id() !== null || Boolean(预检?.accepting);
  const 在写 = 当前任务 !== null || (预检?.generating && 最近推送 === null);
  return 在写 || 采纳中 ? { 原因: 当前任务?.原因, 复盘: 当前任务?.复盘, 采纳中 } : null;
}

/** 不必再问服务的那几样。 */
export function 写生成现况(预检: 首页生成状态['预检']): Omit<首页生成状态, '草稿'> {
  const 重排 = 读取协议重排观察().状态;
  const 重排失败 = 重排?.状态 === 'done' && !重排.结局?.success;
  return {
    协议生成: 协议重排进行中() ? 'generating' : 重排失败 ? 'failed' : null,
    任务: 说任务(预检),
    最近失败: 说明书生成.最近生成失败,
    预检,
  };
}

/**
 * 有计划、服务也闲着的人只花一次预检：不连推送，不读周报。
 * 推送只是跟着看，谁也不等它：连不上的网络里，卡片照样画得出来。要等的事跟不上，就叫一声 `跟丢了`。
 */
export async function 读取首页生成状态(有协议: Promise<boolean>, 跟丢了: () => void): Promise<首页生成状态> {
  const [预检, 有] = await Promise.all([读取生成预检(), 有协议]);
  const { accepting, generating, draft } = 预检;
  const 没跟上 = (错误: unknown) => {
    void 获得网页日志().warn('首页订阅生成状态失败', 错误);
    if (generating) 跟丢了();
  };
  if (accepting && 接过的采纳.has(accepting)) 跟丢了();
  else if (accepting && !读取采纳中报告id()) {
    接过的采纳.add(accepting);
    后台采纳说明书(accepting).catch(() => undefined);
  }
  if (generating || !有) void 确保说明书生成订阅().catch(没跟上);
  const { 状态, 读取失败 } = 读取协议重排观察();
  // 没问到的，它自己会再问。
  if (!有 && 状态 === null && !读取失败) void 确保协议生成订阅().catch(没跟上);
  const 草稿 = draft && !generating && !accepting ? await 读取最新说明书草稿() : null;
  return { ...写生成现况(预检), 草稿 };
}

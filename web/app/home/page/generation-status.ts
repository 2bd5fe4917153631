import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 后台采纳说明书, 读取采纳中报告id } from '../../protocol/generation/adoption';
import { 确保说明书生成订阅, 说明书生成 } from '../../protocol/generation/guide-task';
import { 协议重排进行中, 确保协议生成订阅, 读取协议重排观察 } from '../../protocol/generation/plan-stream';
import { 读取生成预检 } from '../../protocol/generation/precheck';
import { 读取最新说明书草稿 } from '../../protocol/guide/lookups';
import type { 首页生成状态 } from './plan-state';

const 记下 = (错误: unknown) => void 获得网页日志().warn('首页订阅生成状态失败', 错误);

/** 有计划、服务也闲着的人只花一次预检：不连推送，不读周报。 */
export async function 读取首页生成状态(有协议: boolean): Promise<首页生成状态> {
  const 预检 = await 读取生成预检();
  if (预检.accepting && !读取采纳中报告id()) 后台采纳说明书(预检.accepting).catch(() => undefined);
  const 没听过重排 = 读取协议重排观察().状态 === null;
  const [草稿] = await Promise.all([
    预检.draft && !预检.generating && !预检.accepting ? 读取最新说明书草稿() : null,
    (预检.generating || !有协议) && 确保说明书生成订阅().catch(记下),
    !有协议 && 没听过重排 && 确保协议生成订阅().catch(记下),
  ]);
  const { 当前任务, 最近生成失败 } = 说明书生成;
  const 采纳中 = 读取采纳中报告id() !== null;
  const 重排 = 读取协议重排观察().状态;
  const 重排失败 = 重排?.状态 === 'done' && !重排.结局?.success;
  return {
    协议生成: 协议重排进行中() ? 'generating' : 重排失败 ? 'failed' : null,
    任务: 当前任务 || 采纳中 ? { 原因: 当前任务?.原因, 复盘: 当前任务?.复盘, 采纳中 } : null,
    草稿,
    最近失败: 最近生成失败,
    预检,
  };
}

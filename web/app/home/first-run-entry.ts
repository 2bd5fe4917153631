import { 获得网页日志 } from '../../toolkit/contracts/log';
import { 有远端服务 } from '../../toolkit/contracts/settings';
import { 生成现场 } from '../protocol/generation/state';
import { 写入强制引导标记, 读取强制引导标记 } from '../shell/data/first-run';

/** 第一份计划还没走完的人，接着走。每次进应用只带一回：中途退出来的，从计划页还能再进去。 */
export async function 接上首次引导(宿主: ShadowRoot, 用户id: string, 有计划: boolean): Promise<void> {
  const 标记 = 读取强制引导标记(用户id);
  if (!标记 || !有远端服务 || 生成现场.流程运行中 || 生成现场.交接中) return;
  try {
    if (标记 === 'flow' && !有计划) return await (await import('../protocol/generation/run')).开始生成流程(宿主);
    // 采纳的回答没等到就关了应用的人，标记还停在 flow。
    写入强制引导标记(用户id, 'tutorial');
    await (await import('../protocol/generation/hand-off')).重播收尾(宿主);
  } catch (错误) {
    void 获得网页日志().warn('接上首次引导失败', 错误);
  }
}

/*
 * Hands the person from the finished flow layer to the home page beneath it. Unfinished forced
 * guidance gets its finale first, then home prepares itself and either the box transition or a
 * simple fade closes the layer. The 交接中 flag spans the process and keeps a replay from starting a
 * second handover.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 请求应用评分 } from '../../shell/analytics/review-prompt';
import { 读取强制引导标记 } from '../../shell/data/first-run';
import { 显示强制底层, 移除强制底层 } from '../../shell/frame/forced-layer';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 待签计划预览 } from '../preview/mark';
import { 等待毫秒 } from '../preview/motion';
import { 首页就绪接口 } from './home-ready';
import { 打开生成流程层, type 生成流程层 } from './layer';
import { 生成现场 } from './state';

const 最多等首页 = 3000;

/** 导航已经在层的下面回到了首页；人一离开首页，路由就取消这一层。 */
export async function 交接到首页(层: 生成流程层, 可播送盒过场 = true): Promise<void> {
  移除强制底层();
  const 用户id = 获得当前用户id();
  生成现场.交接中 = true;
  try {
    if (用户id && 读取强制引导标记(用户id) === 'tutorial') {
      const { 运行新手收尾流程 } = await import('../../home/finale');
      生成现场.收尾演过 = true;
      await Promise.race([运行新手收尾流程(层.容器, 用户id), 层.取消了]);
      // Checks every 100 ms, at most 30 times, for home to register; if it does not, the handover
      // goes on without it.
      for (let 已等 = 0; !首页就绪接口.值 && 层.还在() && 已等 < 最多等首页; 已等 += 100) await 等待毫秒(100);
    }
    const 首页 = 首页就绪接口.值;
    const 准备 = 首页
      ?.准备就绪态()
      .catch((错误: unknown) => void (层.还在() && 获得网页日志().warn('首页准备就绪态失败', 错误)));
    // With no home registered, the first entry is undefined and the race ends at once.
    await Promise.race([准备, 等待毫秒(最多等首页), 层.取消了]);
    if (!层.还在()) return;
    if (可播送盒过场 && 首页?.本次会播送盒过场()) {
      // 导航不让关掉压在下面的层：先关，过场淡入的工夫垫一层，免得露出首页。
      层.关闭();
      显示强制底层();
      await 首页.在流程层上播送盒过场();
    } else {
      首页?.播放就绪弹入();
      await 层.淡出关闭();
    }
    层.关闭();
    生成现场.交接中 = false;
    首页?.过渡完成();
    请求应用评分('plan').catch((错误: unknown) => 获得网页日志().warn('请求应用评分失败', 错误));
  } finally {
    生成现场.交接中 = false;
    // 没签就走了：那一页跟着层没了，下次收尾不能再等它。
    待签计划预览.值 = null;
    层.关闭();
  }
}

/** 收尾到一半关了应用的人，回到首页时补完。 */
export async function 重播收尾({ host }: ShadowRoot): Promise<void> {
  if (host.isConnected && !生成现场.交接中) await 交接到首页(打开生成流程层());
}

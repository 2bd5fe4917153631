/*
 * Fills a first-time user's wait for the guide with the introduction and naming of 绒豆. After 3.5 s
 * without a failure the waiting page gives way to it. Forced guidance then returns to the flow,
 * while others complete it and are handed to the home page.
 */
import { 设置教程标记 } from '../../shell/session/mark-sync';
import { 标记首次引导已看 } from '../first-guide';
import { 说明书生成 } from './guide-task';
import { 介绍绒豆并起名, 显示过渡提示 } from './naming';
import { 引导页退场, 起名卡飞回首页 } from './naming-motion';
import type { 流程现场 } from './scene';
import { 生成现场, 通知生成状态变化 } from './state';
import { 显示生成等待页 } from './waiting';
import type { 等待页配置 } from './waiting-configs';

const 引导前等待毫秒 = 3500;
const 过渡提示停留毫秒 = 1200;

/** 头一回等说明书的人趁这工夫认识绒豆。被带着走的接着在流程里等，别的人跟它回首页等。 */
export async function 等待并交接首页(
  { 控制, 层, 用户id, 强制引导 }: 流程现场,
  草稿: Promise<unknown>,
  配置: 等待页配置,
): Promise<'不等了' | '写好了' | '继续等待' | '回首页'> {
  // “写好了”留到认识绒豆以后再说；失败却要马上说。
  let 写好了 = false;
  const 只等失败 = 草稿.then(() => {
    写好了 = true;
    return new Promise(() => undefined);
  });
  if ((await 控制.等(显示生成等待页(层, 只等失败, 配置, 引导前等待毫秒))).状态 !== 'timeout') return '不等了';
  // 这一页的钟已经停了，上面的“先退出”不再管用。
  层.容器.querySelector('.wait-leave')?.remove();
  if (!强制引导) await 控制.等(显示过渡提示(层.容器, 过渡提示停留毫秒));
  const 起名页 = await 控制.等(介绍绒豆并起名(层.容器, 用户id, 草稿, 强制引导));
  标记首次引导已看(用户id);
  if (强制引导) {
    await 控制.等(引导页退场(起名页));
    return 写好了 ? '写好了' : '继续等待';
  }
  设置教程标记(用户id, 'first-guide-stage-active');
  // Set only while a task is running, because the task's end resets it; otherwise it would silence
  // a later result.
  生成现场.暂不提示生成结果 = 说明书生成.当前任务 !== null;
  控制.完成();
  通知生成状态变化();
  await Promise.race([起名卡飞回首页(层.根, 起名页), 层.取消了]);
  层.关闭();
  return '回首页';
}

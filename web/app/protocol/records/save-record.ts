import { 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import type { 计划的一项 } from '../check-in/deeds';
import type { 打卡场所 } from '../check-in/feedback';
import type { 新记录 } from '../check-in/request';
import { 切换任务 } from '../check-in/toggle';
import { 取计划状态, 更新计划状态 } from '../plan/state';

/** 答 false 时已经说过原因；面板留着，填好的内容还在。 */
export const 记好了 = (场所: 打卡场所, 项: 计划的一项, 值: 新记录): Promise<boolean> =>
  切换任务(场所, { ...项, 完成: true, 值 });

export async function 清除了(场所: 打卡场所, 项: 计划的一项): Promise<void> {
  const { 协议 } = 取计划状态();
  if (协议 && 读取任务完成(协议, 项.日序号, 项.任务.id)) await 切换任务(场所, { ...项, 完成: false });
  else 更新计划状态({});
}

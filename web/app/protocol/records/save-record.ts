/*
 * Saves or clears a record through the task toggle, so the value and the check mark travel in one
 * request.
 */
import { 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { 写入存储 } from '../../shell/storage-keys';
import type { 计划的一项 } from '../check-in/deeds';
import type { 打卡场所 } from '../check-in/feedback';
import type { 新记录 } from '../check-in/request';
import { 切换任务 } from '../check-in/toggle';
import { 取计划状态, 更新计划状态 } from '../plan/state';
import { 上次入睡键 } from './record-forms';

/** 答 false 时已经说过原因；面板留着，填好的内容还在。 */
export async function 记好了(场所: 打卡场所, 项: 计划的一项, 值: 新记录): Promise<boolean> {
  const 成了 = await 切换任务(场所, { ...项, 完成: true, 值 });
  // The bedtime is remembered only after the toggle succeeded.
  if (成了 && 值.kind === 'sleep') 写入存储(上次入睡键(), 值.bedtime);
  return 成了;
}

export async function 清除了(场所: 打卡场所, 项: 计划的一项): Promise<void> {
  const { 协议 } = 取计划状态();
  // An unchecked task has nothing to toggle off, so only an empty state update goes out.
  if (协议 && 读取任务完成(协议, 项.日序号, 项.任务.id)) await 切换任务(场所, { ...项, 完成: false });
  else 更新计划状态({});
}

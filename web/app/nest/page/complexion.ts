/*
 * Works out how much of today's skincare plan is done and puts that into the pet state. 刷新气色 reads
 * the latest plan, passes it to 计算气色 and stores the result unless a newer call or another user has
 * taken over meanwhile.
 */
import { 计算日期字符串差 } from '../../../toolkit/contracts/business-date';
import { type 协议文档, 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { 读取最近护肤计划 } from '../../shell/data/plans';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 写入存储, 每用户存储键, 用户键, 读取存储 } from '../../shell/storage-keys';
import { 限到百分 } from '../pet/rules';
import { 更新宠物状态 } from '../pet/state';

/** 气色就是今天的任务做了几成。 */
export function 计算气色(协议: 协议文档 | undefined, 今天: string) {
  const 周 = 协议?.weeklyProtocol;
  const 日序号 = 周 ? 计算日期字符串差(周.startDate, 今天) : -1;
  // Days 0 to 6 belong to the plan. Day 7 counts as ended; no plan gives -1, which is neither
  // running nor ended.
  if (!协议 || 日序号 < 0 || 日序号 > 6) return { 气色: 0, 有护肤计划: false, 护肤计划已结束: 日序号 > 6 };
  const 任务们 = 周?.days[日序号] ?? [];
  const 做了 = 任务们.filter(({ id }) => 读取任务完成(协议, 日序号, id)).length;
  // Three of four tasks give 75; a day without tasks counts as 100.
  const 气色 = 任务们.length === 0 ? 100 : 限到百分((做了 / 任务们.length) * 100);
  return { 气色, 有护肤计划: true, 护肤计划已结束: false };
}

let 读取序号 = 0;

export async function 刷新气色(): Promise<void> {
  const 用户id = 获得当前用户id();
  if (用户id === null) return;
  const 首次键 = 用户键(每用户存储键.小窝首次气色, 用户id);
  if (读取存储(首次键) === null) 写入存储(首次键, 取用户业务日期());
  // Taken before the wait, so a slow older read can't overwrite a newer one.
  const 序号 = ++读取序号;
  const [协议] = await 读取最近护肤计划(1);
  if (序号 !== 读取序号 || 获得当前用户id() !== 用户id) return;
  更新宠物状态({ ...计算气色(协议, 取用户业务日期()), 计划开始: 协议?.weeklyProtocol?.startDate ?? null });
}

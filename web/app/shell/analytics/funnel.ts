import { v4 as 新编号 } from 'uuid';
import * as z from 'zod';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 取用户业务日期 } from '../session/business-day';
import { 写入存储, 每用户存储键, 用户键, 读取存储JSON } from '../storage-keys';
import { 可用使用分析 } from './allowed';
import { 写入分析文档 } from './documents';

/** 同一件事按什么算一次；null 是每次都记。 */
type 去重 = ((字段: JSON对象) => string) | null;
const 每人一次: 去重 = () => '';
const 每个 =
  (...键们: string[]): 去重 =>
  (字段) =>
    键们.map((键) => String(字段[键])).join(':');

const 漏斗事件 = {
  home_intro_started: 每人一次,
  home_intro_card_tapped: 每人一次,
  signup_source_shown: 每人一次,
  signup_source_answered: 每人一次,
  verdict_opened: 每人一次,
  verdict_adopted: 每人一次,
  plan_prereq_done: 每人一次,
  feature_tip_shown: 每个('feature'),
  feature_tip_done: 每个('feature'),
  home_intro_step_next: 每个('step'),
  signup_step_viewed: 每个('step'),
  signup_step_submitted: 每个('step'),
  plan_card_shown: 每个('date'),
  draft_stale_shown: 每个('date'),
  plan_step_viewed: 每个('step', 'flow_run_id'),
  plan_step_submitted: 每个('step', 'flow_run_id'),
  plan_step_skipped: 每个('step', 'flow_run_id'),
  plan_step_exited: 每个('step', 'flow_run_id'),
  plan_card_tapped: null,
  gear_step_choice: null,
  camera_permission: null,
  gear_photo_taken: null,
  gear_recognize_result: null,
  gear_saved: null,
  prescription_generate_started: null,
  prescription_generate_succeeded: null,
  prescription_generate_failed: null,
  verdict_confirm_tapped: null,
  draft_stale_regenerate: null,
  teaching_lock_released: null,
} satisfies Record<string, 去重>;
export type 漏斗事件名 = keyof typeof 漏斗事件;

const 正在写 = new Set<string>();
const 记过的键 = (用户id: string) => 用户键(每用户存储键.漏斗已记录, 用户id);
const 读取记过的 = (用户id: string) => 读取存储JSON(记过的键(用户id), z.array(z.string())) ?? [];

/** 走到哪一步；同一步只记一次，没送到的下次再记。从不抛出。 */
export async function 记录漏斗事件(用户id: string, 事件: 漏斗事件名, 字段: JSON对象 = {}): Promise<void> {
  if (!可用使用分析(用户id)) return;
  const 去重: 去重 = 漏斗事件[事件];
  const 后缀 = 去重 ? 去重({ ...字段, date: 取用户业务日期() }) : 新编号();
  const id = ['analytics', 用户id, 事件, ...(后缀 ? [后缀] : [])].join(':');
  if (去重 && (正在写.has(id) || 读取记过的(用户id).includes(id))) return;
  正在写.add(id);
  try {
    await 写入分析文档(用户id, id, 事件, 字段);
    if (去重) 写入存储(记过的键(用户id), JSON.stringify([...读取记过的(用户id), id]));
  } catch {
    // 没有标记，下次再写。
  } finally {
    正在写.delete(id);
  }
}

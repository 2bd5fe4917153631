/*
 * Records how far a user gets through the app's flows, each step once per person, day or run as
 * 漏斗事件 states. The dedupe fields form the document id, which is checked against writes in progress
 * and ids saved on this device. An id is saved only after its write succeeds, so a failed step can
 * be recorded next time.
 */
import { v4 as 新编号 } from 'uuid';
import * as z from 'zod';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 取用户业务日期 } from '../session/business-day';
import { 写入存储, 每用户存储键, 用户键, 读取存储JSON } from '../storage-keys';
import { 可用使用分析 } from './allowed';
import { 写入分析文档 } from './documents';

/** 这几个字段都一样，才算同一件事；null 是每次都记。 */
type 去重 = readonly string[] | null;
const 每人一次: 去重 = [];
/** 换了日子、换了一趟，从前的就不会再来：记过的里不用留着它们。 */
const 会过去的 = ['date', 'flow_run_id'];

const 漏斗事件 = {
  home_intro_started: 每人一次,
  home_intro_card_tapped: 每人一次,
  signup_source_shown: 每人一次,
  signup_source_answered: 每人一次,
  verdict_opened: 每人一次,
  verdict_adopted: 每人一次,
  plan_prereq_done: 每人一次,
  feature_tip_shown: ['feature'],
  feature_tip_done: ['feature'],
  home_intro_step_next: ['step'],
  signup_step_viewed: ['step'],
  signup_step_submitted: ['step'],
  plan_card_shown: ['date'],
  draft_stale_shown: ['date'],
  plan_step_viewed: ['step', 'flow_run_id'],
  plan_step_submitted: ['step', 'flow_run_id'],
  plan_step_skipped: ['step', 'flow_run_id'],
  plan_step_exited: ['step', 'flow_run_id'],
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
  // For plan_step_viewed with step 2 and run a, the id ends in plan_step_viewed:2:a. An empty list
  // adds nothing, giving one id per person, while null takes a fresh identifier and never matches
  // an earlier one.
  const 值们 = 去重?.map((键) => String({ ...字段, date: 取用户业务日期() }[键])) ?? [新编号()];
  const 这件事 = ['analytics', 用户id, 事件].join(':');
  const id = [这件事, ...值们].join(':');
  if (去重 && (正在写.has(id) || 读取记过的(用户id).includes(id))) return;
  // No await lies between the check and this line, so two calls at once cannot both write.
  正在写.add(id);
  try {
    await 写入分析文档(用户id, id, 事件, 字段);
    if (!去重) return;
    // An empty string here makes endsWith true for every id, so events that do not expire keep all
    // their marks.
    const 这一回 = 会过去的.includes(去重.at(-1) ?? '') ? `:${值们.at(-1)}` : '';
    // Reads again after the await, as other events may have saved marks meanwhile. Only ids of
    // this same event with another day or run are dropped.
    const 还要记的 = 读取记过的(用户id).filter((旧的) => !旧的.startsWith(`${这件事}:`) || 旧的.endsWith(这一回));
    写入存储(记过的键(用户id), JSON.stringify([...还要记的, id]));
  } catch {
    // 没有标记，下次再写。
  } finally {
    正在写.delete(id);
  }
}

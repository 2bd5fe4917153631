/*
 * Carries one run of the generation flow: steps share a single 流程现场 and return nothing, so what
 * one learns reaches the next through its fields or through 控制. 去别的页面 lets a step wait for another
 * page.
 */
import type { 用户档案 } from '../../shell/data/profiles';
import { 移除强制底层 } from '../../shell/frame/forced-layer';
import { type 子任务场合, type 子任务结果, type 子任务页面, 打开子任务 } from '../../shell/navigation/router';
import type { 预检结果 } from '../guide/lookups';
import type { 生成步骤控制 } from './controller';
import type { 生成流程层 } from './layer';
import type { 流程回答 } from './resume';
import type { 生成步骤 } from './step-names';

/** 一趟流程：每一步都拿到它。 */
export type 流程现场 = {
  层: 生成流程层;
  控制: 生成步骤控制;
  用户id: string;
  /** 被带着走第一份计划。 */
  强制引导: boolean;
  回答: 流程回答;
  预检: 预检结果;
  档案: 用户档案 | null;
  /** 补完一项资料就回到清单，而不是接着往下问。 */
  清单模式: boolean;
  /** 答过资料，`预检` 该重读了。 */
  资料变过: boolean;
  /** 这一趟回头补过的步骤；补了服务还说缺，就不再带人去补。 */
  已补资料: Set<生成步骤>;
  /** 人早就说了要生成：安全问题还作数，就什么也不问。 */
  直接生成: boolean;
  /** 人已经说了要生成；否则“生成”这一步只是接着等。 */
  要生成: boolean;
  漏斗字段: { flow_run_id: string; first_time: boolean };
};

/** 一步做完时已经告诉 `控制` 去哪；没有说，就再做一遍。 */
export type 步骤 = (场: 流程现场) => Promise<void>;

/** 打开别的页面，等人回来。强制底层会让那一页点不了，先撤掉。 */
export function 去别的页面(页面: 子任务页面, 场合?: 子任务场合): Promise<子任务结果 | undefined> {
  移除强制底层();
  // 答 is the router's callback, so the step stays suspended until it is called; the result may be
  // undefined.
  return new Promise((答) => 打开子任务(页面, 答, 场合));
}

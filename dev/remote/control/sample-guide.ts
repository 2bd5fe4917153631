/*
 * Supplies two service functions that play through writing a guide and adopting it, using the
 * sample content. Generation records a running task, answers with its id, and later stores a draft
 * and marks the task done; adoption waits and then stores a plan. Both number the next period by
 * counting the user's protocols inside a transaction, so a draft and its plan share a number as
 * long as no protocol is added in between.
 */
import { setTimeout as 等 } from 'node:timers/promises';
import { v4 as randomUUID } from 'uuid';
import * as z from 'zod';
import { globalLog } from '../../../service/global/global';
import type { 生成结局 } from '../../../web/toolkit/contracts/api/guide';
import { type JSON对象, JSON对象模式 } from '../../../web/toolkit/contracts/envelope';
import { type 语言, 语言模式 } from '../../../web/toolkit/contracts/language';
import { 创建服务函数, type 服务函数 } from '../functions/function';
import { 获得说明书进度 } from '../model/guide-runs';
import { 远端事务 } from '../model/schema';
import { 创建示例计划 } from '../seeds/content/plan';
import { 放置者 } from '../seeds/placer';

/** 场景里的“写说明书”：经过和真的一样，存下的是种子里那份示例，不按档案来写。 */

const locale = 语言模式.default('zh-CN');

/** 把钟往前拨，就不用真的等那么久。 */
async function 照钟等(毫秒: number): Promise<void> {
  // Whichever clock arrives first ends the wait. Moving Date.now() forward a minute ends a
  // 60-second wait at the next 100 ms check, while moving it back cannot prolong it, since
  // performance.now() is monotonic. The timers do not keep the process alive.
  const 到点 = Date.now() + 毫秒;
  const 真的到点 = performance.now() + 毫秒;
  while (Date.now() < 到点 && performance.now() < 真的到点) await 等(100, undefined, { ref: false });
}

/** 下一期从今天开始。编号由期数决定：重写盖住上一份草稿，采纳的也正是它。 */
function 放下一期(用户id: string, 语言: 语言, 放入: (放: 放置者, 期数: number) => Promise<string>): Promise<string> {
  return 远端事务(async (事务) => {
    const 已有的 = await 事务.selectFrom('vorbel_protocol').select('id').where('user_id', '=', 用户id).execute();
    return 放入(new 放置者(事务, 用户id, 语言), 已有的.length + 1);
  });
}

async function 放草稿(放: 放置者, 期数: number): Promise<string> {
  const 报告编号 = 放.编号(`报告${期数}`);
  // The sample is an accepted report, so its decision and acceptance time are dropped to make a
  // draft.
  const { protocolDecision: _, ...报告 } = 创建示例计划({
    语言: 放.语言,
    计划编号: 放.编号(`计划${期数}`),
    报告编号,
    期数,
    开始日期: 放.日期(0),
    时间: Date.now(),
    产品编号: (产品) => 放.编号(产品),
    做了: () => false,
  }).报告;
  const { acceptedAt: __, ...说明书 } = 报告.prescription as JSON对象;
  await 放.保存('user_weekly_reports', `报告${期数}`, { ...报告, prescription: { ...说明书, status: 'draft' } });
  return 报告编号;
}

async function 放计划(放: 放置者, 期数: number): Promise<string> {
  await 放.放一期计划(放.日期(0), 期数, () => false);
  return 放.编号(`计划${期数}`);
}

const 没写成: 生成结局 = { success: false, error: 'report_generation_failed' };
const 生成参数 = z.object({ locale, reason: z.string().optional(), review: JSON对象模式.optional() });

/** 用时给“抢先”：结果先推送，回答才送出。 */
export function 示例生成(用时: number | '抢先', 结果: '写成' | '没写成' = '写成'): 服务函数 {
  return 创建服务函数(生成参数, async (用户id, { locale, ...入参 }) => {
    const 进度 = 获得说明书进度(用户id);
    // A request during a run gets the running task's id instead of starting a second one.
    if (进度.现状.状态 === 'running') return { taskId: 进度.现状.任务id };
    const 任务id = randomUUID();
    const 结束 = async () => {
      let 结局 = 没写成;
      try {
        // 等的时候账号被重置或删除了：这份说明书不再是谁的。
        if (进度 !== 获得说明书进度(用户id)) return;
        if (结果 === '写成') 结局 = { success: true, reportId: await 放下一期(用户id, locale, 放草稿) };
      } catch (错误) {
        await globalLog.error(错误);
      }
      // Reached after an error too, so a failed write ends as done with a failure rather than
      // staying running.
      await 进度.更新({ 状态: 'done', 任务id, 结局, 入参: 入参 as JSON对象 });
    };
    await 进度.更新({ 状态: 'running', 任务id, 开始时间: Date.now() });
    // A number finishes in the background after the reply. Otherwise the end comes at once if
    // someone is watching, or is left for the first watcher to trigger.
    if (用时 !== '抢先') void 照钟等(用时).then(结束);
    else if (进度.有人在看) await 结束();
    else 进度.有人来看时 = 结束;
    return { taskId: 任务id };
  });
}

/** 页面等不及会再问一次：同一份说明书只排一份计划。 */
export function 示例采纳(毫秒: number): 服务函数 {
  const 采纳们 = new Map<string, Promise<string>>();
  return 创建服务函数(z.object({ locale, reportId: z.string() }), async (用户id, { locale, reportId }) => {
    const 键 = `${用户id} ${reportId}`;
    // There is no await between lookup and storing, so simultaneous calls share one promise.
    const 采纳 = 采纳们.get(键) ?? 照钟等(毫秒).then(() => 放下一期(用户id, locale, 放计划));
    采纳们.set(键, 采纳);
    return { success: true, protocolId: await 采纳 };
  });
}

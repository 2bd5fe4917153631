/*
 * Plays out the writing, checking and accepting of a user's 说明书 on the development remote.
 * Handlers read and change the reports through 在书桌上, while two per-user progress objects hold the
 * state that followers receive over push channels. Generation normally answers with a task id
 * first and pushes the outcome later under the same id. The scenarios call the same factories with
 * longer waits, a forced failure or a reversed order.
 */
import { setTimeout as 等 } from 'node:timers/promises';
import { v4 as randomUUID } from 'uuid';
import { Right } from '../../../service/framework/result';
import { globalLog } from '../../../service/global/global';
import {
  删约定契约,
  type 协议生成推送,
  改判决契约,
  生成协议契约,
  type 生成结局,
  生成说明书契约,
  生成预检契约,
  要确认安全码,
  说明书过期码,
  跟随协议契约,
  跟随说明书契约,
  采纳说明书契约,
} from '../../../web/toolkit/contracts/api/guide';
import { 语言模式 } from '../../../web/toolkit/contracts/language';
import { 实现函数 } from '../functions/function';
import { 在书桌上 } from '../guide/desk';
import type { 整理资料 } from '../guide/inputs';
import { 改判决, 比较依据 } from '../guide/writer';
import { 造推送接口 } from '../interface/remote-endpoint';
import { 每用户内存 } from '../model/per-user';
import { 每人的进度 } from '../model/progress';
import { 临时替换 } from '../overrides';
import type { 主题 } from './subject';

const 说明书进度 = 每人的进度<typeof 跟随说明书契约>(() => ({ 生成: { 状态: 'idle' } }));
/**
 * A body without a locale is read as zh-CN; both generating contracts are extended with this
 * field.
 */
const locale = 语言模式.default('zh-CN');
const 写作毫秒 = 3000;

/** 把钟往前拨，就不用真的等那么久。 */
async function 照钟等(毫秒: number): Promise<void> {
  // Whichever clock gets there first ends the wait: Date.now() can be moved forward, while
  // performance.now() still bounds the wait if the wall clock goes back. A wait of 0 skips the
  // loop, and ref: false keeps the polling from holding the process open.
  const 到点 = Date.now() + 毫秒;
  const 真的到点 = performance.now() + 毫秒;
  while (Date.now() < 到点 && performance.now() < 真的到点) await 等(100, undefined, { ref: false });
}

/** 用时给“抢先”：结果先推送，回答才送出。 */
const 生成说明书 = (用时: number | '抢先', 写得成 = true) =>
  实现函数({ ...生成说明书契约, 正文: 生成说明书契约.正文.extend({ locale }) }, async (用户id, { locale, ...入参 }) => {
    const { 待确认, 要确认安全 } = await 在书桌上(用户id, (桌) => 桌.资料());
    const 进度 = 说明书进度(用户id);
    const { 生成 } = 进度.现状;
    // A second request during a run gets the running task's id, even if the assets have changed
    // since and would now be refused.
    if (生成.状态 === 'running') return { taskId: 生成.任务id };
    if (要确认安全) return { error: 要确认安全码 };
    if (待确认 > 0) return { error: 'assets_pending', pendingCount: 待确认 };
    const 任务id = randomUUID();
    const 结束 = async () => {
      // Failure is the starting value, so both 写得成 = false and an error thrown while writing end
      // in a pushed failure; otherwise followers would stay on running.
      let 结局: 生成结局 = { success: false, error: 'report_generation_failed' };
      try {
        // 等的时候账号被重置或删除了：这份说明书不再是谁的。
        if (进度 !== 说明书进度(用户id)) return;
        if (写得成) 结局 = { success: true, reportId: await 在书桌上(用户id, (桌) => 桌.写草稿(locale, 入参)) };
      } catch (错误) {
        await globalLog.error(错误);
      }
      await 进度.更新({ 生成: { 状态: 'done', 任务id, 结局, 入参 } });
    };
    // The running state goes out before the ending is arranged, so no follower sees done for a
    // task that was never announced.
    await 进度.更新({ 生成: { 状态: 'running', 任务id, 开始时间: Date.now() } });
    // Timed runs are not awaited, so the reply leaves first. For 抢先 with someone watching, the
    // ending is awaited and its push precedes the reply; with nobody watching, it is left on the
    // progress object for the next follower.
    if (用时 !== '抢先') void 照钟等(用时).then(结束);
    else if (进度.有人在看) await 结束();
    else 进度.有人来看时 = 结束;
    return { taskId: 任务id };
  });

/**
 * Holds the report id only while an acceptance is in flight; 预检 reports it as accepting.
 */
const 采纳中 = 每用户内存<string>();

const 采纳说明书 = (用时: number) =>
  实现函数(采纳说明书契约, async (用户id, { reportId }) => {
    采纳中.set(用户id, reportId);
    try {
      await 照钟等(用时);
      return await 在书桌上(用户id, (桌) => 桌.采纳(reportId));
    } finally {
      // Cleared on failure too, or 预检 would go on reporting an acceptance that has ended.
      采纳中.delete(用户id);
    }
  });

const 预检 = 实现函数(生成预检契约, (用户id) =>
  在书桌上(用户id, async (桌) => {
    const { 档案, 依据, 在用的, 缺成分表的, 待确认, 选过的类别 } = await 桌.资料();
    // 草稿总是最新的那份，不用读几年的。
    const [最新的] = await 桌.报告们({ 最前: { field: 'createdAt', direction: 'desc', 份数: 1 } });
    const 草稿 = 最新的?.底稿.status === 'draft' && 最新的;
    // A falsy comparison means the draft still fits: stale is false and both gear lists stay
    // empty. Otherwise the fields of the comparison are spread last and replace those defaults.
    const 过期 = 草稿 && 比较依据(草稿.底稿.generatorRaw.依据, 依据);
    return {
      needsOnboarding: !档案.gender || !档案.birthday || !档案.baumannType,
      generating: 说明书进度(用户id).现状.生成.状态 === 'running',
      accepting: 采纳中.get(用户id) ?? null,
      draft: 草稿 ? { reportId: 草稿.id, stale: Boolean(过期), addedGear: [], removedGear: [], ...过期 } : null,
      firstGenerationDone: 最新的 !== undefined,
      activeSkincare: 在用的.filter(({ type }) => type === 'skincare').length,
      lackingIngredients: 缺成分表的.map(({ name }) => name),
      pendingAssets: 待确认,
      lastCategories: 选过的类别,
      serverTime: Date.now(),
    };
  }),
);

/**
 * Order matters, because the first matching row gives the error. With no birthday and 2 pending
 * assets the answer is profile_incomplete, though pendingCount still says 2.
 */
const 不能直接排: [码: string, 当: (资料: ReturnType<typeof 整理资料>) => boolean][] = [
  ['profile_incomplete', ({ 档案 }) => !档案.birthday || !档案.baumannType],
  ['gender_confirmation_required', ({ 档案 }) => 档案.gender !== 'female' && 档案.gender !== 'male'],
  ['menstrual_incomplete', ({ 档案 }) => 档案.gender === 'female' && !档案.onboardTasks?.menstrual],
  ['assets_pending', ({ 待确认 }) => 待确认 > 0],
  ['gear_decision_required', ({ 档案, 在用的 }) => 在用的.length === 0 && !档案.onboardingDecisions?.gear],
  [要确认安全码, ({ 要确认安全 }) => 要确认安全],
];
const 上次直接排的 = 每用户内存<{ requestId: string | undefined; documentId: string }>();

const 生成协议 = 实现函数(
  { ...生成协议契约, 正文: 生成协议契约.正文.extend({ locale }) },
  (用户id, { locale, requestId }) =>
    在书桌上(用户id, async (桌) => {
      const 上次 = 上次直接排的.get(用户id);
      // Repeating the latest requestId returns the same document instead of writing another. Only
      // one request per user is remembered, so after A then B, a repeat of A writes anew; a
      // request without an id is never matched.
      if (requestId && 上次?.requestId === requestId) return { success: true, documentId: 上次.documentId };
      const 资料 = await 桌.资料();
      const [error] = 不能直接排.find(([, 当]) => 当(资料)) ?? [];
      if (error) return { success: false, error, pendingCount: 资料.待确认 };
      const 结果 = await 桌.采纳(await 桌.写草稿(locale, {}));
      if ('error' in 结果) throw new Error(结果.error);
      // Recorded only after acceptance succeeds, so a failed request can be retried under the same
      // id.
      上次直接排的.set(用户id, { requestId, documentId: 结果.protocolId });
      return { success: true, documentId: 结果.protocolId };
    }).catch(async (错误: unknown) => {
      await globalLog.error(错误);
      return { success: false, error: 'report_generation_failed' };
    }),
);

const 重排进度 = 每人的进度<typeof 跟随协议契约>(() => ({
  协议: { 服务id: randomUUID(), revision: 0, 状态: 'idle' },
}));
const 重排场景 = {
  'rebuild-done': { 说明: '下一个来看的人，计划被重排：3 秒后排好' },
  'rebuild-fails': { 说明: '下一个来看的人，计划被重排：3 秒后失败' },
  'rebuild-interrupted': { 说明: '下一个来看的人，计划被重排：3 秒后任务丢了' },
};

async function 重排(用户id: string, 场景: string): Promise<void> {
  const 进度 = 重排进度(用户id);
  const 更新 = (变化: Omit<协议生成推送, '服务id' | 'revision'>) => {
    // Each push keeps 服务id and raises revision by one: from a fresh object, running is 1 and the
    // ending is 2.
    const { 服务id, revision } = 进度.现状.协议;
    return 进度.更新({ 协议: { 服务id, revision: revision + 1, ...变化 } });
  };
  const 任务id = randomUUID();
  await 更新({ 状态: 'running', 任务id });
  await 照钟等(写作毫秒);
  // The progress object was replaced during the wait, so this run no longer belongs to the user's
  // current state.
  if (重排进度(用户id) !== 进度) return;
  // Stays undefined unless the scenario is rebuild-done and an accepted report exists, so
  // rebuild-done without one also ends as a failure.
  const documentId = await 在书桌上(用户id, async (桌) => {
    const 本期 = (await 桌.报告们()).find(({ 底稿 }) => 底稿.status === 'accepted');
    return 本期 && 场景 === 'rebuild-done' ? 桌.排(本期) : undefined;
  });
  // An interrupted run returns to idle with no outcome, which is how a follower sees a lost task.
  if (场景 === 'rebuild-interrupted') await 更新({ 状态: 'idle' });
  else await 更新({ 状态: 'done', 任务id, 结局: { success: documentId !== undefined, documentId } });
}

const 跟随说明书 = 造推送接口(
  跟随说明书契约,
  async (用户id, _正文, 通道) => new Right(await 说明书进度(用户id).跟随(通道)),
);

const 跟随协议 = 造推送接口(跟随协议契约, async (用户id, _正文, 通道) => {
  // delete both tests for and uses up a scenario, so it affects one follower; find stops at the
  // first hit and leaves the others for later.
  const 场景 = Object.keys(重排场景).find((名) => 临时替换.场景.delete(名));
  // Not awaited, so the follower is attached while the rebuild is still running and can receive
  // its later pushes.
  if (场景) 重排(用户id, 场景).catch((错误: unknown) => globalLog.error(错误));
  return new Right(await 重排进度(用户id).跟随(通道));
});

const 草稿过期 = {
  error: 说明书过期码,
  staleReason: 'gear',
  addedGear: ['积雪草舒缓面霜'],
  removedGear: ['水杨酸棉片'],
};

export const 说明书: 主题 = {
  接口们: [跟随说明书, 跟随协议],
  函数们: [
    预检,
    生成说明书(写作毫秒),
    采纳说明书(0),
    生成协议,
    实现函数(改判决契约, (用户id, { reportId, assetId, verdict, role }) =>
      在书桌上(用户id, (桌) => 桌.改草稿(reportId, (底稿) => 改判决(底稿, assetId, verdict, role))),
    ),
    实现函数(删约定契约, (用户id, { reportId, agreementId }) =>
      在书桌上(用户id, (桌) =>
        桌.改草稿(reportId, (底稿) => ({
          ...底稿,
          agreements: 底稿.agreements.filter(({ id }) => id !== agreementId),
        })),
      ),
    ),
  ],
  场景们: {
    'guide-quick': { 说明: '说明书 3 秒写好', 函数: 生成说明书(写作毫秒) },
    'guide-slow': { 说明: '说明书 200 秒才写好', 函数: 生成说明书(200_000) },
    'guide-fails': { 说明: '说明书写到第 3 秒失败', 函数: 生成说明书(写作毫秒, false) },
    'guide-done-first': { 说明: '“写好了”比回答先到', 函数: 生成说明书('抢先') },
    'stale-draft': { 说明: '产品变了，草稿不能采纳', 函数: [采纳说明书契约.函数名, async () => 草稿过期] },
    'accept-slow': { 说明: '采纳要 200 秒，页面等不到', 函数: 采纳说明书(200_000) },
    ...重排场景,
  },
};

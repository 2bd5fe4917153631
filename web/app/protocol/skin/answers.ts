/*
 * Turns questionnaire answers into profile fields and stores them, sending memories, period dates
 * and skin starting scores through their own calls. Profile writes here run through 改档案, which
 * queues them per user and computes the fields from a freshly read profile. Flows with several
 * steps set their task flag last or reset it first, so a failure in between leaves the task open.
 */
import { 添加记忆契约 } from '../../../toolkit/contracts/api/memory';
import { 肤质起点契约 } from '../../../toolkit/contracts/api/skin';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 认定用户, 调用 } from '../../../toolkit/request/call';
import { 读取记忆列表 } from '../../shell/data/memories';
import { 添加生理期开始日期 } from '../../shell/data/periods';
import { 更新用户档案, type 用户档案, 读取用户档案 } from '../../shell/data/profiles';
import { 限时 } from '../../shell/data/time-limit';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 创建用户队列 } from '../../shell/session/user-tasks';
import { 合成困扰列表, type 困扰选择, 在意的困扰 } from './concerns';
import { 维度们, type 肤质结果, 肤质结果版本 } from './types';

type 任务记号 = Record<'info' | 'skinTest' | 'menstrual' | 'gear', boolean>;
const 排队 = 创建用户队列();

/** 一次只写一笔，写之前重读：记号是整个写回去的，拿着旧的会抹掉别人刚写的。 */
export async function 改档案(用户id: string | null, 算字段: (现在: 用户档案 | null) => object): Promise<void> {
  if (!用户id) throw new Error('请先登录');
  // Runs before and after the read, because the account can change while a job waits; the write
  // must not land on someone else.
  const 还是他 = () => {
    if (获得当前用户id() !== 用户id) throw new DOMException('已经换了人', 'AbortError');
  };
  await 排队(用户id, async () => {
    还是他();
    const 现在 = await 读取用户档案();
    还是他();
    // With no profile yet, the user id becomes the key and a creation time is added.
    await 更新用户档案(现在?._id ?? 用户id, { ...(!现在 && { createdAt: Date.now() }), ...算字段(现在) } as JSON对象);
  });
}

/**
 * Later spreads win: stored info true plus a change of skinTest true gives both true, and the
 * other two default to false.
 */
export const 带上记号 = (档案: 用户档案 | null, 改动: Partial<任务记号>) => ({
  onboardTasks: { info: false, skinTest: false, menstrual: false, gear: false, ...档案?.onboardTasks, ...改动 },
});

const 主人 = (档案: 用户档案 | null) => 档案?._id ?? 获得当前用户id();

export const 写入档案字段 = (档案: 用户档案 | null, 字段: object, 记号?: Partial<任务记号>): Promise<void> =>
  改档案(主人(档案), (现在) => ({ ...字段, ...(记号 && 带上记号(现在, 记号)) }));

export const 保存困扰答案 = (档案: 用户档案 | null, { 选中, 其他文字 }: 困扰选择): Promise<void> =>
  写入档案字段(档案, { skinConcerns: 合成困扰列表(选中, 其他文字) });

export const 运动回答 = { 几乎不运动: 'sedentary', '每周 1-2 次': 'moderate', '每周 3 次以上': 'active' };
export const 睡眠回答 = { '11 点前': '23:00', '11 点到 12 点': '23:30', '经常熬夜到 12 点以后': '00:30' };
export const 过敏前缀 = '有过敏：';
export type 习惯回答 = { exercise?: string; sleep?: string; allergy?: string };

/**
 * An absent answer adds no field, while an empty or unknown one gets the default. An allergy
 * answer keeps the trimmed text after the prefix, or 无 if nothing is left.
 */
function 习惯字段({ exercise, sleep, allergy }: 习惯回答) {
  // The Map holds only the table's own entries, so an answer equal to an inherited property name
  // finds nothing.
  const 查 = (表: Record<string, string>, 回答: string) => new Map(Object.entries(表)).get(回答);
  return {
    ...(exercise !== undefined && { activityLevel: 查(运动回答, exercise) ?? 'sedentary' }),
    ...(sleep !== undefined && { bedtime: 查(睡眠回答, sleep) ?? '00:30' }),
    ...(allergy !== undefined && {
      allergies: (allergy.startsWith(过敏前缀) && allergy.slice(过敏前缀.length).trim()) || '无',
    }),
  };
}

export async function 保存生活习惯回答(档案: 用户档案 | null, 回答: 习惯回答): Promise<void> {
  const 字段 = 习惯字段(回答);
  if (档案 && Object.keys(字段).length > 0) await 写入档案字段(档案, 字段);
}

/** 记忆都加上了，info 才算完成；半路失败，下次还会问到。 */
export async function 保存新手档案回答(
  档案: 用户档案 | null,
  回答: 习惯回答 & { skin?: string[] },
  保留困扰 = false,
): Promise<void> {
  const [我, 用户id] = [认定用户(), 主人(档案)];
  // The empty strings make unanswered habits take their defaults here instead of being left out.
  const 字段 = 习惯字段({ exercise: '', sleep: '', allergy: '', ...回答 });
  let 困扰们 = 在意的困扰((回答.skin ?? []).filter((项) => 项 !== '其他'));
  let 答过 = false;
  // Reads the old allergies before this write replaces them; a value there means an earlier answer
  // was stored, so some memories may exist already.
  await 改档案(用户id, (现在) => {
    答过 = Boolean(现在?.allergies);
    if (保留困扰) 困扰们 = 在意的困扰(现在?.skinConcerns ?? []);
    return { ...字段, ...(!保留困扰 && { skinConcerns: 困扰们 }), ...带上记号(现在, { info: false }) };
  });
  // The Set drops duplicates. Without a remote service it is empty and the code goes straight to
  // the last write.
  const 记忆们 = new Set(
    有远端服务 ? [...困扰们, ...(字段.allergies === '无' ? [] : [`对${字段.allergies}过敏`])] : [],
  );
  // 上一回加到了哪一条，只有服务知道：它的回答可能丢在了路上。
  if (答过 && 记忆们.size > 0) for (const { content } of await 读取记忆列表()) 记忆们.delete(content);
  // Added one by one; a failure leaves the function before info turns true.
  for (const content of 记忆们)
    await 我.调用(添加记忆契约, { content, category: '困扰', categoryV2: 'concern', source: 'onboarding' }, 限时);
  await 改档案(用户id, (现在) => 带上记号(现在, { info: true }));
}

export async function 保存生理期选择(
  档案: 用户档案 | null,
  { 使用, 规律, 日期 }: { 使用: boolean; 规律?: string | undefined; 日期?: string },
): Promise<void> {
  const 用户id = 主人(档案);
  // The date goes first: if adding it fails, the menstrual flag is not set.
  if (使用 && 日期) await 添加生理期开始日期(日期);
  const menstrual = {
    enabled: 使用,
    cycleRegularity: 使用 ? (规律 ?? null) : 'opt_out',
    averageCycleLength: null,
    averagePeriodDuration: null,
    dysmenorrheaLevel: null,
    moodFluctuationLevel: null,
    periodAcneLevel: null,
    helpPreferences: [],
  };
  await 改档案(用户id, (现在) => ({ menstrual, ...带上记号(现在, { menstrual: true }) }));
}

/**
 * Best effort: a failed request is logged and not thrown, so the profile flow around it goes on.
 */
export async function 保存肤质起点(回答: ReadonlyMap<number, number> | null): Promise<void> {
  const choices = 维度们.flatMap((dimension, 组) => {
    const score = 回答?.get(组);
    // Compares with undefined so that a score of 0 is still sent.
    return score === undefined ? [] : [{ dimension, score }];
  });
  if (choices.length === 0 || !有远端服务) return;
  await 调用(肤质起点契约, { choices }, 限时).catch((错误: unknown) =>
    获得网页日志().warn('肤质测试起点记录保存失败', 错误),
  );
}

export async function 保存肤质档案(
  用户id: string | null,
  结果: 肤质结果,
  图片回答: ReadonlyMap<number, number> | null,
): Promise<void> {
  let 变了 = false;
  await 改档案(用户id, (现在) => {
    // A first result is no change; only a different code over an existing one counts.
    变了 = Boolean(现在?.baumannType) && 现在?.baumannType !== 结果.代码;
    return {
      baumannType: 结果.代码,
      baumannLabel: 结果.标签,
      baumannScores: 结果.分数,
      baumannDescription: 结果.描述,
      baumannAdvice: 结果.建议组,
      baumannResultVersion: 肤质结果版本,
      profileVersion: (现在?.profileVersion ?? 0) + 1,
      profileDataChangedAt: Date.now(),
      ...带上记号(现在, { skinTest: true }),
    };
  });
  // The account may have switched since the write, and the steps below act on whoever is signed in
  // now.
  if (获得当前用户id() !== 用户id) return;
  await 保存肤质起点(图片回答);
  if (变了) sessionStorage.setItem('vorbel_skin_result_changed', 'true');
}

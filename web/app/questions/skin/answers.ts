import { 添加记忆契约 } from '../../../toolkit/contracts/api/memory';
import { 肤质起点契约 } from '../../../toolkit/contracts/api/skin';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 认定用户, 调用 } from '../../../toolkit/request/call';
import { 读取记忆列表 } from '../../shell/data/memories';
import { 添加生理期开始日期 } from '../../shell/data/periods';
import { 改写用户档案, type 档案字段, type 用户档案, 用户档案模式 } from '../../shell/data/profiles';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 合成困扰列表, 困扰说法, type 困扰选择, 在意的困扰 } from './concerns';
import { 对, 维度们, type 肤质结果, 肤质结果版本, 说 } from './types';

type 任务记号 = Record<'info' | 'skinTest' | 'menstrual' | 'gear', boolean>;

const 监听器们 = new Set<(档案: 用户档案) => void>();
/** 档案每次写下之后，拿到写好的那一份：刚答完的人不必再等它读回来。 */
export function 监听档案写下(监听: (档案: 用户档案) => void): () => void {
  监听器们.add(监听);
  return () => 监听器们.delete(监听);
}

/** 字段照着刚读的档案算；读不到就不写，并且抛出。失败由问问题的那一页来说。 */
export async function 改档案(用户id: string | null, 算字段: (现在: 用户档案 | null) => 档案字段): Promise<void> {
  if (!用户id) throw new Error('请先登录');
  const 还是他 = () => {
    if (获得当前用户id() !== 用户id) throw new DOMException('已经换了人', 'AbortError');
  };
  还是他();
  let 写下的: object = {};
  await 改写用户档案(
    用户id,
    (现在) => {
      const 字段 = { ...(!现在 && { createdAt: Date.now() }), ...算字段(现在) };
      写下的 = { ...现在, ...字段 };
      return 字段;
    },
    { 问: 认定用户().安静取得 },
  );
  还是他();
  const 档案 = 用户档案模式.parse({ ...写下的, _id: 用户id });
  for (const 监听 of 监听器们) 监听(档案);
}

export const 带上记号 = (档案: 用户档案 | null, 改动: Partial<任务记号>) => ({
  onboardTasks: { info: false, skinTest: false, menstrual: false, gear: false, ...档案?.onboardTasks, ...改动 },
});

const 主人 = (档案: 用户档案 | null) => 档案?._id ?? 获得当前用户id();

export const 写入档案字段 = (档案: 用户档案 | null, 字段: 档案字段): Promise<void> => 改档案(主人(档案), () => 字段);

export const 保存困扰答案 = (档案: 用户档案 | null, { 选中, 其他文字 }: 困扰选择): Promise<void> =>
  写入档案字段(档案, { skinConcerns: 合成困扰列表(选中, 其他文字) });

export const 运动回答 = { 几乎不运动: 'sedentary', '每周 1-2 次': 'moderate', '每周 3 次以上': 'active' };
export const 睡眠回答 = { '11 点前': '23:00', '11 点到 12 点': '23:30', '经常熬夜到 12 点以后': '00:30' };
export const 过敏前缀 = '有过敏：';
export type 习惯回答 = { exercise?: string; sleep?: string; allergy?: string };

function 习惯字段({ exercise, sleep, allergy }: 习惯回答) {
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
  const 字段 = 习惯字段({ exercise: '', sleep: '', allergy: '', ...回答 });
  let 困扰们 = 在意的困扰((回答.skin ?? []).filter((项) => 项 !== '其他'));
  let 答过 = false;
  await 改档案(用户id, (现在) => {
    答过 = Boolean(现在?.allergies);
    if (保留困扰) 困扰们 = 在意的困扰(现在?.skinConcerns ?? []);
    return { ...字段, ...(!保留困扰 && { skinConcerns: 困扰们 }), ...带上记号(现在, { info: false }) };
  });
  let 记忆们 = 困扰们.map((困扰) => 困扰说法(困扰));
  if (字段.allergies && 字段.allergies !== '无')
    记忆们.push(对(`对${字段.allergies}过敏`, `Allergic to ${字段.allergies}`));
  if (!有远端服务) 记忆们 = [];
  // 上一回加到了哪一条，只有服务知道：它的回答可能丢在了路上，那时用的也许是另一种语言。
  if (答过 && 记忆们.length > 0) {
    const 有了 = new Set((await 读取记忆列表()).map(({ content }) => content));
    记忆们 = 记忆们.filter(({ 中, 英 }) => !有了.has(中) && !有了.has(英));
  }
  // 一起加，慢的网络上不用一条等一条。都有了结果才算：还在路上的那条，重试时看不见，会加上两遍。
  const 结果们 = await Promise.allSettled(
    记忆们.map((记忆) => {
      const 内容 = { content: 说(记忆), category: '困扰', categoryV2: 'concern', source: 'onboarding' } as const;
      return 我.安静取得(添加记忆契约, 内容);
    }),
  );
  const 没加上 = 结果们.find(({ status }) => status === 'rejected');
  if (没加上?.status === 'rejected') throw 没加上.reason;
  await 改档案(用户id, (现在) => 带上记号(现在, { info: true }));
}

export async function 保存生理期选择(
  档案: 用户档案 | null,
  { 使用, 规律, 日期 }: { 使用: boolean; 规律?: string | undefined; 日期?: string },
): Promise<void> {
  const 用户id = 主人(档案);
  if (使用 && 日期) await 添加生理期开始日期(日期);
  const 没有细节 = {
    averageCycleLength: null,
    averagePeriodDuration: null,
    dysmenorrheaLevel: null,
    moodFluctuationLevel: null,
    periodAcneLevel: null,
    helpPreferences: [],
  };
  await 改档案(用户id, (现在) => ({
    menstrual: {
      ...没有细节,
      // 在“我的”里填过的细节，这一页没有问。
      ...(使用 && 现在?.menstrual),
      enabled: 使用,
      cycleRegularity: 使用 ? (规律 ?? null) : 'opt_out',
    },
    ...带上记号(现在, { menstrual: true }),
  }));
}

export async function 保存肤质起点(回答: ReadonlyMap<number, number> | null): Promise<void> {
  const choices = 维度们.flatMap((dimension, 组) => {
    const score = 回答?.get(组);
    return score === undefined ? [] : [{ dimension, score }];
  });
  if (choices.length === 0 || !有远端服务) return;
  await 调用(肤质起点契约, { choices }).catch((错误: unknown) => 获得网页日志().warn('肤质测试起点记录保存失败', 错误));
}

export async function 保存肤质档案(
  用户id: string | null,
  结果: 肤质结果,
  图片回答: ReadonlyMap<number, number> | null,
): Promise<void> {
  let 变了 = false;
  await 改档案(用户id, (现在) => {
    变了 = Boolean(现在?.baumannType) && 现在?.baumannType !== 结果.代码;
    return {
      baumannType: 结果.代码,
      baumannLabel: 结果.标签,
      baumannScores: 结果.分数,
      baumannDescription: 结果.描述,
      baumannAdvice: 结果.建议组,
      baumannResultVersion: 肤质结果版本,
      profileVersion: (现在?.profileVersion ?? 0) + 1,
      ...带上记号(现在, { skinTest: true }),
    };
  });
  // 起点只是以后对比用的：不让人等它。
  void 保存肤质起点(图片回答);
  if (变了) sessionStorage.setItem('vorbel_skin_result_changed', 'true');
}

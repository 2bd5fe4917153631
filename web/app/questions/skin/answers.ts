/*
 * Translates questionnaire choices into profile fields and passes them on to storage. Onboarding
 * pages go through 记下回答, which queues them on the device, while 保存肤质档案 uses 改档案 and waits for the
 * profile write. Marks in onboardTasks are merged with what is already there, so one page does not
 * clear another's. Starting-point scores are sent separately, and a failure there is only logged.
 */
import { 肤质起点契约 } from '../../../toolkit/contracts/api/skin';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 调用 } from '../../../toolkit/request/call';
import type { 上次生理期 } from '../../shell/data/periods';
import type { 档案字段, 用户档案 } from '../../shell/data/profiles';
import { 带上记号, 改档案, 没有细节, 记下回答 } from './answer-box';
import { 合成困扰列表, type 困扰选择, 在意的困扰 } from './concerns';
import { 维度们, type 肤质结果, 肤质结果版本 } from './types';

export const 写入档案字段 = (档案: 用户档案 | null, 字段: 档案字段): Promise<void> => 记下回答(档案, { 字段 });

export const 保存困扰答案 = (档案: 用户档案 | null, { 选中, 其他文字 }: 困扰选择): Promise<void> =>
  写入档案字段(档案, { skinConcerns: 合成困扰列表(选中, 其他文字) });

export const 运动回答 = { 几乎不运动: 'sedentary', '每周 1-2 次': 'moderate', '每周 3 次以上': 'active' };
export const 睡眠回答 = { '11 点前': '23:00', '11 点到 12 点': '23:30', '经常熬夜到 12 点以后': '00:30' };
export const 过敏前缀 = '有过敏：';
export const 过敏最多字数 = 500;
export type 习惯回答 = { exercise?: string; sleep?: string; allergy?: string };

/**
 * Only the habits that were passed produce fields. Unknown replies fall back to 'sedentary' and
 * '00:30'; '有过敏： 花生 ' loses its prefix and spaces to give '花生', and an allergy with nothing after
 * the prefix becomes '无'.
 */
function 习惯字段({ exercise, sleep, allergy }: 习惯回答) {
  // A Map built from own entries keeps a reply such as 'constructor' from matching an inherited
  // property.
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
export const 保存新手档案回答 = (
  档案: 用户档案 | null,
  回答: 习惯回答 & { skin?: string[] },
  保留困扰 = false,
): Promise<void> =>
  记下回答(档案, {
    字段: {
      ...习惯字段({ exercise: '', sleep: '', allergy: '', ...回答 }),
      ...(!保留困扰 && { skinConcerns: 在意的困扰((回答.skin ?? []).filter((项) => 项 !== '其他')) }),
    },
    并入: { onboardTasks: { info: false } },
    记住: true,
  });

/** 在“我的”里填过的细节，这一页没有问：接着记的就留着。 */
export const 保存生理期选择 = (
  档案: 用户档案 | null,
  { 使用, 规律, 经期 = null }: { 使用: boolean; 规律?: string | undefined; 经期?: 上次生理期 | null },
): Promise<void> =>
  记下回答(档案, {
    经期,
    并入: {
      menstrual: 使用
        ? { enabled: true, cycleRegularity: 规律 ?? null }
        : { ...没有细节, enabled: false, cycleRegularity: 'opt_out' },
      onboardTasks: { menstrual: true },
    },
  });

export async function 保存肤质起点(回答: ReadonlyMap<number, number> | null): Promise<void> {
  // The position in 维度们 is the key into the answers. A score of 0 is kept; only undefined counts
  // as unanswered.
  const choices = 维度们.flatMap((dimension, 组) => {
    const score = 回答?.get(组);
    return score === undefined ? [] : [{ dimension, score }];
  });
  if (choices.length === 0 || !有远端服务) return;
  await 调用(肤质起点契约, { choices }).catch((错误: unknown) => 获得网页日志().warn('肤质测试起点记录保存失败', 错误));
}

const 肤质字段 = (结果: 肤质结果): 档案字段 => ({
  baumannType: 结果.代码,
  baumannLabel: 结果.标签,
  baumannScores: 结果.分数,
  baumannDescription: 结果.描述,
  baumannAdvice: 结果.建议组,
  baumannResultVersion: 肤质结果版本,
});

export async function 保存肤质档案(
  用户id: string | null,
  结果: 肤质结果,
  图片回答: ReadonlyMap<number, number> | null,
): Promise<void> {
  // Marks are computed from the profile handed over during the rewrite, so ones already set there
  // survive.
  await 改档案(用户id, (现在) => ({ ...肤质字段(结果), ...带上记号(现在, { skinTest: true }) }));
  // 起点只是以后对比用的：不让人等它。
  void 保存肤质起点(图片回答);
}

/** 首次引导里的一页：记下就往下走。 */
export async function 记下肤质档案(结果: 肤质结果, 图片回答: ReadonlyMap<number, number> | null): Promise<void> {
  await 记下回答(null, { 字段: 肤质字段(结果), 并入: { onboardTasks: { skinTest: true } } });
  void 保存肤质起点(图片回答);
}

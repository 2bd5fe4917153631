/*
 * Decides which onboarding step follows the current one: it walks a fixed order and takes the
 * first step that isn't ruled out by the profile, the skin test or the location state. Beside it
 * are the checks for optional questions and the record made when moving on to plan generation.
 */
import type { 用户档案 } from '../../shell/data/profiles';
import { 读取位置权限状态 } from '../../shell/native/location';
import { 获得当前用户 } from '../../shell/session/current-user';
import { 读取来源问卷答案 } from '../../shell/session/signup-source';
import { 记下回答 } from '../skin/answer-box';
import { 肤质后台状态 } from '../skin/background';
import { 读取首轮记号 } from '../skin/marks';
import { 肤质结果可用 } from '../skin/types';
import { 资料步骤们 } from './step-names';

const 首轮步骤们 = [...资料步骤们, '安全确认'] as const;
export type 首轮步骤 = (typeof 首轮步骤们)[number];

export async function 决定下一步骤(
  当前: string,
  档案: Pick<用户档案, 'gender' | 'baumannType'> | null,
): Promise<{ 动作: '前进'; 下一页: 首轮步骤 } | { 动作: '结束' }> {
  // An unknown step gives -1. That has to end the flow, because slice(0) would otherwise start it
  // over from the first step.
  const 位置 = 首轮步骤们.indexOf(当前 as 首轮步骤);
  const 跳过: Partial<Record<首轮步骤, boolean>> = {
    功能介绍: true,
    共鸣: true,
    // 从报告退回来的人测过了，照片也可能还在分析：接着看报告，不从头再测。
    肤质测试: 肤质结果可用(档案) || 肤质后台状态() !== '无',
    生理期: 档案?.gender === 'male',
    定位引导: 当前 !== '基本信息' || !(await 需要定位引导()),
  };
  const 下一页 = 位置 < 0 ? undefined : 首轮步骤们.slice(位置 + 1).find((步骤) => !跳过[步骤]);
  return 下一页 ? { 动作: '前进', 下一页 } : { 动作: '结束' };
}

/** 只在手机上、系统还没问过、我们也没问过的时候。 */
export const 需要定位引导 = async (): Promise<boolean> =>
  !读取首轮记号().已问定位 && (await 读取位置权限状态()) === '还没问过';

export const 需要来源问卷 = async (用户id: string): Promise<boolean> =>
  !获得当前用户()?.signupSourceAnswered && !读取来源问卷答案(用户id);

/** 问完了，转去生成：护肤品留到以后再加。 */
export async function 记下转入生成(档案: 用户档案 | null): Promise<void> {
  // With both already recorded, writing again would put a decided protocol back to pending.
  if (档案?.onboardTasks?.gear && 档案.onboardingDecisions?.protocol) return;
  await 记下回答(档案, {
    并入: { onboardTasks: { gear: true }, onboardingDecisions: { gear: 'later', protocol: 'pending' } },
  });
}

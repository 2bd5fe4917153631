/*
 * Gives each funnel step its stage, its long and short names and the events it is counted by. The
 * panels pass in a step key from the answer and get all of this back in one object. The tables are
 * typed or keyed by the contract's steps, while the lookup itself also accepts keys they do not
 * contain.
 */
import type { 漏斗步骤键 } from '../../toolkit/contracts/api/dashboard';
import { 漏斗步骤事件 } from '../../toolkit/contracts/funnel-steps';
import type { 文案对 } from '../../toolkit/texts/pair';
import { 按表取名 } from '../texts';

export const 分段文案 = 按表取名({
  开头: ['开头', 'Start'],
  资料: ['资料 7 步', 'Profile · 7 steps'],
  生成与判决: ['生成与判决', 'Generation & verdict'],
  首页介绍: ['首页介绍', 'Home intro'],
  回访: ['回访', 'Return'],
});

// biome-ignore format: 一步一行
const 各步: Record<漏斗步骤键, [分段: string, 全名: 文案对, 短名: 文案对]> = {
  onboarded: ['开头', ['注册完成', 'Signed up'], ['注册', 'Signed up']],
  profile_1: ['资料', ['资料 1：测肤', 'Profile 1: skin test'], ['资料 1', 'Profile 1']],
  profile_2: ['资料', ['资料 2：基本信息', 'Profile 2: basics'], ['资料 2', 'Profile 2']],
  profile_3: ['资料', ['资料 3：前三步完成', 'Profile 3: first three steps done'], ['资料 3', 'Profile 3']],
  profile_4: ['资料', ['资料 4：安全确认', 'Profile 4: safety check'], ['资料 4', 'Profile 4']],
  profile_5: ['资料', ['资料 5：计划类别', 'Profile 5: categories'], ['资料 5', 'Profile 5']],
  profile_6: ['资料', ['资料 6：到了护肤品', 'Profile 6: reached products'], ['资料 6', 'Profile 6']],
  profile_7: ['资料', ['资料 7：添加或跳过', 'Profile 7: added or skipped'], ['资料 7', 'Profile 7']],
  generate_start: ['生成与判决', ['开始生成', 'Generation started'], ['开始生成', 'Generating']],
  generate_done: ['生成与判决', ['生成完成', 'Generation done'], ['生成完成', 'Generated']],
  verdict_opened: ['生成与判决', ['看到判决', 'Saw the verdict'], ['看判决', 'Verdict']],
  verdict_confirmed: ['生成与判决', ['点确认', 'Tapped confirm'], ['点确认', 'Confirmed']],
  intro_0: ['首页介绍', ['看到首页介绍', 'Saw the home intro'], ['介绍开始', 'Intro']],
  intro_1: ['首页介绍', ['介绍 1：认识 Mirvo', 'Intro 1: meet Mirvo'], ['介绍 1', 'Intro 1']],
  intro_2: ['首页介绍', ['介绍 2：饮食和装备', 'Intro 2: diet and gear'], ['介绍 2', 'Intro 2']],
  intro_3: ['首页介绍', ['介绍 3：点了协议卡', 'Intro 3: tapped protocol card'], ['介绍 3', 'Intro 3']],
  next_day: ['回访', ['次日回访', 'Back the next day'], ['次日回访', 'Next day']],
};

/** 服务说到、这里却没有名字的一步，就叫它的键。 */
export const 认出漏斗步骤 = (键: string) => {
  // The cast only satisfies the type checker; at run time the key may be absent, and then both
  // names in both languages are the key and the stage is empty.
  const [分段, 全名, 短名] = 各步[键 as 漏斗步骤键] ?? ['', [键, 键], [键, 键]];
  // Several events are joined, as in "a / b". Without an entry in the event table, next_day shows
  // app_session and other steps show their own key.
  const 事件 = 漏斗步骤事件[键 as 漏斗步骤键]?.join(' / ') ?? (键 === 'next_day' ? 'app_session' : 键);
  return { 键, 分段, 全名, 短名, 事件 };
};

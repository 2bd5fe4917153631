/*
 * Works out where a person enters the generation flow. An explicit starting point wins; otherwise
 * a first generation walks the ordered onboarding steps, and a repeat one goes to the checklist or
 * the repeat start. Answers come from the profile through 资料情况, with 本机进展 adding what only the
 * device knows.
 */
import type { 资料步骤 } from '../../questions/onboarding/step-names';
import type { 用户档案 } from '../../shell/data/profiles';
import type { 步骤位置 } from './controller';
import { 指定了起点, type 生成流程选项 } from './resume';

/** 档案里看不出来、只有这台设备知道的。 */
export type 本机进展 = { 打过招呼: boolean; 答完共鸣: boolean; 测到一半: boolean; 报告未看: boolean };

export function 资料情况(档案: 用户档案 | null) {
  const 男性 = 档案?.gender === 'male';
  return {
    男性,
    困扰: (档案?.skinConcerns?.length ?? 0) > 0,
    肤质: 档案?.baumannType?.length === 4,
    性别: 男性 || 档案?.gender === 'female',
    生日: Boolean(档案?.birthday),
    身材: Boolean(档案?.height && 档案.weight),
    生理期: 男性 || 档案?.onboardTasks?.menstrual === true || Boolean(档案?.menstrual),
    基本信息: 档案?.onboardTasks?.info === true,
  };
}

/** 生成之前非有不可、却还没有的那些步骤。 */
export function 缺少的步骤(档案: 用户档案 | null): 资料步骤[] {
  // Concerns, height and weight are not required here, so lacking them does not send a repeat
  // generation to 准备清单.
  const { 肤质, 性别, 生日, 生理期, 基本信息 } = 资料情况(档案);
  const 各步: [资料步骤, boolean][] = [
    ['肤质测试', 肤质],
    ['性别昵称', 性别],
    ['出生年份', 生日],
    ['生理期', 生理期],
    ['基本信息', 基本信息],
  ];
  return 各步.filter(([, 有]) => !有).map(([步]) => 步);
}

function 走过各阶段(档案: 用户档案 | null, 本机: 本机进展): 步骤位置 {
  const 有 = 资料情况(档案);
  const 打过招呼 = 本机.打过招呼 || 有.困扰 || 有.肤质 || 有.性别 || 有.生日 || 有.基本信息;
  const 开始测了 = 有.肤质 || 本机.测到一半;
  // null：这个人没有这一步。
  const 答过: [资料步骤, boolean | null][] = [
    ['打招呼', 打过招呼],
    ['功能介绍', 打过招呼],
    ['困扰', 有.困扰],
    ['共鸣', 本机.答完共鸣 || 开始测了],
    ['困扰回应', 开始测了],
    ['肤质测试', 有.肤质],
    ['肤质报告', 有.肤质 && 本机.报告未看 ? false : null],
    ['性别昵称', 有.性别],
    ['出生年份', 有.生日],
    ['身高体重', 有.身材],
    ['生理期', 有.男性 ? null : 有.生理期],
    ['基本信息', 有.基本信息],
  ];
  const 历史: 资料步骤[] = [];
  // Stops at the first false; null is skipped without entering the history. With only concerns
  // filled in, the result is 共鸣 with 打招呼, 功能介绍 and 困扰 behind it.
  for (const [步, 答了] of 答过) {
    if (答了 === false) return { 当前: 步, 历史 };
    if (答了) 历史.push(步);
  }
  return { 当前: '安全确认', 历史 };
}

export function 决定生成起始步骤(
  档案: 用户档案 | null,
  再次生成: boolean,
  选项: 生成流程选项,
  本机: 本机进展,
): 步骤位置 {
  if (指定了起点(选项)) return { 当前: 选项.起点 ?? (选项.直接生成 ? '安全确认' : '推荐加护肤品'), 历史: [] };
  if (!再次生成) return 走过各阶段(档案, 本机);
  return { 当前: 缺少的步骤(档案).length > 0 ? '准备清单' : '再次生成起始', 历史: [] };
}

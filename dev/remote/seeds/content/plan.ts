/*
 * Turns the example profile and products into one period's plan and guide. The translated data
 * passes through 整理资料, then 写说明书 drafts the guide, and 排计划 lays out the days, asking for each step
 * whether it was done.
 */
import type { JSON对象 } from '../../../../web/toolkit/contracts/envelope';
import type { 语言 } from '../../../../web/toolkit/contracts/language';
import { 整理资料 } from '../../guide/inputs';
import { 排计划, type 排计划选项, type 步骤 } from '../../guide/plan';
import { 写说明书 } from '../../guide/writer';
import { 译出 } from './bilingual';
import { 档案 } from './person';
import { type 产品名, 列出产品 } from './shelf';

type 示例计划选项 = Omit<排计划选项, '做过'> & {
  语言: 语言;
  期数: number;
  产品编号: (产品: 产品名) => string;
  /** 这一天的这件事做了没有；第一天是 0。 */
  做了: (天: number, 步骤: 步骤) => boolean;
};

/** 做过的记录带着记下的内容，一天换一样。 */
const 记下的: Record<string, JSON对象[]> = {
  sleep: [
    { bedtime: '23:20', quality: 'good' },
    { bedtime: '00:10', quality: 'ok' },
    { bedtime: '23:45', quality: 'good' },
  ],
  exercise: [
    { level: 'walk', activities: [] },
    { level: 'under30', activities: ['yoga'] },
  ],
};

function 记录值(kind: string, 天: number, savedAt: number): JSON对象 | undefined {
  const 各天 = 记下的[kind];
  // Samples repeat by day: sleep has three, so day 4 uses index 1, the 00:10 night. Kinds without
  // samples give undefined.
  return 各天 && { kind, ...各天[天 % 各天.length], savedAt };
}

/** 示例用户的一期：七天的计划，和写出它的说明书。都是文档库里的文档。 */
export function 创建示例计划(选项: 示例计划选项): { 计划: JSON对象; 报告: JSON对象 } {
  const { 语言, 期数, 开始日期, 时间, 产品编号, 做了 } = 选项;
  const 资料 = 整理资料(译出(档案, 语言), 列出产品(语言, 产品编号));
  const 底稿 = 写说明书(资料.依据, { 语言, 期数, 日期: 开始日期, 时间 });
  return 排计划(底稿, {
    ...选项,
    // Null means not done, while a done step without samples still returns an object whose value
    // is undefined. The saved time moves on by one day in milliseconds per plan day, so day 2 is
    // 时间 plus 172,800,000.
    做过: (天, 步骤) => (做了(天, 步骤) ? { value: 记录值(步骤.id, 天, 时间 + 天 * 86_400_000) } : null),
  });
}

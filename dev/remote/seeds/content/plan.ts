import type { JSON对象 } from '../../../../web/toolkit/contracts/envelope';
import type { 语言 } from '../../../../web/toolkit/contracts/language';
import { 整理资料 } from '../../guide/inputs';
import { 排计划, type 步骤 } from '../../guide/plan';
import { 写说明书 } from '../../guide/writer';
import { 译出 } from './bilingual';
import { 档案 } from './person';
import { 产品们, type 产品名 } from './shelf';

export type 示例计划选项 = {
  语言: 语言;
  计划编号: string;
  报告编号: string;
  期数: number;
  开始日期: string;
  /** 计划是什么时候做出来的。 */
  时间: number;
  产品编号: (产品: 产品名) => string;
  /** 这一天的这件事做了没有；第一天是 0。 */
  做了: (天: number, 步骤: 步骤) => boolean;
};

/** 做过的记录带着记下的内容，每天不完全一样。 */
function 记录值(步骤: 步骤, 天: number, savedAt: number): JSON对象 | undefined {
  if (步骤.id === 'sleep') {
    const [bedtime = '', quality = ''] =
      [
        ['23:20', 'good'],
        ['00:10', 'ok'],
        ['23:45', 'good'],
      ][天 % 3] ?? [];
    return { kind: 'sleep', bedtime, quality, savedAt };
  }
  if (步骤.id === 'exercise') {
    return 天 % 2 === 0
      ? { kind: 'exercise', level: 'walk', activities: [], savedAt }
      : { kind: 'exercise', level: 'under30', activities: ['yoga'], savedAt };
  }
  return undefined;
}

/** 示例用户的一期：七天的计划，和写出它的说明书。都是文档库里的文档。 */
export function 创建示例计划(选项: 示例计划选项): { 计划: JSON对象; 报告: JSON对象 } {
  const { 语言, 期数, 开始日期, 时间, 产品编号, 做了 } = 选项;
  const 架子 = (Object.keys(产品们) as 产品名[]).map((名) => ({
    ...译出(产品们[名], 语言),
    id: 产品编号(名),
    status: 'active',
    usage: 'ongoing',
  }));
  const 底稿 = 写说明书(整理资料(译出(档案, 语言), 架子).依据, { 语言, 期数, 日期: 开始日期, 时间 });
  return 排计划(底稿, {
    ...选项,
    做过: (天, 步骤) => (做了(天, 步骤) ? { value: 记录值(步骤, 天, 时间 + 天 * 86_400_000) } : null),
  });
}

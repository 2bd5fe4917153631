import { 业务日期偏移 } from '../../../../web/toolkit/contracts/business-date';
import type { JSON对象 } from '../../../../web/toolkit/contracts/envelope';
import type { 语言 } from '../../../../web/toolkit/contracts/language';
import { 译出 } from './bilingual';
import { 创建示例说明书 } from './guide';
import type { 产品名 } from './shelf';
import { 星期们, type 步骤, 步骤们 } from './steps';

const 天数 = 7;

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

/** 星期日是 0，往前挪成星期一开头。 */
const 读取星期 = (日期: string) => 星期们[(new Date(`${日期}T00:00:00Z`).getUTCDay() + 6) % 7];

function 当天有(步骤: 步骤, 天: number, 日期: string): boolean {
  const { 只在 } = 步骤;
  if (只在 === '最后一天') return 天 === 天数 - 1;
  return !只在 || 只在.some((星期) => 星期 === 读取星期(日期));
}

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

/** 一期完整的示例：七天的计划，和写出它的说明书。都是文档库里的文档。 */
export function 创建示例计划(选项: 示例计划选项): { 计划: JSON对象; 报告: JSON对象 } {
  const { 语言, 计划编号, 报告编号, 期数, 开始日期, 时间, 产品编号, 做了 } = 选项;
  const 任务资料: JSON对象 = {};
  const completedMap: JSON对象 = {};
  const days = Array.from({ length: 天数 }, (_, 天) => {
    const 日期 = 业务日期偏移(开始日期, 天);
    const 当天步骤 = 步骤们.filter((步骤) => 当天有(步骤, 天, 日期));
    const 任务id = (步骤: 步骤) => `d${天 + 1}-${步骤.id}`;
    for (const 步骤 of 当天步骤) {
      const 组内 = 当天步骤.filter(({ 组 }) => 组 === 步骤.组);
      任务资料[任务id(步骤)] = 译出(
        {
          group: 步骤.组,
          slot: 步骤.时段,
          step: 组内.indexOf(步骤) + 1,
          role: 步骤.角色 ?? '',
          goalIds: 步骤.目标 ?? [],
          agreementId: 步骤.约定,
          usage: 步骤.用法,
        },
        语言,
      ) as JSON对象;
    }
    completedMap[日期] = Object.fromEntries(
      当天步骤.filter((步骤) => 做了(天, 步骤)).map((步骤) => [任务id(步骤), true]),
    );
    return 当天步骤.map((步骤) => {
      const 完成 = 做了(天, 步骤);
      const 值 = 完成 ? 记录值(步骤, 天, 时间 + 天 * 86_400_000) : undefined;
      return {
        id: 任务id(步骤),
        category: 步骤.类别,
        slot: 步骤.时段,
        content: 译出(步骤.内容, 语言) as string,
        optional: 步骤.组 === '补剂',
        isNew: 期数 === 1 && 天 === 0,
        completed: 完成,
        assetDataChanged: false,
        ...(步骤.产品 && {
          linkedAssetId: 产品编号(步骤.产品),
          linkedAssetAction: 步骤.今日禁用 ? '今日禁用' : '建议使用',
        }),
        ...(值 && { value: 值 }),
      };
    });
  });

  const 时间们 = { createdAt: 时间, updatedAt: 时间 };
  const 来源 = 'prescription';
  return {
    计划: {
      version: 1,
      reportId: 报告编号,
      source: 来源,
      generationSource: 来源,
      generatedAt: 时间,
      ...时间们,
      weeklyProtocol: { startDate: 开始日期, generatedAt: 时间, days, completedMap },
      _id: 计划编号,
    },
    报告: {
      _id: 报告编号,
      weekStart: 开始日期,
      reportNumber: 期数,
      generationSource: 来源,
      protocolDecision: 'accepted',
      ...时间们,
      prescription: 创建示例说明书({
        语言,
        期数,
        开始日期,
        结束日期: 业务日期偏移(开始日期, 天数 - 1),
        时间,
        产品编号,
        任务资料,
      }),
    },
  };
}

/*
 * Turns untrusted AI output into a complete attribute card and then corrects it with the
 * ingredient list. 规整AI输出 must run first, because 名单覆盖 reads the card's rinse-off flag when it
 * asks 名单识别 for findings. 缺分析属性 sends a fixed minimal output through the same two steps, so both
 * routes obey the same rules.
 */
import type * as z from 'zod';
import {
  作用模式,
  冲突组模式,
  孕期模式,
  type 属性分析,
  强度模式,
  type 待分析产品,
  护肤品模式,
  时段模式,
  未标浓度,
  步骤模式,
  type 活性,
  风险模式,
} from './attribute-card';
import { 名单版本, 名单识别, 被名单覆盖 } from './ingredient-list';

/** 改了这里的规则就加一；存着的旧分析随之作废。 */
const 规则版本 = 1;

/**
 * Joins both versions, so a change to either the list or the rules yields a different string.
 */
export const 属性分析逻辑版本 = (): string => `${名单版本}+${规则版本}`;

export const 是记录 = (值: unknown): 值 is Record<string, unknown> =>
  typeof 值 === 'object' && 值 !== null && !Array.isArray(值);

export const 取字符串 = (值: unknown): string => (typeof 值 === 'string' ? 值 : '');

const 取列表 = (值: unknown): unknown[] => (Array.isArray(值) ? 值 : []);

const 取选项 = <值>(模式: z.ZodType<值>, 值: unknown, 默认: 值): 值 => 模式.safeParse(值).data ?? 默认;

function 规整活性(项: unknown): 活性[] {
  if (!是记录(项)) return [];
  const 成分 = 取字符串(项.成分).trim();
  if (!成分) return [];
  const 作用 = 取选项(作用模式, 项.作用, '其他');
  const 冲突组 = 取选项(冲突组模式, 项.冲突组, '无');
  // An entry with neither a known effect nor a conflict group is rated 低; any other entry with an
  // unreadable strength is rated 高.
  return [
    {
      成分,
      浓度: 取字符串(项.浓度).trim() || 未标浓度,
      作用,
      冲突组,
      强度: 作用 === '其他' && 冲突组 === '无' ? '低' : 取选项(强度模式, 项.强度, '高'),
      时段: 取选项(时段模式, 项.时段, '只晚'),
      孕期: 取选项(孕期模式, 项.孕期, '不确定'),
      来源: 'AI',
    },
  ];
}

/** AI 给的东西什么样都可能：缺的、不认识的，一律换成保守的默认值。 */
export function 规整AI输出(原始: unknown, 产品: 待分析产品): 属性分析 {
  // Anything but a plain object counts as empty, so null still yields a full card.
  const 输出 = 是记录(原始) ? 原始 : {};
  const 非护肤用途 = 取字符串(输出.非护肤用途).trim();
  const { 洗掉型, 成分表可用 } = 输出;
  return {
    护肤品: 取选项(护肤品模式, 输出.护肤品, '不确定'),
    ...(非护肤用途 && { 非护肤用途 }),
    步骤: 取选项(步骤模式, 输出.步骤, 取选项(步骤模式, 产品.role, '其他')),
    洗掉型: typeof 洗掉型 === 'boolean' ? 洗掉型 : 产品.role === '洁面',
    成分表可用: typeof 成分表可用 === 'boolean' ? 成分表可用 : 产品.ingredients.length > 0,
    活性: 取列表(输出.活性).flatMap(规整活性),
    风险: 取列表(输出.风险).flatMap((项) => 风险模式.safeParse(项).data ?? []),
  };
}

export const 归一化外用药步骤 = (卡: 属性分析): 属性分析 =>
  卡.护肤品 === '外用药' && 卡.步骤 !== '功效' ? { ...卡, 步骤: '功效' } : 卡;

/** 名单认得的成分以名单为准，AI 只补名单没有的。 */
export function 名单覆盖(卡: 属性分析, 产品: 待分析产品): 属性分析 {
  const 发现 = 名单识别(产品.ingredients, 卡.洗掉型, 产品.name);
  const 结果: 属性分析 = { ...卡 };
  if (发现.外用药) 结果.护肤品 = '外用药';
  else if (发现.疑似消毒) {
    结果.护肤品 = '不确定';
    结果.非护肤用途 = '可能是消毒用品';
  }
  if (发现.风险.includes('物理磨砂') || /磨砂|scrub/i.test(产品.name)) {
    // A body scrub is ruled out as skincare, while a face scrub the AI ruled out is restored
    // unless it looks like a disinfectant.
    if (/身体|body/i.test(产品.name)) {
      结果.护肤品 = '否';
      结果.非护肤用途 = '身体用品';
    } else if (卡.护肤品 === '否' && !发现.疑似消毒) 结果.护肤品 = '是';
  }
  for (const 标记 of ['纯精油', '精油拿不准', '柑橘精油'] as const) if (发现[标记]) 结果[标记] = true;
  结果.成分表可用 = 产品.ingredients.length > 0 && 卡.成分表可用;
  // List findings come first; an AI entry survives only if its name does not overlap a covered
  // one.
  结果.活性 = [...发现.活性, ...卡.活性.filter(({ 成分 }) => !被名单覆盖(成分, 发现.覆盖成分))];
  结果.风险 = [...new Set([...发现.风险, ...卡.风险])];
  // Runs last because the list may only now have marked the product 外用药, which forces step 功效.
  return 归一化外用药步骤(结果);
}

/** 没有 AI 分析时的属性卡：只有名单认得的东西，所以不说“没有活性成分”。 */
export const 缺分析属性 = (产品: 待分析产品): 属性分析 =>
  名单覆盖(
    规整AI输出({ 护肤品: '是', 成分表可用: false, 洗掉型: 产品.role === '洁面', 活性: [], 风险: [] }, 产品),
    产品,
  );

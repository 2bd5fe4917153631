/*
 * Turns a weekly plan, optional task metadata and a product list into plain data for the preview.
 * 整理预览数据 splits each day into morning and evening, turns every task into a display step, then
 * derives one label per day from those finished steps. Nothing here touches the page or storage.
 */
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import {
  任务分组,
  type 任务说明,
  type 协议任务项,
  type 周计划,
  计算日序号,
} from '../../../toolkit/contracts/plan-document';

type 元数据 = Record<string, 任务说明> | undefined;
type 产品 = { id: string; name: string; status: string; imageUrl?: string | null | undefined };

export type 任务步骤 = {
  步骤名: string;
  产品名: string | null;
  图片: string | null;
  兜底说法: string | null;
  角色: string;
};
export type 早晚<项 = 任务步骤> = { 早: 项[]; 晚: 项[] };
export type 日标签 = { 文字: { 中文: string; 英文: string }; 色: '粉' | '紫' };
export type 计划预览数据 = 早晚 & { 今天日序号: number; 日期组: string[]; 各天: 早晚[]; 标签组: 日标签[] };

/** “今日禁用”说的是别用，不是一步。 */
export function 按早晚分组(任务们: readonly 协议任务项[], 元数据: 元数据): 早晚<协议任务项> {
  // Metadata decides the slot when the task has an entry; otherwise slot counts only for 护肤 tasks.
  // Anything else matches neither column and drops out.
  const 时段 = ({ id, category, slot }: 协议任务项) =>
    元数据?.[id] ? 任务分组(元数据[id]) : category === '护肤' && slot;
  // filter makes a new array, so the sort leaves the plan's own order alone. Tasks without a step
  // number count as 0.
  const 一栏 = (名: '早' | '晚') =>
    任务们
      .filter((任务) => 任务.linkedAssetAction !== '今日禁用' && 时段(任务) === 名)
      .sort((甲, 乙) => (元数据?.[甲.id]?.step ?? 0) - (元数据?.[乙.id]?.step ?? 0));
  return { 早: 一栏('早'), 晚: 一栏('晚') };
}

export function 任务步骤展示({ content, linkedAssetId }: 协议任务项, 产品们: readonly 产品[], 角色?: string): 任务步骤 {
  // The joiner and variation selector go too, or they would remain as invisible characters after
  // the emoji.
  const 文字 = content.replace(/\p{Extended_Pictographic}|\u200d|\ufe0f/gu, '').trim();
  // Splits at the first separator: 洁面：温和清洁 gives 洁面 and 温和清洁. Without a separator the whole text
  // is the step name and 其余 is undefined.
  const [, 步骤名 = 文字, 其余] = /^(.+?)\s*[，,：:·]\s*(.*)$/s.exec(文字) ?? [];
  const 产品 = 产品们.find(({ id, status }) => id === linkedAssetId && status === 'active');
  return {
    步骤名,
    角色: 角色 || 步骤名,
    产品名: 产品?.name ?? null,
    图片: 产品?.imageUrl || null,
    兜底说法: (!产品 && 其余) || null,
  };
}

const 不是刷酸的酸 = /透明质酸|玻尿酸|氨基酸|(hyaluronic|amino)(\s*acids?)?/gi;
/**
 * The g flag is for replace. The label test uses search, since test on a global pattern would
 * carry lastIndex from one call to the next.
 */
const 维C = /维\s?C|维生素\s?C|抗坏血酸|vitamin\s?c|ascorbic(\s*acid)?/gi;
/**
 * The first match wins, so order matters: 壬二酸 and 维A酸 must be caught before the general 酸 test.
 * That test strips vitamin C names first, so ascorbic acid ends up as 维C.
 */
const 功效标签: [认: (文字: string) => boolean, 中文: string, 英文: string][] = [
  [(文字) => /壬二酸|azelaic/i.test(文字), '壬二酸', 'Azelaic'],
  [(文字) => /维\s?A|视黄|A\s?醇|retino|adapalene|阿达帕林|维甲酸/i.test(文字), '维A', 'Retinol'],
  [(文字) => /酸|acid|\b[BAP]HA\b/i.test(文字.replace(维C, '')), '酸类', 'Acid'],
  [(文字) => /烟酰胺|niacinamide/i.test(文字), '烟酰胺', 'Vit B3'],
  [(文字) => 文字.search(维C) >= 0, '维C', 'Vit C'],
  [(文字) => /过氧化苯甲酰|benzoyl|痘|acne/i.test(文字), '祛痘', 'Acne'],
];

function 当天标签(各步: (任务步骤 & { 原文: string })[]): 日标签 {
  const 标签 = (中文: string, 英文: string, 色: 日标签['色'] = '粉') => ({ 文字: { 中文, 英文 }, 色 });
  const 是面膜 = ({ 原文 }: { 原文: string }) => /面膜|mask/i.test(原文);
  const 有 = (角色: string) => 各步.some((步) => 步.角色 === 角色);
  // A 功效 step whose text mentions a mask is passed over here, so the day can be labelled 面膜
  // instead.
  const 功效 = 各步.find((步) => 步.角色 === '功效' && !是面膜(步));
  if (功效) {
    // Hyaluronic and amino acids are removed before matching, otherwise 透明质酸 would be labelled 酸类.
    const 文字 = `${功效.产品名 ?? ''} ${功效.原文}`.replace(不是刷酸的酸, '');
    const [, 中文 = '功效', 英文 = 'Active'] = 功效标签.find(([认]) => 认(文字)) ?? [];
    return 标签(中文, 英文);
  }
  if (有('面膜') || 各步.some(是面膜)) return 标签('面膜', 'Mask');
  if (有('封闭')) return 标签('封闭', 'Seal');
  if (有('精华')) return 标签('精华', 'Serum');
  return 各步.length > 0 ? 标签('基础护理', 'Basics', '紫') : 标签('休息', 'Rest', '紫');
}

export function 整理预览数据(
  { startDate, days }: 周计划,
  元数据: 元数据,
  产品们: readonly 产品[],
  今天: string,
): 计划预览数据 {
  const 展示 = (任务: 协议任务项) => ({ ...任务步骤展示(任务, 产品们, 元数据?.[任务.id]?.role), 原文: 任务.content });
  const 各天 = days
    .map((任务们) => 按早晚分组(任务们, 元数据))
    .map(({ 早, 晚 }) => ({ 早: 早.map(展示), 晚: 晚.map(展示) }));
  // An index outside the plan's days leaves the top-level 早 and 晚 empty, while the index itself is
  // passed on unchanged.
  const 今天日序号 = 计算日序号(startDate, 今天);
  return {
    ...(各天[今天日序号] ?? { 早: [], 晚: [] }),
    今天日序号,
    各天,
    日期组: days.map((_, 天) => 业务日期偏移(startDate, 天)),
    标签组: 各天.map(({ 早, 晚 }) => 当天标签([...早, ...晚])),
  };
}

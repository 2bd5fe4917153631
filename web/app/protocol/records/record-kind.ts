/*
 * Decides which kind of written record a task needs, if any, from its category first and its
 * wording second.
 */
import { 任务分组, type 协议任务项, type 记录类型, 记录认法 } from '../../../toolkit/contracts/plan-document';
import type { 任务说明表 } from '../day/groups';

const 类型们 = Object.keys(记录认法) as 记录类型[];

/** 不用记录的任务答 null。 */
export function 判断记录类型({ category, content }: Pick<协议任务项, 'category' | 'content'>): 记录类型 | null {
  const [类别, 内容] = [category.trim().toLowerCase(), content.toLowerCase()];
  // An exact category match on any type beats a word match, so wording cannot override a known
  // category.
  return (
    类型们.find((类型) => 类别 === 类型 || 类别 === 记录认法[类型].类别) ??
    类型们.find((类型) => 记录认法[类型].字眼.test(内容)) ??
    null
  );
}

/**
 * 这一项是不是要写下内容的记录。没有说明书时只认类别，不从文字里猜。
 * 饮食要说明书明说是记录，才跟着三餐走；不然它也许是“少喝奶茶”，由人自己打勾。
 */
export function 取记录类型(任务: 协议任务项, 元数据: 任务说明表 | null | undefined): 记录类型 | null {
  const 说明 = 元数据?.[任务.id];
  if (任务分组(说明) !== '记录') return null;
  // Empty content leaves the word patterns no task text to match.
  const 类型 = 判断记录类型(元数据 ? 任务 : { category: 任务.category, content: '' });
  return 类型 === 'diet' && !说明 ? null : 类型;
}

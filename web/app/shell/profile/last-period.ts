/*
 * Works out what entering a last period date would change, and asks for confirmation when the date
 * looks mistaken. The caller gets the change to write, null when nothing changed, or an AbortError
 * when the user wants to look again. Nothing is written here.
 */
import { 计算日期字符串差 } from '../../../toolkit/contracts/business-date';
import { 双语, 格式化日期 } from '../../../toolkit/texts/pair';
import { type 上次生理期, type 生理期记录, 算上次生理期 } from '../data/periods';
import { 显示应用确认框 } from '../kit/sheets/confirm-dialog';

/**
 * Built and formatted in UTC, otherwise zones behind UTC would show the day before.
 */
export const 写日期 = (日期: string): string =>
  格式化日期(new Date(`${日期}T00:00:00Z`), { year: 'numeric', month: 'short', day: 'numeric', timeZone: 'UTC' });

/** 一次记错，不会差这么多天。 */
const 最多记错几天 = 45;

function 说会怎样(日期: string, 原来: string, 再上一次: string | undefined, 那天记过: boolean): string {
  const [新的, 旧的] = [日期, 原来].map(写日期);
  if (那天记过)
    return 双语(
      `${新的}已经记过一次。改成这天，${旧的}的这一次就会删掉。`,
      `You already have a period on ${新的}. This change deletes the one on ${旧的}.`,
    );
  if (!再上一次 || 日期 > 再上一次)
    return 双语(`${旧的}的这一次会改成 ${新的}。`, `This changes your ${旧的} period to ${新的}.`);
  return 双语(
    `${旧的}的这一次会改成 ${新的}，最近的一次就成了 ${写日期(再上一次)}。`,
    `This changes your ${旧的} period to ${新的}, and your latest becomes ${写日期(再上一次)}.`,
  );
}

/**
 * 填“上次生理期第一天”的表单都从这里过：不比再上一次晚，或者早了太多，多半是年份或月份填错了，先问一句。
 * 没动过答 null；人要再看看，就抛出中止。
 */
export async function 问清上次生理期(
  根: HTMLElement | ShadowRoot,
  日期: string,
  看着的: readonly 生理期记录[],
): Promise<上次生理期 | null> {
  const 改动 = 算上次生理期(日期, 看着的);
  const 原来 = 改动?.原来;
  // No change and a new record both have no earlier date to replace, so neither needs a question.
  if (!原来) return 改动;
  // `find` gives the nearest earlier period only if the list runs from newest to oldest.
  const 再上一次 = 看着的.find(({ startDate }) => startDate < 原来)?.startDate;
  // ISO dates compare correctly as text. A later date gives a negative difference and passes; with
  // no earlier period, '' lets the first test pass for any date.
  if (日期 > (再上一次 ?? '') && 计算日期字符串差(日期, 原来) <= 最多记错几天) return 改动;
  const 那天记过 = 看着的.some(({ startDate }) => startDate === 日期);
  const 就是这天 = await 显示应用确认框(
    根,
    双语('日子填对了吗？', 'Is this date right?'),
    说会怎样(日期, 原来, 再上一次, 那天记过),
    双语('就是这天', 'It’s right'),
    双语('再看看', 'Let me check'),
  );
  if (!就是这天) throw new DOMException('再看看', 'AbortError');
  return 改动;
}

/*
 * Turns guide data into the wording a reader sees, in Chinese or English according to the current
 * language. Fixed values such as verdicts and product types go through lookup tables and 双语, while
 * free text is reshaped: dates inside sentences are rewritten, and a cause is split into a short
 * title and the rest. The functions keep no state of their own and return new values, so a guide
 * passed in is not changed. Unknown words, impossible dates and text without a usable title fall
 * back to the original text.
 */
import { 是记录 } from '../../../toolkit/contracts/envelope';
import type { 判决, 护肤品类别, 说明书 } from '../../../toolkit/contracts/guide-document';
import { 双语, 是英文, 格式化日期 } from '../../../toolkit/texts/pair';

/**
 * One character in this range is enough, so an English sentence that quotes a single Chinese word
 * counts as Chinese too.
 */
const 有汉字 = (文字: string) => /[\u4e00-\u9fff]/.test(文字);

/**
 * The first entry is the short label; the second is a whole sentence that stands in for a reason
 * that can't be shown in English.
 */
const 判决英文: Record<判决, [名称: string, 兜底: string]> = {
  主力: ['Main', 'Use this one as planned.'],
  备用: ['Backup', 'Keep this one as a backup.'],
  减频: ['Less often', 'Use this one less often.'],
  暂停: ['Pause', 'This one is paused for now.'],
  不建议用: ['Avoid', 'This one is not a good fit for your routine right now.'],
};
const 类别英文: Record<护肤品类别, string> = {
  洁面: 'Cleanser',
  卸妆: 'Makeup remover',
  面膜: 'Mask',
  其他: 'Other',
  水: 'Toner',
  精华: 'Serum',
  乳霜: 'Moisturizer',
  防晒: 'Sunscreen',
  功效: 'Treatment',
  封闭: 'Occlusive',
  未分类: 'Unsorted',
};
const 常用词英文 = new Map(
  Object.entries({
    ...{ 饮食: 'Diet', 运动: 'Exercise', 睡眠: 'Sleep' },
    ...{ 早: 'morning', 晚: 'evening', 睡前: 'at bedtime', 随餐: 'with a meal' },
    ...{ 周一: 'Mon', 周二: 'Tue', 周三: 'Wed', 周四: 'Thu', 周五: 'Fri', 周六: 'Sat', 周日: 'Sun' },
  }),
);

export const 判决文案 = (判决: 判决): string => 双语(判决, 判决英文[判决][0]);
export const 护肤品类别文案 = (类别: 护肤品类别): string => 双语(类别, 类别英文[类别]);
/** 生活类别、补剂的时间和星期；不认得的照原样。 */
export const 常用词文案 = (词: string): string => 双语(词, 常用词英文.get(词) ?? 词);
export const 并列 = (名字们: readonly string[]): string => 名字们.join(双语('、', ', '));

export const 判决原因英文兜底 = (原因: string, 判决: 判决 = '主力'): string =>
  是英文() && 有汉字(原因) ? 判决英文[判决][1] : 原因;

export function 说明书主线文案({ mainline, mode, routine }: 说明书): string {
  if (mainline) return mainline;
  // In basic mode a 功效 step doesn't count, so the wording stays on basics even if the routine
  // still lists one.
  const 有功效 = mode !== 'basic' && [...routine.morning, ...routine.evening].some(({ role }) => role === '功效');
  return 有功效 ? 双语('先稳住屏障', 'protect the barrier first') : 双语('先把基础做稳', 'basics first');
}

/** 句子里的 2026-01-05 换成人说的样子；整个就是一个日期的字段是数据，不动。 */
export function 改写日期(文字: string, 今年: number): string {
  // The lookarounds keep the pattern from cutting ten characters out of a longer run of digits, so
  // 12026-01-05 stays whole.
  return 文字.replace(/(?<!\d)\d{4}-\d{2}-\d{2}(?!\d)/g, (原文) => {
    const 日期 = new Date(`${原文}T00:00:00Z`);
    // An impossible day such as 2026-02-30 either has no JSON form or rolls over to another date.
    // In both cases the prefix no longer matches and the original text stays.
    if (原文 === 文字 || !日期.toJSON()?.startsWith(原文)) return 原文;
    const 别的年 = 日期.getUTCFullYear() !== 今年;
    // The date was read as UTC midnight, so it must be formatted in UTC as well; a zone west of it
    // would show the day before.
    const 星期 = { weekday: 'short', timeZone: 'UTC' } as const;
    if (是英文())
      return 格式化日期(日期, { ...星期, month: 'short', day: 'numeric', year: 别的年 ? 'numeric' : undefined });
    // The year appears when it differs from 今年: 2026-01-05 gives 1月5日 in 2026 but 2026年1月5日 when
    // 今年 is 2025, with the weekday in brackets after it.
    const 年 = 别的年 ? `${日期.getUTCFullYear()}年` : '';
    return `${年}${日期.getUTCMonth() + 1}月${日期.getUTCDate()}日（${格式化日期(日期, 星期)}）`;
  });
}

/**
 * Walks the guide recursively and rebuilds arrays and records on the way, leaving the input
 * untouched. The year to compare with is the first four characters of 今天, so that must begin with
 * a four-digit year.
 */
export function 本地化说明书日期(说明书: 说明书, 今天: string): 说明书 {
  const 换 = (值: unknown, 键 = ''): unknown => {
    // 编号和图片地址里也会有像日期的一段。
    if (/(^id|Ids?|Url)$/.test(键)) return 值;
    if (typeof 值 === 'string') return 改写日期(值, Number(今天.slice(0, 4)));
    // Items get no key of their own. A list under a key ending in Ids was already returned whole
    // by the key check above, so its strings are not rewritten.
    if (Array.isArray(值)) return 值.map((项) => 换(项));
    return 是记录(值) ? Object.fromEntries(Object.entries(值).map(([名, 项]) => [名, 换(项, 名)])) : 值;
  };
  return 换(说明书) as 说明书;
}

/** “标题：说明”；没有这样的冒号，标题就是空的。 */
export function 拆分标题说明(文字: string): { 标题: string; 说明: string } {
  // A title has 2 to 24 characters with no comma, colon or Chinese full stop before the split. An
  // ASCII colon needs white space after it, so a time like 8:30 is not cut in two, while 屏障：先修复
  // gives 屏障 and 先修复.
  const [, 标题, 说明] = /^([^：:。，,]{2,24})(?:：|:\s)\s*(.+)$/s.exec(文字.trim()) ?? [];
  return 标题 && 说明 ? { 标题: 标题.trim(), 说明 } : { 标题: '', 说明: 文字.trim() };
}

/** 没有标题的原因，从第一句里取开头的几个分句。 */
export function 原因标题说明({ title, text }: 说明书['causes'][number]): { 标题: string; 说明: string } {
  const 全文 = text.trim();
  if (title?.trim()) return { 标题: title.trim(), 说明: 全文 };
  const 拆好的 = 拆分标题说明(全文);
  if (拆好的.标题) return 拆好的;
  // A full stop followed by a digit doesn't end the sentence, which keeps numbers such as 5.5
  // together.
  const [首句 = ''] = 全文.split(/[。；;！？!?]|\.(?!\d)/);
  const 中文 = 有汉字(首句);
  let 标题 = '';
  for (const 分句 of 首句.split(/[，,：:]\s*/).filter(Boolean)) {
    // The length is tested before a clause is added, so whole clauses are kept and the title may
    // run past the limit. In 皮肤偏干，最近换季，容易紧绷。 the first clause has 4 characters, under 6, so the
    // second joins it; at 9 the loop stops and 容易紧绷。 is left as the explanation.
    if (标题.length >= (中文 ? 6 : 14)) break;
    标题 += (标题 && (中文 ? '，' : ', ')) + 分句;
  }
  标题 ||= 首句;
  // Clauses were joined again with a fixed comma, so a title may differ from the source, for
  // instance where a colon stood between them. Then nothing is cut off and the full text is the
  // explanation.
  const 其余 = 全文.startsWith(标题) ? 全文.slice(标题.length).replace(/^[，,：:。；;.\s]+/, '') : 全文;
  // When the title has used up the whole text, the explanation repeats it rather than being empty.
  if (!其余) return { 标题, 说明: 全文 };
  return { 标题, 说明: 中文 ? 其余 : 其余.charAt(0).toUpperCase() + 其余.slice(1) };
}

export const 说的是复盘 = (预期: string): boolean => /第 ?[78] ?天|\bday [78]\b|复盘|review on day/i.test(预期);

/** 排表里这一天用的是哪一类。 */
export function 排表日类别(
  { routine, assetVerdicts }: 说明书,
  { slot, assetId }: 说明书['weekSchedule'][number],
): 护肤品类别 {
  const 步骤们 = [...routine.morning, ...routine.evening];
  // Requires a non-empty id, otherwise two entries that both lack one would count as the same
  // product.
  const 同一件 = (项: { assetId?: string | undefined }) => Boolean(assetId) && 项.assetId === assetId;
  const 像 = (名?: string) => Boolean(名 && (slot.includes(名) || 名.includes(slot)));
  // The order is a ranking: an exact id among the routine steps, then a similar name there, and
  // last the verdict list. The id pass runs over all steps first, so a loose name match can't win
  // over an exact id in a later step.
  const 找到的 =
    步骤们.find(同一件) ??
    步骤们.find(({ assetName }) => 像(assetName)) ??
    assetVerdicts.find((项) => 同一件(项) || 像(项.name));
  return !找到的 || 找到的.role === '未分类' ? '其他' : 找到的.role;
}

/*
 * Decides what the diary says about a day and writes the sentences. 看护肤 and 看来过 reduce plans and
 * marks to yes, no or unknown, and 写日记 uses those answers to choose sentence groups. Unknown is
 * kept apart from no throughout, because a no may produce a sentence of regret while an unknown
 * must produce none. No randomness is involved, so a redraw gives the same text.
 */
import { 计算日期字符串差 } from '../../../toolkit/contracts/business-date';
import { type 协议文档, 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { 填入文案 } from '../../../toolkit/texts/pair';
import type { 如实标记集 } from '../../shell/data/honest-marks';
import { 打过卡 } from '../pet/rules';
import { 日记句库 } from './lines';

type 句组 = keyof typeof 日记句库;
type 语言键 = '中' | '英';

/** 同一天总是同一句。 */
export function 挑日记句(句子们: Record<语言键, readonly string[]>, 语言: 语言键, 种子: string, 偏移: number): string {
  const 和 = [...种子].reduce((和, 字) => 和 + 字.charCodeAt(0), 偏移);
  return 句子们[语言][和 % 句子们[语言].length] ?? '';
}

export type 一天的事 = {
  日期: string;
  是今天: boolean;
  /** 还没过完的一天，只说做到了的。 */
  过完了: boolean;
  status: string;
  来过?: ReturnType<typeof 看来过>;
  护肤?: 护肤情况;
  /** 没读到、只拍了照的，就不写吃饭的事，而不是说没吃。 */
  菜们: readonly string[] | undefined;
  /** 只有今天的水是知道的。 */
  水?: { 毫升: number; 目标: number };
};

type 护肤情况 = '做了' | '没做' | undefined;

function 那天的任务(计划: 协议文档, 日期: string) {
  const 周 = 计划.weeklyProtocol;
  // Without a week the index is -1, which, like a date outside the week, finds no day and yields
  // an empty list.
  const 日序号 = 周 ? 计算日期字符串差(周.startDate, 日期) : -1;
  return (周?.days[日序号] ?? []).map((任务) => ({ ...任务, completed: 读取任务完成(计划, 日序号, 任务.id) }));
}

/** 早晚的护肤全勾了才是做了，一步也没勾才是没做；做了一些的、没有计划的，就不说。 */
export function 看护肤(计划们: readonly 协议文档[], 日期: string): 护肤情况 {
  const 步骤们 = 计划们
    .map((计划) =>
      那天的任务(计划, 日期).filter(({ category, slot }) => category === '护肤' && (slot === '早' || slot === '晚')),
    )
    .find(({ length }) => length > 0);
  if (步骤们?.every(({ completed }) => completed)) return '做了';
  // Comparing with false matters: with no skincare steps at all the result of some is undefined,
  // and that must not become 没做.
  return 步骤们?.some(({ completed }) => completed) === false ? '没做' : undefined;
}

/** 那天勾过、说过哪一样没做，或者做了计划的，都来过；没读到那天的计划，就不知道。 */
export function 看来过(
  计划们: readonly 协议文档[],
  标记: 如实标记集 | null,
  日期: string,
  算日期: (时刻: number) => string,
): boolean | undefined {
  const 任务们 = 计划们.flatMap((计划) => 那天的任务(计划, 日期));
  if (任务们.length === 0) return undefined;
  if (任务们.some(({ completed }) => completed)) return true;
  if (计划们.some(({ generatedAt }) => 算日期(generatedAt) === 日期)) return true;
  return 标记 ? [...标记].some((键) => 键.split('|')[1] === 日期) : undefined;
}

const 一杯毫升 = 250;

/** 菜名存着的时候多半以大写开头，放到句子中间就不该大写了。 */
function 填英文(句: string, 值们: { name: string; food: string; cups: number }): string {
  const food = 值们.food.replace(/^[A-Z](?=[a-z])/, (字) => 字.toLowerCase());
  // The space before cups keeps the {cups} placeholder itself from being matched, so "{cups} cups"
  // becomes "1 cup".
  const 填好的 = 填入文案(值们.cups === 1 ? 句.replace(' cups', ' cup') : 句, { ...值们, food });
  return 填好的.charAt(0).toUpperCase() + 填好的.slice(1);
}

/** 什么也没发生、或者不知道来没来过的日子是空的。 */
export function 写日记(事: 一天的事, name: string, 语言: 语言键): string[] {
  const { 日期, 是今天, 过完了, status, 来过, 护肤, 菜们, 水 } = 事;
  const 没来 = !(是今天 || 打过卡(status) || 来过 || 菜们?.length);
  // An absent day is written about only if it had a plan, absence is certain and the meal records
  // were read.
  if (没来 && (status === '没计划' || 来过 === undefined || !菜们)) return [];
  const 句组们: (句组 | false | undefined)[] = 没来
    ? ['没打卡', '没拍饭']
    : [
        '开头',
        菜们 && (菜们.length > 0 ? '拍了饭' : 过完了 && '没拍饭'),
        水 && (水.毫升 >= 水.目标 ? '水够' : 过完了 && '水少'),
        // 如实说了没做的、晚上才排计划的一天，不再说它。
        护肤 === '做了' ? '护肤了' : 过完了 && 护肤 === '没做' && status === '未完成' && '没护肤',
      ];
  const 值们 = { name, food: 菜们?.[0] ?? '', cups: Math.round((水?.毫升 ?? 0) / 一杯毫升) };
  const 填 = 语言 === '英' ? 填英文 : 填入文案;
  // The index counts skipped groups too, so a group's sentence for a date does not change when an
  // earlier group drops out.
  return 句组们.flatMap((组, 序) => (组 ? 填(挑日记句(日记句库[组], 语言, 日期, 序), 值们) : []));
}

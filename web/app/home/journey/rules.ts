/*
 * Works out which check-in is due from the record list, and splits titles, lists and long text for
 * display. These are pure functions; the caller supplies the clock through serverTime and the text
 * measure through 量.
 */
import type { 旅程内容, 旅程列表, 旅程节点, 旅程记录 } from '../../../toolkit/contracts/api/journey';
import { 计算业务日期差 } from '../../../toolkit/contracts/business-date';

export const 默认旅程内容 = (): 旅程内容 => ({
  words: '',
  energy: 3,
  title: '',
  direction: 'skin',
  less: [],
  more: [],
  template: 'story',
  showWords: true,
  showEnergy: true,
  showDay: true,
});

export const 取记录 = ({ entries }: 旅程列表, 节点: 旅程节点): 旅程记录 | undefined =>
  entries.find(({ milestone }) => milestone === 节点);

/** 按账号时区的业务日数；没有起点是 0。 */
export function 起点以来天数(列表: 旅程列表): number {
  const 起点 = 取记录(列表, 0);
  return 起点 ? 计算业务日期差(起点.createdAt, 列表.serverTime, 列表.timeZone) : 0;
}

/** 只看已经走到的最远那一站。 */
export function 计算到期旅程节点(列表: 旅程列表): 旅程节点 | null {
  // Tried from the largest down: on day 15 this finds 14, and if 14 is recorded the answer is null
  // even when 7 was missed.
  const 节点 = ([21, 14, 7] as const).find((天) => 起点以来天数(列表) >= 天);
  return 节点 && !取记录(列表, 节点) ? 节点 : null;
}

/** 一段或两段：在换行处分，没有换行就在第一句英文之后。 */
export function 拆标题(标题: string): string[] {
  const [首行 = '', ...其余] = 拆清单(标题);
  if (其余.length > 0) return [首行, 其余.join(' ')];
  return /^(.+?[.!?])\s+(.+)$/.exec(首行)?.slice(1) ?? [首行];
}

export const 拆清单 = (文字: string): string[] =>
  文字
    .split('\n')
    .map((行) => 行.trim())
    .filter(Boolean);

/** 英文不拆词，标点不落到行首；一个词比整行还宽才硬拆。 */
export function 折行(文字: string, 宽: number, 量: (文字: string) => number): string[] {
  const 词们 = 文字.match(/[“‘（]*(?:[\p{Script=Latin}\d'’-]+|\S)[\p{Po}\p{Pf}\p{Pe}]*\s*/gu) ?? [];
  const 行们 = [''];
  for (const 词 of 词们.flatMap((词) => (量(词.trimEnd()) > 宽 ? [...词] : [词]))) {
    const 这一行 = 行们.pop() ?? '';
    // An empty line takes any piece, so an overwide one cannot loop or leave a blank line.
    行们.push(...(这一行 && 量((这一行 + 词).trimEnd()) > 宽 ? [这一行, 词] : [这一行 + 词]));
  }
  return 行们.map((行) => 行.trim());
}

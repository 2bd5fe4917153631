/*
 * Translates standard mask declarations into their -webkit- counterparts, returned as property and
 * value pairs. Longhands go through a table that renames the property and, where needed, single
 * keywords. The mask shorthand is split into layers so that compositing keywords can move out into
 * a declaration of their own.
 */
import { 顶层拆分 } from './split';

const 改名 = (前缀名: string, 词表: Record<string, string> = {}) => ({ 前缀名, 词表 });
const 合成词: Record<string, string> = {
  add: 'source-over',
  subtract: 'source-out',
  intersect: 'source-in',
  exclude: 'xor',
};

/** 简写 mask 以外的八个属性各对一个带前缀的属性，有的连值的叫法也不同。 */
const 前缀表: Record<string, ReturnType<typeof 改名>> = {
  'mask-image': 改名('-webkit-mask-image'),
  'mask-size': 改名('-webkit-mask-size'),
  'mask-position': 改名('-webkit-mask-position'),
  'mask-repeat': 改名('-webkit-mask-repeat'),
  'mask-origin': 改名('-webkit-mask-origin'),
  'mask-clip': 改名('-webkit-mask-clip'),
  'mask-composite': 改名('-webkit-mask-composite', 合成词),
  'mask-mode': 改名('-webkit-mask-source-type', { 'match-source': 'auto' }),
};

export const 蒙版属性们: ReadonlySet<string> = new Set(['mask', ...Object.keys(前缀表)]);

/** 要一起清掉的带前缀属性：旧的简写不带合成方式。 */
export function 蒙版前缀名们(属性: string): string[] {
  if (属性 === 'mask') return ['-webkit-mask', '-webkit-mask-composite'];
  return 前缀表[属性] ? [前缀表[属性].前缀名] : [];
}

export function 蒙版声明转前缀(属性: string, 值: string): [属性: string, 值: string][] {
  if (属性 === 'mask') return 转换简写(值);
  const 规则 = 前缀表[属性];
  if (!规则) return [];
  // Swaps whole runs of lowercase letters and hyphens, so "add, exclude" becomes "source-over,
  // xor"; words missing from the table stay as they are.
  return [[规则.前缀名, 值.replace(/[a-z-]+/g, (词) => 规则.词表[词] ?? 词)]];
}

function 转换简写(值: string): [string, string][] {
  const 合成们: string[] = [];
  const 各层 = 顶层拆分(值, ',').map((层) => {
    const 词们 = 顶层拆分(层, '空白');
    合成们.push(合成词[词们.filter((词) => 合成词[词]).at(-1) ?? 'add'] ?? '');
    return 词们.filter((词) => !合成词[词]).join(' ');
  });
  const 主体: [string, string] = ['-webkit-mask', 各层.join(', ')];
  // "url(a) subtract, url(b)" gives "url(a), url(b)" plus the composite list "source-out,
  // source-over", one entry per layer in the same order.
  return 合成们.every((词) => 词 === 'source-over') ? [主体] : [主体, ['-webkit-mask-composite', 合成们.join(', ')]];
}

/*
 * Draws the memories as clusters, one per category, below a centre avatar. Categories are gathered
 * first, each one then filters the list for its own memories, and those without a match drop out.
 * The view changes no memory: a tap passes the record to the caller's callback. With no clusters
 * at all, a quiet line of text takes their place.
 */
import { 思绪星球表 } from '../../../toolkit/assets/thought-planets';
import { 创建元素 } from '../../../toolkit/base';
import { 双语, 英文单复数 } from '../../../toolkit/texts/pair';
import type { 长期记忆 } from '../../shell/data/memories';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 轻触再 } from '../../shell/native/haptics';
import { 分类的星球, 创建中心头像, 设置思绪星球贴图 } from './pictures';
import { 取分类, 是重点, 记忆分类文案, 记忆分类组, 记忆展示文本 } from './texts';

/** 记得越多，星球越大。 */
function 创建星团标题(分类: string, 条数: number): HTMLElement {
  const 键 = 分类的星球(分类);
  const { w, h } = 思绪星球表[键];
  const 星球 = 创建元素('span');
  // The base size grows by 2 per memory and stops at 12: 3 memories give 62, while 12 or 500 give
  // 80. Multiplying by w / h turns that height into the width for this picture's shape.
  设置思绪星球贴图(星球, 键, ((56 + Math.min(条数, 12) * 2) * w) / h);
  const 数目 = 创建元素('small', { children: 双语(`${条数} 条`, `${条数} ${英文单复数(条数, 'memory', 'memories')}`) });
  return 创建元素('h2', { children: [星球, 创建元素('span', { children: [记忆分类文案(分类), 数目] })] });
}

export function 创建思绪视图(
  记忆组: readonly 长期记忆[],
  头像地址: string | null | undefined,
  打开详情: (记忆: 长期记忆) => void,
): HTMLElement {
  const 创建念头 = (记忆: 长期记忆) =>
    创建元素('button', {
      ...{ type: 'button', className: 'memory-thought', 'data-focus': 记忆._id },
      onclick: 轻触再(() => 打开详情(记忆)),
      children: [是重点(记忆) && 创建线条图标('sparkle', 14), 创建元素('span', { children: 记忆展示文本(记忆) })],
    });
  // A Set keeps first-insertion order, so the fixed categories lead and the others follow in the
  // order the memories mention them, without duplicates.
  const 星团们 = [...new Set([...记忆分类组, ...记忆组.map(取分类)])].flatMap((分类) => {
    const 这些 = 记忆组.filter((记忆) => 取分类(记忆) === 分类);
    if (这些.length === 0) return [];
    return 创建元素('section', {
      className: 'memory-cluster',
      children: [创建星团标题(分类, 这些.length), 创建元素('div', { children: 这些.map(创建念头) })],
    });
  });
  const 空的 = 星团们.length === 0 && 创建元素('p', { children: 双语('这里还很安静', 'It’s still quiet here') });
  return 创建元素('div', { className: 'memory-thoughts', children: [创建中心头像(头像地址), 星团们, 空的] });
}

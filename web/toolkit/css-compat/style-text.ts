/*
 * Rewrites a stylesheet or a bare declaration list. A pass over the values of the whole text comes
 * first; if mask or transform words then call for it, declaration blocks are split up and rebuilt.
 * Mask properties gain prefixed copies beside the original, while separate translate, rotate and
 * scale merge into one transform.
 */
import { 改写值, type 改写选项 } from './features';
import { 蒙版声明转前缀, 蒙版属性们 } from './mask';
import { 顶层拆分 } from './split';
import { 合成变换值 } from './transform';

type 声明 = { 名称: string; 值: string; 原文: string };

const 单独变换们 = ['translate', 'rotate', 'scale'];
const 提到变换 = /translate|scale|rotate/;
/** 这些属性的值里写着别的属性的名字。 */
const 含属性名的 = new Set(['transition', 'transition-property', 'will-change']);

export function 改写样式文本(文本: string, 选项: 改写选项): string {
  const 结果 = 改写值(文本, 选项);
  if (!((选项.蒙版 && 结果.includes('mask')) || (选项.变换 && 提到变换.test(结果)))) return 结果;
  if (选项.是声明体) return 改写声明块(结果, 选项);
  return 结果.replace(/\{([^{}]*)\}/g, (_, 块: string) => `{${改写声明块(块, 选项)}}`);
}

function 改写声明块(块: string, 选项: 改写选项): string {
  const 改蒙版 = 选项.蒙版 && 块.includes('mask');
  const 改变换 = 选项.变换 && 提到变换.test(块);
  if (!改蒙版 && !改变换) return 块;

  // CSS comments go first, since a semicolon or colon inside one would cut a declaration in the
  // wrong place.
  const 声明们 = 顶层拆分(块.replace(/\/\*[\s\S]*?\*\//g, ''), ';').map(解析声明);
  const 已有 = new Set(声明们.map(({ 名称 }) => 名称));
  const 要合成 = 改变换 && !已有.has('transform') && 单独变换们.some((名称) => 已有.has(名称));
  let 合成结果 = 要合成 ? 合成变换声明(声明们) : '';

  return 声明们
    .flatMap(({ 名称, 值, 原文 }) => {
      if (要合成 && 单独变换们.includes(名称)) {
        // The merged transform takes the place of the first separate property; emptying the
        // variable makes the later ones vanish.
        const 变换 = 合成结果;
        合成结果 = '';
        return 变换 || [];
      }
      if (改变换 && 含属性名的.has(名称)) {
        // "opacity 1s, translate 2s" becomes "opacity 1s, transform 2s"; the lookahead spares
        // function calls and longer names.
        return `${名称}: ${值.replace(/(^|[\s,])(?:translate|scale|rotate)(?![\w(-])/g, '$1transform')}`;
      }
      if (!改蒙版 || !蒙版属性们.has(名称) || 已有.has(`-webkit-${名称}`)) return 原文;
      const { 值: 主体, 重要 } = 拆出优先级(值);
      const 前缀们 = 蒙版声明转前缀(名称, 主体).filter(([前缀名]) => !已有.has(前缀名));
      return [原文, ...前缀们.map(([前缀名, 前缀值]) => `${前缀名}: ${前缀值}${重要}`)];
    })
    .join(';');
}

/** 没有冒号的片段留着原文。 */
function 解析声明(原文: string): 声明 {
  const 冒号 = 原文.indexOf(':');
  if (冒号 < 0) return { 名称: '', 值: '', 原文 };
  const 名称 = 原文.slice(0, 冒号).trim();
  return { 名称: 名称.startsWith('--') ? 名称 : 名称.toLowerCase(), 值: 原文.slice(冒号 + 1).trim(), 原文 };
}

function 拆出优先级(值: string): { 值: string; 重要: string } {
  const 主体 = 值.replace(/\s*!\s*important\s*$/i, '');
  return { 值: 主体, 重要: 主体 === 值 ? '' : ' !important' };
}

function 合成变换声明(声明们: 声明[]): string {
  const 取 = (名称: string) => 拆出优先级(声明们.filter((项) => 项.名称 === 名称).at(-1)?.值 ?? '');
  const [平移, 旋转, 缩放] = [取('translate'), 取('rotate'), 取('scale')];
  // One transform can't be partly important, so a single !important among the three covers it all.
  const 重要 = 平移.重要 || 旋转.重要 || 缩放.重要;
  return `transform: ${合成变换值(平移.值, 旋转.值, 缩放.值, '') || 'none'}${重要}`;
}

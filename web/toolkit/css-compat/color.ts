/*
 * Replaces `color-mix()` in style text with computed `rgba()` values. The rewriter finds each mix,
 * handles its inside first, and asks the resolver it was given for the colour of each operand. The
 * resolver here lets the browser compute the colour on a hidden probe element and caches it, so
 * the cache must be emptied whenever theme variables change.
 */
import { 原始移除属性, 原始设置属性, 读取原始样式 } from './originals';
import { 找右括号, 顶层拆分 } from './split';

export type 颜色 = { 红: number; 绿: number; 蓝: number; 透明度: number };
export type 颜色解析器 = (表达式: string) => 颜色 | undefined;

/** 网页视图不认识的表达式让子元素留着这个继承来的颜色。 */
const 不认识的颜色 = 'rgb(254, 1, 253)';
const 混合开头 = 'color-mix(';
const 颜色缓存 = new Map<string, 颜色>();
let 探针: HTMLElement | undefined;

export const 含混色 = (文本: string) => 文本.includes(混合开头);

export function 清空颜色缓存(): void {
  颜色缓存.clear();
}

/** 变量按文档根元素此刻的主题取值。 */
export function 解析颜色(表达式: string): 颜色 | undefined {
  const 键 = 表达式.trim();
  const 已有 = 颜色缓存.get(键);
  if (已有) return 已有;
  const 子元素 = 取得探针子元素();
  const 声明 = 读取原始样式(子元素);
  // The browser ignores an invalid colour, so without this removal the previous expression's
  // colour would remain and be taken for this one's.
  原始移除属性(声明, 'color');
  原始设置属性(声明, 'color', 键);
  const 算得 = getComputedStyle(子元素).color;
  const 结果 = 算得 === 不认识的颜色 ? undefined : 读出通道(算得);
  // Failures aren't cached, so they are tried again on the next call.
  if (结果) 颜色缓存.set(键, 结果);
  return 结果;
}

function 取得探针子元素(): HTMLElement {
  if (!探针?.isConnected) {
    探针 = document.createElement('div');
    探针.setAttribute('aria-hidden', 'true');
    探针.append(document.createElement('i'));
    const 声明 = 读取原始样式(探针);
    原始设置属性(声明, 'display', 'none');
    原始设置属性(声明, 'color', 不认识的颜色);
    document.documentElement.append(探针);
  }
  return 探针.firstElementChild as HTMLElement;
}

function 读出通道(算得: string): 颜色 | undefined {
  const [, 函数, 内容 = ''] = /^(rgba?|color)\((?:srgb )?([^)]*)\)$/.exec(算得) ?? [];
  const [红, 绿, 蓝, 透明度 = '1'] = 内容.split(/[\s,/]+/).filter(Boolean);
  // Channels in `color(srgb …)` run from 0 to 1, so 0.5 becomes 127.5; `rgb()` already counts to
  // 255.
  const 倍数 = 函数 === 'color' ? 255 : 1;
  const 数们 = [红, 绿, 蓝].map((通道) => Number(通道) * 倍数);
  const 透明 = Number.parseFloat(透明度) / (透明度.endsWith('%') ? 100 : 1);
  // Text the pattern didn't match leaves the channels undefined, which turn into NaN and end here.
  if (![...数们, 透明].every(Number.isFinite)) return undefined;
  return { 红: 数们[0] ?? 0, 绿: 数们[1] ?? 0, 蓝: 数们[2] ?? 0, 透明度: 透明 };
}

/** 算不出来的混合留着原样，里面算得出的仍然换掉。 */
export function 颜色混合改写(文本: string, 解析: 颜色解析器): string {
  const 起 = 文本.indexOf(混合开头);
  if (起 < 0) return 文本;
  const 内起 = 起 + 混合开头.length;
  const 止 = 找右括号(文本, 内起);
  if (止 < 0) return 文本;
  // The inside goes first because `混合` refuses text that still holds a mix.
  const 内部 = 颜色混合改写(文本.slice(内起, 止), 解析);
  const 结果 = 混合(内部, 解析) ?? `${混合开头}${内部})`;
  return 文本.slice(0, 起) + 结果 + 颜色混合改写(文本.slice(止 + 1), 解析);
}

function 混合(内部: string, 解析: 颜色解析器): string | undefined {
  const [空间 = '', ...操作数们] = 顶层拆分(内部, ',').map((片段) => 片段.trim());
  if (!/^in\s/i.test(空间) || 操作数们.length !== 2) return undefined;
  const [甲, 乙] = 操作数们.map(读出操作数);
  if (!甲 || !乙 || 含混色(内部)) return undefined;
  const [甲色, 乙色] = [解析(甲.颜色表达式), 解析(乙.颜色表达式)];
  // Without percentages each side gets 50; with one given, the other gets the rest.
  const 甲比 = 甲.百分比 ?? (乙.百分比 === undefined ? 50 : 100 - 乙.百分比);
  const 乙比 = 乙.百分比 ?? 100 - 甲比;
  const 总和 = 甲比 + 乙比;
  if (!甲色 || !乙色 || 甲比 < 0 || 乙比 < 0 || 总和 <= 0) return undefined;

  const 甲重 = (甲色.透明度 * 甲比) / 总和;
  const 乙重 = (乙色.透明度 * 乙比) / 总和;
  const 透明度 = 甲重 + 乙重;
  const 通道 = (哪个: '红' | '绿' | '蓝') => {
    const 值 = 透明度 === 0 ? 0 : (甲色[哪个] * 甲重 + 乙色[哪个] * 乙重) / 透明度;
    return Math.round(Math.min(255, Math.max(0, 值)));
  };
  // A total under 100 fades the result: `red 20%, 20% red` totals 40, so the opacity is 1 × 0.4 =
  // 0.4.
  const 最终透明度 = Math.min(1, Math.max(0, 透明度 * Math.min(1, 总和 / 100)));
  return `rgba(${通道('红')}, ${通道('绿')}, ${通道('蓝')}, ${Number(最终透明度.toFixed(4))})`;
}

/** 百分比可以写在颜色后面或前面，也可以不写。 */
function 读出操作数(文本: string): { 颜色表达式: string; 百分比: number | undefined } {
  // The space or bracket before the number is required; otherwise the greedy first group would
  // swallow the 2 of `red 20%` and leave 0%.
  const 后 = /^([\s\S]*(?:\)|\s))\s*([+-]?[\d.]+)%$/.exec(文本);
  const 前 = /^([+-]?[\d.]+)%\s+([\s\S]+)$/.exec(文本);
  const [颜色表达式 = 文本, 百分比] = 后 ? [后[1], 后[2]] : 前 ? [前[2], 前[1]] : [];
  return { 颜色表达式: 颜色表达式.trim(), 百分比: 百分比 === undefined ? undefined : Number(百分比) };
}

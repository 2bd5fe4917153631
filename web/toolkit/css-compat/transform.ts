/*
 * Turns separate translate, rotate and scale values into one list of transform functions. Each
 * value is split at its outer spaces and mapped by the number of parts; keywords such as none, and
 * counts that fit no form, yield nothing and drop out of the list.
 */
import { 顶层拆分 } from './split';

const 全局关键字 = /^(?:none|inherit|initial|unset|revert|revert-layer)$/i;

function 拆值(值: string): string[] {
  return 全局关键字.test(值.trim()) ? [] : 顶层拆分(值, '空白');
}

function 平移函数(值: string): string {
  const 各值 = 拆值(值);
  if (各值.length === 0 || 各值.length > 3) return '';
  return `${各值.length === 3 ? 'translate3d' : 'translate'}(${各值.join(', ')})`;
}

function 旋转函数(值: string): string {
  const 各值 = 拆值(值);
  const [轴 = '', 角度] = 各值;
  if (各值.length === 1) return `rotate(${轴})`;
  // "z 45deg" becomes "rotateZ(45deg)", while four parts such as "0 1 0 45deg" go to rotate3d.
  if (各值.length === 2 && /^[xyz]$/i.test(轴)) return `rotate${轴.toUpperCase()}(${角度})`;
  return 各值.length === 4 ? `rotate3d(${各值.join(', ')})` : '';
}

function 缩放函数(值: string): string {
  const 各值 = 拆值(值).map((项) => (/^[+-]?[\d.]+%$/.test(项) ? String(Number.parseFloat(项) / 100) : 项));
  if (各值.length === 0 || 各值.length > 3) return '';
  return `${各值.length === 3 ? 'scale3d' : 'scale'}(${各值.join(', ')})`;
}

/** 顺序与浏览器对这四个属性的合成顺序相同。 */
export function 合成变换值(平移: string, 旋转: string, 缩放: string, 变换: string): string {
  const 原变换 = 变换.trim();
  return [平移函数(平移), 旋转函数(旋转), 缩放函数(缩放), 原变换 === 'none' ? '' : 原变换].filter(Boolean).join(' ');
}

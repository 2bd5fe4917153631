/*
 * Chooses a planet colour for a category, cuts that planet out of a shared picture as a
 * background, and creates the centre avatar. Categories without a fixed colour get one of two by
 * hash, so a name keeps its colour.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 思绪图, 思绪星球表, type 思绪星球键 } from '../../../toolkit/assets/thought-planets';
import { 创建元素, 应用样式 } from '../../../toolkit/base';
import { 设置API图片地址 } from '../../../toolkit/request/api-manager';
import { 散列 } from './orbits';

const 固定的颜色 = new Map<string, 思绪星球键>([
  ['最近', '杏子'],
  ['习惯', '薄荷'],
  ['偏好', '玫瑰'],
  ['困扰', '丁香'],
]);

/** 一类一个颜色，两种看法里都一样。 */
export const 分类的星球 = (分类: string): 思绪星球键 => 固定的颜色.get(分类) ?? (散列(分类) % 2 ? '天蓝' : '奶油');

export function 设置思绪星球贴图(元素: HTMLElement, 键: string, 宽: number): void {
  if (!Object.keys(思绪星球表).includes(键)) throw new Error('缺少思绪星球素材');
  const { x, y, w, h } = 思绪星球表[键 as 思绪星球键];
  // x and y are the centre of the piece, hence the half sizes. Percentage positions refer to the
  // space left over, so they divide by picture minus piece; a piece 100 wide in a picture 500 wide
  // is sized at 500%.
  应用样式(元素, {
    width: `${宽}px`,
    height: `${(宽 * h) / w}px`,
    backgroundImage: `url(${素材地址('记忆宇宙', '思绪')})`,
    backgroundSize: `${(思绪图.宽 / w) * 100}% ${(思绪图.高 / h) * 100}%`,
    backgroundPosition: `${((x - w / 2) / (思绪图.宽 - w)) * 100}% ${((y - h / 2 - 思绪图.上沿) / (思绪图.高 - h)) * 100}%`,
  });
}

/** 没有头像，就是绒豆。 */
export function 创建中心头像(头像地址: string | null | undefined): HTMLImageElement {
  const 绒豆 = 素材地址('绒豆', '头像');
  const 图 = 创建元素('img', { className: 'memory-avatar', src: 绒豆, alt: '', draggable: false });
  if (头像地址) 设置API图片地址(图, 头像地址, 绒豆);
  return 图;
}

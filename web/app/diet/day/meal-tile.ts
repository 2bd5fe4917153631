/*
 * Builds one meal tile: a large button that opens the meal, with a separate camera button over its
 * corner. The state passed in decides title, food list, photo cover and status text, and the three
 * actions are handed straight to click and long-press handlers. Nothing is updated in place; the
 * page builds new tiles on each redraw and uses the returned buttons for teaching.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import { 设置API图片地址 } from '../../../toolkit/request/api-manager';
import { 双语, 格式化数字 } from '../../../toolkit/texts';
import type { 餐次, 饮食记录 } from '../../shell/data/diet-shape';
import { 创建图标按钮 } from '../../shell/kit/controls';
import { 创建设计图标 } from '../../shell/kit/design-icons';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 安装长按手势 } from '../../shell/kit/long-press/gesture';
import { 是历史餐照 } from '../meal-data';
import { 餐次名称 } from '../meals';
import { 翻译固定文案 } from '../texts';
import { 合计 } from '../totals';

const 图标 = { breakfast: 'sunrise', lunch: 'sun', dinner: 'moon', snack: 'apple' } as const;

type 餐次格状态 = {
  餐次: 餐次;
  记录组: readonly 饮食记录[];
  照片们: readonly string[];
  没吃: boolean;
  没读到: boolean;
};
type 餐次格动作 = { 打开(): void; 拍照(): void; 长按(): void };

function 封面(地址: string): HTMLElement {
  const 图片 = 创建元素('img', { alt: '', draggable: false });
  设置API图片地址(图片, 地址);
  return 块('meal-cover', 图片);
}

/** 点一下打开这一餐，点相机直接拍，按住相机是“这顿没吃”。 */
export function 创建餐次格({ 餐次, 记录组, 照片们, 没吃, 没读到 }: 餐次格状态, { 打开, 拍照, 长按 }: 餐次格动作) {
  const 名称 = 餐次名称(餐次);
  // Takes the first photo that 是历史餐照 does not claim; if there is none, the tile has no cover.
  const 照片 = 照片们.find((地址) => !是历史餐照(地址));
  const 有食物 = 记录组.length > 0;
  // Used when there is neither food nor a skip mark. “Not loaded yet” comes first, so an unread
  // day never claims that nothing was logged.
  const 没记的话 = 没读到
    ? 双语('还没读到', 'Not loaded yet')
    : 照片
      ? 双语('还没记食物', 'No foods yet')
      : 双语('还没记', 'Not logged');
  const 按钮 = 创建元素('button', {
    className: 'meal-open',
    onclick: 打开,
    children: [
      创建元素('span', { className: 'meal-title', children: [创建线条图标(图标[餐次], 18), 名称] }),
      有食物
        ? 创建元素('span', {
            className: 'meal-foods',
            children: 记录组.map(({ foodName }) => foodName).join(双语('、', ', ')),
          })
        : !照片 && 创建设计图标(餐次, 44),
      创建元素('span', {
        className: 'meal-state',
        children: 有食物
          ? [创建元素('b', { children: 格式化数字(合计(记录组, 'calories')) }), ' kcal']
          : 没吃
            ? 翻译固定文案('这顿没吃')
            : 没记的话,
      }),
    ],
  });
  const 相机格 = 创建图标按钮(没吃 ? 'minus' : 'camera', 双语(`拍${名称}`, `Photograph ${名称}`), {
    className: 'meal-camera',
    title: 双语('长按：这顿没吃', 'Hold: skipped this meal'),
    onclick: 拍照,
  });
  // The empty string sets the attribute that the stylesheet selects on, while undefined or null
  // stands for a plain tile.
  const 根 = 创建元素('div', {
    className: 'meal-card',
    'data-focus': 餐次,
    'data-photo': 照片 && '',
    'data-skipped': 没吃 ? '' : null,
    children: [照片 && 封面(照片), 按钮, 相机格],
  });
  // Shares the button with the click handler, so holding marks the meal and a tap takes a photo.
  安装长按手势({ 元素: 相机格, 反馈元素: 相机格, 触发: 长按 });
  return { 根, 按钮, 相机格 };
}

/*
 * Turns the current pet state into card data for the feeding and shop panels, computed anew on
 * each call.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 双语 } from '../../../toolkit/texts';
import { 装饰名称 } from '../decor/names';
import { 按id取食物图标 } from '../food-icons';
import { type 今日菜项, 取宠物状态 } from '../pet/state';
import { 装饰图标, 食物图 } from '../pictures';
import { 翻译固定文案 } from '../texts';
import type { 面板项目 } from './card';

function 取角标({ 图标, 变质 }: 今日菜项): 面板项目['角标'] {
  // Spoiled dishes get no badge; a food both sweet and oily shows the sugar one.
  const 食物 = 变质 ? undefined : 按id取食物图标(图标);
  if (食物?.甜) return '糖';
  return 食物?.油辣 ? '火' : undefined;
}

export function 取喂食项目(): 面板项目[] {
  const 菜们 = 取宠物状态().今日已拍的菜.map((菜) => ({
    id: 菜.id,
    图标: 食物图(菜.图标),
    名称: 双语(菜.菜名中文, 菜.菜名英文),
    角标: 取角标(菜),
    热量: 菜.热量,
    变质: 菜.变质 === true,
  }));
  // No photo card on its own: an empty list lets the panel show its empty state.
  if (菜们.length === 0) return [];
  return [
    ...菜们,
    { id: '__拍照占位', 图标: 素材地址('小窝', '拍照占位'), 名称: 翻译固定文案('小窝拍一张喂它'), 占位: true },
  ];
}

export function 取商店项目(): (面板项目 & { 价格: number })[] {
  const { 今日商店, 已拥有装饰, 代币 } = 取宠物状态();
  return 今日商店.map(({ id, 价格 }) => {
    const 已买 = 已拥有装饰.includes(id);
    return { id, 图标: 装饰图标(id), 名称: 装饰名称(id), 价格, 已买, 不够: !已买 && 代币 < 价格 };
  });
}

export function 商店右上文案(): string {
  const 商品们 = 取商店项目();
  // every is true for an empty list, so the length check keeps an empty shop from counting as sold
  // out.
  return 翻译固定文案(商品们.length > 0 && 商品们.every(({ 已买 }) => 已买) ? '小窝商店明天上新' : '小窝商店右上');
}

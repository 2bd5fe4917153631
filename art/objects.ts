/*
 * Looks up a named clay builder in one merged table, photographs the shaped result in a portrait
 * scene and returns it encoded, or throws for an unknown or cropped object.
 */
import { 布景 } from '../web/app/nest/mascot/portrait-view';
import { 运动物件们 } from './clay/exercise-things';
import { 礼盒们 } from './clay/gift-box';
import { 说明书物件们 } from './clay/guide-things';
import { 风景们 } from './clay/landscapes';
import { 捏, type 泥块 } from './clay/model';
import { 物件们 as 其余物件们 } from './clay/things';
import { 出图, 拍照, 查出框 } from './picture';

/**
 * On a duplicate key the later spread wins.
 */
const 物件们 = { ...其余物件们, ...运动物件们, ...说明书物件们, ...风景们, ...礼盒们 };

/** 一件小东西的图：透明底，和绒豆同样的光。 */
export function 画物件(名: string, 边长: number): string {
  const 泥块们 = 物件们[名] as (() => 泥块[]) | undefined;
  if (!泥块们) throw new Error(`没有这件东西：${名}`);
  const { 场景, 相机, 放置 } = 布景({ 中x: 0, 中y: 0, 宽: 2.06, 高: 2.06 });
  放置.add(捏(泥块们()));
  return 出图(查出框(拍照(场景, 相机, 边长, 边长), 名));
}

/*
 * Describes four small scenes as plain data: two sky colours, a ground colour and a list of placed
 * pictures, all in fractions so one description fits any drawing size. The Record type makes the
 * compiler demand an entry for each 场景名.
 */
import { 素材地址 } from '../../../toolkit/assets';

/** 一样东西：图，底边中点在场景里的位置，和宽度；都是场景宽高的比例。 */
type 摆件 = readonly [地址: string, x: number, y: number, 宽: number];
/**
 * For a scene 200 wide and 100 high, an item at 0.5, 0.96, 0.42 has its bottom middle at (100, 96)
 * and is 84 wide.
 */
export type 场景 = { 天: readonly [string, string]; 地: string; 摆件们: readonly 摆件[] };
export type 场景名 = 'then' | 'now' | 'rest' | 'breakfast';

export const 场景宽高比 = 2;

/** 四个日常的小场景，用小窝里的东西摆成；每一步的页头和分享卡共用。 */
export const 场景们: Record<场景名, 场景> = {
  // biome-ignore lint/suspicious/noThenProperty: 是“当时”，不是函数，不会被当成 Promise。
  then: {
    天: ['#e6def5', '#f3e9f4'],
    地: '#d9cbe9',
    摆件们: [
      [素材地址('装饰', 'wall-clock'), 0.82, 0.42, 0.15],
      [素材地址('装饰', 'cactus'), 0.2, 0.9, 0.18],
      [素材地址('绒豆', '记笔记'), 0.5, 0.96, 0.42],
    ],
  },
  now: {
    天: ['#ffe3ec', '#fff3e6'],
    地: '#f7d3dc',
    摆件们: [
      [素材地址('装饰', 'lemon-tree'), 0.17, 0.9, 0.27],
      [素材地址('装饰', 'tulip-vase'), 0.82, 0.9, 0.2],
      [素材地址('绒豆', '捧星'), 0.5, 0.96, 0.42],
    ],
  },
  rest: {
    天: ['#cfc6ee', '#ecdff4'],
    地: '#c0b1e0',
    摆件们: [
      [素材地址('装饰', 'moon-mobile'), 0.8, 0.46, 0.22],
      [素材地址('装饰', 'mushroom-lamp'), 0.2, 0.9, 0.2],
      [素材地址('绒豆', '坐着'), 0.5, 0.96, 0.42],
    ],
  },
  breakfast: {
    天: ['#fff0d9', '#ffe9e9'],
    地: '#f5d9bf',
    摆件们: [
      [素材地址('食物', 'pancakes'), 0.2, 0.94, 0.2],
      [素材地址('食物', 'milk'), 0.8, 0.92, 0.18],
      [素材地址('绒豆', '问候'), 0.5, 0.96, 0.42],
    ],
  },
};

/** 地面从这个高度开始。 */
export const 地平线 = 0.72;

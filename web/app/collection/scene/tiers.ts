/*
 * Holds the look of each rarity tier as plain data, with no logic of its own.
 */
import type { 档位名 } from './types';

export type 档位配置 = {
  /**
   * Channels run from 0 to 1 here, unlike the packed hex numbers and the CSS string below.
   */
  光晕色: readonly [红: number, 绿: number, 蓝: number];
  虹彩: number;
  手办高: number;
  相机倍率: number;
  粒子数: number;
  火花色: string;
  光柱色: number;
  内光色: number;
  彩虹裂缝: boolean;
  裂缝色: number;
  /** 绕着卡片转的光点有几颗。 */
  轨道光点: number;
};

/**
 * Record makes the compiler demand an entry for every tier. Particle and orbiting light counts
 * rise from common to hidden.
 */
export const 档位配置表: Record<档位名, 档位配置> = {
  common: {
    光晕色: [1, 0.82, 0.55],
    虹彩: 0,
    手办高: 1.25,
    相机倍率: 1.1,
    粒子数: 26,
    火花色: '#ffe2a6',
    光柱色: 0xffdf9e,
    内光色: 0xffd98c,
    彩虹裂缝: false,
    裂缝色: 0xffe3a8,
    轨道光点: 2,
  },
  rare: {
    光晕色: [0.8, 0.55, 1],
    虹彩: 0.25,
    手办高: 1.34,
    相机倍率: 1.1,
    粒子数: 44,
    火花色: '#e3b8ff',
    光柱色: 0xcf9cff,
    内光色: 0xe2a8ff,
    彩虹裂缝: false,
    裂缝色: 0xd9a2ff,
    轨道光点: 3,
  },
  hidden: {
    光晕色: [1, 0.95, 0.85],
    虹彩: 1,
    手办高: 1.42,
    相机倍率: 1.12,
    粒子数: 70,
    火花色: '#fff1c4',
    光柱色: 0xfff0dc,
    内光色: 0xfff6e6,
    彩虹裂缝: true,
    裂缝色: 0xffffff,
    轨道光点: 5,
  },
};

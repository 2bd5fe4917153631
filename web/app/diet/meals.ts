/*
 * Maps each meal key to its Chinese entry and translates it.
 */
import type { 餐次 } from '../shell/data/diet-shape';
import { 翻译项目词条 } from './texts';

const 词条 = { breakfast: '早餐', lunch: '午餐', dinner: '晚餐', snack: '加餐' } as const;

export const 餐次名称 = (餐次: 餐次): string => 翻译项目词条(词条[餐次]);

/*
 * Answers the weather request without a weather service: the ultraviolet index is computed from
 * latitude and date alone, then mapped to a level.
 */
import { Right } from '../../../service/framework/result';
import { 造应用接口 } from '../../../service/interface-logic/project/app-interface';
import { 今日天气契约, 紫外线等级们 } from '../../../web/toolkit/contracts/api/weather';
import type { 主题 } from './subject';

const 弧度 = Math.PI / 180;
/** 每一级从指数几开始。 */
const 各级起点 = [0, 3, 6, 8, 11];

/** 晴天正午的紫外线指数：只看太阳有多高。 */
function 算紫外线(纬度: number, 时刻: number): number {
  // Day 0 of January is the last day of the previous year, so January 1 counts as day 1.
  const 第几天 = (时刻 - Date.UTC(new Date(时刻).getUTCFullYear(), 0, 0)) / 86_400_000;
  const 赤纬 = -23.44 * Math.cos((360 / 365) * (第几天 + 10) * 弧度);
  // A negative base with a fractional power would be NaN, so a sun below the horizon is clamped to
  // 0. At latitude 40 in late June the angle is about 16.6 degrees and the result 11.
  return Math.round(12 * Math.max(0, Math.cos((纬度 - 赤纬) * 弧度)) ** 2.4);
}

export const 天气: 主题 = {
  接口们: [
    造应用接口(今日天气契约, async (_用户id, { latitude, locale }) => {
      const uvIndex = 算紫外线(latitude, Date.now());
      // An index of 7 passes the starts 0, 3 and 6, so the level at position 2 is taken.
      const uvLevel = 紫外线等级们[各级起点.filter((起点) => uvIndex >= 起点).length - 1] ?? 'low';
      return new Right({ city: locale === 'zh-CN' ? '当地' : 'your area', uvIndex, uvLevel });
    }),
  ],
};

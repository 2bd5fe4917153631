/*
 * Reads one day's food records and meal photos side by side and picks a single meal out of the
 * result. Records are required, while a photo read that fails for network reasons falls back to
 * what the caller saw before; any other photo error rejects the whole read.
 */
import { 当前网络不可用 } from '../../toolkit/request/network-state';
import { 读取饮食记录 } from '../shell/data/diet-records';
import type { 饮食记录 } from '../shell/data/diet-shape';
import { 读取餐照记录, type 餐照记录 } from '../shell/data/meal-photos';
import { 判断网络错误 } from '../shell/session/service-status';
import type { 练习饮食数据 } from './practice';

export type 一天的餐 = {
  日期: string;
  记录组: 饮食记录[];
  餐照组: 餐照记录[];
  /** 这一天从没读到过：有的只是刚在这里记下的。 */
  缺记录?: true;
  /** 餐照没读到，照着的是上次看到的。 */
  缺餐照?: true;
};

/** 没网时也许看不到照片，也照样能记。 */
export async function 读取一天的餐(
  日期: string,
  练习: 练习饮食数据 | null,
  上次: 一天的餐 | null = null,
): Promise<一天的餐> {
  let 缺的: Pick<一天的餐, '缺记录'> = {};
  const [记录组, 餐照组] = await Promise.all([
    读取饮食记录(日期, 练习, () => {
      缺的 = { 缺记录: true };
    }),
    练习
      ? []
      : 读取餐照记录(日期).catch((错误: unknown) => {
          if (判断网络错误(错误, 当前网络不可用())) return null;
          throw 错误;
        }),
  ]);
  if (餐照组) return { 日期, 记录组, 餐照组, ...缺的 };
  // The earlier photos are reused only if they belong to the same date; otherwise the list is
  // empty. 缺餐照 is set in both cases.
  return { 日期, 记录组, 餐照组: 上次?.日期 === 日期 ? 上次.餐照组 : [], 缺餐照: true, ...缺的 };
}

/** 食物按记下的先后；第一张照片是封面。 */
export function 取出一餐({ 记录组, 餐照组 }: 一天的餐, 餐次: string): { 记录组: 饮食记录[]; 照片们: string[] } {
  return {
    记录组: 记录组.filter(({ meal }) => meal === 餐次).sort((甲, 乙) => (甲.createdAt ?? 0) - (乙.createdAt ?? 0)),
    照片们: 餐照组.find(({ meal }) => meal === 餐次)?.photos ?? [],
  };
}

/** 早先存在别处的照片，现在打不开了。 */
export const 是历史餐照 = (地址: string): boolean => 地址.startsWith('cloud://');

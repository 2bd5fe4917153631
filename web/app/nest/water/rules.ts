/*
 * Holds the pure calculations behind the water drawer: which minutes may be logged, how clock text
 * and minutes convert, how records sort, where a released drawer stops and how the water is drawn.
 * Times are minutes of the day from 0 to 1439, and the business day wraps past midnight, which is
 * why the time rules have two branches.
 */
import { 夹在 } from '../panels/motion';
import type { 喝水记录项 } from '../pet/types';

export const 喝水量列表: readonly number[] = [50, 100, 150, 200, 250, 300, 350, 400, 450, 500, 600, 700, 800, 1000];

/** 业务日从 03:00 开始。 */
const 日界 = 180;

/** 两个参数都是一天里的第几分钟。 */
export const 可补记时刻 = (分钟: number, 现在: number): boolean =>
  现在 >= 日界 ? 分钟 >= 日界 && 分钟 <= 现在 : 分钟 <= 现在 || 分钟 >= 日界;

/**
 * Moves a forbidden minute to the nearer edge of the allowed range. At 10:00 (600), 1000 becomes
 * 600 and 100 becomes 180. At 01:00 (60) the gap is 61 to 179: 100 is 40 from now and 80 from 180,
 * so it becomes 60; a tie also goes to now.
 */
export function 最近可补记时刻(分钟: number, 现在: number): number {
  if (可补记时刻(分钟, 现在)) return 分钟;
  if (现在 >= 日界) return 夹在(分钟, 日界, 现在);
  return 分钟 - 现在 <= 日界 - 分钟 ? 现在 : 日界;
}

export const 两位 = (数: number): string => String(数).padStart(2, '0');
export const 分钟转文字 = (分钟: number): string => `${两位(Math.floor(分钟 / 60))}:${两位(分钟 % 60)}`;
/**
 * Expects two-digit hours, as 分钟转文字 writes them: "07:05" gives 7 * 60 + 5 = 425.
 */
export const 文字转分钟 = (文字: string): number => Number(文字.slice(0, 2)) * 60 + Number(文字.slice(3));

/**
 * Sorts a copy, latest clock time first; 时刻 breaks ties within the same minute.
 */
export const 排喝水记录 = (记录们: readonly 喝水记录项[]): 喝水记录项[] =>
  [...记录们].sort((甲, 乙) => 文字转分钟(乙.时间) - 文字转分钟(甲.时间) || 乙.时刻 - 甲.时刻);

export type 档位 = '关' | '一' | '二';

/** 照松手时的速度再滑一段，离哪一档最近就停在哪一档。 */
export function 松手去哪档(档位y: Record<档位, number>, 当前y: number, 速度: number): 档位 {
  // With stops 二 = 0, 一 = 300, 关 = 700 and the drawer at 320, speed 0 stays at 一. Speed 1 projects
  // to 550, which is 150 from 关 and 250 from 一, so it closes.
  const 距离 = (档: 档位) => Math.abs(档位y[档] - (当前y + 230 * 速度));
  // The comparison is strict, so a tie keeps the earlier candidate, in the order 二, 一, 关.
  return (['一', '关'] as const).reduce<档位>((最近, 档) => (距离(档) < 距离(最近) ? 档 : 最近), '二');
}

// 果冻杯，单位是那张 640 × 560 的图。

export const 水面高度 = (比例: number): number => 462 - 370 * 夹在(比例, 0, 1);
export const 顶百分比 = (比例: number): number => (水面高度(比例) / 560) * 100;

export function 波浪路径(y: number, 幅度: number, 相位: number): string {
  // 35 points 20 apart run from x = -20 to 660, past both sides of the 640-wide picture, so the
  // ends of the wave stay out of view. One wave is 150 units long, so raising the phase by 150
  // gives the same path again.
  const 点们 = Array.from({ length: 35 }, (_, 序) => {
    const x = 序 * 20 - 20;
    return `${x} ${(y + Math.sin(((x + 相位) / 150) * 2 * Math.PI) * 幅度).toFixed(1)}`;
  });
  return `M${点们.join(' L')} L660 580 L-20 580 Z`;
}

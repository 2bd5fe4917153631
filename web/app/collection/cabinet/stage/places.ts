/*
 * Decides where a figure may stand or jump without covering the others too much. Bodies are
 * compared as rectangles on the picture, scaled by depth. A move checks first that the place is
 * free and suitable, then crowding at the landing and, between linked places, halfway through the
 * jump. Entry uses the same checks but may settle for a crowded place.
 */
import type { 展柜演员, 站位 } from './actor';
import { 焦距 } from './frame';
import type { 展柜系列布局 } from './layouts';

export type 场地 = { readonly 配置: 展柜系列布局; readonly 落脚点表: ReadonlyMap<string, 站位> };

/** 行为看得到的一切。 */
export type 行为环境 = {
  随机: () => number;
  时钟: { 间隔: number; 时间: number };
  舞台: 场地;
  允许进柜: boolean;
};

type 身形 = Pick<展柜演员, '大个子' | '放大' | '包围宽' | '包围高'>;
type 所在 = Pick<站位, 'x' | 'y' | 's' | '深度'>;
type 框 = { 左: number; 右: number; 上: number; 下: number };

const 大个子间距 = 150;
const 画面距离 = (甲: 所在, 乙: 所在) => Math.hypot(甲.x - 乙.x, 甲.y - 乙.y);

function 画面框({ 放大, 包围宽, 包围高 }: 身形, { x, y, s, 深度 }: 所在): 框 {
  // Frame units per model unit: s 0.3, depth 9 and 放大 1.15 give 3000 × 0.3 / 9 × 1.15 = 115.
  const k = ((焦距 * s) / 深度) * 放大;
  return { 左: x - (包围宽 * k) / 2, 右: x + (包围宽 * k) / 2, 上: y - 包围高 * k, 下: y };
}

/** 小的那个被盖住了几成。 */
function 重叠(甲: 框, 乙: 框): number {
  // Clamping at 0 stops two negative gaps from multiplying into a false overlap.
  const 宽 = Math.max(0, Math.min(甲.右, 乙.右) - Math.max(甲.左, 乙.左));
  const 高 = Math.max(0, Math.min(甲.下, 乙.下) - Math.max(甲.上, 乙.上));
  return (宽 * 高) / Math.min((甲.右 - 甲.左) * (甲.下 - 甲.上), (乙.右 - 乙.左) * (乙.下 - 乙.上));
}

const 容得下 = (场地: 场地, 身形: 身形, 点: 站位) =>
  点.占用.size === 0 && (!身形.大个子 || 场地.配置.大个子可去落脚点.has(点.id));

/** 站到那里不挤别人；给了半空，路上也不从别人身上穿过去。 */
function 不挤(场地: 场地, 身形: 身形, 点: 站位, 半空?: { 框: 框; 起点: 站位 }): boolean {
  const 落下 = 画面框(身形, 点);
  for (const 别处 of 场地.落脚点表.values())
    for (const 别人 of 别处.占用) {
      // Matched by identity, so a moving figure does not block itself.
      if (别人 === 身形) continue;
      if ((身形.大个子 || 别人.大个子) && 画面距离(点, 别处) < 大个子间距) return false;
      const 别人的 = 画面框(别人, 别处);
      if (重叠(落下, 别人的) > 0.25) return false;
      // Figures sharing the take-off place are ignored here, since the jump starts right beside
      // them.
      if (半空 && 别处 !== 半空.起点 && 重叠(半空.框, 别人的) > 0.4) return false;
    }
  return true;
}

export function 能去落脚点({ 舞台 }: 行为环境, 演员: 展柜演员, 点: 站位): boolean {
  if (!容得下(舞台, 演员, 点)) return false;
  const 起点 = 演员.节点;
  if (!起点.邻居.includes(点)) return 不挤(舞台, 演员, 点);
  const 深度 = (起点.深度 + 点.深度) / 2;
  // Lifts the midpoint by a quarter of the figure's height, taken before 放大.
  const y = (起点.y + 点.y) / 2 - (0.25 * 演员.模型高 * 演员.s * 焦距) / 深度;
  const 框 = 画面框(演员, { x: (起点.x + 点.x) / 2, y, s: (起点.s + 点.s) / 2, 深度 });
  return 不挤(舞台, 演员, 点, { 框, 起点 });
}

export const 可去邻居 = (环境: 行为环境, 从: 站位, 去过: ReadonlySet<站位>, 演员: 展柜演员): 站位[] =>
  从.邻居.filter((点) => !去过.has(点) && 能去落脚点(环境, 演员, 点));

/** 起点被占着就取离它最近的空位；柜子太满时宁可挤一点，也不让刚得到的玩偶不出场。 */
export function 找入场点(场地: 场地, 身形: 身形, 起点: 站位): 站位 | undefined {
  // A free wanted place has distance 0 and so sorts first. With no free place at all the result is
  // undefined.
  const 空位们 = [...场地.落脚点表.values()]
    .filter((点) => 点.类型 !== 'roof' && 容得下(场地, 身形, 点))
    .sort((甲, 乙) => 画面距离(甲, 起点) - 画面距离(乙, 起点));
  return 空位们.find((点) => 不挤(场地, 身形, 点)) ?? 空位们[0];
}

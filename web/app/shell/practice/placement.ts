/**
 * Computes where a teaching card goes from plain numbers, without touching the DOM. An invitation
 * is centred; other cards sit above or below the target when there is room and dock to an edge
 * when there is not. The final top is clamped into the band left by the safe insets.
 */
export type 矩形 = Pick<DOMRect, 'top' | 'bottom' | 'left' | 'width' | 'height'>;
export type 视口 = { 顶: number; 左: number; 宽: number; 高: number };
export type 位置条件 = {
  目标: 矩形;
  视口: 视口;
  卡宽: number;
  卡高: number;
  安全上: number;
  安全下: number;
  邀请: boolean;
  偏好?: '上' | '下' | undefined;
  停靠靠顶?: boolean | undefined;
  沿用停靠: boolean;
};
export type 卡片位置 = {
  卡顶: number;
  卡左: number;
  最大高度: number;
  实际高度: number;
  紧凑: boolean;
  停靠: boolean;
  显示聚光: boolean;
};

const 边距 = 12;
const 离目标 = 14;
const 要留的空 = 16;

export const 视口太矮 = ({ 高 }: 视口): boolean => 高 < 520;

export const 目标可见 = (目标: 矩形, { 顶, 高 }: 视口): boolean =>
  目标.width > 0 && 目标.height > 0 && 目标.bottom > 顶 && 目标.top < 顶 + 高;

/**
 * If the range is inverted the lower limit wins, so a card wider than the viewport keeps its left
 * margin.
 */
const 夹住 = (值: number, 下限: number, 上限: number) => Math.max(下限, Math.min(值, 上限));

/** 放得下就贴着目标，放不下就停到离它远的那条边上。 */
export function 计算卡片位置(条件: 位置条件): 卡片位置 {
  const { 目标, 视口, 卡宽 } = 条件;
  const 带顶 = Math.max(视口.顶, 条件.安全上);
  const 带底 = 视口.顶 + 视口.高 - 条件.安全下;
  const 带高 = Math.max(0, 带底 - 带顶);
  const 最大高度 = Math.max(0, 带高 - 2 * 边距);
  const 实际高度 = Math.min(条件.卡高, 最大高度);
  const [最上, 最下] = [带顶 + 边距, 带底 - 实际高度 - 边距];
  const 卡左 = 夹住(目标.left + (目标.width - 卡宽) / 2, 视口.左 + 边距, 视口.左 + 视口.宽 - 卡宽 - 边距);
  const 放在 = (顶: number, 停靠: boolean, 显示聚光: boolean): 卡片位置 => {
    const 紧凑 = 停靠 || 视口太矮(视口);
    return { 卡顶: 夹住(顶, 最上, 最下), 卡左, 最大高度, 实际高度, 紧凑, 停靠, 显示聚光 };
  };
  if (条件.邀请) return 放在(带顶 + (带高 - 实际高度) / 2, false, false);

  const 可见 = 目标可见(目标, 视口);
  // With the band starting at 50 and a card 200 high, the target must start at 266 or lower.
  const 上面够 = 目标.top - 带顶 - 要留的空 >= 实际高度;
  const 下面够 = 带底 - 目标.bottom - 要留的空 >= 实际高度;
  if (条件.沿用停靠 || !可见 || !(上面够 || 下面够)) {
    const 在下半 = 目标.bottom > 视口.顶 && 目标.top + 目标.height / 2 > 带顶 + 带高 / 2;
    return 放在((条件.停靠靠顶 ?? (目标.top >= 带底 || 在下半)) ? 最上 : 最下, true, 可见);
  }
  // Above is the default. When above lacks room, below is known to have it, because the docking
  // branch has already taken the case where neither does.
  const 放下面 = (条件.偏好 === '下' && 下面够) || !上面够;
  return 放在(放下面 ? 目标.bottom + 离目标 : 目标.top - 实际高度 - 离目标, false, true);
}

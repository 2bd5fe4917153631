/*
 * Chooses the mascot's expression and pose and works out where it stands in room units. Sleep
 * outranks the tour, which outranks waking up, and the scene table comes last.
 */
import type { 表情名 } from '../mascot/pictures';
import type { 动作名 } from '../mascot/poses';
import { 场景表情动作, type 小窝场景 } from '../mascot/scenes';
import { 主角矩形, 房间宽 } from '../room-layout';

type 处境 = { 场景: 小窝场景; 睡着: boolean; 讲解中: boolean; 刚醒中: boolean };

export function 取场景表情动作({ 场景, 睡着, 讲解中, 刚醒中 }: 处境): readonly [表情名, 动作名] {
  if (睡着) return ['sleep', 'sleep'];
  if (讲解中) return ['happy', 'idle'];
  return 刚醒中 ? ['blink', 'idle'] : 场景表情动作[场景];
}

/** 模型的一个单位是几个设计单位。 */
export const 主角密度 = Math.min(主角矩形.宽 / 0.94, 主角矩形.高 / 0.76);
/** 390 px 宽的屏幕上的 125 px。 */
const 庆祝升高 = (房间宽 / 390) * 125;

/**
 * The mascot is centred at x 603 with its feet at about 1706; 撑 lowers them by 22, and celebrating
 * raises them by about 387.
 */
export function 主角站位(场景: 小窝场景, 庆祝中: boolean) {
  const 躺倒 = 场景 === '撑';
  return {
    x: 主角矩形.x + 主角矩形.宽 / 2,
    脚线: 主角矩形.y + 0.93 * 主角矩形.高 + (躺倒 ? 22 : 0) - (庆祝中 ? 庆祝升高 : 0),
    密度: 主角密度 * (场景 === '断签3' ? 0.85 : 1),
    躺倒,
  };
}

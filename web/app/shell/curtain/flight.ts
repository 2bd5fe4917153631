/*
 * Moves a copy of the waiting image onto the avatar frame by frame, fading the curtain throughout
 * and swapping image for avatar near the end.
 */
import { 应用样式 } from '../../../toolkit/base';

const 飞行时长 = 500;
/**
 * 380 + 120 = 500, so the swap finishes exactly with the flight; change the three together.
 */
const 交接起点 = 380;
const 交接时长 = 120;

/** 快到时稍微冲过头一点，再落稳。 */
const 冲过头 = (进度: number) => 1 + 1.9 * (进度 - 1) ** 3 + 0.9 * (进度 - 1) ** 2;

/** 从等待的位置飞到角色身上；角色还在动也跟得上，它离开了页面就算结束。 */
export function 飞向角色(飞行图: HTMLElement, 起点: DOMRect, 角色: HTMLElement, 幕布: HTMLElement): Promise<void> {
  return new Promise((完成) => {
    let 开始: number | undefined;
    const 飞 = (现在: number) => {
      开始 ??= 现在;
      const 过了 = 现在 - 开始;
      const 进度 = Math.min(过了 / 飞行时长, 1);
      // Measured again in each frame, which is how the flight follows an avatar that moves.
      const 终点 = 角色.getBoundingClientRect();
      // Stops without restoring any opacity; that is left to the caller.
      if (!角色.isConnected || 终点.width === 0 || 终点.height === 0) return 完成();
      // At progress 0.75 the curve gives about 1.027, so a 100px trip overshoots by nearly 3px
      // before settling at exactly 1.
      const 到 = (边: 'left' | 'top' | 'width' | 'height') => `${起点[边] + (终点[边] - 起点[边]) * 冲过头(进度)}px`;
      const 交接 = Math.min(Math.max((过了 - 交接起点) / 交接时长, 0), 1);
      应用样式(飞行图, {
        left: 到('left'),
        top: 到('top'),
        width: 到('width'),
        height: 到('height'),
        opacity: 1 - 交接,
      });
      角色.style.opacity = String(交接);
      幕布.style.opacity = String(1 - 进度);
      if (进度 === 1) return 完成();
      requestAnimationFrame(飞);
    };
    requestAnimationFrame(飞);
  });
}

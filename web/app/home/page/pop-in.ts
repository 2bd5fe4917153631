/*
 * Plays a card's entrance, growing slightly past full size before it settles.
 */
import { 带减弱动效的动画 } from '../../shell/layers/motion';

/**
 * The middle frame sets no opacity, so the fade runs across the whole animation.
 */
const 弹跳 = [
  { opacity: 0, scale: 0.96 },
  { scale: 1.015, offset: 0.65 },
  { opacity: 1, scale: 1 },
];

/** 盼着的卡片到了。 */
export const 弹入 = (卡: Element): void => void 带减弱动效的动画(卡, 弹跳, 350, 0, 'ease-out');

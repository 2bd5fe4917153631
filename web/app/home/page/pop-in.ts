import { 减弱动效中 } from '../../shell/layers/motion';

/** 盼着的卡片到了。 */
export function 弹入(卡: Element): void {
  if (减弱动效中()) 卡.animate({ opacity: [0, 1] }, 300);
  else
    卡.animate(
      [
        { opacity: 0, scale: 0.96 },
        { scale: 1.015, offset: 0.65 },
        { opacity: 1, scale: 1 },
      ],
      { duration: 350, easing: 'ease-out' },
    );
}

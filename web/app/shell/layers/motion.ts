/**
 * Shares the reduced-motion check, a wait that does not reject, and an animation helper that
 * respects both.
 */
export const 标准缓动 = 'cubic-bezier(.22,.61,.36,1)';

export function 减弱动效中(): boolean {
  return matchMedia('(prefers-reduced-motion: reduce)').matches;
}

/** 动画结束或被取消都算完成。 */
export async function 等待动画(动画: Animation | null): Promise<void> {
  await 动画?.finished.catch(() => undefined);
}

/** 减弱动效时只留下透明度的变化。 */
export async function 带减弱动效的动画(
  元素: Element,
  帧们: Keyframe[],
  毫秒: number,
  延迟 = 0,
  缓动 = 标准缓动,
): Promise<void> {
  const 减弱 = 减弱动效中();
  const 要播放的 = 减弱 ? 帧们.flatMap(({ opacity }) => (opacity === undefined ? [] : [{ opacity }])) : 帧们;
  // One opacity frame or none leaves no described change to show, so nothing is animated and the
  // call resolves at once.
  if (减弱 && 要播放的.length < 2) return;
  await 等待动画(
    元素.animate(要播放的, {
      duration: 减弱 ? Math.min(毫秒, 240) : 毫秒,
      delay: 减弱 ? 0 : 延迟,
      easing: 缓动,
      fill: 'both',
    }),
  );
}

/*
 * Moves the waiting page in two ways: it floats a copy of the progress bar under the title while
 * the real bar is scrolled out of view, and it shrinks the page into a progress card underneath.
 * The first runs on an IntersectionObserver until the returned function is called. The second
 * measures both boxes, plays its animations together and leaves the page hidden.
 */
import { 减弱动效中, 带减弱动效的动画, 标准缓动, 等待动画 } from '../../shell/layers/motion';
import { 深层查找 } from '../preview/motion';
import type { 生成流程层 } from './layer';

const 淡出: Keyframe[] = [{ opacity: 1 }, { opacity: 0 }];
const 收起毫秒 = 320;

/** 屏幕矮、进度条滚出去了，就让 `副本` 浮在标题下面。两个都要已经在文档里；答停止的办法。 */
export function 跟着浮动进度(条: HTMLElement, 副本: HTMLElement, 标题: Element): () => void {
  const 滚动区 = 条.parentElement as HTMLElement;
  let 浮着 = false;
  const 观察器 = new IntersectionObserver(
    async (报告们) => {
      const 该浮 = !条.hidden && 报告们.at(-1)?.isIntersecting === false;
      if (该浮 === 浮着) return;
      浮着 = 该浮;
      // Shown before measuring, because a hidden element has no offsetParent to position against.
      副本.hidden = false;
      const 量 = (元素: Element | null) => (元素 ?? 条).getBoundingClientRect();
      const [基准, 条框, 题框, 区框] = [量(副本.offsetParent), 量(条), 量(标题), 量(滚动区)];
      const 空隙 = 区框.top - 题框.bottom;
      const 放在 = ({ left, width }: DOMRect, 顶: number) => ({
        left: `${left - 基准.left}px`,
        top: `${顶 - 基准.top}px`,
        width: `${width}px`,
      });
      // With 24px or more of room the copy sits in the gap: a gap of 40 puts it 9px below the
      // title. With less it overlaps the top of the scroll area by 12px.
      const 浮起处 = 放在(题框, 空隙 >= 24 ? 题框.bottom + 空隙 / 2 - 11 : 区框.top - 12);
      Object.assign(副本.style, 浮起处);
      const 减弱 = 减弱动效中();
      const 帧们 = [
        { ...(减弱 ? 浮起处 : 放在(条框, 区框.top)), opacity: 0 },
        { ...浮起处, opacity: 1 },
      ];
      await 等待动画(副本.animate(该浮 ? 帧们 : 帧们.reverse(), { duration: 减弱 ? 150 : 300, easing: 标准缓动 }));
      // Reads the flag again instead of 该浮, since a newer report may have flipped it during the
      // animation.
      副本.hidden = !浮着;
    },
    { root: 滚动区 },
  );
  观察器.observe(条);
  return () => 观察器.disconnect();
}

function 飞到(照片框: HTMLElement, 目标: DOMRect): Promise<void> {
  const 起 = 照片框.getBoundingClientRect();
  const 横 = 目标.left + 目标.width / 2 - (起.left + 起.width / 2);
  const 纵 = 目标.top + 目标.height / 2 - (起.top + 起.height / 2);
  const 终点 = `translate(${横}px, ${纵}px) scale(${目标.width / 起.width})`;
  return 带减弱动效的动画(照片框, [{ transform: 'none' }, { transform: 终点 }], 收起毫秒);
}

/** 不等了的人看见等待页收进下面那一页的进度卡里，就知道回头去哪儿找。 */
export async function 收进进度卡({ 根 }: 生成流程层): Promise<void> {
  const 卡 = 深层查找(document, '.tracker, .home-onboarding:has(.home-card-busy)');
  const [层框, 卡框] = [根.getBoundingClientRect(), 卡?.getBoundingClientRect()];
  根.inert = true;
  if (减弱动效中() || !卡 || !卡框 || 卡框.bottom < 0 || 卡框.top > 层框.bottom) await 带减弱动效的动画(根, 淡出, 150);
  else {
    // Distances from the layer's own edges, in the order inset() expects: top, right, bottom,
    // left.
    const 四边 = [卡框.top - 层框.top, 层框.right - 卡框.right, 层框.bottom - 卡框.bottom, 卡框.left - 层框.left];
    const 收拢 = [
      { clipPath: 'inset(0px round 0px)', opacity: 1 },
      { opacity: 1, offset: 0.85 },
      { clipPath: `inset(${四边.map((边) => `${边}px`).join(' ')} round 18px)`, opacity: 0 },
    ];
    const [照片框, 卡上的图] = [根.querySelector<HTMLElement>('.wait-mascot img'), 卡.querySelector('img')];
    const 别的块 = 根.querySelectorAll('.wait-page > :not(main), .wait-mascot p, .wait-body > :not(.wait-mascot)');
    await Promise.all([
      带减弱动效的动画(根, 收拢, 收起毫秒),
      ...[...别的块].map((块) => 带减弱动效的动画(块, 淡出, 收起毫秒 * 0.6)),
      照片框 && 卡上的图 && 飞到(照片框, 卡上的图.getBoundingClientRect()),
    ]);
  }
  根.style.visibility = 'hidden';
}

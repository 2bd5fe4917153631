/*
 * Animation helpers shared by the preview screens: easing curves, waits, page fades, a lookup
 * through shadow roots and a cross-fade between two blocks. The page fades wait for images first,
 * then reveal the page and animate it. 交叉淡换 remembers running animations per slot, so that a new
 * swap can interrupt an old one.
 */
import { 页面过渡参数 } from '../../shell/kit/page-transition';
import { 播放入场动画 } from '../../shell/layers/entrance';
import { 减弱动效中 as 偏好减少动效, 带减弱动效的动画 as 播放动画 } from '../../shell/layers/motion';

export { 偏好减少动效, 播放动画 };

export const 淡变缓动 = 'cubic-bezier(.25, .1, .25, 1)';
export const 弹出缓动 = 'cubic-bezier(.22, 1, .36, 1)';
export const 变形缓动 = 'cubic-bezier(.45, 0, .15, 1)';

const 显现 = [{ opacity: 0 }, { opacity: 1 }];

export const 等待毫秒 = (毫秒: number): Promise<void> => new Promise((到了) => setTimeout(到了, 毫秒));

/**
 * Reads the document timeline, so the value can serve as an animation's startTime.
 */
export const 动画时钟 = (): number => Number(document.timeline.currentTime ?? performance.now());

export const 相对矩形 = ({ left, top, width, height }: DOMRect, 基准: DOMRect) => ({
  left: left - 基准.left,
  top: top - 基准.top,
  width,
  height,
});

export async function 等待图片解码(根: ParentNode): Promise<void> {
  // allSettled keeps one broken image from rejecting the wait, and the race caps it at 1.5
  // seconds.
  await Promise.race([Promise.allSettled([...根.querySelectorAll('img')].map((图) => 图.decode())), 等待毫秒(1500)]);
}

/** 先用 visibility 藏着：从 opacity 0 开始的一层，WebKit 有时一直不画出来。 */
export async function 淡入替换页面(新页: HTMLElement, 容器: Element): Promise<void> {
  await 等待图片解码(新页);
  // 人已经退到了别的步骤：容器里的不是要换掉的页。
  if (新页.parentElement !== 容器) return;
  新页.style.visibility = '';
  void 播放入场动画(新页);
  const { 进入, 离开, 离开帧 } = 页面过渡参数;
  // Listed only after the wait, so it reflects what is in the container now.
  const 旧页们 = [...容器.children].filter((页) => 页 !== 新页);
  await Promise.all([
    ...旧页们.flatMap((页) => [...页.children]).map((块) => 播放动画(块, 离开帧('前进'), 离开.毫秒, 0, 离开.曲线)),
    播放动画(新页, 显现, 进入.毫秒, 0, 进入.曲线),
  ]);
  for (const 页 of 旧页们) 页.remove();
}

export async function 淡入页面(页: HTMLElement): Promise<void> {
  await 等待图片解码(页);
  页.style.visibility = '';
  void 播放入场动画(页, true);
  await 播放动画(页, 显现, 偏好减少动效() ? 150 : 220, 0, 'ease-out');
  // Dropping the finished animations leaves the page to its own styles.
  for (const 动画 of 页.getAnimations()) 动画.cancel();
}

export async function 淡出引导卡(根: ParentNode): Promise<void> {
  const 卡们 = 根.querySelectorAll('[class~="ob-name-wrap"], [class~="ob-card"]');
  await Promise.all([...卡们].map((卡) => 播放动画(卡, [...显现].reverse(), 240)));
}

/** 连影子根里面也找；没有宽度的不算。 */
export function 深层查找<元素 extends HTMLElement = HTMLElement>(根: ParentNode, 选择器: string): 元素 | null {
  // Matches in this root win; shadow roots are searched only when none here has a width.
  const 这一层的 = [...根.querySelectorAll<元素>(选择器)].find((项) => 项.getBoundingClientRect().width > 0);
  if (这一层的) return 这一层的;
  for (const { shadowRoot } of 根.querySelectorAll('*')) {
    const 里面的 = shadowRoot && 深层查找<元素>(shadowRoot, 选择器);
    if (里面的) return 里面的;
  }
  return null;
}

export async function 查找首页引导伙伴图(): Promise<HTMLImageElement | null> {
  // Polls up to 24 times, 50 ms apart, so it gives up after roughly 1.2 seconds.
  for (let 次 = 0; 次 < 24; 次 += 1) {
    const 图 = 深层查找<HTMLImageElement>(document, '.home-guide-vorbel img');
    if (图) return 图;
    await 等待毫秒(50);
  }
  return null;
}

const 正在淡换 = new WeakMap<HTMLElement, Animation[]>();

/** 槽是一个只有 a 一格的网格。 */
export function 交叉淡换(槽: HTMLElement, 新的: HTMLElement): void {
  // Cancelling settles the earlier swap's promises. With its entry gone from the map, its cleanup
  // finds a different value and does nothing.
  for (const 动画 of 正在淡换.get(槽) ?? []) 动画.cancel();
  正在淡换.delete(槽);
  // After an interrupted swap the slot holds two blocks. The first, outgoing one stays to fade and
  // the half-shown one is removed.
  const [旧的, ...其余] = 槽.children;
  for (const 项 of 其余) 项.remove();
  新的.style.gridArea = 'a';
  if (!旧的 || 偏好减少动效()) {
    槽.replaceChildren(新的);
    return;
  }
  // Must be read before the append, while the slot still has its old height.
  const 原高 = 槽.offsetHeight;
  槽.append(新的);
  槽.style.overflow = 'hidden';
  const 时序 = { duration: 200, easing: 淡变缓动, fill: 'both' } as const;
  const 动画们 = [
    旧的.animate({ opacity: [getComputedStyle(旧的).opacity, '0'] }, 时序),
    新的.animate(显现, 时序),
    槽.animate({ height: [`${原高}px`, `${新的.offsetHeight}px`] }, 时序),
  ];
  正在淡换.set(槽, 动画们);
  void Promise.allSettled(动画们.map(({ finished }) => finished)).then(() => {
    // A newer swap owns the slot now, so its blocks and overflow must not be touched.
    if (正在淡换.get(槽) !== 动画们) return;
    正在淡换.delete(槽);
    旧的.remove();
    槽.style.overflow = '';
    // Cancelled after the old block is gone, so the slot goes from its animated height to its
    // natural one.
    for (const 动画 of 动画们) 动画.cancel();
  });
}

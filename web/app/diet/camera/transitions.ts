/*
 * Plays the camera's motion: text swaps, the frozen frame shrinking into the thumbnail, and photos
 * flying into the polaroid card or growing into it. Animations go through 播放, whose promise lets
 * callers run the steps in order. Flights start from measured rectangles, so their elements must
 * be laid out when the call is made. Text swaps share a counter for each element, which lets a
 * newer text overrule an older one.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 最多等 } from '../../../toolkit/contracts/waiting';
import { 减弱动效中, 标准缓动, 等待动画 } from '../../shell/layers/motion';
import { 放到, 相对矩形, type 矩形 } from './capture';
import type { 相机视图 } from './view';

/** 退到后台的页面里动画不走，所以每次等待都有上限。 */
async function 播放(
  元素: Element,
  帧们: Keyframe[],
  duration: number,
  其余: KeyframeAnimationOptions = {},
): Promise<void> {
  const 动画 = 元素.animate(帧们, { duration, easing: 'ease-out', ...其余 });
  // The limit counts the delay too: 弹出勾 plays for 180 ms after 60 ms, so it is awaited for at most
  // 240 ms.
  await 最多等(等待动画(动画), duration + (其余.delay ?? 0));
}

const 淡入 = [{ opacity: 0 }, { opacity: 1 }];
const 淡出 = [{ opacity: 1 }, { opacity: 0 }];
const 换字序号 = new WeakMap<Element, number>();

/** 还在路上的换字就此作废。 */
export function 定下文字(元素: HTMLElement, 文字: string): void {
  换字序号.set(元素, (换字序号.get(元素) ?? 0) + 1);
  // Also drops the fade-out that 换字 holds with fill: 'forwards'; left in place, it would keep the
  // new text at opacity 0.
  for (const 动画 of 元素.getAnimations()) 动画.cancel();
  元素.textContent = 文字;
}

export async function 换字(元素: HTMLElement, 文字: string): Promise<void> {
  if (减弱动效中()) return 定下文字(元素, 文字);
  const 序号 = (换字序号.get(元素) ?? 0) + 1;
  换字序号.set(元素, 序号);
  await 播放(元素, 淡出, 160, { fill: 'forwards' });
  // A later swap or 定下文字 has raised the number during the fade, so this text is stale. If A takes
  // 1 and B takes 2, A wakes, reads 2 and leaves without writing.
  if (换字序号.get(元素) !== 序号) return;
  定下文字(元素, 文字);
  await 播放(元素, 淡入, 260);
}

export async function 弹出中央提示({ 中央提示, 中央提示文字 }: 相机视图, 文字: string): Promise<void> {
  中央提示文字.textContent = 文字;
  if (减弱动效中()) return;
  await 播放(中央提示, [{ opacity: 0, transform: 'translateY(12px)' }, { opacity: 1 }], 350, { easing: 标准缓动 });
}

const 中心差 = (从: 矩形, 到: 矩形) =>
  `translate(${到.left + 到.width / 2 - 从.left - 从.width / 2}px, ${到.top + 到.height / 2 - 从.top - 从.height / 2}px)`;

/** 边和圆角跟着画布一起缩小，所以先按倍数放大。 */
export async function 落进缩略图({ 根, 缩略图 }: 相机视图, 画布: HTMLCanvasElement): Promise<void> {
  const [从, 到] = [相对矩形(画布, 根), 相对矩形(缩略图, 根)];
  // A zero width on either side would make the scale 0 or infinite and spoil the divisions below.
  if (!从.width || !到.width) return;
  // From a 300px frame to a 60px thumbnail 倍 is 0.2, so the border grows to 15px and looks 3px
  // wide once scaled.
  const 倍 = 到.width / 从.width;
  const 终点 = {
    transform: `${中心差(从, 到)} scale(${倍})`,
    borderWidth: `${3 / 倍}px`,
    borderRadius: `${10 / 倍}px`,
    boxShadow: `0 ${4 / 倍}px ${12 / 倍}px rgba(0, 0, 0, .3)`,
  };
  await 播放(画布, [终点], 500, { easing: 标准缓动, fill: 'forwards' });
}

export const 弹出勾 = ({ 缩略图勾 }: 相机视图): Promise<void> =>
  播放(
    缩略图勾,
    [
      { opacity: 0, transform: 'scale(.4)' },
      { opacity: 1, transform: 'scale(1.15)', offset: 0.7 },
      { opacity: 1, transform: 'scale(1)' },
    ],
    180,
    { delay: 60, fill: 'backwards' },
  );

/** 正面从缩略图那里起飞：飞的是它的一个副本。 */
export function 复制缩略图({ 根, 缩略图, 缩略图照片 }: 相机视图): HTMLElement {
  // The copy loads the thumbnail's own object URL, so it has to be made before that address is
  // revoked.
  const 副本 = 创建元素('img', { className: 'camera-frozen camera-thumb-copy', src: 缩略图照片.src, alt: '' });
  放到(副本, 相对矩形(缩略图, 根));
  根.append(副本);
  return 副本;
}

export async function 飞进相片(视图: 相机视图, 正面: HTMLElement, 背面: HTMLElement | null): Promise<void> {
  const { 根, 相片 } = 视图;
  // The angles match the landing tilt in the CSS: the two-sided card leans 4deg, and its back
  // window another -11deg, which makes -7deg.
  const 航班们 = [
    { 图: 正面, 窗: 视图.照片.parentElement, 角: 4, delay: 0 },
    ...(背面 ? [{ 图: 背面, 窗: 视图.背面照片.parentElement, 角: -7, delay: 80 }] : []),
  ];
  // Opacity hides the card but keeps its layout, so the windows can still be measured as landing
  // places.
  相片.style.opacity = '0';
  正面.style.zIndex = '5';
  await Promise.all(
    航班们.map(({ 图, 窗, 角, delay }) => {
      if (!窗) return null;
      const 从 = 相对矩形(图, 根);
      const transform = `${中心差(从, 相对矩形(窗, 根))} scale(${窗.offsetWidth / 从.width}) rotate(${角}deg)`;
      const 时序 = { delay, easing: 'cubic-bezier(.32,.05,.2,1)', fill: 'forwards' } as const;
      return 播放(图, [{ transform, borderRadius: '0', borderWidth: '0' }], 560, 时序);
    }),
  );
  相片.style.opacity = '';
  await Promise.all([播放(相片, 淡入, 160), ...航班们.map(({ 图 }) => 播放(图, 淡出, 160, { fill: 'forwards' }))]);
  for (const { 图 } of 航班们) 图.remove();
}

/** 定住的那一帧自己长出白边，缩成一张相片。 */
export async function 从画面长出相片({ 根, 相片 }: 相机视图, 画布: HTMLCanvasElement): Promise<void> {
  // Measured before the canvas is removed, since a detached element has no box.
  const { left, top, width } = 相对矩形(画布, 根);
  画布.remove();
  const 起点 = {
    left: `${left + width / 2}px`,
    top: `${top}px`,
    width: `${width}px`,
    padding: '0px',
    borderRadius: '16px',
    color: 'transparent',
    boxShadow: 'none',
    transform: 'translateX(-50%) rotate(0deg)',
  };
  // No frame is given for the end, so the browser animates towards the card's own styles. The
  // start is held for 0.16 of 620 ms, about 99 ms, before it moves.
  const 帧们 = [
    { ...起点, offset: 0 },
    { ...起点, offset: 0.16, easing: 'cubic-bezier(.22,.7,.2,1)' },
  ];
  await 播放(相片, 帧们, 620, { easing: 'linear' });
}

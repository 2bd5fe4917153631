/*
 * Holds the finishing effects of the guide's waiting page and two small round badges. A waiting
 * page is registered in 等待页表 under its root element; 收尾等待页 finds it there, lets it finish, fades
 * its last block and then records it in 已收尾等待页.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, type 样式 } from '../../../toolkit/base';
import { 可在标点后断行 } from '../../shell/kit/guided-page';
import { 带减弱动效的动画 } from '../../shell/layers/motion';
import { 成功反馈 } from '../../shell/native/haptics';
import { 翻译固定文案 } from '../generation/texts';
import { 等待毫秒 } from '../preview/motion';

const 圆 = {
  display: 'grid',
  flex: 'none',
  placeItems: 'center',
  overflow: 'hidden',
  borderRadius: '50%',
  color: 'var(--主色调)',
  fontWeight: 800,
} satisfies 样式;

/**
 * The text change and the haptic feedback happen even when 不要条 is true; only the progress bar is
 * left out. The bar starts at 34% of its width and grows from the left edge to full.
 */
export function 播放说明书写好动画(
  根: HTMLElement,
  条槽: HTMLElement,
  不要条 = false,
  文字 = 翻译固定文案('你的皮肤说明书写好了'),
): void {
  const 首段 = 根.querySelector('main p');
  if (首段) {
    首段.replaceChildren(...可在标点后断行(文字));
    void 带减弱动效的动画(
      首段,
      [
        { opacity: 0.3, transform: 'scale(0.92)' },
        { opacity: 1, transform: 'none' },
      ],
      320,
      0,
      'ease-out',
    );
  }
  成功反馈();
  if (不要条) return;
  const 条 = 创建元素('div', {
    style: {
      height: '100%',
      minHeight: '6px',
      borderRadius: '99px',
      background: 'var(--进度强调色)',
      transformOrigin: 'left',
    },
  });
  条槽.hidden = false;
  条槽.replaceChildren(条);
  void 带减弱动效的动画(
    条,
    [{ transform: 'scaleX(0.34)' }, { transform: 'none' }],
    520,
    0,
    'cubic-bezier(.3, 0, .2, 1)',
  );
}

/** 都按等待页的根元素记：页面没了，也就忘了。 */
export const 等待页表 = new WeakMap<Element, { 收尾(): Promise<void>; 等看完(): Promise<'button' | 'closed'> }>();
export const 已收尾等待页 = new WeakSet<Element>();

/**
 * Returns at once if the container is empty or its first child is not registered. Otherwise the
 * order matters: 收尾 must complete before 等看完 is awaited, and the page is marked only after the
 * fade. Any result other than 'button' adds 1.6 seconds before the fade.
 */
export async function 收尾等待页(容器: ParentNode): Promise<void> {
  const 页 = 容器.firstElementChild;
  const 控制 = 页 && 等待页表.get(页);
  if (!页 || !控制) return;
  await 等待毫秒(500);
  await 控制.收尾();
  if ((await 控制.等看完()) !== 'button') await 等待毫秒(1600);
  const 末块 = 页.querySelector('main')?.lastElementChild;
  if (末块) await 带减弱动效的动画(末块, [{ opacity: 1 }, { opacity: 0 }], 320, 0, 'ease-out');
  已收尾等待页.add(页);
}

/**
 * An 'editor' gets the first character of the name, others a picture. Spreading the name splits by
 * code point, so a character stored as a surrogate pair stays whole. The letter scales with the
 * circle: 40 pixels wide gives 22 pixel text.
 */
export function 创建说话人头像({ 身份, 名 }: { 身份: string; 名: string }, 边长: number, 高亮 = false): HTMLElement {
  const background = 高亮 ? 'var(--品牌强调淡色)' : 'var(--头像圆底颜色)';
  const 画像 = () =>
    创建元素('img', {
      src: 身份 === 'mirvo' ? 素材地址('绒豆', '头像') : 素材地址('绒豆', '记笔记'),
      alt: '',
      draggable: false,
      style: { width: '100%', height: '100%', objectFit: 'cover', objectPosition: 'top' },
    });
  return 创建元素('span', {
    ariaHidden: 'true',
    style: { ...圆, width: `${边长}px`, height: `${边长}px`, background, fontSize: `${Math.round(0.55 * 边长)}px` },
    children: 身份 === 'editor' ? [...名][0] : 画像(),
  });
}

export const 创建小标签 = (内容: string | Element): HTMLElement =>
  创建元素('span', {
    style: {
      ...圆,
      width: '28px',
      height: '28px',
      fontSize: '13px',
      background: 'color-mix(in srgb, #EC6C9C 20%, var(--实色卡片背景))',
    },
    children: 内容,
  });

/*
 * Builds the waiting screen, a round picture above a line of text. The pieces can be made
 * separately, and 创建等候绒豆 joins them. Unless 马上 is set, the fade waits 300 ms and runs for 240 ms,
 * and backwards holds its first frame during the wait.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, type 样式 } from '../../../toolkit/base';

/** 登录的幕布和流程的开头是同一个样子：从一个换到另一个，看不出换了。 */
export const 等候外观 = {
  position: 'absolute',
  inset: '0',
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: '18px',
  padding: '0 32px 6vh',
} satisfies 样式;
/** 和首页的圆头像一个样子，落上去才看不出换了人。 */
const 头像外观 = {
  flex: 'none',
  width: '112px',
  height: '112px',
  border: '5px solid var(--首页气泡)',
  outline: '5px solid var(--首页气泡边框)',
  borderRadius: '50%',
  background: 'var(--首页聊天提示背景)',
  objectFit: 'cover',
} satisfies 样式;
const 文字外观 = {
  minHeight: '22px',
  margin: '0',
  color: 'var(--次要文字颜色)',
  fontSize: 'var(--字号-舒展)',
  fontWeight: '600',
  textAlign: 'center',
  overflowWrap: 'anywhere',
} satisfies 样式;

/**
 * Decoration only: the empty alt and aria-hidden keep it from being read out beside the text.
 */
export const 创建等候头像 = (): HTMLImageElement =>
  创建元素('img', {
    src: 素材地址('绒豆', '头像'),
    alt: '',
    draggable: false,
    'aria-hidden': 'true',
    style: 头像外观,
  });

export const 创建等候文字 = (文字: string, 说过了 = false): HTMLElement =>
  创建元素('p', { role: 说过了 ? null : 'status', style: 文字外观, children: 文字 });

/** 铺满它的容器。很快就好时它还没露面；`马上` 是接着幕布来的，一直看得见，也不再说一遍。 */
export const 创建等候绒豆 = (文字: string, 马上 = false): HTMLElement =>
  创建元素('div', {
    style: { ...等候外观, ...(!马上 && { animation: 'kit-appear 240ms 300ms backwards' }) },
    children: [创建等候头像(), 创建等候文字(文字, 马上)],
  });

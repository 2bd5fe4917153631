/*
 * Builds the brand mark for the current language: a drawn, colour-masked span for Chinese or bold
 * text for English.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 翻译固定文案, 选择语言文案 } from '../../../toolkit/texts';

/** 中文是画好的字标，随主题着色；英文是一行粗体的名字。 */
export function 创建品牌字标(宽度 = '90px', 变体: '首页' | '页面' = '首页'): HTMLElement {
  const 名称 = 翻译固定文案('绒豆协议');
  const 颜色 = 变体 === '页面' ? 'var(--文字颜色)' : 'var(--首页品牌文字)';
  // The drawing is only a mask, so the visible colour is the background; without text inside, that
  // span needs its ariaLabel.
  const 形状 = `url("${素材地址('品牌', '字标')}") left center / contain no-repeat`;
  return 选择语言文案(
    () =>
      创建元素('span', {
        role: 'img',
        ariaLabel: 名称,
        style: { display: 'block', width: 宽度, aspectRatio: '90 / 23', background: 颜色, mask: 形状 },
      }),
    () =>
      创建元素('span', {
        style: {
          color: 颜色,
          fontSize: 'var(--字号-标题)',
          fontWeight: '700',
          lineHeight: '22.5px',
          overflowWrap: 'anywhere',
        },
        children: 名称,
      }),
  );
}

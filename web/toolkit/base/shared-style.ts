/*
 * Turns CSS text into a constructed sheet where possible; a null sheet tells the caller to insert
 * the text itself.
 */
import { 需要兼容 } from '../css-compat/probes';

/** 整页只解析一次、各影子根按引用共用的规则；旧的网页视图不会共用，只有文本。 */
export type 共用样式 = { 文本: string; 样式表: CSSStyleSheet | null };

export function 创建共用样式(文本: string): 共用样式 {
  // 兼容层只改写样式元素里的文本。
  if (需要兼容 || !('adoptedStyleSheets' in document)) return { 文本, 样式表: null };
  const 样式表 = new CSSStyleSheet();
  样式表.replaceSync(文本);
  return { 文本, 样式表 };
}

/*
 * Creates a decimal text field and a getter that parses its current text on each call. Empty text
 * gives null and unreadable text gives NaN, so callers have to tell the two apart.
 */
import { type 元素选项, 创建元素 } from '../../../toolkit/base';

/** 写在数字后面也认的单位；别的单位不替人换算。 */
const 单位说法 = {
  cm: /^(cm|厘米|公分)$/,
  kg: /^(kg|公斤|千克)$/,
  g: /^(g|克)$/,
  kcal: /^(kcal|千卡|大卡)$/,
  天: /^(天|days?)$/,
};
export type 数字单位 = keyof typeof 单位说法;

/** 没写答 null，认不出答 NaN：“两百”不等于没写。 */
function 认数(文字: string, 单位: 数字单位): number | null {
  // NFKC turns full-width input such as １２０ｃｍ into 120cm before matching.
  const 整理过的 = 文字.normalize('NFKC').trim().toLowerCase();
  if (!整理过的) return null;
  const [, 数 = '', 后面 = ''] = /^([\d.,]+)\s*(.*)$/.exec(整理过的) ?? [];
  // In a cm field "120 厘米" passes, while "120 kg" gives NaN.
  if (!数 || (后面 && !单位说法[单位].test(后面))) return Number.NaN;
  // 1,500 是一千五百；61,5 是六十一点五。
  return Number(数.replace(/,(?=\d{3}(\D|$))/g, '').replace(',', '.'));
}

export type 数字框 = { 输入: HTMLInputElement; 取值: () => number | null };

/** 不用 `type=number`：写了它不认的字，有的浏览器就当成什么也没写。 */
export function 创建数字框(单位: 数字单位, 值: number | null | undefined, 选项: 元素选项<HTMLInputElement>): 数字框 {
  const 输入 = 创建元素('input', {
    type: 'text',
    inputMode: 'decimal',
    autocomplete: 'off',
    value: String(值 ?? ''),
    ...选项,
  });
  return { 输入, 取值: () => 认数(输入.value, 单位) };
}

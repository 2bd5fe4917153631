/*
 * Builds a birth year dropdown with an empty first choice. Only the first four characters of the
 * stored birthday are used.
 */
import { 创建元素, type 样式 } from '../../../toolkit/base';
import { 最大年龄 } from '../../../toolkit/contracts/stored/profile';
import { 双语 } from '../../../toolkit/texts/pair';
import { 取用户业务日期 } from '../session/business-day';

/** 从去年往前数；存着的年份不在其中时补在最后，免得悄悄换掉。 */
export function 创建出生年份选择(生日: string | null | undefined, 外观: 样式): HTMLSelectElement {
  const 今年 = Number(取用户业务日期().slice(0, 4));
  const 存着的 = 生日?.slice(0, 4) ?? '';
  // With a business date in 2026 the list starts at 2025 and runs down for `最大年龄` entries.
  const 年份们 = Array.from({ length: 最大年龄 }, (_, 位置) => String(今年 - 1 - 位置));
  if (存着的 && !年份们.includes(存着的)) 年份们.push(存着的);
  const 年份文字 = (年份: string) => 双语(`${年份} 年`, 年份);
  const 请选择 = 双语('请选择', 'Select');
  const 选择 = 创建元素('select', {
    style: 外观,
    children: [
      创建元素('option', { value: '', children: 请选择 }),
      ...年份们.map((年份) => 创建元素('option', { value: 年份, children: 年份文字(年份) })),
    ],
  });
  // Set after the options exist; an empty string selects the prompt.
  选择.value = 存着的;
  return 选择;
}

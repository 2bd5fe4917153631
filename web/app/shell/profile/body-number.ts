/*
 * Wraps the general number box with the range and unit of one body field, so reading it gives a
 * usable value or throws.
 */
import type { 元素选项 } from '../../../toolkit/base';
import { 身体数值可用, 身体范围 } from '../../../toolkit/contracts/stored/profile';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建数字框, type 数字框 } from '../kit/number-input';

/** 身高或体重的一栏，留一位小数。不是 `required` 的可以空着，答 null；写得不对就抛出该怎么写。 */
export function 创建身体数字框(
  字段: keyof typeof 身体范围,
  值: number | null | undefined,
  选项: 元素选项<HTMLInputElement>,
): 数字框 {
  const { 最小, 最大, 单位 } = 身体范围[字段];
  const { 输入, 取值 } = 创建数字框(单位, 值, 选项);
  const 取对的 = () => {
    const 写的 = 取值();
    // Null and 0 pass through unrounded: null may mean an allowed blank, while 0 goes on to the
    // range check. 168.26 becomes 168.3.
    const 数 = 写的 && Math.round(写的 * 10) / 10;
    if (数 === null ? !输入.required : 身体数值可用(字段, 数)) return 数;
    throw new Error(
      双语(`请填写 ${最小} 到 ${最大} ${单位} 之间的数`, `Enter a number from ${最小} to ${最大} ${单位}`),
    );
  };
  return { 输入, 取值: 取对的 };
}

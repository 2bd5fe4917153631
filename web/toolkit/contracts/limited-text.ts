import * as z from 'zod';

/**
 * 长度和输入框的 `maxLength` 一样按 UTF-16 单元数；`z.string().max()` 数的是码点，表情会多放进一倍。
 * 要先去掉两头的空白，就传 `z.string().trim()`。
 */
export const 限长文本 = (最长: number, 文本 = z.string()) =>
  文本.check(({ value, issues }) => {
    if (value.length > 最长) {
      issues.push({ code: 'too_big', origin: 'string', maximum: 最长, inclusive: true, input: value });
    }
  });

/** 送来的编号：只拿它去找东西，没有一个会长到这里。 */
export const 编号文本 = 限长文本(200);

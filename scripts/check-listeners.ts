/*
 * Finds calls to functions named 监听… or 订阅… that stand as bare statements inside a class that
 * extends another, where the returned stop function is lost. One walk gathers the class bodies and
 * the calls, and their positions are compared afterwards.
 */
import { readFileSync } from 'node:fs';
import { 列出源文件 } from './source-files.ts';
import { 名字, 走语法树 } from './syntax.ts';

/** 元素里的 `监听…` 和 `订阅…` 都答一个停下它的函数；丢了它，元素走了以后还会被叫到。 */
export function 查监听(): string[] {
  return 列出源文件(['web']).flatMap((文件) => {
    const 元素们: [起: number, 止: number][] = [];
    const 丢了的: { 名: string; 处: number }[] = [];
    走语法树(文件, readFileSync(文件, 'utf8'), {
      ClassDeclaration: ({ superClass, body }) => {
        if (superClass) 元素们.push([body.start, body.end]);
      },
      ExpressionStatement: ({ expression, start }) => {
        // `监听x();` is caught, while a method call or a call whose result is used leaves 名 empty
        // and passes.
        const 名 =
          expression.type === 'CallExpression' && expression.callee.type === 'Identifier'
            ? 名字(expression.callee)
            : '';
        if (/^(监听|订阅)./.test(名)) 丢了的.push({ 名, 处: start });
      },
    });
    return 丢了的
      .filter(({ 处 }) => 元素们.some(([起, 止]) => 起 < 处 && 处 < 止))
      .map(({ 名 }) => `${文件} never stops ${名}(…): hand what it returns to 注册清理`);
  });
}

import type { BrowserContext } from 'playwright';
import { 太新的成员, 太新的接口, 太新的选择器 } from '../scripts/newer-features.ts';

/** 拿走应用答应过的最老的浏览器还没有的；库里用到了也一样。太新的样式写法拿不走，由 `npm run check` 看着。 */
export const 只留老的 = (人: BrowserContext): Promise<unknown> =>
  人.addInitScript(
    ({ 接口们, 成员们, 选择器们 }) => {
      const 全局 = window as unknown as Record<
        string,
        Record<string, unknown> & { prototype?: Record<string, unknown> }
      >;
      for (const 接口 of 接口们) delete 全局[接口];
      for (const [接口, 成员] of 成员们) {
        const 名 = 成员.replace('_static', '');
        if (接口 === 'Window') delete 全局[名];
        if (名 === 成员) delete 全局[接口]?.prototype?.[名];
        delete 全局[接口]?.[名];
      }
      const 不认识 = new RegExp(`:(?:${选择器们.join('|')})(?![\\w-])`);
      for (const { prototype } of [Element, Document, DocumentFragment]) {
        for (const 方法 of ['matches', 'closest', 'querySelector', 'querySelectorAll']) {
          const 原来的 = Reflect.get(prototype, 方法) as ((选择器: string) => unknown) | undefined;
          if (!原来的) continue;
          Reflect.set(prototype, 方法, function (this: unknown, 选择器: string) {
            if (不认识.test(选择器)) throw new DOMException(选择器, 'SyntaxError');
            return 原来的.call(this, 选择器);
          });
        }
      }
      // 问起这几样样式就说没有，兼容层来顶上。
      const 支持 = CSS.supports;
      CSS.supports = (...问: string[]) => !/dvh|mask-image|color-mix/.test(问.join()) && Reflect.apply(支持, CSS, 问);
    },
    { 接口们: 太新的接口, 成员们: 太新的成员, 选择器们: 太新的选择器 },
  );

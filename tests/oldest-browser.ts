/*
 * Makes a current browser behave like the oldest ones the app supports. At module load it works
 * out from the MDN compatibility data which interfaces, members and selectors are too new; 只留老的
 * then hands those lists to an init script that deletes them, makes selector methods throw and
 * turns some CSS.supports answers to no.
 */
import { createRequire } from 'node:module';
import type { CompatData, Identifier } from '@mdn/browser-compat-data/types';
import type { BrowserContext } from 'playwright';
import { 最老的浏览器 } from '../scripts/oldest-browsers.ts';

const { api, css, javascript } = createRequire(import.meta.url)('@mdn/browser-compat-data') as CompatData;
const 接口们: Identifier = { ...api, ...javascript.builtins };

/**
 * "≤37" becomes 37. False, undefined and other non-numbers become Infinity, which reads as never
 * added in version_added and never removed in version_removed.
 */
const 版本 = (值: string | false | undefined) => Number.parseFloat(String(值).replace('≤', '')) || Infinity;

/**
 * Lacking it in one of the listed browsers is enough. An entry without support data is not counted
 * as too new.
 */
const 太新 = (项: Identifier | undefined): boolean =>
  Object.entries(最老的浏览器).some(([名, 哪版]) => {
    const 支持 = 项?.__compat?.support[名 as keyof typeof 最老的浏览器];
    // Support may be one range or an array of them; ranges behind a flag or prefix don't count.
    // Added in 15.4 with 15 as the oldest gives 15.4 <= 15, false, so too new.
    const 那时有 = [支持 ?? []]
      .flat()
      .some((段) => !段.flags && !段.prefix && 版本(段.version_added) <= 哪版 && 哪版 < 版本(段.version_removed));
    return 支持 !== undefined && !那时有;
  });
/** Playwright 自己离不开 `checkVisibility`。 */
const 留着的 = ['__compat', 'checkVisibility'];
const 挑太新的 = (组: Identifier | undefined) =>
  Object.keys(组 ?? {}).filter((名) => !留着的.includes(名) && 太新(组?.[名]));

/** 它们里至少有一种还没有的接口，和别的接口里还没有的成员；静态的成员，名字后面带着 `_static`。 */
const 太新的接口 = 挑太新的(接口们);
const 太新的成员 = Object.keys(接口们)
  .filter((接口) => !太新的接口.includes(接口))
  .flatMap((接口) => 挑太新的(接口们[接口]).map((成员): [接口: string, 成员: string] => [接口, 成员]));
/** `matches` 这些遇到不认识的选择器，会抛错。 */
const 太新的选择器 = 挑太新的(css.selectors);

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
        // A static name was shortened above, so it differs from 成员 and a prototype member of the
        // same name is left alone.
        if (名 === 成员) delete 全局[接口]?.prototype?.[名];
        delete 全局[接口]?.[名];
      }
      // The lookahead keeps a listed name from matching the start of a longer one.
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

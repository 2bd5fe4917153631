/*
 * Matches saved text to controls by name, or aria-label when the name is empty, so that key must
 * be unique across the blocks. Every input event rewrites the whole draft.
 */
import * as z from 'zod';
import { 草稿箱 } from '../shell/session/drafts';

type 控件 = HTMLInputElement | HTMLTextAreaElement | HTMLSelectElement;

/**
 * 表单里写到一半的字：手机收走应用以后，再打开同一张（`哪一张`）还在，只要它起初的样子没有变。
 * 只留人改过的几处。`记下` 留住此刻的样子；人自己关上了，就 `忘掉`。
 */
export function 留住写到一半的(哪一张: string, ...各块: HTMLElement[]): { 记下(): void; 忘掉(): void } {
  const 控件们 = 各块.flatMap((块) => [...块.querySelectorAll<控件>('input:not([type="file"]), textarea, select')]);
  // Taken before the draft is restored; otherwise restored text would count as untouched and the
  // next 记下 would drop it.
  const 起初 = 控件们.map(({ value }) => value);
  const 箱 = new 草稿箱(哪一张, z.record(z.string(), z.string()), 起初);
  for (const [名, 值] of Object.entries(箱.读() ?? {})) {
    const 控件 = 控件们.find(({ name, ariaLabel }) => 名 === (name || ariaLabel));
    if (控件) 控件.value = 值;
  }
  const 记下 = () => {
    const 改过的 = 控件们.filter(({ value }, 序) => value !== 起初[序]);
    箱.写(改过的.length > 0 ? Object.fromEntries(改过的.map((它) => [它.name || 它.ariaLabel, 它.value])) : null);
  };
  for (const 块 of 各块) 块.addEventListener('input', 记下);
  return { 记下, 忘掉: () => 箱.写(null) };
}

/**
 * Small helpers for plain data: merging objects, testing depth, keeping a bounded map and joining
 * columns. They share no state, and 记到最后 is the only one that changes its argument.
 */
type 普通对象 = Record<string, unknown>;

function 是普通对象(值: unknown): 值 is 普通对象 {
  // Arrays, class instances and objects without a prototype fail this test, so a merge replaces
  // them whole.
  return typeof 值 === 'object' && 值 !== null && Object.getPrototypeOf(值) === Object.prototype;
}

/** 给出新对象，两边都不改；一边不是普通对象时以 `覆盖` 为准。 */
export function 普通对象深合并(基础: unknown, 覆盖: unknown): unknown {
  if (!是普通对象(基础) || !是普通对象(覆盖)) return 覆盖;
  const 新值们 = Object.entries(覆盖).map(([键, 值]) => [
    键,
    Object.hasOwn(基础, 键) ? 普通对象深合并(基础[键], 值) : 值,
  ]);
  return { ...基础, ...Object.fromEntries(新值们) };
}

/** 一层层地数，不递归：外面送来的可能有几百万层。 */
export function 比这更深(值: unknown, 层数: number): boolean {
  const 是容器 = (项: unknown): 项 is object => typeof 项 === 'object' && 项 !== null;
  let 这一层 = [值].filter(是容器);
  // With 层数 1, {a: {}} leaves {} after one round and the answer is true; {a: 1} leaves nothing and
  // gives false.
  for (let 层 = 0; 层 < 层数 && 这一层.length > 0; 层++) {
    这一层 = 这一层.flatMap((项) => Object.values(项).filter(是容器));
  }
  return 这一层.length > 0;
}

/** 放在最后；多过了，就忘掉最早的。 */
export function 记到最后<值>(表: Map<string, 值>, 键: string, 值: 值, 最多: number): 值 {
  // Setting an existing key keeps its old place in a Map, so it is deleted first to move it to the
  // end.
  表.delete(键);
  表.set(键, 值);
  const [最早的] = 表.keys();
  if (表.size > 最多 && 最早的 !== undefined) 表.delete(最早的);
  return 值;
}

/** 把几列拼成一行行，短的列后面空着。 */
export function 数组合并(...列们: readonly (readonly unknown[])[]): unknown[][] {
  // The 0 covers a call without columns, where Math.max would give -Infinity.
  const 行数 = Math.max(0, ...列们.map((列) => 列.length));
  return Array.from({ length: 行数 }, (_, 行) => 列们.map((列) => 列[行]));
}

export const 构造元组 = <const 值 extends readonly unknown[]>(值: 值): 值 => 值;

export const 构造对象 = <键 extends string, 值>(键: 键, 值: 值): Record<键, 值> => ({ [键]: 值 }) as Record<键, 值>;

/** 不等于任何别的值的标记。 */
export const EXPORT_TYPE = Symbol('EXPORT_TYPE');

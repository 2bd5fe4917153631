/*
 * Reads loosely written data against a zod schema, repairing before dropping. 尽量读出 parses in a
 * loop: 摊开 turns issues into single paths, 换写法 tries null for missing members and other spellings,
 * and only when nothing changed does 去掉 remove members or list items. Repairs work on a clone, so
 * the caller's input stays untouched.
 */
import * as z from 'zod';
import { 获得网页日志 } from './log';

/**
 * 写作模式的说明，例如 `z.number().max(10, 要紧)`：它读不出时，带着它的那一项也不算数，
 * 免得剩下的看起来一切都好。
 */
export const 要紧 = '要紧';

/** 没有就是 null 的文字：有的服务写成 ""。空着也是一种回答的不用它。 */
export const 或无 = z.nullable(z.string()).transform((文字) => 文字 || null);

type 位置 = readonly PropertyKey[];
type 问题 = z.core.$ZodIssue;

const 取 = (值: unknown, 路: 位置): unknown =>
  路.reduce<unknown>((里面, 键) => (里面 as Record<PropertyKey, unknown> | null | undefined)?.[键], 值);

/** 几种样子都对不上时，说的是成员缺得最少的那一种。 */
function 摊开(问题: 问题, 值: unknown): 问题[] {
  if (问题.code === 'unrecognized_keys') return 问题.keys.map((键) => ({ ...问题, path: [...问题.path, 键] }));
  if (问题.code !== 'invalid_union' || 问题.errors.length === 0) return [问题];
  // Counts a variant's direct members that the value lacks. A variant missing one is preferred to
  // one missing two, and ties keep the schema's order.
  const 缺几样 = (一种: 问题[]) =>
    一种.filter(({ path }) => path.length === 1 && 取(值, [...问题.path, ...path]) === undefined).length;
  const [最像的 = []] = [...问题.errors].sort((甲, 乙) => 缺几样(甲) - 缺几样(乙));
  return 最像的.flatMap((一个) => 摊开({ ...一个, path: [...问题.path, ...一个.path] }, 值));
}

/** 该去掉哪里：读不出的成员；少了的、要紧的，就是它所在的那一项。没有可去的答 null。 */
function 该去掉的({ path, message }: 问题, 值: unknown): 位置 | null {
  const 这里 = 取(值, path);
  if (path.length > 0 && 这里 !== undefined && (message !== 要紧 || 这里 === null)) return path;
  // Finds the nearest enclosing list item, not counting the last step of the path: ['days', 0, 2,
  // 'id'] gives ['days', 0, 2]. Outside a list there is nothing to drop.
  const 列表里的 = path.findLastIndex((键, 序) => 序 < path.length - 1 && typeof 键 === 'number');
  return 列表里的 < 0 ? null : path.slice(0, 列表里的 + 1);
}

/** 要的 → 来的：说的是同一件事，只是写法不同。说不准的（“一碗”）成了 NaN，再看要不要得。 */
const 写法们: Record<string, (来的: unknown, 名: string) => unknown> = {
  number: (来的) => {
    if (typeof 来的 !== 'string') return undefined;
    // ISO text becomes milliseconds and ' 12 ' becomes 12. Blank text needs the explicit NaN,
    // because Number('') is 0 and would pass as a real amount.
    return /^\d{4}-\d\d-\d\dT/.test(来的) ? Date.parse(来的) : Number(来的.trim() || Number.NaN);
  },
  int: (来的) => (typeof 来的 === 'number' ? Math.round(来的) : undefined),
  // 时刻叫 …At；超出历法的不是时刻。
  string: (来的, 名) =>
    typeof 来的 === 'number' && 名.endsWith('At') && Math.abs(来的) <= 8.64e15
      ? new Date(来的).toISOString()
      : undefined,
};

/** 答换了没有。少了的先当作空着，一处只当一次：空着也不行，才是真的少了。 */
function 换写法(值: unknown, 问题们: readonly 问题[], 当过空的: WeakMap<object, Set<PropertyKey>>): boolean {
  const 换了的 = 问题们.filter((问题) => {
    const 名 = 问题.path.at(-1);
    const 层 = 取(值, 问题.path.slice(0, -1)) as Record<PropertyKey, unknown> | undefined;
    if (名 === undefined || !层) return false;
    const 当过 = 当过空的.get(层) ?? new Set();
    // Without 当过, a member that rejects null would be filled, deleted and filled again forever.
    // Remembering it per containing object lets the next round treat it as truly missing and drop
    // the enclosing item.
    const 少了 = 层[名] === undefined && !Array.isArray(层) && !当过.has(名);
    if (少了) 当过空的.set(层, 当过.add(名));
    const 换成的 = 少了 ? null : 问题.code === 'invalid_type' ? 写法们[问题.expected]?.(层[名], String(名)) : undefined;
    if (换成的 !== undefined) 层[名] = 换成的;
    return 换成的 !== undefined;
  });
  return 换了的.length > 0;
}

function 去掉(值: unknown, 位置们: readonly 位置[]): void {
  const 列表们 = new Set<unknown[]>();
  for (const 路 of 位置们) {
    const 这层 = 取(值, 路.slice(0, -1)) as Record<PropertyKey, unknown> | undefined;
    const 键 = 路.at(-1) as PropertyKey;
    // 后面的几项还要凭序号找，所以先空着。
    if (Array.isArray(这层)) {
      这层[键 as number] = undefined;
      列表们.add(这层);
    } else if (这层) delete 这层[键];
  }
  // The gaps are closed once all paths are handled, in the same array object, so its parent needs
  // no update.
  for (const 列表 of 列表们) 列表.splice(0, 列表.length, ...列表.filter((项) => 项 !== undefined));
}

/**
 * 读给人看的东西：有不认得的值，就去掉那个成员；没有它不行，就去掉列表里的那一项；还不行才算读不出。
 * 整份写回去的不能从这里读：去掉的就丢了。读不出就没有 `值`。
 */
export function 尽量读出<模式 extends z.ZodType>(
  模式: 模式,
  原来的: unknown,
  只去空的 = false,
): { 值?: z.output<模式>; 去掉的: string[] } {
  let 结果 = 模式.safeParse(原来的);
  const 去掉的: string[] = [];
  const 值 = 结果.success ? 原来的 : structuredClone(原来的);
  const 当过空的 = new WeakMap();
  while (!结果.success) {
    const 问题们 = 结果.error.issues.flatMap((问题) => 摊开(问题, 值));
    if (!换写法(值, 问题们, 当过空的)) {
      const 位置们 = 问题们.map((问题) => 该去掉的(问题, 值));
      // 只记下是哪里，不记人的话。
      去掉的.push(...问题们.map(({ path, code }) => `${path.map(String).join('.')} ${code}`));
      // One issue with no removable place ends the reading without 值. With 只去空的, a place holding
      // anything but null does the same.
      if (!位置们.every((路) => 路 && (!只去空的 || 取(值, 路) === null))) return { 去掉的 };
      去掉(值, 位置们 as 位置[]);
    }
    结果 = 模式.safeParse(值);
  }
  return { 值: 结果.data, 去掉的 };
}

/** 读不出答 undefined。略过了什么，记在日志里。 */
export function 读给人看<模式 extends z.ZodType>(来处: string, 模式: 模式, 值: unknown): z.output<模式> | undefined {
  const { 值: 读出的, 去掉的 } = 尽量读出(模式, 值);
  if (去掉的.length > 0) void 获得网页日志().warn('有读不懂的', 来处, 去掉的);
  return 读出的;
}

/**
 * 里面有一处读不出，就整个算读不出：只露一半的提醒，比没有更容易当真。空着的一项里什么也没有，不算。
 * 连没有它也不行的，说明写 `要紧`。
 */
export const 整个 = <值, 写下的>(模式: z.ZodType<值, 写下的>, 说明 = '读不全') =>
  z.unknown().transform((原来的, { issues }) => {
    // Only nulls may be removed here. On failure 说明 becomes the issue's message, which is how 要紧
    // reaches the check in 该去掉的 during an outer reading.
    const { 值 } = 尽量读出(模式, 原来的, true);
    if (值 !== undefined) return 值;
    issues.push({ code: 'custom', message: 说明, input: 原来的 });
    return z.NEVER;
  }) as unknown as z.ZodType<值, 写下的>;

/*
 * Keeps the fault rules in memory, newest first, and hands out the first one that matches a path
 * while counting down its remaining uses.
 */
import * as z from 'zod';
import { 应用前缀 } from '../../../web/toolkit/contracts/api/contract';
import { 故障参数模式, 故障名们 } from './faults';

/** 路径可以省掉 `/api/project/vorbel/`，也可以用 `*` 结尾，管住它下面的所有路径。 */
export const 规则模式 = z.object({
  path: z
    .string()
    .min(1)
    .transform((路径) => (/^[/*]/.test(路径) ? 路径 : 应用前缀 + 路径)),
  fault: z.enum(故障名们),
  /** 管接下来的几个请求；不给就一直管到清除。 */
  times: z.int().positive().optional(),
  /** 先等这么多毫秒。 */
  delay: z.int().min(0).max(600_000).optional(),
  ...故障参数模式.shape,
});
export type 规则 = z.infer<typeof 规则模式>;

let 规则们: readonly 规则[] = [];

export const 列出规则 = (): readonly 规则[] => 规则们;

/** 后加的先看。 */
export function 添加规则(规则: 规则): void {
  规则们 = [规则, ...规则们];
}

/** 给了路径，就只清除写给它的。 */
export function 清除规则(路径?: string): void {
  规则们 = 路径 === undefined ? [] : 规则们.filter(({ path }) => path !== 路径);
}

const 管得着 = (规则: 规则, 路径: string) =>
  规则.path.endsWith('*') ? 路径.startsWith(规则.path.slice(0, -1)) : 路径 === 规则.path;

/** 找到管这个请求的规则，并用掉它的一次。 */
export function 取用规则(路径: string): 规则 | undefined {
  const 找到 = 规则们.find((规则) => 管得着(规则, 路径));
  if (找到?.times === undefined) return 找到;
  // The list gets a copy, so the caller's rule keeps its old count. With times 2, the first match
  // returns 2 and stores 1; the second returns 1 and removes the rule.
  const 剩下 = { ...找到, times: 找到.times - 1 };
  规则们 = 规则们.flatMap((规则) => (规则 !== 找到 ? 规则 : 剩下.times > 0 ? 剩下 : []));
  return 找到;
}

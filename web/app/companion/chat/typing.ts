/**
 * Computes the frames of a typing effect: given the shown text and its target, returns the next
 * prefix to show.
 */
export const 打字间隔毫秒 = 28;

/** 按 UTF-16 截断会把一个表情切成两半。 */
export const 去掉半个字 = (文字: string): string => 文字.replace(/[\ud800-\udbff]$/, '');

/** 留下和目标相同的开头，再露出剩下的十二分之一：长的追得快，短的打得匀。 */
export function 再打一步(已显示: string, 目标: string): string {
  let 留下 = 0;
  while (留下 < 已显示.length && 已显示[留下] === 目标[留下]) 留下 += 1;
  // With 5 of 29 units matching, 24 remain, so 2 more appear and 到 is 7.
  const 到 = 留下 + Math.max(1, Math.ceil((目标.length - 留下) / 12));
  const 文字 = 目标.slice(0, 到);
  return 去掉半个字(文字) === 文字 ? 文字 : 目标.slice(0, 到 + 1);
}

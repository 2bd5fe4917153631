/*
 * Cuts text into plain strings and glossary entries, remembering across calls which terms were
 * already marked.
 */
import type { 术语条目 } from '../../../toolkit/contracts/guide-document';

export type 片段 = string | 术语条目;

/** 画一遍说明书用一个：每个术语只在第一次出现的地方标出来。 */
export function 创建术语切分器(术语们: readonly 术语条目[]): (分区: string, 文字: string) => 片段[] {
  const 标过的 = new Set<string>();
  const 切过的 = new Map<string, 片段[]>();
  // Longer terms go first, so 皮肤屏障 is taken whole before 屏障 can match inside it.
  const 长的在前 = 术语们.filter(({ term }) => term).sort((甲, 乙) => 乙.term.length - 甲.term.length);
  return (分区, 文字) => {
    const 键 = `${分区}\0${文字}`;
    // Drawing the same text again must return the earlier pieces; cutting it afresh would find its
    // terms already used and lose the marks.
    const 记得的 = 切过的.get(键);
    if (记得的) return 记得的;
    const 片段们: 片段[] = [文字];
    for (const 条目 of 长的在前) {
      if (!条目.sections.includes(分区) || 标过的.has(条目.term)) continue;
      const 第几段 = 片段们.findIndex((段) => typeof 段 === 'string' && 段.includes(条目.term));
      const 段 = 片段们[第几段];
      if (typeof 段 !== 'string') continue;
      const 位置 = 段.indexOf(条目.term);
      片段们.splice(第几段, 1, ...[段.slice(0, 位置), 条目, 段.slice(位置 + 条目.term.length)].filter(Boolean));
      标过的.add(条目.term);
    }
    切过的.set(键, 片段们);
    return 片段们;
  };
}

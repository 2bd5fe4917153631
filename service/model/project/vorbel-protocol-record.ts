import { type 记录值, 记录值模式 } from '../../../web/toolkit/contracts/plan-document';

export const 解析记录值列 = (文本: string | null): 记录值 | null =>
  文本 === null ? null : 记录值模式.parse(JSON.parse(文本));

export const 编码记录值列 = (值: unknown): string | null => (值 === null ? null : JSON.stringify(记录值模式.parse(值)));

/** 最近一次记下的入睡时间；同时记下的以靠前的为准。 */
export function 最近入睡时间(记录们: readonly 记录值[]): string | null {
  let 最近: Extract<记录值, { kind: 'sleep' }> | undefined;
  for (const 记录 of 记录们) {
    if (记录.kind === 'sleep' && (!最近 || 记录.savedAt > 最近.savedAt)) 最近 = 记录;
  }
  return 最近?.bedtime ?? null;
}

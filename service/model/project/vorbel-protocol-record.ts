/*
 * Converts a record value to and from nullable JSON text, validating it both ways.
 */
import { type 记录值, 记录值模式 } from '../../../web/toolkit/contracts/plan-document';

export const 解析记录值列 = (文本: string | null): 记录值 | null =>
  文本 === null ? null : 记录值模式.parse(JSON.parse(文本));

export const 编码记录值列 = (值: unknown): string | null => (值 === null ? null : JSON.stringify(记录值模式.parse(值)));

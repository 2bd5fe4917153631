/*
 * Binds the flow texts to a translator and derives its key type.
 */
import { 带上固定词条 } from '../../../toolkit/texts';
import { 流程词条 } from '../../../toolkit/texts/tables/flow';

export const { 翻译固定文案 } = 带上固定词条(流程词条);
export type 流程文案键 = Parameters<typeof 翻译固定文案>[0];

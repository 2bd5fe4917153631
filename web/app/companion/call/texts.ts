/*
 * Binds the chat text table to a lookup function and derives the allowed keys from it.
 */
import { 带上固定词条 } from '../../../toolkit/texts';
import { 聊天词条 } from '../../../toolkit/texts/tables/chat';

export const { 翻译固定文案 } = 带上固定词条(聊天词条);
export type 通话文案键 = Parameters<typeof 翻译固定文案>[0];

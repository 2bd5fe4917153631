/*
 * Binds the fixed-text translator to the nest's own word table.
 */
import { 带上固定词条 } from '../../toolkit/texts';
import { 小窝词条 } from '../../toolkit/texts/tables/nest';

export const { 翻译固定文案 } = 带上固定词条(小窝词条);
export type 小窝词条键 = keyof typeof 小窝词条;

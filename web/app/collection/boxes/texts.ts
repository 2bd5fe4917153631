/*
 * Ties the fixed-text lookup to the cabinet's word table.
 */
import { 带上固定词条 } from '../../../toolkit/texts';
import { 展柜词条 } from '../../../toolkit/texts/tables/cabinet';

export const { 翻译固定文案 } = 带上固定词条(展柜词条);

import { 填入文案, 带上固定词条 } from '../../../toolkit/texts';
import { 展柜词条 } from '../../../toolkit/texts/tables/cabinet';

export const { 翻译固定文案 } = 带上固定词条(展柜词条);

export const 填词条 = (键: keyof typeof 展柜词条, 值们: Record<string, string | number>): string =>
  填入文案(翻译固定文案(键), 值们);

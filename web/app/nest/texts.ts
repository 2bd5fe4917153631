import { 填入文案, 带上固定词条 } from '../../toolkit/texts';
import { 小窝词条 } from '../../toolkit/texts/tables/nest';

export const { 翻译固定文案 } = 带上固定词条(小窝词条);
export type 小窝词条键 = keyof typeof 小窝词条;

export const 填词条 = (键: 小窝词条键, 值们: Record<string, string | number>): string =>
  填入文案(翻译固定文案(键), 值们);

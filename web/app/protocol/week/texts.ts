/*
 * Binds the honest-record and skin-log wording to one 翻译固定文案.
 */
import { 带上固定词条 } from '../../../toolkit/texts';
import { 如实记录词条 } from '../../../toolkit/texts/tables/honest-record';
import { 肤质记录词条 } from '../../../toolkit/texts/tables/skin-log';

export const { 翻译固定文案 } = 带上固定词条(如实记录词条, 肤质记录词条);

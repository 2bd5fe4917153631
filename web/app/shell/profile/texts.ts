/*
 * Binds the body data wording to one translator for this folder.
 */
import { 带上固定词条 } from '../../../toolkit/texts';
import { 身体数据词条 } from '../../../toolkit/texts/tables/body-data';

export const { 翻译固定文案 } = 带上固定词条(身体数据词条);

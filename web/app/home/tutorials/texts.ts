/*
 * Joins two shared text tables into the translator used by these tutorials.
 */
import { 带上固定词条 } from '../../../toolkit/texts';
import { 用到才教词条 } from '../../../toolkit/texts/tables/first-use';
import { 移动词条 } from '../../../toolkit/texts/tables/mobile';

export const { 翻译固定文案 } = 带上固定词条(移动词条, 用到才教词条);

/*
 * Binds the body-data, habit and onboarding text tables into one pair of translation functions.
 */
import { 带上固定词条 } from '../../../toolkit/texts';
import { 身体数据词条 } from '../../../toolkit/texts/tables/body-data';
import { 习惯词条 } from '../../../toolkit/texts/tables/habits';
import { 新手引导词条 } from '../../../toolkit/texts/tables/onboarding';

export const { 翻译固定文案, 翻译已登记原文 } = 带上固定词条(身体数据词条, 习惯词条, 新手引导词条);

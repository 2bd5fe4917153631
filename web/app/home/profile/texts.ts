/*
 * Binds five fixed text tables to one pair of translation functions, so code importing from here
 * can look up wording from those tables together.
 */
import { 带上固定词条 } from '../../../toolkit/texts';
import { 身体数据词条 } from '../../../toolkit/texts/tables/body-data';
import { 体验优化词条 } from '../../../toolkit/texts/tables/experience';
import { 习惯词条 } from '../../../toolkit/texts/tables/habits';
import { 档案词条 } from '../../../toolkit/texts/tables/profile';
import { 设置词条 } from '../../../toolkit/texts/tables/settings';

export const { 翻译固定文案, 翻译已登记原文 } = 带上固定词条(身体数据词条, 习惯词条, 设置词条, 体验优化词条, 档案词条);

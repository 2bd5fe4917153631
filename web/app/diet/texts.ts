/*
 * Binds the diet pages' translation functions to their own word tables, so those pages import them
 * from one place.
 */
import { 带上固定词条, 带上项目词条 } from '../../toolkit/texts';
import { 身体数据词条 } from '../../toolkit/texts/tables/body-data';
import { 饮食词条 } from '../../toolkit/texts/tables/diet';
import { 如实记录词条 } from '../../toolkit/texts/tables/honest-record';
import { 饮食项目词条 } from '../../toolkit/texts/tables/project-diet';

export const { 翻译固定文案 } = 带上固定词条(如实记录词条, 身体数据词条, 饮食词条);
export const { 翻译项目词条, 翻译项目数量 } = 带上项目词条(饮食项目词条);

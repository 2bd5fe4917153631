import { 带上固定词条, 带上项目词条 } from '../../../toolkit/texts';
import { 饮食词条 } from '../../../toolkit/texts/tables/diet';
import { 饮食项目词条 } from '../../../toolkit/texts/tables/project-diet';

export const { 翻译固定文案 } = 带上固定词条(饮食词条);
export const { 翻译项目词条 } = 带上项目词条(饮食项目词条);
export type 项目词条键 = Parameters<typeof 翻译项目词条>[0];

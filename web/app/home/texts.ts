/*
 * Binds the home page's wording tables to its translation functions for project terms, counts and
 * fixed texts.
 */
import { 带上固定词条, 带上项目词条 } from '../../toolkit/texts';
import { 公告词条 } from '../../toolkit/texts/tables/announcement';
import { 移动词条 } from '../../toolkit/texts/tables/mobile';
import { 首页项目词条 } from '../../toolkit/texts/tables/project-home';

export const { 翻译项目词条, 翻译项目数量 } = 带上项目词条(首页项目词条, 公告词条);
export const { 翻译固定文案 } = 带上固定词条(移动词条);

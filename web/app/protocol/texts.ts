/*
 * Binds the shared translators to the word tables for records, skin guide and plan items.
 */
import { 带上固定词条, 带上项目词条 } from '../../toolkit/texts';
import { 如实记录词条 } from '../../toolkit/texts/tables/honest-record';
import { 协议项目词条 } from '../../toolkit/texts/tables/project-plan';
import { 说明书词条 } from '../../toolkit/texts/tables/skin-guide';

export const { 翻译固定文案 } = 带上固定词条(如实记录词条, 说明书词条);
export const { 翻译项目词条, 翻译项目姓名 } = 带上项目词条(协议项目词条);

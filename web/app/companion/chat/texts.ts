/*
 * Binds two translators for chat code, one over chat and progress phrases, the other over home and
 * chat project phrases.
 */
import { 带上固定词条, 带上项目词条 } from '../../../toolkit/texts';
import { 聊天词条 } from '../../../toolkit/texts/tables/chat';
import { 过程状态词条 } from '../../../toolkit/texts/tables/chat-progress';
import { 聊天项目词条 } from '../../../toolkit/texts/tables/project-chat';
import { 首页项目词条 } from '../../../toolkit/texts/tables/project-home';

export const { 翻译固定文案 } = 带上固定词条(聊天词条, 过程状态词条);
export const { 翻译项目词条 } = 带上项目词条(首页项目词条, 聊天项目词条);

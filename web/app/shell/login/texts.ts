/*
 * Binds the login word table to its translator, whose first parameter supplies the key type.
 */
import { 带上项目词条 } from '../../../toolkit/texts';
import { 登录项目词条 } from '../../../toolkit/texts/tables/project-login';

export const { 翻译项目词条 } = 带上项目词条(登录项目词条);
export type 项目词条键 = Parameters<typeof 翻译项目词条>[0];

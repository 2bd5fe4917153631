import { 带上项目词条 } from '../../toolkit/texts';
import { 首页项目词条 } from '../../toolkit/texts/tables/project-home';

export const { 翻译项目词条, 翻译项目数量 } = 带上项目词条(首页项目词条);

import { 带上固定词条 } from '../../../toolkit/texts';
import { 新手引导词条 } from '../../../toolkit/texts/tables/onboarding';

export const { 翻译固定文案 } = 带上固定词条(新手引导词条);

import { 带上固定词条 } from '../../../toolkit/texts';
import { 相机词条 } from '../../../toolkit/texts/tables/camera';
import { 用到才教词条 } from '../../../toolkit/texts/tables/first-use';

/** 单放一处：只看看架子的人不用下载这张表。 */
export const { 翻译固定文案 } = 带上固定词条(相机词条, 用到才教词条);

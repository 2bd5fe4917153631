/*
 * Supplies the camera's wording: a lookup for fixed phrases bound to the camera table, and the
 * small line, centre prompt and hint for each step of two-sided capture.
 */
import { 双语, 带上固定词条 } from '../../../toolkit/texts';
import { 相机词条 } from '../../../toolkit/texts/tables/camera';

export const { 翻译固定文案 } = 带上固定词条(相机词条);

/** 拍产品的两步各说什么。 */
export const 步骤文案 = (步骤: 1 | 2) =>
  步骤 === 1
    ? {
        小字: 双语('第 1 步，共 2 步', 'Step 1 of 2'),
        中央: 双语('先拍正面', 'Front first'),
        提示: 翻译固定文案('请让产品正面和文字清晰入镜'),
      }
    : {
        小字: 双语('第 2 步，共 2 步', 'Step 2 of 2'),
        中央: 双语('翻过来，拍成分表', 'Turn it over'),
        提示: 双语('请让背面的成分表清晰入镜', 'Keep the ingredient list clearly in view'),
      };

/*
 * Builds 翻译固定文案 from the camera and skin-test text tables.
 */
import { 带上固定词条 } from '../../../toolkit/texts';
import { 相机词条 } from '../../../toolkit/texts/tables/camera';
import { 测肤词条 } from '../../../toolkit/texts/tables/skin-test';

export const { 翻译固定文案 } = 带上固定词条(相机词条, 测肤词条);

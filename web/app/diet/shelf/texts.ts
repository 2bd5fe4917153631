/*
 * Supplies the shelf's wording and converts product categories between the stored Chinese value
 * and the text people read. Both conversions search one list of pairs, rebuilt on each call, so
 * reading and writing stay in step. Values outside the list pass through unchanged in both
 * directions.
 */
import { type 护肤品类别, 护肤品类别模式 } from '../../../toolkit/contracts/guide-document';
import { 双语, 带上固定词条, 带上项目词条 } from '../../../toolkit/texts';
import { 相机词条 } from '../../../toolkit/texts/tables/camera';
import { 装备词条 } from '../../../toolkit/texts/tables/gear';
import { 搭配规则词条 } from '../../../toolkit/texts/tables/pairing';
import { 装备项目词条 } from '../../../toolkit/texts/tables/project-gear';
import { 护肤品类别文案 } from '../../protocol/guide/labels';

export const { 翻译固定文案, 翻译已登记原文 } = 带上固定词条(相机词条, 搭配规则词条, 装备词条);
export const { 翻译项目词条, 翻译项目数量 } = 带上项目词条(装备项目词条);

/**
 * Also forms the last pair in the category list, so a supplement label converts back to 补剂.
 */
export const 补剂文案 = (): string => 双语('补剂', 'Supplement');
/** 单独写在产品下面，“水”和“功效”看不懂。 */
const 中文说法: Partial<Record<护肤品类别, string>> = { 水: '爽肤水', 功效: '功效护理' };
/** 说明书靠这些中文的类别排步骤：给人看的是这里的说法，存的还是原文。 */
const 类别们 = (): (readonly [存的: string, 看的: string])[] => [
  ...护肤品类别模式.options.map((类别) => [类别, 双语(中文说法[类别] ?? 类别, 护肤品类别文案(类别))] as const),
  ['补剂', 补剂文案()],
];
/**
 * With the Chinese wording, the stored 水 is shown as 爽肤水; a category without its own entry in 中文说法
 * is shown as itself.
 */
export const 功效文案 = (存的: string): string => 类别们().find(([原文]) => 原文 === 存的)?.[1] ?? 存的;
/**
 * The way back: 爽肤水 becomes 水 again, and letter case is ignored. Typing the bare 水 also works,
 * because an unmatched text is returned as it was written.
 */
export const 功效原文 = (写的: string): string =>
  类别们().find(([, 译文]) => 译文.toLowerCase() === 写的.toLowerCase())?.[0] ?? 写的;

export const 没读到成分文案 = (): string =>
  双语(
    '没读到成分，换个角度再拍一张，或者手动填写',
    'No ingredients could be read. Try another photo, or type them in.',
  );
export const 成分表已存文案 = (): string =>
  双语('成分表存好了，下次生成计划时会排进去', 'Ingredient list saved. It will be part of your next plan.');

/*
 * Derives the paths of doll models, costumes, silhouettes and cards from the catalogue ids, with
 * one function per kind of file. 列出玩偶文件 runs the same functions over the whole catalogue, so the
 * list and the single paths cannot drift apart.
 */
import { 全部系列, 全部绒豆模型配置, type 绒豆条目 } from '../contracts/collectibles.ts';

// 玩偶的文件跟着目录走，一个系列一个文件夹；不放进总表，首屏才不必带上整本目录。路径都相对 public/。

const 语言尾 = (英文: boolean) => (英文 ? '-en' : '');

export const 模型路径 = (系列id: string, 绒豆id: string) => `models/${系列id}/${绒豆id}.glb`;
export const 装扮路径 = (系列id: string, 绒豆id: string) => `models/${系列id}/${绒豆id}-cut.glb`;
export const 剪影路径 = (系列id: string, 绒豆id: string) => `images/silhouettes/${系列id}/${绒豆id}.webp`;
export const 卡背路径 = (系列id: string, 英文: boolean) => `images/cards/${系列id}/card-back${语言尾(英文)}.webp`;
/**
 * The number is padded to two digits: 序号 7 with id x, in English and small, ends in
 * card-07-x-en-s.webp.
 */
export const 卡片路径 = (系列id: string, { id, 序号 }: 绒豆条目, 英文: boolean, 小: boolean) =>
  `images/cards/${系列id}/card-${String(序号).padStart(2, '0')}-${id}${语言尾(英文)}${小 ? '-s' : ''}.webp`;

/**
 * The inner flatMap accepts one path or a list of them per doll.
 */
const 每只 = (路径们: (系列id: string, 条目: 绒豆条目) => string | string[]) =>
  全部系列.flatMap(({ id, 绒豆 }) => 绒豆.flatMap((条目) => 路径们(id, 条目)));
/**
 * Serves for both the language and the size flag, giving 2 × 2 = 4 cards per doll and 2 backs per
 * series.
 */
const 两种 = [false, true];

/** 目录要求有的全部文件，按种类。 */
export const 列出玩偶文件 = () => ({
  玩偶模型: 每只((系列id, { id }) => 模型路径(系列id, id)),
  装扮模型: 全部绒豆模型配置.map(({ 系列id, 绒豆id }) => 装扮路径(系列id, 绒豆id)),
  玩偶卡: 每只((系列id, 条目) => 两种.flatMap((英文) => 两种.map((小) => 卡片路径(系列id, 条目, 英文, 小)))),
  卡背: 全部系列.flatMap(({ id }) => 两种.map((英文) => 卡背路径(id, 英文))),
  剪影: 每只((系列id, { id }) => 剪影路径(系列id, id)),
});

/*
 * Builds picture addresses for the cabinet screen, plus the frame coordinates where some of them
 * are laid. Card slots follow a series' catalogue order, so reordering that catalogue moves the
 * cards.
 */
import { type 素材名, 素材地址 } from '../../../toolkit/assets';
import { 取系列目录 } from '../../../toolkit/contracts/collectibles';
import { 柜体, type 视窗 } from './stage/frame';

/** 两张都铺满 1170 × 2100 的画框。房间是整个柜子，三维场景的反光也从它取色。 */
export const 取展柜图层 = (系列id: string) => ({
  房间: 素材地址('展柜', 系列id as 素材名<'展柜'>),
  灯光: 素材地址('展柜灯光', 系列id as 素材名<'展柜灯光'>),
});

export const 展厅图 = (深色: boolean) => 素材地址('展厅', 深色 ? '深色' : '浅色');

/** 盖布搭在柜顶上，垂过橱窗；下面的卡架露在外面。 */
export const 盖布框: 视窗 = { x: 31, y: 290, 宽: 1110, 高: 920 };
export const 盖布图 = 素材地址('展柜遮盖', '盖布');

/** 铺满画框的三张暗层：橱窗里的、盖布下摆投下的、卡架上的。 */
export const 暗层图 = {
  敞开: 素材地址('展柜遮盖', '暗敞开'),
  盖着: 素材地址('展柜遮盖', '暗盖着'),
  共用: 素材地址('展柜遮盖', '暗共用'),
};

export const 卡架框: 视窗 = { x: 88, y: 1206, 宽: 996, 高: 456 };

/** 卡架上的一格：剪影的点击框也就是它的图该占的地方。 */
export type 卡位 = { 绒豆id: string; 左: number; 上: number; 剪影: 视窗; 小卡: 视窗 };

const 每行 = 6;
const [格宽, 格高] = [160, 218];
const 围着 = (x: number, y: number, 宽: number, 高: number): 视窗 => ({ x: x - 宽 / 2, y: y - 高 / 2, 宽, 高 });

/** 按玩偶的序号。 */
export const 取卡位们 = (系列id: string): 卡位[] =>
  取系列目录(系列id).绒豆.map(({ id }, 序) => {
    // Six columns are centred on the cabinet: 序 0 sits 2.5 × 160 = 400 left of its middle, 序 5
    // sits 400 right. Rows centre at 1325 and 1543; a third would pass the rack's bottom at 1662.
    const x = 柜体.x + 柜体.宽 / 2 + ((序 % 每行) - (每行 - 1) / 2) * 格宽;
    const y = 卡架框.y + 卡架框.高 / 2 + (Math.floor(序 / 每行) - 0.5) * 格高;
    const 剪影 = 围着(x, y, 115, 115);
    return { 绒豆id: id, 左: 剪影.x + 21.5, 上: 剪影.y + 11, 剪影, 小卡: 围着(x, y, 120, 180) };
  });

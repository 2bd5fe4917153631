/*
 * Maps each asset family to the function that draws its files. Most entries come from one builder,
 * which lists the family's names, keeps the wanted ones, calls a page function for each and pairs
 * the bytes with the asset's path. Drawing goes one picture at a time on the shared easel.
 */
import { 列出素材, type 素材名, type 素材族名, 素材路径 } from '../web/toolkit/assets/index.ts';
import type { 产物, 画架 } from './easel.ts';
import { 画五官 } from './faces.ts';
import { 画标记 } from './marks.ts';
import { 画像素图集 } from './pixels.ts';
import { 画声音 } from './sounds/index.ts';

const 物件边长 = 56 * 3;
const 风景边长 = 220 * 3;
const 肤况边长 = 165 * 3;
const 大卡宽 = 768;
const 小卡宽 = 256;

/** 慢的族可以只画其中几张。 */
type 挑选 = (名: string) => boolean;

/** 在画架上逐个画出一族里的图。 */
const 逐个画 =
  <族 extends 素材族名>(族: 族, 模块: string, 函数: string, 参数: (名: 素材名<族>) => unknown[]) =>
  async (架: 画架, 要: 挑选): Promise<产物[]> => {
    const 产物们: 产物[] = [];
    for (const 名 of 列出素材(族).filter(要)) {
      产物们.push({ 路径: 素材路径(族, 名), 内容: await 架.画图(模块, 函数, ...参数(名)) });
    }
    return 产物们;
  };

/** 泥捏的小东西按文件名找形状。 */
const 画物件族 = <族 extends 素材族名>(族: 族) =>
  逐个画(族, 'objects', '画物件', (名) => [文件名(素材路径(族, 名)), 物件边长]);

/**
 * Gives “run” for “icons/run.webp”. It is defined after its first mention, which works because
 * that callback runs only when drawing starts.
 */
const 文件名 = (路径: string) => 路径.slice(路径.lastIndexOf('/') + 1, 路径.lastIndexOf('.'));

/** 每一族怎么画；次序就是先后，后面的可以用前面画好的。 */
export const 画家们: Record<string, (架: 画架, 要: 挑选) => 产物[] | Promise<产物[]>> = {
  五官: 画五官,
  标记: 画标记,
  像素: 画像素图集,
  绒豆: 逐个画('绒豆', 'stills', '画绒豆', (名) => [名]),
  姿势: 逐个画('姿势', 'stills', '画绒豆', (名) => [名]),
  清单: 画物件族('清单'),
  计划类别: 画物件族('计划类别'),
  睡眠质量: 逐个画('睡眠质量', 'stills', '画绒豆', (名) => [名]),
  运动强度: 画物件族('运动强度'),
  运动项目: 画物件族('运动项目'),
  安全筛查: 画物件族('安全筛查'),
  等待步骤: 画物件族('等待步骤'),
  食物: 画物件族('食物'),
  肤质图鉴: 逐个画('肤质图鉴', 'objects', '画物件', (名) => [名, 风景边长]),
  肤况: 逐个画('肤况', 'skin-face', '画肤况', (名) => [名, 肤况边长]),
  四季花草模型: 逐个画('四季花草模型', 'figures', '写模型', (名) => [名]),
  四季花草卡: 逐个画('四季花草卡', 'figures', '画卡', (名) => {
    // The lazy group leaves the suffixes to the optional parts: “card-03-rose-en-s” gives “rose”,
    // English and small.
    const [, id, 英文, 小] = /^card-\d\d-(.+?)(-en)?(-s)?$/.exec(名) ?? [];
    return [id, Boolean(英文), 小 ? 小卡宽 : 大卡宽];
  }),
  声音: 画声音,
};

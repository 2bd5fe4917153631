/*
 * Holds the fixed entries of a checklist and the answers about cycle regularity, and builds two
 * small visual pieces to go with them. The data stays in both languages, and the two 取 functions
 * turn it into display text when called.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建线条图标 } from './line-icons';

/**
 * Each key serves as the type 清单种类 and as the text given to 翻译固定文案, so renaming one changes the
 * title lookup as well. 说明 is ordered Chinese, then English.
 */
const 清单 = {
  加护肤品: {
    说明: ['拍下手上的护肤品，Mirvo 帮你排好怎么用', 'Snap what you own and Mirvo plans how to use it'],
    图标: '面霜',
  },
  肤质测试: {
    说明: ['拍照或图片对比，约 1 分钟', 'Photo or picture match, about 1 min'],
    图标: '相机',
  },
  基本信息: {
    说明: ['运动、睡眠、皮肤困扰、过敏', 'Exercise, sleep, skin concerns, allergies'],
    图标: '运动',
  },
  生理期: {
    说明: ['经期规律，用来安排护理节奏', 'Cycle pattern, to pace your care routine'],
    图标: '睡眠',
  },
} as const;
export type 清单种类 = keyof typeof 清单;

/**
 * The first item goes out unchanged as 值, so changing it changes what callers receive; the other
 * two are only wording.
 */
const 经期规律 = [
  ['regular', '比较规律（误差几天）', 'Fairly regular (off by a few days)'],
  ['irregular', '不规律（常推迟或提前一周以上）', 'Irregular (often a week early or late)'],
  ['stress_dependent', '看心情和压力（波动很大）', 'Depends on mood and stress'],
  ['very_irregular', '完全没规律', 'No pattern at all'],
  ['prefer_not_to_say', '不想说', 'Prefer not to say'],
] as const;

/**
 * For 肤质测试 the title comes from translating that key, and the icon address from 素材地址('清单', '相机').
 */
export function 取清单项(种类: 清单种类): { 标题: string; 说明: string; 图标: string } {
  const { 说明, 图标 } = 清单[种类];
  return { 标题: 翻译固定文案(种类), 说明: 双语(说明[0], 说明[1]), 图标: 素材地址('清单', 图标) };
}

export function 取经期规律选项() {
  return 经期规律.map(([值, 中文, 英文]) => ({ 值, 文字: 双语(中文, 英文) }));
}

export function 创建图标方块(图片地址: string, 尺寸: number, 底色: string): HTMLElement {
  const 边 = `${尺寸}px`;
  // The picture is 6px smaller than the square and centred in it: a 尺寸 of 56 gives a 50px picture
  // with 3px around it. 尺寸 has to be above 6 to leave any picture.
  const 图边 = `${尺寸 - 6}px`;
  return 创建元素('span', {
    style: {
      display: 'inline-grid',
      placeItems: 'center',
      flex: 'none',
      width: 边,
      height: 边,
      borderRadius: '18px',
      background: 底色,
    },
    children: 创建元素('img', {
      src: 图片地址,
      alt: '',
      draggable: false,
      style: { width: 图边, height: 图边, objectFit: 'contain' },
    }),
  });
}

/**
 * The words and the tick take separate colours, because the tick sits on its own filled disc.
 */
export function 创建已完成徽章(文字颜色: string, 圆底色: string, 勾颜色: string): HTMLElement {
  return 创建元素('span', {
    style: { display: 'inline-flex', alignItems: 'center', gap: '6px', color: 文字颜色 },
    children: [
      创建元素('span', {
        style: {
          display: 'grid',
          placeItems: 'center',
          width: '22px',
          height: '22px',
          borderRadius: '50%',
          background: 圆底色,
          color: 勾颜色,
        },
        children: 创建线条图标('check', 13, 3),
      }),
      创建元素('b', { style: { fontSize: '14px', whiteSpace: 'nowrap' }, children: 翻译固定文案('已完成') }),
    ],
  });
}

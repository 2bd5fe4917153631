/*
 * Builds the cloth pieces that wrap the box, from tables of sizes, textures and materials. 造包装
 * walks the layers from the inside out and tracks the thickness so far, so each piece clears those
 * beneath it. Flat pieces (sticker, wax seal, ribbon) go through 造面片, and full covers through 造外壳,
 * which cuts the shell open and adds the crumple shader. Each piece carries a callback that copies
 * its cloth state into its material.
 */
import { DoubleSide, Mesh, MeshStandardMaterial, type MeshStandardMaterialParameters, Vector3 } from 'three';
import { 手感表 } from '../cloth/feel';
import { 布片, type 布片环境, type 布片配置 } from '../cloth/sheet';
import { 印着, type 画师, 画贴图 } from '../textures';
import type { 层种类 } from '../types';
import { 前深, 剪开外壳, 半宽, 半高, 生成外壳, 生成面片, 盒距离场, type 面片参数, 顶高 } from './geometry';
import { 画丝带, 画封口贴, 画火漆印 } from './painters';
import { type 包装外观, 揉皱着色 } from './shading';

type 质地 = { 排序: number; 材质: MeshStandardMaterialParameters };
type 面片 = 面片参数 & 质地 & { 偏移多边形: number; 图: [宽: number, 高: number, 画: 画师] };
type 外壳 = 包装外观 & 质地 & { 皱: number; 裂角: [列: number, 行: number]; 起伏: number; 底皱: number };

export const 面片规格: Record<'封口贴' | '火漆印' | '丝带', 面片> = {
  封口贴: {
    x起: -0.26,
    宽: 0.52,
    路径: [
      [顶高, 前深 - 0.2],
      [顶高, 前深],
      [顶高 - 0.32, 前深],
    ],
    偏移: 0.007,
    横段: 15,
    纵段: 15,
    抓点s: 0.02,
    抓点t: 0.5,
    排序: 6,
    偏移多边形: -2,
    图: [512, 512, 画封口贴],
    材质: { roughness: 0.5 },
  },
  火漆印: {
    x起: -0.25,
    宽: 0.5,
    路径: [
      [顶高, -0.3],
      [顶高, 0.2],
    ],
    偏移: 0.022,
    横段: 13,
    纵段: 13,
    抓点s: 0.02,
    抓点t: 0.5,
    排序: 5,
    偏移多边形: -1,
    图: [512, 512, 画火漆印],
    材质: { roughness: 0.45 },
  },
  丝带: {
    x起: -0.1,
    宽: 0.2,
    路径: [
      [0.15, 前深],
      [顶高, 前深],
      [顶高, -前深],
      [0.15, -前深],
    ],
    偏移: 0.07,
    横段: 5,
    纵段: 70,
    抓点s: 0.5,
    抓点t: 0,
    排序: 8,
    偏移多边形: -1,
    图: [128, 1024, 画丝带],
    材质: { roughness: 0.42, color: 0xe0a0b8, emissive: 0xa8788c },
  },
};

const 外壳规格: Record<'包装纸' | '塑封膜' | '锡纸袋', 外壳> = {
  包装纸: { 花纹: '云朵', 皱: 1, 裂角: [3, 4], 起伏: 1.1, 底皱: 0.3, 排序: 3, 材质: { roughness: 0.85 } },
  塑封膜: {
    薄膜: true,
    皱: 0.6,
    裂角: [3, 6],
    起伏: 2.4,
    底皱: 0.55,
    排序: 7,
    材质: { color: 0xe9f0ff, emissive: 0x6a7088, roughness: 0.16, metalness: 0.25, depthWrite: false },
  },
  锡纸袋: {
    花纹: '锡纸',
    皱: 1.1,
    裂角: [3, 9],
    起伏: 1.1,
    底皱: 0.4,
    排序: 3,
    材质: { roughness: 0.24, metalness: 0.7 },
  },
};

/**
 * The table's keys define what counts as a shell; the type guard lets 造包装 treat the remaining
 * kinds as flat pieces.
 */
export const 是外壳 = (种类: 层种类): 种类 is keyof typeof 外壳规格 => 种类 in 外壳规格;

const 薄片材质 = (参数: MeshStandardMaterialParameters) =>
  new MeshStandardMaterial({ side: DoubleSide, transparent: true, forceSinglePass: true, ...参数 });

function 装片(环境: 布片环境, 配置: 布片配置, 材质: MeshStandardMaterial, 排序: number): 布片 {
  const 片 = new 布片(环境, 配置);
  // Culling is off so that bounds computed from an earlier pose can't hide a piece that has since
  // moved.
  片.组.add(Object.assign(new Mesh(配置.几何, 材质), { renderOrder: 排序, frustumCulled: false }));
  return 片;
}

function 造面片(环境: 布片环境, 类型: keyof typeof 面片规格, 里面厚: number): 布片 {
  const 规格 = 面片规格[类型];
  const 手感 = 手感表[类型];
  // 自己的偏移已经让出的那一段，不必再垫。
  const 垫高 = Math.max(0, 里面厚 + 0.012 - 规格.偏移);
  const 距离场 = 盒距离场(里面厚 > 0 ? 垫高 : 0);
  const 材质 = 薄片材质({
    ...印着(画贴图(...规格.图)),
    ...规格.材质,
    alphaTest: 0.02,
    polygonOffset: true,
    polygonOffsetFactor: 规格.偏移多边形,
    polygonOffsetUnits: 规格.偏移多边形,
  });
  const 外观 = (片: 布片) => {
    材质.opacity = 片.透明度;
  };
  return 装片(环境, { 类型, 手感, 距离场, 外观, ...生成面片(规格, 距离场) }, 材质, 规格.排序);
}

function 造外壳(环境: 布片环境, 类型: keyof typeof 外壳规格, e: number): 布片 {
  const 规格 = 外壳规格[类型];
  const 手感 = 手感表[类型];
  const { 裂角, ...形状 } = 剪开外壳(生成外壳(e, 盒距离场(), 规格.花纹 === '锡纸', 规格.皱), e, ...规格.裂角);
  const 材质 = 薄片材质(规格.材质);
  // The callback below changes the value inside these objects, so keep the objects themselves and
  // don't replace them.
  const 值 = {
    uCrumple: { value: 0 },
    uAlpha: { value: 1 },
    uTear: { value: 0 },
    uBump: { value: 规格.起伏 },
    uBase: { value: 0.13 },
    uFloor: { value: 规格.底皱 },
    uCorner: { value: 裂角 },
  };
  揉皱着色(材质, 值, 规格, new Vector3(半宽 + e, 半高, 前深 + e));
  const 外观 = (片: 布片) => {
    值.uCrumple.value = 1.4 * 片.揉皱显示;
    // 薄膜一揉就发白，不然掀起来的那一片看不见。
    值.uBase.value = 0.13 + 0.4 * 片.揉皱显示;
    值.uTear.value = 0.85 * 片.半径;
    值.uAlpha.value = 材质.opacity = 片.透明度;
    // 完全透明时也会挡住后画的东西。
    材质.visible = 片.透明度 > 0;
  };
  return 装片(环境, { 类型, 手感, 距离场: 盒距离场(e), 外观, ...形状 }, 材质, 规格.排序);
}

/** 从最里面一层往外包，每一层都让开它里面的那些。已经拆掉的层不用造。 */
export function 造包装(环境: 布片环境, 序列: readonly 层种类[], 已拆: number): Map<number, 布片> {
  const 片表 = new Map<number, 布片>();
  let 厚 = 0;
  // Numbering comes before slicing and reversing, so the map keys stay the original positions even
  // when outer layers are gone.
  for (const [层号, 种类] of [...序列.entries()].slice(已拆).reverse()) {
    if (种类 === '盒盖') continue;
    if (是外壳(种类)) {
      // For film over paper on a bare box, paper gets 0.03 and raises the thickness to 0.046, so
      // the film gets 0.05. The 0.03 minimum also clears a sticker or seal beneath.
      const e = Math.max(0.03, 厚 + 0.004);
      片表.set(层号, 造外壳(环境, 种类, e));
      厚 = e + (种类 === '锡纸袋' ? 0.036 : 0.016);
    } else {
      片表.set(层号, 造面片(环境, 种类, 厚));
      // A sticker or seal directly on the box adds nothing, as their offsets are below that
      // minimum. A ribbon there raises the thickness to 0.07.
      if (厚 > 0 || 种类 === '丝带') 厚 = Math.max(厚 + 0.014, 面片规格[种类].偏移);
    }
  }
  return 片表;
}

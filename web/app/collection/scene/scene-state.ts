/*
 * Builds the box, card, figure, stage, effects and sound for one opening and holds the state that
 * its phases share. Other classes read and write these fields directly; the methods here mostly
 * turn 3D points into screen positions or apply the current tier. Changing 档位 alone recolours
 * nothing until 应用档位 runs.
 */
import { type Material, type Object3D, Vector3 } from 'three';
import { 封条 } from './box';
import { 画光斑 } from './box-painters';
import { 卡片 } from './card';
import { 特效层 } from './effects';
import { 手办容器 } from './figure-holder';
import { 材质们 } from './resources';
import { 拆盒音效 } from './sounds';
import { 拆盒舞台 } from './stage';
import { 封条尺寸 } from './strip';
import { 画贴图 } from './textures';
import { type 档位配置, 档位配置表 } from './tiers';
import type { 场景角色, 导演选项, 平面点, 档位名 } from './types';

export type 淡入表 = { 材质: Material; 原不透明: number }[];

export function 设置淡入(表: 淡入表, k: number): void {
  // Scales the remembered opacity, not the current one, so repeated calls do not compound: a base
  // of 0.5 with k = 0.5 stays at 0.25.
  for (const { 材质, 原不透明 } of 表) 材质.opacity = 原不透明 * k;
}

/** 要攒这么多天以上的盒子是金色的。 */
const 金盒层数 = 5;
/**
 * One scratch vector shared by the helpers below. Its contents are overwritten by the next call,
 * so it must not be kept.
 */
const 点 = new Vector3();

/** 场上的东西，和拆层、揭晓两边都要看的状态。让它们动起来的是导演。 */
export class 场景 {
  readonly 选项: 导演选项;
  readonly 舞台: 拆盒舞台;
  readonly 特效: 特效层;
  readonly 盒: 封条;
  readonly 手办: 手办容器;
  readonly 卡 = new 卡片();
  readonly 音效 = new 拆盒音效();
  readonly 淡入盒: 淡入表;
  readonly 淡入台: 淡入表;
  阶段: 'box' | 'seq' = 'box';
  时间 = 0;
  拖撕: { id: number; 偏移: number } | null = null;
  自动撕: { from: number; t: number } | null = null;
  角色: 场景角色 | null = null;
  角色就绪 = false;
  档位名: 档位名 = 'common';
  档位: 档位配置 = 档位配置表.common;

  constructor(选项: 导演选项) {
    this.选项 = 选项;
    const 光斑贴图 = 画贴图(128, 128, 画光斑);
    this.特效 = new 特效层(选项.特效画布);
    this.盒 = new 封条(光斑贴图, { 金色盒: 选项.层.序列.length >= 金盒层数, 裂缝锁定: 选项.减少动态 });
    this.手办 = new 手办容器(光斑贴图);
    // 最后才要上下文：前面哪一步失败，都没有东西要还。
    this.舞台 = new 拆盒舞台(选项.舞台画布, 光斑贴图, 选项.像素比);
    this.舞台.场景.add(this.盒.组, this.卡.根, this.手办.根);
    this.舞台.设置低配(选项.低配);
    this.卡.光环.visible = !选项.低配;
    // Records each opacity as it is now, so this has to happen before any fade changes them.
    this.淡入盒 = this.收集淡入(this.盒.组);
    this.淡入台 = this.收集淡入(this.舞台.展示台, this.舞台.地光, this.舞台.接触影);
  }

  是盒阶段(): boolean {
    return this.阶段 === 'box';
  }

  应用档位(): void {
    this.手办.设置档位(this.档位);
    this.盒.设置档位色(this.档位);
    this.卡.光环参数.uCol.value.set(...this.档位.光晕色);
    this.卡.光环参数.uIrid.value = this.档位.虹彩;
  }

  放置相机(): void {
    // Without a role, or before its model has loaded, the tier's own 相机倍率 is used.
    const 取景 = this.角色 && this.手办.取景(this.角色.缓存键);
    this.舞台.放置相机(this.档位.手办高, (取景 ?? this.档位).相机倍率);
  }

  卡片屏幕位置(): 平面点 {
    return this.舞台.世界转像素(this.卡.根.position);
  }

  手办中心屏幕(): 平面点 {
    return this.舞台.世界转像素(点.set(0, this.档位.手办高 / 2, 0));
  }

  盒口归一化(): 平面点 & { 深度: number } {
    return this.舞台.世界转归一化(点.set(0, 1.25, 0));
  }

  撕点屏幕(进度: number): 平面点 {
    // 进度 runs along the seal, with 0.5 at its middle. The point is local to the lid's axis, so it
    // follows the lid when that turns.
    return this.舞台.世界转像素(this.盒.盖轴.localToWorld(点.set((进度 - 0.5) * 封条尺寸.长, 0.006, 封条尺寸.中线z)));
  }

  拉环屏幕(): 平面点 {
    return this.舞台.世界转像素(this.盒.拉环.getWorldPosition(点));
  }

  /** 光和封条各有各的淡法，不收在里面。 */
  private 收集淡入(...根们: Object3D[]): 淡入表 {
    const { 光柱, 内光材质, 裂缝白材质, 裂缝彩虹材质, 封条材质, 拉环材质 } = this.盒;
    const 例外: Material[] = [光柱.material, 内光材质, 裂缝白材质, 裂缝彩虹材质, 封条材质, 拉环材质];
    const 全部 = 根们.flatMap((根) => [...材质们(根)]);
    // The listed materials have their opacity set elsewhere, so a shared fade would overwrite
    // those values.
    return 全部.filter((材质) => !例外.includes(材质)).map((材质) => ({ 材质, 原不透明: 材质.opacity }));
  }
}

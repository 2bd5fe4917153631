/*
 * Assembles the box from a body, a lid on a hinge group, and the strip, ring, tear and crack light
 * riding on that lid, with light planes inside. A caller sets the tier colours, closes the box to
 * reset it, then feeds tear progress and time into the two update methods. The strip group can
 * leave the lid, and closing brings it back. Materials and groups are exposed so that an animation
 * can drive them directly.
 */
import {
  BackSide,
  BoxGeometry,
  type BufferGeometry,
  DoubleSide,
  Group,
  type Material,
  Mesh,
  MeshBasicMaterial,
  MeshStandardMaterial,
  type MeshStandardMaterialParameters,
  PlaneGeometry,
  RepeatWrapping,
  type Texture,
  TorusGeometry,
} from 'three';
import { RoundedBoxGeometry } from 'three/addons/geometries/RoundedBoxGeometry.js';
import { 画云纹纸, 画光柱, 画封条纸, 画撕口, 画裂缝, 画金盒面, 画金纸, 画问号盒面 } from './box-painters';
import { 哈希噪声, 夹 } from './math';
import { 只加光, 释放节点 } from './resources';
import { 封条尺寸, 封条形状 } from './strip';
import { 印着, type 画师, 画贴图 } from './textures';
import type { 档位配置 } from './tiers';

const 盖厚 = 0.12;
/**
 * The lid's underside is at 1.3 - 0.12 = 1.18, so it overlaps the body's top by 0.04 and leaves no
 * slit.
 */
const 身高 = 1.22;
/** 盖轴比盖面高这么一点，抖动的封条才不会陷进去。 */
const 盖面 = -0.008;

const 纸 = (图: Texture, 参数: MeshStandardMaterialParameters = {}) =>
  new MeshStandardMaterial({ ...印着(图), roughness: 0.6, transparent: true, ...参数 });

function 摆<材 extends Material | Material[]>(几何: BufferGeometry, 材质: 材, y: number, z: number, 排序 = 0) {
  const 件 = new Mesh(几何, 材质);
  件.position.set(0, y, z);
  件.renderOrder = 排序;
  return 件;
}

const 平片 = (宽: number, 深: number) => new PlaneGeometry(宽, 深).rotateX(-Math.PI / 2);
/**
 * Repeat wrapping is needed because the tear and crack textures are tiled and scrolled along x
 * later.
 */
const 连续贴图 = (画: 画师) => Object.assign(画贴图(256, 64, 画), { wrapS: RepeatWrapping });

/** 盒子本身：盒身、盒盖、盖上的封条和拉环，还有从里面透出来的光。 */
export class 封条 {
  readonly 组 = new Group();
  readonly 盖轴 = new Group();
  readonly 封条组 = new Group();
  readonly 金色盒: boolean;
  readonly 封条材质 = 纸(画贴图(1024, 128, 画封条纸), {
    side: DoubleSide,
    forceSinglePass: true,
    color: 0x808080,
    emissive: 0xf0f0f0,
  });
  readonly 拉环材质 = new MeshStandardMaterial({ metalness: 0.6, roughness: 0.3, transparent: true });
  readonly 贴图 = {
    撕口: 连续贴图(画撕口),
    裂缝白: 连续贴图(画裂缝('#fff', '#e6e6e6')),
    裂缝彩虹: 连续贴图(画裂缝('#ff7aa8', '#ffd36e', '#8ff0b0', '#7cc8ff', '#c592ff')),
  };
  readonly 裂缝白材质 = 只加光(new MeshBasicMaterial({ map: this.贴图.裂缝白 }));
  readonly 裂缝彩虹材质 = 只加光(new MeshBasicMaterial({ map: this.贴图.裂缝彩虹 }));
  readonly 内光材质: MeshBasicMaterial;
  /**
   * Must be created before the strip mesh, whose initialiser takes its geometry.
   */
  private readonly 形状 = new 封条形状();
  readonly 封条网格 = 摆(this.形状.几何, this.封条材质, 0, 0, 2);
  // 环心挪开一点，环就像是穿在封条上的。
  readonly 拉环 = 摆(new TorusGeometry(0.105, 0.024, 12, 40).translate(-0.06, 0, 0.012), this.拉环材质, 0, 0, 2);
  readonly 撕口 = 摆(
    平片(1, 封条尺寸.宽),
    new MeshBasicMaterial({ map: this.贴图.撕口, transparent: true, depthWrite: false }),
    盖面 + 0.003,
    封条尺寸.中线z,
    1,
  );
  readonly 裂缝光 = 摆(平片(1, 0.6 * 封条尺寸.宽), this.裂缝白材质, 盖面 + 0.005, 封条尺寸.中线z, 1.5);
  readonly 光柱 = 摆(
    new PlaneGeometry(1.9, 1).translate(0, 0.5, 0),
    只加光(new MeshBasicMaterial({ map: 画贴图(256, 256, 画光柱) })),
    0.9,
    0.2,
    1.5,
  );
  /**
   * Extra brightness set from outside and added to the crack light; closing the box puts it back
   * to 0.
   */
  裂缝加成 = 0;
  private readonly 裂缝锁定: boolean;

  /** 裂缝锁定：彩虹一直亮着，不闪。 */
  constructor(光斑贴图: Texture, { 金色盒, 裂缝锁定 }: { 金色盒: boolean; 裂缝锁定: boolean }) {
    this.金色盒 = 金色盒;
    this.裂缝锁定 = 裂缝锁定;
    this.拉环材质.color.set(金色盒 ? 0xe9a92c : 0xf07fae);
    const 素面 = (种子: number) => 画贴图(512, 512, (笔, w, h) => (金色盒 ? 画金纸 : 画云纹纸)(笔, w, h, 种子));
    const 正面 = 纸(画贴图(1280, 780, 金色盒 ? 画金盒面 : 画问号盒面));
    const 侧面 = 纸(素面(23));
    // Box materials go right, left, top, bottom, front, back. Hiding the two middle ones leaves
    // the body open, and the back-side lining on the same geometry shows the inner walls.
    const 敞口 = new MeshBasicMaterial({ visible: false });
    const 盒形 = new BoxGeometry(2, 身高, 1.15);
    const 里子 = new MeshBasicMaterial({ color: 0x5d4488, side: BackSide, transparent: true });
    const 盖里 = 纸(素面(31), { color: 0x30204a, emissive: 0x6a4f9a, side: BackSide });
    this.内光材质 = 只加光(new MeshBasicMaterial({ map: 光斑贴图 }));
    // The origin is on the body's back edge, so rotating this group about x swings the lid open
    // like a hinge.
    this.盖轴.position.set(0, 1.3 - 盖面, -0.575);
    this.盖轴.add(
      摆(new RoundedBoxGeometry(2.03, 盖厚, 1.176, 3, 0.045), 纸(素面(47)), 盖面 - 盖厚 / 2, 0.573),
      摆(平片(1.92, 1.06), 盖里, 盖面 - 盖厚 - 0.003, 0.573, 0.5),
      this.撕口,
      this.裂缝光,
      this.封条组.add(this.封条网格, this.拉环),
    );
    // Culling relies on a bounding sphere that three.js does not recompute when vertices move, so
    // a reshaped strip could vanish while still in view.
    this.封条网格.frustumCulled = false;
    this.组.add(
      摆(盒形, [侧面, 侧面, 敞口, 敞口, 正面, 正面], 身高 / 2, 0),
      摆(盒形, 里子, 身高 / 2 + 0.006, 0, 0.5),
      摆(new PlaneGeometry(1.98, 1.2).rotateX(-0.5), this.内光材质, 0.98, -0.2, 1.5),
      this.光柱,
      this.盖轴,
    );
  }

  /** 合上盖子，封条回到盖上，灯都熄掉。 */
  合上(): void {
    this.裂缝加成 = this.盖轴.rotation.x = this.内光材质.opacity = this.光柱.material.opacity = 0;
    this.封条材质.opacity = this.拉环材质.opacity = 1;
    this.组.visible = this.裂缝光.visible = this.封条组.visible = true;
    this.组.rotation.y = 0;
    // Adding a group takes it away from its former parent, so this works wherever the strip ended
    // up; the lines below then clear the transform it brought along.
    this.盖轴.add(this.封条组);
    this.封条组.position.set(0, 0.006, 封条尺寸.中线z);
    this.封条组.rotation.set(0, 0, 0);
    this.封条组.scale.setScalar(1);
    this.更新封条(封条尺寸.起点, 0);
  }

  设置档位色({ 光柱色, 内光色 }: 档位配置): void {
    this.光柱.material.color.set(光柱色);
    this.内光材质.color.set(内光色);
  }

  更新封条(进度: number, 抖动: number): void {
    this.形状.更新(进度, 抖动, this.拉环);
    // The lower limit keeps the planes from being scaled to zero.
    const 撕开长 = Math.max(0.001, 进度 * 封条尺寸.长);
    this.撕口.scale.x = this.裂缝光.scale.x = 撕开长;
    // Scaling works from the middle, so the planes are shifted to hold their left end still. At
    // progress 0.5 they are centred a quarter length left of the middle and cover exactly the left
    // half.
    this.撕口.position.x = this.裂缝光.position.x = (撕开长 - 封条尺寸.长) / 2;
    // One tile per 0.5 units of torn length, so the pattern grows longer rather than stretching.
    this.贴图.撕口.repeat.x = this.贴图.裂缝白.repeat.x = this.贴图.裂缝彩虹.repeat.x = 撕开长 / 0.5;
  }

  更新裂缝(时间: number, 进度: number, 档位: 档位配置): void {
    let 亮度 = 0.88 + 0.12 * 夹((进度 - 封条尺寸.起点) / (1 - 封条尺寸.起点)) + this.裂缝加成;
    this.裂缝光.material = 档位.彩虹裂缝 ? this.裂缝彩虹材质 : this.裂缝白材质;
    if (档位.彩虹裂缝) {
      // Time is cut into 16 steps per unit, and noise is read once per step. This makes the light
      // jump instead of glide, and the added 7 and 3 pick different noise values for the same
      // step.
      const 拍 = Math.floor(16 * 时间);
      this.贴图.裂缝彩虹.offset.x = 0.3 * 时间 + 0.5 * 哈希噪声(拍 + 7);
      // Unless locked, a low noise value drops the light to 0.12 of its strength; the second
      // factor varies it between 0.75 and 1.
      亮度 *= (this.裂缝锁定 || 哈希噪声(拍) > 0.3 ? 1 : 0.12) * (0.75 + 0.25 * 哈希噪声(拍 + 3));
    } else {
      this.裂缝白材质.color.set(档位.裂缝色);
    }
    // Goes to whichever material was just put on the mesh, so the choice above must come first.
    this.裂缝光.material.opacity = 夹(亮度);
  }

  释放(): void {
    // 封条可能已经飞出去了；两种裂缝也只有一种挂在网格上。
    释放节点(this.封条组);
    释放节点(this.组);
    for (const 件 of [this.裂缝白材质, this.裂缝彩虹材质, ...Object.values(this.贴图)]) 件.dispose();
  }
}

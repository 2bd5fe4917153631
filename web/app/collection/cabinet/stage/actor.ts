/*
 * Holds the state of one figure in the cabinet and turns it into transforms each frame. 创建演员 puts
 * the figure in the scene and claims its spot; 移除演员 gives back that spot and any 去处. 更新演员姿态 reads
 * fields such as 位置, 目标朝向 and 睡觉中 and writes the Three.js objects, so movement code changes those
 * fields and not the objects.
 */
import {
  type Box3,
  type BufferGeometry,
  Group,
  Mesh,
  MeshBasicMaterial,
  type Object3D,
  type Scene,
  Sprite,
  SpriteMaterial,
  type Texture,
  Vector3,
} from 'three';
import { 夹 } from '../../scene/math';
import type { 落脚点 } from './camera';

export type 站位 = 落脚点<展柜演员>;
export type 行为 = Generator<void, void, void>;
/** 演员用得着的那一点舞台。 */
export type 演员舞台 = { 场景: Scene; 接触阴影纹理: Texture; 接触阴影几何: BufferGeometry; Z纹理: Texture };

export type 演员参数 = {
  id: string;
  种类: '初始' | '收集';
  放大: number;
  大个子?: boolean | undefined;
  朝向修正: number;
  内层: Object3D;
  包围盒: Box3;
  眼睛: Object3D[];
  起始落脚点: 站位;
  随机相位: number;
};

export class 展柜演员 {
  readonly id: string;
  readonly 种类: '初始' | '收集';
  readonly 大个子: boolean;
  readonly 眼睛: Object3D[];
  readonly 包围宽: number;
  readonly 包围高: number;
  readonly 模型高: number;
  readonly 相位: number;
  readonly 模型 = new Group();
  readonly 挤压 = new Group();
  readonly 根 = new Group();
  readonly 阴影: Mesh;
  readonly 阴影材质: MeshBasicMaterial;
  readonly 睡觉符号: Sprite[];
  readonly 睡觉符号相位 = [0, 0.33, 0.66];
  readonly 位置: Vector3;
  放大: number;
  节点: 站位;
  /** 正往那里去、已经占下的落脚点。 */
  去处: 站位 | undefined;
  s: number;
  台面高: number;
  朝向 = 0;
  目标朝向 = 0;
  自转 = 0;
  sx = 1;
  sy = 1;
  sz = 1;
  呼吸 = 1;
  呼吸速度 = 1;
  睡觉中 = false;
  可打断 = false;
  想睡觉 = false;
  仅站立 = false;
  拖行李 = false;
  垫高 = 0;
  垫高偏移 = 0;
  眨眼剩余 = 0;
  下次眨眼: number;
  行为: 行为 | undefined;

  constructor(舞台: 演员舞台, 参数: 演员参数) {
    const { 内层, 包围盒, 起始落脚点: 点 } = 参数;
    this.id = 参数.id;
    this.种类 = 参数.种类;
    this.放大 = 参数.放大;
    // An explicit false wins over the scale; only a missing value falls back to 放大 > 1.
    this.大个子 = 参数.大个子 ?? 参数.放大 > 1;
    this.眼睛 = 参数.眼睛;
    this.包围宽 = 包围盒.max.x - 包围盒.min.x;
    this.包围高 = 包围盒.max.y - 包围盒.min.y;
    this.模型高 = this.包围高;
    this.相位 = 参数.随机相位;
    this.下次眨眼 = 2 + this.相位;
    this.节点 = 点;
    this.位置 = new Vector3(点.X, 点.H, 点.Z);
    this.s = 点.s;
    this.台面高 = 点.H;

    内层.rotation.y = 参数.朝向修正;
    // Raises the model so its lowest point sits at 0, which lets 位置.y mean the height of the feet.
    内层.position.y = -包围盒.min.y;
    const 前倾 = new Group();
    前倾.rotation.x = 0.1;
    // add returns the parent, so from the outside in the order is 根, 挤压, 前倾, 模型, 内层. Squashing
    // therefore scales from the feet and leaves them on the ground.
    this.根.add(this.挤压.add(前倾.add(this.模型.add(内层))));
    // One material per figure, since opacity follows its own height; the texture and geometry are
    // shared.
    this.阴影材质 = new MeshBasicMaterial({
      map: 舞台.接触阴影纹理,
      transparent: true,
      depthWrite: false,
      polygonOffset: true,
      polygonOffsetFactor: -2,
      polygonOffsetUnits: -2,
      toneMapped: false,
    });
    this.阴影 = new Mesh(舞台.接触阴影几何, this.阴影材质);
    this.阴影.renderOrder = 3;
    this.睡觉符号 = this.睡觉符号相位.map(() => {
      const 符号 = new Sprite(
        new SpriteMaterial({ map: 舞台.Z纹理, transparent: true, depthTest: false, toneMapped: false }),
      );
      符号.visible = false;
      return 符号;
    });
  }
}

export function 创建演员(舞台: 演员舞台, 参数: 演员参数): 展柜演员 {
  const 演员 = new 展柜演员(舞台, 参数);
  舞台.场景.add(演员.根, 演员.阴影, ...演员.睡觉符号);
  演员.节点.占用.add(演员);
  return 演员;
}

/** 模型的几何和材质归模型缓存，这里不释放。 */
export function 移除演员(舞台: 演员舞台, 演员: 展柜演员): void {
  演员.节点.占用.delete(演员);
  // 跳到一半被拿走的，也得让出它要去的地方。
  演员.去处?.占用.delete(演员);
  舞台.场景.remove(演员.根, 演员.阴影, ...演员.睡觉符号);
  for (const 符号 of 演员.睡觉符号) 符号.material.dispose();
  演员.阴影材质.dispose();
}

export const 演员身高 = (演员: 展柜演员): number => 演员.模型高 * 演员.s * 演员.放大;

export function 更新演员姿态(演员: 展柜演员, 时间: number, dt: number): void {
  const { 位置, s } = 演员;
  const 身高 = 演员身高(演员);
  const 垫 = 演员.垫高 + 演员.垫高偏移;
  // Exponential easing keeps the turn independent of frame rate; at dt = 1/60 about 14% of the gap
  // closes.
  演员.朝向 += (演员.目标朝向 - 演员.朝向) * (1 - Math.exp(-9 * dt));

  const 吸气 = (0.5 * Math.sin(2.2 * 时间 * 演员.呼吸速度 + 演员.相位) + 0.5) * 演员.呼吸;
  演员.挤压.scale.set(演员.sx * (1 - 0.015 * 吸气), 演员.sy * (1 + 0.03 * 吸气), 演员.sz * (1 - 0.015 * 吸气));
  演员.根.position.set(位置.x, 位置.y + 垫, 位置.z);
  演员.根.rotation.y = 演员.朝向 + 演员.自转;
  演员.根.scale.setScalar(s * 演员.放大);

  // Height above the surface in body heights; the 0.2 floor keeps tiny figures from dividing by
  // almost nothing. At 1 the shadow shrinks to 0.45 s and its opacity drops to 0.6.
  const 离地 = Math.max(0, 位置.y - 演员.台面高) / Math.max(0.2, 身高);
  const 影 = s * Math.max(0.35, 1 - 0.55 * 离地);
  演员.阴影.position.set(位置.x, 演员.台面高 + 垫 + 0.004, 位置.z + 0.035 * s);
  演员.阴影.scale.set(1.25 * 影 * (演员.睡觉中 ? 1.1 : 1), 1, 0.95 * 影);
  演员.阴影材质.opacity = 夹(1.05 - 0.45 * 离地, 0.35, 1);

  for (let 序 = 0; 序 < 演员.睡觉符号.length; 序 += 1) {
    const 符号 = 演员.睡觉符号[序] as Sprite;
    符号.visible = 演员.睡觉中;
    if (!演员.睡觉中) continue;
    // Each symbol rises for about 3.3 s and wraps; starting phases a third apart keep them
    // staggered.
    const 程 = ((演员.睡觉符号相位[序] as number) + 0.3 * dt) % 1;
    演员.睡觉符号相位[序] = 程;
    符号.position.set(位置.x + (0.18 + 0.22 * 程) * s, 位置.y + 身高 * (0.8 + 0.6 * 程), 位置.z + 0.05);
    符号.scale.setScalar((0.1 + 0.18 * 程) * s * 1.6);
    符号.material.opacity = Math.sin(程 * Math.PI);
  }

  // Figures without eyes stop here, so anything added below runs only for those that have them.
  if (演员.眼睛.length === 0) return;
  演员.下次眨眼 -= dt;
  if (演员.下次眨眼 <= 0 && 演员.眨眼剩余 <= 0) {
    演员.眨眼剩余 = 0.13;
    演员.下次眨眼 = 2.2 + 0.7 * 演员.相位;
  }
  演员.眨眼剩余 = Math.max(0, 演员.眨眼剩余 - dt);
  for (const 眼 of 演员.眼睛) 眼.scale.y = 演员.睡觉中 || 演员.眨眼剩余 > 0 ? 0.12 : 1.05;
}

/*
 * Loads an outfit model, bakes it into private geometry and splits it into clothing that follows
 * the body and props that follow the hands. 装扮 starts loading in its constructor, and its group
 * stays empty until the model arrives. 跟身体 feeds the body's deformation to the clothing shader,
 * while 让手 pushes the hands outside the cloth. The group carries its loading promise in userData,
 * which is how 等配件就绪 and 释放配件 find outfits below any root.
 */
import {
  BufferAttribute,
  BufferGeometry,
  Group,
  type Material,
  type Matrix4,
  Mesh,
  type MeshLambertMaterial,
  type Object3D,
  Vector3,
  Vector4,
} from 'three';
import { 装扮路径 } from '../../../toolkit/assets/collectibles';
import type { 绒豆模型配置 } from '../../../toolkit/contracts/collectibles';
import { type 点, 趋近, 身体高 } from '../../shell/three/outline';
import { type 手避让, 算避让偏移, 量外壁 } from './avoidance';
import { 创建绒面材质, type 绒面参数 } from './felt';
import { 手持道具 } from './held-prop';
import type { 身体变形 } from './soft-body';

/** 帽子和翅膀（trim）不挡手，不算在内。 */
const 通常的衣服节点 = ['cloak', 'robe', 'belt', 'dress', 'cape'];
/** 后仰时，每往后一个单位就低这么多。 */
const 后仰斜率 = 0.255;

export const 取装扮地址 = ({ 系列id, 绒豆id }: 绒豆模型配置) => `/${装扮路径(系列id, 绒豆id)}`;

/** 压缩过的顶点是 16 位整数，装不下变换以后的值，所以先抄成浮点数。 */
export function 烘焙几何(几何: BufferGeometry, 矩阵: Matrix4): BufferGeometry {
  const 新的 = new BufferGeometry();
  for (const 名 of ['position', 'normal', 'uv', 'color']) {
    if (!几何.hasAttribute(名)) continue;
    const 原来 = 几何.getAttribute(名);
    const { count, itemSize } = 原来;
    const 值们 = new Float32Array(count * itemSize);
    // getComponent returns the decoded value, not the raw integer. With three components per
    // vertex, 序 = 7 is vertex 2, component 1.
    for (let 序 = 0; 序 < 值们.length; 序 += 1) 值们[序] = 原来.getComponent(Math.floor(序 / itemSize), 序 % itemSize);
    新的.setAttribute(名, new BufferAttribute(值们, itemSize));
  }
  // The index is cloned so that the copy shares nothing with the cached model; geometry without an
  // index stays that way.
  return 新的.setIndex(几何.index?.clone() ?? null).applyMatrix4(矩阵);
}

function 找配件(根: Object3D): Object3D[] {
  const 配件们: Object3D[] = [];
  根.traverse((节点) => {
    if (节点.userData.就绪) 配件们.push(节点);
  });
  return 配件们;
}

export async function 等配件就绪(根: Object3D): Promise<void> {
  // allSettled means a failed download ends the wait instead of rejecting it. Just the outfits
  // attached at the time of the call are waited for.
  await Promise.allSettled(找配件(根).map(({ userData }) => userData.就绪));
}

export function 释放配件(根: Object3D): void {
  for (const 配件 of 找配件(根)) {
    配件.traverse((节点) => {
      if (!(节点 instanceof Mesh)) return;
      // Disposal is limited to marked groups, whose geometry was baked for them, so cached models
      // keep theirs.
      节点.geometry.dispose();
      (节点.material as Material).dispose();
    });
  }
}

/** 节点自己和它的各级上层的名字，由外到内。 */
const 来路 = (节点: Object3D | null): string[] => (节点 ? [...来路(节点.parent), 节点.name] : []);

function 顶点们(几何: BufferGeometry): Vector3[] {
  const 位置 = 几何.getAttribute('position');
  return Array.from({ length: 位置.count }, (_, 序) => new Vector3().fromBufferAttribute(位置, 序));
}

function 裁地面(几何: BufferGeometry, 高: number): void {
  const 位置 = 几何.getAttribute('position');
  // Vertices below the limit are lifted onto it, which flattens the hem without removing
  // triangles.
  for (let 序 = 0; 序 < 位置.count; 序 += 1) 位置.setY(序, Math.max(高, 位置.getY(序)));
}

/** 穿在身上的一套：衣服在显卡上跟着身体变形，道具跟着手。模型到了才往组里放东西。 */
export class 装扮 {
  readonly 组 = new Group();
  readonly 配置: 绒豆模型配置;
  readonly 就绪: Promise<void>;
  readonly 材质们: readonly [衣服: MeshLambertMaterial, 道具: MeshLambertMaterial];
  readonly 手持道具: 手持道具[] = [];
  /** 后仰时衣服上最先着地的一点。 */
  后沿: 点 | undefined;
  /** 帽子的尖有多高。 */
  顶高 = 0;
  private 手避让: 手避让 | undefined;
  /**
   * Kept between calls, one per hand, so each hand eases from where it last was.
   */
  private readonly 手避让偏移 = { 左: { x: 0, z: 0 }, 右: { x: 0, z: 0 } };
  private readonly 变形统一 = { 甲: new Vector4(1, 0, 0, 0), 乙: new Vector4(0, 0, 0, 身体高) };
  private 已脱下 = false;

  constructor(配置: 绒豆模型配置, 遮蔽球: NonNullable<绒面参数['遮蔽球']>) {
    this.配置 = 配置;
    this.材质们 = [
      创建绒面材质({ vertexColors: true, 遮蔽球, 贴地暗: 0.3, 变形统一: this.变形统一 }),
      创建绒面材质({ vertexColors: true }),
    ];
    for (const 材质 of this.材质们) 材质.userData.基础色 = 材质.color.toArray();
    this.就绪 = this.加载();
    // The promise also serves as the marker that 找配件 looks for.
    this.组.userData.就绪 = this.就绪;
  }

  跟身体({ 压扁, 剪切x, 剪切z, 摊开, 抬, 鼓肚, 圆顶 = 0 }: 身体变形): void {
    // The material's uniforms hold these same two vectors, so writing into them is enough.
    // Replacing the vectors would cut the clothing off from the body.
    this.变形统一.甲.set(压扁, 剪切x, 剪切z, 摊开);
    this.变形统一.乙.set(抬, 鼓肚, 圆顶, 身体高);
  }

  /** 静位空间里的手，让到衣服外面；dt 是 0 就直接到位。 */
  让手(名: '左' | '右', 手: 点, dt: number): 点 {
    // Until the model has loaded, or when the outfit has no avoidance setting, the hand stays
    // where it was.
    if (!this.手避让) return 手;
    const 目标 = 算避让偏移(手, this.手避让);
    const 偏移 = this.手避让偏移[名];
    const 比例 = dt > 0 ? 14 * dt : 1;
    偏移.x = 趋近(偏移.x, 目标.x, 比例);
    偏移.z = 趋近(偏移.z, 目标.z, 比例);
    return { x: 手.x + 偏移.x, y: 手.y, z: 手.z + 偏移.z };
  }

  脱下(): void {
    // Set first, so a model that arrives after undressing is not added to a discarded group.
    this.已脱下 = true;
    释放配件(this.组);
    this.组.removeFromParent();
  }

  private async 加载(): Promise<void> {
    // 不穿衣服的绒豆用不着模型加载器。
    const { 取装扮模型 } = await import('../../shell/three/model-cache');
    const { scene } = await 取装扮模型(取装扮地址(this.配置));
    if (!this.已脱下) this.穿上(scene);
  }

  /** 缓存里的模型只读不改：每件都烘焙成绒豆坐标里的一份新几何。 */
  private 穿上(模型: Object3D): void {
    const { 手避让: 避让, 手持道具: 拿法们 = {}, 裁地面: 地面 } = this.配置;
    const 件们: { 名们: string[]; 道具名: string | undefined; 几何: BufferGeometry }[] = [];
    // Baking reads matrixWorld, which must be up to date before the traversal.
    模型.updateMatrixWorld(true);
    模型.traverse((节点) => {
      if (!(节点 instanceof Mesh)) return;
      const 名们 = 来路(节点);
      // A prop needs both the name ending and a grip in the configuration; otherwise it is treated
      // as clothing. Parent names count too, so meshes nested under a prop node belong to it.
      const 道具名 = 名们.find((名) => 名.endsWith('_prop') && 名 in 拿法们);
      件们.push({ 名们, 道具名, 几何: 烘焙几何(节点.geometry, 节点.matrixWorld) });
    });

    const 穿着的 = 件们.filter(({ 道具名 }) => !道具名);
    for (const { 几何 } of 穿着的) {
      // Trimming comes before the vertices are measured, so 后沿 and the hand wall describe the
      // trimmed cloth.
      if (地面 !== undefined) 裁地面(几何, 地面);
      // The shader moves the vertices, so culling by the undeformed bounds could hide clothing
      // that is still in view.
      this.组.add(Object.assign(new Mesh(几何, this.材质们[0]), { frustumCulled: false }));
      for (const 点 of 顶点们(几何)) {
        this.顶高 = Math.max(this.顶高, 点.y);
        // Keeps the vertex with the smallest y + 0.255z. A point at y = 0.03, z = -0.4 scores
        // -0.072 and beats one at y = 0, z = -0.2, which scores -0.051.
        if (!this.后沿 || 点.y - this.后沿.y < 后仰斜率 * (this.后沿.z - 点.z)) this.后沿 = 点;
      }
    }

    for (const [名, 拿法] of Object.entries(拿法们)) {
      const 几何们 = 件们.filter(({ 道具名 }) => 道具名 === 名).map(({ 几何 }) => 几何);
      const 组 = Object.assign(new Group(), { name: 名 });
      for (const 几何 of 几何们) 组.add(new Mesh(几何, this.材质们[1]));
      this.组.add(组);
      this.手持道具.push(new 手持道具(组, 几何们, 拿法));
    }

    if (避让 && '自动口高' in 避让) {
      const { 自动口高: 口高, 衣服节点 = 通常的衣服节点, 分位 } = 避让;
      // A piece counts when its own name or an ancestor's is listed, so a whole branch can be
      // chosen by its parent node.
      const 点们 = 穿着的.flatMap(({ 名们, 几何 }) => (名们.some((名) => 衣服节点.includes(名)) ? 顶点们(几何) : []));
      this.手避让 = { 口高, 外壁: 量外壁(点们, 口高, 分位) };
    } else this.手避让 = 避让;
  }
}

/*
 * Turns a cached collectible model into an actor that breathes, hops, greys out and can be
 * released. The constructor gives the cloned scene its own matte materials, centres it over the
 * origin with its lowest point at y 0, and scales it to 0.75 high. After that 更新(dt) drives
 * everything: breathing scales the inner group and the hop moves the outer one, so neither
 * disturbs the other. 开心跳 merely refills a countdown that 更新 runs down.
 */
import { Box3, Color, Group, type Material, Mesh, MeshStandardMaterial, type Object3D, Vector3 } from 'three';
import { 克隆场景, 准备克隆工具, 取模型 } from '../../shell/three/model-cache';

const 跳时长 = 0.8;
const 跳高 = 0.18;
const 有图提亮 = new Color().setRGB(1.03, 1.05, 1.05);
const 蛋壳色 = new Color().setRGB(0.9, 0.88, 0.86);
const 灰调 = new Color().setRGB(0.74, 0.76, 0.84);

type 有色材质 = Material & { color: Color };
const 有颜色 = (材质: Material): 材质 is 有色材质 => 'color' in 材质 && 材质.color instanceof Color;

/** 把收藏玩偶的材质调成和绒豆相近的哑光。 */
function 调材质(原材质: Material): Material {
  // Work on a clone, so the tint, roughness and userData written below stay off the material that
  // was passed in.
  const 材质 = 原材质.clone();
  if (有颜色(材质)) {
    if ('map' in 材质 && 材质.map) 材质.color.copy(有图提亮);
    if (材质.name === 'hand') 材质.color.multiply(有图提亮);
    if (材质.name === 'egg_shell') 材质.color.copy(蛋壳色);
    // Taken after all tinting, because 设置灰度 restores this colour before greying; repeated
    // switching therefore cannot darken it step by step.
    材质.userData.基础色 = 材质.color.toArray();
  }
  if (材质 instanceof MeshStandardMaterial) {
    材质.metalness = 0;
    材质.roughness = 材质.name === 'hand' ? 0.8 : Math.min(0.8, Math.max(0.6, 材质.roughness));
  }
  return 材质;
}

/** 穿着整只玩偶时代替绒豆的演员：只会呼吸和跳。 */
export class 装扮模型 {
  readonly 根 = new Group();
  private readonly 缩放组 = new Group();
  private readonly 材质们: Material[] = [];
  private 时间 = Math.random() * 6;
  private 跳剩余 = 0;

  static async 创建(地址: string): Promise<装扮模型> {
    const { scene } = await 取模型(地址);
    await 准备克隆工具();
    return new 装扮模型(克隆场景(scene));
  }

  private readonly 基础缩放: number;

  private constructor(模型: Object3D) {
    模型.traverse((节点) => {
      if (!(节点 instanceof Mesh)) return;
      节点.frustumCulled = false;
      const 原材质 = 节点.material as Material | Material[];
      节点.material = Array.isArray(原材质) ? 原材质.map(调材质) : 调材质(原材质);
      this.材质们.push(...[节点.material as Material | Material[]].flat());
    });
    const 盒 = new Box3().setFromObject(模型);
    const 中心 = 盒.getCenter(new Vector3());
    模型.position.x -= 中心.x;
    模型.position.y -= 盒.min.y;
    模型.position.z -= 中心.z;
    // A model 1.5 high gets a factor of 0.5. The lower bound keeps a completely flat model from
    // dividing by zero.
    this.基础缩放 = 0.75 / Math.max(盒.max.y - 盒.min.y, 0.0001);
    this.缩放组.scale.setScalar(this.基础缩放);
    this.缩放组.add(模型);
    this.根.add(this.缩放组);
  }

  更新(dt: number): void {
    this.时间 += dt;
    const t = 1 + 0.018 * Math.sin(2.2 * this.时间);
    // Width moves against height: at t = 1.018 the sides shrink to 0.982.
    this.缩放组.scale.set(2 - t, t, 2 - t).multiplyScalar(this.基础缩放);
    this.跳剩余 = Math.max(0, this.跳剩余 - dt);
    // The sine makes one full turn over the jump and its absolute value gives two hops: 0.2 s in,
    // 跳剩余 is 0.6 and the height is 0.18. At rest the angle is a whole turn, so the height is
    // practically zero.
    this.根.position.y = 跳高 * Math.abs(Math.sin(2 * Math.PI * (1 - this.跳剩余 / 跳时长)));
  }

  /** 玩偶没有表情和动作可换。 */
  设置基础(): void {}
  嫌弃(): void {}

  开心跳(): void {
    this.跳剩余 = 跳时长;
  }

  吃(): void {
    this.开心跳();
  }

  设置灰度(开: boolean): void {
    for (const 材质 of this.材质们) {
      const 基础色 = 材质.userData.基础色 as number[] | undefined;
      if (!基础色 || !有颜色(材质)) continue;
      材质.color.fromArray(基础色);
      if (开) 材质.color.multiply(灰调);
    }
  }

  释放(): void {
    for (const 材质 of this.材质们) 材质.dispose();
    // 几何是和缓存共用的：这里只还掉显存，别处再画时会重新上传。
    this.根.traverse((节点) => {
      if (节点 instanceof Mesh) 节点.geometry.dispose();
    });
    this.根.removeFromParent();
  }
}

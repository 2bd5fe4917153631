/*
 * Computes the shape of the sealing strip as it is torn off the lid. 更新 first walks the centre
 * line back from the tear to the free end, storing a point and tangent per section, then spreads
 * five vertices across each section and twists them. Sections ahead of the tear stay flat on the
 * lid. The pull ring is placed on a section near the tear, and normals are rebuilt last from the
 * finished positions.
 */
import { BufferAttribute, BufferGeometry, DynamicDrawUsage, type Object3D, Vector3 } from 'three';
import { 重算法线 } from './cloth/topology';
import { 夹, 斜坡 } from './math';

/** “起点”是本来就翘着的那一截，好让人捏住拉环。 */
export const 封条尺寸 = { 长: 1.9, 宽: 0.24, 段数: 64, 中线z: 0.575, 起点: 0.06 } as const;

const { 长, 宽, 段数, 中线z } = 封条尺寸;
const 段长 = 长 / 段数;
const 朝前 = new Vector3(0, 0, 1);
/**
 * Scratch vectors shared by all instances, valid only within one synchronous 更新.
 */
const [走到, 侧, 副, 法, 顶点] = [new Vector3(), new Vector3(), new Vector3(), new Vector3(), new Vector3()];

function 别陷进盒盖(点: Vector3): Vector3 {
  // Only points above the lid's area are raised; beyond its edges the strip may hang lower.
  if (Math.abs(点.x) <= 1 && 点.z >= -中线z && 点.z <= 1.15 - 中线z) 点.y = Math.max(点.y, 0.014);
  return 点;
}

/** 封条的形状。x 沿着封条，带拉环的一头在负的那边；y 从盒盖向上。 */
export class 封条形状 {
  readonly 几何 = new BufferGeometry();
  private readonly 位置 = new BufferAttribute(new Float32Array(15 * (段数 + 1)), 3).setUsage(DynamicDrawUsage);
  private readonly 法线 = this.位置.clone();
  private readonly 索引: number[] = [];
  private readonly 节点们 = Array.from({ length: 段数 + 1 }, () => ({ 点: new Vector3(), 切: new Vector3() }));

  constructor() {
    const uv: number[] = [];
    for (let i = 0; i < this.位置.count; i += 1) {
      const [节, k] = [Math.floor(i / 5), i % 5];
      uv.push(节 / 段数, 1 - k / 4);
      // Two triangles per cell; i + 5 is the same place across the strip in the next section.
      if (节 < 段数 && k < 4) this.索引.push(i, i + 1, i + 5, i + 1, i + 6, i + 5);
    }
    this.几何.setIndex(this.索引).setAttribute('uv', new BufferAttribute(Float32Array.from(uv), 2));
    this.几何.setAttribute('position', this.位置).setAttribute('normal', this.法线);
  }

  更新(进度: number, 抖动: number, 拉环: Object3D): void {
    const 撕开长 = 进度 * 长;
    // At 0.3 the torn length is 0.57, or 19.2 segments, so sections 0 to 19 are lifted.
    const 末节 = Math.min(段数, Math.floor(撕开长 / 段长));
    this.走中线(撕开长, 末节, 0.95 + 0.18 * 抖动);
    const 环节 = 夹(Math.round((撕开长 - 0.07) / 段长), 0, 末节);
    this.节点们.forEach(({ 点, 切 }, 节) => {
      const 沿 = 节 * 段长;
      if (节 > 末节) {
        const y = 0.012 * 抖动 * Math.sin(22 * 沿 + 1.5);
        for (let k = 0; k < 5; k += 1) this.位置.setXYZ(5 * 节 + k, 沿 - 长 / 2, y, (k / 4 - 0.5) * 宽);
        return;
      }
      // Removes the part of the z axis that runs along the tangent, keeping the cross direction
      // perpendicular to the strip.
      侧.copy(朝前).addScaledVector(切, -切.z).normalize();
      副.crossVectors(切, 侧);
      const 弧 = 撕开长 - 沿;
      const 扭 = 弧 > 0.02 ? 1.05 * 斜坡(0.06, 0.6, 弧) + 0.15 * Math.sin(5 * 弧) : 0;
      for (let k = 0; k < 5; k += 1) {
        const 跨 = (k / 4 - 0.5) * 宽;
        顶点.copy(点).addScaledVector(侧, Math.cos(扭) * 跨);
        别陷进盒盖(顶点.addScaledVector(副, Math.sin(扭) * 跨));
        this.位置.setXYZ(5 * 节 + k, 顶点.x, 顶点.y, 顶点.z);
      }
      if (节 !== 环节) return;
      // Flipped when it points down, so the ring sits on the upper side.
      法.copy(副).setLength(副.y < 0 ? -1 : 1);
      拉环.position.copy(点).addScaledVector(法, 0.012);
      拉环.quaternion.setFromUnitVectors(朝前, 法);
    });
    重算法线(this.位置.array as Float32Array, this.索引, this.法线.array as Float32Array);
    this.位置.needsUpdate = this.法线.needsUpdate = true;
  }

  /** 从撕到的地方往回走到自由的那一头：先陡陡地翘起，再放平，越长越往下垂、往旁边甩。 */
  private 走中线(撕开长: number, 末节: number, 翘角: number): void {
    走到.set(撕开长 - 长 / 2, 0.006, 0);
    let 上一弧 = 0;
    for (let 节 = 末节; 节 >= 0; 节 -= 1) {
      const 节点 = this.节点们[节];
      if (!节点) continue;
      const 弧 = 撕开长 - 节 * 段长;
      const 中 = (上一弧 + 弧) / 2;
      const 探出盒边 = 夹((-0.98 - 走到.x) * 3.5, 0, 1.4);
      const 走势 = 翘角 + (0.12 - 翘角) * 斜坡(0.07, 0.4, 中) - 0.55 * 斜坡(0.35, 1.2, 中);
      // The exponential lets the strip leave the lid smoothly instead of kinking at the tear; past
      // x = -0.98 the second term bends it down.
      const 仰 = (1 - Math.exp(-中 / 0.03)) * 走势 - 探出盒边;
      const 偏 = 0.62 * 斜坡(0.08, 0.9, 中);
      节点.切.set(-Math.cos(仰) * Math.cos(偏), Math.sin(仰), -Math.cos(仰) * Math.sin(偏));
      // The clamp changes the walking point itself, so the next step continues from the raised
      // position.
      节点.点.copy(别陷进盒盖(走到.addScaledVector(节点.切, 弧 - 上一弧)));
      上一弧 = 弧;
    }
  }
}

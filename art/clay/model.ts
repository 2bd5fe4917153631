/*
 * Turns described clay lumps into a group of coloured meshes. For each lump, 捏 builds the mesh,
 * bakes light and shade against all the lumps together, writes that as vertex colours and attaches
 * a felt material in the base colour. The vertex colours multiply the material colour, so they
 * carry only shading and tint.
 */
import { BufferAttribute, type BufferGeometry, Color, Group, Mesh, type Object3D } from 'three';
import { 创建绒面材质 } from '../../web/app/nest/mascot/felt';
import { 平滑 } from '../../web/app/shell/three/outline';
import { 成网格, 烘焙明暗 } from './mesh';
import type { 形 } from './shapes';

export type 泥块 = {
  形: 形;
  色: string;
  /** 晕染上另一种（更深的）颜色；浓是各处染多少，0 到 1。 */
  晕?: { 色: string; 浓: (x: number, y: number, z: number) => number };
  名?: string;
  发光?: number;
  /** 五官这样的小东西，模型再省也不能跟着变粗。 */
  细?: boolean;
  绒毛?: boolean;
};

const 暗处 = new Color().setRGB(0.5, 0.3, 0.36);
const 亮处 = new Color(1, 1, 1);

/** 顶点颜色是乘在本色上的：缝和影子不是发黑，是同一种颜色变深变暖。 */
function 上色(几何: BufferGeometry, 明暗: Float32Array, { 色: 本色, 晕 }: 泥块): void {
  const 位置 = 几何.getAttribute('position');
  const 颜色 = new Float32Array(明暗.length * 3);
  const [本, 目标] = [new Color(本色), new Color(晕?.色 ?? 本色)];
  // Dividing target by base gives the factor that turns one into the other: 0.5 to 0.25 needs 0.5.
  // Factors stop at 1, so a tint can darken a channel but not lighten it.
  const 染透 = new Color(Math.min(1, 目标.r / 本.r), Math.min(1, 目标.g / 本.g), Math.min(1, 目标.b / 本.b));
  const [色, 染] = [new Color(), new Color()];
  for (const [序, 亮] of 明暗.entries()) {
    染.lerpColors(亮处, 染透, 平滑(0, 1, 晕?.浓(位置.getX(序), 位置.getY(序), 位置.getZ(序)) ?? 0));
    色
      .lerpColors(暗处, 亮处, 亮)
      .multiply(染)
      .toArray(颜色, 序 * 3);
  }
  几何.setAttribute('color', new BufferAttribute(颜色, 3));
}

/** 把几块泥捏成一个东西；格数越多越细。 */
export function 捏(泥块们: readonly 泥块[], 格数 = 96, 最细步 = 0): Object3D {
  const 组 = new Group();
  const 形们 = 泥块们.map((块) => 块.形);
  for (const 块 of 泥块们) {
    const { 形, 色, 发光 = 0, 绒毛 = false } = 块;
    // Fine parts get at least 90 cells and a third of the step limit: with 44 and 0.012 they are
    // built with 90 and 0.004.
    const 几何 = 成网格(形, 块.细 ? Math.max(格数, 90) : 格数, 块.细 ? 最细步 / 3 : 最细步);
    // Passing every shape, not just this one, is what lets neighbouring lumps shade each other.
    上色(几何, 烘焙明暗(几何, 形们), 块);
    // 泥会自己挡住自己，半透明的毛边会在那里透出缝来。
    const 材质 = 创建绒面材质({ color: 色, vertexColors: true, 绒毛, transparent: false });
    if (发光) 材质.emissive.set(色).multiplyScalar(发光);
    组.add(new Mesh(几何, 材质));
  }
  return 组;
}

import { BufferAttribute, type BufferGeometry, Color, Group, Mesh, type Object3D } from 'three';
import { 创建绒面材质 } from '../../web/app/nest/mascot/felt';
import { 成网格, 烘焙明暗 } from './mesh';
import type { 形 } from './shapes';

/** 同一种颜色的一团泥。 */
export type 泥块 = { 形: 形; 色: string; 名?: string; 发光?: number };

const 暗处 = new Color().setRGB(0.5, 0.3, 0.36);
const 亮处 = new Color(1, 1, 1);

/** 缝和影子不是发黑，是同一种颜色变深变暖。 */
function 上色(几何: BufferGeometry, 明暗: Float32Array): void {
  const 颜色 = new Float32Array(明暗.length * 3);
  const 色 = new Color();
  for (const [序, 亮] of 明暗.entries()) 色.lerpColors(暗处, 亮处, 亮).toArray(颜色, 序 * 3);
  几何.setAttribute('color', new BufferAttribute(颜色, 3));
}

/** 把几块泥捏成一个东西；格数越多越细。 */
export function 捏(泥块们: readonly 泥块[], 格数 = 96, 最细步 = 0): Object3D {
  const 组 = new Group();
  for (const { 形, 色, 发光 = 0 } of 泥块们) {
    const 几何 = 成网格(形, 格数, 最细步);
    上色(
      几何,
      烘焙明暗(
        几何,
        泥块们.map((块) => 块.形),
      ),
    );
    const 材质 = 创建绒面材质({ color: 色, vertexColors: true });
    if (发光) 材质.emissive.set(色).multiplyScalar(发光);
    组.add(new Mesh(几何, 材质));
  }
  return 组;
}

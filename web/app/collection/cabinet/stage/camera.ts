/*
 * Converts between frame coordinates and the 3D world for one fixed camera, and solves a layout's
 * spots into world positions. 画面射线 is the inverse of 投影到画面; a spot is found by following such a
 * ray to a shelf plane, or to floor3's depth for the roof. Both conversions use 视窗, so 设置视窗 has to
 * change it together with the camera.
 */
import { MathUtils, PerspectiveCamera, Vector3 } from 'three';
import { 整个视窗, 柜宽, 柜高, 焦距, 玩偶高, 相机位置, 相机横移, 相机看向, type 视窗 } from './frame';
import type { 展柜系列布局, 布局落脚点 } from './layouts';

/** 求解过的落脚点；占用里是站在那里的和正往那里去的。 */
export type 落脚点<住客> = 布局落脚点 & {
  X: number;
  H: number;
  Z: number;
  深度: number;
  s: number;
  邻居: 落脚点<住客>[];
  占用: Set<住客>;
};

/** 固定的相机，以及画框和世界之间的换算。 */
export class 展柜取景 {
  readonly 相机 = new PerspectiveCamera(MathUtils.radToDeg(2 * Math.atan(柜高 / 2 / 焦距)), 柜宽 / 柜高, 1, 80);
  readonly 相机前向 = new Vector3();
  视窗: 视窗 = 整个视窗;
  private readonly 暂存 = new Vector3();

  constructor() {
    this.相机.position.set(...相机位置);
    this.相机.lookAt(...相机看向);
    // Refreshes matrixWorldInverse, which 相机深度 and project read; nothing in this class moves the
    // camera afterwards.
    this.相机.updateMatrixWorld();
    this.相机.getWorldDirection(this.相机前向);
    this.设置视窗(0, 0, 柜宽, 柜高);
  }

  设置视窗(x: number, y: number, 宽: number, 高: number): void {
    this.视窗 = { x, y, 宽, 高 };
    this.相机.setViewOffset(柜宽, 柜高, 相机横移 + x, y, 宽, 高);
  }

  投影到画面(x: number, y: number, z: number): [x: number, y: number] {
    const 点 = this.暂存.set(x, y, z).project(this.相机);
    return [this.视窗.x + ((点.x + 1) / 2) * this.视窗.宽, this.视窗.y + ((1 - 点.y) / 2) * this.视窗.高];
  }

  相机深度(x: number, y: number, z: number): number {
    return -this.暂存.set(x, y, z).applyMatrix4(this.相机.matrixWorldInverse).z;
  }

  画面射线(x: number, y: number): { 原点: Vector3; 方向: Vector3 } {
    const { 视窗, 相机 } = this;
    // The 0.5 is only a sample depth: other depths at the same frame point lie on the same ray.
    const 点 = new Vector3(((x - 视窗.x) / 视窗.宽) * 2 - 1, 1 - ((y - 视窗.y) / 视窗.高) * 2, 0.5).unproject(相机);
    return { 原点: 相机.position.clone(), 方向: 点.sub(相机.position).normalize() };
  }

  按深度取点(x: number, y: number, 深度: number): Vector3 {
    const { 原点, 方向 } = this.画面射线(x, y);
    // 深度 is measured along the view axis, so a slanted ray has to run farther, by 1 / cosine.
    return 原点.addScaledVector(方向, 深度 / 方向.dot(this.相机前向));
  }

  求解落脚点<住客>(布局: 展柜系列布局): Map<string, 落脚点<住客>> {
    const 表 = new Map<string, 落脚点<住客>>();
    const 记下 = (点: 布局落脚点, { x: X, y: H, z: Z }: Vector3) => {
      const 深度 = this.相机深度(X, H, Z);
      // s grows with depth, so a figure twice as far away is twice as large and looks equally tall
      // in the frame.
      表.set(点.id, { ...点, X, H, Z, 深度, s: (玩偶高 * 深度) / 焦距, 邻居: [], 占用: new Set() });
    };
    for (const 点 of 布局.落脚点列表.filter(({ 类型 }) => 类型 !== 'roof')) {
      const { 原点, 方向 } = this.画面射线(点.x, 点.y);
      const { 方式, 值 } = 布局.台面(点);
      const 轴 = 方式 === '高度' ? 'y' : 'z';
      记下(点, 原点.addScaledVector(方向, (值 - 原点[轴]) / 方向[轴]));
    }
    const 基准 = 表.get('floor3');
    if (!基准) throw new Error('缺少落脚点: floor3');
    for (const 点 of 布局.落脚点列表) if (点.类型 === 'roof') 记下(点, this.按深度取点(点.x, 点.y, 基准.深度));
    for (const [甲id, 乙id] of 布局.落脚点连接) {
      const [甲, 乙] = [表.get(甲id), 表.get(乙id)];
      if (!甲 || !乙) throw new Error(`落脚点连接无效: ${甲id} - ${乙id}`);
      甲.邻居.push(乙);
      乙.邻居.push(甲);
    }
    return 表;
  }
}

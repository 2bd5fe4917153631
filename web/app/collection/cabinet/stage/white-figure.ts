/*
 * Builds a white figure and its suitcase out of simple three.js shapes. 合成 bakes part colours into
 * vertices and merges the parts into one mesh, so a body or a case needs a single material. The
 * figure's outline comes from 取轮廓, and the same outline places the face details on the surface.
 * Eyes are a separate mesh, found again by name, and the suitcase swings on a damped spring.
 */
import {
  BufferAttribute,
  type BufferGeometry,
  CapsuleGeometry,
  Color,
  Group,
  LatheGeometry,
  Mesh,
  MeshStandardMaterial,
  type Object3D,
  SphereGeometry,
  TorusGeometry,
  Vector2,
} from 'three';
import { RoundedBoxGeometry } from 'three/addons/geometries/RoundedBoxGeometry.js';
import { mergeGeometries } from 'three/addons/utils/BufferGeometryUtils.js';
import { 取轮廓, 身体底色, 身体高 } from '../../../shell/three/outline';
import { 夹, 斜坡 } from '../../scene/math';
import { type 基础模型, 整理模型 } from './models';

/** 比小窝里那只大一号：它不像别的玩偶那样有放大。 */
const 个头 = 1.35;
const 深宽比 = 0.8;
const 眼睛名 = 'eye';
const 眼高 = 0.41;

type 部件 = [几何: BufferGeometry, 色: string | ((x: number, y: number, z: number) => Color)];

/** 颜色写在顶点上，几个部件只画一次。 */
function 合成(...部件们: 部件[]): Mesh {
  const 几何们 = 部件们.map(([原样, 色]) => {
    // mergeGeometries refuses a mix of indexed and non-indexed parts, so indices are dropped
    // throughout.
    const 几何 = 原样.index ? 原样.toNonIndexed() : 原样;
    const 位置 = 几何.getAttribute('position');
    const 颜色 = new Float32Array(位置.count * 3);
    const 纯色 = new Color(typeof 色 === 'string' ? 色 : 0);
    for (let 序 = 0; 序 < 位置.count; 序 += 1)
      (typeof 色 === 'string' ? 纯色 : 色(位置.getX(序), 位置.getY(序), 位置.getZ(序))).toArray(颜色, 序 * 3);
    return 几何.setAttribute('color', new BufferAttribute(颜色, 3));
  });
  return new Mesh(mergeGeometries(几何们), new MeshStandardMaterial({ vertexColors: true }));
}

const 半宽 = (高: number) => 取轮廓(高).半深 / 深宽比;
/**
 * Depth of the front surface at (x, y), from the ellipse whose half-depth is 0.8 of its
 * half-width. |x| must not exceed 半宽(y), or the root is NaN.
 */
const 脸面 = (x: number, y: number) => 深宽比 * Math.sqrt(半宽(y) ** 2 - x * x);
const 丸 = (半径: number) => new SphereGeometry(半径, 14, 10);
const 左右 = [-1, 1];

export function 创建白绒豆(): 基础模型 {
  const 剖面 = Array.from({ length: 33 }, (_, 序) => {
    // Cosine spacing crowds points at both ends, where the outline turns in: the first step covers
    // about 0.24% of the height, a middle one nearly 5%.
    const 高 = 身体高 * (0.5 - 0.5 * Math.cos((Math.PI * 序) / 32));
    return new Vector2(半宽(高), 高);
  });
  const [底色, 腮红, 调出] = [new Color(身体底色), new Color('#f79aae'), new Color()];
  // The blush centres on |x| = 0.22, y = 0.33, front side only. It returns one reused Color, which
  // 合成 copies out before the next call.
  const 肤色 = (x: number, y: number, z: number) =>
    调出.lerpColors(底色, 腮红, z > 0 ? 0.8 * 斜坡(0.1, 0.02, Math.hypot(Math.abs(x) - 0.22, (y - 0.33) * 1.25)) : 0);
  // The extra point on the axis closes the bottom of the lathe.
  const 身体 = 合成(
    [new LatheGeometry([new Vector2(), ...剖面], 48).scale(1, 1, 深宽比), 肤色],
    ...左右.flatMap((侧): 部件[] => [
      [丸(0.082).translate(侧 * 0.38, 0.22, 0.21), 身体底色],
      [
        new TorusGeometry(0.021, 0.008, 6, 10, Math.PI).rotateZ(Math.PI).translate(侧 * 0.021, 0.35, 脸面(0, 0.35)),
        '#7d3f4f',
      ],
    ]),
  );
  const 眼睛 = 合成(
    ...左右.flatMap((侧): 部件[] => {
      const [x, z] = [侧 * 0.115, 脸面(0.115, 眼高)];
      return [
        [丸(1).scale(0.042, 0.048, 0.024).translate(x, 0, z), '#2e1a28'],
        [丸(0.013).translate(x - 0.012, 0.017, z + 0.018), '#ffffff'],
      ];
    }),
  );
  眼睛.name = 眼睛名;
  // The eye geometry is built around y = 0 and lifted here, so scaling the mesh vertically
  // squashes the eyes about their own centre.
  眼睛.position.y = 眼高;
  const 模型 = new Group().add(身体, 眼睛);
  模型.scale.setScalar(个头);
  return 整理模型(模型);
}

export const 找眼睛 = (模型: Object3D): Object3D[] => 模型.getObjectsByProperty('name', 眼睛名);

const 静止倾角 = 0.2;

/** 立在右手边的拉杆箱：走起来就往后倒，停下再晃回来。 */
export class 行李箱 {
  readonly 根 = new Group();
  private 角速度 = 0;

  constructor() {
    const 杆 = (长: number) => new CapsuleGeometry(0.016, 长, 3, 8);
    const 箱 = 合成(
      [new RoundedBoxGeometry(0.42, 0.46, 0.22, 4, 0.08).translate(0, 0.3, 0), '#ee9db4'],
      [丸(1).scale(0.055, 0.055, 0.012).translate(0, 0.33, 0.112), '#fbd98a'],
      [
        杆(0.18)
          .rotateZ(Math.PI / 2)
          .translate(0, 0.74, 0),
        '#8b71bd',
      ],
      ...左右.flatMap((侧): 部件[] => [
        [new RoundedBoxGeometry(0.045, 0.47, 0.235, 2, 0.02).translate(侧 * 0.11, 0.3, 0), '#fff6f0'],
        [杆(0.22).translate(侧 * 0.09, 0.63, 0), '#8b71bd'],
        [丸(0.05).translate(侧 * 0.13, 0.05, 0.04), '#5a3b50'],
      ]),
    );
    整理模型(this.根.add(箱));
    this.根.position.set(0.84, 0, 0.1);
    this.根.rotation.z = 静止倾角;
    this.根.visible = false;
  }

  设置显示(显示: boolean): void {
    this.根.visible = 显示;
  }

  更新摇摆(横向速度: number, dt: number): void {
    // Standing still leans 0.2; a speed of 1 is capped at 0.25 and leans −0.05, and −1 leans 0.45.
    const 该倾 = 静止倾角 - 夹(0.45 * 横向速度, -0.25, 0.25);
    // Damping 6 is well below the critical value for stiffness 60 (about 15.5), so the case swings
    // past its target before it settles.
    this.角速度 += (60 * (该倾 - this.根.rotation.z) - 6 * this.角速度) * dt;
    this.根.rotation.z += this.角速度 * dt;
  }
}

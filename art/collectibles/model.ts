/*
 * Turns clay lumps into the bytes of a compressed GLB. Each lump is meshed as a blank, then
 * trimmed against its neighbours with colour and shade baked into its vertices. The trimmed
 * geometries are grouped into named parts, merged, simplified until the total fits a face limit,
 * and encoded as quantised nodes.
 */
import { Document, NodeIO } from '@gltf-transform/core';
import { EXTMeshoptCompression, KHRMeshQuantization } from '@gltf-transform/extensions';
import { MeshoptEncoder, MeshoptSimplifier } from 'meshoptimizer';
import { type Box3, BufferAttribute, type BufferGeometry, Color, Vector3 } from 'three';
import { mergeGeometries } from 'three/addons/utils/BufferGeometryUtils.js';
import { 平滑 } from '../../web/app/shell/three/outline';
import { 成网格, 烘焙明暗 } from '../clay/mesh';
import type { 泥块 } from '../clay/model';
import type { 形 } from '../clay/shapes';

export type 毛坯 = { 块: 泥块; 几何: BufferGeometry };
/** 模型里的一个节点；有色时颜色记在材质上，顶点里只剩明暗。 */
export type 部件 = { 名: string; 几何们: BufferGeometry[]; 色?: string; 细?: boolean };

const 暗处 = new Color().setRGB(0.56, 0.38, 0.44);
const 亮处 = new Color(1, 1, 1);
/** 一个身体单位分这么多格存。 */
const 精度 = 4096;
/** 别处再省，五官也不能有棱角。 */
const 五官容差 = 0.0004;

export function 开坯(块: 泥块): 毛坯 {
  const 几何 = 成网格(块.形, 块.细 ? 160 : 112, 块.细 ? 0.003 : 0.006);
  几何.computeBoundingBox();
  return { 块, 几何 };
}

/** 几块泥合起来的形；离得远的那些不必算。 */
function 合形(毛坯们: 毛坯[]): 形 {
  const 点 = new Vector3();
  return (x, y, z) => {
    // Starting at 0.5 caps the answer for far points. A lump is skipped when its box is farther
    // away than the best distance so far. Once that distance is negative the limit stays at 0, so
    // overlapping lumps whose boxes hold the point are still measured.
    let 近 = 0.5;
    点.set(x, y, z);
    for (const { 块, 几何 } of 毛坯们)
      if ((几何.boundingBox as Box3).distanceToPoint(点) <= Math.max(0, 近)) 近 = Math.min(近, 块.形(x, y, z));
    return 近;
  };
}

/** 去掉埋在周围泥里的面，再把颜色和明暗烘进顶点。 */
export function 修坯({ 块, 几何 }: 毛坯, 周围: 毛坯[]): BufferGeometry {
  const 位置 = 几何.getAttribute('position');
  const 在 = (形: 形, 序: number) => 形(位置.getX(序), 位置.getY(序), 位置.getZ(序));
  const 全部 = 合形(周围);
  // A vertex counts as buried once it lies 0.016 or more inside the surrounding clay; fine lumps
  // keep every face.
  const 露着 = Array.from({ length: 位置.count }, (_, 序) => 块.细 || 在(全部, 序) > -0.016);
  const 原面 = 几何.getIndex()?.array ?? [];
  const 面: number[] = [];
  for (let 序 = 0; 序 < 原面.length; 序 += 3) {
    const 三点 = [...原面.slice(序, 序 + 3)];
    // One exposed corner is enough to keep a triangle, so surfaces still run into each other where
    // lumps meet.
    if (三点.some((点) => 露着[点])) 面.push(...三点);
  }
  const 明暗 = 块.细 || 块.发光 ? undefined : 烘焙明暗(几何, [全部], 0.4);
  const 颜色 = new Float32Array(位置.count * 3);
  const [本色, 晕色, 色, 影] = [new Color(块.色), new Color(块.晕?.色 ?? 块.色), new Color(), new Color()];
  for (let 序 = 0; 序 < 位置.count; 序 += 1) {
    色.lerpColors(本色, 晕色, 块.晕 ? 平滑(0, 1, 在(块.晕.浓, 序)) : 0);
    色.multiply(影.lerpColors(暗处, 亮处, 明暗?.[序] ?? 1)).toArray(颜色, 序 * 3);
  }
  // Working on a clone leaves the blank whole, so it can still serve as a neighbour for other
  // lumps.
  return 几何.clone().setIndex(面).setAttribute('color', new BufferAttribute(颜色, 3));
}

const 取值 = (几何: BufferGeometry, 名: string) => 几何.getAttribute(名).array as Float32Array;

/** 减面，直到外形或颜色的偏差到了容差。 */
function 减面(几何: BufferGeometry, 容差: number): Uint32Array {
  const [法线, 颜色] = [取值(几何, 'normal'), 取值(几何, 'color')];
  const 属性 = new Float32Array(法线.length * 2);
  for (let 序 = 0; 序 < 法线.length; 序 += 1) {
    // Interleaves six numbers per vertex, normal first and colour after. Index 4, the y of vertex
    // 1, goes to slot 7 and its colour to slot 10.
    const 处 = 序 * 2 - (序 % 3);
    // The square root spreads out dark values, so errors in shadow weigh more than they would in
    // linear colour.
    [属性[处], 属性[处 + 3]] = [法线[序] as number, Math.sqrt(颜色[序] as number)];
  }
  const 面 = Uint32Array.from(几何.getIndex()?.array ?? []);
  const 权重 = [0.15, 0.15, 0.15, 0.9, 0.9, 0.9];
  // The target count of 0 means only the tolerance stops the reduction, and ErrorAbsolute measures
  // it in model units. The result still indexes the original vertices.
  return MeshoptSimplifier.simplifyWithAttributes(面, 取值(几何, 'position'), 3, 属性, 6, 权重, null, 0, 容差, [
    'ErrorAbsolute',
  ])[0];
}

function 编码(部件们: { 名: string; 色?: string; 几何: BufferGeometry; 面: Uint32Array }[]): Promise<Uint8Array> {
  const 文档 = new Document();
  文档.createExtension(KHRMeshQuantization).setRequired(true);
  文档
    .createExtension(EXTMeshoptCompression)
    .setRequired(true)
    .setEncoderOptions({ method: EXTMeshoptCompression.EncoderMethod.FILTER });
  const [缓冲, 场景] = [文档.createBuffer(), 文档.createScene()];
  文档.getRoot().setDefaultScene(场景);
  for (const { 名, 色 = '#ffffff', 几何, 面 } of 部件们) {
    // Rewrites the indices in place and returns the new number of each vertex, so it must run
    // before the indices are copied below. Vertices no longer used get a number beyond the count
    // and are skipped when storing.
    const [新号, 点数] = MeshoptEncoder.reorderMesh(面, true, true);
    const 底色 = new Color(色).toArray() as [number, number, number];
    const 存 = (
      属性: string,
      数组: Int16Array<ArrayBuffer> | Int8Array<ArrayBuffer> | Uint8Array<ArrayBuffer>,
      换: (值: number, 轴: number) => number,
    ) => {
      for (const [序, 值] of 取值(几何, 属性).entries()) {
        const 号 = 新号[Math.floor(序 / 3)] ?? 点数;
        if (号 < 点数) 数组[号 * 3 + (序 % 3)] = Math.round(换(值, 序 % 3));
      }
      return 文档.createAccessor().setBuffer(缓冲).setType('VEC3').setArray(数组).setNormalized(true);
    };
    const 长 = 点数 * 3;
    // Indices become 16-bit, which limits how many vertices one part may have. Vertex colours are
    // divided by the base colour because the material multiplies it back: 0.4 over a base of 0.8
    // is stored as 0.5.
    const 图元 = 文档
      .createPrimitive()
      .setIndices(文档.createAccessor().setBuffer(缓冲).setArray(Uint16Array.from(面)))
      .setAttribute(
        'POSITION',
        存('position', new Int16Array(长), (值) => 值 * 精度),
      )
      .setAttribute(
        'NORMAL',
        存('normal', new Int8Array(长), (值) => 值 * 127),
      )
      .setAttribute(
        'COLOR_0',
        存('color', new Uint8Array(长), (值, 轴) => Math.min(1, 值 / (底色[轴] ?? 1)) * 255),
      )
      .setMaterial(
        文档
          .createMaterial(名)
          .setBaseColorFactor([...底色, 1])
          .setMetallicFactor(0)
          .setRoughnessFactor(0.75),
      );
    // Normalised integers read back as value / 32767, so this scale restores the size: 6144
    // becomes about 0.1875, then 1.5 again.
    const 倍 = 32767 / 精度;
    // 缩放放在里层，有名字的外层才能随意挪动、缩放。
    const 网格 = 文档.createNode(`${名}_mesh`).setMesh(文档.createMesh().addPrimitive(图元)).setScale([倍, 倍, 倍]);
    场景.addChild(文档.createNode(名).addChild(网格));
  }
  return new NodeIO()
    .registerExtensions([KHRMeshQuantization, EXTMeshoptCompression])
    .registerDependencies({ 'meshopt.encoder': MeshoptEncoder })
    .writeBinary(文档);
}

/** 写成压缩过的 GLB，在面数之内尽量细。 */
export async function 写模型(部件们: 部件[], 最多面数: number): Promise<Uint8Array> {
  await Promise.all([MeshoptSimplifier.ready, MeshoptEncoder.ready]);
  const 合好的 = 部件们
    .filter(({ 几何们 }) => 几何们.length > 0)
    .map((一) => ({ ...一, 几何: mergeGeometries(一.几何们) }));
  // Every try starts from the merged geometry, so errors do not pile up. Fine parts keep their own
  // tolerance, and their faces still count towards the limit.
  for (let 容差 = 0.001; 容差 < 0.05; 容差 *= 1.15) {
    const 减过的 = 合好的.map((一) => ({ ...一, 面: 减面(一.几何, 一.细 ? 五官容差 : 容差) }));
    if (减过的.reduce((和, { 面 }) => 和 + 面.length / 3, 0) <= 最多面数) return 编码(减过的);
  }
  throw new Error(`零件太多，减不到 ${最多面数} 个面`);
}

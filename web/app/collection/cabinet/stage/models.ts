/*
 * Loads a collectible figure and prepares it for the cabinet. The loaded scene is flattened into
 * one mesh when its parts carry nothing but colour, then given a matte finish and measured.
 * Measuring comes last, so the bounding box describes the shape that is actually drawn. The
 * release function frees geometry, textures and materials, and should run only after the figures
 * using them are gone.
 */
import {
  Box3,
  BufferAttribute,
  BufferGeometry,
  Group,
  type Material,
  Mesh,
  MeshPhysicalMaterial,
  MeshStandardMaterial,
  type Object3D,
  Texture,
} from 'three';
import { mergeGeometries } from 'three/addons/utils/BufferGeometryUtils.js';
import { 加载模型 } from '../../../shell/three/model-cache';
import { 取绒豆模型地址 } from '../../catalogue';

export type 基础模型 = { 模型: Object3D; 包围盒: Box3 };

// 近乎黑色的地方（眼睛）不要高光，不然会发灰。
const 暗处无高光 = /* glsl */ `
  #include <lights_fragment_end>
  float matteMask = smoothstep(0.03, 0.10, dot(diffuseColor.rgb, vec3(0.2126, 0.7152, 0.0722)));
  reflectedLight.directSpecular *= matteMask;
  reflectedLight.indirectSpecular *= matteMask;
`;

function 变哑光(材质: MeshStandardMaterial): void {
  材质.metalness = 0;
  // In three.js these maps multiply the plain values, so they have to go for the fixed finish to
  // apply evenly.
  材质.metalnessMap = null;
  材质.roughnessMap = null;
  材质.roughness = 0.62;
  材质.envMapIntensity = 1;
  if (材质 instanceof MeshPhysicalMaterial) {
    材质.clearcoat = 0;
    材质.specularIntensity = 0.6;
  }
  材质.onBeforeCompile = (着色器) => {
    // The replacement keeps the original chunk first, because the mask scales the light that chunk
    // finishes adding up. Brightness below 0.03 loses all highlight, 0.065 keeps half, and above
    // 0.10 keeps it whole.
    着色器.fragmentShader = 着色器.fragmentShader.replace('#include <lights_fragment_end>', 暗处无高光);
  };
  // One fixed key lets the patched materials share a shader program and keeps them apart from
  // unpatched ones. If the patch ever varies by material, the key must vary too.
  材质.customProgramCacheKey = () => 'matteDark';
  材质.needsUpdate = true;
}

function 每个网格(模型: Object3D, 做: (网格: Mesh, 材质们: Material[]) => void): void {
  模型.traverse((节点) => {
    if (节点 instanceof Mesh) 做(节点, [节点.material].flat());
  });
}

export function 整理模型(模型: Object3D, 各向异性 = 1): 基础模型 {
  每个网格(模型, (网格, 材质们) => {
    网格.frustumCulled = false;
    for (const 材质 of 材质们) {
      if ('map' in 材质 && 材质.map instanceof Texture) 材质.map.anisotropy = 各向异性;
      if (材质 instanceof MeshStandardMaterial) 变哑光(材质);
    }
  });
  return { 模型, 包围盒: new Box3().setFromObject(模型) };
}

/** 压缩过的顶点是整数，先抄成浮点数才能变换；材质的颜色乘进顶点里。 */
function 摊开({
  geometry: 原样,
  material: 材质,
  matrixWorld,
}: Mesh<BufferGeometry, MeshStandardMaterial>): BufferGeometry {
  const 几何 = new BufferGeometry().setIndex(原样.index);
  for (const 名 of ['position', 'normal', 'color']) {
    const 属性 = 原样.getAttribute(名);
    const { r, g, b } = 名 === 'color' ? 材质.color : { r: 1, g: 1, b: 1 };
    const 抄本 = new BufferAttribute(new Float32Array(属性.count * 3), 3);
    // A vertex red of 0.5 under a material red of 0.8 becomes 0.4, which lets differently coloured
    // parts share one white material.
    for (let 序 = 0; 序 < 属性.count; 序 += 1) 抄本.setXYZ(序, 属性.getX(序) * r, 属性.getY(序) * g, 属性.getZ(序) * b);
    几何.setAttribute(名, 抄本);
  }
  // Bakes in each part's place and turn. It relies on 合并部件 having refreshed the world matrices
  // first.
  return 几何.applyMatrix4(matrixWorld);
}

/**
 * Rules out what merging would lose: skinning, textures and glow. A single part that fails leaves
 * the whole model unmerged.
 */
const 只有颜色 = (网格: Mesh): 网格 is Mesh<BufferGeometry, MeshStandardMaterial> =>
  网格.type === 'Mesh' &&
  网格.geometry.hasAttribute('color') &&
  网格.material instanceof MeshStandardMaterial &&
  !网格.material.map &&
  网格.material.emissive.getHex() === 0;

/** 柜里的玩偶没有会动的部件：合成一个网格，每只一帧只画一次。 */
function 合并部件(模型: Object3D): Object3D {
  const 网格们: Mesh[] = [];
  每个网格(模型, (网格) => 网格们.push(网格));
  if (!网格们.every(只有颜色)) return 模型;
  模型.updateMatrixWorld(true);
  return new Group().add(new Mesh(mergeGeometries(网格们.map(摊开)), new MeshStandardMaterial({ vertexColors: true })));
}

/** 不走小窝的模型缓存：这里要改材质，还要释放它们。 */
export const 加载玩偶 = async (系列id: string, 绒豆id: string, 各向异性: number): Promise<基础模型> =>
  整理模型(合并部件((await 加载模型(取绒豆模型地址(系列id, 绒豆id))).scene), 各向异性);

export function 释放模型(模型: Object3D): void {
  每个网格(模型, (网格, 材质们) => {
    网格.geometry.dispose();
    for (const 材质 of 材质们) {
      for (const 值 of Object.values(材质)) if (值 instanceof Texture) 值.dispose();
      材质.dispose();
    }
  });
}

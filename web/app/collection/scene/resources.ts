/*
 * Material and disposal helpers for three.js object trees: one turns a material into pure additive
 * light, the others gather materials and free GPU resources.
 */
import {
  type BufferGeometry,
  CustomBlending,
  type Material,
  type Object3D,
  OneFactor,
  SrcAlphaFactor,
  Texture,
  ZeroFactor,
} from 'three';

/** 只加光，不改画布的透明度：否则黑的地方会挡住画布后面的星空。 */
export function 只加光<材 extends Material>(材质: 材): 材 {
  return Object.assign(材质, {
    transparent: true,
    depthWrite: false,
    toneMapped: false,
    blending: CustomBlending,
    blendSrc: SrcAlphaFactor,
    blendDst: OneFactor,
    blendSrcAlpha: ZeroFactor,
    blendDstAlpha: OneFactor,
  });
}

/**
 * The Set lists a material shared by several meshes once; nodes without one contribute nothing.
 */
export function 材质们(根: Object3D): Set<Material> {
  const 全部 = new Set<Material>();
  根.traverse((节点) => {
    for (const 材质 of [(节点 as { material?: Material | Material[] }).material ?? []].flat()) 全部.add(材质);
  });
  return 全部;
}

/** 释放节点下所有的几何、材质和材质上的贴图，再把它摘下来。 */
export function 释放节点(根: Object3D): void {
  根.traverse((节点) => (节点 as { geometry?: BufferGeometry }).geometry?.dispose());
  for (const 材质 of 材质们(根)) {
    // Checks each property value, so no list of map names is needed.
    for (const 值 of Object.values(材质)) if (值 instanceof Texture) 值.dispose();
    材质.dispose();
  }
  根.removeFromParent();
}

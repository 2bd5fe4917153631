/*
 * Disposes the lookup texture held by the materials under a root, so that a discarded renderer is
 * not kept alive through it.
 */
import type { Mesh, Object3D, Texture, WebGLRenderer } from 'three';

type 编译过的 = { uniforms?: { dfgLUT?: { value: Texture | null } } };

/** 三维库有一张全页共用的查找表，它记着每个用过它的渲染器：销毁时不放掉，画布就一直留在内存里。`根` 要画过。 */
export function 放开查找表({ properties: 记录 }: WebGLRenderer, 根: Object3D): void {
  根.traverse((节点) => {
    for (const 材质 of [(节点 as Partial<Mesh>).material ?? []].flat())
      (记录.get(材质) as 编译过的).uniforms?.dfgLUT?.value?.dispose();
  });
}

/*
 * Repaints the mesh materials below a root so that a look can fade towards the background or
 * appear locked, whether a mesh holds one material or an array.
 */
import { Color, type Material, Mesh, type Object3D } from 'three';

type 可上色 = Material & { color?: Color; emissive?: Color; emissiveMap?: unknown };

const 白 = [1, 1, 1];
const 暂存 = new Color();

export function 每种材质(根: Object3D, 做: (材质: 可上色) => void): void {
  根.traverse((节点) => {
    if (节点 instanceof Mesh) for (const 材质 of [节点.material].flat()) 做(材质);
  });
}

/** 两边的造型淡进背景里；没解锁的暗而偏蓝。每次都从基础色算起。 */
export function 上色(根: Object3D, 锁定: boolean, 淡: number, 背景色: Color): void {
  每种材质(根, ({ color, emissive, emissiveMap, userData }) => {
    if (!color) return;
    color.fromArray(userData.基础色 ?? 白).multiplyScalar((锁定 ? 0.32 : 1) * (1 - 淡));
    if (锁定) color.b *= 1.15;
    if (emissive && !emissiveMap) {
      // Stored once per material: the next line overwrites emissive, so a later call would
      // otherwise start from an already faded value.
      userData.基础自发光 ??= emissive.toArray();
      emissive.fromArray(userData.基础自发光).lerp(背景色, 淡);
    } else color.add(暂存.copy(背景色).multiplyScalar(淡));
  });
}

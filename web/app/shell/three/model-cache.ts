/*
 * Loads compressed 3D models and shares them by address, with one cache that keeps every success
 * and another limited to eight outfits. Scenes can be cloned once the cloning tool has been
 * loaded.
 */
import type { Object3D } from 'three';
import { MeshoptDecoder } from 'three/addons/libs/meshopt_decoder.module.js';
import { type GLTF, GLTFLoader } from 'three/addons/loaders/GLTFLoader.js';

const 模型们 = new Map<string, Promise<GLTF>>();
const 装扮模型们 = new Map<string, Promise<GLTF>>();
const 最多留几身 = 8;
let 带骨骼克隆: ((来源: Object3D) => Object3D) | undefined;

/** 不经缓存，每次都是新的一份。模型都压缩过，顶点是带缩放的 16 位整数。 */
export const 加载模型 = (地址: string): Promise<GLTF> =>
  new GLTFLoader().setMeshoptDecoder(MeshoptDecoder).loadAsync(地址);

/** 同一个地址整个页面只加载一次；失败了会忘掉，下次重来。 */
export function 取模型(地址: string): Promise<GLTF> {
  const 已有 = 模型们.get(地址);
  if (已有) return 已有;
  const 加载 = 加载模型(地址);
  模型们.set(地址, 加载);
  加载.catch(() => 模型们.delete(地址));
  return 加载;
}

/** 只留最近用过的几身：翻遍衣柜也不会把每一身都留在内存里。 */
export function 取装扮模型(地址: string): Promise<GLTF> {
  const 加载 = 装扮模型们.get(地址) ?? 加载模型(地址);
  // Removing and adding again moves the address to the end, so the map runs from least to most
  // recently used.
  装扮模型们.delete(地址);
  装扮模型们.set(地址, 加载);
  for (const 旧的 of [...装扮模型们.keys()].slice(0, -最多留几身)) 装扮模型们.delete(旧的);
  加载.catch(() => {
    // The entry may have been evicted and loaded anew meanwhile; an old failure must not remove
    // the newer load.
    if (装扮模型们.get(地址) === 加载) 装扮模型们.delete(地址);
  });
  return 加载;
}

export async function 准备克隆工具(): Promise<void> {
  带骨骼克隆 ??= (await import('three/addons/utils/SkeletonUtils.js')).clone;
}

/** 克隆的骨架各自独立，同一个模型才能同时摆出几种姿势。 */
export function 克隆场景(场景: Object3D): Object3D {
  if (!带骨骼克隆) throw new Error('克隆工具尚未准备');
  return 带骨骼克隆(场景);
}

/*
 * Loads GLTF models by address and clones their scenes. A map keeps the promise rather than the
 * result, so callers that ask while a download is running share it. 准备克隆工具 must finish before 克隆场景
 * is called, which throws otherwise.
 */
import type { Object3D } from 'three';
import { type GLTF, GLTFLoader } from 'three/addons/loaders/GLTFLoader.js';

const 模型们 = new Map<string, Promise<GLTF>>();
let 带骨骼克隆: ((来源: Object3D) => Object3D) | undefined;

/** 同一个地址整个页面只加载一次；失败了会忘掉，下次重来。 */
export function 取模型(地址: string): Promise<GLTF> {
  const 已有 = 模型们.get(地址);
  if (已有) return 已有;
  const 加载 = new GLTFLoader().loadAsync(地址);
  模型们.set(地址, 加载);
  // This handler sits on a side branch: callers still receive the rejection from the promise they
  // hold.
  加载.catch(() => 模型们.delete(地址));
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

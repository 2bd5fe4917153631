/*
 * Loads the real model files and checks size, triangle count, outfit node names and that nothing
 * worn covers the face.
 */
import { Box3, Mesh, type Object3D, Raycaster, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { 装扮路径 } from '../../toolkit/assets/collectibles';
import { 全部系列, 全部绒豆模型配置 } from '../../toolkit/contracts/collectibles';
import { 加载模型 } from '../shell/three/model-cache';
import { 取绒豆模型地址 } from './catalogue';

const 最多面数 = 24_000;
/** 活的绒豆两只眼睛和嘴的位置。 */
const 五官 = [
  [-0.137, 0.43],
  [0.083, 0.43],
  [-0.027, 0.35],
] as const;

function 面数(模型: Object3D): number {
  let 和 = 0;
  模型.traverse((节点) => {
    // Three indices make one triangle, so every mesh must have an indexed geometry.
    if (节点 instanceof Mesh) 和 += 节点.geometry.index.count / 3;
  });
  return 和;
}

test.each(全部系列)('$id 的玩偶都解得开，站在地上，面数不超', async ({ id: 系列id, 绒豆 }) => {
  for (const { id } of 绒豆) {
    const { scene } = await 加载模型(取绒豆模型地址(系列id, id));
    const { min, max } = new Box3().setFromObject(scene);
    expect(Math.abs(min.y), id).toBeLessThan(0.04);
    expect(max.y, id).toBeGreaterThan(0.72);
    expect(面数(scene), id).toBeLessThanOrEqual(最多面数);
  }
});

test('装扮里的节点和目录对得上，脸露在外面', async () => {
  for (const { 系列id, 绒豆id, 手持道具 = {}, 手避让 } of 全部绒豆模型配置) {
    const { scene } = await 加载模型(`/${装扮路径(系列id, 绒豆id)}`);
    // Rays are tested against world matrices, which must be current before the first cast.
    scene.updateMatrixWorld();
    const 穿的 = scene.children.filter(({ name }) => !name.endsWith('_prop'));
    const 拿的 = scene.children.filter((节点) => !穿的.includes(节点));
    expect(拿的.map(({ name }) => name).sort(), 绒豆id).toEqual(Object.keys(手持道具).sort());
    if (手避让 && '自动口高' in 手避让)
      for (const 名 of 手避让.衣服节点 ?? []) expect(scene.getObjectByName(名), 绒豆id).toBeDefined();
    for (const [x, y] of 五官) {
      // The ray starts at z 1 and runs 0.8 backwards, so only clothing between z 1 and 0.2 counts
      // as covering an eye or the mouth; a collar behind that is fine.
      const 视线 = new Raycaster(new Vector3(x, y, 1), new Vector3(0, 0, -1), 0, 0.8);
      expect(视线.intersectObjects(穿的).length, 绒豆id).toBe(0);
    }
    expect(面数(scene), 绒豆id).toBeLessThanOrEqual(最多面数);
  }
});

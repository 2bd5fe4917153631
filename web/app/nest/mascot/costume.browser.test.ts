/*
 * Checks outfits on the real mascot model in a browser: baking, shader deformation, switching,
 * caching, hand clearance and prop placement. Most tests dress a mascot with 穿着, advance it with 走
 * and then read positions from the scene graph. Each mascot made that way is recorded in 主角们,
 * which afterEach empties while releasing them.
 */
import {
  Box3,
  BufferAttribute,
  BufferGeometry,
  Group,
  Matrix4,
  Mesh,
  type Object3D,
  Vector3,
  Vector4,
  WebGLRenderer,
} from 'three';
import { afterEach, expect, test, vi } from 'vitest';
import { 全部绒豆模型配置, type 绒豆模型配置 } from '../../../toolkit/contracts/collectibles';
import { 取装扮模型 } from '../../shell/three/model-cache';
import { 取装扮地址, 烘焙几何 } from './costume';
import { 创建绒面材质 } from './felt';
import { 小窝主角模型 } from './mascot';
import { 布景 } from './portrait-view';
import { 动作们 } from './poses';
import { 创建身体几何, 软体 } from './soft-body';

const 一身 = (id: string) => 全部绒豆模型配置.find(({ 绒豆id }) => 绒豆id === id) as 绒豆模型配置;
const 主角们: 小窝主角模型[] = [];

async function 穿着(配置: 绒豆模型配置 | null): Promise<小窝主角模型> {
  const 主角 = await 小窝主角模型.创建();
  // The tilted parent stands in for the nest's downward view, and 走 refreshes world matrices from
  // it. Ground checks in world space therefore include the tilt.
  new Group().rotateX(0.2).add(主角.根);
  主角们.push(主角);
  await 主角.设置装扮(配置);
  return 主角;
}

function 走(主角: 小窝主角模型, 秒: number): void {
  // Fixed steps of 0.05 s make the result independent of real time: 1.2 s is 24 updates.
  for (let 步 = 0; 步 < 秒 * 20; 步 += 1) 主角.更新(0.05);
  主角.根.parent?.updateMatrixWorld(true);
}

function 找(根: Object3D, 是: (节点: Object3D) => boolean): Object3D[] {
  const 找到的: Object3D[] = [];
  根.traverse((节点) => 是(节点) && 找到的.push(节点));
  return 找到的;
}
const 道具们 = ({ 根 }: 小窝主角模型) => 找(根, ({ name }) => name.endsWith('_prop'));

afterEach(() => {
  for (const 主角 of 主角们.splice(0)) 主角.释放();
  vi.restoreAllMocks();
});

test('压缩过的顶点放大到 1 以上也不会绕回去', () => {
  // 16384 in a normalised Int16 reads as about 0.5, and 0.5 × 2.04 is 1.02. That is above the 1
  // such a format can hold, so the result must be stored as floats.
  const 几何 = new BufferGeometry().setAttribute(
    'position',
    new BufferAttribute(new Int16Array([0, 16384, 0]), 3, true),
  );
  expect(
    烘焙几何(几何, new Matrix4().makeScale(2.04, 2.04, 2.04))
      .getAttribute('position')
      .getY(0),
  ).toBeCloseTo(1.02);
});

test('显卡上的变形和身体的变形画出来是同一个轮廓', () => {
  const 渲染器 = new WebGLRenderer({ alpha: true });
  渲染器.setSize(128, 128);
  const 轮廓 = (网格: Mesh) => {
    const { 场景, 相机, 放置 } = 布景({ 中x: 0, 中y: 0.4, 宽: 1.6, 高: 1.6 });
    放置.add(网格.rotateY(0.9));
    渲染器.render(场景, 相机);
    const 像素 = new Uint8Array(128 * 128 * 4);
    const gl = 渲染器.getContext();
    // The pixels are read straight after rendering because the drawing buffer is not kept once the
    // browser has composited it.
    gl.readPixels(0, 0, 128, 128, gl.RGBA, gl.UNSIGNED_BYTE, 像素);
    // Keeps each fourth byte, the alpha, so shading differences between the two meshes do not
    // count.
    return 像素.filter((_, 序) => 序 % 4 === 3);
  };
  const 身体 = 创建身体几何();
  new 软体(身体).变形({ 压扁: 0.8, 剪切x: 0.1, 剪切z: -0.15, 摊开: 0.2, 抬: 0.1, 鼓肚: 0.3, 圆顶: 0.15 });
  // These are the numbers given to 软体 above, packed in the order the shader reads them, with body
  // height last. Changing one side alone makes the outlines differ.
  const 变形统一 = { 甲: new Vector4(0.8, 0.1, -0.15, 0.2), 乙: new Vector4(0.1, 0.3, 0.15, 0.72) };
  const 身体的 = 轮廓(new Mesh(身体, 创建绒面材质()));
  const 衣服的 = 轮廓(new Mesh(创建身体几何(), 创建绒面材质({ 变形统一 })));
  // Two blank pictures would match perfectly, so the body must first cover a fair number of
  // pixels.
  expect(身体的.filter(Boolean).length).toBeGreaterThan(2000);
  expect(身体的.filter((值, 序) => 值 !== 衣服的[序]).length).toBeLessThan(5);
  渲染器.dispose();
});

test('连换两身，后一身算数；同一身不重穿；脱掉以后颜色和显存都还回去', async () => {
  const 主角 = await 穿着(null);
  const 原色 = 主角.左手.material.color.getHex();
  // Both calls start before either finishes; the overtaken one resolves to false and the last one
  // to true.
  expect(await Promise.all([主角.设置装扮(一身('scholar')), 主角.设置装扮(一身('dry-cold'))])).toEqual([false, true]);
  const [唇膏, ...别的] = 道具们(主角);
  expect([唇膏?.name, 别的, 主角.左手.material.color.getHexString()]).toEqual(['lipbalm_prop', [], 'f3e6cc']);
  await 主角.设置装扮(一身('dry-cold'));
  // Identity, not equality: a rebuilt outfit would have a new prop group.
  expect(道具们(主角)[0]).toBe(唇膏);
  // The spy has to be in place before undressing, since the geometry is out of the scene
  // afterwards.
  const 还了 = vi.spyOn(((唇膏 as Group).children[0] as Mesh).geometry, 'dispose');
  await 主角.设置装扮(null);
  expect(还了).toHaveBeenCalled();
  expect([道具们(主角), 主角.左手.material.color.getHex()]).toEqual([[], 原色]);
});

test('没下载到的那一身，下次再给时重来', async () => {
  // Just the first fetch fails, so the second call succeeds only if the failed load was not
  // remembered.
  vi.spyOn(window, 'fetch').mockRejectedValueOnce(new TypeError('断网'));
  const 主角 = await 穿着(null);
  expect([await 主角.设置装扮(一身('runner')), await 主角.设置装扮(一身('runner'))]).toEqual([false, true]);
});

test('缓存只留最近用过的八身', async () => {
  const [甲 = '', 乙 = '', ...其余] = 全部绒豆模型配置.slice(0, 9).map(取装扮地址);
  const [头一回甲, 头一回乙] = [await 取装扮模型(甲), await 取装扮模型(乙)];
  // 乙 is now the least recently used: 甲 is touched again and seven more follow, making nine models
  // for eight places. Asking for 乙 afterwards must therefore give a new object.
  await Promise.all([甲, ...其余].map(取装扮模型));
  expect([(await 取装扮模型(甲)) === 头一回甲, (await 取装扮模型(乙)) === 头一回乙]).toEqual([true, false]);
});

test.each(['matcha-mask', 'galaxy-cake'])('手搭在厚衣服外面，举起来就不必让：%s', async (id) => {
  const 两只 = [await 穿着(null), await 穿着(一身(id))];
  const 多让了 = (动作: 'sadDeep' | 'cheer') => {
    // Both mascots take the same pose for the same time, so the difference in distance from the
    // body's axis comes from the clothing alone.
    const [光着 = 0, 穿了 = 0] = 两只.map((主角) => {
      主角.设置基础('happy', 动作);
      走(主角, 2);
      return Math.hypot(主角.右手.position.x, 主角.右手.position.z);
    });
    return 穿了 - 光着;
  };
  expect(多让了('sadDeep')).toBeGreaterThan(0.04);
  expect(多让了('cheer')).toBeCloseTo(0, 2);
});

test('不管什么动作，道具都不挡眼睛，也不插进地里', async () => {
  const 主角 = await 穿着(null);
  const 毛病们 = new Set<string>();
  const 点 = new Vector3();
  for (const 配置 of 全部绒豆模型配置) {
    await 主角.设置装扮(配置);
    for (const 动作 of 动作们) {
      主角.设置场景(动作 === 'full' ? '撑' : '正常', 0);
      主角.设置基础('happy', 动作);
      // This pose needs an eating action started as well, and is sampled after a shorter time.
      if (动作 === 'holdEat') 主角.吃();
      走(主角, 动作 === 'holdEat' ? 1.2 : 2.2);
      for (const 道具 of 道具们(主角).filter(({ visible }) => visible)) {
        const 位置 = (道具.children[0] as Mesh).geometry.getAttribute('position');
        for (let 序 = 0; 序 < 位置.count; 序 += 1) {
          // The prop's own matrix brings its vertices into its parent's coordinates, where the eye
          // positions are given.
          const { x, y, z } = 点.fromBufferAttribute(位置, 序).applyMatrix4(道具.matrix);
          // 小窝是略微俯看的：离脸越远的东西，看上去越低。
          const 看着的高 = y - (动作 === 'full' ? 0 : Math.tan(0.2) * (z - 0.28));
          if (z > 0.25 && [-0.137, 0.083].some((眼) => Math.hypot(x - 眼, 看着的高 - 0.43) < 0.04))
            毛病们.add(`${配置.绒豆id} ${动作} 挡眼`);
        }
        // The precise flag measures the actual vertices; a rotated bounding box could reach below
        // the ground when the prop does not.
        if (new Box3().setFromObject(道具, true).min.y < (动作 === 'full' ? -0.07 : -0.02))
          毛病们.add(`${配置.绒豆id} ${动作} 入地`);
      }
    }
  }
  expect([...毛病们]).toEqual([]);
});

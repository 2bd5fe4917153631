/*
 * Sets up a lit scene, a parallel camera and a tilted group for a framed view of the mascot.
 * Callers put the model into 放置, which carries the tilt.
 */
import { Group, OrthographicCamera, Scene } from 'three';
import { 加灯光 } from './felt';

export type 取景 = { 中x: number; 中y: number; 宽: number; 高: number };

/** 圆头像的取景、表情和动作：首页活的头像和飞向它的静态头像必须一样。两只手都在圆里。 */
export const 头像取景: 取景 = { 中x: 0.004, 中y: 0.35, 宽: 1.06, 高: 1.06 };
export const 头像表情 = 'happy';
export const 头像动作 = 'present';

/** 和小窝同样的平行相机、灯光和前倾，只是镜头对着绒豆。 */
export function 布景({ 中x, 中y, 宽, 高 }: 取景): { 场景: Scene; 相机: OrthographicCamera; 放置: Group } {
  const 场景 = new Scene();
  加灯光(场景);
  // The frame is given by centre and size: 头像取景 spans x from -0.526 to 0.534 and y from -0.18 to
  // 0.88.
  const 相机 = new OrthographicCamera(中x - 宽 / 2, 中x + 宽 / 2, 中y + 高 / 2, 中y - 高 / 2, -10, 10);
  相机.position.z = 2;
  const 放置 = new Group();
  放置.rotation.x = 0.2;
  场景.add(放置);
  return { 场景, 相机, 放置 };
}

/*
 * Renders a list of objects under soft light and hands back a 2D canvas, and uses that to take the
 * picture inside the cabinet window. 拍柜内 builds the painted room, asks the scene for its
 * furnishings, and checks the standing spots before it narrows the camera to the window and
 * shoots. 拍下 is the general camera step: it adds lights, renders with one shared WebGL renderer,
 * copies the pixels and frees the geometry. A scene whose standing spots fail the check throws and
 * yields no picture.
 */
import {
  type Camera,
  DirectionalLight,
  HemisphereLight,
  Mesh,
  type Object3D,
  Raycaster,
  Scene,
  Vector3,
  WebGLRenderer,
} from 'three';
import { 展柜取景 } from '../../web/app/collection/cabinet/stage/camera';
import { 橱窗, 焦距 } from '../../web/app/collection/cabinet/stage/frame';
import { 取展柜布局 } from '../../web/app/collection/cabinet/stage/layouts';
import { 排, type 点 } from '../clay/lumps';
import type { 笔 } from '../cutout';
import { 新画布 } from '../picture';
import { 后墙, 房间, 方块, type 景, 画板 } from './kit';

/**
 * The scene is rendered at twice the size per axis and shrunk when copied, which smooths the
 * edges.
 */
const 超采样 = 2;
/**
 * Created on first use and reused by later shots. Its canvas is overwritten by the next render, so
 * results must be copied out.
 */
let 渲染器: WebGLRenderer | undefined;

/** 一盏主光，加一圈各自投影的弱光：影子叠起来，就是墙角和缝里柔和的暗。 */
function 加柔光(场景: Scene): void {
  const 一圈弱光 = 排(8, (序): [点, number] => {
    const 角 = (序 * Math.PI) / 4 + 0.3;
    return [[0.75 * Math.cos(角), 0.72 + 0.5 * Math.sin(角), 0.72 - 0.5 * Math.sin(角)], 0.33];
  });
  for (const [方向, 强度] of [...一圈弱光, [[-0.42, 0.95, 0.8], 1.25] as [点, number]]) {
    const 灯 = new DirectionalLight(0xfff4ec, 强度);
    灯.position.set(...方向).setLength(9);
    灯.castShadow = true;
    // Lights stand 9 units from the origin, so near 3 and far 15 cover 6 units on either side of
    // it. Anything outside this box casts no shadow.
    Object.assign(灯.shadow.camera, { left: -3.8, right: 3.8, top: 3.8, bottom: -3.8, near: 3, far: 15 });
    灯.shadow.mapSize.set(1024, 1024);
    灯.shadow.radius = 强度 > 1 ? 4 : 7;
    灯.shadow.normalBias = 0.035;
    灯.shadow.bias = -0.0015;
    场景.add(灯);
  }
  场景.add(new HemisphereLight(0xfff3ee, 0xdcc8d6, 1.75));
}

/** 背景只接影子，不投影子。 */
export function 拍下(东西们: Object3D[], 背景们: Object3D[], 相机: Camera, 宽: number, 高: number): 笔 {
  渲染器 ??= new WebGLRenderer({ alpha: true });
  渲染器.shadowMap.enabled = true;
  const 场景 = new Scene().add(...东西们);
  // This has to run before the backgrounds join the scene, or they would cast shadows too. The
  // second traverse comes after, so that everything receives them.
  场景.traverse((件) => Object.assign(件, { castShadow: true }));
  for (const 背景 of 背景们) 场景.add(背景);
  场景.traverse((件) => Object.assign(件, { receiveShadow: true }));
  加柔光(场景);
  渲染器.setSize(宽 * 超采样, 高 * 超采样, false);
  渲染器.render(场景, 相机);
  const 笔 = 新画布(宽, 高);
  // Copying directly after the render matters: a WebGL canvas does not promise to keep its pixels
  // once the browser has composited it.
  笔.drawImage(渲染器.domElement, 0, 0, 宽, 高);
  场景.traverse((件) => {
    if (件 instanceof Mesh) 件.geometry.dispose();
    if (件 instanceof DirectionalLight) 件.dispose();
  });
  return 笔;
}

/** 脚和画出来的台面最多差几个设计单位。 */
const 容许误差 = 4;

/** 悬空、陷进去、被别的东西挡住的落脚点，图就不出。 */
function 查落脚点(系列id: string, 取景: 展柜取景, 东西们: Object3D[]): void {
  // No render has happened yet, so world matrices must be updated by hand or the rays would test
  // stale positions.
  for (const 件 of 东西们) 件.updateMatrixWorld(true);
  const 第一处 = (从: Vector3, 向: Vector3) =>
    new Raycaster(从, 向.normalize()).intersectObjects(东西们)[0]?.distance ?? Number.POSITIVE_INFINITY;
  const 毛病们 = [...取景.求解落脚点(取展柜布局(系列id)).values()].flatMap(({ id, 类型, X, H, Z, 深度 }) => {
    if (类型 === 'roof') return [];
    // The ray starts 0.2 above the expected spot, so a distance other than 0.2 is a gap or an
    // overlap. Multiplying by 焦距 / 深度 turns it into design units. Hitting nothing gives infinity,
    // which also fails.
    const 误差 = (Math.abs(第一处(new Vector3(X, H + 0.2, Z), new Vector3(0, -1, 0)) - 0.2) * 焦距) / 深度;
    if (误差 > 容许误差) return `${id} 离台面 ${误差.toFixed(1)}`;
    const 挡住 = [-0.14, 0, 0.14].some((偏) => {
      // Three sight lines go to points slightly above the spot, at its middle and 0.14 to each
      // side; one early hit is enough to count as blocked.
      const 视线 = new Vector3(X + 偏, H + 0.08, Z).sub(取景.相机.position);
      // The clone is needed because 第一处 normalizes its direction in place, which would otherwise
      // change the vector measured here.
      return 视线.length() > 第一处(取景.相机.position, 视线.clone());
    });
    return 挡住 ? `${id} 被挡住了` : [];
  });
  if (毛病们.length > 0) throw new Error(`${系列id} 的落脚点不在画上：${毛病们.join('，')}`);
}

/** 隔着舞台的相机，拍下橱窗里的那一块。 */
export function 拍柜内(系列id: string, 景: 景): 笔 {
  const { x, y, z } = 房间;
  const 墙 = 画板(x, y, 景.墙).translateZ(后墙);
  // Painted with z as its downward axis, then laid flat so the painted coordinates match world x
  // and z.
  const 地 = 画板(x, z, 景.地, true).rotateX(-Math.PI / 2);
  const 侧墙们 = [方块(景.色.侧墙, [x[0] - 0.1, x[0]], y, z, 0.001), 方块(景.色.侧墙, [x[1], x[1] + 0.1], y, z, 0.001)];
  const 陈设们 = 景.陈设();
  const 取景 = new 展柜取景();
  查落脚点(系列id, 取景, [地, ...陈设们]);
  取景.设置视窗(橱窗.x, 橱窗.y, 橱窗.宽, 橱窗.高);
  return 拍下(陈设们, [墙, 地, ...侧墙们], 取景.相机, 橱窗.宽, 橱窗.高);
}

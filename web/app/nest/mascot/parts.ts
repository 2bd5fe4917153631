/*
 * Builds the small pieces that go with the mascot: hand geometry, picture sprites and the three
 * motion lines beside a hand. Sprites and lines start hidden, so the caller turns them on.
 */
import {
  type BufferGeometry,
  CapsuleGeometry,
  Group,
  Mesh,
  MeshBasicMaterial,
  SphereGeometry,
  Sprite,
  SpriteMaterial,
  type Texture,
} from 'three';
import { 手前移, 手半径 } from '../../shell/three/outline';

export function 创建手几何(): BufferGeometry {
  // Scaling comes before the shift; the other way round 手前移 would shrink by 0.92 too.
  return new SphereGeometry(手半径, 32, 24).scale(1, 0.95, 0.92).translate(0, 0, 手前移);
}

export function 创建精灵(贴图: Texture, 大小: number): Sprite {
  const 精灵 = new Sprite(new SpriteMaterial({ map: 贴图, transparent: true, depthTest: false, depthWrite: false }));
  精灵.scale.set(大小, 大小, 1);
  精灵.renderOrder = 2;
  精灵.visible = false;
  return 精灵;
}

/** 手边三根向外张开的短线。 */
export function 创建动作线(朝向: 1 | -1): Group {
  const 组 = new Group();
  const 几何 = new CapsuleGeometry(0.009, 0.075, 4, 8);
  const 材质 = new MeshBasicMaterial({ color: 0xffffff, transparent: true, opacity: 0.92 });
  for (const [x, y] of [
    [0.12, 0.095],
    [0.155, 0],
    [0.12, -0.095],
  ] as const) {
    const 线 = new Mesh(几何, 材质);
    线.position.set(x * 朝向, y, 0.02);
    // A capsule stands along y, so a quarter turn is taken off the outward angle. For (0.155, 0)
    // facing 1 the angle is 0 and the line lies flat at -π/2.
    线.rotation.z = Math.atan2(y, x * 朝向) - Math.PI / 2;
    组.add(线);
  }
  组.visible = false;
  return 组;
}

/**
 * The three lines share one geometry and one material, so freeing those of the first child frees
 * them for all.
 */
export function 释放动作线(组: Group): void {
  const 线 = 组.children[0];
  if (!(线 instanceof Mesh)) return;
  线.geometry.dispose();
  (线.material as MeshBasicMaterial).dispose();
}

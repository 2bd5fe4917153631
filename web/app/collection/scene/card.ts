/*
 * Builds the collectible card from two faces, a solid edge and a glowing halo, held in nested
 * groups that can be moved separately. Textures are handed in by setters. The front shows the back
 * picture until it is revealed, and both setters reapply that choice, so textures and reveal may
 * come in any order.
 */
import {
  ExtrudeGeometry,
  Group,
  Mesh,
  MeshBasicMaterial,
  PlaneGeometry,
  ShaderMaterial,
  Shape,
  type Texture,
  Vector2,
  Vector3,
} from 'three';
import { 只加光, 释放节点 } from './resources';

/**
 * Measures the distance to a rounded rectangle and lets the glow fall off from its edge: 0.05 away
 * it is about 0.27. Strength is carried in the colour, with alpha fixed at 1. uHalf must stay half
 * the card's size and uSize the plane's size, or the glow leaves the card's outline.
 */
const 光环着色 = {
  vertexShader: /* glsl */ `
    varying vec2 vUv;
    void main() { vUv = uv; gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0); }`,
  fragmentShader: /* glsl */ `
    uniform float uTime, uOp, uIrid;
    uniform vec3 uCol;
    uniform vec2 uHalf, uSize;
    varying vec2 vUv;
    const float TURN = 6.2831853;
    void main() {
      vec2 p = (vUv - 0.5) * uSize;
      vec2 q = abs(p) - uHalf + 0.078;
      float d = length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - 0.078;
      float glow = d > -0.01 ? exp(-26.0 * max(d, 0.0)) : 0.0;
      float g = atan(p.y, p.x) / TURN;
      vec3 rainbow = 0.62 + 0.38 * cos(TURN * (vec3(0.0, 0.33, 0.67) + g - 0.22 * uTime));
      float flow = 0.55 + 0.45 * sin(TURN * 2.0 * g - 2.2 * uTime);
      gl_FragColor = vec4(mix(uCol, rainbow, uIrid) * glow * uOp * mix(1.0, flow, uIrid), 1.0);
    }`,
};

function 卡边几何(): ExtrudeGeometry {
  // The edge is 0.006 smaller than the faces on each side, so it does not stick out around them.
  const [x, y, r] = [1.038 / 2, 1.563 / 2, 0.078];
  const 形 = new Shape().moveTo(r - x, -y);
  形.lineTo(x - r, -y).quadraticCurveTo(x, -y, x, r - y);
  形.lineTo(x, y - r).quadraticCurveTo(x, y, x - r, y);
  形.lineTo(r - x, y).quadraticCurveTo(-x, y, -x, y - r);
  形.lineTo(-x, r - y).quadraticCurveTo(-x, -y, r - x, -y);
  return new ExtrudeGeometry(形, { depth: 0.018, bevelEnabled: false });
}

const 不受光 = (color = 0xffffff) => new MeshBasicMaterial({ color, transparent: true, toneMapped: false });

function 换图(材质: MeshBasicMaterial, 图: Texture | null): void {
  // Gaining or losing a map changes the shader, which needs a rebuild; swapping one texture for
  // another does not.
  if (!材质.map !== !图) 材质.needsUpdate = true;
  材质.map = 图;
}

/** 手办卡。揭示之前两面都是卡背，飞的时候怎么转都不会漏底。 */
export class 卡片 {
  readonly 根 = new Group();
  readonly 透视层 = new Group();
  readonly 滚转层 = new Group();
  readonly 自旋层 = new Group();
  readonly 光环参数 = {
    uTime: { value: 0 },
    uOp: { value: 0 },
    uCol: { value: new Vector3(1, 1, 1) },
    uIrid: { value: 0 },
    uHalf: { value: new Vector2(0.525, 0.7875) },
    uSize: { value: new Vector2(1.75, 2.275) },
  };
  readonly 光环 = new Mesh(
    new PlaneGeometry(1.75, 2.275),
    只加光(new ShaderMaterial({ ...光环着色, uniforms: this.光环参数 })),
  );
  private readonly 正材质 = 不受光();
  private readonly 背材质 = 不受光();
  private readonly 边材质 = 不受光(0xf1e4ff);
  private 背贴图: Texture | null = null;
  private 正面贴图: Texture | null = null;
  private 正面已揭示 = false;

  constructor() {
    const 面 = new PlaneGeometry(1.05, 1.575);
    const 正 = new Mesh(面, this.正材质);
    const 背 = new Mesh(面, this.背材质).rotateY(Math.PI);
    const 边 = new Mesh(卡边几何(), this.边材质);
    for (const [件, z, 排序] of [
      [正, 0.0125, 3],
      [背, -0.0125, 3],
      [边, -0.009, 2],
      [this.光环, -0.03, 1],
    ] as const) {
      件.position.z = z;
      件.renderOrder = 排序;
    }
    // The halo hangs beside the spinning group, not in it, so it does not turn when the card
    // spins.
    this.根.add(this.透视层.add(this.滚转层.add(this.光环, this.自旋层.add(正, 背, 边))));
    this.根.visible = false;
  }

  设置卡背(贴图: Texture): void {
    // The card owns its textures and frees the old one when it is replaced.
    this.背贴图?.dispose();
    this.背贴图 = 贴图;
    换图(this.背材质, 贴图);
    // An unrevealed front shows the back texture too, so it has to move to the new one.
    this.设置正面揭示(this.正面已揭示);
  }

  设置卡面(贴图: Texture): void {
    this.正面贴图?.dispose();
    this.正面贴图 = 贴图;
    this.设置正面揭示(this.正面已揭示);
  }

  设置正面揭示(揭示: boolean): void {
    this.正面已揭示 = 揭示;
    换图(this.正材质, 揭示 ? this.正面贴图 : this.背贴图);
  }

  正面是否卡背(): boolean {
    // Also true before any texture is set, since both are then null.
    return this.正材质.map === this.背贴图;
  }

  设置不透明度(值: number): void {
    this.正材质.opacity = this.背材质.opacity = 值;
    // 边是实心的一块，跟着一起淡会从卡面底下透出来。
    this.边材质.opacity = 值 ** 4;
  }

  释放(): void {
    // An unrevealed face texture is on no material, so it has to be freed by hand.
    this.正面贴图?.dispose();
    释放节点(this.根);
  }
}

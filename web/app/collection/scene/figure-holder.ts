/*
 * Holds the loaded figure models, shows one at a time on a turntable, and surrounds it with rising
 * points of light. 加载 normalises a model and patches its materials, 选择 mounts it, and 取景 tells the
 * camera how far to back off. The patched materials share one set of uniforms, 着色参数, which callers
 * animate to drive the silhouette. After moving or scaling 根, 对准剪影 has to run before the sweep
 * lines up again.
 */
import {
  Box3,
  BufferAttribute,
  BufferGeometry,
  Color,
  Group,
  type Material,
  Points,
  PointsMaterial,
  type Texture,
  Vector3,
} from 'three';
import { 加载模型 } from '../../shell/three/model-cache';
import { 哈希噪声 } from './math';
import { 只加光, 材质们, 释放节点 } from './resources';
import type { 档位配置 } from './tiers';

const 光点数 = 22;

// 剪影是一团带着亮边的深紫色；一道光从脚升到头，经过的地方露出颜色。
const 剪影着色 = /* glsl */ `
  outgoingLight += 0.1 * diffuseColor.rgb;
  float figLine = mix(-0.1, 1.1, uReveal) - vFigHeight;
  float figRim = pow(1.0 - clamp(dot(normal, normalize(vViewPosition)), 0.0, 1.0), 2.5);
  vec3 figDark = vec3(0.02, 0.008, 0.05) + uGlow * figRim * (0.9 + 0.2 * sin(6.0 * uTime));
  outgoingLight = mix(outgoingLight, figDark, uSil * (1.0 - smoothstep(-0.03, 0.03, figLine)));
  outgoingLight += uGlow * uSil * 1.5 * (1.0 - smoothstep(0.0, 0.08, abs(figLine)));
`;

/** 托着抽到的手办：脚在根的原点，绕转轴转。 */
export class 手办容器 {
  readonly 根 = new Group();
  readonly 转轴 = new Group();
  readonly 光点: Points<BufferGeometry, PointsMaterial>;
  readonly 着色参数 = {
    uTime: { value: 0 },
    uSil: { value: 0 },
    uReveal: { value: 1 },
    uGlow: { value: new Color() },
    /** 此刻脚和头顶在世界里的高度。 */
    uFoot: { value: 0 },
    uTall: { value: 1 },
  };
  private readonly 模型们 = new Map<string, { 模型: Group; 相机倍率: number }>();
  private readonly 光点位置 = new BufferAttribute(new Float32Array(3 * 光点数), 3);
  /**
   * Cloned from 光点位置, so it must stay declared after it: field initialisers run in order.
   */
  private readonly 光点亮度 = this.光点位置.clone();
  private 手办高 = 1;
  private 已释放 = false;

  constructor(光斑贴图: Texture) {
    this.光点 = new Points(
      new BufferGeometry().setAttribute('position', this.光点位置).setAttribute('color', this.光点亮度),
      只加光(new PointsMaterial({ map: 光斑贴图, size: 0.22, vertexColors: true })),
    );
    // Positions are rewritten as the points rise, and a bounding sphere computed earlier would not
    // follow them, so culling is off.
    this.光点.frustumCulled = this.根.visible = false;
    this.根.add(this.转轴, this.光点);
  }

  /** 加载的是自己的一份，不进共用的缓存：散场时可以整个放掉。 */
  async 加载(键: string, 地址: string, 档位: 档位配置): Promise<void> {
    if (this.模型们.has(键)) return;
    const { scene } = await 加载模型(地址);
    if (this.已释放) return;
    const 范围 = new Box3().setFromObject(scene);
    const [大小, 中心] = [范围.getSize(new Vector3()), 范围.getCenter(new Vector3())];
    // Puts the feet at the origin and centres the model sideways. Scaling is then done on the
    // wrapper group, so the feet stay put.
    scene.position.sub(中心.setY(范围.min.y));
    const 模型 = new Group().add(scene);
    模型.scale.setScalar(档位.手办高 / 大小.y);
    for (const 材质 of 材质们(模型)) this.加剪影(材质);
    // 矮胖的手办按身高放大以后会撑出屏幕，镜头得退后。
    const 最宽 = Math.max(大小.x, 大小.z) * 模型.scale.x;
    // A model 2.184 wide after scaling asks for 2.184 / 1.456 = 1.5; the larger of that and the
    // tier's own factor wins.
    this.模型们.set(键, { 模型, 相机倍率: Math.max(档位.相机倍率, 最宽 / (1.82 * 0.8)) });
  }

  选择(键: string): void {
    const 选中 = this.模型们.get(键);
    // Only detaches the previous model; it stays in 模型们 and can be chosen again. An unknown key
    // leaves the turntable empty.
    this.转轴.clear();
    if (选中) this.转轴.add(选中.模型);
  }

  取景(键: string): { 相机倍率: number } | undefined {
    return this.模型们.get(键);
  }

  设置档位(档位: 档位配置): void {
    this.手办高 = 档位.手办高;
    this.光点.material.color.set(档位.火花色);
    this.着色参数.uGlow.value.set(档位.火花色);
  }

  /** 根挪动或缩放以后调用，剪影上的那道光才跟得上。 */
  对准剪影(): void {
    this.着色参数.uFoot.value = this.根.position.y;
    this.着色参数.uTall.value = this.手办高 * this.根.scale.y;
  }

  更新光点(时间: number): void {
    for (let i = 0; i < 光点数; i += 1) {
      const 升 = (哈希噪声(i) + 时间 * (0.07 + 0.08 * 哈希噪声(i + 40))) % 1;
      const [角, 半径] = [2.4 * i + 0.25 * 时间, 0.72 + 0.26 * 哈希噪声(i + 80)];
      // The light is black at both ends of the climb, so the wrap from top to bottom is invisible
      // under additive blending.
      const 亮 = Math.sin(Math.PI * 升) * (0.6 + 0.4 * Math.sin(4 * 时间 + 3 * i));
      this.光点位置.setXYZ(i, 半径 * Math.cos(角), 1.3 * 升 * this.手办高, 半径 * Math.sin(角));
      this.光点亮度.setXYZ(i, 亮, 亮, 亮);
    }
    this.光点位置.needsUpdate = this.光点亮度.needsUpdate = true;
  }

  释放(): void {
    this.已释放 = true;
    // Unselected models are not under 根, so they have to be released from the map first.
    for (const { 模型 } of this.模型们.values()) 释放节点(模型);
    this.模型们.clear();
    释放节点(this.根);
  }

  private 加剪影(材质: Material): void {
    if (!('isMeshStandardMaterial' in 材质)) return;
    const 声明 = 'uniform float uTime, uSil, uReveal, uFoot, uTall;\nuniform vec3 uGlow;\nvarying float vFigHeight;\n';
    const 量高 = '$&\nvFigHeight = ((modelMatrix * vec4(transformed, 1.0)).y - uFoot) / uTall;';
    材质.onBeforeCompile = (着色器) => {
      // Hands over the same uniform objects to each material. Change their .value; replacing an
      // object would leave compiled shaders on the old one.
      Object.assign(着色器.uniforms, this.着色参数);
      着色器.vertexShader = 声明 + 着色器.vertexShader.replace('#include <project_vertex>', 量高);
      // `$&` puts the matched include back after the inserted code. The light line runs from -0.1
      // to 1.1 of body height, so uReveal 0 starts below the feet and 1 ends above the head.
      着色器.fragmentShader = 声明 + 着色器.fragmentShader.replace('#include <opaque_fragment>', `${剪影着色}$&`);
    };
  }
}

/*
 * Sets up the three.js stage for the box and the figure: renderer, studio reflections, lights,
 * pedestal and camera. The constructor renders the environment map first, because the scene and
 * the pedestal materials both use it. After that, callers switch lights and pedestal between 'box'
 * and 'fig', and 放置相机 computes the camera from 镜头模式, the angles and the aspect ratio. The
 * coordinate conversions read the matrices 放置相机 leaves behind, so they hold only after it has run.
 * 释放 gives the GPU resources back.
 */
import {
  BackSide,
  type BufferGeometry,
  Color,
  CylinderGeometry,
  DirectionalLight,
  DoubleSide,
  Group,
  type Material,
  MathUtils,
  Mesh,
  MeshBasicMaterial,
  MeshPhysicalMaterial,
  MeshStandardMaterial,
  NeutralToneMapping,
  PerspectiveCamera,
  PlaneGeometry,
  PMREMGenerator,
  Scene,
  ShaderMaterial,
  SphereGeometry,
  type Texture,
  TorusGeometry,
  Vector3,
  WebGLRenderer,
  type WebGLRenderTarget,
} from 'three';
import { 放开查找表 } from '../../shell/three/lookup-table';
import { 只加光, 释放节点 } from './resources';
import type { 平面点, 档位名 } from './types';

type 三数 = [number, number, number];

/**
 * Channels go above 1 on purpose: the panels must come out brighter than white to give strong
 * highlights in the environment map.
 */
const 柔光箱们: [宽: number, 高: number, 位置: 三数, 颜色: 三数][] = [
  [6, 3.2, [2.5, 7, 4], [5, 4.6, 4]],
  [3, 6, [-7, 2, -1], [1.2, 1.6, 3]],
  [2.4, 5, [6, 3, -5], [4.4, 2.6, 1.2]],
  [5, 1.4, [-2, 3, -7], [3, 2.2, 1.6]],
  [8, 1, [0, -3, 6], [0.8, 0.5, 1]],
];

/**
 * The sphere is centred on the origin, so a vertex position doubles as a direction. Its height
 * blends from the horizon colour at 0 to one of two pole colours at 1 or -1.
 */
const 天幕 = {
  vertexShader: /* glsl */ `
    varying vec3 vDir;
    void main() { vDir = position; gl_Position = projectionMatrix * modelViewMatrix * vec4(position, 1.0); }`,
  fragmentShader: /* glsl */ `
    varying vec3 vDir;
    void main() {
      float h = normalize(vDir).y;
      vec3 pole = h > 0.0 ? vec3(0.62, 0.50, 0.78) : vec3(0.08, 0.05, 0.12);
      gl_FragColor = vec4(mix(vec3(0.30, 0.20, 0.42), pole, pow(abs(h), h > 0.0 ? 0.7 : 0.5)), 1.0);
    }`,
};

/**
 * Renders the studio once into a prefiltered environment map. The studio and generator are
 * released here, but the returned target belongs to the caller, which must dispose of it.
 */
function 构建环境(渲染器: WebGLRenderer): WebGLRenderTarget {
  const 影棚 = new Scene();
  影棚.add(
    new Mesh(new SphereGeometry(10, 32, 16), new ShaderMaterial({ ...天幕, side: BackSide, depthWrite: false })),
  );
  for (const [宽, 高, 位置, 颜色] of 柔光箱们) {
    const 箱 = new Mesh(
      new PlaneGeometry(宽, 高),
      new MeshBasicMaterial({ color: new Color(...颜色), side: DoubleSide }),
    );
    箱.position.set(...位置);
    箱.lookAt(0, 0, 0);
    影棚.add(箱);
  }
  const 生成器 = new PMREMGenerator(渲染器);
  const 环境 = 生成器.fromScene(影棚, 0.02, 0.1, 100, { size: 128 });
  生成器.dispose();
  释放节点(影棚);
  return 环境;
}

/** 主光、正面光、左右轮廓、左右侧光。 */
const 灯光表 = {
  box: [1.6, 0.8, 0.7, 0.6, 0, 0],
  common: [1.5, 1.4, 0.6, 0.5, 0, 0],
  rare: [1.5, 1.4, 0.6, 0.5, 1.5, 1.3],
  hidden: [1.5, 1.4, 0.9, 0.8, 0, 0],
};

function 灯(颜色: number, 强度: number, ...位置: 三数): DirectionalLight {
  const 光 = new DirectionalLight(颜色, 强度);
  光.position.set(...位置);
  return 光;
}

/** 一律按半透明来画：中途改 transparent 要重新编译着色器，淡出会卡一下。 */
function 台件(几何: BufferGeometry, 材质: Material, 高度: number, 排序: number): Mesh {
  const 件 = new Mesh(几何, Object.assign(材质, { transparent: true }));
  件.position.y = 高度;
  件.renderOrder = 排序;
  return 件;
}

/**
 * Turns the geometry itself, not the mesh, so the mesh's x and z scales remain the footprint on
 * the table.
 */
const 放平 = (几何: BufferGeometry) => 几何.rotateX(-Math.PI / 2);

function 造展示台(环境: Texture): Group {
  const 台面 = { color: 0x2a1b45, roughness: 0.28, metalness: 0.15, clearcoat: 1, clearcoatRoughness: 0.2 };
  // 镜头放低以后，台面正好映着后面的暖光箱，照原样反射会变成一片土色。
  const 反光 = { envMap: 环境, envMapIntensity: 0.2 };
  const 内芯 = new MeshStandardMaterial({ ...反光, color: 0x120a22, roughness: 0.15, metalness: 0.6 });
  const 金 = new MeshStandardMaterial({ color: 0xe6c27a, metalness: 1, roughness: 0.25, emissive: 0x5a3c10 });
  const 丁香 = new MeshBasicMaterial({ color: 0xcaa2ff, opacity: 0.55 });
  // All the parts are transparent, so renderOrder decides what is drawn first: core, translucent
  // body, then rings. The body is 0.1 high and centred at -0.05, which puts its top at y = 0 with
  // the rings just above it.
  return new Group().add(
    台件(new CylinderGeometry(0.94, 0.94, 0.012, 96), 内芯, -0.03, -3),
    台件(
      new CylinderGeometry(1, 1.03, 0.1, 96),
      new MeshPhysicalMaterial({ ...台面, ...反光, opacity: 0.78 }),
      -0.05,
      -2,
    ),
    台件(放平(new TorusGeometry(1, 0.012, 12, 160)), 金, 0.001, -1),
    台件(放平(new TorusGeometry(0.78, 0.005, 8, 128)), 丁香, 0.002, -1),
  );
}

const 半角正切 = (视角: number) => Math.tan(MathUtils.degToRad(视角 / 2));
/**
 * Shared scratch vector, overwritten by each 世界转归一化 call; don't keep a reference to it.
 */
const 临时 = new Vector3();

/** 渲染器、灯光、展示台和镜头，以及世界、归一化坐标和像素之间的换算。 */
export class 拆盒舞台 {
  readonly 渲染器: WebGLRenderer;
  readonly 场景 = new Scene();
  readonly 相机 = new PerspectiveCamera(30, 1, 0.1, 60);
  readonly 主光 = 灯(0xfff6ee, 1.7, 0.8, 6, 2.5);
  readonly 正面光 = 灯(0xffffff, 0.9, 0, 1.2, 11);
  /**
   * The order must match the columns of 灯光表, since 设置灯光 pairs them by index.
   */
  readonly 灯们 = [
    this.主光,
    this.正面光,
    灯(0xc89aff, 0.7, -3, 3.2, -5),
    灯(0xff9fd6, 0.6, 3.2, 2.4, -4.5),
    灯(0xff8fe0, 0, -5, 1.5, 1.5),
    灯(0xb28cff, 0, 5, 1.5, 1.5),
  ];
  readonly 展示台: Group;
  readonly 地光: Mesh;
  readonly 接触影: Mesh;
  镜头模式: 'box' | 'fig' = 'box';
  镜头 = { 仰角: 0.8, 方位: 0.62, 目标高: 0.5 };
  手办俯角 = 10;
  相机距离 = 11;
  低配 = false;
  宽 = 390;
  高 = 844;
  private readonly 像素比上限: number;
  private readonly 环境: WebGLRenderTarget;

  constructor(画布: HTMLCanvasElement, 光斑贴图: Texture, 像素比上限: number) {
    this.像素比上限 = 像素比上限;
    this.渲染器 = new WebGLRenderer({
      canvas: 画布,
      antialias: true,
      alpha: true,
      powerPreference: 'high-performance',
    });
    this.渲染器.setClearColor(0x000000, 0);
    this.渲染器.toneMapping = NeutralToneMapping;
    this.渲染器.setPixelRatio(像素比上限);
    this.环境 = 构建环境(this.渲染器);
    this.场景.environment = this.环境.texture;
    this.场景.environmentIntensity = 0.95;
    this.展示台 = 造展示台(this.环境.texture);
    const 斑 = (color: number, opacity: number) =>
      new MeshBasicMaterial({ map: 光斑贴图, color, opacity, depthWrite: false });
    // Lies just under the pedestal, whose unscaled bottom is at -0.1.
    this.地光 = 台件(放平(new PlaneGeometry()), 只加光(斑(0xa56cff, 0.5)), -0.11, -4);
    this.接触影 = 台件(放平(new PlaneGeometry()), 斑(0x000000, 0.75), 0.004, 2);
    // The front light's target has to be in the scene, or its world matrix would not follow when
    // 放置相机 moves it.
    this.场景.add(...this.灯们, this.正面光.target, this.展示台, this.地光, this.接触影);
  }

  设置灯光(模式: 'box' | 'fig', 档位: 档位名): void {
    const 强度们 = 灯光表[模式 === 'fig' ? 档位 : 'box'];
    for (const [序, 光] of this.灯们.entries()) 光.intensity = 强度们[序] ?? 0;
    this.主光.color.set(档位 === 'common' ? 0xfff2dc : 0xfff6ee);
  }

  设置台面模式(模式: 'box' | 'fig'): void {
    const 盒 = 模式 === 'box';
    this.展示台.scale.setScalar(盒 ? 1.55 : 0.72);
    this.地光.scale.setScalar(盒 ? 4.4 : 2.2);
    this.接触影.scale.set(盒 ? 3 : 1.3, 1, 盒 ? 2.5 : 1.2);
  }

  台面显示(显示: boolean): void {
    this.展示台.visible = this.接触影.visible = 显示;
    // The glow needs both conditions, so showing the table on a low-end setting doesn't bring it
    // back.
    this.地光.visible = 显示 && !this.低配;
  }

  调整尺寸(宽: number, 高: number): void {
    this.宽 = 宽;
    this.高 = 高;
    this.渲染器.setSize(宽, 高, false);
    // Only stores the ratio; the projection matrix changes when 放置相机 runs next.
    this.相机.aspect = 宽 / 高;
  }

  设置低配(低配: boolean): void {
    this.低配 = 低配;
    if (低配) this.地光.visible = false;
  }

  设置像素比(像素比: number): void {
    this.渲染器.setPixelRatio(Math.min(像素比, this.像素比上限));
  }

  盒镜头距离(): number {
    return this.撑满宽度的距离(3.24, 30);
  }

  放置相机(手办高: number, 倍率: number): void {
    const { 相机 } = this;
    const 看手办 = this.镜头模式 === 'fig';
    相机.fov = 看手办 ? 28 : 30;
    const D = 看手办 ? this.撑满宽度的距离(1.82 * 倍率, 28) : this.盒镜头距离();
    // 手办比屏幕正中高一点，下面留给名字和按钮。
    const { 仰角, 方位, 目标高 } = 看手办
      ? { 仰角: MathUtils.degToRad(this.手办俯角), 方位: 0, 目标高: 手办高 / 2 - 0.12 * 半角正切(28) * D }
      : this.镜头;
    this.相机距离 = D;
    // The polar angle is measured from straight up, hence the subtraction. Adding the target
    // height moves the orbit's centre from the origin to the point looked at.
    相机.position.setFromSphericalCoords(D, Math.PI / 2 - 仰角, 方位).y += 目标高;
    相机.lookAt(0, 目标高, 0);
    相机.updateProjectionMatrix();
    // Done now rather than at the next render, so that conversions called in the same frame use
    // the new camera.
    相机.updateMatrixWorld();
    this.正面光.target.position.y = 看手办 ? 手办高 / 2 : 0.6;
    this.正面光.position.copy(相机.position).y += 1.2;
  }

  归一化坐标转世界(nx: number, ny: number, 深度: number, 出: Vector3): Vector3 {
    // Half the visible height at that depth. The camera looks along its own -z, so the depth is
    // negated before moving to world space.
    const 半高 = 半角正切(this.相机.fov) * 深度;
    return 出.set(nx * 半高 * this.相机.aspect, ny * 半高, -深度).applyMatrix4(this.相机.matrixWorld);
  }

  世界转归一化(点: Vector3): 平面点 & { 深度: number } {
    // Read before projecting, which divides by w and replaces z. Points in front of the camera
    // have a positive depth.
    const 深度 = -临时.copy(点).applyMatrix4(this.相机.matrixWorldInverse).z;
    临时.applyMatrix4(this.相机.projectionMatrix);
    return { x: 临时.x, y: 临时.y, 深度 };
  }

  归一化转像素(nx: number, ny: number): 平面点 {
    // Normalised y points up and pixel y points down. On 390 by 844, (0, 0.5) becomes (195, 211).
    return { x: ((nx + 1) / 2) * this.宽, y: ((1 - ny) / 2) * this.高 };
  }

  世界转像素(点: Vector3): 平面点 {
    const { x, y } = this.世界转归一化(点);
    return this.归一化转像素(x, y);
  }

  释放(): void {
    放开查找表(this.渲染器, this.场景);
    释放节点(this.场景);
    this.环境.dispose();
    this.渲染器.dispose();
    // A context that is already lost is left alone, so the loss isn't forced twice.
    if (!this.渲染器.getContext().isContextLost()) this.渲染器.forceContextLoss();
  }

  /** 比 1 : 2 更宽的屏幕不再拉近，只是两边多看到一些。 */
  private 撑满宽度的距离(宽度: number, 视角: number): number {
    // Solves visible width = 2 · tan(half angle) · distance · aspect for the distance. For width
    // 3.24 at 30 degrees, aspect 0.5 gives about 12.1, and narrower screens move the camera
    // further back.
    return 宽度 / (2 * 半角正切(视角) * Math.min(this.相机.aspect, 0.5));
  }
}

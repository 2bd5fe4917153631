/*
 * Holds the WebGL side of a cabinet: renderer, lights, invisible occluders and the landing places
 * of the current series. 载入系列 waits for a prefiltered environment made from the series' room
 * picture, then swaps environment, occluders and landing places in one synchronous stretch.
 * Environments are cached as promises, so concurrent requests for a series share one build.
 * Eviction and 释放 dispose them once they have settled, and after 释放 the stage cannot load again.
 */
import {
  BoxGeometry,
  DirectionalLight,
  Group,
  type Material,
  Mesh,
  MeshBasicMaterial,
  NeutralToneMapping,
  PlaneGeometry,
  Scene,
  WebGLRenderer,
  type WebGLRenderTarget,
} from 'three';
import { 取展柜图层 } from '../pictures';
import type { 站位 } from './actor';
import { 展柜取景 } from './camera';
import { type 三维点, 相机位置 } from './frame';
import type { 展柜系列布局 } from './layouts';
import { 画接触阴影, 画环境全景, 画睡觉符号, 预滤环境 } from './textures';

const 灯们: [颜色: number, 强度: number, 位置: 三维点, 照向: 三维点][] = [
  [0xfff6ee, 1.8, [0.8, 6.2, 1.6], [0.5, 0, -0.3]],
  [0xc89aff, 0.6, [-3, 3.2, -5], [0, 0, 0]],
  [0xff9fd6, 0.5, [3.2, 2.4, -4.5], [0, 0, 0]],
  [0xffffff, 2, [相机位置[0], 相机位置[1] + 1.2, 相机位置[2]], [0.5, 0.6, -0.3]],
];
/** 遮挡体比台面矮这么多，站在上面的脚才不会被切掉。 */
const 遮挡下沉 = 0.045;

/**
 * Disposal waits for the build to finish; a failed build has nothing to dispose, so its rejection
 * is swallowed here.
 */
const 好了就释放 = (环境: Promise<WebGLRenderTarget>) =>
  void 环境.then(
    (目标) => 目标.dispose(),
    () => undefined,
  );

/** 柜子本身是一张图；舞台只有照着它的光、挡住玩偶的台阶和落脚点。 */
export class 展柜舞台 extends 展柜取景 {
  // 先画纹理：它们失败时还没有占用 WebGL 上下文。
  readonly 接触阴影纹理 = 画接触阴影();
  readonly Z纹理 = 画睡觉符号();
  readonly 接触阴影几何 = new PlaneGeometry(1, 1).rotateX(-Math.PI / 2);
  readonly 渲染器 = new WebGLRenderer({ antialias: true, alpha: true, powerPreference: 'high-performance' });
  readonly 场景 = new Scene();
  落脚点表 = new Map<string, 站位>();
  private readonly 静态组 = new Group();
  private 静态材质: Material[] = [];
  private 当前配置: 展柜系列布局 | undefined;
  private readonly 环境缓存 = new Map<string, Promise<WebGLRenderTarget>>();
  private 环境缓存上限 = 4;
  private 当前环境系列id: string | undefined;
  private 已释放 = false;

  constructor() {
    super();
    this.渲染器.setClearColor(0x000000, 0);
    this.渲染器.toneMapping = NeutralToneMapping;
    this.渲染器.toneMappingExposure = 1.1;
    this.场景.add(this.静态组);
    this.添加灯光();
  }

  get 配置(): 展柜系列布局 {
    if (!this.当前配置) throw new Error('展柜舞台还没有载入系列');
    return this.当前配置;
  }

  /** 等到环境以后再问一次还要不要：晚到的旧系列不能盖掉新的。返回有没有载入。 */
  async 载入系列(布局: 展柜系列布局, 仍要: () => boolean = () => true): Promise<boolean> {
    let 准备: Promise<WebGLRenderTarget>;
    let 环境: WebGLRenderTarget;
    // 等的时候它可能被挤出了缓存，那就得再要一份。
    do {
      准备 = this.准备环境(布局.系列id);
      // 准备环境 attached its eviction handler before this await, so eviction has already run when the
      // loop condition is checked. An evicted target is being disposed and must not be used.
      环境 = await 准备;
      if (this.已释放 || !仍要()) return false;
    } while (this.环境缓存.get(布局.系列id) !== 准备);
    this.清空静态();
    this.场景.environment = 环境.texture;
    this.当前环境系列id = 布局.系列id;
    this.当前配置 = 布局;
    this.添加遮挡体(布局);
    this.落脚点表 = this.求解落脚点(布局);
    return true;
  }

  清空静态(): void {
    // Geometries belong to one box apiece, while the material is shared and is disposed once
    // through 静态材质.
    for (const 体 of this.静态组.children as Mesh[]) 体.geometry.dispose();
    this.静态组.clear();
    for (const 材质 of this.静态材质.splice(0)) 材质.dispose();
    this.落脚点表 = new Map();
  }

  准备环境(系列id: string): Promise<WebGLRenderTarget> {
    const 已有 = this.环境缓存.get(系列id);
    if (已有) return 已有;
    const 环境 = this.构建环境(取展柜图层(系列id).房间);
    this.环境缓存.set(系列id, 环境);
    // A failed build leaves the cache so that a later request can retry. The identity check
    // protects a newer promise stored under the same id.
    环境.then(
      () => this.淘汰多余环境(),
      () => this.环境缓存.get(系列id) === 环境 && this.环境缓存.delete(系列id),
    );
    return 环境;
  }

  环境放得下(系列id: string): boolean {
    return this.环境缓存.has(系列id) || this.环境缓存.size < this.环境缓存上限;
  }

  设置环境缓存上限(上限: number): void {
    this.环境缓存上限 = 上限;
    this.淘汰多余环境();
  }

  释放(): void {
    this.已释放 = true;
    this.清空静态();
    this.接触阴影几何.dispose();
    this.接触阴影纹理.dispose();
    this.Z纹理.dispose();
    this.场景.environment = null;
    for (const 环境 of this.环境缓存.values()) 好了就释放(环境);
    this.环境缓存.clear();
    this.渲染器.dispose();
    if (!this.渲染器.getContext().isContextLost()) this.渲染器.forceContextLoss();
  }

  private 淘汰多余环境(): void {
    for (const [系列id, 环境] of this.环境缓存) {
      // A Map iterates in insertion order, so the oldest goes first. With limit 4, entries A to E
      // and A current, A is skipped, B is dropped and the loop stops.
      if (this.环境缓存.size <= this.环境缓存上限) return;
      if (系列id === this.当前环境系列id) continue;
      this.环境缓存.delete(系列id);
      好了就释放(环境);
    }
  }

  private async 构建环境(图片地址: string): Promise<WebGLRenderTarget> {
    const 全景 = await 画环境全景(图片地址);
    // The stage may be released while the picture loads, and the renderer is then no longer
    // usable.
    if (this.已释放) throw new Error('展柜舞台已经释放');
    return 预滤环境(this.渲染器, 全景);
  }

  private 添加灯光(): void {
    for (const [颜色, 强度, 位置, 照向] of 灯们) {
      const 灯 = new DirectionalLight(颜色, 强度);
      灯.position.set(...位置);
      灯.target.position.set(...照向);
      this.场景.add(灯, 灯.target);
    }
  }

  private 添加遮挡体({ 实体平台 }: 展柜系列布局): void {
    if (!实体平台) return;
    // Writes depth but no colour, so the cabinet picture behind the canvas stays visible while
    // figures behind a step are hidden.
    const 材质 = new MeshBasicMaterial({ colorWrite: false });
    this.静态材质 = [材质];
    for (const { x, z, 高: 台面高 } of 实体平台) {
      // A platform 1.0 high gives a box 0.955 high, centred at 0.4775 so that its base rests on y
      // = 0.
      const 高 = 台面高 - 遮挡下沉;
      const 体 = new Mesh(new BoxGeometry(x[1] - x[0], 高, z[1] - z[0]), 材质);
      体.position.set((x[0] + x[1]) / 2, 高 / 2, (z[0] + z[1]) / 2);
      // Drawn before objects of the default order, so its depth is in place when they are tested.
      体.renderOrder = -10;
      this.静态组.add(体);
    }
  }
}

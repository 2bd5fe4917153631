/*
 * Shows a row of looks that slides sideways, with the current one in front. 切换到 sets a target,
 * 确保加载 drops actors no longer needed and loads the others, and 尝试提交目标 makes the target current
 * once its actor is there. Each frame shrinks 显示偏移 towards zero, which is the slide itself. Loads
 * can finish in any order, so after its waits 加载 asks 还需要 whether the actor is still wanted and
 * releases it if not.
 */
import { Color, DirectionalLight, HemisphereLight, PerspectiveCamera, Scene, WebGLRenderer } from 'three';
import { 创建元素 } from '../../../toolkit/base';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import type { 造型项 } from '../../../toolkit/contracts/looks';
import { 说没读全 } from '../../shell/kit/failure/incomplete';
import { 取模型, 取装扮模型 } from '../../shell/three/model-cache';
import { 取装扮地址, 等配件就绪 } from '../mascot/costume';
import { 装扮模型 } from '../mascot/figure';
import { 帧循环 } from '../mascot/frame-loop';
import { 小窝主角模型 } from '../mascot/mascot';
import { 取造型模型地址 } from './looks';
import { 上色, 每种材质 } from './tint';

type 演员 = 小窝主角模型 | 装扮模型;

const 等装扮秒数 = 3;
const 格距 = 0.97 * 1.15;
const 背景色们 = { 浅色: 0xece4fa, 暗色: 0x33264a };

async function 创建演员(造型: 造型项): Promise<演员> {
  const 地址 = 取造型模型地址(造型);
  if (!地址) return 小窝主角模型.创建();
  const 玩偶 = await 装扮模型.创建(地址);
  // 绒豆不能这样：它的毛边靠的就是半透明。
  每种材质(玩偶.根, (材质) => Object.assign(材质, { transparent: false, opacity: 1, depthWrite: true }));
  return 玩偶;
}

async function 限时等待装扮(演员: 演员, 名: string): Promise<void> {
  let 计时: ReturnType<typeof setTimeout> | undefined;
  const 到时 = new Promise<void>((完成) => {
    计时 = setTimeout(() => {
      void 获得网页日志().warn(`试衣间：${名}的配件超过 ${等装扮秒数} 秒没准备好，先显示光身子`);
      完成();
    }, 等装扮秒数 * 1000);
  });
  await Promise.race([等配件就绪(演员.根), 到时]);
  // Stops the timer, so no warning is logged for parts that came in time.
  clearTimeout(计时);
}

/** 一排造型，中间那个站在前面。场上只留当前和目标各自左右一格以内的，目标的模型到了才滑过去。 */
export class 试衣间舞台 {
  readonly 画布 = 创建元素('canvas', { className: '试衣画布' });
  readonly 渲染器 = new WebGLRenderer({ canvas: this.画布, alpha: true, antialias: true });
  readonly 演员表 = new Map<string, 演员>();
  当前序号 = 0;
  private 目标序号 = 0;
  /** 还要滑过几格。 */
  private 显示偏移 = 0;
  private readonly 场景 = new Scene();
  private readonly 相机 = new PerspectiveCamera(26, 1, 0.1, 50);
  private readonly 背景色 = new Color();
  private 列表: readonly 造型项[] = [];
  private readonly 加载中 = new Set<string>();
  private readonly 编译中 = new Set<Promise<unknown>>();
  private 锁定判断: (造型: 造型项) => boolean = () => false;
  private readonly 锁定表 = new Map<string, boolean>();
  /**
   * The still picture sets the offset to zero first, so it shows the row where the slide would
   * end.
   */
  private readonly 循环 = new 帧循环(
    (秒) => this.画一帧(秒),
    () => {
      this.显示偏移 = 0;
      this.画一帧(0);
    },
  );
  private 已销毁 = false;
  private 上次尺寸 = '';

  /** 要不到 WebGL 就抛出。 */
  static 创建(宿主: HTMLElement): 试衣间舞台 {
    const 舞台 = new 试衣间舞台();
    宿主.append(舞台.画布);
    return 舞台;
  }

  private constructor() {
    this.渲染器.setClearColor(0x000000, 0);
    this.相机.position.set(0, 0.7, 5.6);
    this.相机.lookAt(0, 0.95, 0);
    const 主光 = new DirectionalLight(0xffffff, 1.5);
    主光.position.set(-1, 3, 4);
    this.场景.add(new HemisphereLight(0xfffaf5, 0xf0e8ff, 2.6), 主光);
  }

  设置尺寸(宽: number, 高: number): void {
    const 像素比 = Math.min(devicePixelRatio, 2);
    const 尺寸 = [宽, 高, 像素比].join();
    // Setting a canvas size clears it, so a repeated size is skipped. The pixel ratio is part of
    // the comparison, because it can change while the width stays the same.
    if (宽 <= 0 || 尺寸 === this.上次尺寸) return;
    this.上次尺寸 = 尺寸;
    this.渲染器.setDrawingBufferSize(宽, 高, 像素比);
    this.相机.aspect = 宽 / Math.max(高, 1);
    this.相机.updateProjectionMatrix();
    this.定格();
  }

  设置列表(列表: readonly 造型项[], 序号: number, 锁定判断: (造型: 造型项) => boolean): void {
    this.列表 = 列表;
    this.锁定判断 = 锁定判断;
    this.切换到(序号, false);
  }

  /**
   * With animation, the current index moves only when the target's actor is on stage; without it,
   * the index changes at once and the actors appear as they load.
   */
  切换到(序号: number, 动画 = true): void {
    this.目标序号 = 序号;
    if (动画) this.尝试提交目标();
    else {
      this.当前序号 = 序号;
      this.显示偏移 = 0;
    }
    this.确保加载();
  }

  刷新锁定(): void {
    for (const 造型 of this.列表) if (this.演员表.has(造型.id)) this.锁定表.set(造型.id, this.锁定判断(造型));
    this.定格();
  }

  开始(): void {
    if (!this.已销毁) this.循环.开始();
  }

  暂停(): void {
    this.循环.暂停();
  }

  /** 减弱动效时没有循环：每次变化之后画一帧。 */
  定格(): void {
    this.循环.定格();
  }

  销毁(): void {
    // From here on 要的造型 is empty, so actors still loading are released when they arrive.
    this.已销毁 = true;
    this.暂停();
    for (const id of this.演员表.keys()) this.下场(id);
    this.画布.remove();
    // 后台编译还在查渲染器的时候把它拆掉，会抛出没人接的错误。
    void Promise.allSettled(this.编译中).then(() => {
      this.渲染器.dispose();
      if (!this.渲染器.getContext().isContextLost()) this.渲染器.forceContextLoss();
    });
  }

  private 尝试提交目标(强制 = false): void {
    const 目标 = this.列表[this.目标序号];
    if (this.目标序号 === this.当前序号 || !目标 || !(强制 || this.演员表.has(目标.id))) return;
    // Adding the distance keeps the picture still at the moment of the change. Going from 0 to 3,
    // the actor at index 0 was at place 0 and is now at 0 - 3 + 3, again 0; then the offset
    // shrinks and the row slides.
    this.显示偏移 += this.目标序号 - this.当前序号;
    this.当前序号 = this.目标序号;
    this.确保加载();
  }

  /**
   * Places outside the list drop out. With target 3 and current 0 in a list of five, the order is
   * 3, 4, 2, 0, 1. Close indexes give duplicates, which 加载中 and 演员表 filter out in 确保加载.
   */
  private 要的造型(): 造型项[] {
    if (this.已销毁) return [];
    // 目标排在最前，它最先开始下载。
    return [this.目标序号, this.当前序号].flatMap((序) => [序, 序 + 1, 序 - 1].flatMap((格) => this.列表[格] ?? []));
  }

  private 还需要(id: string): boolean {
    return this.要的造型().some((造型) => 造型.id === id);
  }

  private 确保加载(): void {
    if (this.已销毁) return;
    for (const id of this.演员表.keys()) if (!this.还需要(id)) this.下场(id);
    for (const 造型 of this.要的造型()) {
      if (!this.演员表.has(造型.id) && !this.加载中.has(造型.id)) void this.加载(造型);
    }
    // Looks two places away are only fetched ahead into the model cache. Errors are swallowed,
    // because a real load of the same look reports its own.
    for (const 造型 of [this.目标序号 - 2, this.目标序号 + 2].flatMap((格) => this.列表[格] ?? [])) {
      const 地址 = 取造型模型地址(造型);
      if (地址) 取模型(地址).catch(() => undefined);
      else if (造型.装扮) 取装扮模型(取装扮地址(造型.装扮)).catch(() => undefined);
    }
    this.定格();
  }

  private async 加载(造型: 造型项): Promise<void> {
    const { id } = 造型;
    let 演员: 演员 | undefined;
    // 编译完才算加载完，不然这期间再滑一下会多出一个同样的演员。
    this.加载中.add(id);
    try {
      演员 = await 创建演员(造型);
      if (演员 instanceof 小窝主角模型) await this.打扮(演员, 造型);
      // Compiling before the actor joins the scene keeps its first frame from stalling. It is
      // skipped if the user has already moved on.
      if (this.还需要(id)) await this.预编译(演员);
    } catch (错误) {
      演员?.释放();
      // Taken off the list before the forced move, so that 确保加载 can request this look again.
      this.加载中.delete(id);
      void 获得网页日志().warn(`试衣间模型加载失败：${造型.中文名}，照常切过去`, 错误);
      说没读全(this.画布);
      if (this.列表[this.目标序号]?.id === id) this.尝试提交目标(true);
      return;
    }
    this.加载中.delete(id);
    // Asked again, because the target may have changed during compilation.
    if (!this.还需要(id)) return 演员.释放();
    this.场景.add(演员.根);
    this.演员表.set(id, 演员);
    this.刷新锁定();
    this.尝试提交目标();
  }

  /** 衣服来晚了就先光着上场；根本来不了的，不拿光身子冒充它。 */
  private async 打扮(绒豆: 小窝主角模型, { 装扮, 中文名 }: 造型项): Promise<void> {
    绒豆.设置基础('happy', 'present');
    if (!装扮) return;
    const 穿上 = 绒豆.设置装扮(装扮);
    void 穿上.then(() => this.定格());
    const 来晚了 = 限时等待装扮(绒豆, 中文名).then(() => true);
    // Either the outfit answers first, and a false answer counts as a failed load, or the time
    // limit answers true and the actor goes on without it.
    if (!(await Promise.race([穿上, 来晚了]))) throw new Error('装扮没有穿上');
  }

  private async 预编译({ 根 }: 演员): Promise<void> {
    // The async wrapper turns an immediate throw into a rejection too, so the catch below handles
    // both.
    const 编译 = (async () => this.渲染器.compileAsync(根, this.相机, this.场景))();
    this.编译中.add(编译);
    await 编译.catch((错误: unknown) => 获得网页日志().warn('试衣间：着色器预编译失败，照常显示', 错误));
    this.编译中.delete(编译);
  }

  private 下场(id: string): void {
    this.演员表.get(id)?.释放();
    this.演员表.delete(id);
    this.锁定表.delete(id);
  }

  private 画一帧(dt: number): void {
    // At 60 frames a second about 85% of the offset remains after each frame: 3 becomes 2.55. A
    // frame longer than a ninth of a second ends the slide at once, without overshooting.
    this.显示偏移 *= 1 - Math.min(1, 9 * dt);
    if (Math.abs(this.显示偏移) < 0.001) this.显示偏移 = 0;
    this.背景色.set(document.documentElement.dataset.theme === 'dark' ? 背景色们.暗色 : 背景色们.浅色);
    for (const [id, 演员] of this.演员表) {
      const 格 = this.列表.findIndex((造型) => 造型.id === id) - this.当前序号 + this.显示偏移;
      // The front actor has scale 1.12, a neighbour 0.82. From 1.5 places away it is hidden.
      const 远 = Math.min(Math.abs(格), 1.6);
      演员.根.position.set(格距 * 格, 0, -0.4 * 远);
      演员.根.scale.setScalar(1.12 - 0.3 * 远);
      演员.根.visible = 远 < 1.5;
      上色(演员.根, this.锁定表.get(id) ?? false, 0.55 * Math.min(1, 远), this.背景色);
      演员.更新(dt);
    }
    this.渲染器.render(this.场景, this.相机);
  }
}

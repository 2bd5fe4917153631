/*
 * Runs one shared canvas that shows a single cabinet at a time, and owns the figures standing in
 * it. Switching first clears the figures, loads the stage, adds the white figure, then brings in
 * collected ones as their models arrive. Since loading is asynchronous, counters mark the newest
 * request and older ones stop when they see a newer number. Each frame advances the behaviours,
 * updates poses, measures speed and draws; with reduced motion there is no loop, and a still
 * picture is drawn after each change. 销毁 ends all of it for good.
 */
import { 绒豆键 } from '../../../../toolkit/contracts/collectibles';
import { 放开查找表 } from '../../../shell/three/lookup-table';
import { 克隆场景, 准备克隆工具 } from '../../../shell/three/model-cache';
import { 夹 } from '../../scene/math';
import { 创建演员, type 展柜演员, 更新演员姿态, 演员身高, 移除演员, type 站位 } from './actor';
import { 初始绒豆行为, 收集绒豆行为 } from './behaviours';
import { 整个视窗, 柜顶视窗, 焦距 } from './frame';
import { 取展柜布局 } from './layouts';
import { 加载玩偶, type 基础模型, 释放模型 } from './models';
import { 找入场点, type 行为环境 } from './places';
import { 展柜系列跳转, 盖布上的站高 } from './series-jump';
import { 展柜舞台 } from './stage';
import { 创建白绒豆, 找眼睛, 行李箱 } from './white-figure';

/** 一只玩偶的头顶和大小，设计单位。 */
export type 头顶 = { id: string; 种类: '初始' | '收集'; x: number; y: number; 宽: number; 高: number };

/**
 * Caps one simulation step, so returning from a long pause does not throw the figures far ahead.
 */
const 最长一步 = 0.1;
const 低配能动的 = 6;
const 预载间隔 = 40;

/** 五个柜子共用的一块画布，和当前柜子里的玩偶们。 */
export class 展柜渲染器 {
  readonly 舞台 = new 展柜舞台();
  readonly 画布 = this.舞台.渲染器.domElement;
  readonly 环境: 行为环境;
  /**
   * Field initialisers run before the constructor body, so 环境 and 减少动态 are still undefined while
   * this object is being built.
   */
  readonly 跳转: 展柜系列跳转 = new 展柜系列跳转(this);
  readonly 减少动态: boolean;
  演员表: 展柜演员[] = [];
  /** 上一次有模型没下载成：过一会儿值得再试。 */
  缺模型 = false;
  private 初始绒豆: 展柜演员 | undefined;
  private 初始绒豆上次x = 0;
  private readonly 白绒豆模型 = 创建白绒豆();
  private readonly 行李箱 = new 行李箱();
  private 盖布顶高 = 0;
  private 点击绒豆回调: (() => void) | undefined;

  /**
   * The target is set as soon as a switch begins; the current id stays undefined until that
   * cabinet's stage has loaded.
   */
  private 目标系列id: string | undefined;
  private 当前系列id: string | undefined;
  private 系列令牌 = 0;
  private 准备令牌 = 0;
  private 期望收集: readonly string[] = [];
  private 待用编号: readonly string[] = [];
  /**
   * Figures that have entered once during this renderer's life come back without the entrance
   * delay.
   */
  private readonly 已入场 = new Set<string>();
  private readonly 基础模型缓存 = new Map<string, Promise<基础模型>>();
  private 预载队列 = Promise.resolve();
  private 要预载的: unknown;

  private 低配 = false;
  private 已检测帧率 = false;
  private 帧计数 = 0;
  private 帧计时 = 0;
  private readonly 低配监听: ((低配: boolean) => void)[] = [];
  private readonly 帧回调: (() => void)[] = [];
  private 画面比例 = 0.3;
  private 允许进柜 = false;
  private 没有协议 = false;
  private 模拟时间 = 0;
  private 上一帧时间 = 0;
  private 动画帧 = 0;
  private 运行中 = false;
  private 已销毁 = false;

  static async 创建(减少动态: boolean, 随机: () => number = Math.random): Promise<展柜渲染器> {
    await 准备克隆工具();
    return new 展柜渲染器(减少动态, 随机);
  }

  private constructor(减少动态: boolean, 随机: () => number) {
    this.减少动态 = 减少动态;
    this.环境 = { 随机, 时钟: { 间隔: 0, 时间: 0 }, 舞台: this.舞台, 允许进柜: false };
    this.画布.ariaHidden = 'true';
    this.画布.onclick = (事件) => this.点了画布(事件);
    this.应用渲染尺寸();
  }

  获得画布(): HTMLCanvasElement {
    return this.画布;
  }

  添加帧回调(回调: () => void): void {
    this.帧回调.push(回调);
  }

  监听低配变化(回调: (低配: boolean) => void): void {
    this.低配监听.push(回调);
    // A new listener hears the present state at once, so it need not ask separately.
    回调(this.低配);
  }

  设置画面比例(比例: number): void {
    if (比例 === this.画面比例) return;
    this.画面比例 = 比例;
    this.应用渲染尺寸();
    this.请求静态渲染();
  }

  设置允许进柜(允许: boolean): void {
    // The caller's wish is kept on its own, so it takes effect again when 没有协议 is switched off.
    this.允许进柜 = 允许;
    this.环境.允许进柜 = 允许 && !this.没有协议;
  }

  设置没有协议(没有: boolean): void {
    if (没有 !== this.没有协议) {
      this.没有协议 = 没有;
      this.设置允许进柜(this.允许进柜);
      const { x, y, 宽, 高 } = 没有 ? 柜顶视窗 : 整个视窗;
      // The window must change before the size is applied, because the size is read from it.
      this.舞台.设置视窗(x, y, 宽, 高);
      this.应用渲染尺寸();
    }
    this.应用行李箱();
    this.请求静态渲染();
  }

  /** 没有协议时点到白绒豆身上就叫它。 */
  设置没协议点击回调(回调: (() => void) | undefined): void {
    this.点击绒豆回调 = 回调;
  }

  获得头顶列表(): 头顶[] {
    return this.演员表.map((演员) => {
      const { id, 种类, 位置 } = 演员;
      const [x, y] = this.舞台.投影到画面(位置.x, 位置.y + 演员.垫高 + 演员.垫高偏移 + 演员身高(演员), 位置.z);
      // The same scale as the screen rectangles used for crowding: frame units per model unit at
      // the depth of the figure's place.
      const k = (演员.s * 演员.放大 * 焦距) / 演员.节点.深度;
      return { id, 种类, x, y, 宽: 演员.包围宽 * k, 高: 演员.模型高 * k };
    });
  }

  开始(): void {
    if (this.运行中 || this.已销毁) return;
    this.运行中 = true;
    // Restarting the clock keeps the time spent paused out of the first step.
    this.上一帧时间 = performance.now();
    if (this.减少动态) this.请求静态渲染();
    else this.动画帧 = requestAnimationFrame(this.一帧);
  }

  暂停(): void {
    this.运行中 = false;
    cancelAnimationFrame(this.动画帧);
  }

  销毁(): void {
    if (this.已销毁) return;
    this.已销毁 = true;
    this.暂停();
    // The callback is cleared before the jump is ended, so closing down does not report a finished
    // journey. Figures then leave before the models they were cloned from are released.
    this.跳转.设置结束回调(undefined);
    this.跳转.结束();
    this.清空演员();
    this.清空基础模型缓存();
    放开查找表(this.舞台.渲染器, this.白绒豆模型.模型);
    释放模型(this.白绒豆模型.模型);
    释放模型(this.行李箱.根);
    this.舞台.释放();
    this.画布.remove();
  }

  /** 别的柜子还在显示时，先把这个柜子要用的都备好，换过去就不会空一阵。 */
  async 准备系列(系列id: string, ids: readonly string[]): Promise<void> {
    await this.舞台.准备环境(系列id);
    // With no cabinet on show, or the same one, there is nothing to keep on screen meanwhile, so
    // model loading is left to the switch. A model that fails is logged only, whereas a failed
    // environment rejects.
    if (this.已销毁 || this.当前系列id === undefined || this.当前系列id === 系列id) return;
    await Promise.all(
      ids.map((id) => this.读取基础模型(系列id, id).catch((错误) => console.error('展柜绒豆预备失败', 错误))),
    );
  }

  移除画布(): void {
    // Cancels a prepared switch still under way; otherwise it would put the canvas back after it
    // was removed.
    this.准备令牌 += 1;
    this.画布.remove();
  }

  async 准备后切换(系列id: string, ids: readonly string[], 容器: HTMLElement): Promise<void> {
    if (this.已销毁 || this.跳转.跳转中()) return;
    const 要的 = this.没有协议 ? [] : ids;
    const 令牌 = ++this.准备令牌;
    // Checked after the wait, since a newer request, a removed canvas or a jump may have overtaken
    // this one. Errors from an overtaken request are dropped for the same reason.
    const 作废 = () => this.已销毁 || 令牌 !== this.准备令牌 || this.跳转.跳转中();
    await this.准备系列(系列id, 要的).catch((错误) => {
      if (!作废()) throw 错误;
    });
    if (作废()) return;
    // The canvas moves only once everything is ready, so the old cabinet keeps its picture until
    // then.
    if (this.画布.parentElement !== 容器) 容器.append(this.画布);
    await this.切换系列(系列id, 要的);
  }

  async 切换系列(系列id: string, ids: readonly string[]): Promise<void> {
    if (this.已销毁) return;
    // Saved before the early return: a second call for a cabinet still loading cannot add figures
    // yet, but its list is picked up once the stage is ready.
    this.待用编号 = ids;
    if (系列id === this.目标系列id) return this.设置已收集(ids);
    const 令牌 = ++this.系列令牌;
    const 仍要 = () => !this.已销毁 && 令牌 === this.系列令牌;
    this.目标系列id = 系列id;
    this.当前系列id = undefined;
    this.期望收集 = [];
    this.清空演员();
    // 正在跳的那一只刚被拿走，再也落不了地。
    if (this.跳转.跳转中()) this.跳转.结束();
    try {
      await this.舞台.载入系列(取展柜布局(系列id), 仍要);
    } catch (错误) {
      // Forgetting the target lets the same cabinet be asked for again after a failure, unless a
      // newer switch already owns the field.
      if (仍要()) this.目标系列id = undefined;
      throw 错误;
    }
    if (!仍要()) return;
    this.当前系列id = 系列id;
    this.加入初始绒豆();
    this.请求静态渲染();
    await this.设置已收集(this.待用编号);
  }

  /** 排队慢慢取，不和眼前的柜子抢时间。又叫一次，上一次还没轮到的就不取了。 */
  预载(柜子们: readonly (readonly [系列id: string, ids: readonly string[]])[]): void {
    this.要预载的 = 柜子们;
    // Lists are compared by identity, so a new call cancels older work even when its contents are
    // equal.
    const 还要 = () => !this.已销毁 && this.要预载的 === 柜子们;
    this.预载队列 = this.预载队列.then(async () => {
      for (const [系列id, ids] of 柜子们) {
        if (ids.length === 0 && !this.没有协议) continue;
        // 放不下的会挤掉别的，翻回去又得重做。
        if (!还要() || !this.舞台.环境放得下(系列id)) return;
        // The error is caught here because a rejected queue would skip every later preload chained
        // onto it.
        await this.舞台.准备环境(系列id).catch((错误) => this.已销毁 || console.error('展柜环境预载失败', 错误));
        for (const id of this.没有协议 ? [] : ids) {
          if (!还要()) return;
          if (this.基础模型缓存.has(绒豆键(系列id, id))) continue;
          await this.读取基础模型(系列id, id).catch((错误) => console.error('展柜绒豆预载失败', 错误));
          await new Promise((好) => setTimeout(好, 预载间隔));
        }
      }
    });
  }

  /** 哪一只不认识、取不到，就只少那一只；下次调用会再试。 */
  async 设置已收集(ids: readonly string[]): Promise<void> {
    const { 当前系列id: 系列id, 系列令牌: 令牌 } = this;
    if (系列id === undefined || this.已销毁) return;
    this.期望收集 = ids;
    this.请走((演员) => 演员.种类 === '收集' && !ids.includes(演员.id));
    const 仍在 = () => !this.已销毁 && 令牌 === this.系列令牌;
    // Asked before downloading and again after it, because the list may have changed or another
    // call may have added the same figure meanwhile.
    const 还缺 = (id: string) => 仍在() && this.期望收集.includes(id) && !this.演员表.some((演员) => 演员.id === id);
    const 记错 = (错误: unknown) => console.error('展柜绒豆加载失败', 错误);
    // 一起下载，按次序入场。
    const 下载们 = ids.filter(还缺).map((id) => [id, this.读取基础模型(系列id, id).catch(记错)] as const);
    let 缺 = false;
    for (const [id, 下载] of 下载们) {
      const 基础 = await 下载;
      // Only ids known to the layout count as missing; retrying an unknown one would not help.
      缺 ||= !基础 && 取展柜布局(系列id).绒豆模型配置表.some((项) => 项.id === id);
      try {
        if (基础 && 还缺(id)) this.加入收集绒豆(系列id, id, 基础);
      } catch (错误) {
        记错(错误);
      }
    }
    if (!仍在()) return;
    this.缺模型 = 缺;
    this.更新低配站立();
    this.请求静态渲染();
  }

  async 读取基础模型(系列id: string, 绒豆id: string): Promise<基础模型> {
    const 键 = 绒豆键(系列id, 绒豆id);
    const 已有 = this.基础模型缓存.get(键);
    if (已有) return 已有;
    // Throws for an unknown id before anything is fetched or cached.
    取绒豆配置(系列id, 绒豆id);
    const 加载 = 加载玩偶(系列id, 绒豆id, this.舞台.渲染器.capabilities.getMaxAnisotropy());
    this.基础模型缓存.set(键, 加载);
    // A failed download leaves the cache so that a later call can retry. The comparison protects a
    // newer entry stored under the same key.
    加载.catch(() => this.基础模型缓存.get(键) === 加载 && this.基础模型缓存.delete(键));
    return 加载;
  }

  清空基础模型缓存(): void {
    const 加载们 = [...this.基础模型缓存.values()];
    // Emptied first, so new requests start fresh downloads rather than receive a model about to be
    // released.
    this.基础模型缓存.clear();
    for (const 加载 of 加载们)
      加载.then(
        ({ 模型 }) => 释放模型(模型),
        () => undefined,
      );
  }

  模拟(dt: number): void {
    this.模拟时间 += dt;
    // The clock is set before any behaviour runs, and poses come last so they show what the
    // behaviours just did.
    this.环境.时钟.间隔 = dt;
    this.环境.时钟.时间 = this.模拟时间;
    for (const 演员 of this.演员表) {
      if (演员.行为?.next().done) 演员.行为 = undefined;
      if (演员 === this.初始绒豆) {
        this.更新垫高();
        // Speed is the distance moved over the step: 0.02 in 0.05 seconds gives 0.4. A zero step
        // counts as standing still.
        this.行李箱.更新摇摆(dt > 0 ? (演员.位置.x - this.初始绒豆上次x) / dt : 0, dt);
        this.初始绒豆上次x = 演员.位置.x;
      }
      更新演员姿态(演员, this.模拟时间, dt);
    }
  }

  /** 只在开头量一次；量下来太慢，就一直省着画。 */
  检测帧率(dt: number): void {
    // Skips the first 0.6 simulated seconds, then averages over at least 1.2. At 20 frames per
    // second that is about 24 frames, and 20 is below 30, so low mode starts.
    if (this.已检测帧率 || this.模拟时间 < 0.6) return;
    this.帧计数 += 1;
    this.帧计时 += dt;
    if (this.帧计时 < 1.2) return;
    this.已检测帧率 = true;
    if (this.帧计数 / this.帧计时 >= 30) return;
    this.低配 = true;
    this.舞台.设置环境缓存上限(2);
    for (const 监听 of this.低配监听) 监听(true);
    this.应用渲染尺寸();
    this.更新低配站立();
  }

  请求静态渲染(): void {
    // Does nothing in normal motion, where the running loop draws the change anyway.
    if (!this.减少动态 || this.已销毁) return;
    this.更新垫高();
    for (const 演员 of this.演员表) 更新演员姿态(演员, 0, 0);
    this.渲染();
  }

  取当前系列id(): string | undefined {
    return this.当前系列id;
  }

  取绒豆(): 展柜演员 | undefined {
    return this.初始绒豆;
  }

  可跳(): boolean {
    return this.运行中 && this.没有协议 && !this.减少动态;
  }

  /** 舞台已经换成那个柜子；只有白绒豆跟过去。 */
  切到系列(系列id: string, 站高: number): void {
    // Both counters move on, so loads and switches still waiting are dropped and cannot undo the
    // jump.
    this.系列令牌 += 1;
    this.准备令牌 += 1;
    this.目标系列id = 系列id;
    this.当前系列id = 系列id;
    this.期望收集 = [];
    this.盖布顶高 = 站高;
    this.请走((演员) => 演员 !== this.初始绒豆);
  }

  private readonly 一帧 = (现在: number): void => {
    // 先约下一帧：帧回调里暂停了，才撤得掉它。
    this.动画帧 = requestAnimationFrame(this.一帧);
    // The lower bound matters too: a frame's timestamp can be slightly earlier than the time noted
    // in 开始.
    const dt = 夹((现在 - this.上一帧时间) / 1000, 0, 最长一步);
    this.上一帧时间 = 现在;
    this.模拟(dt);
    this.检测帧率(dt);
    this.渲染();
  };

  private 渲染(): void {
    this.舞台.渲染器.render(this.舞台.场景, this.舞台.相机);
    for (const 回调 of this.帧回调) 回调();
  }

  private 请走(该走: (演员: 展柜演员) => boolean): void {
    // The test runs twice for each figure, so it must give the same answer both times.
    for (const 演员 of this.演员表.filter(该走)) 移除演员(this.舞台, 演员);
    this.演员表 = this.演员表.filter((演员) => !该走(演员));
  }

  private 清空演员(): void {
    this.请走(() => true);
    this.初始绒豆 = undefined;
  }

  private 取落脚点(id: string): 站位 {
    const 点 = this.舞台.落脚点表.get(id);
    if (!点) throw new Error(`缺少落脚点: ${id}`);
    return 点;
  }

  private 加入初始绒豆(): void {
    const 起始落脚点 = this.取落脚点('roof2');
    const 内层 = 克隆场景(this.白绒豆模型.模型);
    const 演员 = 创建演员(this.舞台, {
      id: 'initial',
      种类: '初始',
      放大: 1,
      朝向修正: 0,
      内层,
      包围盒: this.白绒豆模型.包围盒,
      眼睛: 找眼睛(内层),
      起始落脚点,
      随机相位: this.环境.随机() * 2 * Math.PI,
    });
    // There is one suitcase for the renderer's whole life; adding it here moves it from the
    // previous white figure to the new one.
    演员.根.add(this.行李箱.根);
    this.初始绒豆 = 演员;
    this.初始绒豆上次x = 演员.位置.x;
    this.盖布顶高 = 盖布上的站高(this.舞台, 起始落脚点);
    this.应用行李箱();
    this.初始化演员(演员, 0);
  }

  private 加入收集绒豆(系列id: string, id: string, { 模型, 包围盒 }: 基础模型): void {
    const 配置 = 取绒豆配置(系列id, id);
    // The default applies only when the setting is absent. The layouts set it to true or false, so
    // a scale of 1.15 alone does not make a figure big.
    const { 放大, 大个子 = 放大 > 1, 朝向修正 } = 配置;
    const 身形 = { 放大, 大个子, 包围宽: 包围盒.max.x - 包围盒.min.x, 包围高: 包围盒.max.y - 包围盒.min.y };
    const 键 = 绒豆键(系列id, id);
    const 起始落脚点 = 找入场点(this.舞台, 身形, this.取落脚点(配置.起始落脚点));
    if (!起始落脚点) throw new Error(`没有空的落脚点: ${键}`);
    const { 随机 } = this.环境;
    const 演员 = 创建演员(this.舞台, {
      id,
      种类: '收集',
      放大,
      大个子,
      朝向修正,
      内层: 克隆场景(模型),
      包围盒,
      眼睛: [],
      起始落脚点,
      随机相位: 随机() * 2 * Math.PI,
    });
    // The first collected figure finds the white one already listed, so its delay is 0.6 + 1.3
    // plus up to 1.2; each later one waits 1.3 longer before the random part.
    this.初始化演员(演员, this.已入场.has(键) ? 0 : 0.6 + 1.3 * this.演员表.length + 1.2 * 随机());
    this.已入场.add(键);
  }

  private 初始化演员(演员: 展柜演员, 延迟: number): void {
    this.演员表.push(演员);
    // Compiles shaders while the figure is being added rather than during its first drawn frame.
    this.舞台.渲染器.compile(this.舞台.场景, this.舞台.相机);
    if (this.减少动态) {
      演员.仅站立 = true;
      演员.呼吸 = 0;
    } else 演员.行为 = (演员.种类 === '初始' ? 初始绒豆行为 : 收集绒豆行为)(this.环境, 演员, 延迟);
  }

  private 更新低配站立(): void {
    if (!this.低配 || this.减少动态) return;
    // The white figure is added first after each clearing, so it is always among the six that keep
    // moving.
    for (const [序, 演员] of this.演员表.entries()) 演员.仅站立 = 序 >= 低配能动的;
  }

  private 应用渲染尺寸(): void {
    const { x, y, 宽, 高 } = this.舞台.视窗;
    // On a screen with ratio 2 and a scale of 0.3, low mode gives 2 × 0.6 × 0.3 = 0.36, so a
    // 1170-wide window is drawn 421 pixels wide.
    const 像素比 = 夹(devicePixelRatio, 1, 2) * (this.低配 ? 0.6 : 1) * this.画面比例;
    this.舞台.渲染器.setDrawingBufferSize(宽, 高, 像素比);
    for (const [属性, 值] of Object.entries({ left: x, top: y, width: 宽, height: 高 }))
      this.画布.style.setProperty(属性, this.没有协议 ? `${值}px` : '');
  }

  private 应用行李箱(): void {
    const 绒豆 = this.初始绒豆;
    this.行李箱.设置显示(this.没有协议);
    // Acts only when the state really changes, so repeated calls do not reset the figure.
    if (!绒豆 || 绒豆.拖行李 === this.没有协议) return;
    绒豆.拖行李 = this.没有协议;
    绒豆.放大 = 1;
    this.更新垫高();
    if (this.没有协议) 绒豆.睡觉中 = false;
  }

  private 更新垫高(): void {
    const 绒豆 = this.初始绒豆;
    // Lifts the figure only by what its surface lacks to reach the cloth, never downwards.
    if (绒豆) 绒豆.垫高 = this.没有协议 ? Math.max(0, this.盖布顶高 - 绒豆.台面高) : 0;
  }

  private 点了画布({ clientX, clientY }: MouseEvent): void {
    const 头 = this.没有协议 && this.获得头顶列表().find(({ 种类 }) => 种类 === '初始');
    if (!头) return;
    const [框, { 视窗 }] = [this.画布.getBoundingClientRect(), this.舞台];
    // Goes by the fraction across the canvas's on-screen box, so any CSS scaling cancels out.
    // Halfway across the roof window is -1100 + 0.5 × 3400 = 600.
    const x = 视窗.x + ((clientX - 框.left) / 框.width) * 视窗.宽;
    const y = 视窗.y + ((clientY - 框.top) / 框.height) * 视窗.高;
    // 它在屏幕上只有指尖那么大，四周各让出半个身子。
    if (Math.abs(x - 头.x) < 头.宽 && Math.abs(y - 头.y - 头.高 / 2) < 头.高) this.点击绒豆回调?.();
  }
}

function 取绒豆配置(系列id: string, 绒豆id: string) {
  const 配置 = 取展柜布局(系列id).绒豆模型配置表.find(({ id }) => id === 绒豆id);
  // Throws instead of returning undefined, which lets loading use it as a check on the id.
  if (!配置) throw new Error(`未知的绒豆编号: ${绒豆键(系列id, 绒豆id)}`);
  return 配置;
}

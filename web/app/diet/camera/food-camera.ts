/*
 * Shows a camera layer that takes or accepts photos, passes them to the caller's recognition
 * command and then places the caller's confirmation form under the picture. The shutter, album and
 * initial files meet in 收到照片, which decides between waiting for a second side and starting 识别;
 * teaching shots go to 识别 directly. Much of the work is asynchronous, so two counters guard it:
 * 启动序号 outdates a pending camera start and 请求序号 outdates a shot, album pick or recognition. 放下手头的事
 * advances both and returns the borrowed form, which is why closing, retaking and unloading all go
 * through it.
 */
import { 创建元素, 组件基类, 要求组件构造参数 } from '../../../toolkit/base';
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { 翻译错误码 } from '../../../toolkit/request/failure-texts';
import { 双语 } from '../../../toolkit/texts';
import { AI同意被拒错误 } from '../../shell/consent/ai-consent';
import { 取错误文字 } from '../../shell/kit/error-text';
import { 创建页面通用样式 } from '../../shell/kit/page-style';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import { 减弱动效中 } from '../../shell/layers/motion';
import { 等待稳定画面 } from '../../shell/native/camera-frames';
import { 失败反馈, 轻触反馈 } from '../../shell/native/haptics';
import { 是相册不允许, 是相册取消, 读取相册照片, 选择相册照片 } from '../../shell/native/photo-picker';
import { 在手机上 } from '../../shell/native/plugins';
import { 拍摄画面, 读取示例照片 } from './capture';
import type { 产品的面, 照片来源, 确认界面, 识别结局, 食物相机配置 } from './options';
import { 关掉流, 开始镜像, 相机打不开的原因, 请求相机 } from './preview';
import { 相机样式 } from './style';
import { 步骤文案, 翻译固定文案 } from './texts';
import { 从画面长出相片, 复制缩略图, 定下文字, 飞进相片 } from './transitions';
import { 换图, 连拍控制器 } from './two-sided';
import { 创建相机视图, type 相机视图 } from './view';

const 收好毫秒 = 760;

/**
 * 拍一餐或一件产品，交给调用的人去认，再把那人的确认表单摆在照片下面。它自己不认识食物和产品。
 * 事件：`已保存`；`已关闭`（每次离开文档）；`手动录入`（相机已经收起）。
 */
export class 食物相机 extends 组件基类 {
  readonly 配置: 食物相机配置;
  readonly 视图: 相机视图;
  readonly 连拍: 连拍控制器;
  private 流: MediaStream | null = null;
  private 正在拍摄 = false;
  private 正在选照片 = false;
  private 正在识别 = false;
  /**
   * Set on the first close and not cleared again; it keeps late photos and visibility changes from
   * reopening the camera.
   */
  private 已收起 = false;
  /**
   * Async work copies this number at its start and compares it after each wait; a difference means
   * its result must be dropped.
   */
  private 请求序号 = 0;
  /** 每停一次相机加一：还在等许可的那次启动就不算了。 */
  private 启动序号 = 0;
  private 等待计时: ReturnType<typeof setTimeout> | undefined;
  private 确认界面: 确认界面 | null = null;
  private 图片地址: string | null = null;
  /**
   * The photos being recognised or shown. While it is not empty 打开相机 returns at once, so the
   * camera stays off behind a result.
   */
  private 文件组: File[] = [];
  private readonly 文件输入: HTMLInputElement;
  private 停止镜像: (() => void) | null = null;
  private 停止守护: (() => void) | null = null;

  static {
    组件基类.注册组件('vorbel-food-camera', 食物相机);
  }

  constructor(配置?: 食物相机配置) {
    super();
    this.配置 = 要求组件构造参数(配置, '食物相机');
    const { 用途, 教学 } = this.配置;
    this.视图 = 创建相机视图(this.配置);
    this.连拍 = new 连拍控制器(this.视图, 用途 === '装备' && !教学, () => this.更新按钮());
    this.文件输入 = 创建元素('input', { type: 'file', accept: 'image/*', multiple: 用途 !== '装备', hidden: true });
    this.接上按钮();
  }

  打开(根: HTMLElement | ShadowRoot, 形式: 'detail' | 'fade' = 'detail'): void {
    this.ariaLabel = 双语(`拍${this.配置.餐次名称}`, `Camera: ${this.配置.餐次名称}`);
    打开交互层(根, this, this, 形式, () => this.关闭());
  }

  protected override 当加载时(): void {
    const 样式 = 创建元素('style', { textContent: 相机样式 });
    this.shadow.append(创建页面通用样式(), 样式, this.视图.根, this.文件输入);
    // 看不见时不占着相机，回来再打开。
    const 前后台 = () => (document.visibilityState === 'hidden' ? this.停止相机() : void this.打开相机());
    document.addEventListener('visibilitychange', 前后台, { signal: this.渲染信号 });
    // Runs before the camera is opened. For a meal, initial files fill 文件组 synchronously and the
    // next call then returns early. For a product, the first file counts as the front and the
    // camera still opens for the back. An empty list does nothing.
    void this.收到照片([...(this.配置.初始文件组 ?? [])], null, 'album');
    void this.打开相机();
  }

  protected override 当卸载时(): void {
    this.放下手头的事();
    this.图片地址 = 换图(this.视图.照片, this.图片地址, null);
    this.连拍.释放();
    this.派发事件('已关闭', {});
  }

  取景提示(): string {
    return this.配置.用途 === '装备' ? 步骤文案(this.连拍.步骤).提示 : 翻译固定文案('把这一餐放进框里');
  }

  获得弹层宿主(): ShadowRoot {
    return this.shadow;
  }

  /** 还在保存也关得掉：借来的表单还回去，在那里接着存。 */
  关闭(关闭后?: () => void): void {
    // 上一次可能被压在上面的层挡住了。
    if (this.已收起) return 关闭交互层(this);
    this.已收起 = true;
    // Hands the form back before the layer closes, so its owner has it again even while a save is
    // running.
    this.放下手头的事();
    关闭交互层(this, false, 关闭后);
    this.配置.教学?.返回餐次();
  }

  请求手动录入(): void {
    this.关闭(() => this.派发事件('手动录入'));
  }

  请求已失效(序号: number): boolean {
    return 序号 !== this.请求序号 || !this.isConnected;
  }

  相机已关闭(): boolean {
    return this.流 === null;
  }

  清理等待(): void {
    clearTimeout(this.等待计时);
  }

  处理授权拒绝(错误: unknown): boolean {
    // Returns true only for a refused AI consent, which also closes the camera. The warning is
    // left out if the camera has been closed already.
    if (!(错误 instanceof AI同意被拒错误)) return false;
    if (!this.已收起) 警告提示(翻译错误码(错误.message));
    this.关闭();
    return true;
  }

  async 打开相机(): Promise<void> {
    const { 根, 视频, 背景, 重开, 快门, 相机提示 } = this.视图;
    if (this.已收起 || !this.isConnected || this.文件组.length > 0) return;
    // Must come before the number is read below, because stopping advances it; the other way
    // round, this start would count as outdated from the beginning.
    this.停止相机();
    重开.hidden = true;
    if (this.配置.教学) {
      this.提示(this.取景提示());
      const 说明 = 双语('点大圆钮，拍下这份示例。', 'Tap the big round button to shoot the sample.');
      return this.配置.教学.指引(快门, this.取景提示(), 说明);
    }
    const 这一次 = this.启动序号;
    const 过时了 = () => 这一次 !== this.启动序号 || !this.isConnected;
    this.提示(翻译固定文案('相机准备中…'));
    try {
      const 流 = await 请求相机();
      // Permission can arrive after the camera was closed or restarted. The stream is not stored
      // anywhere yet, so it has to be stopped here or the device would stay on.
      if (过时了()) return 关掉流(流);
      const [轨道] = 流.getVideoTracks();
      // Covers a track that ends without our doing, for example when the device goes away. 停止守护
      // removes the listener before the class stops the stream itself.
      const 断了 = () => this.相机打不开(null);
      轨道?.addEventListener('ended', 断了);
      this.停止守护 = () => 轨道?.removeEventListener('ended', 断了);
      this.流 = 视频.srcObject = 流;
      视频.play().catch(() => undefined);
      await 等待稳定画面(视频, 轨道, 过时了);
      if (过时了()) return;
      this.停止镜像 = 开始镜像(视频, 背景);
      // This marker is what 更新按钮 looks at to enable the shutter, so it is set before that call,
      // once the picture is steady.
      根.dataset.previewReady = '';
      // 等着的时候去过相册：那里为什么没成，还要留着给人看。
      const 等着的话 = [翻译固定文案('相机准备中…'), 翻译固定文案('正在读取照片…')];
      if (等着的话.includes(相机提示.textContent)) this.提示(this.取景提示());
      this.更新按钮();
    } catch (错误) {
      if (!过时了()) this.相机打不开(错误);
    }
  }

  停止相机(): void {
    this.启动序号 += 1;
    this.停止镜像?.();
    this.停止守护?.();
    this.停止镜像 = this.停止守护 = null;
    关掉流(this.流);
    this.流 = this.视图.视频.srcObject = null;
    delete this.视图.根.dataset.previewReady;
    this.更新按钮();
  }

  async 拍摄(): Promise<void> {
    if (this.配置.教学) return this.拍摄样例();
    if (this.相机已关闭() || this.正在拍摄) return;
    轻触反馈();
    // The canvas is removed in `finally`, so the frozen frame also goes away when the request has
    // expired or recognition throws.
    await this.按下快门(翻译固定文案('拍照失败，请重试。'), async (仍然要) => {
      const { 画布, 图片 } = await 拍摄画面(this.视图);
      const 文件 = new File([图片], `diet-camera-${Date.now()}.jpg`, { type: 'image/jpeg' });
      try {
        if (仍然要()) await this.收到照片([文件], 画布, 'camera');
      } finally {
        画布.remove();
      }
    });
  }

  async 拍摄样例(): Promise<void> {
    if (this.正在拍摄 || this.正在识别) return;
    await this.按下快门(翻译固定文案('示例拍摄失败，请重试。'), async (仍然要) => {
      // Only an explicit false cancels the sample shot.
      if ((await this.配置.教学?.操作前退场()) === false) return;
      const 文件 = await 读取示例照片(this.配置.用途);
      if (仍然要()) await this.识别([文件]);
    });
  }

  async 选择相册(): Promise<void> {
    if (this.正在选照片 || this.正在拍摄 || this.正在识别) return;
    if (!在手机上()) return this.文件输入.click();
    const 序号 = this.请求序号;
    // Kept so that cancelling the picker can put the earlier line back without showing an error.
    const 原提示 = this.视图.相机提示.textContent ?? '';
    let 文件组: File[] = [];
    let 提示 = 原提示;
    this.正在选照片 = true;
    this.更新按钮();
    this.提示(翻译固定文案('正在读取照片…'));
    try {
      const 地址们 = await 选择相册照片(this.配置.用途 !== '装备');
      if (!this.请求已失效(序号)) 文件组 = await 读取相册照片(地址们, 'diet-album');
    } catch (错误) {
      if (!是相册取消(错误)) {
        提示 = 是相册不允许(错误)
          ? 双语(
              '没有照片权限，请在系统设置里允许后再选。',
              'Photo access is off. Allow it in your phone’s settings, then choose again.',
            )
          : 翻译固定文案('打开或读取相册失败，请重新选择照片。');
        void this.log.warn('餐照相册选择失败', 错误);
      }
    }
    // Cleared before the expiry check because 放下手头的事 does not reset this flag; otherwise a dropped
    // pick would block the album for good.
    this.正在选照片 = false;
    if (this.请求已失效(序号)) return;
    this.更新按钮();
    // 相册盖着的时候相机可能重开过，那一行已经是新的话。
    if (提示 !== 原提示 || this.视图.相机提示.textContent === 翻译固定文案('正在读取照片…')) this.提示(提示);
    await this.收到照片(文件组, null, 'album');
  }

  async 收到照片(文件组: File[], 画布: HTMLCanvasElement | null = null, 来源: 照片来源 = 'camera'): Promise<void> {
    const { 连拍, 配置 } = this;
    const [照片] = 文件组;
    if (!照片 || this.已收起 || this.正在识别 || 连拍.切换中) return;
    if (!连拍.启用) return this.识别(文件组, 画布);
    配置.打点?.({ 类型: '拍照', 来源 });
    // With two sides there are three cases. At step 2 with a front, this photo is the back and the
    // pair is sent. Without a back, the photo becomes the front and the camera waits for the other
    // side. With a back kept from before, the new front is joined to it and sent at once.
    if (连拍.步骤 === 2 && 连拍.正面文件) {
      连拍.背面文件 = 照片;
      return this.识别([连拍.正面文件, 照片], 画布, true);
    }
    // Not awaited, so the caller can start on the front while the back is still being shot. A
    // refused consent closes the camera; other errors are ignored here.
    配置.正面已拍?.(照片).catch((错误: unknown) => this.处理授权拒绝(错误));
    if (!连拍.背面文件) return 连拍.完成正面(照片, 画布, this.相机已关闭() ? null : 步骤文案(2).提示);
    连拍.记下正面(照片);
    return this.识别([照片, 连拍.背面文件], 画布);
  }

  /** 照片一边飞，识别一边已经在路上。 */
  async 识别(文件组: File[], 画布: HTMLCanvasElement | null = null, 刚凑成一对 = false): Promise<void> {
    const { 根, 识别说明 } = this.视图;
    const 序号 = this.请求序号;
    this.正在识别 = true;
    this.文件组 = 文件组;
    this.停止相机();
    this.配置.教学?.收起();
    识别说明.textContent = 翻译固定文案('正在识别…');
    // Started before the animation and awaited after it. 运行识别命令 turns errors into a result, so a
    // quick failure does not become an unhandled rejection while the photo is still moving.
    const 识别中 = this.运行识别命令(文件组);
    await this.摆出相片(画布, 刚凑成一对, 序号);
    const { 成功, 说明 } = await 识别中;
    if (this.请求已失效(序号)) return;
    this.正在识别 = false;
    识别说明.textContent = 说明 || (成功 ? '' : 翻译固定文案('这张没认出来'));
    if (成功) return this.显示结果();
    失败反馈();
    根.dataset.retry = '';
    // Moves focus to the retry button unless a dialog is open, which would lose its own focus.
    if (!this.shadow.querySelector('dialog[open]')) this.视图.再识别.focus({ preventScroll: true });
  }

  /** 识别命令也可以在半路叫它：那一次的回答就不算了。 */
  重新取景(面?: 产品的面): void {
    // A save in progress blocks the retake, because going on would hand the form back in the
    // middle of it.
    if (this.已收起 || this.确认界面?.正在保存()) return;
    const { 根, 相片 } = this.视图;
    this.放下手头的事();
    // Emptied before 打开相机 below, which refuses to start while photos are held.
    this.文件组 = [];
    // 显示结果 moved the picture into the result area; it returns to the root for the capture layout.
    根.append(相片);
    根.dataset.state = 'capture';
    delete 根.dataset.retry;
    delete 根.dataset.photo;
    this.连拍.重拍(面);
    this.视图.关闭.focus({ preventScroll: true });
    void this.打开相机();
  }

  播放保存完成过渡(): void {
    const { 根, 相片 } = this.视图;
    根.append(相片);
    根.dataset.state = 'saved';
    // Sent at once, so the caller need not wait for the closing pause; with reduced motion there
    // is no pause.
    this.派发事件('已保存', {});
    this.清理等待();
    if (减弱动效中()) this.关闭();
    else this.等待计时 = setTimeout(() => this.关闭(), 收好毫秒);
  }

  private 接上按钮(): void {
    const { 视图, 连拍, 文件输入 } = this;
    // Going back to the front or skipping the back makes sense only while the back is awaited and
    // nothing else is running.
    const 在等背面 = () => 连拍.步骤 === 2 && !this.正在识别 && !连拍.切换中;
    const 按钮们: [HTMLButtonElement, () => void | Promise<void>][] = [
      [视图.关闭, () => this.关闭()],
      [视图.快门, () => this.拍摄()],
      [视图.相册, () => this.选择相册()],
      [视图.重开, () => this.打开相机()],
      [视图.手动, () => this.请求手动录入()],
      [视图.失败后手动, () => this.请求手动录入()],
      [视图.失败后重拍, () => this.重新取景('正面')],
      [视图.重拍, () => this.重新取景('正面')],
      [视图.重拍背面, () => this.重新取景('背面')],
      [视图.再识别, () => (this.正在识别 ? undefined : this.识别(this.文件组))],
      [视图.缩略图, () => (在等背面() ? 连拍.回到正面() : undefined)],
      [视图.跳过成分, () => (在等背面() ? this.只用正面() : undefined)],
    ];
    for (const [按钮, 做] of 按钮们) 按钮.onclick = () => this.安全执行(做);
    文件输入.onchange = () => {
      // Copied into an array first, because clearing the input empties its file list. Clearing
      // lets the same photo be chosen again and still fire a change event.
      const 文件组 = [...(文件输入.files ?? [])];
      文件输入.value = '';
      void this.安全执行(() => this.收到照片(文件组, null, 'album'));
    };
  }

  private async 只用正面(): Promise<void> {
    if (!this.连拍.正面文件) return;
    轻触反馈();
    this.连拍.背面文件 = null;
    await this.识别([this.连拍.正面文件]);
  }

  /**
   * Shared frame for real and sample shots. It sets the busy flag, gives the work a way to ask
   * whether it is still wanted, and shows an error only if the request is still current.
   */
  private async 按下快门(失败说明: string, 拍: (仍然要: () => boolean) => Promise<void>): Promise<void> {
    const 序号 = this.请求序号;
    this.正在拍摄 = true;
    this.更新按钮();
    try {
      await 拍(() => !this.请求已失效(序号));
    } catch (错误) {
      if (this.请求已失效(序号)) return;
      失败反馈();
      this.提示(取错误文字(错误, 失败说明));
    }
    // If the number has moved on, the flag was already reset and may now belong to a newer shot,
    // so it is left alone.
    if (序号 === this.请求序号) this.正在拍摄 = false;
    this.更新按钮();
  }

  private async 运行识别命令(文件组: File[]): Promise<识别结局> {
    try {
      return await this.配置.识别命令(文件组);
    } catch (错误) {
      this.处理授权拒绝(错误);
      // An error without usable text gives an empty string, and 识别 then shows its own fallback
      // line.
      return { 成功: false, 说明: 取错误文字(错误, '') };
    }
  }

  private async 摆出相片(画布: HTMLCanvasElement | null, 刚凑成一对: boolean, 序号: number): Promise<void> {
    const { 视图, 连拍 } = this;
    delete 视图.根.dataset.retry;
    this.图片地址 = 换图(视图.照片, this.图片地址, this.文件组[0] ?? null);
    连拍.显示背面照片(连拍.启用 ? this.文件组[1] : null);
    await 连拍.等待照片解码();
    if (this.请求已失效(序号)) return;
    // In a lesson the lesson decides about motion; otherwise the reduced-motion setting does.
    const 会动 = this.配置.教学?.允许教学动效() ?? !减弱动效中();
    const 缩略图副本 = 画布 && 会动 && 刚凑成一对 ? 复制缩略图(视图) : null;
    视图.根.dataset.photo = '';
    if (!画布 || !会动) return 画布?.remove();
    视图.根.dataset.morph = '';
    // A pair that was just completed flies in with a copy of the front thumbnail, another product
    // shot flies in alone, and a meal photo grows out of the frozen frame.
    if (缩略图副本) await 飞进相片(视图, 缩略图副本, 画布);
    else if (连拍.启用) await 飞进相片(视图, 画布, null);
    else await 从画面长出相片(视图, 画布);
    delete 视图.根.dataset.morph;
  }

  private 显示结果(): void {
    const { 根, 相片, 照片区, 结果区, 结果内容, 操作栏 } = this.视图;
    const 界面 = this.配置.借用确认界面();
    this.确认界面 = 界面;
    界面.设置保存完成处理(() => this.播放保存完成过渡());
    照片区.append(相片);
    结果内容.replaceChildren(界面.元素);
    操作栏.replaceChildren(界面.保存区域);
    根.dataset.state = 'result';
    结果区.scrollTop = 0;
    this.视图.关闭.focus({ preventScroll: true });
    界面.提示核对();
  }

  /**
   * The number moves first, so whatever finishes during the following steps already counts as
   * outdated. Calling this twice is harmless for the form, since the reference is cleared after it
   * is returned.
   */
  private 放下手头的事(): void {
    this.请求序号 += 1;
    this.正在识别 = this.正在拍摄 = false;
    this.停止相机();
    this.清理等待();
    this.确认界面?.归还();
    this.确认界面 = null;
  }

  private 相机打不开(错误: unknown): void {
    this.停止相机();
    this.视图.重开.hidden = false;
    this.提示(相机打不开的原因(错误));
  }

  private 提示(文字: string): void {
    定下文字(this.视图.相机提示, 文字);
  }

  private 更新按钮(): void {
    const { 根, 快门, 相册 } = this.视图;
    const 忙 = this.正在拍摄 || this.正在选照片 || this.连拍.切换中;
    相册.disabled = 忙;
    // A lesson has no live preview, so there the ready marker is not required.
    快门.disabled = 忙 || (!this.配置.教学 && 根.dataset.previewReady === undefined);
  }
}

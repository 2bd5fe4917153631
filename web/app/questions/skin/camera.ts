/*
 * Shows the live camera, counts down when the face guide is on, and hands over a JPEG cropped to
 * what the preview shows. 打开 fetches a stream and marks it ready, the shutter runs 拍摄 and then 截取,
 * and 渲染 redraws the controls from the fields. Getting the stream, counting and encoding all wait,
 * and the user may close, flip or hide the page meanwhile, so an older run has to notice this and
 * leave the newer state alone.
 */
import { css, 创建元素 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 记录漏斗事件 } from '../../shell/analytics/funnel';
import { 创建按钮 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 是不许用 } from '../../shell/native/device-errors';
import { 失败反馈, 轻触再, 轻触反馈 } from '../../shell/native/haptics';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 块, 宽按钮 } from './controls';
import { 翻译固定文案 } from './texts';

/**
 * The video uses object-fit: cover, which fills the box and trims evenly from the centre. 计算取景
 * repeats that arithmetic, so changing the fit here would make the photo differ from the preview.
 * The guide's huge shadow darkens everything outside the oval and is cut off by the preview's
 * overflow: hidden.
 */
export const 相机样式 = css`
  /* 记号 .skin-camera-alternative .skin-camera-caption .skin-camera-disclaimer .skin-flow-secondary */
  .skin-flow-page > .skin-camera-view {
    display: flex;
    flex: 1 0 auto;
    flex-direction: column;
    gap: 10px;
  }
  .skin-camera-preview {
    position: relative;
    flex: 1;
    min-height: 260px;
    overflow: hidden;
    border-radius: 32px;
    background: #000;
    color: #fff;
  }
  .skin-camera-preview > * {
    position: absolute;
  }
  .skin-camera-preview video {
    width: 100%;
    height: 100%;
    object-fit: cover;
  }
  .skin-camera-guide {
    top: 46%;
    left: 50%;
    height: min(68%, 330px);
    aspect-ratio: 3 / 4;
    translate: -50% -50%;
    border: 2px solid rgb(255 255 255 / 0.9);
    border-radius: 48%;
    box-shadow: 0 0 0 100vmax rgb(0 0 0 / 0.2);
  }
  .skin-camera-tip {
    bottom: 12px;
    left: 50%;
    margin: 0;
    padding: 6px 14px;
    border-radius: 16px;
    background: rgb(0 0 0 / 0.55);
    font-size: var(--字号-说明);
    white-space: nowrap;
    translate: -50%;
  }
  .skin-camera-count,
  .skin-camera-error {
    inset: 0;
    display: grid;
    gap: 16px;
    place-content: center;
    padding: 24px;
    text-align: center;
  }
  .skin-camera-count {
    font-size: 74px;
    font-weight: 800;
    text-shadow: 0 2px 16px rgb(0 0 0 / 0.5);
  }
  .skin-camera-actions {
    display: grid;
    grid-template-columns: 1fr auto 1fr;
    place-items: center;
  }
  .skin-camera-actions button {
    display: grid;
    gap: 2px;
    place-items: center;
    min-width: 56px;
    min-height: 48px;
    padding: 0;
    border: 0;
    background: none;
    color: inherit;
    font-size: var(--字号-小);
  }
  .skin-camera-actions .skin-camera-shutter {
    width: 80px;
    height: 80px;
    border: 5px solid var(--实色卡片背景);
    border-radius: 50%;
    background: var(--主要按钮背景);
    box-shadow: 0 0 0 2px var(--主色调);
    color: var(--主要按钮文字);
    font-size: var(--字号-微);
  }
  .skin-camera-actions button:disabled {
    opacity: 0.6;
  }
`;

export type 相机选项 = {
  /**
   * Left out, this means the front camera.
   */
  镜头?: 'user' | 'environment';
  /** 椭圆框和 3 秒倒数。 */
  人脸引导?: boolean;
  文件前缀?: string;
  /**
   * Replaces three texts on the page; the way a photo is taken stays the same.
   */
  仅留照片?: { 说明: string; 备选按钮: string; 底部说明: string };
};

const 长边 = 1280;
const 没画面的话 = () =>
  双语('没有取得可用画面，请重新打开相机。', 'No picture came through. Please reopen the camera.');

/** 预览里看得见的那一块，和它存成照片的大小。 */
export function 计算取景(视频宽: number, 视频高: number, 框宽: number, 框高: number) {
  // A box that is not laid out yet has no size, so the video's own ratio is used and nothing is
  // trimmed.
  const 比例 = 框宽 > 0 && 框高 > 0 ? 框宽 / 框高 : 视频宽 / 视频高;
  // A video too wide for the box loses its sides, otherwise its top and bottom. With 1920 × 1080
  // in a 400 × 600 box the ratio is 2/3, so 720 × 1080 is kept from x = 600 and saved as 853 ×
  // 1280.
  const [宽, 高] = 视频宽 > 视频高 * 比例 ? [视频高 * 比例, 视频高] : [视频宽, 视频宽 / 比例];
  const 倍 = 长边 / Math.max(宽, 高);
  return { x: (视频宽 - 宽) / 2, y: (视频高 - 高) / 2, 宽, 高, 出宽: Math.round(宽 * 倍), 出高: Math.round(高 * 倍) };
}

const 停掉 = (流: MediaStream | null) => {
  for (const 轨 of 流?.getTracks() ?? []) 轨.stop();
};

/** 拍脸的相机。主人把 `获得内容()` 放进自己的页面，离开那一步时 `关闭`。 */
export class 相机弹层 {
  private readonly 根元素 = 创建元素('section', { className: 'skin-camera-view' });
  private readonly 视频 = 创建元素('video', { autoplay: true, muted: true, playsInline: true });
  /** 视频留在原处，只重画盖在上面的：拿出文档它就暂停了。 */
  private readonly 预览 = 块('skin-camera-preview', this.视频);
  private readonly 快门 = 创建元素('button', {
    className: 'skin-camera-shutter',
    onclick: () => void this.拍摄(),
  });
  private readonly 切换按钮 = 创建元素('button', {
    onclick: 轻触再(() => {
      // Changed before 打开, because both the camera request and the mirroring read this field.
      this.镜头 = this.镜头 === 'user' ? 'environment' : 'user';
      return this.打开();
    }),
    children: [创建线条图标('camera-flip', 24), 双语('切换', 'Flip')],
  });
  /** 看不见时不占着镜头，回来再打开。 */
  private readonly 前后台 = (): void => {
    if (!document.hidden) return void this.打开();
    // 关闭 is not used here: it would also remove this listener, and nothing would reopen the camera
    // on return.
    this.请求编号 += 1;
    this.停止流();
    this.渲染();
  };
  private 镜头: 'user' | 'environment';
  private 流: MediaStream | null = null;
  private 错误 = '';
  private 就绪 = false;
  private 正在拍照 = false;
  private 倒计时 = 0;
  /**
   * Undefined until the first answer. 关闭 leaves it alone, so reopening the same overlay does not
   * count the same answer again.
   */
  private 许可: boolean | undefined;
  /** 每次打开、关闭都加一；等过的每一步都先看它变没变。 */
  private 请求编号 = 0;
  private readonly 拍摄完成: (照片: File) => unknown;
  private readonly 选项: 相机选项;

  constructor(拍摄完成: (照片: File) => unknown, 选择相册: () => void, 返回说明: () => void, 选项: 相机选项 = {}) {
    this.拍摄完成 = 拍摄完成;
    this.选项 = 选项;
    this.镜头 = 选项.镜头 ?? 'user';
    // The camera is released before the owner moves to the next place.
    const 离开去 = (去处: () => void) => () => {
      this.关闭();
      去处();
    };
    const { 仅留照片 } = 选项;
    this.根元素.append(
      this.预览,
      块(
        'skin-camera-actions',
        创建元素('button', {
          onclick: 轻触再(离开去(选择相册)),
          children: [创建线条图标('image', 24), 翻译固定文案('相册')],
        }),
        this.快门,
        this.切换按钮,
      ),
      块('skin-note skin-camera-caption', 仅留照片?.说明 ?? 翻译固定文案('拍摄后继续回答 3 个小问题')),
      宽按钮(仅留照片?.备选按钮 ?? 翻译固定文案('暂不拍照，改用图片对比'), 离开去(返回说明), {
        种类: '次要',
        className: 'skin-flow-secondary skin-camera-alternative',
      }),
      块(
        'skin-note skin-camera-disclaimer',
        仅留照片?.底部说明 ?? 翻译固定文案('仅供日常护肤参考，不构成医疗诊断或治疗建议；如有皮肤问题请咨询医生。'),
      ),
    );
  }

  获得内容(): HTMLElement {
    this.渲染();
    return this.根元素;
  }

  async 打开(): Promise<void> {
    this.关闭();
    document.addEventListener('visibilitychange', this.前后台);
    // Read after 关闭 has raised the number and before the first wait; taken earlier, it would
    // already be out of date.
    const 编号 = this.请求编号;
    this.错误 = '';
    this.渲染();
    try {
      await this.获取视频流(编号, 1440, 1080);
      // A landscape picture in a portrait window is asked for once more with the sides swapped.
      // The first stream must be stopped before that, since this.流 is about to be overwritten and
      // its tracks would stay live.
      if (编号 === this.请求编号 && innerHeight > innerWidth && this.视频.videoWidth > this.视频.videoHeight) {
        this.停止流();
        await this.获取视频流(编号, 1080, 1440);
      }
      if (编号 !== this.请求编号) return;
      this.就绪 = true;
      this.记下许可(true);
    } catch (错误) {
      if (编号 !== this.请求编号) return;
      // The stream may have arrived and only play() failed, so it still has to be released. The
      // visibility listener stays on, so leaving and coming back tries again.
      this.停止流();
      if (是不许用(错误)) this.记下许可(false);
      this.错误 = 是不许用(错误)
        ? 翻译固定文案('相机权限被拒绝，请在系统设置中允许相机权限，或改用相册。')
        : 翻译固定文案('相机暂时不可用，请改用相册或图片对比测试。');
    }
    this.渲染();
  }

  /** 换镜头、切回来都会再打开：答案变了才算又一次。 */
  private 记下许可(granted: boolean): void {
    if (this.许可 !== granted) void 记录漏斗事件(获得当前用户id() ?? '', 'camera_permission', { granted });
    this.许可 = granted;
  }

  关闭(): void {
    document.removeEventListener('visibilitychange', this.前后台);
    this.请求编号 += 1;
    this.停止流();
  }

  private async 获取视频流(编号: number, 宽: number, 高: number): Promise<void> {
    const 流 = await navigator.mediaDevices.getUserMedia({
      video: { facingMode: this.镜头, width: { ideal: 宽 }, height: { ideal: 高 } },
      audio: false,
    });
    // A stream that arrives late is not in this.流, so 停止流 could not reach it and it is stopped
    // here. This returns without throwing, which is why the caller compares the number again.
    if (编号 !== this.请求编号) return 停掉(流);
    this.流 = 流;
    this.视频.srcObject = 流;
    this.守着镜头(流);
    await this.视频.play();
  }

  /** 镜头被别的应用拿走，画面就是黑的：倒数着的不算，再去要一次。刚打开时第一帧来得慢，也会报一声 mute。 */
  private 守着镜头(流: MediaStream): void {
    const 没画面了 = () => {
      // Events from a stream that was already replaced must not reopen the current one.
      if (this.流 !== 流) return;
      if (this.就绪) void this.打开();
      else if (!流.active) this.显示拍摄错误(没画面的话());
    };
    for (const 轨 of 流.getVideoTracks()) for (const 事 of ['ended', 'mute']) 轨.addEventListener(事, 没画面了);
  }

  /**
   * Clears everything tied to one stream but keeps 错误 and 请求编号. It does not redraw, so a caller
   * that stays on screen calls 渲染 afterwards.
   */
  private 停止流(): void {
    停掉(this.流);
    this.流 = null;
    this.视频.srcObject = null;
    this.就绪 = false;
    this.正在拍照 = false;
    this.倒计时 = 0;
  }

  private 快门文字(): string {
    if (this.错误) return 翻译固定文案('相机不可用');
    if (!this.就绪) return 翻译固定文案('相机准备中…');
    if (!this.正在拍照) return 翻译固定文案('拍照');
    return this.倒计时 > 0 ? 翻译固定文案('正在拍照…') : 翻译固定文案('正在处理…');
  }

  private 渲染(): void {
    this.视频.style.transform = this.镜头 === 'user' ? 'scaleX(-1)' : '';
    // The video is the first child, so removing what follows it clears the guide, tip, number or
    // error of the last drawing.
    while (this.视频.nextSibling) this.视频.nextSibling.remove();
    if (this.错误) {
      const 重开 = 创建按钮(翻译固定文案('重新打开相机'), { onclick: () => void this.打开() });
      this.预览.append(创建元素('div', { className: 'skin-camera-error', role: 'alert', children: [this.错误, 重开] }));
    } else {
      if (this.选项.人脸引导 !== false) this.预览.append(块('skin-camera-guide'));
      const 提示 = this.就绪 ? 翻译固定文案('正脸对准框内') : 翻译固定文案('正在打开相机');
      this.预览.append(创建元素('p', { className: 'skin-camera-tip', role: 'status', children: 提示 }));
      if (this.倒计时 > 0) this.预览.append(块('skin-camera-count', String(this.倒计时)));
    }
    const 可拍 = this.就绪 && !this.正在拍照 && !this.错误;
    const 文字 = this.快门文字();
    this.快门.ariaLabel = 文字;
    this.快门.disabled = !可拍;
    this.快门.replaceChildren(可拍 ? 创建线条图标('camera', 28) : 文字);
    this.切换按钮.disabled = this.正在拍照;
  }

  private async 拍摄(): Promise<void> {
    if (!this.就绪 || this.正在拍照) return;
    // A muted track delivers no picture while the video may still report a size, so both are
    // checked.
    const 黑着 = this.流?.getVideoTracks().some(({ muted }) => muted);
    if (黑着 || this.视频.videoWidth <= 0 || this.视频.videoHeight <= 0) return this.显示拍摄错误(没画面的话());
    const 编号 = this.请求编号;
    this.正在拍照 = true;
    // Draws 3, 2, 1 with a second after each. Without the face guide it starts at 0 and the loop
    // is skipped.
    for (this.倒计时 = this.选项.人脸引导 === false ? 0 : 3; this.倒计时 > 0; this.倒计时 -= 1) {
      this.渲染();
      await new Promise((到了) => setTimeout(到了, 1000));
      if (编号 !== this.请求编号) return;
    }
    this.渲染();
    // The first callback runs before the browser paints and the second after it, so the processing
    // text is visible before encoding starts.
    await new Promise((画好) => requestAnimationFrame(() => requestAnimationFrame(画好)));
    if (编号 !== this.请求编号) return;
    轻触反馈();
    // A thrown error and an empty result both become null and share one message.
    const 照片 = await this.截取().catch(() => null);
    if (编号 !== this.请求编号) return;
    if (!照片) return this.显示拍摄错误(双语('拍照失败，请重试。', 'The photo could not be taken. Please try again.'));
    // Closed before the handover, so the camera is not held while the owner works on the photo.
    this.关闭();
    await this.拍摄完成(
      new File([照片], `${this.选项.文件前缀 ?? 'skin'}-camera-${Date.now()}.jpg`, { type: 'image/jpeg' }),
    );
  }

  private async 截取(): Promise<Blob | null> {
    const { 视频 } = this;
    const { x, y, 宽, 高, 出宽, 出高 } = 计算取景(
      视频.videoWidth,
      视频.videoHeight,
      视频.clientWidth,
      视频.clientHeight,
    );
    const 画布 = 创建元素('canvas', { width: 出宽, height: 出高 });
    const 笔 = 画布.getContext('2d');
    if (!笔) return null;
    // Maps x to 出宽 - x, so the front camera's photo is mirrored like its preview. The CSS
    // transform has no effect on drawImage.
    if (this.镜头 === 'user') 笔.setTransform(-1, 0, 0, 1, 出宽, 0);
    笔.drawImage(视频, x, y, 宽, 高, 0, 0, 出宽, 出高);
    // toBlob passes null when it cannot encode, which 拍摄 reports as a failed photo.
    return new Promise((好了) => 画布.toBlob(好了, 'image/jpeg', 0.9));
  }

  private 显示拍摄错误(文字: string): void {
    // Stopping first also resets the countdown and the ready flag, so the redraw shows a disabled
    // shutter.
    this.停止流();
    this.错误 = 文字;
    失败反馈();
    this.渲染();
  }
}

/*
 * Holds the one photo that goes out with the next message, from choosing it to uploading it. A
 * chosen file is compressed, then kept with an object URL for the preview; the upload waits until
 * 上传 is called. The owner hears about changes through two callbacks, one for whether a photo is
 * shown and one for status texts.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 压缩照片 } from '../../shell/data/compress-photo';
import { 上传图片文件, type 上传文件 } from '../../shell/data/uploads';
import { 创建按钮 } from '../../shell/kit/controls';
import { 失败反馈, 轻触反馈 } from '../../shell/native/haptics';
import { 翻译项目词条 } from './texts';

/** 随下一条消息发出的那张照片。 */
export class 聊天选图器 {
  readonly 文件输入 = 创建元素('input', {
    type: 'file',
    accept: 'image/*',
    hidden: true,
    ariaLabel: 翻译项目词条('选择聊天照片'),
    onchange: () => this.收下照片(),
  });
  private readonly 图 = 创建元素('img', { alt: 翻译项目词条('待发送照片') });
  private readonly 移除按钮 = 创建按钮(翻译项目词条('移除'), {
    种类: '安静',
    ariaLabel: 翻译项目词条('移除待发送照片'),
    onclick: () => {
      this.清空();
      this.提示('');
    },
  });
  readonly 预览 = 创建元素('div', {
    className: 'chat-attachment',
    hidden: true,
    children: [this.图, 创建元素('span', { children: 翻译项目词条('照片已选好') }), this.移除按钮],
  });
  private readonly 更新: (有照片: boolean) => void;
  private readonly 提示: (文字: string) => void;
  private 照片: { 文件: File; 地址: string; 上传结果?: 上传文件 } | undefined;
  /** 变了，正在压缩的那一张就作废。 */
  private 序号 = 0;
  private 处理中 = false;

  constructor(更新: (有照片: boolean) => void, 提示: (文字: string) => void) {
    this.更新 = 更新;
    this.提示 = 提示;
  }

  打开(): void {
    轻触反馈();
    this.文件输入.click();
  }

  有照片(): boolean {
    return this.照片 !== undefined;
  }

  正在处理(): boolean {
    return this.处理中;
  }

  设置禁用(禁用: boolean): void {
    this.文件输入.disabled = 禁用;
    this.移除按钮.disabled = 禁用;
  }

  async 上传(信号?: AbortSignal): Promise<上传文件 | undefined> {
    const { 照片 } = this;
    // The result is kept with the photo, so sending again after a failure elsewhere does not
    // upload it twice. A failed upload stores nothing and can be repeated.
    if (照片) 照片.上传结果 ??= await 上传图片文件(照片.文件, 'chat', 信号);
    return 照片?.上传结果;
  }

  清空(): void {
    // Also voids a compression still under way, which would otherwise bring a photo back after it
    // was removed.
    this.序号 += 1;
    this.处理中 = false;
    // Object URLs hold on to their file until revoked, so each one is released before its photo is
    // dropped.
    if (this.照片) URL.revokeObjectURL(this.照片.地址);
    this.照片 = undefined;
    this.图.removeAttribute('src');
    this.预览.hidden = true;
    this.更新(false);
  }

  /** 只是给人看：不算有照片，也不会上传。 */
  展示练习照片(地址: string): void {
    this.清空();
    // There is no real photo behind the preview, so the remove button is off until 设置禁用 turns it
    // on again.
    this.移除按钮.disabled = true;
    this.显示(地址);
  }

  private 显示(地址: string): void {
    this.图.src = 地址;
    this.预览.hidden = false;
    this.更新(true);
  }

  private async 收下照片(): Promise<void> {
    const 原图 = this.文件输入.files?.[0];
    // Emptied after the file is taken out; otherwise choosing the same file again would fire no
    // change event.
    this.文件输入.value = '';
    if (!原图) return;
    this.序号 += 1;
    const { 序号 } = this;
    this.处理中 = true;
    this.提示(翻译项目词条('正在处理照片'));
    try {
      const 文件 = await 压缩照片(原图, 'chat-photo.jpg', 'recognition');
      // A newer choice or a removal happened meanwhile, and the state now belongs to that.
      if (序号 !== this.序号) return;
      // The earlier photo goes only now that its successor is ready, so a failed compression
      // leaves it in place. This also ends 处理中.
      this.清空();
      this.照片 = { 文件, 地址: URL.createObjectURL(文件) };
      this.显示(this.照片.地址);
      this.提示('');
    } catch (错误) {
      if (序号 !== this.序号) return;
      this.处理中 = false;
      void 获得网页日志().warn('选图失败', 错误);
      失败反馈();
      this.提示(翻译项目词条('选图失败'));
    }
  }
}

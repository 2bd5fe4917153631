/*
 * Holds the one optional photo of a check-in from picking to upload. A picked file is compressed
 * and previewed locally through 收到, and stays on the phone until a save takes it with 拿着 and hands
 * it to 上传. 设置 loads what a record already has. 请求序号 is shared by the download and the
 * compression, so a result that arrives after the photo was replaced or cleared is dropped.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 获得授权资源Blob地址 } from '../../../toolkit/request/authorized-images';
import { 双语 } from '../../../toolkit/texts/pair';
import { 压缩照片 } from '../../shell/data/compress-photo';
import { 上传图片文件, 收走没用的照片, 选一张照片 } from '../../shell/data/uploads';
import { 创建图标按钮, 创建按钮 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 失败反馈 } from '../../shell/native/haptics';
import { 小标题 } from './blocks';
import { 旅程错误文字 } from './errors';

const 上传说明 = () => 双语('保存记录时上传，不用于 AI 分析。', 'Uploaded when you save. Not sent for AI analysis.');

/**
 * Both fields null means no photo; a file means picked but not uploaded; an id means the server
 * has it.
 */
type 一张 = { 文件: File | null; id: string | null };

/** 照片留在手机上，直到记录保存。 */
export class 旅程照片字段 {
  readonly 元素: HTMLElement;
  private readonly 变了: () => void;
  private readonly 预览 = 创建元素('img', { alt: 双语('这次的照片', 'Photo of this check-in') });
  private readonly 说明 = 创建元素('small', { role: 'status' });
  private readonly 框: HTMLElement;
  private 请求序号 = 0;
  private 处理中 = false;
  private 这张: 一张 = { 文件: null, id: null };
  /** 打开时记录里的，和这里传上去的。 */
  private readonly 见过的 = new Set<string>();
  private 临时地址 = '';

  constructor(变了: () => void) {
    this.变了 = 变了;
    const 入口 = (图标: 'camera' | 'image', 文字: string) =>
      创建按钮([创建线条图标(图标, 18), 文字], {
        种类: '次要',
        大小: '小',
        onclick: async () => {
          const 文件 = await 选一张照片(图标 === 'camera');
          if (文件) await this.收到(文件);
        },
      });
    const 移除 = 创建图标按钮('close', 双语('移除照片', 'Remove photo'), {
      有底: true,
      onclick: () => {
        this.设置(null, null);
        变了();
        this.元素.querySelector<HTMLElement>('.kit-button')?.focus();
      },
    });
    this.框 = 块('journey-photo', [this.预览, 移除]);
    this.元素 = 块('journey-field', [
      小标题(双语('留一张照片（可选）', 'Add a photo (optional)')),
      this.框,
      块('journey-photo-sources', [入口('camera', 双语('拍一张', 'Camera')), 入口('image', 双语('从相册选', 'Album'))]),
      this.说明,
    ]);
  }

  /**
   * Does not call 变了; the remove button does that itself, so loading a record does not count as an
   * edit.
   */
  设置(照片id: string | null, 地址: string | null): void {
    this.清理();
    this.这张 = { 文件: null, id: 照片id };
    this.显示(null);
    this.说明.textContent = 照片id ? 上传说明() : '';
    // Read after 清理 has raised the number, so it stays valid until the next 设置, 清理 or pick.
    const 序号 = this.请求序号;
    if (!地址) return;
    this.见过的.add(地址);
    获得授权资源Blob地址(地址, API管理器.获得token()).then(
      (本机地址) => 序号 === this.请求序号 && this.显示(本机地址),
      // 看不到也要能移除。
      () => 序号 === this.请求序号 && this.框.classList.add('has-photo'),
    );
  }

  有照片(): boolean {
    return this.处理中 || this.这张.文件 !== null || this.这张.id !== null;
  }

  /** 按下保存时的那一张：还没传完，人也许就去写别的了。 */
  拿着(): 一张 {
    if (this.处理中)
      throw new Error(
        双语('照片还在处理，请稍后再保存。', 'Photo is still processing. Please try saving in a moment.'),
      );
    // Hands out the object itself, not a copy, so 上传 can mark this very photo as uploaded.
    return this.这张;
  }

  async 上传(这张: 一张): Promise<string | null> {
    if (这张.文件) {
      const { id, url } = await 上传图片文件(这张.文件, 'journey', undefined, true);
      this.见过的.add(url);
      // Swapping the file for its id means a retried save does not upload again. If 设置 has put in
      // another object meanwhile, that one is untouched.
      Object.assign(这张, { id, 文件: null });
    }
    return 这张.id;
  }

  收走没用的(看记录: () => Promise<unknown>, 写?: Promise<unknown>): void {
    void 收走没用的照片([...this.见过的], 看记录, 写);
  }

  清理(): void {
    this.请求序号 += 1;
    URL.revokeObjectURL(this.临时地址);
  }

  private async 收到(图片: File): Promise<void> {
    if (this.处理中) return;
    this.处理中 = true;
    const 序号 = ++this.请求序号;
    try {
      const 文件 = await 压缩照片(图片, 'journey.jpg');
      // Cleared or replaced during compression; finally still lifts 处理中.
      if (序号 !== this.请求序号) return;
      // Releases the previous preview address before 临时地址 is overwritten.
      this.清理();
      this.这张 = { 文件, id: null };
      this.临时地址 = URL.createObjectURL(文件);
      this.显示(this.临时地址);
      this.变了();
      this.说明.textContent = 上传说明();
    } catch (错误) {
      失败反馈();
      this.说明.textContent = 旅程错误文字(错误);
    } finally {
      this.处理中 = false;
    }
  }

  private 显示(地址: string | null): void {
    if (地址) this.预览.src = 地址;
    else this.预览.removeAttribute('src');
    this.框.classList.toggle('has-photo', 地址 !== null);
  }
}

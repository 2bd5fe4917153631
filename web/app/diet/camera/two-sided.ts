/*
 * Keeps the state of a two-shot product capture: the front and back files, the current step, and
 * the thumbnail, prompts and back photo that go with them. 完成正面 moves to step 2 with animation,
 * 回到正面 returns to step 1, and 重拍 resets one side at once. The thumbnail and back photo hold object
 * URLs, so 释放 has to run when the capture ends.
 */
import { 最多等 } from '../../../toolkit/contracts/waiting';
import { 减弱动效中 } from '../../shell/layers/motion';
import type { 产品的面 } from './options';
import { 步骤文案 } from './texts';
import { 定下文字, 弹出中央提示, 弹出勾, 换字, 落进缩略图 } from './transitions';
import type { 相机视图 } from './view';

const 解码上限 = 600;

/** 给图片换一个文件，旧的地址随即作废；答新地址。 */
export function 换图(图: HTMLImageElement, 旧地址: string | null, 文件: File | null): string | null {
  if (旧地址) URL.revokeObjectURL(旧地址);
  if (!文件) {
    图.removeAttribute('src');
    return null;
  }
  图.src = URL.createObjectURL(文件);
  return 图.src;
}

/** 产品连拍两张：先正面，再背面的成分表。 */
export class 连拍控制器 {
  readonly 启用: boolean;
  步骤: 1 | 2 = 1;
  正面文件: File | null = null;
  背面文件: File | null = null;
  切换中 = false;
  private 缩略地址: string | null = null;
  private 背面地址: string | null = null;
  private 背面显示文件: File | null = null;
  private readonly 视图: 相机视图;
  private readonly 更新按钮: () => void;

  constructor(视图: 相机视图, 启用: boolean, 更新按钮: () => void) {
    this.视图 = 视图;
    this.启用 = 启用;
    this.更新按钮 = 更新按钮;
    if (!启用) return;
    视图.根.dataset.dual = 'true';
    this.重拍('正面');
  }

  记下正面(文件: File): void {
    this.正面文件 = 文件;
    this.缩略地址 = 换图(this.视图.缩略图照片, this.缩略地址, 文件);
  }

  /** 相机打不开时不给提示：那一行正说着原因。 */
  async 完成正面(文件: File, 画布: HTMLCanvasElement | null, 提示: string | null): Promise<void> {
    const { 视图 } = this;
    const { 小字, 中央 } = 步骤文案(2);
    this.记下正面(文件);
    this.切换中 = true;
    this.更新按钮();
    // The thumbnail stays invisible until the canvas lands on it. The CSS uses visibility for
    // this, so its box can still be measured as the target.
    this.来到(2, false);
    const 落下 = async () => {
      if (画布 && !减弱动效中()) await 落进缩略图(视图, 画布);
      this.标记缩略图(true);
      画布?.remove();
      await Promise.all([弹出中央提示(视图, 中央), !减弱动效中() && 弹出勾(视图)]);
    };
    try {
      await Promise.all([换字(视图.日期小字, 小字), 提示 && 换字(视图.相机提示, 提示), 落下()]);
    } finally {
      // In finally, so a failed animation cannot leave 切换中 set. 重拍 then settles step 2 and its
      // texts without animation; it clears 背面文件 and leaves 正面文件 alone.
      this.切换中 = false;
      this.重拍('背面');
      if (提示) 定下文字(视图.相机提示, 提示);
      this.更新按钮();
    }
  }

  回到正面(): void {
    if (this.步骤 !== 2) return;
    const { 小字, 中央, 提示 } = 步骤文案(1);
    this.正面文件 = null;
    this.来到(1, false);
    void 换字(this.视图.日期小字, 小字);
    void 换字(this.视图.相机提示, 提示);
    void 弹出中央提示(this.视图, 中央);
  }

  重拍(面?: 产品的面): void {
    if (!this.启用) return;
    const 是背面 = 面 === '背面';
    // Only the named side is dropped, so retaking the front keeps 背面文件. A call with no side counts
    // as the front.
    if (是背面) this.背面文件 = null;
    else this.正面文件 = null;
    this.来到(是背面 ? 2 : 1, 是背面);
    const { 小字, 中央 } = 步骤文案(this.步骤);
    定下文字(this.视图.日期小字, 小字);
    this.视图.中央提示文字.textContent = 中央;
  }

  显示背面照片(文件: File | null = null): void {
    // Passing the same file again keeps its address, which spares the photo a reload.
    if (文件 !== this.背面显示文件) this.背面地址 = 换图(this.视图.背面照片, this.背面地址, 文件);
    this.背面显示文件 = 文件;
    this.视图.相片.dataset.dual = String(文件 !== null);
  }

  async 等待照片解码(): Promise<void> {
    // decode() rejects for an image with no src, as when there is no back photo; allSettled lets
    // the other one still be waited for, up to 600 ms.
    await 最多等(Promise.allSettled([this.视图.照片.decode(), this.视图.背面照片.decode()]), 解码上限);
  }

  释放(): void {
    this.缩略地址 = 换图(this.视图.缩略图照片, this.缩略地址, null);
    this.显示背面照片(null);
  }

  private 来到(步骤: 1 | 2, 正面在缩略图里: boolean): void {
    this.步骤 = 步骤;
    this.视图.根.dataset.step = String(步骤);
    this.标记缩略图(正面在缩略图里);
  }

  private 标记缩略图(有: boolean): void {
    Object.assign(this.视图.缩略图.dataset, { landed: String(有), checked: String(有) });
  }
}

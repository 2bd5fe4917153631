import { Capacitor } from '@capacitor/core';
import type * as z from 'zod';
import { 本机存储, 标签页存储 } from '../../../toolkit/contracts/device-storage';
import { 删除存储, 读取存储JSON } from '../storage-keys';
import { 获得当前用户id } from './current-user';

const 前缀 = 'vorbel_draft_';
/** 浏览器里只留在这个标签页。手机收走应用时，标签页的存储也没了：外壳里只有一个标签页，记在设备上。 */
export const 半路存储 = Capacitor.isNativePlatform() ? 本机存储 : 标签页存储;

/**
 * 写了还没送出的：去拍张照片的工夫，手机会把页面收走，回来还在。
 * 只给写它的人看，退出登录就没有了。
 */
export class 草稿箱<T> {
  private readonly 用户id = 获得当前用户id();
  private readonly 键: string;
  private readonly 模式: z.ZodType<T>;

  constructor(名: string, 模式: z.ZodType<T>) {
    this.键 = `${前缀}${名}:${this.用户id}`;
    this.模式 = 模式;
  }

  /** 人退出以后，还在收尾的页面不再替他写回来。 */
  写(值: T | null): void {
    if (获得当前用户id() !== this.用户id) return;
    半路存储.写(this.键, 值 === null ? null : JSON.stringify(值));
  }

  读(): T | null {
    return 读取存储JSON(this.键, this.模式, 半路存储);
  }
}

export const 清掉草稿 = (): void => 删除存储((键) => 键.startsWith(前缀), 半路存储);

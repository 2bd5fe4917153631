/*
 * Stores unsent input per user so it survives the page being taken away. Each 草稿箱 fixes its user,
 * key and basis when it is built; 写 saves the value with that basis and the time, and 读 checks
 * both before it returns anything.
 */
import { Capacitor } from '@capacitor/core';
import * as z from 'zod';
import { 本机存储, 标签页存储 } from '../../../toolkit/contracts/device-storage';
import type { JSON值 } from '../../../toolkit/contracts/envelope';
import { 每用户存储键, 用户键, 读取存储JSON } from '../storage-keys';
import { 获得当前用户id } from './current-user';

/** 浏览器里只留在这个标签页。手机收走应用时，标签页的存储也没了：外壳里只有一个标签页，记在设备上。 */
export const 半路存储 = Capacitor.isNativePlatform() ? 本机存储 : 标签页存储;

/** 去拍张照片、接个电话回来还在；再晚，人就不记得自己写到哪了。 */
const 留多久 = 30 * 60_000;
const 存着的模式 = z.object({ 写在: z.string().optional(), 写于: z.number(), 值: z.unknown() });

/**
 * 写了还没送出的：手机会把页面收走，回来还在。只给写它的人看。
 * `写在` 说照着什么写的：表单起初的样子，或者哪一天。那个变了，或者过了半小时，就不再拿出来；
 * 什么也不照着写的（聊天里的一句话）一直留着。送出了、不要了，就写 null。
 */
export class 草稿箱<T> {
  private readonly 用户id = 获得当前用户id();
  private readonly 键: string;
  private readonly 模式: z.ZodType<T>;
  private readonly 写在: string | undefined;

  constructor(名: string, 模式: z.ZodType<T>, 写在?: JSON值) {
    this.键 = 用户键(`${每用户存储键.草稿}_${名}`, this.用户id ?? '');
    this.模式 = 模式;
    this.写在 = 写在 === undefined ? undefined : JSON.stringify(写在);
  }

  /** 人退出以后，还在收尾的页面不再替他写回来。 */
  写(值: T | null): void {
    if (获得当前用户id() !== this.用户id) return;
    半路存储.写(this.键, 值 === null ? null : JSON.stringify({ 写在: this.写在, 写于: Date.now(), 值 }));
  }

  读(): T | null {
    const 存着的 = 读取存储JSON(this.键, 存着的模式, 半路存储);
    // Written at 12:00 against today's date, a draft is gone at 12:31 or once the date differs. A
    // box without a basis skips the age check.
    if (存着的?.写在 !== this.写在 || (this.写在 !== undefined && Date.now() - (存着的?.写于 ?? 0) > 留多久))
      return null;
    // A missing record or a value that no longer fits the schema gives null.
    return this.模式.safeParse(存着的?.值).data ?? null;
  }
}

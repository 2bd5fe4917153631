/*
 * Keeps the signed-in account in memory and a copy in device storage. 设置当前用户 changes memory alone,
 * 保存当前用户 also writes the copy, and 读取缓存用户 gives that copy back if it belongs to the current token.
 */
import { Capacitor } from '@capacitor/core';
import * as z from 'zod';
import { 账号契约 } from '../../../toolkit/contracts/api/account';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 登记认得重复 } from '../../../toolkit/request/safe-repeats';
import { 令牌的用户id } from '../../../toolkit/request/token-user';
import { 写入存储, 存储键, 读取存储JSON } from '../storage-keys';

/** 标记和集合以后会多出新的，认不认得由 `mark-sync` 决定：不能为此登录不了。 */
export const 当前用户模式 = 账号契约.成功.omit({ tutorialSeen: true }).extend({
  seenMarks: z.array(z.string()),
  seenSets: z.record(z.string(), z.unknown()),
});
export type 当前用户 = z.infer<typeof 当前用户模式>;

let 用户: 当前用户 | null = null;

export const 获得当前用户 = (): 当前用户 | null => 用户;

/** 还没问过服务时，从令牌里读。 */
export const 获得当前用户id = (): string | null => 用户?.id ?? 令牌的用户id(API管理器.获得token());

export function 设置当前用户(新用户: 当前用户 | null): void {
  用户 = 新用户;
  登记认得重复(新用户?.safeRepeats);
}

export function 保存当前用户(新用户: 当前用户): void {
  设置当前用户(新用户);
  写入存储(存储键.缓存用户, JSON.stringify(新用户));
}

/** 只认还登录着的那个人：退出以后，留下的缓存打不开他的账号。 */
export function 读取缓存用户(): 当前用户 | null {
  const 缓存的 = 读取存储JSON(存储键.缓存用户, 当前用户模式);
  return 缓存的 && 缓存的.id === 令牌的用户id(API管理器.获得token()) ? 缓存的 : null;
}

/** 这台设备上的数据够不够不联网就进应用；浏览器里没有离线数据。 */
export function 有离线数据(): boolean {
  // The cached copy must also have finished onboarding; a missing copy gives undefined and so
  // false.
  return Capacitor.isNativePlatform() && 读取缓存用户()?.hasOnboarded === true;
}

import { Capacitor } from '@capacitor/core';
import * as z from 'zod';
import { 账号契约 } from '../../../toolkit/contracts/api/account';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 写入存储, 存储键, 读取存储JSON } from '../storage-keys';

/** 标记和集合以后会多出新的，认不认得由 `mark-sync` 决定：不能为此登录不了。 */
export const 当前用户模式 = 账号契约.成功.omit({ tutorialSeen: true }).extend({
  seenMarks: z.array(z.string()),
  seenSets: z.record(z.string(), z.unknown()),
});
export type 当前用户 = z.infer<typeof 当前用户模式>;

let 用户: 当前用户 | null = null;

export const 获得当前用户 = (): 当前用户 | null => 用户;

/** 还没问过服务时，从令牌里读；令牌在这里不验签，只用来认出是谁的数据。 */
export function 获得当前用户id(): string | null {
  return 用户?.id ?? 读取令牌用户id();
}

function 读取令牌用户id(): string | null {
  try {
    const 载荷 = API管理器.获得token()?.split('.')[1] ?? '';
    const 字节 = Uint8Array.from(atob(载荷.replaceAll('-', '+').replaceAll('_', '/')), (字) => 字.charCodeAt(0));
    return z.object({ userId: z.string().min(1) }).parse(JSON.parse(new TextDecoder().decode(字节))).userId;
  } catch {
    return null;
  }
}

export function 设置当前用户(新用户: 当前用户 | null): void {
  用户 = 新用户;
}

/** 离线时要用的那份存不下，也不该挡住已经登录的人。 */
export function 保存当前用户(新用户: 当前用户): void {
  设置当前用户(新用户);
  try {
    写入存储(存储键.缓存用户, JSON.stringify(新用户));
  } catch (错误) {
    void 获得网页日志().warn('保存离线用户失败', 错误);
  }
}

/** 只认还登录着的那个人：退出以后，留下的缓存打不开他的账号。 */
export function 读取缓存用户(): 当前用户 | null {
  const 缓存的 = 读取存储JSON(存储键.缓存用户, 当前用户模式);
  return 缓存的 && 缓存的.id === 读取令牌用户id() ? 缓存的 : null;
}

/** 这台设备上的数据够不够不联网就进应用；浏览器里没有离线数据。 */
export function 有离线数据(): boolean {
  return Capacitor.isNativePlatform() && 读取缓存用户()?.hasOnboarded === true;
}

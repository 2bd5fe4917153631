/*
 * Module-level variables carry requests between two pages that need not be loaded together.
 * Submitting fills them, the 取走 functions read and clear them, and a session reset empties them
 * all.
 */
import type { 餐次 } from '../shell/data/diet-shape';
import { 创建信号, 监听会话重置 } from '../shell/session/signals';

// 小窝和饮食页互相留的话。每句只听一次，换了人就都不算。

export type 哪一餐 = { 日期: string; 餐次: 餐次 };
export type 拍照预约 = 哪一餐 & { 拍完回宠物页: boolean };

let 待办预约: 拍照预约 | null = null;
let 进行中 = false;
let 回宠物页预约: 哪一餐 | null = null;
let 喂食面板预约 = false;

export const [通知拍照预约, 监听拍照预约] = 创建信号();

/** 小窝切到饮食页以后调用；饮食页还没载入也不要紧，预约等着它。 */
export function 提交拍照预约(预约: 拍照预约): void {
  待办预约 = 预约;
  进行中 = true;
  回宠物页预约 = 预约.拍完回宠物页 ? { 日期: 预约.日期, 餐次: 预约.餐次 } : null;
  // Signalled last, so a listener that reads at once finds all three variables set.
  通知拍照预约();
}

export const 查看拍照预约 = (): 拍照预约 | null => 待办预约;

/**
 * Clears only the request itself: 进行中 and the return trip stay until 结束拍照预约 or a session reset.
 */
export function 取走拍照预约(): 拍照预约 | null {
  const 预约 = 待办预约;
  待办预约 = null;
  return 预约;
}

/** 从预约起，到离开饮食页为止：这时不邀请人做练习。 */
export const 拍照预约进行中 = (): boolean => 进行中;

export function 取走回宠物页预约(): 哪一餐 | null {
  const 那一餐 = 回宠物页预约;
  回宠物页预约 = null;
  return 那一餐;
}

export function 结束拍照预约(): void {
  待办预约 = null;
  进行中 = false;
  回宠物页预约 = null;
}

export function 预约喂食面板(): void {
  喂食面板预约 = true;
}

/** 小窝每次载入或回到眼前时问一次。 */
export function 取走喂食面板预约(): boolean {
  const 要开 = 喂食面板预约;
  喂食面板预约 = false;
  return 要开;
}

监听会话重置(() => {
  结束拍照预约();
  喂食面板预约 = false;
});

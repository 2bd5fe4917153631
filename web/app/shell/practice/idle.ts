/*
 * Runs a tip's action at once when nothing covers the page, and otherwise polls every 900 ms until
 * the way is clear. A shared map keeps the waiting polls by key, so a second request under a live
 * key is dropped.
 */
import { 获得最上层模态对话框 } from '../../../toolkit/overlay/modal-registry';
import { 读取强制引导标记 } from '../data/first-run';
import { 教学进行中 } from '../layers/teaching';
import { 获得当前用户id } from '../session/current-user';
import { 包含, 有布局 } from './scene';

const 看一眼 = 900;
const 排着的 = new Map<string, { 根: ShadowRoot; 计时: ReturnType<typeof setInterval> }>();

function 被挡着(根: ShadowRoot, 用户id: string, 引导中也可以: boolean): boolean {
  const 最上层 = 获得最上层模态对话框();
  if (document.hidden || !有布局(根.host) || 教学进行中() || (最上层 && !包含(最上层, 根))) return true;
  return !引导中也可以 && 读取强制引导标记(用户id) !== null;
}

/**
 * 等这一页就在眼前、上面没有别的层和别的教学时再做；同一个键只排一次。
 * 第一次的引导没走完时别的提示都等着，只有引导自己的传 `引导中也可以`。
 */
export function 等空闲再提示(
  键: string,
  根: ShadowRoot,
  用户id: string,
  引导中也可以: boolean,
  条件: () => boolean,
  动作: () => void,
  最多几次 = 90,
): void {
  if (排着的.get(键)?.根.host.isConnected) return;
  const 不排了 = () => {
    clearInterval(排着的.get(键)?.计时);
    排着的.delete(键);
  };
  // Clears a leftover entry whose host has left the document, which the early return lets through.
  不排了();
  if (!被挡着(根, 用户id, 引导中也可以)) return 动作();
  let 次数 = 0;
  const 计时 = setInterval(() => {
    // With 2 tries allowed, the ticks at 900 and 1800 ms may still act, and the one at 2700 ms
    // gives up.
    if (++次数 > 最多几次 || !根.host.isConnected || 获得当前用户id() !== 用户id || !条件()) return 不排了();
    if (被挡着(根, 用户id, 引导中也可以)) return;
    不排了();
    动作();
  }, 看一眼);
  排着的.set(键, { 根, 计时 });
}

/*
 * Handles the phone's back key by offering each press to the update screen, then to the router's
 * interceptors, then to page navigation. Only a press left over on plain home counts towards
 * leaving the app.
 */
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 显示短提示 } from '../kit/toasts/short-toast';
import { 退出应用 } from '../native/device';
import { 在手机上 } from '../native/plugins';
import { 处理更新返回键 } from '../update/controller';
import type { 页面名 } from './page-ids';
import { 拦截返回, 获得当前记录, 路由返回 } from './router';

/** 在主页上，这么久之内再按一次才退出。 */
const 退出间隔 = 2000;

export type 返回键 = { 清理(): Promise<void>; 重置首页返回计时(): void };

/** 手机的返回键；浏览器里没有，答 null。 */
export function 安装返回键处理(获得当前页面: () => 页面名): 返回键 | null {
  if (!在手机上()) return null;
  // Negative infinity makes the elapsed time infinite, so a first press can't exit, however small
  // `performance.now()` is.
  let 上次按下 = Number.NEGATIVE_INFINITY;
  const 重置首页返回计时 = () => {
    上次按下 = Number.NEGATIVE_INFINITY;
  };
  // 留着模块而不是插件：插件什么方法都“有”，连 then 也有，等它会出错。
  const 应用 = import('@capacitor/app');
  const 按下 = async () => {
    if (处理更新返回键() || 拦截返回()) return 重置首页返回计时();
    if (获得当前页面() !== 'home' || 获得当前记录().流程) {
      重置首页返回计时();
      return 路由返回();
    }
    const 现在 = performance.now();
    // Presses at 1000 and 2500 exit; at 1000 and 3000 they don't, as the gap must be below 2000.
    if (现在 - 上次按下 < 退出间隔) return 退出应用();
    上次按下 = 现在;
    显示短提示(翻译固定文案('再按一次返回键退出应用'));
  };
  const 监听 = 应用
    .then(({ App }) => App.addListener('backButton', () => void 按下().catch(() => undefined)))
    .catch(() => null);
  // Waiting for the registration lets a cleanup called early still remove the listener; a failed
  // registration gives null and is skipped.
  return { 清理: async () => (await 监听)?.remove(), 重置首页返回计时 };
}

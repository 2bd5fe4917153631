/*
 * Clears what the app keeps on this device, with or without the sign-in. The local worker and
 * caches go in both cases, and storage is cleared after them.
 */
import { 标签页存储 } from '../../../toolkit/contracts/device-storage';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 清理授权图片缓存 } from '../../../toolkit/request/authorized-images';
import { 终止纯前端Worker } from '../../../toolkit/request/local-road';
import { 删除存储, 清掉存储 } from '../storage-keys';

/** 草稿、历史、没送到的打卡，和各种缓存。 */
export const 清理本机业务数据 = (): void => 清掉存储('清缓存');

/** 不动页面里的数据库：没有服务时，那是用户仅有的一份。 */
export async function 清除本机数据(保留登录: boolean): Promise<void> {
  终止纯前端Worker();
  清理授权图片缓存();
  // 存储关着的浏览器，问一声也会抛出：那里本来就什么都没有。
  const 没有 = () => [];
  // Where the browser has no cache API, optional chaining leaves an empty list.
  await Promise.all(((await globalThis.caches?.keys().catch(没有)) ?? []).map((名) => caches.delete(名)));
  const 登记们 = (await navigator.serviceWorker?.getRegistrations().catch(没有)) ?? [];
  await Promise.all(登记们.map((登记) => 登记.unregister()));
  // Staying signed in ends here, so the token and tab storage remain.
  if (保留登录) return 清理本机业务数据();
  API管理器.清除token();
  删除存储(() => true);
  删除存储(() => true, 标签页存储);
}

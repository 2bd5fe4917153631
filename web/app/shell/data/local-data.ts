import { 偏好开关们 } from '../../../toolkit/contracts/account';
import { 标签页存储 } from '../../../toolkit/contracts/device-storage';
import { 项目标识 } from '../../../toolkit/contracts/identity';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 清理授权图片缓存 } from '../../../toolkit/request/authorized-images';
import { 终止纯前端Worker } from '../../../toolkit/request/local-road';
import { 清掉草稿 } from '../session/drafts';
import { 偏好开关键, 删除存储, 存储键, 每用户存储键, 没送到的 } from '../storage-keys';

/** 清缓存时留下的：还登录着的凭据，人自己做过的选择，和没送到的。 */
const 登录着就留下 = [
  `${项目标识}-api-token`,
  `${项目标识}-language`,
  存储键.缓存用户,
  存储键.隐私同意,
  存储键.使用分析同意,
  存储键.归因安装记录,
  ...偏好开关们.map((开关) => 偏好开关键(开关, '')),
  ...[
    每用户存储键.待同步偏好,
    每用户存储键.毒舌模式,
    ...没送到的,
    每用户存储键.绒豆名字,
    每用户存储键.绒豆名字待同步,
  ].map((键) => `${键}:`),
];

/** 草稿、历史、没送到的打卡，和各种缓存。 */
export function 清理本机业务数据(): void {
  清掉草稿();
  删除存储((键) => 键.startsWith('vorbel_') && !登录着就留下.some((前缀) => 键.startsWith(前缀)));
}

/** 不动页面里的数据库：没有服务时，那是用户仅有的一份。 */
export async function 清除本机数据(保留登录: boolean): Promise<void> {
  终止纯前端Worker();
  清理授权图片缓存();
  // 存储关着的浏览器，问一声也会抛出：那里本来就什么都没有。
  const 没有 = () => [];
  await Promise.all(((await globalThis.caches?.keys().catch(没有)) ?? []).map((名) => caches.delete(名)));
  const 登记们 = (await navigator.serviceWorker?.getRegistrations().catch(没有)) ?? [];
  await Promise.all(登记们.map((登记) => 登记.unregister()));
  if (!保留登录) API管理器.清除token();
  删除存储((键) => !保留登录 || !登录着就留下.some((前缀) => 键.startsWith(前缀)));
  删除存储(() => true, 标签页存储);
}

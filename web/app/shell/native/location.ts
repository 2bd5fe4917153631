/*
 * Reads the phone's rough position and its permission state. Each exported call goes through one
 * wrapper that loads the plugin on demand and turns a missing plugin or an error into that call's
 * fallback value.
 */
import type { PermissionStatus } from '@capacitor/geolocation';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 在手机上, 有插件 } from './plugins';

export type 粗略位置 = { 纬度: number; 经度: number };
export type 位置权限状态 = '不支持' | '已允许' | '还没问过' | '已拒绝';

type 定位插件 = typeof import('@capacitor/geolocation').Geolocation;

const 两项 = ({ location, coarseLocation }: PermissionStatus) => [location, coarseLocation];
/**
 * Either grant is enough, so allowing only the coarse location counts.
 */
const 允许了 = (状态: PermissionStatus) => 两项(状态).includes('granted');
/**
 * Both must be exactly 'prompt'. After a refusal Android may report 'prompt-with-rationale', which
 * then counts as 已拒绝.
 */
const 没问过 = (状态: PermissionStatus) => 两项(状态).every((项) => 项 === 'prompt');

/** 只问一次：拒绝过的，安卓还肯再问，我们不问。 */
async function 许可(定位: 定位插件): Promise<boolean> {
  const 状态 = await 定位.checkPermissions();
  return 允许了(没问过(状态) ? await 定位.requestPermissions({ permissions: ['coarseLocation'] }) : 状态);
}

/** 浏览器里不问位置。日志只记错误的名字：它的说明里可能带着坐标。 */
async function 用定位<T>(失败说明: string, 否则: T, 做: (定位: 定位插件) => Promise<T>): Promise<T> {
  if (!在手机上() || !有插件('Geolocation')) return 否则;
  try {
    return await 做((await import('@capacitor/geolocation')).Geolocation);
  } catch (错误) {
    void 获得网页日志().warn(失败说明, 错误 instanceof Error ? 错误.name : '');
    return 否则;
  }
}

export const 读取位置权限状态 = (): Promise<位置权限状态> =>
  用定位<位置权限状态>('读取位置权限失败', '不支持', async (定位) => {
    const 状态 = await 定位.checkPermissions();
    if (允许了(状态)) return '已允许';
    return 没问过(状态) ? '还没问过' : '已拒绝';
  });

export const 申请位置权限 = (): Promise<boolean> => 用定位('申请位置权限失败', false, 许可);

export const 读取粗略位置 = (): Promise<粗略位置 | null> =>
  用定位('读取定位失败', null, async (定位) => {
    // This may show the system dialog, but only if the user has never been asked.
    if (!(await 许可(定位))) return null;
    // A position up to an hour old is accepted; otherwise the wait ends after ten seconds and the
    // result is null.
    const { coords } = await 定位.getCurrentPosition({
      enableHighAccuracy: false,
      timeout: 10_000,
      maximumAge: 3_600_000,
    });
    return { 纬度: coords.latitude, 经度: coords.longitude };
  });

/*
 * Supplies the device and app details that analytics events carry, with an identifier kept in
 * storage so that it stays the same between launches.
 */
import { Capacitor } from '@capacitor/core';
import { v4 as 新编号 } from 'uuid';
import * as z from 'zod';
import type { 埋点平台 } from '../../../toolkit/contracts/analytics-events';
import { 获得应用信息 } from '../../../toolkit/request/app-info';
import { 写入存储, 存储键, 读取存储 } from '../storage-keys';

/** 只为使用分析造的编号，和手机自己的设备号无关。 */
export function 读取分析设备号(): string {
  // A missing or malformed stored value fails the parse and is replaced by a fresh identifier,
  // which is saved before it is returned.
  const 旧的 = z.guid().safeParse(读取存储(存储键.使用分析设备));
  if (旧的.success) return 旧的.data;
  const 新的 = 新编号();
  写入存储(存储键.使用分析设备, 新的);
  return 新的;
}

export type 设备信息 = { deviceId: string; brand: string; model: string; platform: string; appVersion: string };

export async function 读取设备信息(): Promise<设备信息> {
  const { Device } = await import('@capacitor/device');
  const [{ manufacturer, model }, { 版本 }] = await Promise.all([Device.getInfo(), 获得应用信息()]);
  return {
    deviceId: 读取分析设备号(),
    brand: manufacturer.trim() || '未知品牌',
    model,
    platform: Capacitor.getPlatform(),
    appVersion: 版本,
  };
}

export async function 读取埋点平台(): Promise<{ platform: 埋点平台; appVersion: string }> {
  const { 平台, 版本 } = await 获得应用信息();
  // Electron is reported as web; the other platform values pass through unchanged.
  return { platform: 平台 === 'electron' ? 'web' : 平台, appVersion: 版本 };
}

/*
 * Wraps the native device and widget plugins and checks their answers with schemas before use.
 * 读取设备号 and 读取跟踪授权状态 let failures through to the caller, while the login and widget reads log them
 * and fall back.
 */
import * as z from 'zod';
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { VorbelDevice, VorbelWidgets, 在手机上, 有插件, 获得平台, 鸿蒙外壳 } from './plugins';

const 设备号模式 = z.object({ deviceId: z.string().min(1), source: z.string() });

/** 浏览器和苹果的外壳退不出去，那时会抛出。 */
export const 退出应用 = async (): Promise<void> => (await import('@capacitor/app')).App.exitApp();

/** 浏览器里没有设备号。 */
export async function 读取设备号(): Promise<{ 设备号: string; 来源: string } | null> {
  // The HarmonyOS shell answers synchronously with JSON text, the plugin with a promise of an
  // object; both then pass the same schema.
  const 鸿蒙 = 鸿蒙外壳();
  if (!鸿蒙 && !(在手机上() && 有插件('VorbelDevice'))) return null;
  const 回答: unknown = 鸿蒙 ? JSON.parse(鸿蒙.getDeviceId()) : await VorbelDevice.getDeviceId();
  const { deviceId, source } = 设备号模式.parse(回答);
  return { 设备号: deviceId, 来源: source };
}

export async function 读取登录设备(): Promise<{ id: string; source: string } | undefined> {
  try {
    const 设备 = await 读取设备号();
    return 设备 ? { id: 设备.设备号, source: 设备.来源 } : undefined;
  } catch (错误) {
    void 获得网页日志().warn('读取设备号失败，本次登录不上报设备', 错误);
    // A failed read must not block login, so the device is simply left out.
    return undefined;
  }
}

/**
 * The loose schema keeps extra fields in the answer and insists only on a status.
 */
const 跟踪状态模式 = z.looseObject({ status: z.string() });

export async function 读取跟踪授权状态(请求授权: boolean, 重试拒绝 = false) {
  if (!有插件('VorbelDevice')) return { status: 'unavailable' };
  return 跟踪状态模式.parse(
    await VorbelDevice.getAdvertisingId({
      language: 获得当前语言(),
      requestPermission: 请求授权,
      retryDenied: 重试拒绝,
      ...(获得平台() === 'android' ? { consentGranted: 请求授权 } : {}),
    }),
  );
}

/**
 * This one list drives the type, the false defaults and the lookup, so a new kind needs adding
 * only here. Kinds the plugin reports beyond it are ignored.
 */
const 组件种类们 = ['skincare', 'overview', 'water', 'calories', 'cycle', 'nest'] as const;
export type 已添加组件 = Record<(typeof 组件种类们)[number], boolean>;

export async function 查询护肤组件已添加(): Promise<boolean> {
  if (!在手机上()) return false;
  try {
    return z.object({ installed: z.boolean() }).parse(await VorbelWidgets.isInstalled()).installed;
  } catch (错误) {
    void 获得网页日志().warn('读取桌面组件是否已添加失败', 错误);
    return false;
  }
}

export async function 读取已添加桌面组件(): Promise<已添加组件> {
  const 组件们 = Object.fromEntries(组件种类们.map((种类) => [种类, false])) as 已添加组件;
  if (!在手机上()) return 组件们;
  try {
    const { kinds } = z.object({ kinds: z.array(z.string()) }).parse(await VorbelWidgets.installedKinds());
    for (const 种类 of 组件种类们) 组件们[种类] = kinds.includes(种类);
  } catch (错误) {
    void 获得网页日志().warn('读取已添加桌面组件失败，回退只查护肤组件', 错误);
    // The kinds are filled in only after the answer has parsed, so here they are all still false
    // and only skincare gets a second chance.
    组件们.skincare = await 查询护肤组件已添加();
  }
  return 组件们;
}

/*
 * Declares the typed handles to the app's native plugins and answers which platform the page runs
 * on. The handles are created when the module loads, in a browser too, because `registerPlugin`
 * only builds a proxy; a call fails later if nothing native stands behind it. The platform
 * questions are asked of Capacitor, except for Harmony, which is recognised by an object on
 * `globalThis`.
 */
import { Capacitor, type PluginListenerHandle, registerPlugin } from '@capacitor/core';

/** 应用自己的原生插件：每个都先用 `有插件` 问过再用，浏览器里没有它们。 */
export type 通话插件 = {
  requestMicrophonePermission(): Promise<{ granted: boolean }>;
  startCall(选项: { appId: string; roomId: string; userId: string; token: string }): Promise<void>;
  endCall(): Promise<void>;
  setMicMuted(选项: { muted: boolean }): Promise<void>;
  sendFunctionResult(选项: { botUserId: string; toolCallId: string; content: string }): Promise<void>;
  /**
   * A parameter of type `never` lets a caller pass a handler for whatever data shape it expects;
   * nothing checks that shape at run time.
   */
  addListener(事件: string, 处理: (数据: never) => void): Promise<PluginListenerHandle>;
  removeAllListeners(): Promise<void>;
};

export const VorbelRTC = registerPlugin<通话插件>('VorbelRTC');
/**
 * Results typed `unknown` have to be narrowed by the caller before use.
 */
export const VorbelAppleAuth = registerPlugin<{
  getLoginMarket(): Promise<unknown>;
  signIn(): Promise<unknown>;
}>('VorbelAppleAuth');
export const VorbelHealth = registerPlugin<{
  isAvailable(): Promise<unknown>;
  requestAuthorization(选项: { read: string[] }): Promise<unknown>;
  readDailySummary(): Promise<unknown>;
}>('VorbelHealth');
export const VorbelDevice = registerPlugin<{
  getDeviceId(): Promise<unknown>;
  getAdvertisingId(选项: Record<string, unknown>): Promise<unknown>;
}>('VorbelDevice');
export const VorbelStore = registerPlugin<{ getStorefront(): Promise<{ countryCode?: string }> }>('VorbelStore');
export const VorbelWidgets = registerPlugin<{
  installedKinds(): Promise<unknown>;
  isInstalled(): Promise<unknown>;
  prepareTutorial(): Promise<void>;
  startTutorial(): Promise<{ started: boolean }>;
  stopTutorial(): Promise<void>;
  goHome(): Promise<{ ok: boolean }>;
}>('VorbelWidgets');

/** 鸿蒙的外壳自称 android；要分清的人问 `读取原生平台`。 */
export const 获得平台 = () => Capacitor.getPlatform() as 'ios' | 'android' | 'web';
export const 在手机上 = (): boolean => Capacitor.isNativePlatform();
export const 有插件 = (名: string): boolean => Capacitor.isPluginAvailable(名);

/** 鸿蒙外壳放进页面的对象。 */
export const 鸿蒙外壳 = () => (globalThis as { VorbelHarmony?: { getDeviceId(): string } }).VorbelHarmony;

export type 原生平台 = 'ios' | 'android' | 'harmony';
/** 浏览器里答 null。 */
export function 读取原生平台(): 原生平台 | null {
  // This has to come first: Harmony's shell reports android, so the last line would answer
  // `android` for it.
  if (鸿蒙外壳()) return 'harmony';
  if (!在手机上()) return null;
  return 获得平台() === 'ios' ? 'ios' : 'android';
}

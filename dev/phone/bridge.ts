/*
 * Puts on globalThis what a page looks for inside a native shell, according to the platform of the
 * simulated phone. Calls from the page go through 调用 to the plugins, while listeners are kept in
 * 听众们 under plugin and event name. Events raised by the plugins come back to them through 发事件.
 */
import { 构建号 } from '../../web/toolkit/contracts/identity';
import { 创建插件们, type 插件 } from './plugins';
import { 读取手机 } from './state';

type 回调 = (数据: unknown) => void;
type 外壳全局 = {
  CapacitorCustomPlatform?: { name: string; plugins: object };
  Capacitor?: object;
  VorbelHarmony?: object;
  electronAPI?: object;
};

/** 站在页面桥接库的对面：它以为自己在手机里。要在那个库加载之前装好。 */
export class 原生桥 {
  private readonly 插件们: Record<string, 插件>;
  private readonly 听众们 = new Map<string, Map<string, 回调>>();
  private 序号 = 0;

  constructor() {
    this.插件们 = 创建插件们((插件名, 事件名, 数据) => this.发事件(插件名, 事件名, 数据));
    const { 平台, 版本 } = 读取手机();
    const 全局 = globalThis as 外壳全局;
    if (平台 === 'none') return;
    if (平台 === 'desktop') {
      全局.electronAPI = { 获取应用版本: () => 版本, 打开更新地址: (地址: string) => window.open(地址, '_blank') };
      return;
    }
    // No return here: this platform gets its own object and then the Capacitor globals too, under
    // the name 'android'.
    if (平台 === 'harmony') {
      全局.VorbelHarmony = {
        getAppInfo: () => JSON.stringify({ platform: 'harmony', version: 版本, buildNumber: 构建号 }),
        getDeviceId: () => JSON.stringify({ deviceId: 'simulated-harmony', source: 'oaid' }),
      };
    }
    全局.CapacitorCustomPlatform = { name: 平台 === 'ios' ? 'ios' : 'android', plugins: {} };
    全局.Capacitor = {
      PluginHeaders: Object.entries(this.插件们).map(([name, 方法们]) => ({
        name,
        methods: [
          { name: 'addListener', rtype: 'callback' },
          ...['removeListener', ...Object.keys(方法们)].map((方法) => ({ name: 方法, rtype: 'promise' })),
        ],
      })),
      nativePromise: (插件名: string, 方法: string, 选项?: Record<string, unknown>) => this.调用(插件名, 方法, 选项),
      // The method name is ignored, since addListener is the only method declared with the
      // callback type.
      nativeCallback: (插件名: string, _方法: string, { eventName }: { eventName: string }, 回调: 回调) =>
        this.监听(插件名, eventName, 回调),
    };
  }

  监听(插件名: string, 事件名: string, 回调: 回调): Promise<string> {
    const 键 = `${插件名}.${事件名}`;
    // One counter serves all plugins and events, so an id is not given out twice.
    const 编号 = String(++this.序号);
    this.听众们.set(键, (this.听众们.get(键) ?? new Map()).set(编号, 回调));
    return Promise.resolve(编号);
  }

  发事件(插件名: string, 事件名: string, 数据: unknown = {}): number {
    // Copied first, so a callback that adds or removes listeners doesn't change this round. The
    // returned count is 0 when nobody listens.
    const 听众们 = [...(this.听众们.get(`${插件名}.${事件名}`)?.values() ?? [])];
    for (const 回调 of 听众们) 回调(数据);
    return 听众们.length;
  }

  private async 调用(插件名: string, 方法: string, 选项: Record<string, unknown> = {}): Promise<unknown> {
    if (方法 === 'removeListener') {
      this.听众们.get(`${插件名}.${选项.eventName}`)?.delete(String(选项.callbackId));
      return undefined;
    }
    // An unknown plugin or method resolves to undefined instead of failing.
    return this.插件们[插件名]?.[方法]?.(选项);
  }
}

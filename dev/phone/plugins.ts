/*
 * Builds the table of plugin methods that stands in for a native shell, answering from the stored
 * phone state, browser APIs or fixed sample values. Effects on the phone itself are reported
 * through the 发事件 callback under the plugin name '手机'. Conditional spreads pick the
 * platform-specific methods once, when the table is built, while method bodies that need the state
 * read it at call time. Notifications live in one stored list; delivered and pending are views of
 * it, computed against the current time.
 */
import { 构建号 } from '../../web/toolkit/contracts/identity';
import { 出错, 在苹果上, 查许可, 请求许可 } from './permissions';
import { 相册插件 } from './photo-picker';
import { 修改手机, type 计划通知, type 许可, 读取手机 } from './state';

type 选项 = Record<string, unknown> | undefined;
export type 插件 = Record<string, (选项: 选项) => unknown>;
export type 发事件 = (插件名: string, 事件名: string, 数据: unknown) => void;
/** 到点响过的那些；每天响的总还排着。 */
const 响过了 = ({ schedule }: 计划通知) => schedule?.at !== undefined && Date.parse(schedule.at) <= Date.now();
/**
 * A missing list becomes an empty one, which 撤掉通知 then turns into an error.
 */
const 编号们 = (选项: 选项) => ((选项?.notifications ?? []) as { id: number }[]).map(({ id }) => id);
function 撤掉通知(选项: 选项, 撤得掉: (通知: 计划通知) => boolean): void {
  const 这些 = 编号们(选项);
  if (这些.length === 0) throw 出错('Must provide a notifications array as the notifications option.');
  // An entry goes only when its id is listed and the predicate agrees, so cancel leaves a
  // notification that has already gone off in place.
  修改手机({ 通知们: 读取手机().通知们.filter((项) => !(这些.includes(项.id) && 撤得掉(项))) });
}

/** 原生外壳的另一边：插件名 → 方法名 → 做什么。没有列出的方法，页面会得到“没有实现”。 */
export function 创建插件们(发事件: 发事件): Record<string, 插件> {
  const 系统 = () => (在苹果上() ? 'ios' : 'android');
  /** 系统的设置盖在应用上面；人退回来，应用才接着做。 */
  const 带去设置 = () => new Promise<void>((回来) => 发事件('手机', '去设置', 回来));
  // Filled by preload and keyed by the asset id as a string; the other audio methods look sounds
  // up here through 声音.
  const 声音们 = new Map<string, HTMLAudioElement>();
  const 声音 = (选项: 选项) => 声音们.get(String(选项?.assetId));
  const 无事 = () => undefined;
  return {
    App: {
      getInfo: () => ({ name: 'Mirvo', id: 'simulated.phone', build: String(构建号), version: 读取手机().版本 }),
      getState: () => ({ isActive: document.visibilityState === 'visible' }),
      getLaunchUrl: () => {
        const url = 读取手机().启动链接;
        return url ? { url } : undefined;
      },
      ...(!在苹果上() && {
        // Spreading false adds nothing, so on iOS these two keys are absent from the table.
        exitApp: () => 发事件('手机', '退出应用', undefined),
        minimizeApp: () => 发事件('手机', '退出应用', undefined),
      }),
    },
    Browser: { open: (选项) => void window.open(String(选项?.url), '_blank', 'noopener'), close: 无事 },
    Camera: 相册插件,
    Device: {
      getInfo: () => ({
        platform: 系统(),
        operatingSystem: 系统(),
        model: 'Simulated',
        manufacturer: 'Mirvo',
        osVersion: '18',
        isVirtual: true,
        webViewVersion: '156',
      }),
      getId: () => ({ identifier: '00000000-0000-4000-8000-000000000001' }),
      // The first two characters only: 'zh-CN' gives 'zh'.
      getLanguageCode: () => ({ value: 读取手机().语言.slice(0, 2) }),
      getLanguageTag: () => ({ value: 读取手机().语言 }),
    },
    Dialog: {
      alert: (选项) => window.alert(String(选项?.message)),
      confirm: (选项) => ({ value: window.confirm(String(选项?.message)) }),
    },
    Geolocation: {
      // One stored answer serves both precision levels.
      checkPermissions: () => ({ location: 查许可('定位'), coarseLocation: 查许可('定位') }),
      requestPermissions: () => {
        const 回答 = 请求许可('定位');
        return { location: 回答, coarseLocation: 回答 };
      },
      getCurrentPosition: () => {
        // An undecided permission is asked for here, so reading a position can itself raise the
        // prompt.
        if (请求许可('定位') !== 'granted') throw 出错('Location permission request was denied.', 'OS-PLUG-GLOC-0003');
        return { timestamp: Date.now(), coords: { latitude: 31.23, longitude: 121.47, accuracy: 1000 } };
      },
    },
    Haptics: Object.fromEntries(
      ['impact', 'notification', 'vibrate', 'selectionStart', 'selectionChanged', 'selectionEnd'].map((名) => [
        名,
        (选项: 选项) => 发事件('手机', '震动', `${名} ${选项?.style ?? 选项?.type ?? ''}`.trim()),
      ]),
    ),
    Keyboard: {
      // Taking the focus away is enough to close the keyboard, because the shell derives the
      // keyboard from the focused element.
      hide: () => (document.activeElement as HTMLElement | null)?.blur(),
      ...(在苹果上()
        ? { setResizeMode: (选项: 选项) => 发事件('手机', '键盘盖着', 选项?.mode === 'none') }
        : { show: 无事 }),
    },
    LocalNotifications: {
      checkPermissions: () => ({ display: 查许可('通知') }),
      // A first Android refusal is stored as 'prompt-with-rationale' but reported here as
      // 'denied'; checkPermissions still shows the stored value.
      requestPermissions: () => ({ display: 请求许可('通知') === 'granted' ? 'granted' : 'denied' }),
      getDeliveredNotifications: () => ({ notifications: 读取手机().通知们.filter(响过了) }),
      removeDeliveredNotifications: (选项) => 撤掉通知(选项, 响过了),
      // 安卓把响过的也算在里面，直到它从通知栏里收走。
      getPending: () => ({ notifications: 读取手机().通知们.filter((项) => !在苹果上() || !响过了(项)) }),
      schedule: async (选项) => {
        const 新的 = (选项?.notifications ?? []) as 计划通知[];
        // Permission is settled before anything is stored, so a refusal leaves the list untouched.
        if (请求许可('通知') !== 'granted')
          throw 出错('Notifications are not enabled on this device.', 'OS-PLUG-LNOT-0005');
        // The flag defaults to true, so a single entry without it makes the whole batch count as
        // exact.
        const 要准时 = 新的.some(({ isExactNotification = true }) => isExactNotification);
        // The trip to the settings only delays the call: the notifications are stored afterwards
        // whether or not 准时闹钟 was switched on.
        if (要准时 && !在苹果上() && !读取手机().准时闹钟) await 带去设置();
        // A new entry replaces a stored one with the same id. The state is read after the wait, so
        // changes made during the trip to the settings are kept.
        const 留下的 = 读取手机().通知们.filter(({ id }) => !新的.some((项) => 项.id === id));
        修改手机({ 通知们: [...留下的, ...新的] });
        return { notifications: 新的.map(({ id }) => ({ id })) };
      },
      cancel: (选项) => 撤掉通知(选项, (项) => !响过了(项)),
    },
    NativeAudio: {
      preload: (选项) => {
        // A relative asset path resolves against the document's base URI.
        const 文件 = new Audio(new URL(String(选项?.assetPath), document.baseURI).href);
        文件.volume = Number(选项?.volume ?? 1);
        声音们.set(String(选项?.assetId), 文件);
      },
      play: (选项) => {
        const 文件 = 声音(选项);
        // play insists on a preloaded sound, while the methods below do nothing for an unknown id.
        if (!文件) throw new Error('没有预载');
        // Rewinding makes a repeated play start from the beginning, whereas resume carries on from
        // where the sound paused.
        文件.currentTime = 0;
        // Leaving out the volume resets it to 1, whatever setVolume chose before.
        文件.volume = Number(选项?.volume ?? 1);
        return 文件.play();
      },
      loop: (选项) => {
        const 文件 = 声音(选项);
        if (文件) 文件.loop = true;
        return 文件?.play();
      },
      stop: (选项) => 声音(选项)?.pause(),
      pause: (选项) => 声音(选项)?.pause(),
      resume: (选项) => 声音(选项)?.play(),
      setVolume: (选项) => {
        const 文件 = 声音(选项);
        if (文件) 文件.volume = Number(选项?.volume);
      },
    },
    VorbelAppleAuth: {
      getLoginMarket: () => ({ market: 读取手机().语言 === 'zh-CN' ? 'domestic' : 'overseas' }),
      signIn: () => {
        if (!window.confirm('（系统）用 Apple 账号登录？')) throw new Error('APPLE_SIGN_IN_CANCELLED');
        // The same nonce goes into the token's payload and the reply, so the two can be compared.
        const nonce = crypto.randomUUID();
        return {
          authorizationCode: 'simulated',
          identityToken: 造令牌({ sub: 'simulated.apple.account', nonce }),
          nonce,
          givenName: '豆',
          familyName: '绒',
        };
      },
    },
    VorbelAudioState: { isOtherAudioPlaying: () => ({ playing: 读取手机().别的声音在放 }) },
    VorbelDevice: {
      getDeviceId: () => ({ deviceId: 'simulated-phone', source: 系统() === 'ios' ? 'idfv' : 'android_id' }),
      // Reads the stored answer without a prompt unless requestPermission is set.
      getAdvertisingId: (选项) => ({ status: 状态词(选项?.requestPermission ? 请求许可('跟踪') : 查许可('跟踪')) }),
    },
    VorbelHealth: {
      isAvailable: () => ({ available: true }),
      requestAuthorization: () => ({ completed: 请求许可('健康') === 'granted' }),
      readDailySummary: () => {
        // Checks without asking, unlike getCurrentPosition, so permission must have been granted
        // beforehand.
        if (查许可('健康') !== 'granted')
          throw Object.assign(new Error('还没有允许读健康数据'), { code: 'authorizationNotDetermined' });
        return { steps: 6240, sleepHours: 7.25, restingHeartRate: 62, activeCalories: 310 };
      },
    },
    VorbelReview: { requestReview: () => 发事件('手机', '请求评分', undefined) },
    VorbelRTC: {
      requestMicrophonePermission: () => ({ granted: 请求许可('麦克风') === 'granted' }),
      startCall: () => {
        if (请求许可('麦克风') !== 'granted') throw new Error('Permission denied');
        发事件('手机', '麦克风', '开');
      },
      endCall: () => 发事件('手机', '麦克风', '关'),
      setMicMuted: 无事,
      sendFunctionResult: 无事,
      removeAllListeners: 无事,
    },
    VorbelStore: { getStorefront: () => ({ countryCode: 读取手机().语言 === 'zh-CN' ? 'CHN' : 'USA' }) },
    // 鸿蒙的外壳没有它。
    ...(读取手机().平台 === 'android' && {
      VorbelUpdate: { openUpdateUrl: (选项: 选项) => void window.open(String(选项?.url), '_blank', 'noopener') },
    }),
    VorbelWidgets: {
      installedKinds: () => ({ kinds: 读取手机().桌面组件们 }),
      isInstalled: () => ({ installed: 读取手机().桌面组件们.includes('skincare') }),
      prepareTutorial: 无事,
      startTutorial: () => ({ started: true }),
      stopTutorial: 无事,
      goHome: () => ({ ok: true }),
    },
  };
}

/**
 * Until the answer is final the status stays 'notDetermined', even after a first Android refusal.
 */
const 状态词 = (回答: 许可): string =>
  ({ granted: 'authorized', denied: 'denied', prompt: 'notDetermined', 'prompt-with-rationale': 'notDetermined' })[
    回答
  ];

/** 没有签名的令牌，只有服务的替身认。 */
const 造令牌 = (内容: object): string => {
  // Each part is JSON in unpadded base64url. btoa throws on characters above U+00FF, so the
  // payload has to stay within Latin-1.
  const 段 = (值: object) => btoa(JSON.stringify(值)).replaceAll('=', '').replaceAll('+', '-').replaceAll('/', '_');
  return `${段({ alg: 'none' })}.${段(内容)}.`;
};

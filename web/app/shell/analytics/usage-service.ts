/*
 * Decides when usage tracking runs, whether the page counts as visible and what opened the app,
 * then hands it all to one 跟踪器. 设置用户 installs the page listeners on its first call and starts the
 * tracker for that user; without a remote service it does neither. Browser events and, on a phone,
 * pause and resume feed one visibility decision. Layers that carry a valid page name are pushed
 * onto 埋点页面栈 when they show and removed when they hide.
 */
import { Capacitor } from '@capacitor/core';
import { v4 as 新编号 } from 'uuid';
import { 埋点页面模式 } from '../../../toolkit/contracts/analytics-events';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 最多等 } from '../../../toolkit/contracts/waiting';
import { 交互层接口 } from '../layers/layer-records';
import { 读取已添加桌面组件 } from '../native/device';
import { 是断签提醒 } from '../reminders/streak-plan';
import { 使用分析变化事件 } from '../session/preferences';
import { 当前对话语气 } from '../session/tone';
import { 可用使用分析 } from './allowed';
import { 安装页面观察 } from './page-observers';
import { 埋点页面栈 } from './page-stack';
import { 埋点跟踪器 } from './tracker';

const 心跳间隔 = 10_000;
const 每日状态时限 = 3000;

/** 通知的编号说明它是哪一种。 */
const 固定通知: Record<number, 'daily_morning' | 'daily_evening' | 'pet_feed' | 'pet_skincare'> = {
  21001: 'daily_morning',
  21002: 'daily_evening',
  22001: 'pet_feed',
  22002: 'pet_skincare',
  22003: 'pet_feed',
  22004: 'pet_skincare',
};
/**
 * An id in the table wins; 是断签提醒 is asked about the rest, and an id neither one knows is reported
 * as 'other'.
 */
const 通知种类 = (id: number) => 固定通知[id] ?? (是断签提醒(id) ? 'streak_reminder' : 'other');

/**
 * A rejected task gives the same fallback as one that runs out of time, so the daily status is
 * still put together when a plugin fails.
 */
const 问到 = <T>(任务: Promise<T>, 否则: T) => 最多等(任务, 每日状态时限, 否则).catch(() => 否则);

async function 读取通知权限(): Promise<'granted' | 'denied' | 'not_asked'> {
  const { LocalNotifications } = await import('@capacitor/local-notifications');
  const { display } = await LocalNotifications.checkPermissions();
  return display === 'granted' || display === 'denied' ? display : 'not_asked';
}

const 没有组件 = { skincare: false, overview: false, water: false, calories: false, cycle: false, nest: false };

/** 应用根手里的使用分析：跟着用户开始和停止。 */
export class 使用分析服务 {
  readonly 跟踪器 = new 埋点跟踪器({
    在手机上: Capacitor.isNativePlatform(),
    读取每日状态: async (用户id) => ({
      widgets: await 问到(读取已添加桌面组件(), 没有组件),
      notificationPermission: await 问到(读取通知权限(), 'not_asked'),
      toxicMode: 当前对话语气() === '毒舌',
      optionalAnalytics: 可用使用分析(用户id),
    }),
  });
  private 已安装 = false;

  async 设置用户(用户id: string): Promise<void> {
    if (!有远端服务) return;
    this.安装监听();
    await this.跟踪器.启动(用户id);
  }

  /** 整个页面只装一次。 */
  private 安装监听(): void {
    if (this.已安装) return;
    // Set before any listener is added, so switching users later does not double the heartbeat or
    // the events.
    this.已安装 = true;
    安装层观察();
    const { 跟踪器 } = this;
    安装页面观察(跟踪器);
    let 原生可见 = true;
    let 页面已隐藏 = false;
    // Three signals must agree. Keeping the flags apart means a resume cannot mark the page
    // visible while the document itself is still hidden.
    const 评估 = () => 跟踪器.设置可见(原生可见 && !页面已隐藏 && document.visibilityState === 'visible');
    document.addEventListener('visibilitychange', 评估);
    window.addEventListener('pagehide', () => {
      页面已隐藏 = true;
      评估();
    });
    window.addEventListener('pageshow', () => {
      页面已隐藏 = false;
      评估();
    });
    window.addEventListener(使用分析变化事件, () => 跟踪器.重新评估());
    window.addEventListener('online', () => void 跟踪器.发送(true));
    setInterval(() => 跟踪器.心跳(), 心跳间隔);
    评估();
    if (Capacitor.isNativePlatform()) {
      void 监听手机(跟踪器, (可见) => {
        原生可见 = 可见;
        评估();
      }).catch((错误: unknown) => 获得网页日志().warn('使用分析听不到手机的前后台', 错误));
    }
  }
}

async function 监听手机(跟踪器: 埋点跟踪器, 设置可见: (可见: boolean) => void): Promise<void> {
  const [应用, 通知] = await Promise.all([import('@capacitor/app'), import('@capacitor/local-notifications')]);
  await 应用.App.addListener('pause', () => 设置可见(false));
  await 应用.App.addListener('resume', () => {
    设置可见(true);
    void 跟踪器.发送(false);
  });
  await 通知.LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) => {
    跟踪器.记录打开来源({ source: 'notification', notificationKind: 通知种类(notification.id) });
  });
  // Read after the listeners are in place: a pause or resume during setup is heard, and this call
  // supplies the state the phone is in now.
  设置可见((await 应用.App.getState()).isActive);
}

/** 标了 `data-track-page` 的弹层也算一页。 */
function 安装层观察(): void {
  const 键们 = new WeakMap<HTMLElement, string>();
  交互层接口.可见观察者 = {
    显示(层) {
      const 页面 = 埋点页面模式.safeParse(层.dataset.trackPage);
      if (!页面.success) return;
      // A layer shown again keeps its first key, so 隐藏 removes the same entry that was pushed.
      const 键 = 键们.get(层) ?? 新编号();
      键们.set(层, 键);
      埋点页面栈.压入页面层(键, 页面.data);
    },
    隐藏(层) {
      const 键 = 键们.get(层);
      if (键) 埋点页面栈.移除页面层(键);
    },
  };
}

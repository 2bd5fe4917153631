/*
 * Keeps the phone's local notifications in line with the lists given for each kind of reminder.
 * Scheduling and clearing share one queue, so they do not overlap, and failures are logged and
 * answered with null. What was last scheduled is remembered per kind to skip repeats, and that
 * memory is cleared when all reminders are cancelled, as happens when a session reset leaves
 * nobody signed in.
 */
import type { LocalNotificationSchema } from '@capacitor/local-notifications';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 通知引导标记 } from '../data/finale-marks';
import { 新手引导中 } from '../data/first-run';
import { 在手机上 } from '../native/plugins';
import { 设备时区 } from '../session/business-day';
import { 获得当前用户id } from '../session/current-user';
import { 监听会话重置 } from '../session/signals';
import { 创建用户队列 } from '../session/user-tasks';
import { 是断签提醒 } from './streak-plan';

/**
 * Kinds are told apart by id alone, so their ranges must not overlap, or replacing one kind would
 * cancel another's reminders.
 */
const 提醒种类表 = {
  断签: 是断签提醒,
  每日护肤: (id: number) => id === 21001 || id === 21002,
  宠物: (id: number) => id >= 22001 && id <= 22004,
} satisfies Record<string, (id: number) => boolean>;
export type 提醒种类 = keyof typeof 提醒种类表;
export type 提醒 = Pick<LocalNotificationSchema, 'id' | 'title' | 'body' | 'sound'> & {
  schedule: { at: Date } | { on: { hour: number; minute: number } };
};

/**
 * Loaded on demand, so the plugin is not fetched until a notification step needs it.
 */
export const 通知库 = () => import('@capacitor/local-notifications');

/** 这个页面排过的。重开以后再排一次：安卓强行停掉应用时丢了闹钟，却还说它们排着。 */
const 排着的 = new Map<提醒种类, string>();
let 问过许可 = false;
const 排队 = 创建用户队列();

/** 一件做完再做下一件；没办成的答 null，从不抛出：退出和重置不能停在这里。 */
const 办 = <结果>(做: () => Promise<结果>): Promise<结果 | null> =>
  排队('', 做).catch((错误: unknown) => {
    void 获得网页日志().warn('本地通知没办成', 错误);
    return null;
  });

/** 第一次进来的人正忙着认识应用，这时不弹系统的问题。 */
async function 请求显示通知权限(用户id: string | null, 可以问: boolean): Promise<boolean> {
  const { LocalNotifications } = await 通知库();
  const { display } = await LocalNotifications.checkPermissions();
  // 拒绝过一次的，安卓答 `prompt-with-rationale`：也不再问。
  if (display !== 'prompt' || !可以问) return display === 'granted';
  // 通知引导页已经问过的，答了“下次再说”就不追着问。
  if (!用户id || 新手引导中(用户id) || 通知引导标记.已写(用户id) || 问过许可) return false;
  // Set before the dialog opens, so this page asks no more than once even if the request fails.
  问过许可 = true;
  return (await LocalNotifications.requestPermissions()).display === 'granted';
}

async function 撤下(是它: (id: number) => boolean, 收走: (id: number) => boolean): Promise<void> {
  const { LocalNotifications } = await 通知库();
  const 待发 = (await LocalNotifications.getPending()).notifications.filter(({ id }) => 是它(id));
  if (待发.length > 0) await LocalNotifications.cancel({ notifications: 待发.map(({ id }) => ({ id })) });
  // `收走` is tried on every delivered notification, not just this kind, so a caller must limit it
  // to the ids it means.
  const 弹出的 = (await LocalNotifications.getDeliveredNotifications()).notifications.filter(({ id }) => 收走(id));
  if (弹出的.length > 0) await LocalNotifications.removeDeliveredNotifications({ notifications: 弹出的 });
}

/**
 * 让手机上这一种提醒正好是这几条。本地通知都从这里排。
 * `收走`：哪些已经弹出来的也不用再看了。答 true 是刚排好，false 是原来就这样，null 是没排成：下次有了新的状态再来。
 */
export function 排提醒(
  种类: 提醒种类,
  提醒们: readonly 提醒[],
  { 可以问 = false, 收走 = () => false }: { 可以问?: boolean; 收走?: (id: number) => boolean } = {},
): Promise<boolean | null> {
  if (!在手机上()) return Promise.resolve(null);
  // Read before queueing, so the later check can tell whether the user changed while this waited.
  const 用户id = 获得当前用户id();
  // 每天几点响，安卓是照排的时候的时区算的。
  const 照着 = JSON.stringify([设备时区(), 提醒们]);
  return 办(async () => {
    // The text includes the time zone, so the same reminders are scheduled again after the device
    // moves to another zone.
    if (排着的.get(种类) === 照着) return false;
    // An empty list never brings up the permission question.
    if (!(await 请求显示通知权限(用户id, 可以问 && 提醒们.length > 0))) return null;
    // Forget the old plan before touching the phone. If cancelling or scheduling then fails, the
    // next call tries again and does not take the old plan as still in place.
    排着的.delete(种类);
    await 撤下(提醒种类表[种类], 收走);
    // The waits above leave time to sign out or switch; the earlier user's reminders must not be
    // scheduled then.
    if (获得当前用户id() !== 用户id) return null;
    const { LocalNotifications } = await 通知库();
    // 要是准时的，安卓就先把人带去系统的“闹钟和提醒”；晚几分钟没有关系。
    // 已经过了的，手机一排上就响。
    const 还没到 = ({ schedule }: 提醒) => !('at' in schedule) || schedule.at.getTime() > Date.now();
    // Reminders with a fixed moment that has passed are dropped, while daily ones with `on` stay.
    const notifications = 提醒们.filter(还没到).map((项) => ({
      ...项,
      schedule: { ...项.schedule, allowWhileIdle: true },
      isExactNotification: false,
    }));
    if (notifications.length > 0) await LocalNotifications.schedule({ notifications });
    排着的.set(种类, 照着);
    return true;
  });
}

/** 连已经弹出来的一起。 */
export async function 取消全部本地通知(): Promise<void> {
  if (!在手机上()) return;
  await 办(async () => {
    // Without this, scheduling the same list later would be skipped although the phone no longer
    // has it.
    排着的.clear();
    const 都是 = () => true;
    await 撤下(都是, 都是);
  });
}

// 退出了、登录过期了：这个人的提醒不该再响给下一个人听。
监听会话重置(() => {
  // A reset with someone still signed in leaves the reminders alone.
  if (获得当前用户id() === null) void 取消全部本地通知();
});

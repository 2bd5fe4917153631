import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 计算日序号, 读取任务完成, 读取协议到期 } from '../../../toolkit/contracts/plan-document';
import { 盲盒状态已读取事件 } from '../../../toolkit/request/api-manager';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 双语 } from '../../../toolkit/texts/pair';
import { 通知引导标记 } from '../data/finale-marks';
import { 新手引导中 } from '../data/first-run';
import { 绒豆名字变化事件, 读取绒豆名字 } from '../data/mascot-name';
import { 读取当前护肤计划 } from '../data/plans';
import { 在手机上 } from '../native/plugins';
import { 取用户业务日期 } from '../session/business-day';
import { 获得当前用户id } from '../session/current-user';
import { 监听会话重置, 监听数据已变 } from '../session/signals';
import { 当前对话语气, 语气变化事件 } from '../session/tone';
import { 排断签提醒, 是断签提醒 } from './streak-plan';

const 久未排 = 600_000;
const 等页面来问 = 10_000;
type 排期输入 = { 今天已完成: boolean; 有协议: boolean };

let 上次输入: 排期输入 | null = null;
let 上次排期时间 = Number.NEGATIVE_INFINITY;
let 上次得知状态 = Number.NEGATIVE_INFINITY;
let 已监听 = false;
let 问过许可 = false;
let 队尾: Promise<void> = Promise.resolve();

export const 护肤提醒已排事件 = 'vorbel-skincare-reminders-planned';
export const 是每日护肤提醒 = (id: number): boolean => id === 21001 || id === 21002;
export const 是宠物提醒id = (id: number): boolean => id >= 22001 && id <= 22004;

export const 通知库 = () => import('@capacitor/local-notifications');

/** 第一次进来的人正忙着认识应用，这时不弹系统的问题。 */
async function 有通知许可(用户id: string): Promise<boolean> {
  const { LocalNotifications } = await 通知库();
  const { display } = await LocalNotifications.checkPermissions();
  if (display === 'granted' || display === 'denied') return display === 'granted';
  // 通知引导页已经问过的，答了“下次再说”就不追着问。
  if (新手引导中(用户id) || 通知引导标记.已写(用户id) || 问过许可) return false;
  问过许可 = true;
  return (await LocalNotifications.requestPermissions()).display === 'granted';
}

export async function 请求显示通知权限(): Promise<boolean> {
  const 用户id = 获得当前用户id();
  return 用户id !== null && 有通知许可(用户id);
}

export const 别忘了文案 = (名字: string): string => 双语(`别忘了${名字}噢`, `Don't forget ${名字}`);

function 提醒文字(用户id: string): { title: string; body: string } {
  if (当前对话语气() === '毒舌') {
    return {
      title: 双语('我又被你晾了一天...', 'Ignored by you for another day...'),
      body: 双语('你嘴上说的「想变好」，就值这点行动？', 'Is that all your "I want to do better" is worth?'),
    };
  }
  const 名字 = 读取绒豆名字(用户id);
  return {
    title: 别忘了文案(名字),
    body: 双语(
      '今天的计划打完卡、三餐记完才能续上火！',
      "Check off today's plan and log your meals to keep the streak alive!",
    ),
  };
}

export async function 取消待发(要取消 = 是断签提醒): Promise<void> {
  const { LocalNotifications } = await 通知库();
  const { notifications } = await LocalNotifications.getPending();
  const 这些 = notifications.filter(({ id }) => 要取消(id)).map(({ id }) => ({ id }));
  if (这些.length > 0) await LocalNotifications.cancel({ notifications: 这些 });
}

export async function 收走已弹出(要收走: (id: number) => boolean): Promise<void> {
  const { LocalNotifications } = await 通知库();
  const { notifications } = await LocalNotifications.getDeliveredNotifications();
  const 要收的 = notifications.filter(({ id }) => 要收走(id));
  if (要收的.length > 0) await LocalNotifications.removeDeliveredNotifications({ notifications: 要收的 });
}

async function 排期(输入: 排期输入): Promise<void> {
  上次排期时间 = Date.now();
  if (!在手机上()) return;
  const { LocalNotifications } = await 通知库();
  const { 排上, 取消 } = 排断签提醒(取用户业务日期(), new Date(), 输入);
  if (排上.length === 0) {
    if ((await LocalNotifications.checkPermissions()).display === 'granted') await 取消待发();
    return;
  }
  const 用户id = 获得当前用户id();
  if (!用户id || !(await 有通知许可(用户id))) return;
  await 取消待发();
  await 收走已弹出((编号) => 取消.some(({ id }) => id === 编号));
  const 文字 = 提醒文字(用户id);
  await LocalNotifications.schedule({
    notifications: 排上.map(({ id, 触发时间 }) => ({
      id,
      ...文字,
      schedule: { at: 触发时间, allowWhileIdle: true },
      sound: 'default',
    })),
  });
}

/** 一次排完再排下一次；排不成只记下来。 */
export function 安排断签提醒(今天已完成: boolean, 有协议: boolean): void {
  const 输入 = { 今天已完成, 有协议 };
  上次输入 = 输入;
  队尾 = 队尾.then(() => 排期(输入)).catch((错误: unknown) => 获得网页日志().warn('断签提醒排期失败', 错误));
}

/** 今天算不算完成，服务说了算：如实说了“今天没做”的一天也算。 */
function 按盲盒状态安排(事件: Event): void {
  上次得知状态 = Date.now();
  const today = (事件 as CustomEvent<{ today?: unknown } | null>).detail?.today;
  if (today === '完成' || today === '未完成') 安排断签提醒(today === '完成', true);
  // 今天没有任务，不等于后两天也没有。
  else void 按计划安排().catch(记下读不到计划);
}

/** 问到的状态经事件交给 `按盲盒状态安排`；答 false 是没有问到。 */
async function 读取盲盒状态并排提醒(): Promise<boolean> {
  if (获得当前用户id() === null || 当前网络不可用()) return false;
  try {
    const { 问收藏状态 } = await import('../data/honest-marks');
    return (await 问收藏状态()) !== null;
  } catch (错误) {
    void 获得网页日志().warn('断签提醒补读盲盒状态失败', 错误);
    return false;
  }
}

/** 问不到服务时，看计划本身。 */
async function 按计划安排(): Promise<void> {
  const 用户id = 获得当前用户id();
  if (!用户id) return;
  const { 协议 } = await 读取当前护肤计划(用户id);
  const 周 = 协议?.weeklyProtocol;
  const 今天 = 取用户业务日期();
  const 日序号 = 周 ? 计算日序号(周.startDate, 今天) : 0;
  const 任务们 = 周?.days[日序号] ?? [];
  const 有协议 = 协议 !== null && 周 !== undefined && 读取协议到期(协议, 今天) === null;
  const 做完 = 有协议 && 任务们.length > 0 && 任务们.every(({ id }) => 读取任务完成(协议, 日序号, id));
  if (获得当前用户id() === 用户id) 安排断签提醒(做完, 有协议);
}

const 记下读不到计划 = (错误: unknown) => 获得网页日志().warn('断签提醒读取计划失败', 错误);

async function 重新看(): Promise<void> {
  if (!(await 读取盲盒状态并排提醒())) await 按计划安排().catch(记下读不到计划);
}

/** 刚进来、刚回来时，眼前的页面多半自己要问盲盒的状态，听着就行；过一会儿还没有人问，才去问。 */
function 听不到再看(): void {
  const 开始听 = Date.now();
  setTimeout(() => 上次得知状态 < 开始听 && void 重新看(), 等页面来问);
}

function 照上次安排(): void {
  if (上次输入) 安排断签提醒(上次输入.今天已完成, 上次输入.有协议);
}

// 退出了、登录过期了：这个人的提醒不该再响给下一个人听。登录过期时应用还没有启动监听，所以一开始就听着。
监听会话重置(() => {
  上次得知状态 = Number.NEGATIVE_INFINITY;
  if (获得当前用户id() !== null) return;
  安排断签提醒(false, false);
  if (!在手机上()) return;
  队尾 = 队尾
    .then(() => 取消待发((id) => 是每日护肤提醒(id) || 是宠物提醒id(id)))
    .catch((错误: unknown) => 获得网页日志().warn('取消提醒失败', 错误));
});

export function 启动断签提醒监听(): void {
  if (!在手机上()) return;
  if (!已监听) {
    已监听 = true;
    window.addEventListener(盲盒状态已读取事件, 按盲盒状态安排);
    window.addEventListener(护肤提醒已排事件, async () => {
      const 刚得知 = Date.now() - 上次得知状态 < 等页面来问;
      if (刚得知 || !(await 读取盲盒状态并排提醒())) 照上次安排();
    });
    for (const 事件 of [绒豆名字变化事件, 语气变化事件]) window.addEventListener(事件, 照上次安排);
    监听数据已变(() => void 重新看());
    document.addEventListener('visibilitychange', () => {
      if (!document.hidden && Date.now() - 上次排期时间 > 久未排) 听不到再看();
    });
  }
  听不到再看();
}

export async function 取消全部本地通知(): Promise<void> {
  if (!在手机上()) return;
  await 取消待发(() => true);
  await 收走已弹出(() => true);
}

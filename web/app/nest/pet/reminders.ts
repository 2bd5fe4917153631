import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 双语 } from '../../../toolkit/texts/pair';
import { 读取绒豆名字 } from '../../shell/data/mascot-name';
import { 在手机上 } from '../../shell/native/plugins';
import {
  取消待发,
  护肤提醒已排事件,
  收走已弹出,
  是宠物提醒id,
  是每日护肤提醒,
  请求显示通知权限,
  通知库,
} from '../../shell/reminders/streak-reminders';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 监听会话重置, 监听数据已变 } from '../../shell/session/signals';
import { 当前对话语气 } from '../../shell/session/tone';
import { 等闲下来 } from '../../shell/session/user-tasks';
import { 读取宠物状态, 重读宠物状态 } from './chain';
import { 列出宠物提醒, type 宠物提醒状态 } from './reminder-plan';
import { 取宠物状态, 订阅宠物状态 } from './state';

export async function 排每日护肤提醒(): Promise<boolean> {
  const 用户id = 获得当前用户id();
  if (!在手机上() || !(await 请求显示通知权限())) return false;
  const body = 双语('今天的护肤计划在等你，做完记得打卡', "Today's plan is waiting. Check it off when you are done");
  const 两条 = [
    { id: 21001, hour: 8, title: 双语('Mirvo：早间护肤时间到啦', 'Mirvo: morning skincare time') },
    { id: 21002, hour: 22, title: 双语('Mirvo：今晚的护肤做了没', 'Done your skincare tonight?') },
  ];
  await 取消待发(是每日护肤提醒);
  const { LocalNotifications } = await 通知库();
  if (获得当前用户id() !== 用户id) return false;
  await LocalNotifications.schedule({
    notifications: 两条.map(({ id, hour, title }) => ({
      id,
      title,
      body,
      schedule: { on: { hour, minute: 0 }, allowWhileIdle: true },
    })),
  });
  window.dispatchEvent(new Event(护肤提醒已排事件));
  return true;
}

export async function 读取宠物提醒状态(): Promise<宠物提醒状态 | null> {
  const 结果 = await 读取宠物状态();
  if (!结果.成功) return null;
  const { businessDate, feeds, checkin } = 结果.数据;
  return {
    业务日期: businessDate,
    今天没喂: !feeds.some((项) => 项.businessDate === businessDate && 项.action === '喂'),
    今天护肤没做完: checkin.todayHasPlan && !checkin.todayChecked,
  };
}

/** 只看许可，不去问；读不到状态时，排着的留在原处。 */
async function 排宠物提醒(): Promise<void> {
  const 用户id = 获得当前用户id();
  if (!在手机上() || !用户id) return;
  const { LocalNotifications } = await 通知库();
  if ((await LocalNotifications.checkPermissions()).display !== 'granted') return;
  const 今天 = await 读取宠物提醒状态();
  if (!今天) return;
  const 提醒们 = 列出宠物提醒({
    现在: new Date(),
    今天,
    语气: 当前对话语气(),
    语言: 获得当前语言(),
    名字: 读取绒豆名字(用户id),
  });
  await 取消待发(是宠物提醒id);
  await 收走已弹出(是宠物提醒id);
  if (获得当前用户id() !== 用户id) return;
  await LocalNotifications.schedule({
    notifications: 提醒们.map(({ id, title, body, 触发时间 }) => ({
      id,
      title,
      body,
      schedule: { at: 触发时间, allowWhileIdle: true },
      sound: 'default',
    })),
  });
}

let 队尾: Promise<unknown> = Promise.resolve();
function 排队(排期: () => Promise<unknown>): void {
  队尾 = 队尾.then(排期).catch((错误: unknown) => 获得网页日志().warn('宠物提醒排期失败', 错误));
}

export const 刷新宠物提醒 = (): void => 排队(排宠物提醒);

/** 手机上现在排着的那两条；还没看过就是 null。 */
let 每日的排着: boolean | null = null;
监听会话重置(() => {
  每日的排着 = null;
});

/** 今天有计划就排上；计划过完了，手机不该再说它在等。 */
function 看看计划(): void {
  const 该排 = 取宠物状态().打卡?.todayHasPlan;
  if (该排 === undefined || 该排 === 每日的排着) return;
  每日的排着 = 该排;
  排队(async () => {
    if (该排) 每日的排着 = (await 排每日护肤提醒()) || null;
    else if (在手机上()) await 取消待发(是每日护肤提醒);
  });
}

/** 进来以后，或者刚收下一份计划：不等红点的下一次轮询，人可能很快就走了。 */
function 问问有没有计划(): void {
  if (获得当前用户id() && !取宠物状态().打卡?.todayHasPlan) void 重读宠物状态();
}

/** 打卡、喂食之后重排宠物提醒；每天的两条跟着今天有没有计划走。每次进入应用都可以调用，监听不会重复。 */
export function 启动宠物提醒(): void {
  监听数据已变(刷新宠物提醒);
  监听数据已变(问问有没有计划);
  订阅宠物状态(看看计划);
  看看计划();
  void 等闲下来().then(问问有没有计划);
}

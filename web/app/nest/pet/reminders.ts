import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 双语 } from '../../../toolkit/texts/pair';
import { 读取离线打卡队列 } from '../../shell/data/checkin-queue';
import { 读取绒豆名字 } from '../../shell/data/mascot-name';
import { 读取离线护肤计划 } from '../../shell/data/plans';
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
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 监听会话重置, 监听数据已变 } from '../../shell/session/signals';
import { 当前对话语气 } from '../../shell/session/tone';
import { 等闲下来 } from '../../shell/session/user-tasks';
import { 计算气色 } from '../page/complexion';
import { 重读宠物状态 } from './chain';
import { 列出宠物提醒, type 宠物提醒状态, type 排期输入 } from './reminder-plan';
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

/** 没网时打的勾还排着，服务不知道今天已经做完了。 */
function 没网时做完了(用户id: string, 今天: string): boolean {
  if (读取离线打卡队列(用户id).length === 0) return false;
  return 计算气色(读取离线护肤计划(用户id, null) ?? undefined, 今天).气色 === 100;
}

export function 读取宠物提醒状态(用户id: string): 宠物提醒状态 | null {
  const { 已载入, 业务日, 处理名单, 打卡 } = 取宠物状态();
  const 今天 = 取用户业务日期();
  const 做完了 = 没网时做完了(用户id, 今天);
  const 业务日期 = 做完了 ? 今天 : 业务日;
  if (!业务日期) return null;
  return {
    业务日期,
    今天没喂: 已载入 && !处理名单.some((项) => 项.业务日 === 业务日期 && 项.动作 === '喂'),
    今天护肤没做完: 打卡?.todayHasPlan === true && !打卡.todayChecked && !做完了,
  };
}

/** 只看许可，不去问。答有没有排成。 */
async function 排宠物提醒(用户id: string, 输入: Omit<排期输入, '现在'>): Promise<boolean> {
  if (!在手机上()) return false;
  const { LocalNotifications } = await 通知库();
  if ((await LocalNotifications.checkPermissions()).display !== 'granted') return false;
  await 取消待发(是宠物提醒id);
  await 收走已弹出(是宠物提醒id);
  if (获得当前用户id() !== 用户id) return false;
  await LocalNotifications.schedule({
    notifications: 列出宠物提醒({ ...输入, 现在: new Date() }).map(({ id, title, body, 触发时间 }) => ({
      id,
      title,
      body,
      schedule: { at: 触发时间, allowWhileIdle: true },
      sound: 'default',
    })),
  });
  return true;
}

/** 手机上现在排着的，照的是什么；还没排成就是 null。 */
const 排着的 = { 每日: null as boolean | null, 宠物: null as string | null };
监听会话重置(() => {
  Object.assign(排着的, { 每日: null, 宠物: null });
});

let 队尾 = Promise.resolve();
/** 没排成的，下次有了新的状态再排。 */
function 排队(哪种: keyof typeof 排着的, 排期: () => Promise<boolean>): void {
  队尾 = 队尾
    .then(排期)
    .catch((错误: unknown) => {
      void 获得网页日志().warn('宠物提醒排期失败', 错误);
      return false;
    })
    .then((成了) => {
      if (!成了) 排着的[哪种] = null;
    });
}

/** 今天有计划就排上；计划过完了，手机不该再说它在等。 */
function 刷新每日护肤提醒(): void {
  const 该排 = 取宠物状态().打卡?.todayHasPlan;
  if (该排 === undefined || 该排 === 排着的.每日) return;
  排着的.每日 = 该排;
  排队('每日', async () => {
    if (该排) return 排每日护肤提醒();
    if (在手机上()) await 取消待发(是每日护肤提醒);
    return true;
  });
}

/** 也许是没网时、在别的设备上做完的：说法一变就重排。读不到状态时，排着的留在原处。 */
export function 刷新宠物提醒(): void {
  const 用户id = 获得当前用户id();
  const 今天 = 用户id && 读取宠物提醒状态(用户id);
  if (!今天) return;
  const 输入 = { 今天, 语气: 当前对话语气(), 语言: 获得当前语言(), 名字: 读取绒豆名字(用户id) };
  const 照着 = JSON.stringify(输入);
  if (照着 === 排着的.宠物) return;
  排着的.宠物 = 照着;
  排队('宠物', () => 排宠物提醒(用户id, 输入));
}

function 跟上改动(): void {
  if (获得当前用户id()) void 重读宠物状态().then(刷新宠物提醒);
}

/** 两种提醒都跟着宠物的状态走。每次进入应用都可以调用，监听不会重复。 */
export function 启动宠物提醒(): void {
  监听数据已变(跟上改动);
  for (const 刷新 of [刷新每日护肤提醒, 刷新宠物提醒]) {
    订阅宠物状态(刷新);
    刷新();
  }
  // 不等红点的下一次轮询，人可能很快就走了。
  void 等闲下来().then(() => {
    if (!取宠物状态().打卡?.todayHasPlan) 跟上改动();
  });
}

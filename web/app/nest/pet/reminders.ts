/*
 * Keeps the phone's scheduled reminders in step with the pet state. 启动宠物提醒 subscribes two
 * refreshers, one for the daily skincare pair and one for the pet's own reminders; data changes
 * lead to a reread first. Offline ticks are taken into account, since the service has not heard of
 * them.
 */
import { 获得当前语言 } from '../../../toolkit/contracts/language';
import { 双语 } from '../../../toolkit/texts/pair';
import { 读取离线打卡队列 } from '../../shell/data/checkin-queue';
import { 绒豆名字变化事件, 读取绒豆名字 } from '../../shell/data/mascot-name';
import { 读取离线护肤计划 } from '../../shell/data/plans';
import { 排提醒 } from '../../shell/reminders/notifications';
import { 护肤提醒已排事件 } from '../../shell/reminders/streak-reminders';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 监听数据已变 } from '../../shell/session/signals';
import { 当前对话语气, 语气变化事件 } from '../../shell/session/tone';
import { 等闲下来 } from '../../shell/session/user-tasks';
import { 计算气色 } from '../page/complexion';
import { 重读宠物状态 } from './chain';
import { 列出宠物提醒, type 宠物提醒状态 } from './reminder-plan';
import { 取宠物状态, 订阅宠物状态 } from './state';

/** 今天有计划就排上；计划过完了，手机不该再说它在等。 */
async function 刷新每日护肤提醒(): Promise<void> {
  const 有计划 = 取宠物状态().打卡?.todayHasPlan;
  // Unknown is not the same as no plan: before check-in data arrives nothing is changed, while
  // false passes an empty list and clears the pair.
  if (有计划 === undefined) return;
  const body = 双语('今天的护肤计划在等你，做完记得打卡', "Today's plan is waiting. Check it off when you are done");
  const 两条 = [
    { id: 21001, hour: 8, title: 双语('Mirvo：早间护肤时间到啦', 'Mirvo: morning skincare time') },
    { id: 21002, hour: 22, title: 双语('Mirvo：今晚的护肤做了没', 'Done your skincare tonight?') },
  ];
  const 提醒们 = 两条.map(({ id, hour, title }) => ({ id, title, body, schedule: { on: { hour, minute: 0 } } }));
  const 刚排好 = await 排提醒('每日护肤', 有计划 ? 提醒们 : [], { 可以问: true });
  if (刚排好 && 有计划) window.dispatchEvent(new Event(护肤提醒已排事件));
}

/** 没网时打的勾还排着，服务不知道今天已经做完了。 */
function 没网时做完了(用户id: string, 今天: string): boolean {
  // With nothing queued there is no offline tick to account for, so the stored plan is not
  // consulted.
  if (读取离线打卡队列(用户id).length === 0) return false;
  return 计算气色(读取离线护肤计划(用户id, null) ?? undefined, 今天).气色 === 100;
}

export function 读取宠物提醒状态(用户id: string): 宠物提醒状态 | null {
  const { 已载入, 业务日, 处理名单, 打卡 } = 取宠物状态();
  const 今天 = 取用户业务日期();
  const 做完了 = 没网时做完了(用户id, 今天);
  // Without a business day from the service, an offline completion is the only thing certain
  // enough to act on.
  if (!业务日 && !做完了) return null;
  return {
    业务日期: 今天,
    今天没喂: 已载入 && !处理名单.some((项) => 项.业务日 === 今天 && 项.动作 === '喂'),
    // 没网过了一夜，问来的还是昨天的。
    今天护肤没做完: 打卡?.todayHasPlan === true && !(打卡.todayChecked && 业务日 === 今天) && !做完了,
  };
}

/** 也许是没网时、在别的设备上做完的：说法一变就重排。读不到状态时，排着的留在原处。 */
export function 刷新宠物提醒(): void {
  const 用户id = 获得当前用户id();
  const 今天 = 用户id && 读取宠物提醒状态(用户id);
  if (!今天) return;
  const 现在 = new Date();
  const 输入 = { 现在, 今天, 语气: 当前对话语气(), 语言: 获得当前语言(), 名字: 读取绒豆名字(用户id) };
  const 提醒们 = 列出宠物提醒(输入).map(({ id, title, body, 触发时间 }) => ({
    id,
    title,
    body,
    schedule: { at: 触发时间 },
    sound: 'default',
  }));
  void 排提醒('宠物', 提醒们, { 收走: () => true });
}

function 跟上改动(): void {
  // Refreshes explicitly after the reread because the offline queue and stored plan lie outside
  // the pet state.
  if (获得当前用户id()) void 重读宠物状态().then(刷新宠物提醒);
}

/** 两种提醒都跟着宠物的状态走。每次进入应用都可以调用，监听不会重复。 */
export function 启动宠物提醒(): void {
  监听数据已变(跟上改动);
  // 人改完多半就走了。
  for (const 事件 of [绒豆名字变化事件, 语气变化事件]) window.addEventListener(事件, 刷新宠物提醒);
  // Each refresher also runs once right away, as the state may already be loaded when it
  // subscribes.
  for (const 刷新 of [刷新每日护肤提醒, 刷新宠物提醒]) {
    订阅宠物状态(刷新);
    void 刷新();
  }
  // 不等红点的下一次轮询，人可能很快就走了。
  void 等闲下来().then(() => {
    if (!取宠物状态().打卡?.todayHasPlan) 跟上改动();
  });
}

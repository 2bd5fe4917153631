/*
 * Keeps the local streak reminders in line with whether today is done. The status comes by
 * preference from the service, as an event that 按盲盒状态安排 turns into a plan; when the service gives
 * no answer, 按计划安排 works it out from the skincare plan. Both end in 安排断签提醒, which remembers its
 * input so that a new name or tone can replan without asking again. 启动断签提醒监听 wires this up, and
 * the module-level times decide when to ask anew.
 */
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 计算日序号, 读取任务完成, 读取协议到期 } from '../../../toolkit/contracts/plan-document';
import { 盲盒状态已读取事件 } from '../../../toolkit/request/api-manager';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 双语 } from '../../../toolkit/texts/pair';
import { 绒豆名字变化事件, 读取绒豆名字 } from '../data/mascot-name';
import { 读取当前护肤计划 } from '../data/plans';
import { 在手机上 } from '../native/plugins';
import { 取用户业务日期 } from '../session/business-day';
import { 获得当前用户id } from '../session/current-user';
import { 监听会话重置, 监听数据已变 } from '../session/signals';
import { 当前对话语气, 语气变化事件 } from '../session/tone';
import { 排提醒 } from './notifications';
import { 排断签提醒 } from './streak-plan';

const 久未排 = 600_000;
const 等页面来问 = 10_000;
type 排期输入 = { 今天已完成: boolean; 有协议: boolean };

let 上次输入: 排期输入 | null = null;
let 上次排期时间 = Number.NEGATIVE_INFINITY;
let 上次得知状态 = Number.NEGATIVE_INFINITY;
let 已监听 = false;

export const 护肤提醒已排事件 = 'vorbel-skincare-reminders-planned';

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

export function 安排断签提醒(今天已完成: boolean, 有协议: boolean): void {
  const 输入 = { 今天已完成, 有协议 };
  上次输入 = 输入;
  // Counted even when nobody is signed in, so the ten-minute check on return to the foreground
  // starts from this attempt.
  上次排期时间 = Date.now();
  const 用户id = 获得当前用户id();
  if (!用户id) return;
  const { 排上, 取消 } = 排断签提醒(取用户业务日期(), new Date(), 输入);
  const 文字 = 提醒文字(用户id);
  const 提醒们 = 排上.map(({ id, 触发时间 }) => ({ id, ...文字, schedule: { at: 触发时间 }, sound: 'default' }));
  void 排提醒('断签', 提醒们, { 可以问: true, 收走: (编号) => 取消.some(({ id }) => id === 编号) });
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
  // every is true for an empty list, so the length check keeps a day without tasks from counting
  // as done.
  const 做完 = 有协议 && 任务们.length > 0 && 任务们.every(({ id }) => 读取任务完成(协议, 日序号, id));
  // Reading the plan takes time; if the user changed meanwhile, the result belongs to someone else
  // and is dropped.
  if (获得当前用户id() === 用户id) 安排断签提醒(做完, 有协议);
}

const 记下读不到计划 = (错误: unknown) => 获得网页日志().warn('断签提醒读取计划失败', 错误);

async function 重新看(): Promise<void> {
  if (!(await 读取盲盒状态并排提醒())) await 按计划安排().catch(记下读不到计划);
}

/** 刚进来、刚回来时，眼前的页面多半自己要问盲盒的状态，听着就行；过一会儿还没有人问，才去问。 */
function 听不到再看(): void {
  const 开始听 = Date.now();
  // Listening from 12:00:00, a status at 12:00:03 is newer than the start, so the check at
  // 12:00:10 asks nothing.
  setTimeout(() => 上次得知状态 < 开始听 && void 重新看(), 等页面来问);
}

function 照上次安排(): void {
  if (上次输入) 安排断签提醒(上次输入.今天已完成, 上次输入.有协议);
}

监听会话重置(() => {
  // Without this a name or tone change after a new login would replan with the previous user's
  // input.
  上次输入 = null;
  上次得知状态 = Number.NEGATIVE_INFINITY;
});

export function 启动断签提醒监听(): void {
  if (!在手机上()) return;
  if (!已监听) {
    已监听 = true;
    window.addEventListener(盲盒状态已读取事件, 按盲盒状态安排);
    window.addEventListener(护肤提醒已排事件, async () => {
      const 刚得知 = Date.now() - 上次得知状态 < 等页面来问;
      // A status younger than ten seconds is reused. Otherwise a successful question has already
      // planned through its event, and the last input serves when it fails.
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

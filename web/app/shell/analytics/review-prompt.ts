/*
 * Decides when to ask for an app rating on iOS, and remembers having asked. 请求应用评分 counts check-in
 * days where needed, tests the limits, waits for a quiet screen, tests again and calls the plugin.
 * Only then does it save the new state and record the event.
 */
import { registerPlugin } from '@capacitor/core';
import * as z from 'zod';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import { type 协议文档, 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { 读取最近护肤计划 } from '../data/plans';
import { 获得最上层交互层 } from '../layers/layer-records';
import { 教学进行中 } from '../layers/teaching';
import { 有插件, 获得平台 } from '../native/plugins';
import { 取用户业务日期 } from '../session/business-day';
import { 获得当前用户id } from '../session/current-user';
import { 写入存储, 每用户存储键, 用户键, 读取存储, 读取存储JSON } from '../storage-keys';
import { 记录评分请求事件 } from './documents';

const VorbelReview = registerPlugin<{ requestReview(): Promise<{ requested?: boolean } | undefined> }>('VorbelReview');

const 一天 = 86_400_000;
const 看一眼 = 500;
const 要空闲 = 1000;
const 最多等 = 180_000;
const 看几份计划 = 18;

export type 评分请求状态 = {
  已请求次数: number;
  上次请求时间: number | null;
  计划已用: boolean;
  上次打开反馈时间: number | null;
};
const 请求记录模式 = z.object({
  已请求次数: z.int().min(0),
  上次请求时间: z.number().nullable(),
  判决页已用: z.boolean(),
});

export function 读取评分请求状态(用户id: string): 评分请求状态 {
  const 从没 = { 已请求次数: 0, 上次请求时间: null, 判决页已用: false };
  const 记录 = 读取存储JSON(用户键(每用户存储键.评分请求, 用户id), 请求记录模式) ?? 从没;
  // The stored field is 判决页已用 and the rest of the code calls it 计划已用; the name is mapped here and
  // back again when saving.
  const { 判决页已用: 计划已用, ...其余 } = 记录;
  // A value that gives 0 or NaN counts as no feedback time.
  const 反馈时间 = Number(读取存储(用户键(每用户存储键.打开反馈时间, 用户id)));
  return { ...其余, 计划已用, 上次打开反馈时间: 反馈时间 || null };
}

/** 很少问：一共三次，隔三个月；刚来提过意见的人不问；打卡还不到一周的不问。 */
export function 可以请求评分(
  { 已请求次数, 上次请求时间, 计划已用, 上次打开反馈时间 }: 评分请求状态,
  触发: 'unbox' | 'plan',
  现在: number,
  打卡天数: number,
): boolean {
  if (已请求次数 >= 3) return false;
  if (上次请求时间 !== null && 现在 - 上次请求时间 < 90 * 一天) return false;
  if (上次打开反馈时间 !== null && 现在 - 上次打开反馈时间 < 14 * 一天) return false;
  // The plan trigger works once per user; the unbox trigger needs seven check-in days.
  return 触发 === 'plan' ? !计划已用 : 打卡天数 >= 7;
}

/**
 * One finished task is enough for a day. Days are dates in a Set, so overlapping plans do not
 * count the same day twice.
 */
export function 统计打卡天数(协议们: readonly 协议文档[]): Set<string> {
  const 日期们 = new Set<string>();
  for (const 协议 of 协议们) {
    协议.weeklyProtocol?.days.forEach((任务们, 日序号) => {
      const 做过 = 任务们.some(({ id }) => 读取任务完成(协议, 日序号, id));
      if (做过 && 协议.weeklyProtocol) 日期们.add(业务日期偏移(协议.weeklyProtocol.startDate, 日序号));
    });
  }
  return 日期们;
}

/** 到今天为止连着几天；今天还没做，就从昨天数起。 */
function 数连续天数(日期们: ReadonlySet<string>, 今天: string): number {
  // With yesterday and the day before done but not today, the result is 2; doing today's task
  // makes it 3.
  let 日期 = 日期们.has(今天) ? 今天 : 业务日期偏移(今天, -1);
  let 天数 = 0;
  while (日期们.has(日期)) {
    天数 += 1;
    日期 = 业务日期偏移(日期, -1);
  }
  return 天数;
}

/** 屏幕上没有别的东西，而且静了一会儿。 */
export function 等待界面空闲(): Promise<boolean> {
  return new Promise((完成) => {
    let 空闲 = 0;
    let 等了 = 0;
    const 计时 = setInterval(() => {
      // Hidden time resets the quiet spell and does not count towards the three-minute limit.
      if (document.hidden) {
        空闲 = 0;
        return;
      }
      等了 += 看一眼;
      // Any open layer or running lesson starts the count over, so two clear looks in a row, 1000
      // ms, are needed.
      空闲 = 获得最上层交互层() || 教学进行中() ? 0 : 空闲 + 看一眼;
      if (空闲 < 要空闲 && 等了 < 最多等) return;
      clearInterval(计时);
      // False when the limit ran out before the screen became quiet.
      完成(空闲 >= 要空闲);
    }, 看一眼);
  });
}

export async function 请求应用评分(触发: 'unbox' | 'plan'): Promise<void> {
  const 用户id = 获得当前用户id();
  if (!用户id || 获得平台() !== 'ios' || !有插件('VorbelReview')) return;
  // The plan trigger never tests check-in days, so it skips reading the plans.
  const 日期们 = 触发 === 'unbox' ? 统计打卡天数(await 读取最近护肤计划(看几份计划)) : new Set<string>();
  const 可以 = () =>
    获得当前用户id() === 用户id && 可以请求评分(读取评分请求状态(用户id), 触发, Date.now(), 日期们.size);
  // Tested again after the wait, since the user or the stored state may have changed in up to
  // three minutes or more.
  if (!可以() || !(await 等待界面空闲()) || !可以()) return;
  // Only an explicit false means nothing was asked; a missing answer still uses up one request.
  if ((await VorbelReview.requestReview())?.requested === false) return;
  const 旧的 = 读取评分请求状态(用户id);
  const 新的 = {
    已请求次数: 旧的.已请求次数 + 1,
    上次请求时间: Date.now(),
    判决页已用: 旧的.计划已用 || 触发 === 'plan',
  };
  // Saved before the event is sent, so the limits hold even if analytics fails.
  写入存储(用户键(每用户存储键.评分请求, 用户id), JSON.stringify(新的));
  await 记录评分请求事件(用户id, 触发, 数连续天数(日期们, 取用户业务日期()), 日期们.size);
}

/** 刚来提意见的人，不去请他评分。 */
export function 记录打开反馈时间(用户id: string): void {
  写入存储(用户键(每用户存储键.打开反馈时间, 用户id), String(Date.now()));
}

import type { 服务端宠物 } from '../../../toolkit/contracts/api/pet';
import { 原味造型id } from '../../../toolkit/contracts/looks';
import { 造型来源 } from '../../shell/analytics/page-observers';
import { 读取强制引导标记 } from '../../shell/data/first-run';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 创建信号, 监听会话重置 } from '../../shell/session/signals';
import { 缺水判断, 计算喝水目标, 限到百分 } from './rules';
import type { 喝水记录项, 处理名单项, 宠物状态 } from './types';

export type * from './types';

export const 初始宠物状态 = (): 宠物状态 => ({
  已载入: false,
  业务日: '',
  代币: 0,
  待收团币: [],
  来看过今天: false,
  连续天数: 0,
  饱腹: 0,
  饭点没喂: false,
  水分: 0,
  缺水: false,
  气色: 0,
  有护肤计划: false,
  今日喝水记录: [],
  喝水记录所属日: 取用户业务日期(),
  上次喝水量: 250,
  打卡: null,
  断签天数: 0,
  恢复已做天数: 0,
  今天已打卡: false,
  刚恢复: false,
  处理名单: [],
  今日已拍的菜: [],
  今日摄入热量: 0,
  今日甜: 0,
  今日油辣: 0,
  今日已撑: false,
  今日已科普分组: [],
  已拥有装饰: [],
  今日商店: [],
  当前造型: 原味造型id,
  痘痘调整: null,
  已摆放: {},
});

let 快照 = 初始宠物状态();
export let 喝水目标 = 计算喝水目标();
const [说变了, 听变化] = 创建信号();
export const 订阅宠物状态 = 听变化;

export const 取宠物状态 = (): 宠物状态 => 快照;

export function 更新宠物状态(改动: Partial<宠物状态>): void {
  快照 = { ...快照, ...改动 };
  说变了();
}

监听会话重置(() => {
  快照 = 初始宠物状态();
  喝水目标 = 计算喝水目标();
  更新宠物状态({});
});

造型来源.读取 = () => {
  if (!快照.已载入) return undefined;
  return 快照.当前造型 === 原味造型id ? null : 快照.当前造型;
};

export const 宠物业务日 = (): string => 快照.业务日 || 取用户业务日期();

/** 过了 03:00，手里的喝水记录是昨天的。 */
export function 取今日宠物状态(状态 = 快照): 宠物状态 {
  const 今天 = 取用户业务日期();
  return 状态.喝水记录所属日 === 今天 ? 状态 : { ...状态, 今日喝水记录: [], 喝水记录所属日: 今天 };
}

/** 还在第一次引导里的人，不催吃也不催喝。 */
export function 免饿渴提示(): boolean {
  const 用户id = 获得当前用户id();
  return 用户id === null || 读取强制引导标记(用户id) !== null;
}

const 总量 = (记录们: readonly 喝水记录项[]) => 记录们.reduce((和, { 毫升 }) => 和 + 毫升, 0);
export const 今日喝水总量 = (状态 = 快照): number => 总量(状态.今日喝水记录);

export function 喝水摘要(记录们: readonly 喝水记录项[]): Pick<宠物状态, '水分' | '缺水'> {
  const 水分 = 限到百分((总量(记录们) / 喝水目标) * 100);
  const 时刻们 = 记录们.map(({ 时刻 }) => 时刻);
  return { 水分, 缺水: !免饿渴提示() && 缺水判断(new Date(), 时刻们, 水分) };
}

export function 设置喝水目标(体重?: number | null): void {
  const 目标 = 计算喝水目标(体重);
  if (目标 === 喝水目标) return;
  喝水目标 = 目标;
  if (快照.已载入) 更新宠物状态(喝水摘要(快照.今日喝水记录));
}

export const 时刻标签 = (时刻: number): string => new Date(时刻).toTimeString().slice(0, 5);
export const 当前时刻文字 = (): string => 时刻标签(Date.now());

// 服务的回答，写成快照里的样子。

export const 带摘要 = (今日喝水记录: readonly 喝水记录项[]) => ({ 今日喝水记录, ...喝水摘要(今日喝水记录) });

/** 记下时的临时编号 → 服务给的编号。 */
export const 喝水临时id表 = new Map<string, string>();
export const 认得的水 = (): string[] => [...喝水临时id表.values(), ...快照.今日喝水记录.map(({ id }) => id)];
/** 服务没说新的是哪一杯，就按水量认。 */
export const 找新的一杯 = (water: 服务端宠物['water'], 毫升: number, 认得的 = 认得的水()): string | undefined =>
  water.find(({ id, amountMl }) => amountMl === 毫升 && !认得的.includes(id))?.id;

export const 应用喝水 = (water: 服务端宠物['water']) =>
  带摘要(
    water.map(({ id, amountMl, drankAt }) => {
      const 时刻 = Date.parse(drankAt);
      return { id, 时间: 时刻标签(时刻), 时刻, 毫升: amountMl };
    }),
  );

export const 应用打卡 = (打卡: 服务端宠物['checkin']) => ({
  打卡,
  连续天数: 打卡.streakDays,
  断签天数: 打卡.brokenDays,
  恢复已做天数: 打卡.recoverDoneDays,
  今天已打卡: 打卡.todayChecked,
  刚恢复: 打卡.recoverNeededDays > 0 && 打卡.recoverDoneDays === 打卡.recoverNeededDays,
});

export const 转处理名单 = (feeds: 服务端宠物['feeds']): 处理名单项[] =>
  feeds.map((项) => ({ 饮食记录id: 项.dietRecordId, 业务日: 项.businessDate, 动作: 项.action, 热量: 项.calories }));

export const 转摆放 = (装饰们: 服务端宠物['decorations']): Record<string, string> =>
  Object.fromEntries(装饰们.flatMap(({ id, slotId }) => (slotId ? [[slotId, id]] : [])));

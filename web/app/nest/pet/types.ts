/*
 * Describes the pet snapshot that state.ts holds and writes.ts changes. The snapshot and its lists
 * are read-only, so a change builds new arrays and objects and goes through 更新宠物状态.
 */
import type { 服务端宠物 } from '../../../toolkit/contracts/api/pet';

export type 待收团币项 = { id: string; 来源: string; 数量: number };
/** 服务还没确认的一杯，id 以 "tmp-" 开头。 */
export type 喝水记录项 = { id: string; 时间: string; 时刻: number; 毫升: number };
export type 处理名单项 = { 饮食记录id: string; 业务日: string; 动作: '喂' | '扔'; 热量: number };
export type 商店项 = { id: string; 价格: number; 已买: boolean };
export type 今日菜项 = { id: string; 菜名中文: string; 菜名英文: string; 图标: string; 热量: number; 变质?: true };

export type 宠物状态 = Readonly<{
  已载入: boolean;
  业务日: string;
  代币: number;
  待收团币: readonly 待收团币项[];
  来看过今天: boolean;
  连续天数: number;
  饱腹: number;
  饭点没喂: boolean;
  水分: number;
  缺水: boolean;
  气色: number;
  有护肤计划: boolean;
  护肤计划已结束?: boolean;
  /** 最近一份计划从哪天开始；没有计划是 null，还没读到就没有这一项。 */
  计划开始?: string | null;
  今日喝水记录: readonly 喝水记录项[];
  /**
   * 取今日宠物状态 compares this with the current business day and, when they differ, hands out an empty
   * drink list in place of the stored one.
   */
  喝水记录所属日: string;
  上次喝水量: number;
  打卡: 服务端宠物['checkin'] | null;
  断签天数: number;
  恢复已做天数: number;
  今天已打卡: boolean;
  刚恢复: boolean;
  处理名单: readonly 处理名单项[];
  今日已拍的菜: readonly 今日菜项[];
  今日摄入热量: number;
  今日甜: number;
  今日油辣: number;
  今日已撑: boolean;
  今日已科普分组: readonly string[];
  已拥有装饰: readonly string[];
  今日商店: readonly 商店项[];
  当前造型: string;
  /** 补签之后还留着几颗痘。 */
  痘痘调整: number | null;
  /** 装饰位 → 装饰。 */
  已摆放: Readonly<Record<string, string>>;
}>;

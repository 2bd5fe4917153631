/*
 * Holds the one in-memory snapshot of the plan on screen, shared by whoever imports it. Changes go
 * through 更新计划状态, which swaps the snapshot and then signals listeners; the small predicates below
 * read the current snapshot when called.
 */
import { Capacitor } from '@capacitor/core';
import type { 协议任务项, 协议文档 } from '../../../toolkit/contracts/plan-document';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import type { 如实标记集 } from '../../shell/data/honest-marks';
import { 创建信号, 监听会话重置 } from '../../shell/session/signals';
import type { 说明书概要 } from '../guide-records';
import type { 装备文档 } from '../records/product-chip';
import type { 停用依据 } from './products';

/** 眼前的这份计划。读计划和打卡改它，页面照它画；人走开了，它还在。 */
export type 计划状态 = 停用依据 & {
  /** 谁的计划；还没读到时是 null。 */
  用户id: string | null;
  协议: 协议文档 | null;
  说明书: 说明书概要 | null;
  装备文档: 装备文档 | null;
  /** 不知道有哪些时是 null：那时不能说没做。 */
  没做标记: 如实标记集 | null;
  /** 上次没够着服务。手机上就先排队，读到了新的才算好。 */
  离线模式: boolean;
  /** 路上的修改，按 `在途键`：打卡的是想变成哪样，屏幕上先照它显示；说“没做”的是 null。 */
  在途: ReadonlyMap<string, boolean | null>;
  /** 读着计划的时候它变了，读到的就比眼前的旧。 */
  写完几次: number;
};

/**
 * A function rather than a constant, so each reset gets its own objects and Map.
 */
const 空的 = (): 计划状态 => ({
  用户id: null,
  协议: null,
  说明书: null,
  装备文档: null,
  孕期提醒们: {},
  档案: null,
  没做标记: null,
  离线模式: false,
  在途: new Map(),
  写完几次: 0,
});

let 快照 = 空的();
const [说变了, 听变化] = 创建信号<计划状态>();
/** 听到的是变化之前的样子。 */
export const 订阅计划状态 = 听变化;

export const 取计划状态 = (): 计划状态 => 快照;

export function 更新计划状态(改动: Partial<计划状态>): void {
  const 之前 = 快照;
  // The merge is shallow and builds a new object, so 之前 stays intact for listeners, who get the
  // new state from 取计划状态. A nested value such as 在途 must be passed whole.
  快照 = { ...快照, ...改动 };
  说变了(之前);
}

监听会话重置(() => {
  快照 = 空的();
});

/** 不给编号，就是随便哪一份。 */
export const 眼前有计划 = (用户id: string, 计划id: string | null): boolean =>
  快照.用户id === 用户id && 快照.协议 !== null && (计划id === null || 快照.协议._id === 计划id);

/**
 * The day is part of the key because one task id may recur: day 2 with id a gives 2:a.
 */
export const 在途键 = (日序号: number, { id }: 协议任务项): string => `${日序号}:${id}`;

/** 浏览器里没有“离线”：请求照样送，失败就是失败。 */
export const 手机断网中 = (): boolean => Capacitor.isNativePlatform() && 当前网络不可用();
/** 勾先记在手机上：断着网，或者上次没够着服务。回答只是还没到的，照样去送。 */
export const 先记在手机上 = (): boolean => Capacitor.isNativePlatform() && (快照.离线模式 || 当前网络不可用());

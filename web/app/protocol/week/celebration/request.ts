/*
 * Keeps the celebration request that the rest of the flow passes along, and the per-user marks
 * that decide whether a celebration is still due. Each mark stores a business date instead of a
 * flag, so yesterday's mark stops matching without being cleared. One mark means the celebration
 * is done for the day, the other that it is still waiting.
 */
import type { 协议文档 } from '../../../../toolkit/contracts/plan-document';
import type { 页面上下文 } from '../../../shell/navigation/page-context';
import { 获得当前用户id } from '../../../shell/session/current-user';
import { 写入存储, 每用户存储键, 用户键, 读取存储 } from '../../../shell/storage-keys';
import type { 任务说明表 } from '../../day/groups';

export type 庆祝导航 = Pick<页面上下文, '切换主栏' | '打开'>;
export type 庆祝请求 = {
  宿主: ShadowRoot;
  用户id: string;
  业务日期: string;
  日序号: number;
  /** 没有庆祝时，补上刚才没响的打卡声。 */
  补打卡音: boolean;
  读取协议(): { 协议: 协议文档 | null; 元数据组: 任务说明表 | null | undefined };
  仍需要(): boolean;
  重新渲染(): void;
};

/** 庆祝铺满了屏幕：下面的计划先不重画，免得它掉帧。 */
export const 庆祝盖着 = (宿主: ShadowRoot): boolean =>
  宿主.querySelector('dialog:not([data-closing]) > .cheer-layer') !== null;

const 今日庆祝标记键 = (用户id: string): string => 用户键(每用户存储键.今日庆祝, 用户id);

export const 今日庆祝已播 = (用户id: string, 业务日期: string): boolean =>
  读取存储(今日庆祝标记键(用户id)) === 业务日期;

/**
 * The account is compared again because a request can outlive a sign-out, and 仍需要 is asked afresh
 * in case the day was unticked meanwhile.
 */
export const 还要庆祝 = ({ 用户id, 业务日期, 仍需要 }: 庆祝请求): boolean =>
  获得当前用户id() === 用户id && 仍需要() && !今日庆祝已播(用户id, 业务日期);

/** 今天是在这台设备上做完的，只是还没演成：当时没有网，或者人走开了。 */
const 等着庆祝键 = (用户id: string): string => 用户键(每用户存储键.等着庆祝, 用户id);
export const 等着庆祝 = (用户id: string, 业务日期: string): boolean => 读取存储(等着庆祝键(用户id)) === 业务日期;
export const 记下等着庆祝 = ({ 用户id, 业务日期 }: 庆祝请求): void => 写入存储(等着庆祝键(用户id), 业务日期);

export function 记下今日庆祝({ 用户id, 业务日期 }: Pick<庆祝请求, '用户id' | '业务日期'>): void {
  写入存储(今日庆祝标记键(用户id), 业务日期);
}

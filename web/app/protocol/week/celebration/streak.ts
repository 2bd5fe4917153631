/*
 * Turns the pet status from the server into the seven cells and day counts of the streak screen.
 * Without a remote service, or when the request fails, the answer is null and nothing is thrown.
 */
import { 宠物状态契约, type 服务端宠物 } from '../../../../toolkit/contracts/api/pet';
import { 业务日期偏移 } from '../../../../toolkit/contracts/business-date';
import { 获得网页日志 } from '../../../../toolkit/contracts/log';
import { 有远端服务 } from '../../../../toolkit/contracts/settings';
import { 安静取得 } from '../../../../toolkit/request/call';
import { 计划星期标签 } from '../../preview/texts';

export type 连续打卡周格 = {
  旧天数: number;
  新天数: number;
  重新开始: boolean;
  /** 头一回，而不是断了以后再来。 */
  首日: boolean;
  周格: { 周几: string; 是今天: boolean; 已打卡: boolean; 是未来: boolean }[];
};
type 打卡 = Pick<服务端宠物['checkin'], 'todayChecked' | 'streakDays' | 'recent7'>;

/** 连着的天数每七天排一条，答今天所在的那一条；今天算作已经打过卡。 */
export function 排出周格(今天: string, { todayChecked, streakDays, recent7 }: 打卡): 连续打卡周格 {
  // Today counts either way: an unchecked day with a streak of 4 gives 5, and a checked day
  // reported as 0 is raised to 1.
  const 新天数 = todayChecked ? Math.max(streakDays, 1) : streakDays + 1;
  const 周格 = Array.from({ length: 7 }, (_, 序) => {
    // With 新天数 9, (9 - 1) % 7 is 1, so slot 0 is yesterday, slot 1 today and slots 2 to 6 are
    // still to come.
    const 日期 = 业务日期偏移(今天, 序 - ((新天数 - 1) % 7));
    return { 周几: 计划星期标签(日期), 是今天: 日期 === 今天, 已打卡: 日期 <= 今天, 是未来: 日期 > 今天 };
  });
  const 重新开始 = 新天数 === 1;
  // A restart counts as the first day only if the other recent days had no plan at all.
  const 首日 = 重新开始 && recent7.every(({ date, status }) => date === 今天 || status === '没计划');
  return { 旧天数: 新天数 - 1, 新天数, 重新开始, 首日, 周格 };
}

export async function 计算连续打卡周格(): Promise<连续打卡周格 | null> {
  if (!有远端服务) return null;
  try {
    const { businessDate, checkin } = await 安静取得(宠物状态契约, {});
    return 排出周格(businessDate, checkin);
  } catch (错误) {
    void 获得网页日志().warn('读取续火花数据失败', 错误);
    return null;
  }
}

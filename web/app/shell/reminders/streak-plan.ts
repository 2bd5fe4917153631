/*
 * Plans reminders for three evenings and splits them into those to schedule and those to cancel.
 */
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';

const 首个编号 = 20_000;
const 几点 = 21;

export type 断签提醒 = { id: number; 日期: string; 触发时间: Date };

export const 是断签提醒 = (id: number): boolean => id >= 首个编号 && id < 首个编号 + 100;

/** 今天和后面两天的晚上九点，按设备的钟。 */
export function 排断签提醒(
  今天: string,
  现在: Date,
  { 今天已完成, 有协议 }: { 今天已完成: boolean; 有协议: boolean },
): { 排上: 断签提醒[]; 取消: 断签提醒[] } {
  const 全部 = [0, 1, 2].map((天数) => {
    const 日期 = 业务日期偏移(今天, 天数);
    const [年 = 0, 月 = 1, 日 = 1] = 日期.split('-').map(Number);
    // The id comes from the date, so replanning gives a day the same id: 2026-03-02 is day 20514,
    // hence 20014.
    return {
      id: 首个编号 + ((Date.UTC(年, 月 - 1, 日) / 86_400_000) % 100),
      日期,
      触发时间: new Date(年, 月 - 1, 日, 几点),
    };
  });
  // At exactly nine today's reminder is already cancelled; without the agreement all three are.
  const 不用 = (项: 断签提醒) => !有协议 || (项.日期 === 今天 && (今天已完成 || 现在 >= 项.触发时间));
  return { 排上: 全部.filter((项) => !不用(项)), 取消: 全部.filter(不用) };
}

import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import { type 协议文档, 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { type 如实标记集, 标记键 } from '../../shell/data/honest-marks';

export const 任务日期 = ({ weeklyProtocol: 周 }: 协议文档, 日序号: number): string =>
  周 ? 业务日期偏移(周.startDate, 日序号) : '';

/** 既没做，也没如实说没做的。 */
export function 数待交代(协议: 协议文档, 日序号: number, 标记: 如实标记集 | null): number {
  const 日期 = 任务日期(协议, 日序号);
  return (协议.weeklyProtocol?.days[日序号] ?? []).filter(
    ({ id }) => !读取任务完成(协议, 日序号, id) && !标记?.has(标记键('协议任务', 日期, id)),
  ).length;
}

/** 没有任务的一天不算完成。 */
export const 当天任务全部完成 = (协议: 协议文档, 日序号: number, 标记: 如实标记集 | null): boolean =>
  Boolean(协议.weeklyProtocol?.days[日序号]?.length) && 数待交代(协议, 日序号, 标记) === 0;

export function 数完成({ 协议, 日序号 }: { 协议: 协议文档; 日序号: number }): { 完成: number; 总数: number } {
  const 任务们 = 协议.weeklyProtocol?.days[日序号] ?? [];
  return { 完成: 任务们.filter(({ id }) => 读取任务完成(协议, 日序号, id)).length, 总数: 任务们.length };
}

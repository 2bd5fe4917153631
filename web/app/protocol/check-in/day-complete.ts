/*
 * Works out how far a plan day has come. 数完成 finds the day's tasks and gives 数交代 two tests, one
 * for done and one for excused, where excused means marked as not done or paused that day. Two
 * readings follow: the coin needs 完成 to reach 总数, while 当天任务全部完成 needs 待交代 to be 0.
 */
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import { type 协议任务项, type 协议文档, 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { type 如实标记集, 标记键 } from '../../shell/data/honest-marks';
import { 看停用 } from '../plan/paused';

/**
 * Empty when the plan has no week, so it equals no real business date.
 */
export const 任务日期 = ({ weeklyProtocol: 周 }: 协议文档, 日序号: number): string =>
  周 ? 业务日期偏移(周.startDate, 日序号) : '';

/** 既没做，也没如实说没做的，还等着交代。 */
export type 交代 = { 完成: number; 待交代: number; 总数: number };

type 怎么看 = Record<'是否完成' | '标了没做', (任务: 协议任务项) => boolean>;

/**
 * Five tasks with three done and one of the other two marked give 完成 3, 待交代 1, 总数 5. A task both
 * done and marked counts as done, since marks are looked at among the undone.
 */
export function 数交代(任务们: readonly 协议任务项[], { 是否完成, 标了没做 }: 怎么看): 交代 {
  const 没做完的 = 任务们.filter((任务) => !是否完成(任务));
  const 总数 = 任务们.length;
  return { 完成: 总数 - 没做完的.length, 待交代: 没做完的.filter((任务) => !标了没做(任务)).length, 总数 };
}

type 哪一天 = { 协议: 协议文档; 日序号: number; 标记?: 如实标记集 | null | undefined };

/** 如实说了没做的；先停用的不用她说。 */
export function 看标了没做({ 协议, 日序号, 标记 }: 哪一天): (任务: 协议任务项) => boolean {
  const 日期 = 任务日期(协议, 日序号);
  // Looked up once for the date, then used for each task by the returned test.
  const 停用原因 = 看停用(日期);
  return (任务) => 标记?.has(标记键('协议任务', 日期, 任务.id)) || 停用原因(任务) !== null;
}

export const 数完成 = (哪天: 哪一天): 交代 =>
  数交代(哪天.协议.weeklyProtocol?.days[哪天.日序号] ?? [], {
    是否完成: ({ id }) => 读取任务完成(哪天.协议, 哪天.日序号, id),
    标了没做: 看标了没做(哪天),
  });

/** 没有任务的一天不算完成。 */
export function 当天任务全部完成(协议: 协议文档, 日序号: number, 标记: 如实标记集 | null): boolean {
  const { 总数, 待交代 } = 数完成({ 协议, 日序号, 标记 });
  return 总数 > 0 && 待交代 === 0;
}

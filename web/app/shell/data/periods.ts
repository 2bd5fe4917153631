/*
 * Menstrual start dates are read, added, moved and withdrawn here, one document per occurrence. A
 * form first calls 算上次生理期 to decide whether the entered day moves the latest record or starts a
 * new one; 写下上次生理期 then applies that decision to the service, and 改过以后 gives the matching local
 * list. The write reads the records again before acting, so a repeated or late run can recognise
 * what is already done.
 */
import { v4 as 新编号 } from 'uuid';
import * as z from 'zod';
import { 文档写入契约 } from '../../../toolkit/contracts/api/documents';
import { 业务日期Schema, 计算日期字符串差 } from '../../../toolkit/contracts/business-date';
import { 安静取得 } from '../../../toolkit/request/call';
import { 取用户业务日期 } from '../session/business-day';
import { 通知数据已变 } from '../session/signals';
import { 写入请求体, 改写文档, 读取集合, type 问法 } from './document-store';
import { 离线读缓存读取 } from './read-cache';

const 集合 = 'user_menstrual_cycles';
const 生理期记录模式 = z.object({
  _id: z.string(),
  startDate: z.string(),
  endDate: z.string().nullish(),
  recordedAt: z.number().optional(),
  source: z.string().optional(),
  updatedAt: z.number().optional(),
});
export type 生理期记录 = z.infer<typeof 生理期记录模式>;

/** 最近的一次在前。 */
const 读最近的 = (问: 问法) =>
  读取集合(集合, 生理期记录模式, { orderBy: { field: 'startDate', direction: 'desc' }, limit: 100 }, 问);

export const 读取生理期记录 = (): Promise<生理期记录[]> =>
  离线读缓存读取({ 接口: 集合, 校验: z.array(生理期记录模式), 加载: 读最近的, 无缓存兜底: () => [] });

function 要求不晚于今天(日期: string): void {
  // Plain string comparison orders dates correctly only in a fixed format, so the schema check
  // comes first. A malformed date gets the same error.
  if (!业务日期Schema.safeParse(日期).success || 日期 > 取用户业务日期()) throw new Error('生理期开始日期不能晚于今天');
}

/** 同一天只记一次。失败由这里提示；给了安静的问法，就由调用的人说。 */
export async function 添加生理期开始日期(startDate: string, 问?: 问法, _id = 新编号()): Promise<void> {
  要求不晚于今天(startDate);
  // 每次尝试都是这一份：迟到的那次也不会多出一条。
  await 改写文档({
    集合,
    查询: { filters: { startDate } },
    校验: z.unknown(),
    问,
    改: (记过的) => (记过的 ? null : { _id, startDate, endDate: null, recordedAt: Date.now(), source: 'manual' }),
  });
}

/** 经期最长十天：隔得再久，就是又来了一次。 */
const 同一次 = (开始: string, 后来: string) => 计算日期字符串差(开始, 后来) <= 10;
/**
 * 同一次 also accepts any earlier second date, since the difference is then negative. Testing both
 * directions limits the gap to ten days either way.
 */
const 挨着 = (甲: string, 乙: string) => 同一次(甲, 乙) && 同一次(乙, 甲);

/**
 * “我上次生理期是这天开始的”：`原来` 是表单上看到的那一次的日子，空着就是新记一次。
 * `startDate` 空着，是收回那一次。
 */
export type 上次生理期 = { _id: string; startDate: string | null; 原来: string | null };

/** `看着的` 最近的在前。日子没动过答 null：别处改过的不该被带回来。 */
export function 算上次生理期(startDate: string, 看着的: readonly 生理期记录[]): 上次生理期 | null {
  const [那一次] = 看着的;
  // 在别的时区记的，可能还没到这里的今天。
  if (那一次?.startDate === startDate) return null;
  要求不晚于今天(startDate);
  // With the latest start on 03-10, entering 03-20 moves that record and 03-21 starts a new one.
  // Any earlier day moves it as well.
  return 那一次 && 同一次(那一次.startDate, startDate)
    ? { _id: 那一次._id, startDate, 原来: 那一次.startDate }
    : { _id: 新编号(), startDate, 原来: null };
}

/** 和 `写下上次生理期` 留下的一样。 */
export function 改过以后({ _id, startDate }: 上次生理期, 记录们: readonly 生理期记录[]): 生理期记录[] {
  const 别的 = 记录们.filter((记录) => 记录._id !== _id);
  // If another record already has that day, it stands and the edited one disappears, so a day is
  // not listed twice.
  if (startDate === null || 别的.some((记录) => 记录.startDate === startDate)) return 别的;
  return [...别的, { _id, startDate }].sort((甲, 乙) => 乙.startDate.localeCompare(甲.startDate));
}

/** 只动那一次，别的记录都留着；再来一遍也一样。`补传` 的来晚了：那一次后来又改过，就不动它。 */
export async function 写下上次生理期(
  { _id, startDate, 原来 }: 上次生理期,
  问: 问法 = 安静取得,
  补传 = false,
): Promise<void> {
  const 记录们 = await 读最近的(问);
  const 那一次 = 记录们.find((记录) => 记录._id === _id);
  const 删掉 = async () => {
    await 问(文档写入契约, 写入请求体(集合, { operation: 'remove', documentId: _id }));
    通知数据已变();
  };
  // Withdrawal happens only while the record still has the day the form showed. A missing record
  // is left as it is.
  if (startDate === null) return 那一次?.startDate === 原来 ? 删掉() : undefined;
  // Already being on the target day means the work is done. A late replay also stops when the day
  // is no longer 原来, so it cannot undo a newer edit.
  const 改过了 = (现在的: 生理期记录) => 现在的.startDate === startDate || (补传 && 现在的.startDate !== 原来);
  if (那一次 && 改过了(那一次)) return;
  const 那天记过 = 记录们.some((记录) => 记录.startDate === startDate);
  if (!那一次) {
    // 填的时候没看到以前的，或者那一次换了编号：只差几天的，说的就是它。
    const 就是它 = !那天记过 && 记录们.find((记录) => 记录.startDate === 原来 || 挨着(记录.startDate, startDate));
    // The matched record's own day becomes 原来, so the repeated call treats this as an ordinary
    // move of that record.
    if (就是它) return 写下上次生理期({ _id: 就是它._id, startDate, 原来: 就是它.startDate }, 问, 补传);
    // A new entry keeps its prepared _id, so retries address the same document. If an earlier
    // record was meant but is gone, undefined makes the default create a fresh id.
    return 添加生理期开始日期(startDate, 问, 原来 === null ? _id : undefined);
  }
  if (那天记过) {
    // 那一天早就记过：填错的这一次不用再留。
    await 删掉();
  } else {
    await 改写文档({
      集合,
      查询: { documentId: _id },
      校验: 生理期记录模式,
      问,
      改: (现在的) => {
        // The document may have changed since the list was read, so the same test runs again on
        // the copy about to be rewritten.
        if (!现在的 || 改过了(现在的)) return null;
        const { endDate } = 现在的;
        // With an end of 03-08, a start of 03-05 keeps it. A start of 03-09 falls after it and
        // 02-20 is over ten days before, so both clear it.
        const 还对得上 = endDate && endDate >= startDate && 同一次(startDate, endDate);
        return { startDate, endDate: 还对得上 ? endDate : null, recordedAt: Date.now() };
      },
    });
  }
}

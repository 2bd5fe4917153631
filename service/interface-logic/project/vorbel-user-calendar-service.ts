/*
 * Works out which day and week it is for a user from the stored time zone, and holds document
 * dates to that day.
 */
import type { Kysely } from 'kysely';
import {
  IANA时区Schema,
  业务日期Schema,
  type 时刻,
  计算日期所在周开始,
  计算用户业务日期,
} from '../../../web/toolkit/contracts/business-date';
import type { 数据库表 } from '../../model/project/schema';

/** 不报告时区的旧客户端都在这里；新账号也从它开始。 */
export const 旧客户端时区 = 'Asia/Shanghai';

export type 用户日历 = { timeZone: string; businessDate: string; weekStartDate: string };

export const 计算用户周开始日期 = (时刻: 时刻, 时区: string): string =>
  计算日期所在周开始(计算用户业务日期(时刻, 时区));

export async function 读取用户时区(db: Kysely<数据库表>, userId: string): Promise<string> {
  // An unknown user throws here, and an invalid stored zone throws in the parse below.
  const { time_zone } = await db
    .selectFrom('user')
    .select('time_zone')
    .where('id', '=', userId)
    .executeTakeFirstOrThrow();
  return IANA时区Schema.parse(time_zone);
}

/**
 * Both dates come from one instant, so they agree even around midnight.
 */
export async function 读取用户日历(db: Kysely<数据库表>, userId: string, 现在: 时刻 = Date.now()): Promise<用户日历> {
  const timeZone = await 读取用户时区(db, userId);
  return {
    timeZone,
    businessDate: 计算用户业务日期(现在, timeZone),
    weekStartDate: 计算用户周开始日期(现在, timeZone),
  };
}

/** 没有文档能记在用户的明天：没给日期或日期还没到，都算今天。 */
export async function 规整写入业务日期(
  db: Kysely<数据库表>,
  userId: string,
  日期: string | null,
  现在: 时刻 = Date.now(),
): Promise<string> {
  const { businessDate } = await 读取用户日历(db, userId, 现在);
  if (!日期) return businessDate;
  // The format is checked first because the comparison below is on text. If today is the 10th, the
  // 12th becomes the 10th and the 8th stays.
  业务日期Schema.parse(日期);
  return 日期 > businessDate ? businessDate : 日期;
}

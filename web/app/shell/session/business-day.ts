/*
 * Works out the user's business date on a device whose clock or zone may be off. 登记业务日期锚点 stores
 * the date the service gave and how many days the device lags behind it; 取用户业务日期 and 补上日期 then add
 * that lag to local time. The zone comes from the account, then the device, then a fixed fallback,
 * and 跟上设备时区 moves account and anchor together when the device has travelled.
 */
import * as z from 'zod';
import {
  IANA时区Schema,
  业务日期Schema,
  业务日期偏移,
  计算日期字符串差,
  计算用户业务日期,
} from '../../../toolkit/contracts/business-date';
import { 写入存储, 存储键, 读取存储JSON } from '../storage-keys';
import { type 当前用户, 获得当前用户 } from './current-user';

/** 服务说过的今天，和设备的日期比它晚的天数。没有网时打开也照着算。 */
const 锚点模式 = z.object({ 业务日期: 业务日期Schema, 晚几天: z.int() });
let 业务日期锚点 = 读取存储JSON(存储键.业务日期锚点, 锚点模式);

const 一小时 = 3_600_000;

const 认得 = (时区: string | undefined): 时区 is string => IANA时区Schema.safeParse(时区).success;
/** 有的系统说不出自己在哪个时区：答 null，也就没有时区可告诉服务。 */
export function 设备时区(): string | null {
  const 时区 = Intl.DateTimeFormat().resolvedOptions().timeZone;
  return 认得(时区) ? 时区 : null;
}
/** 登录总要说一个：说不出名字的，照设备的时差。这种名字的正负是反着的。 */
export function 登录时区(): string {
  // An offset of -480 minutes gives -8 and Etc/GMT-8; 300 gives 5 and Etc/GMT+5.
  const 小时 = Math.round(new Date().getTimezoneOffset() / 60);
  return 设备时区() ?? `Etc/GMT${小时 < 0 ? '' : '+'}${小时}`;
}
/** 总有一个能算日期的：账号在新设备上换的时区，旧浏览器不一定认得。 */
export function 账号时区(): string {
  const 账号的 = 获得当前用户()?.timeZone;
  return 认得(账号的) ? 账号的 : (设备时区() ?? 'Asia/Shanghai');
}
const 本机业务日期 = (差毫秒 = 0) => 计算用户业务日期(Date.now() + 差毫秒, 账号时区());

export function 登记业务日期锚点(业务日期: string | null): void {
  // 03:00 前后，钟差几分钟就差一天；这样的设备过一会儿自己就对了，不算它的日期不对。
  const 对着 = [-一小时, 一小时].some((差) => 本机业务日期(差) === 业务日期);
  // A phone showing the 11th while the service says the 10th gets -1.
  const 晚几天 = 对着 || 业务日期 === null ? 0 : 计算日期字符串差(本机业务日期(), 业务日期);
  业务日期锚点 = 业务日期 === null ? null : { 业务日期, 晚几天 };
  写入存储(存储键.业务日期锚点, 业务日期锚点 && JSON.stringify(业务日期锚点));
}

const 设备晚几天 = (): number => 业务日期锚点?.晚几天 ?? 0;
/** 日期不对的设备，说给服务的时刻也照服务的日期。 */
export const 补上日期 = (时刻 = Date.now()): number => 时刻 + 设备晚几天() * 24 * 一小时;

/** 人到了别处，从这时起就按那里的日子记，不等服务。 */
export function 跟上设备时区(用户: 当前用户): void {
  const 时区 = 设备时区();
  if (!时区 || 时区 === 用户.timeZone) return;
  用户.timeZone = 时区;
  // The account zone has just changed, so the local date is computed anew and the known lag is
  // carried over.
  if (业务日期锚点) 登记业务日期锚点(业务日期偏移(本机业务日期(), 业务日期锚点.晚几天));
}

/** 不给时刻就是今天：从服务的日期起随设备一天天往前走，设备的钟拨回去也不倒退。 */
export function 取用户业务日期(时刻?: number): string {
  if (时刻 !== undefined) return 计算用户业务日期(时刻, 账号时区());
  const 今天 = 业务日期偏移(本机业务日期(), 设备晚几天());
  // Dates in year-month-day form compare correctly as text. With the anchor on the 10th and a
  // clock set back to the 7th, the answer stays the 10th.
  return 业务日期锚点 && 业务日期锚点.业务日期 > 今天 ? 业务日期锚点.业务日期 : 今天;
}

/** 推算日期的依据变了，它就变。 */
export const 当前日历标记 = (): string => [账号时区(), 业务日期锚点?.业务日期, 设备晚几天()].join('|');

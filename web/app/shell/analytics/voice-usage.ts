/*
 * Keeps voice call usage in device storage and uploads it in batches. 记录通话使用 splits a call at the
 * business day boundary, saves each part under its own key and then calls 上传使用记录, which parses the
 * stored records, sends them and removes those whose text has not changed since. Storage is the
 * queue, so a record left there waits for the next upload. The upload flag belongs to the module,
 * so one upload runs at a time.
 */
import { v4 as 新编号 } from 'uuid';
import * as z from 'zod';
import { 使用记录契约 } from '../../../toolkit/contracts/api/analytics';
import { 业务日期偏移, 计算用户业务日期, 计算用户业务日起始时间 } from '../../../toolkit/contracts/business-date';
import { 本机存储 } from '../../../toolkit/contracts/device-storage';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 账号时区 } from '../session/business-day';
import { 写入存储, 每用户存储键, 用户键, 读取存储 } from '../storage-keys';
import { 可用使用分析, 安静请求, 最长保留 } from './allowed';
import { 读取设备信息 } from './device-info';

const 每批 = 100;
const 默认时区 = 'Asia/Shanghai';

const 使用记录模式 = z.object({
  deviceId: z.string(),
  brand: z.string(),
  model: z.string(),
  platform: z.string(),
  appVersion: z.string(),
  id: z.string(),
  kind: z.literal('voice_call'),
  date: z.string(),
  timeZone: z.string().default(默认时区),
  startedAt: z.iso.datetime(),
  seconds: z.int().min(0),
  finished: z.boolean(),
});
type 使用记录 = z.infer<typeof 使用记录模式>;

const 前缀 = (用户id: string) => `${用户键(每用户存储键.通话用量, 用户id)}:`;
const 次日键 = (通话id: string) => `vorbel_voice_next_day:${通话id}`;

/** 业务日在凌晨三点换；跨过它的通话分成两天。 */
export function 拆分通话(开始: number, 秒数: number, 时区: string) {
  const 日期 = 计算用户业务日期(开始, 时区);
  const 边界 = 计算用户业务日起始时间(业务日期偏移(日期, 1), 时区);
  // Rounded up, so a started second belongs to the first day and whole seconds stay whole: 29.4
  // seconds before the boundary, a 90 second call splits into 30 and 60.
  const 当天秒数 = Math.min(秒数, Math.ceil((边界 - 开始) / 1000));
  const 当天 = { date: 日期, startedAt: new Date(开始).toISOString(), seconds: 当天秒数 };
  if (秒数 <= 当天秒数) return { 当天, 次日: null };
  const 次日 = {
    date: 计算用户业务日期(边界, 时区),
    startedAt: new Date(边界).toISOString(),
    seconds: 秒数 - 当天秒数,
  };
  return { 当天, 次日 };
}

/**
 * The second part needs an id that survives repeated reports. It is stored per call, so each
 * report rewrites the same record instead of adding one.
 */
function 取次日编号(通话id: string): string {
  const 旧的 = 读取存储(次日键(通话id));
  if (旧的) return 旧的;
  const 新的 = 新编号();
  写入存储(次日键(通话id), 新的);
  return 新的;
}

/** 通话中每十几秒报一次，结束时再报一次；同一通电话总是改写同一条。 */
export async function 记录通话使用(
  用户id: string,
  通话id: string,
  开始: number,
  秒数: number,
  finished: boolean,
): Promise<void> {
  if (!有远端服务 || !可用使用分析(用户id)) return;
  const timeZone = 账号时区();
  const 公共 = { ...(await 读取设备信息()), kind: 'voice_call' as const, timeZone, finished };
  const 保存 = (记录: 使用记录) => 写入存储(`${前缀(用户id)}${记录.id}`, JSON.stringify(记录));
  const { 当天, 次日 } = 拆分通话(开始, 秒数, timeZone);
  保存({ ...公共, ...当天, id: 通话id });
  if (次日) 保存({ ...公共, ...次日, id: 取次日编号(通话id) });
  // The last report has already used the stored id, so it can go.
  if (finished) 写入存储(次日键(通话id), null);
  await 上传使用记录(用户id);
}

let 上传中 = false;

export async function 上传使用记录(用户id: string): Promise<void> {
  if (上传中 || 当前网络不可用()) return;
  const 键们 = 本机存储.键们().filter((键) => 键.startsWith(前缀(用户id)));
  // Once analytics is not allowed, what is still queued is deleted rather than sent.
  if (!可用使用分析(用户id)) {
    for (const 键 of 键们) 写入存储(键, null);
    return;
  }
  上传中 = true;
  try {
    // Records are parsed before the cut to 100, so bad and expired ones are cleared even beyond
    // the first batch.
    const 要送 = 键们.flatMap(读取一条).slice(0, 每批);
    if (要送.length === 0) return;
    // If this throws, the loop below is skipped and the records stay queued.
    await 安静请求(用户id, 使用记录契约, { records: 要送.map(({ 记录 }) => 记录) });
    // 送的时候又改过的（通话还在继续），留到下次。
    for (const { 键, 原文 } of 要送) if (读取存储(键) === 原文) 写入存储(键, null);
  } finally {
    上传中 = false;
  }
}

/** 坏了的一条和太旧的一条都删掉，不挡住别的。 */
function 读取一条(键: string): { 键: string; 原文: string; 记录: 使用记录 }[] {
  const 原文 = 读取存储(键) ?? '';
  try {
    const 记录 = 使用记录模式.parse(JSON.parse(原文));
    if (Date.now() - Date.parse(记录.startedAt) <= 最长保留) return [{ 键, 原文, 记录 }];
    void 获得网页日志().warn('过期的使用分析记录已清理');
  } catch (错误) {
    void 获得网页日志().warn('读不懂的使用分析记录已清理', 错误);
  }
  写入存储(键, null);
  return [];
}

/*
 * Keeps the account's switches and AI consent in step between device and service. 更新账号偏好 writes
 * the change locally and into a pending record, then 同步账号偏好 sends the pending fields one at a time
 * through a queue per user. Each answer passes through 合并服务端偏好, where pending changes win over the
 * service's values. After the pending fields come the older device-only choices, which 迁移本机偏好
 * fills in once.
 */
import * as z from 'zod';
import { type 偏好开关, 偏好开关们, 每个开关, type 账号偏好 } from '../../../toolkit/contracts/account';
import { 偏好修改Schema, 偏好契约 } from '../../../toolkit/contracts/api/account';
import type { 正文 } from '../../../toolkit/contracts/api/contract';
import { 记下失败 } from '../../../toolkit/contracts/log';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静调用 } from '../../../toolkit/request/call';
import { 偏好开关键, 写入存储, 每用户存储键, 用户键, 读取存储, 读取存储JSON, 读取存储开关 } from '../storage-keys';
import { 补上日期 } from './business-day';
import { 获得当前用户, 获得当前用户id } from './current-user';
import { 刷新声音开关, 通知收回AI同意, 通知有排着的 } from './signals';
import { 创建用户队列 } from './user-tasks';

export const 使用分析变化事件 = 'vorbel-optional-analytics-change';

const 上传时限 = 10_000;
/** 隔了这么久才送到的，别处也许又说过。 */
const 算晚 = 10 * 60_000;
const 偏好字段们 = [...偏好开关们, 'aiConsent'] as const;

/** 设置页和同意页改的：开关只有是与否，同意可以收回。 */
const 偏好修改模式 = 偏好修改Schema.omit({ fillOnly: true }).strip();
export type 偏好修改 = z.infer<typeof 偏好修改模式>;

const 本机同意模式 = z.object({ userId: z.string(), agreedAt: z.number(), policyVersion: z.string() });

function 读取本机同意(用户id: string): 账号偏好['aiConsent'] {
  const 键 = 用户键(每用户存储键.AI同意, 用户id);
  const 记录 = 读取存储JSON(键, 本机同意模式);
  if (!记录) {
    // Something is stored but does not parse, so it is removed and counts as no consent.
    if (读取存储(键) !== null) 写入存储(键, null);
    return null;
  }
  if (记录.userId !== 用户id) return null;
  return { version: 记录.policyVersion, agreedAt: new Date(记录.agreedAt).toISOString() };
}

export function 读取本机偏好(用户id: string): 账号偏好 {
  return { ...每个开关((开关) => 读取存储开关(偏好开关键(开关, 用户id))), aiConsent: 读取本机同意(用户id) };
}

/** 只写变了的，所以没变的不会惊动任何人。 */
export function 写入本机偏好(用户id: string, 偏好: 账号偏好): void {
  const 原来 = 读取本机偏好(用户id);
  for (const 开关 of 偏好开关们) {
    const 值 = 偏好[开关];
    if (值 !== 原来[开关]) 写入存储(偏好开关键(开关, 用户id), 值 === null ? null : String(值));
  }
  if (偏好.soundEnabled !== 原来.soundEnabled) 刷新声音开关();
  if (偏好.optionalAnalyticsEnabled !== 原来.optionalAnalyticsEnabled)
    window.dispatchEvent(new Event(使用分析变化事件));
  const { aiConsent: 同意 } = 偏好;
  if (同意?.version === 原来.aiConsent?.version && 同意?.agreedAt === 原来.aiConsent?.agreedAt) return;
  写入存储(
    用户键(每用户存储键.AI同意, 用户id),
    同意 && JSON.stringify({ userId: 用户id, agreedAt: Date.parse(同意.agreedAt), policyVersion: 同意.version }),
  );
  if (!同意) 通知收回AI同意();
}

/** `初选于`：账号上还空着时选的，是什么时候选的。 */
const 待同步模式 = 偏好修改模式.extend({ 初选于: z.partialRecord(z.enum(偏好开关们), z.number()).default({}) });
const 待同步键 = (用户id: string) => 用户键(每用户存储键.待同步偏好, 用户id);
const 读取待同步 = (用户id: string) => 读取存储JSON(待同步键(用户id), 待同步模式) ?? { 初选于: {} };
const 头一项 = (待同步: object) => 偏好字段们.find((字段) => 字段 in 待同步);
/**
 * Once no preference field is left the whole record goes, even if 初选于 still holds times.
 */
const 写入待同步 = (用户id: string, 待同步: object) =>
  写入存储(待同步键(用户id), 头一项(待同步) ? JSON.stringify(待同步) : null);
const 已迁移 = (用户id: string) => 读取存储开关(用户键(每用户存储键.偏好迁移标记, 用户id)) === true;

/** 问账号前后不一样，那份回答说的就是以前的。 */
export function 写下设置(): string {
  const 用户id = 获得当前用户id() ?? '';
  return JSON.stringify([读取本机偏好(用户id), 读取待同步(用户id), 获得当前用户()?.experienceImprovementEnabled]);
}

/** 界面马上用新的；服务随后知道，断网时网络回来再送。 */
export function 更新账号偏好(用户id: string, 修改: 偏好修改): void {
  const 原来 = 读取本机偏好(用户id);
  const 待同步 = 读取待同步(用户id);
  // A time is kept for a switch that was unset. Replacing an earlier choice gives undefined, so
  // 送出一项 does not treat it as late.
  const 初选 = (开关: 偏好开关) => (原来[开关] === null ? 补上日期() : undefined);
  const 初选于 = 每个开关((开关) => (开关 in 修改 ? 初选(开关) : 待同步.初选于[开关]));
  写入本机偏好(用户id, { ...原来, ...修改 });
  写入待同步(用户id, { ...待同步, ...修改, 初选于 });
  通知有排着的();
  const token = API管理器.获得token();
  if (token !== null) void 同步账号偏好(用户id, token, null);
}

const 排队 = 创建用户队列();

/** 一个用户同时只有一次在传；从不抛出。服务端的偏好还不知道时给 null。 */
export function 同步账号偏好(用户id: string, token: string | null, 服务端: 账号偏好 | null): Promise<void> {
  // 不等排到：那时没送到的已经送到，就拦不住这份更早的回答了。
  if (服务端) 合并服务端偏好(用户id, 服务端);
  const 没成 = 记下失败('同步账号偏好失败，之后进入应用时重试');
  return 排队(用户id, () => 同步一次(用户id, token, 服务端)).catch(没成);
}

/** 先送到还没送的，再问服务。问不到就答 true：没有人说过收回。 */
export async function 服务记着同意(用户id: string, token: string | null): Promise<boolean> {
  await 同步账号偏好(用户id, token, null);
  // An empty change serves as a question, and queueing it puts it behind uploads already waiting.
  return 排队(用户id, async () => (await 上传账号偏好({}, token)).aiConsent !== null).catch(() => true);
}

/** 一项一项地送；每送一项，服务的回答马上并进来。 */
async function 同步一次(用户id: string, token: string | null, 已知: 账号偏好 | null): Promise<void> {
  const 还是他 = () => API管理器.获得token() === token;
  let 服务端 = 已知;
  // The record is read again each round, so changes made during an upload are picked up. A failed
  // upload leaves the loop with the rest still pending.
  for (let 字段 = 头一项(读取待同步(用户id)); 字段 && 还是他(); 字段 = 头一项(读取待同步(用户id))) {
    服务端 = await 送出一项(用户id, token, 字段);
    if (还是他()) 合并服务端偏好(用户id, 服务端);
  }
  if (还是他() && !已迁移(用户id)) await 迁移本机偏好(用户id, token, 服务端);
}

/** 晚到的不盖掉别处后来说的：账号上还空着才填；对 AI 的同意不再补，用到时会再问。说了不的总算数。 */
async function 送出一项(用户id: string, token: string | null, 字段: keyof 账号偏好): Promise<账号偏好> {
  const { [字段]: 值, aiConsent: 同意, 初选于 } = 读取待同步(用户id);
  const 何时 = 字段 === 'aiConsent' ? 同意 && Date.parse(同意.agreedAt) : 初选于[字段];
  // Chosen at 12:00 and sent at 12:11 is late; at 12:09 it is not. false and null fail the first
  // test, and an unknown time gives a difference near zero.
  const 晚了 = Boolean(值) && 补上日期() - (何时 ?? 补上日期()) > 算晚;
  // A late consent sends an empty change, so the answer shows what the service holds without
  // altering it.
  const 修改 = 晚了 && 字段 === 'aiConsent' ? {} : { [字段]: 值, ...(晚了 && { fillOnly: true }) };
  const 服务端 = await 上传账号偏好(修改, token);
  // 上传期间又改过的留着，下一轮再传。
  const { [字段]: 现在的, ...别的 } = 读取待同步(用户id);
  // Compared as JSON because a consent is an object. On a mismatch the newer value stays pending.
  if (JSON.stringify(现在的) === JSON.stringify(值)) 写入待同步(用户id, 别的);
  return 服务端;
}

/** 偏好以前只存在设备上：把服务还不知道的补给它，每个用户在每台设备上一次。 */
async function 迁移本机偏好(用户id: string, token: string | null, 已知: 账号偏好 | null): Promise<void> {
  const 服务端 = 已知 ?? (await 上传账号偏好({}, token));
  // 声音和触感的键里没有用户：换了人，本机的已经是别人的选择。
  if (API管理器.获得token() !== token) return;
  const 本机 = 读取本机偏好(用户id);
  const 要补 = 偏好字段们.filter((字段) => 服务端[字段] === null && 本机[字段] !== null);
  if (要补.length > 0)
    await 上传账号偏好({ fillOnly: true, ...Object.fromEntries(要补.map((字段) => [字段, 本机[字段]])) }, token);
  // Written after the upload succeeded; a failure above skips it and the next sync tries again.
  写入存储(用户键(每用户存储键.偏好迁移标记, 用户id), 'true');
}

async function 上传账号偏好(修改: 正文<typeof 偏好契约>, token: string | null): Promise<账号偏好> {
  const 响应 = await 安静调用(偏好契约, 修改, {
    授权token: token,
    时限: 上传时限,
  });
  if (响应.status !== 'success') throw new Error(`上传账号偏好失败：${响应.status}`);
  return 响应.data.preferences;
}

/** 本机还没送到的修改，和还没补给服务的旧选择，都不让服务端的值盖掉。 */
export function 合并服务端偏好(用户id: string, 服务端: 账号偏好): void {
  const 本机 = 读取本机偏好(用户id);
  const 未补 = 已迁移(用户id) ? [] : 偏好字段们.filter((字段) => 服务端[字段] === null);
  // Later spreads win: service values first, then older local choices it lacks, then pending
  // changes.
  写入本机偏好(用户id, {
    ...服务端,
    ...Object.fromEntries(未补.map((字段) => [字段, 本机[字段]])),
    ...读取待同步(用户id),
  });
}

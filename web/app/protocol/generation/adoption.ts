/*
 * Turns a guide draft into a plan on the server and keeps looking for the outcome even when the
 * answer is lost. Running adoptions sit in a map keyed by report, while a storage entry per user
 * lets a reopened app resume waiting. The sending loop alternates between listening to its request
 * and reading the newest plan, so success can come from either. On success the caches and guidance
 * marks are moved on; at either end the entries are cleared and listeners are told.
 */
import * as z from 'zod';
import { type 生成错误回答, 说明书过期码, 采纳说明书契约 } from '../../../toolkit/contracts/api/guide';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 最多等 } from '../../../toolkit/contracts/waiting';
import { 成功提示, 警告提示 } from '../../../toolkit/overlay/toast';
import { 安静取得 } from '../../../toolkit/request/call';
import { 网络请求错误, 超时码 } from '../../../toolkit/request/failure-texts';
import { 服务认得重复 } from '../../../toolkit/request/safe-repeats';
import { 双语 } from '../../../toolkit/texts/pair';
import { 读取集合 } from '../../shell/data/document-store';
import { 写入强制引导标记, 读取强制引导标记 } from '../../shell/data/first-run';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 监听会话重置, 通知数据已变 } from '../../shell/session/signals';
import { 写入存储, 每用户存储键, 用户键, 读取存储 } from '../../shell/storage-keys';
import { 标记新计划未看, 清除选定计划 } from '../page/handover';
import { 等待毫秒 } from '../preview/motion';
import { 没等到回答 } from '../preview/texts';
import { 说明书生成 } from './guide-task';
import { 协议重排进行中, 确保协议生成订阅 } from './plan-stream';
import { 拒绝原因文案 } from './refusals';
import { 换了人错误, 生成现场, 通知生成状态变化 } from './state';

export class 说明书过期错误 extends Error {
  readonly 过期原因: 'gear' | 'other';
  readonly 新增装备: string[];
  readonly 移除装备: string[];

  constructor({ error, staleReason = 'other', addedGear = [], removedGear = [] }: 生成错误回答) {
    super(error);
    this.过期原因 = staleReason;
    this.新增装备 = addedGear;
    this.移除装备 = removedGear;
  }
}

const 采纳们 = new Map<string, { 结果: Promise<void>; 开始时间: number }>();
监听会话重置(() => 采纳们.clear());

export const 读取采纳中报告id = (): string | null => [...采纳们.keys()][0] ?? null;
export const 采纳开始时间 = (): number | undefined => [...采纳们.values()][0]?.开始时间;
export const 计划排好了文案 = (): string => 双语('你的护肤计划已经排好了。', 'Your seven-day plan is ready.');

const 计划模式 = z.object({ _id: z.string(), reportId: z.string().nullish(), generatedAt: z.number().nullish() });
const 送过键 = () => 用户键(每用户存储键.采纳中, 获得当前用户id() ?? '');

/** 请服务采纳过、还没听到结果的那份。重新打开过应用，也只等它，不再送一遍。 */
export function 读取送过的采纳() {
  // The entry holds id, start and draft time separated by spaces; a missing third part reads as 0.
  // A start that is absent or not a number becomes NaN, fails the age check and counts as no
  // entry.
  const [报告id, 于, 写于 = 0] = (读取存储(送过键()) ?? '').split(' ');
  return 报告id && 还不算久(Number(于)) ? { 报告id, 于: Number(于), 写于: Number(写于) } : null;
}

/** 过期的码各家不同；说得出哪里变了的，就是过期。 */
const 说过期了 = ({ error, staleReason, addedGear = [], removedGear = [] }: 生成错误回答): boolean =>
  error === 说明书过期码 || staleReason !== undefined || addedGear.length + removedGear.length > 0;

export async function 采纳说明书(报告id: string): Promise<string> {
  const 回答 = await 安静取得(采纳说明书契约, { reportId: 报告id });
  if (!('error' in 回答)) return 回答.protocolId;
  throw 说过期了(回答) ? new 说明书过期错误(回答) : new Error(拒绝原因文案(回答.error) ?? '');
}

export async function 读最新计划(): Promise<z.infer<typeof 计划模式> | undefined> {
  const 最近一份 = { orderBy: { field: 'generatedAt', direction: 'desc' }, limit: 1 } as const;
  return (await 读取集合('user_protocols', 计划模式, 最近一份, 安静取得))[0];
}

const 没听到 = () => new 网络请求错误(超时码, 超时码);
const 正在排 = () => 确保协议生成订阅().then(协议重排进行中, () => false);
/** 排一份要几分钟；过了这么久还没有，才算没排成。 */
const 还不算久 = (开始时间: number) => Math.abs(Date.now() - 开始时间) < 600_000;

/** 丢了：没听到回答，或者过了半分钟才出错（网关不等了），服务也许还在排。一送就断的，多半没送到。 */
async function 送一次<答>(送: () => Promise<答>): Promise<{ 答: 答 } | { 错误: unknown; 丢了: boolean }> {
  const 于 = Date.now();
  try {
    return { 答: await 送() };
  } catch (错误) {
    const 用了 = Date.now() - 于;
    // Example: no answer after 1.5 s is not lost unless the service recognises repeats, but after
    // 3 s it is. Any other network error needs more than 30 s.
    const 丢了 = 没等到回答(错误) ? 用了 > 2000 || 服务认得重复() : 错误 instanceof 网络请求错误 && 用了 > 30_000;
    return { 错误, 丢了 };
  }
}

/** 请服务排计划，只送一次，除非它认得重复。回答丢了，或者别处已经在排，都接着看；答 null 是自己看到的。 */
export async function 排到底<答>(
  送: () => Promise<答>,
  是它: (最新: z.infer<typeof 计划模式>) => boolean,
  { 开始时间 = Date.now(), 送过 = false, 还要等 = (): boolean => true } = {},
): Promise<答 | null> {
  let 在送 = 送过 ? Promise.resolve({ 错误: 没听到(), 丢了: true }) : 送一次(送);
  // The pause grows from 2 s to 3, 4.5, 6.75 and so on, and is capped at 20 s.
  for (let 停顿 = 2000; ; 停顿 = Math.min(停顿 * 1.5, 20_000)) {
    const 听到 = await 最多等(在送, 停顿);
    if (听到 && '答' in 听到) return 听到.答;
    if (听到?.错误 instanceof 说明书过期错误) throw 听到.错误;
    const 最新 = await 读最新计划().catch(() => undefined);
    if (最新 && 是它(最新)) return null;
    // A heard error is final only if it was not lost and no plan is being arranged elsewhere.
    const 拒绝了 = 听到 && !听到.丢了 && !(await 正在排());
    if (拒绝了 || !还要等() || !还不算久(开始时间)) throw 听到?.错误 ?? 没听到();
    // Once the request has settled, the wait above returns at once, so without this pause the loop
    // would spin.
    if (听到) await 等待毫秒(停顿);
    if (听到?.丢了 && 服务认得重复()) 在送 = 送一次(送);
  }
}

/** 计划换成新的了：缓存着的页面要重读，被带着走第一份计划的人该去收尾了。 */
export function 计划已换新(用户id: string): void {
  清除选定计划();
  说明书生成.刚写好 = null;
  通知数据已变();
  if (读取强制引导标记(用户id) === 'flow') 写入强制引导标记(用户id, 'tutorial');
  标记新计划未看(用户id);
  // 草稿不一定是在流程里采纳的。走到哪、身体怎么样，都已经在计划里了。
  for (const 键 of [每用户存储键.流程续接, 每用户存储键.安全回答]) 写入存储(用户键(键, 用户id), null);
}

/** 一份报告只采纳一次：再来的人等的是同一个结果。说明书 `写于` 何时，分得出同一份报告从前的计划。 */
export function 后台采纳说明书(报告id: string, 写于 = 0): Promise<void> {
  const 已有的 = 采纳们.get(报告id);
  if (已有的) return 已有的.结果;
  const [用户id, 键, 上次] = [获得当前用户id(), 送过键(), 读取送过的采纳()];
  const 送过 = 上次?.报告id === 报告id;
  // A resumed adoption keeps its first start time, so reopening the app does not renew the ten
  // minutes.
  const 这次 = 送过 ? 上次 : { 报告id, 于: Date.now(), 写于 };
  写入存储(键, Object.values(这次).join(' '));
  const 结束 = (提示: () => void) => {
    if (!还要等()) return;
    采纳们.delete(报告id);
    写入存储(键, null);
    if (生成现场.前台观看数 === 0) 提示();
    通知生成状态变化();
  };
  // Comparing the promise itself makes a cleared or replaced entry end this run's interest. It is
  // first called after an await, when both the constant and the map entry exist.
  const 还要等 = () => 采纳们.get(报告id)?.结果 === 结果;
  const 结果: Promise<void> = 排到底(
    () => 采纳说明书(报告id),
    ({ reportId, generatedAt }) => reportId === 报告id && (generatedAt ?? Number.POSITIVE_INFINITY) > 这次.写于,
    { 开始时间: 这次.于, 送过, 还要等 },
  ).then(
    () => {
      if (!用户id || !还要等()) throw 换了人错误();
      计划已换新(用户id);
      结束(() => 成功提示(计划排好了文案()));
    },
    (错误: unknown) => {
      if (还要等()) void 获得网页日志().warn('后台采用说明书失败', 错误);
      结束(() =>
        警告提示(双语('护肤计划没有排成功，请重新进入再试一次。', 'Your plan could not be set up. Please try again.')),
      );
      throw 错误;
    },
  );
  // Nobody may be awaiting a background run, so this handler prevents an unhandled rejection;
  // callers of the returned promise still see the error.
  结果.catch(() => undefined);
  采纳们.set(报告id, { 结果, 开始时间: 这次.于 });
  setTimeout(通知生成状态变化);
  return 结果;
}

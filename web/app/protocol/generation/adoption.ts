import * as z from 'zod';
import { type 生成错误回答, 说明书过期码, 采纳说明书契约 } from '../../../toolkit/contracts/api/guide';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 成功提示, 警告提示 } from '../../../toolkit/overlay/toast';
import { 安静取得 } from '../../../toolkit/request/call';
import { 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 读取集合 } from '../../shell/data/document-store';
import { 写入强制引导标记, 读取强制引导标记 } from '../../shell/data/first-run';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 监听会话重置, 通知数据已变 } from '../../shell/session/signals';
import { 写入存储, 每用户存储键, 用户键 } from '../../shell/storage-keys';
import { 标记新计划未看, 清除选定计划 } from '../page/handover';
import { 读取生成预检 } from './precheck';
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

/** 平常几秒就好；再久的多半断了，服务照样在排，由预检来说排完没有。 */
const 最多等一次 = 30_000;
const 最长停顿 = 20_000;
const 计划模式 = z.object({ reportId: z.string().nullish() });

export async function 采纳说明书(报告id: string): Promise<string> {
  const 回答 = await 安静取得(采纳说明书契约, { reportId: 报告id }, { 时限: 最多等一次 });
  if (!('error' in 回答)) return 回答.protocolId;
  throw 回答.error === 说明书过期码 ? new 说明书过期错误(回答) : new Error(拒绝原因文案(回答.error) ?? 回答.error);
}

async function 等服务排完(报告id: string, 还要等: () => boolean): Promise<void> {
  let { accepting } = await 读取生成预检();
  for (let 停顿 = 2000; accepting === 报告id && 还要等(); 停顿 = Math.min(停顿 * 1.5, 最长停顿)) {
    await new Promise((到点) => setTimeout(到点, 停顿));
    ({ accepting } = await 读取生成预检().catch(() => ({ accepting })));
  }
}

async function 已按它排好(报告id: string): Promise<boolean> {
  const 最近一份 = { orderBy: { field: 'generatedAt', direction: 'desc' }, limit: 1 } as const;
  const [计划] = await 读取集合('user_protocols', 计划模式, 最近一份, 安静取得);
  return 计划?.reportId === 报告id;
}

/** 丢了回答，或者别处已经在采纳：等服务排完，看计划是不是按它排的。 */
async function 采纳到底(报告id: string, 还要等: () => boolean): Promise<void> {
  try {
    await 采纳说明书(报告id);
  } catch (错误) {
    if (错误 instanceof 说明书过期错误) throw 错误;
    const 去看 = 等服务排完(报告id, 还要等).then(() => 已按它排好(报告id));
    if (await 去看.catch(() => Promise.reject(错误))) return;
    if (!(错误 instanceof 网络请求错误) || !还要等()) throw 错误;
    await 采纳说明书(报告id);
  }
}

/** 计划换成新的了：缓存着的页面要重读，被带着走第一份计划的人该去收尾了。 */
export function 计划已换新(用户id: string): void {
  清除选定计划();
  通知数据已变();
  if (读取强制引导标记(用户id) === 'flow') 写入强制引导标记(用户id, 'tutorial');
  标记新计划未看(用户id);
  // 草稿不一定是在流程里采纳的。走到哪、身体怎么样，都已经在计划里了。
  for (const 键 of [每用户存储键.流程续接, 每用户存储键.安全回答]) 写入存储(用户键(键, 用户id), null);
}

/** 一份报告只采纳一次：再来的人等的是同一个结果。 */
export function 后台采纳说明书(报告id: string): Promise<void> {
  const 已有的 = 采纳们.get(报告id);
  if (已有的) return 已有的.结果;
  const 用户id = 获得当前用户id();
  const 还是他的 = () => 采纳们.get(报告id)?.结果 === 结果;
  const 结束 = (提示: () => void) => {
    if (!还是他的()) return;
    采纳们.delete(报告id);
    if (生成现场.前台观看数 === 0) 提示();
    通知生成状态变化();
  };
  const 结果: Promise<void> = 采纳到底(报告id, () => 采纳们.has(报告id) && 用户id === 获得当前用户id()).then(
    () => {
      if (!用户id || !还是他的()) throw 换了人错误();
      计划已换新(用户id);
      结束(() => 成功提示(计划排好了文案()));
    },
    (错误: unknown) => {
      if (还是他的()) void 获得网页日志().warn('后台采用说明书失败', 错误);
      结束(() =>
        警告提示(双语('护肤计划没有排成功，请重新进入再试一次。', 'Your plan could not be set up. Please try again.')),
      );
      throw 错误;
    },
  );
  结果.catch(() => undefined);
  采纳们.set(报告id, { 结果, 开始时间: Date.now() });
  setTimeout(通知生成状态变化);
  return 结果;
}

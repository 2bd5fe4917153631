import type { 装备 } from '../../../toolkit/contracts/api/products';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import type { 协议任务项, 协议文档 } from '../../../toolkit/contracts/plan-document';
import { type 用户档案, 用户档案模式 } from '../../shell/data/profiles';
import { 离线读缓存读取, 读取缓存值 } from '../../shell/data/read-cache';
import { 读取此刻的档案 } from '../generation/precheck';
import { 最后说的 } from '../generation/safety-rule';
import { 存着的装备 } from './products';
import { 取计划状态, type 计划状态 } from './state';

export type 停用依据 = Partial<Pick<计划状态, '孕期不用的' | '档案'>>;

const 档案 = { 接口: 'user_profiles', 校验: 用户档案模式.nullable() };

/**
 * 架上怀孕、备孕或哺乳时不能用的，按编号给出原因，和护肤架说的一样；成分表很长，用到才下载。
 * 计划用着它们的人，才去看账号上说没说怀孕。没读到的不答，照原来知道的。
 */
export async function 读取停用依据(
  { weeklyProtocol: 周 }: 协议文档,
  产品们: readonly 装备[],
  读档案: () => Promise<用户档案 | null> = () => 离线读缓存读取({ ...档案, 加载: 读取此刻的档案 }),
): Promise<停用依据> {
  const 依据: 停用依据 = {};
  try {
    const { 孕期停用原因 } = await import('../../diet/shelf/pairing');
    const 不能用的 = new Map(产品们.map((一件) => [一件.id, 孕期停用原因(一件)] as const));
    依据.孕期不用的 = 不能用的;
    const 用着 = 周?.days.flat().some(({ linkedAssetId = '' }) => 不能用的.get(linkedAssetId));
    依据.档案 = 用着 ? await 读档案() : null;
  } catch (错误) {
    void 获得网页日志().warn('没看到该停用哪些', 错误);
  }
  return 依据;
}

/** 只看手机上存着的：断着网也不劝她用。 */
export const 存着的停用依据 = (用户id: string, 协议: 协议文档): Promise<停用依据> =>
  读取停用依据(协议, 存着的装备(用户id), async () => 读取缓存值(用户id, 档案.接口, 档案.校验));

/** 不论是谁：孕期为什么不能用这一步的产品。 */
export const 孕期提醒 = ({ linkedAssetId = '' }: 协议任务项): string | null =>
  取计划状态().孕期不用的.get(linkedAssetId) ?? null;

/** 她说了在孕期，计划却还劝她用：这一步先停用，不能打勾，也算有了交代。 */
export function 停用原因(任务: 协议任务项): string | null {
  const { 用户id, 档案 } = 取计划状态();
  const 原因 = 任务.linkedAssetAction === '建议使用' ? 孕期提醒(任务) : null;
  return 原因 && 最后说的(用户id ?? '', 档案).答案.pregnancy ? 原因 : null;
}

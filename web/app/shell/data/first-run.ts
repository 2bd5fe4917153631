import * as z from 'zod';
import { 建档完成契约 } from '../../../toolkit/contracts/api/account';
import type { JSON对象 } from '../../../toolkit/contracts/envelope';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静取得, 调用 } from '../../../toolkit/request/call';
import { 保存当前用户, type 当前用户 } from '../session/current-user';
import { 教程标记已设置 } from '../session/tutorial-marks';
import { 写入存储, 每用户存储键, 用户键, 读取存储, 读取开关 } from '../storage-keys';
import { 写入集合, 读取集合 } from './document-store';
import { 读取用户档案 } from './profiles';
import { 限时 } from './time-limit';

/** flow：带着走完第一份计划；tutorial：计划到了首页，还欠一次首页教学。 */
export type 强制引导 = 'flow' | 'tutorial';

const 强制引导键 = (用户id: string) => 用户键(每用户存储键.强制引导, 用户id);
const 引导完成键 = (用户id: string) => 用户键(每用户存储键.功能引导完成, 用户id);

export function 读取强制引导标记(用户id: string): 强制引导 | null {
  const 值 = 读取存储(强制引导键(用户id));
  return 值 === 'flow' || 值 === 'tutorial' ? 值 : null;
}

export function 写入强制引导标记(用户id: string, 标记: 强制引导 | null): void {
  写入存储(强制引导键(用户id), 标记);
}

/** 第一次来的人，还在被带着认识应用。 */
export const 新手引导中 = (用户id: string): boolean =>
  读取强制引导标记(用户id) !== null ||
  (教程标记已设置(用户id, 'first-guide-stage-active') && !教程标记已设置(用户id, 'first-guide-stage-done'));

export const 本机引导已完成 = (用户id: string): boolean => 读取开关(引导完成键(用户id)) === true;
export const 记住本机引导完成 = (用户id: string): void => 写入存储(引导完成键(用户id), 'true');

const 档案引导模式 = z.looseObject({ _id: z.string().optional(), onboardingStages: z.unknown() });

/** 失败时已经提示过用户，并且抛出。 */
export async function 记录功能引导完成(用户id: string, 额外标志: Record<string, boolean> = {}): Promise<void> {
  const token = API管理器.获得token();
  const [档案] = z.array(档案引导模式).parse(await 读取集合('user_profiles', {}, token));
  const 旧阶段 = z.record(z.string(), z.unknown()).safeParse(档案?.onboardingStages).data as JSON对象 | undefined;
  const updatedAt = Date.now();
  const data = { onboardingStages: { ...旧阶段, featureGuide: true, ...额外标志 }, updatedAt };
  await 写入集合(
    'user_profiles',
    档案?._id
      ? { operation: 'update', documentId: 档案._id, data }
      : { operation: 'add', data: { _id: 用户id, ...data, createdAt: updatedAt } },
    token,
  );
  await 调用(建档完成契约, {}, { 授权token: token });
}

/** 答 false 时什么也没记下，可以再试。 */
export async function 记录建档完成(用户: 当前用户): Promise<boolean> {
  const token = API管理器.获得token();
  try {
    await 记录功能引导完成(用户.id, { forcedV3: true });
  } catch (错误) {
    void 获得网页日志().warn('记录建档完成失败，退回旧建档页', 错误);
    return false;
  }
  // 等着的时候退出了登录：不能把他再写回这台设备。
  if (API管理器.获得token() !== token) return false;
  // 没有服务就写不出说明书，那样的引导走不完。
  if (有远端服务) 写入强制引导标记(用户.id, 'flow');
  记住本机引导完成(用户.id);
  用户.hasOnboarded = true;
  保存当前用户(用户);
  return true;
}

/** 第一份计划还没走完就换了设备，或者重新登录过：引导接着来。从不抛出。 */
export async function 补写强制引导标记(用户: 当前用户, 协议数: number): Promise<void> {
  if (读取强制引导标记(用户.id) !== null || 协议数 > 0 || !有远端服务) return;
  const token = API管理器.获得token();
  try {
    const 阶段 = (await 读取用户档案())?.onboardingStages;
    if (阶段?.forcedV3 !== true) return;
    const { 生成预检契约 } = await import('../../../toolkit/contracts/api/guide');
    const { firstGenerationDone, draft } = await 安静取得(生成预检契约, {}, 限时);
    const 没走完 = !firstGenerationDone || (draft !== null && !draft.stale);
    if (没走完 && API管理器.获得token() === token) 写入强制引导标记(用户.id, 'flow');
  } catch (错误) {
    void 获得网页日志().warn('按后端补强制引导标记失败，按没有引导处理', 错误);
  }
}

/*
 * Tracks whether a new user is still being led through the app, with a flag on the device and
 * stage marks in the profile on the service. Finishing onboarding writes the stages, reports
 * completion, and sets the local flags without holding up start-up beyond a limit. A later start
 * can rebuild the forced guide flag from the profile and recent reports. Both paths compare the
 * token from before the wait with the one after it.
 */
import { 建档完成契约 } from '../../../toolkit/contracts/api/account';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 最多等 } from '../../../toolkit/contracts/waiting';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 安静取得, 认定用户 } from '../../../toolkit/request/call';
import { 接口请求错误 } from '../../../toolkit/request/failure-texts';
import { 保存当前用户, type 当前用户 } from '../session/current-user';
import { 取服务状态 } from '../session/service-status';
import { 教程标记已设置 } from '../session/tutorial-marks';
import { 写入存储, 每用户存储键, 用户键, 读取存储, 读取存储开关 } from '../storage-keys';
import type { 问法 } from './document-store';
import { 改写用户档案, 读取用户档案 } from './profiles';

/** flow：带着走完第一份计划；tutorial：计划到了首页，还欠一次首页教学。 */
export type 强制引导 = 'flow' | 'tutorial';

const 强制引导键 = (用户id: string) => 用户键(每用户存储键.强制引导, 用户id);
const 引导完成键 = (用户id: string) => 用户键(每用户存储键.功能引导完成, 用户id);

export function 读取强制引导标记(用户id: string): 强制引导 | null {
  const 值 = 读取存储(强制引导键(用户id));
  // Any other stored text reads as no guide at all.
  return 值 === 'flow' || 值 === 'tutorial' ? 值 : null;
}

export function 写入强制引导标记(用户id: string, 标记: 强制引导 | null): void {
  写入存储(强制引导键(用户id), 标记);
}

/** 第一次来的人，还在被带着认识应用。 */
export const 新手引导中 = (用户id: string): boolean =>
  读取强制引导标记(用户id) !== null ||
  (教程标记已设置(用户id, 'first-guide-stage-active') && !教程标记已设置(用户id, 'first-guide-stage-done'));

export const 本机引导已完成 = (用户id: string): boolean => 读取存储开关(引导完成键(用户id)) === true;
export const 记住本机引导完成 = (用户id: string): void => 写入存储(引导完成键(用户id), 'true');

/** 给了安静的 `问`，失败由你说；不给，失败时提示用户。都会抛出。 */
export async function 记录功能引导完成(
  用户id: string,
  额外标志: Record<string, boolean> = {},
  问?: 问法,
): Promise<void> {
  const 我 = 认定用户();
  // Existing stages are spread first so they survive. If this rewrite throws, completion below
  // isn't reported.
  await 改写用户档案(
    用户id,
    (现在的) => ({ onboardingStages: { ...现在的?.onboardingStages, featureGuide: true, ...额外标志 } }),
    { 问 },
  );
  await (问 ?? 我.调用)(建档完成契约, {});
}

/** 服务不答话时，应用等到这时就打开。 */
const 最多挡住启动 = 3000;

/**
 * 只有服务亲口拒绝才答 false，那时什么也没记下。
 * 没等到回答的先进应用，事情在下面接着办；没办成，下次启动再来。
 */
export async function 记录建档完成(用户: 当前用户): Promise<boolean> {
  const token = API管理器.获得token();
  // 等着的时候退出了登录：不能把他再写回这台设备。
  const 还是他 = () => API管理器.获得token() === token;
  // This keeps running after the wait below has given up, so a late success still sets
  // `hasOnboarded`. Late failures are handled here too and end in the log.
  const 在办 = 记录功能引导完成(用户.id, { forcedV3: true }, 认定用户().安静取得).then(
    () => {
      if (!还是他()) return;
      用户.hasOnboarded = true;
      保存当前用户(用户);
    },
    (错误: unknown) => {
      void 获得网页日志().warn('记录建档完成失败', 错误);
      // Only a request error without a service status counts as a refusal; other failures resolve
      // to undefined and let the user in.
      return 错误 instanceof 接口请求错误 && !取服务状态(错误) ? ('被拒绝' as const) : undefined;
    },
  );
  if ((await 最多等(在办, 最多挡住启动)) === '被拒绝' || !还是他()) return false;
  // 没有服务就写不出说明书，那样的引导走不完。
  if (有远端服务) 写入强制引导标记(用户.id, 'flow');
  记住本机引导完成(用户.id);
  return true;
}

/** 第一份计划还没走完就换了设备，或者重新登录过：引导接着来。从不抛出；服务答得慢，它就慢。 */
export async function 补写强制引导标记(用户: 当前用户, 协议数: number): Promise<void> {
  if (读取强制引导标记(用户.id) !== null || 协议数 > 0 || !有远端服务) return;
  const token = API管理器.获得token();
  try {
    const 阶段 = (await 读取用户档案())?.onboardingStages;
    if (阶段?.forcedV3 !== true) return;
    const { 取最新草稿, 读取最近说明书 } = await import('../../protocol/guide/lookups');
    const 说明书们 = await 读取最近说明书(安静取得);
    // No report yet and a draft still open both mean unfinished; an accepted report alone doesn't.
    const 没走完 = 说明书们.length === 0 || 取最新草稿(说明书们) !== null;
    if (没走完 && API管理器.获得token() === token) 写入强制引导标记(用户.id, 'flow');
  } catch (错误) {
    void 获得网页日志().warn('按后端补强制引导标记失败，按没有引导处理', 错误);
  }
}

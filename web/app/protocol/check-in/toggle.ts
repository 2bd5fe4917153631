import { Capacitor } from '@capacitor/core';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { type 协议任务项, type 协议文档, type 记录值, 设置任务完成 } from '../../../toolkit/contracts/plan-document';
import { 安静调用 } from '../../../toolkit/request/call';
import { 接口请求错误, 获得接口错误提示 } from '../../../toolkit/request/failure-texts';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 记录任务完成事件 } from '../../shell/analytics/documents';
import { 排入离线打卡, 撤下离线打卡 } from '../../shell/data/checkin-queue';
import { 标记键 } from '../../shell/data/honest-marks';
import { 保存离线护肤计划 } from '../../shell/data/plans';
import { 等计划写完 } from '../../shell/data/product-links';
import { 限时 } from '../../shell/data/time-limit';
import { 显示应用确认框 } from '../../shell/kit/sheets/confirm-dialog';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 失败反馈, 成功反馈, 轻触反馈 } from '../../shell/native/haptics';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 通知别处改动, 通知数据已变 } from '../../shell/session/signals';
import { 播放音效 } from '../../shell/sound/effects';
import { 翻译项目姓名, 翻译项目词条 } from '../texts';
import { 提示团币 } from './coin-toast';
import { 任务日期, 当天任务全部完成 } from './day-complete';
import { 取出记录值, 手机离线中, 打卡接口, 打卡请求体, type 新记录, 记录需要联网 } from './request';

/** 打卡要用到的页面。 */
export type 打卡页面 = {
  readonly 宿主: ShadowRoot;
  readonly 用户id: string;
  readonly 页面激活: boolean;
  协议: 协议文档 | null;
  离线模式: boolean;
  readonly 没做标记: Set<string> | null;
  /** 正在路上的修改，里面是 `在途键`。 */
  readonly 正在切换任务组: Set<string>;
  /** 其中是打卡的，想变成哪样：屏幕上先照它显示。 */
  readonly 想要的状态: Map<string, boolean>;
  显示保存中(任务: 协议任务项, 日序号: number, 想要完成: boolean): void;
  就地渲染(): void;
  尝试今日庆祝(日序号: number, 补打卡音: boolean): Promise<void>;
  去小窝(): void;
};

export type 一次打卡 = {
  任务: 协议任务项;
  日序号: number;
  当前已完成: boolean;
  /** 跟着饮食记录自己变的：不出声，失败也不打扰人。 */
  自动?: boolean;
  值?: 新记录 | undefined;
  /** 取消之前已经问过人了。 */
  问过?: boolean;
};

/** 原因要给人看的失败。 */
class 打卡被拒 extends Error {}

export const 在途键 = (日序号: number, { id }: 协议任务项): string => `${日序号}:${id}`;

/** 页面是上一个人的了：它没做完的事，不能带着这个人的令牌做下去。 */
export const 换了人 = ({ 用户id }: 打卡页面): boolean => 获得当前用户id() !== 用户id;

/** 守住了的“今日禁用”，取消之前问一句。 */
export const 要问再取消 = (任务: 协议任务项): boolean => 任务.linkedAssetAction === '今日禁用';
export const 确认取消打卡 = ({ 宿主 }: 打卡页面, 任务: 协议任务项): Promise<boolean> =>
  显示应用确认框(宿主, 翻译项目词条('取消打卡'), 翻译项目姓名('取消项目打卡', 任务.content));

/** 勾上没做的，取消做了的。答是否成了；同一项同时只送一次。 */
export async function 切换任务(页面: 打卡页面, 打卡: 一次打卡): Promise<boolean> {
  const { 任务, 日序号, 当前已完成, 自动 = false, 问过 = false } = 打卡;
  const 键 = 在途键(日序号, 任务);
  const 不能改 = () => 换了人(页面) || !页面.协议?.weeklyProtocol || 页面.正在切换任务组.has(键);
  if (不能改()) return false;
  if (当前已完成 && !自动 && !问过 && 要问再取消(任务)) {
    if (!(await 确认取消打卡(页面, 任务)) || 不能改()) return false;
  }
  const 快照 = 页面.协议;
  if (!快照) return false;
  页面.正在切换任务组.add(键);
  页面.想要的状态.set(键, !当前已完成);
  页面.显示保存中(任务, 日序号, !当前已完成);
  try {
    // 先让勾画出来，再去送、去存。
    await new Promise((完成) => setTimeout(完成));
    await 等计划写完();
    if (换了人(页面)) return false;
    const 值 = await 送出(页面, 快照, 打卡);
    if (换了人(页面)) return false;
    // 等回答时别的任务也可能改过，所以改的是眼前的计划，不是快照。
    if (页面.协议?._id === 快照._id) {
      页面.协议 = 设置任务完成(页面.协议, 日序号, 任务.id, !当前已完成, 值);
      保存离线护肤计划(页面.用户id, 页面.协议);
    }
    if (!当前已完成) 页面.没做标记?.delete(标记键('协议任务', 任务日期(快照, 日序号), 任务.id));
  } catch (错误) {
    void 获得网页日志().error('协议打卡失败', 错误);
    if (!自动 && !换了人(页面)) 说明失败(页面, 错误);
    return false;
  } finally {
    页面.正在切换任务组.delete(键);
    页面.想要的状态.delete(键);
    页面.就地渲染();
  }
  通知数据已变();
  if (!页面.页面激活) 通知别处改动();
  if (当前已完成) {
    轻触反馈();
    if (!自动) 播放音效('打卡取消');
  } else {
    打好了卡(页面, 日序号, 自动);
    if (!当前网络不可用()) void 记录任务完成事件(页面.用户id, `${快照._id}:${任务.id}`);
  }
  return true;
}

function 说明失败({ 宿主 }: 打卡页面, 错误: unknown): void {
  const 有原因 = 错误 instanceof 接口请求错误 || 错误 instanceof 打卡被拒;
  显示短提示(宿主, 有原因 ? 错误.message : 翻译项目词条('打卡失败'));
  失败反馈();
  播放音效('错误');
}

/** 答服务存下的记录值。手机上够不着服务就排队，算是成了。 */
async function 送出(页面: 打卡页面, 协议: 协议文档, 打卡: 一次打卡): Promise<记录值 | undefined> {
  const { 任务, 当前已完成, 值 } = 打卡;
  if (手机离线中(页面.离线模式)) {
    排队(页面, 协议, 打卡, false);
    return undefined;
  }
  const 请求体 = 打卡请求体(协议._id, 任务.id, !当前已完成, 值);
  const 响应 = await 安静调用(打卡接口, 请求体, 限时);
  if (响应.status === 'success') {
    撤下离线打卡(页面.用户id, 协议._id, 任务.id);
    return 取出记录值(响应.data);
  }
  if (响应.status === 'fail') throw new 接口请求错误(获得接口错误提示(响应), 响应.data);
  if (!Capacitor.isNativePlatform()) throw new Error(JSON.stringify(响应.data));
  // 回答丢了，服务也许已经改过。
  排队(页面, 协议, 打卡, true);
  页面.离线模式 = true;
  return undefined;
}

function 排队({ 用户id }: 打卡页面, 协议: 协议文档, { 任务, 日序号, 当前已完成, 值 }: 一次打卡, 送出过: boolean): void {
  // 队列只记得做没做，记不下写好的内容。
  if (值) throw new 打卡被拒(记录需要联网());
  if (协议.version === undefined) throw new Error('协议缺少离线合并版本');
  排入离线打卡(用户id, {
    protocolId: 协议._id,
    baseVersion: 协议.version,
    itemId: 任务.id,
    businessDate: 任务日期(协议, 日序号),
    baseCompleted: 当前已完成,
    completed: !当前已完成,
    ...(送出过 && { 送出过 }),
  });
}

export function 打好了卡(页面: 打卡页面, 日序号: number, 自动: boolean): void {
  打卡反馈(页面, 日序号, 自动);
  void 庆祝之后(页面, 日序号, !自动);
}

/** 今天的最后一项不在这里出声：它的声音归庆祝。 */
export function 打卡反馈({ 协议, 没做标记 }: 打卡页面, 日序号: number, 自动: boolean): void {
  if (!协议) return;
  const 要庆祝 = 任务日期(协议, 日序号) === 取用户业务日期() && 当天任务全部完成(协议, 日序号, 没做标记);
  if (要庆祝) 成功反馈();
  else 轻触反馈();
  if (!自动 && !要庆祝) 播放音效('打卡勾选');
}

async function 庆祝之后(页面: 打卡页面, 日序号: number, 补打卡音: boolean): Promise<void> {
  try {
    await 页面.尝试今日庆祝(日序号, 补打卡音);
    if (页面.页面激活) 提示团币(页面, 日序号);
  } catch (错误) {
    void 获得网页日志().error('今日庆祝没能开始', 错误);
  }
}

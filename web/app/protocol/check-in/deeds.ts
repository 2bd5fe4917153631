/*
 * Sends check-ins and not-done marks, then brings the plan on screen into line. 打卡 and 保存没做标记 both
 * run through 送一项, which marks the item as in flight, waits for the send and applies the resulting
 * change to the state as it is by then. 送出打卡 decides between the network and the phone's offline
 * queue, and retries once after a time zone refusal. Changes are returned as functions of the
 * current state, because other items may have finished while this one was waiting.
 */
import { Capacitor } from '@capacitor/core';
import { 时区契约 } from '../../../toolkit/contracts/api/account';
import { 打卡契约 } from '../../../toolkit/contracts/api/check-ins';
import { type 协议任务项, type 协议文档, type 记录值, 设置任务完成 } from '../../../toolkit/contracts/plan-document';
import { 认定用户, type 调用者 } from '../../../toolkit/request/call';
import { 接口请求错误 } from '../../../toolkit/request/failure-texts';
import { 合并离线打卡, 排入离线打卡, 撤下离线打卡, 读取计划的离线打卡 } from '../../shell/data/checkin-queue';
import { type 如实标记集, 提交没做标记, 标记键 } from '../../shell/data/honest-marks';
import { 保存离线护肤计划 } from '../../shell/data/plans';
import { 等计划写完 } from '../../shell/data/product-links';
import { 设备时区 } from '../../shell/session/business-day';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 通知数据已变 } from '../../shell/session/signals';
import { 先记在手机上, 取计划状态, 在途键, 手机断网中, 更新计划状态, type 计划状态 } from '../plan/state';
import { 任务日期 } from './day-complete';
import { 打卡请求体, type 新记录, 记录需要联网 } from './request';

/** 日子跟着任务走：面板开着时过了三点，记的仍是打开它的那一天。 */
export type 计划的一项 = { 任务: 协议任务项; 日序号: number };
export type 一次打卡 = 计划的一项 & {
  完成: boolean;
  值?: 新记录 | undefined;
  /** 顺带勾上的：刚问来的标记里说了今天没做，就照它的，不勾。 */
  让着标记?: Promise<如实标记集 | null> | undefined;
};

type 改法 = (现在: 计划状态) => Partial<计划状态>;

/** 同一项同时只送一次，没送的答 false；没成的抛出。等回答时别的任务也可能变过，所以改的是眼前的计划。 */
async function 送一项(
  { 任务, 日序号 }: 计划的一项,
  想要: boolean | null,
  送: (协议: 协议文档, 我: 调用者, 用户id: string) => Promise<改法>,
): Promise<boolean> {
  const { 用户id, 协议, 在途 } = 取计划状态();
  const 键 = 在途键(日序号, 任务);
  const 还是他 = () => 获得当前用户id() === 用户id;
  // No await lies between this check and the in-flight entry below, so a double tap cannot send
  // the same item twice.
  if (用户id === null || !协议?.weeklyProtocol || 在途.has(键) || !还是他()) return false;
  const 我 = 认定用户();
  更新计划状态({ 在途: new Map(在途).set(键, 想要) });
  // Stays an empty change if the send throws, so a failure clears the in-flight entry and leaves
  // the tick as it was.
  let 改: 改法 = () => ({});
  try {
    // 先让勾画出来，再去送、去存。
    await new Promise((完成) => setTimeout(完成));
    await 等计划写完();
    改 = await 送(协议, 我, 用户id);
  } finally {
    // Copied from the state of this moment; the map read at the start would bring back or lose
    // other items' entries.
    const 还在途 = new Map(取计划状态().在途);
    还在途.delete(键);
    // One update both ends the in-flight state and applies the result, so the old tick does not
    // flash between them.
    更新计划状态({ 在途: 还在途, ...改好(协议._id, 改) });
  }
  // False if the account changed during the wait, so the caller does not announce success to
  // someone else.
  return 还是他();
}

/** 眼前已经是别的计划，就没有要改的。 */
function 改好(计划id: string, 改: 改法): Partial<计划状态> {
  const 现在 = 取计划状态();
  if (现在.用户id === null || 现在.协议?._id !== 计划id) return {};
  // Counts failed sends too, since 送一项 calls this from its finally block.
  const 改动 = { ...改(现在), 写完几次: 现在.写完几次 + 1 };
  if (改动.协议) 保存离线护肤计划(现在.用户id, 改动.协议);
  return 改动;
}

/**
 * Ticking an item also removes its not-done mark, as both cannot hold. Unticking leaves the marks
 * alone.
 */
const 打好勾 =
  ({ 任务, 日序号, 完成 }: 一次打卡, 值?: 记录值): 改法 =>
  ({ 协议, 没做标记 }) => ({
    协议: 协议 && 设置任务完成(协议, 日序号, 任务.id, 完成, 值),
    没做标记: 完成 && 协议 && 没做标记 ? 改标记(没做标记, 协议, { 任务, 日序号 }, false) : 没做标记,
  });

function 改标记(标记: ReadonlySet<string>, 协议: 协议文档, { 任务, 日序号 }: 计划的一项, 没做: boolean) {
  // Builds a new set so the one held in the state is not changed in place.
  const 新的 = new Set(标记);
  新的[没做 ? 'add' : 'delete'](标记键('协议任务', 任务日期(协议, 日序号), 任务.id));
  return 新的;
}

/** 服务那边已经打好的勾：眼前的计划和离线副本跟上，早先排着的不再送。 */
export function 跟上打卡(用户id: string, 计划id: string, 打卡: 一次打卡, 值?: 记录值): void {
  // Dropped first, so an older queued tick for this item cannot be sent later and overwrite the
  // result.
  撤下离线打卡(用户id, 计划id, 打卡.任务.id);
  更新计划状态(改好(计划id, 打好勾(打卡, 值)));
  通知数据已变();
}

/** 勾上或取消一项，或者改它的记录。 */
export async function 打卡(项: 一次打卡): Promise<boolean> {
  let 说了没做 = false;
  const 送了 = await 送一项(项, 项.完成, async (协议, 我, 用户id) => {
    // Awaited inside the send, so the item already shows as in flight while the marks are being
    // fetched.
    const 标记 = await 项.让着标记;
    if (标记?.has(标记键('协议任务', 任务日期(协议, 项.日序号), 项.任务.id))) {
      说了没做 = true;
      // Nothing was ticked, but the fresh mark is kept. If no marks were loaded yet, the fetched
      // set becomes the base.
      return ({ 没做标记 }) => ({ 没做标记: 改标记(没做标记 ?? 标记, 协议, 项, true) });
    }
    return 打好勾(项, await 送出打卡(协议, 项, 我, 用户id));
  });
  if (!送了 || 说了没做) return false;
  通知数据已变();
  return true;
}

/** 答服务存下的记录值。手机上够不着服务就排队，算是成了；写好的内容排不了队。 */
async function 送出打卡(协议: 协议文档, 项: 一次打卡, 我: 调用者, 用户id: string): Promise<记录值 | undefined> {
  // Entries with a value, such as an exercise record, cannot be queued; they need the service or
  // fail.
  const 能排队 = Capacitor.isNativePlatform() && !项.值;
  // 这一项早先的勾也许正在补送：等它到了再送，不然它会盖掉新的。
  const 排着 = 读取计划的离线打卡(用户id, 协议._id).some(({ itemId }) => itemId === 项.任务.id);
  // A failed merge is ignored: the new tick still goes out, and after it succeeds the older entry
  // is withdrawn below.
  if (排着 && !先记在手机上()) await 合并离线打卡(用户id).catch(() => undefined);
  // Checked again because the state may have changed during the merge.
  if (能排队 && 先记在手机上()) {
    排队(用户id, 协议, 项, false);
    return undefined;
  }
  if (手机断网中()) throw new 接口请求错误(记录需要联网());
  const 请求体 = 打卡请求体(协议._id, 项.任务.id, 项.完成, 项.值);
  const 送 = () => 我.安静取得(打卡契约, 请求体);
  try {
    // If the answer carries no value, the one that was sent is kept.
    const { value = 请求体.value } = await 送().catch(送上时区再试(我, 送));
    撤下离线打卡(用户id, 协议._id, 项.任务.id);
    return value;
  } catch (错误) {
    // 登录过期不是不收：这个人再登录就送到。
    if (错误 instanceof 接口请求错误 && !(能排队 && 错误.错误码 === '未登录')) throw 错误;
    // What remains here is a lost connection or another unexpected error. Without a queue it is
    // thrown, worded as needing a network if the phone is offline.
    if (!能排队) throw 手机断网中() ? new 接口请求错误(记录需要联网()) : 错误;
  }
  // 回答丢了，服务也许已经改过。
  排队(用户id, 协议, 项, true);
  // The account may have changed during the request; the entry is queued under the original user
  // either way.
  if (获得当前用户id() === 用户id) 更新计划状态({ 离线模式: true });
  return undefined;
}

/** 另一台设备把账号带去了别的时区，那里也许还没到这一天。 */
const 送上时区再试 =
  <回答>(我: 调用者, 送: () => Promise<回答>) =>
  async (错误: unknown): Promise<回答> => {
    const timeZone = 设备时区();
    // Any other error, or an unknown device zone, is rethrown as it came. The single retry below
    // has no handler of its own, so a second refusal ends the attempt.
    if (!timeZone || !(错误 instanceof 接口请求错误) || 错误.错误码 !== '未来日期不可打卡') throw 错误;
    await 我.安静取得(时区契约, { timeZone });
    return 送();
  };

function 排队(用户id: string, 协议: 协议文档, { 任务, 日序号, 完成 }: 一次打卡, 送出过: boolean): void {
  // The queue entry records which version it was based on, so a plan without one cannot be queued.
  if (协议.version === undefined) throw new Error('协议缺少离线合并版本');
  排入离线打卡(用户id, {
    protocolId: 协议._id,
    baseVersion: 协议.version,
    itemId: 任务.id,
    businessDate: 任务日期(协议, 日序号),
    baseCompleted: !完成,
    completed: 完成,
    ...(送出过 && { 送出过 }),
  });
}

/** 记下或撤回“今天没做”。 */
export const 保存没做标记 = (项: 计划的一项, 没做: boolean): Promise<boolean> =>
  送一项(项, null, async (协议, 我) => {
    await 提交没做标记(协议._id, 项.任务.id, 任务日期(协议, 项.日序号), 没做, 我.安静取得);
    return ({ 没做标记 }) => ({ 没做标记: 没做标记 && 改标记(没做标记, 协议, 项, 没做) });
  });

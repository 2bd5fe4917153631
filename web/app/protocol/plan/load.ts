/*
 * Reads a plan with its guide, product document and not-done marks, and writes them into the
 * shared plan state. Once the plan is read, the rest gets at most 1.5 seconds before the plan goes
 * up without it; late parts are added on arrival. It also sends queued offline check-ins and
 * reports paused tasks as not done.
 */
import { 计算日期字符串差 } from '../../../toolkit/contracts/business-date';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { type 协议文档, 应用离线变更, 读取任务完成 } from '../../../toolkit/contracts/plan-document';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 接口请求错误 } from '../../../toolkit/request/failure-texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 合并离线打卡, 读取计划的离线打卡 } from '../../shell/data/checkin-queue';
import { 标记键 } from '../../shell/data/honest-marks';
import { 读取当前护肤计划, 读取离线护肤计划 } from '../../shell/data/plans';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 任务日期 } from '../check-in/day-complete';
import { 保存没做标记 } from '../check-in/deeds';
import { 读取标记和盒子 } from '../day/box-cache';
import { 看停用 } from './paused';
import { type 停用依据, 存着的停用依据, 安静读取装备, 读取停用依据 } from './products';
import { 读取说明书, 读取说明书副本 } from './skin-guide';
import { 取计划状态, 更新计划状态, 眼前有计划, type 计划状态 } from './state';

/** 服务正常时，这几样和计划前后脚到。 */
const 等附带 = 1500;

/**
 * 序号 numbers each read and 放上的 holds the number of the one on display. If reads 1 and 2 overlap
 * and 2 lands first, 1 finds 1 < 2 and leaves the plan alone.
 */
let 序号 = 0;
let 放上的 = 0;

const 带上离线打卡 = (用户id: string, 协议: 协议文档 | null) =>
  协议?.weeklyProtocol ? 应用离线变更(协议, 读取计划的离线打卡(用户id, 协议._id)) : null;

/** 手机上留着的那一份。没有，或者眼前的不比它旧，答 false；首页也许先读到了刚换的新计划。 */
export function 放上副本(用户id: string, 计划id: string | null): boolean {
  const 眼前的 = 眼前有计划(用户id, 计划id) ? 取计划状态().协议 : null;
  const 协议 = 读取离线护肤计划(用户id, 计划id);
  if (!协议 || (眼前的 && 眼前的.generatedAt >= 协议.generatedAt)) return false;
  const 说明书 = 读取说明书副本(用户id, 协议.reportId);
  更新计划状态({ 用户id, 协议, 说明书, 装备文档: null, 没做标记: null, ...存着的停用依据(用户id) });
  return true;
}

type 附带的 = Partial<Pick<计划状态, '说明书' | '装备文档' | '没做标记'> & 停用依据>;

/**
 * 读计划和跟它有关的，放到眼前；问不到服务就抛出，手机上的副本这时已经在眼前。
 * 附带的有一样迟迟不来，就先看计划，它到了再补上。答读全了没有：没读到的，还用原来的。
 */
export async function 载入计划(用户id: string, 计划id: string | null): Promise<boolean> {
  序号 += 1;
  const 本次 = 序号;
  const { 写完几次 } = 取计划状态();
  const { 协议, 来源 } = await 读取当前护肤计划(用户id, 计划id);
  if (来源 === 'cache') {
    放上副本(用户id, 计划id);
    更新计划状态({ 离线模式: true });
    throw new Error('计划只有离线副本');
  }
  const 到了的: 附带的 = {};
  // Until this read's plan is up, parts are only gathered and go out together with it; afterwards
  // each is written at once. Marks refused as outdated are not gathered, so the read then counts
  // as incomplete.
  const 收下 = (一样: 附带的) => {
    if (放上的 === 本次 && 获得当前用户id() === 用户id) {
      // 晚到的标记也许已经过时：当作没读到，再读一次。
      if (一样.没做标记 && 取计划状态().写完几次 !== 写完几次) return;
      更新计划状态(一样);
    }
    Object.assign(到了的, 一样);
  };
  const 没成 = (错误: unknown) => 获得网页日志().warn('停用的没弄清', 错误);
  const 读说明书 = 读取说明书(用户id, 协议?.reportId).then((说明书) => 说明书 !== undefined && 收下({ 说明书 }));
  /** 有了装备文档，计划才劝她用哪一件：先弄清哪些停着。护肤架读不到，提醒照原来的。 */
  async function 读劝用的({ 孕期提醒们 } = 取计划状态()): Promise<void> {
    const 读装备 = 安静读取装备();
    收下(await 读取停用依据(读装备.then((装备) => 装备?.孕期提醒们 ?? 孕期提醒们)));
    const [装备文档] = await Promise.all([读装备, 读说明书]);
    // Written last, after the pause data and the guide. A null guide counts as arrived; one that
    // could not be read has no key here and holds the products back.
    if (装备文档 && '说明书' in 到了的) 收下({ 装备文档 });
  }
  const 附带 = Promise.all([
    读说明书,
    协议 && 读劝用的().catch(没成),
    协议 && 读取标记和盒子().then((没做标记) => 没做标记 && 收下({ 没做标记 })),
  ]);
  await Promise.race([附带, new Promise((完成) => setTimeout(完成, 等附带))]);
  if (获得当前用户id() !== 用户id) throw new DOMException('已经换了人', 'AbortError');
  // 更晚问的先到了：这份回答已经过时。
  if (本次 < 放上的) return true;
  const 原来 = 取计划状态();
  // 读的时候打了卡：它也许还不知道。
  if (原来.写完几次 !== 写完几次) return 载入计划(用户id, 计划id);
  放上的 = 本次;
  const 同一份 = 原来.用户id === 用户id && 原来.协议?._id === 协议?._id;
  const 都没有 = { 说明书: null, 装备文档: null, 没做标记: null };
  // Spread order matters: another plan or person first clears the old parts to null, then what has
  // arrived fills in. For the same plan, unread parts keep their old values.
  更新计划状态({ 用户id, 协议: 带上离线打卡(用户id, 协议), ...(!同一份 && 都没有), ...到了的, 离线模式: false });
  await 附带;
  说明停用().catch(没成);
  const 要的 = ['说明书', 协议 && '装备文档', 协议 && '档案', 协议 && 有远端服务 && '没做标记'];
  return 要的.every((名) => !名 || 名 in 到了的);
}

/** 先停用的，她没有用：如实说给服务，连续天数和盒子才认这一天有了交代。昨天没说成的也补上。 */
async function 说明停用(): Promise<void> {
  const { 协议, 没做标记 } = 取计划状态();
  if (!协议?.weeklyProtocol || !没做标记) return;
  const 今天 = 计算日期字符串差(协议.weeklyProtocol.startDate, 取用户业务日期());
  // On the start date this gives 0 and -1; days[-1] is undefined and skipped. On the day after the
  // last, 7 is skipped and day 6 is still covered.
  for (const 日序号 of [今天, 今天 - 1])
    for (const 任务 of 协议.weeklyProtocol.days[日序号]?.filter(看停用(任务日期(协议, 日序号))) ?? []) {
      const 说过了 = 没做标记.has(标记键('协议任务', 任务日期(协议, 日序号), 任务.id));
      if (!说过了 && !读取任务完成(协议, 日序号, 任务.id)) await 保存没做标记({ 任务, 日序号 }, true);
    }
}

/** 送不出去不耽误看计划。`作废` 是有的打卡服务不收了，`原因` 是它拒绝时说的话。 */
export async function 先送离线修改(用户id: string): Promise<{ 作废: boolean; 原因: string }> {
  try {
    return { 作废: (await 合并离线打卡(用户id)).已失效数量 > 0, 原因: '' };
  } catch (错误) {
    void 获得网页日志().error('协议离线修改同步失败', 错误);
    const 原因 =
      错误 instanceof 接口请求错误
        ? 双语(`离线时的打卡还没能同步：${错误.message}`, `Your offline check-ins are not synced yet: ${错误.message}`)
        : '';
    return { 作废: false, 原因 };
  }
}

/*
 * Maps each kind of locally queued work to the function that sends it, and lists the rows that
 * currently have something stored for a user. Many rows share one wrapper, which downloads the
 * owning feature's code only when its queue is sent, calls back so the visible page can reread,
 * and then reports refusals. Both the wrapper and the check-in sender drop their results if the
 * signed-in user changed during the send.
 */
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 翻译项目词条 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 合并离线打卡 } from '../data/checkin-queue';
import { 补送绒豆名字 } from '../data/mascot-name';
import type { 送出结果 } from '../data/outbox';
import { 提示没留住 } from '../kit/toasts/short-toast';
import type { 页面名 } from '../navigation/page-ids';
import { 获得当前用户id } from '../session/current-user';
import { 同步账号偏好 } from '../session/preferences';
import { 每用户存储键, 用户键, type 要送的键, 读取存储 } from '../storage-keys';
import { 补传离线饮食记录 } from './diet-flush';

/**
 * The filter at the end lets through any stored value other than null, so 送出 may meet an empty
 * queue and must cope with it, as 补传离线饮食记录 does with its length check.
 */
type 发件行 = {
  /** 送出这个人排着的；服务那边有了新的就叫 `送到后`，眼前的页面重读。没送成的还留着，过一会儿再来。 */
  送出: (用户id: string, 送到后: () => void | Promise<void>) => Promise<unknown>;
  /** 这一页开着的时候由它送，由它说。 */
  归页面?: 页面名;
};

/** 一只 `发件箱` 的一行。`说没收`：人以为留住了的，服务后来不收。 */
const 一箱 = (
  载入: () => Promise<{ 送出排着的: (用户id: string) => Promise<送出结果<unknown>> }>,
  说没收?: () => string,
): 发件行 => ({
  async 送出(用户id, 送到后) {
    const { 送到的, 不收的 } = await (await 载入()).送出排着的(用户id);
    // 换了人：上一个人的结果不给这个人看。
    if (获得当前用户id() !== 用户id) return;
    if (送到的.length > 0) await 送到后();
    // A row without 说没收 says nothing about refusals, as with the equipment follow-ups.
    if (不收的.length > 0 && 说没收) 提示没留住(说没收());
  },
});

/** 一份计划的打卡一起送，服务还会挑掉过时的：它有自己的队列。没收下的留着，原因在计划页上看得到。 */
async function 送离线打卡(用户id: string, 送到后: () => void | Promise<void>) {
  const { 已同步数量, 已失效数量 } = await 合并离线打卡(用户id);
  // Expired changes count too: 0 synced and 2 expired still rereads the page before the notice
  // appears, while 0 and 0 ends here.
  if (获得当前用户id() !== 用户id || 已同步数量 + 已失效数量 === 0) return;
  await 送到后();
  if (已失效数量 > 0) 提示没留住(翻译项目词条('协议离线修改已失效'));
}

/** 先记在设备上再送出的每一种事。启动、网络回来、回到前台，应用根都走一遍。 */
const 发件表: Record<要送的键, 发件行> = {
  [每用户存储键.打卡队列]: { 送出: 送离线打卡, 归页面: 'protocol' },
  [每用户存储键.饮食队列]: { 送出: 补传离线饮食记录 },
  [每用户存储键.待加入的餐照]: 一箱(
    async () => (await import('../../diet/meal/photo-list')).餐照箱,
    () => 双语('有餐照没能加进那一餐。', 'Some photos could not be added to their meal.'),
  ),
  [每用户存储键.待跟上的装备]: 一箱(async () => (await import('../../diet/shelf/look-again')).后续箱),
  [每用户存储键.小窝里做的]: 一箱(
    async () => (await import('../../nest/pet/chain')).小窝箱,
    () => 双语('在小窝里做的，有一样没能记上。', 'Something you did in the nest could not be saved.'),
  ),
  [每用户存储键.待找回轮次]: 一箱(
    async () => (await import('../../companion/chat/pending-round')).轮次箱,
    () => 双语('有一段聊天没能保存。', 'A chat could not be saved.'),
  ),
  [每用户存储键.待存通话]: 一箱(
    async () => (await import('../../companion/call/transcript')).通话记录箱,
    () => 双语('有通话记录没能保存。', 'A call could not be saved to your chats.'),
  ),
  [每用户存储键.待删记忆]: 一箱(
    async () => (await import('../../companion/memory/deletions')).记忆箱,
    () => 双语('有一条记忆没能删掉，还在记忆里。', 'A memory could not be deleted and is back.'),
  ),
  [每用户存储键.待交拆层进度]: 一箱(async () => (await import('../../collection/boxes/layer-progress')).拆层发件箱),
  [每用户存储键.待存回答]: {
    送出: async (用户id) => (await import('../../questions/skin/answer-box')).送出回答(用户id),
  },
  [每用户存储键.待同步偏好]: { 送出: (用户id) => 同步账号偏好(用户id, API管理器.获得token(), null) },
  [每用户存储键.绒豆名字待同步]: { 送出: (用户id) => 补送绒豆名字(用户id) },
};

/** 键里有东西就是有排着的：问有没有，不用下载别处的代码。 */
export const 排着的行 = (用户id: string): (发件行 & { 键: string })[] =>
  Object.entries(发件表)
    .filter(([键]) => 读取存储(用户键(键, 用户id)) !== null)
    .map(([键, 行]) => ({ 键, ...行 }));

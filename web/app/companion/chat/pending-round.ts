/*
 * Keeps a record of each question sent, so that its answer can still be fetched and stored if the
 * page goes away. The outbox asks for the result by request id, writes question and answer into
 * the conversation, and keeps the record until the round is both saved and seen. 走完一半 tracks those
 * two halves in either order. Rounds listed in 页面接手的 are left to the open page.
 */
import * as z from 'zod';
import { type 聊天回复结果, 聊天结果契约, 跟随聊天进度契约, 轮次保留毫秒 } from '../../../toolkit/contracts/api/chat';
import { 宽读 } from '../../../toolkit/contracts/api/contract';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 安静取得, 安静调用, type 调用选项 } from '../../../toolkit/request/call';
import { 读不懂码 } from '../../../toolkit/request/failure-texts';
import { 发件箱 } from '../../shell/data/outbox';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 通知别处改动 } from '../../shell/session/signals';
import { 每用户存储键 } from '../../shell/storage-keys';
import { 写成回复, 写成没答成, 没等到, 补进一轮 } from './round';
import { 聊天会话存储, type 聊天消息 } from './store';

const 记录模式 = z.object({
  用户id: z.string(),
  requestId: z.string(),
  内容: z.string(),
  图片id: z.string().optional(),
  图片地址: z.string().optional(),
  会话id: z.string(),
  历史文档id: z.string().nullable(),
  /** 还没存过的对话，头一次会存成哪一份：几个标签页等同一轮，写的也是同一份。 */
  新文档id: z.string().optional(),
  发送时间: z.number(),
  业务日期: z.string(),
  /** 存好了，动作也给人看过了，这一轮才算完；先到的那一半记在这里。 */
  做完的一半: z.enum(['存好了', '看过了']).optional(),
});
/** 发问之前写下：页面半路关了，问题和回答也会回到那段对话里。 */
export type 待找回轮次记录 = z.infer<typeof 记录模式>;

/** 问题也许还在另一个标签页的路上：这么久以内，服务说“没有”不算数。 */
const 还在路上毫秒 = 60_000;

/** 聊天页正等着的，由它来存。 */
export const 页面接手的 = new Set<string>();

/** 说不出结局的，不论怎么写，都是还没好。 */
const 有结局 = 聊天结果契约.成功.options[0].pick({ status: true });
const 没好 = z.unknown().refine((值) => !有结局.safeParse(值).success);
/**
 * A reply without a recognised final status is read as null instead of failing the parse, which
 * sends 问结果 on to the progress check.
 */
const 看结果契约 = 宽读(聊天结果契约, z.union([聊天结果契约.成功, 没好.transform(() => null)]));

/** 还没做完、问不到，都答 undefined。没做完的、一时答不出的，服务也可以答“没成”：有没有它，进度说得清。 */
export async function 问结果(requestId: string, 选项: Pick<调用选项, '信号' | '授权token'>, 几次 = 3) {
  for (let 次 = 1; ; 次 += 1) {
    const { status, data } = await 安静调用(看结果契约, { requestId }, 选项);
    if (status === 'unexpected') return data === 读不懂码 ? data : undefined;
    if (status === 'success' && data) return 'messages' in data ? data : data.status === 'unknown' ? '没有' : undefined;
    const { 进度 } = await 安静取得(跟随聊天进度契约, {}, 选项).catch(() => ({ 进度: undefined }));
    // If the progress could not be fetched, the round counts as present, so a network failure is
    // not taken for a lost question.
    const 有它 = 进度?.状态 !== 'idle' && (!进度 || 进度.轮次id === requestId);
    // Still running, or finished well but not delivered yet: worth waiting for. A round that ended
    // otherwise is asked for again and at last counts as '没有'.
    if (有它 && (进度?.状态 !== 'done' || 进度.结局 === 'success')) return undefined;
    // 也许只是一时。
    if (次 >= 几次) return '没有';
    await new Promise((到了) => setTimeout(到了, 2000));
  }
}

/** 服务把结果留着，所以照着编号去取，不再问一遍。 */
export const 轮次箱 = new 发件箱<待找回轮次记录>({
  键: 每用户存储键.待找回轮次,
  模式: 记录模式,
  哪一队: ({ requestId }) => requestId,
  // A record with the same request id replaces the older one, which is how 走完一半 updates it; the
  // queue stays in order of sending.
  合入: (排着的, 新的) =>
    [...排着的.filter(({ requestId }) => requestId !== 新的.requestId), 新的].sort(
      (甲, 乙) => 甲.发送时间 - 乙.发送时间,
    ),
  async 送出(记录, { 用户id, token }) {
    const { requestId, 发送时间, 做完的一半 } = 记录;
    const 过了 = Date.now() - 发送时间;
    if (页面接手的.has(requestId)) return [];
    // 等人来看；结果都不在了，也就没有什么可以反悔。
    if (做完的一半 === '存好了') return 过了 > 轮次保留毫秒 ? [记录] : [];
    const 回答 = await 问结果(requestId, { 授权token: token });
    const 结果 = typeof 回答 === 'object' ? 回答 : undefined;
    // 没做完、问不到的：结果留多久，就等多久。
    if (!结果 && 过了 >= 0 && 过了 < (回答 === '没有' ? 还在路上毫秒 : 轮次保留毫秒)) return [];
    await 存进对话(new 聊天会话存储(用户id, token), 记录, 结果);
    const 有动作 = 结果 && 结果.actions.length + 结果.pendingActions.length > 0;
    走完一半(用户id, requestId, '存好了');
    // Without actions there is nothing to look at, so the second half follows at once: the first
    // call marks the record, this one finds the other half done and strikes it off.
    if (!有动作) 走完一半(用户id, requestId, '看过了');
    通知别处改动();
    return [];
  },
});

/** 这一问在哪一份对话里。最早的记录没有写，就按轮次定一份。 */
export const 哪一份 = ({ 历史文档id, 新文档id, requestId }: 待找回轮次记录): string =>
  历史文档id ?? 新文档id ?? requestId;

export const 写成问题 = ({ 内容, 发送时间, requestId, 图片id, 图片地址 }: 待找回轮次记录): 聊天消息 => ({
  ...{ role: 'user', content: 内容, timestamp: 发送时间, status: 'read', requestId },
  ...{ imageId: 图片id, imageUrl: 图片地址 },
});

async function 存进对话(存储: 聊天会话存储, 记录: 待找回轮次记录, 结果?: 聊天回复结果): Promise<void> {
  const 问题 = 写成问题(记录);
  const 回复们 = 结果 ? 写成回复(记录, 结果) : [写成没答成(记录, 'incomplete', 没等到())];
  await 存储.保存(哪一份(记录), (现在的) => {
    // 在别处删掉的，不让它回来。
    if (!现在的 && 记录.历史文档id !== null) return null;
    const { messages = [], conversationId = 记录.会话id, createdAt = 记录.发送时间, locale } = 现在的 ?? {};
    return {
      conversationId: 结果?.conversationId || conversationId,
      消息组: 补进一轮(messages, 问题, 回复们),
      createdAt,
      ...(locale && { 语言: locale }),
    };
  });
}

export function 记录待找回轮次(记录: 待找回轮次记录): void {
  try {
    轮次箱.记下(记录.用户id, 记录);
  } catch (错误) {
    void 获得网页日志().warn('记录待找回轮次失败', 错误);
  }
}

export function 走完一半(用户id: string, 编号: string, 哪一半: '存好了' | '看过了'): void {
  const 记录 = 轮次箱.排着的(用户id).find(({ requestId }) => requestId === 编号);
  if (!记录 || 记录.做完的一半 === 哪一半) return;
  // The other half was already done, so the round is complete and leaves the outbox.
  if (记录.做完的一半) 轮次箱.划掉(用户id, [记录]);
  else 记录待找回轮次({ ...(哪一半 === '存好了' ? 只留编号(记录) : 记录), 做完的一半: 哪一半 });
}

/** 存好了的一问只等人来看动作，也许很久都不来：说过的话不留在设备上。 */
const 只留编号 = ({ 图片id: _图, 图片地址: _址, ...记录 }: 待找回轮次记录): 待找回轮次记录 => ({ ...记录, 内容: '' });

/** 还没存好就刷新过：动作给人看过，也许已经撤销了。 */
export const 看过了 = (用户id: string, 编号: string): boolean =>
  轮次箱.排着的(用户id).some(({ requestId, 做完的一半 }) => requestId === 编号 && 做完的一半 === '看过了');

/** 页面能接着等的：今天问的，结果也还留着。别的在背后存好。 */
export function 还能接着等(记录: 待找回轮次记录): boolean {
  const 过了 = Date.now() - 记录.发送时间;
  // Once saved, a round is no longer the page's to wait for, and a sending time in the future is
  // refused too.
  return 记录.做完的一半 !== '存好了' && 记录.业务日期 === 取用户业务日期() && 过了 >= 0 && 过了 <= 轮次保留毫秒;
}

/*
 * Saves the transcript of a finished call and then turns it into memories. The save goes through
 * an outbox that belongs to one user; if it fails, the record is queued there when possible, the
 * user is told which of the two happened, and the error is thrown on, so 整理 runs only after a save
 * that went through.
 */
import * as z from 'zod';
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { 双语 } from '../../../toolkit/texts/pair';
import { 发件箱 } from '../../shell/data/outbox';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 每用户存储键 } from '../../shell/storage-keys';
import { 聊天会话存储, 聊天消息模式 } from '../chat/store';
import { 整理, 补整理通话记忆 } from '../draw-memories';
import { 翻译固定文案 } from './texts';

const 通话模式 = z.object({ 文档id: z.string(), 开始时间: z.number(), 消息组: z.array(聊天消息模式) });
/** `文档id` 不变：回答丢了再存一次，也还是那一份。 */
export type 一通记录 = z.infer<typeof 通话模式>;

/** 挂断时没有网，说过的话先留在设备上。 */
export const 通话记录箱 = new 发件箱<一通记录>({
  键: 每用户存储键.待存通话,
  模式: 通话模式,
  哪一队: ({ 文档id }) => 文档id,
  async 送出({ 文档id, 开始时间: createdAt, 消息组 }, { 用户id, token, 补传 }) {
    const 存储 = new 聊天会话存储(用户id, token);
    // 回答丢了的那次，也许存下了。
    if (!补传 || !(await 存储.加载指定(文档id))) await 存储.新建(文档id, { conversationId: '', 消息组, createdAt });
    // Needed for resends alone: on the direct path 保存通话记录 calls 整理 itself once the save is done.
    if (补传) void 补整理通话记忆(用户id);
  },
});

/** 通话自己的 `授权token`：退出登录才挂断的，也存给拨号的人。 */
export async function 保存通话记录(
  用户id: string,
  通话: 一通记录,
  清空字幕: () => void,
  授权token: string | null,
): Promise<void> {
  const 说一声 = (文字: string) => 获得当前用户id() === 用户id && 警告提示(文字);
  try {
    await 通话记录箱.做(用户id, 通话, 授权token);
    清空字幕();
  } catch (错误) {
    const 留住了 = 通话记录箱.记着(用户id, 通话);
    // The captions go only when the words are kept somewhere else, here in the outbox.
    if (留住了) 清空字幕();
    说一声(
      留住了
        ? 双语(
            '通话记录先留在这台设备上，连上网会自动保存',
            'Your call is kept on this device and will be saved once you’re back online',
          )
        : 翻译固定文案('通话记录保存失败，本次内容无法自动补写记忆'),
    );
    throw 错误;
  }
  try {
    await 整理(用户id, { _id: 通话.文档id, conversationId: '', messages: 通话.消息组 });
  } catch (错误) {
    说一声(翻译固定文案('通话已保存，记忆整理失败；稍后打开聊天可重试'));
    throw 错误;
  }
}

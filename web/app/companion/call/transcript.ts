import * as z from 'zod';
import { 记下失败 } from '../../../toolkit/contracts/log';
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { 安静取得 } from '../../../toolkit/request/call';
import { 双语 } from '../../../toolkit/texts/pair';
import { AI同意被拒错误, 已有AI同意 } from '../../shell/consent/ai-consent';
import { 发件箱 } from '../../shell/data/outbox';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 创建用户队列 } from '../../shell/session/user-tasks';
import { 写入存储, 每用户存储键, 用户键, 读取存储JSON } from '../../shell/storage-keys';
import { type 聊天会话, 聊天会话存储, type 聊天消息, 聊天消息模式 } from '../chat/store';
import { 提取聊天记忆 } from '../memory-changes';
import { 翻译固定文案 } from './texts';

const 每批行数 = 20;
const 每批字数 = 4000;
const 行首 = '用户：';

export function 分批(消息组: readonly 聊天消息[], 之后: number): 聊天消息[][] {
  const 各批: 聊天消息[][] = [];
  let 字数 = 0;
  for (const 消息 of 消息组) {
    const content = 消息.content.trim();
    // 打字说的急事在设备上答了，没有交给 AI，这里也不交。
    const 是急事 = 消息.status === 'read' && !消息.requestId;
    if (消息.role !== 'user' || content.length <= 1 || 消息.timestamp <= 之后 || 是急事) continue;
    const 这一批 = 各批.at(-1);
    const 占 = content.length + 4;
    if (这一批 && 这一批.length < 每批行数 && 字数 + 占 <= 每批字数) {
      这一批.push({ ...消息, content });
      字数 += 占;
    } else {
      各批.push([{ ...消息, content }]);
      字数 = 占;
    }
  }
  return 各批;
}

/** 只送用户说的话。答送到了哪个时间；`每批之后` 抛出就停下。 */
export async function 分批整理通话记忆(
  消息组: readonly 聊天消息[],
  之后: number,
  conversationId: string,
  documentId: string | undefined,
  开始时间: number,
  每批之后?: (送到: number) => void,
): Promise<number> {
  const 记忆键 = conversationId || documentId || `local-${开始时间}`;
  let 送到 = 之后;
  for (const 一批 of 分批(消息组, 之后)) {
    送到 = 一批.at(-1)?.timestamp ?? 送到;
    await 提取聊天记忆(一批.map(({ content }) => 行首 + content).join('\n'), conversationId, 记忆键, String(送到));
    每批之后?.(送到);
  }
  return 送到;
}

/** 还没整理完的通话和聊天：文档编号 → 整理到了哪个时间。不存说过的话。 */
const 待整理键 = (用户id: string) => 用户键(每用户存储键.待整理通话, 用户id);
const 读取待整理 = (用户id: string) => 读取存储JSON(待整理键(用户id), z.record(z.string(), z.number())) ?? {};
function 记下进度(用户id: string, 文档id: string, 送到: number | undefined): void {
  const 还有的 = JSON.stringify({ ...读取待整理(用户id), [文档id]: 送到 });
  写入存储(待整理键(用户id), 还有的 === '{}' ? null : 还有的);
}

/** 聊天里说了一句：离开时再整理。正在整理的那一趟不算它。 */
export function 要整理(用户id: string, 文档id: string, 说于: number): void {
  正在整理.delete(文档id);
  记下进度(用户id, 文档id, Math.min(读取待整理(用户id)[文档id] ?? 说于, 说于 - 1));
}

const 记下没整理完 = 记下失败('语音通话记忆整理失败');
const 正在整理 = new Set<string>();
const 一趟趟来 = 创建用户队列();

type 一段 = Pick<聊天会话, '_id' | 'conversationId' | 'messages'>;
async function 整理(用户id: string, { _id: 文档id, conversationId, messages }: 一段, 之后: number): Promise<void> {
  const 走到 = (送到: number) => {
    记下进度(用户id, 文档id, 送到);
    // 剩下的等他自己再登录：这些话不能记到下一个人头上。
    if (获得当前用户id() !== 用户id) throw new DOMException('已经换了人', 'AbortError');
  };
  if (正在整理.has(文档id)) return;
  正在整理.add(文档id);
  try {
    走到(之后);
    await 分批整理通话记忆(messages, 之后, conversationId, 文档id, 0, 走到);
  } catch (错误) {
    // 在别处收回了同意：剩下的不再整理，以后又同意了也不。
    if (!(错误 instanceof AI同意被拒错误)) {
      正在整理.delete(文档id);
      throw 错误;
    }
  }
  if (正在整理.delete(文档id)) 记下进度(用户id, 文档id, undefined);
}

const 通话模式 = z.object({ 文档id: z.string(), 开始时间: z.number(), 消息组: z.array(聊天消息模式) });
/** `文档id` 不变：回答丢了再存一次，也还是那一份。 */
export type 一通记录 = z.infer<typeof 通话模式>;

/** 收回了同意才挂断的：记录是自己的，话不再交给 AI。 */
async function 整理存好的(用户id: string, { 文档id, 消息组 }: 一通记录): Promise<void> {
  if (获得当前用户id() !== 用户id || 已有AI同意())
    await 整理(用户id, { _id: 文档id, conversationId: '', messages: 消息组 }, 0);
}

/** 挂断时没有网，说过的话先留在设备上。 */
export const 通话记录箱 = new 发件箱<一通记录>({
  键: 每用户存储键.待存通话,
  模式: 通话模式,
  哪一队: ({ 文档id }) => 文档id,
  async 送出(通话, { 用户id, token, 补传 }) {
    const { 文档id, 开始时间: createdAt, 消息组 } = 通话;
    const 存储 = new 聊天会话存储(用户id, token);
    // 回答丢了的那次，也许存下了。
    if (!补传 || !(await 存储.加载指定(文档id))) await 存储.新建(文档id, { conversationId: '', 消息组, createdAt });
    if (补传) 整理存好的(用户id, 通话).catch(记下没整理完);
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
    await 整理存好的(用户id, 通话);
  } catch (错误) {
    说一声(翻译固定文案('通话已保存，记忆整理失败；稍后打开聊天可重试'));
    throw 错误;
  }
}

/** 离开聊天时整理新说的，打开时接着整理没做完的；对话已经删了的就算了，刚说的也许还没存上。 */
export const 补整理通话记忆 = (用户id: string) =>
  一趟趟来(用户id, async () => {
    if (!已有AI同意()) return;
    for (const [文档id, 之后] of Object.entries(读取待整理(用户id))) {
      try {
        const 会话 = await new 聊天会话存储(用户id).加载指定(文档id, 安静取得);
        if (会话) await 整理(用户id, 会话, 之后);
        else if (Date.now() - 之后 > 86_400_000) 记下进度(用户id, 文档id, undefined);
      } catch (错误) {
        记下没整理完(错误);
      }
    }
  });

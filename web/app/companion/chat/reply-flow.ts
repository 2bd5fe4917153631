import { 是中止错误 } from '../../../toolkit/contracts/abort';
import type { 聊天回复结果, 聊天进度状态 } from '../../../toolkit/contracts/api/chat';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 翻译错误码 } from '../../../toolkit/request/failure-texts';
import { 双语 } from '../../../toolkit/texts';
import { 失败反馈 } from '../../shell/native/haptics';
import type { 打开的对话 } from './conversation';
import { 没等到错误 } from './retrieval';
import type { 聊天轮次控制器 } from './round-controller';
import type { 聊天消息 } from './store';
import { 再打一步, 打字间隔毫秒 } from './typing';

/** 回复流程和两种接续从页面要的东西。 */
export type 回复流程宿主 = {
  进度: 聊天轮次控制器;
  对话(): 打开的对话;
  设置会话id(对话: 打开的对话, id: string): void;
  切换到空对话(conversationId?: string, 新文档id?: string): void;
  /** 存好以后，这一轮就不用再找回了。没存上的，过一会儿自己再存。 */
  保存对话(对话: 打开的对话, requestId: string): Promise<void>;
  渲染消息(): void;
  重绘(消息: 聊天消息): void;
  处理动作结果(结果: 聊天回复结果): void;
  应直接显示全文(): boolean;
  重置用户滑动(): void;
  已卸载(): boolean;
  页面可接着等(): boolean;
  设置发送中(发送中: boolean): void;
  只找回(requestId: string): Promise<聊天回复结果>;
};

export type 一轮回复 = {
  requestId: string;
  内容: string;
  图片id?: string | undefined;
  取结果: () => Promise<聊天回复结果>;
  初始进度?: 聊天进度状态;
};

const 没答上来 = () => 双语('这次没能回答，再试一次吧。', 'I couldn’t answer that. Please try again.');

/**
 * 从占位到存好的一轮。页面卸载了就什么也不写：待找回的记录留给下一次打开。
 * 人中途翻开了别的对话，这一轮也还是写在自己那一段里。
 */
export async function 聊天回复流程(宿主: 回复流程宿主, 轮: 一轮回复): Promise<void> {
  const { requestId, 内容, 图片id } = 轮;
  const 对话 = 宿主.对话();
  const 占位: 聊天消息 = { role: 'assistant', content: '', timestamp: Date.now(), status: 'typing', requestId };
  对话.消息组.push(占位);
  宿主.重置用户滑动();
  宿主.进度.开始一轮(requestId, 占位, 轮.初始进度);
  宿主.渲染消息();

  const 换掉占位并保存 = (...消息们: 聊天消息[]): void => {
    对话.消息组 = 对话.消息组.flatMap((消息) => (消息 === 占位 ? 消息们 : [消息]));
    宿主.渲染消息();
    // 不等它：网络再慢，下一句也马上能发；没存好以前，待找回的记录还在。
    宿主.保存对话(对话, requestId).catch((错误: unknown) => 获得网页日志().warn('保存本轮对话失败', 错误));
  };
  const 留下重试 = (status: 'failed' | 'incomplete', content: string): void => {
    宿主.进度.丢弃(占位);
    失败反馈();
    换掉占位并保存({ ...占位, content, status, retryContent: 内容, retryImageId: 图片id });
  };

  let 结果: 聊天回复结果;
  try {
    结果 = await 轮.取结果();
  } catch (错误) {
    if (宿主.已卸载() || 是中止错误(错误)) return 宿主.进度.丢弃(占位);
    const 原因 = 错误 instanceof 没等到错误 ? 错误.message : 错误 instanceof Error && 翻译错误码(错误.message);
    return 留下重试('incomplete', 原因 || 没答上来());
  }
  if (宿主.已卸载()) return;

  宿主.设置会话id(对话, 结果.conversationId);
  const { attemptId, guideCard } = 结果;
  const 回复们 = (结果.status === 'success' ? 结果.messages : [])
    .filter((文字) => 文字.trim() !== '')
    .map(
      (content): 聊天消息 => ({ ...占位, content, timestamp: Date.now(), status: 'complete', attemptId, 已打出: '' }),
    );
  const [头一条] = 回复们;
  if (头一条) {
    头一条.已打出 = 占位.content;
    Object.assign(回复们.at(-1) ?? 头一条, { guideCard });
    宿主.进度.转交给回复(占位, 头一条);
    // 存的是全文，和打字同时进行：打到一半关掉页面也不缺字。
    换掉占位并保存(...回复们);
  } else 留下重试('failed', 没答上来());
  for (const 回复 of 回复们) await 打完(宿主, 回复);
  宿主.处理动作结果(结果);
}

async function 打完(宿主: 回复流程宿主, 回复: 聊天消息): Promise<void> {
  while (回复.已打出 !== 回复.content && !宿主.应直接显示全文()) {
    回复.已打出 = 再打一步(回复.已打出 ?? '', 回复.content);
    宿主.重绘(回复);
    await new Promise((完成) => setTimeout(完成, 打字间隔毫秒));
  }
  回复.已打出 = undefined;
  宿主.重绘(回复);
}

/*
 * Carries one round from an empty placeholder bubble to stored replies typed out on screen. The
 * placeholder goes into the conversation first, the result is awaited, and then replies or a
 * failure bubble take its place. Saving starts before the typing and is not awaited, while the
 * returned promise settles only after the last reply is typed.
 */
import { 是中止错误 } from '../../../toolkit/contracts/abort';
import type { 聊天进度状态 } from '../../../toolkit/contracts/api/chat';
import { 记下失败 } from '../../../toolkit/contracts/log';
import { 取错误文字 } from '../../shell/kit/error-text';
import { 失败反馈 } from '../../shell/native/haptics';
import type { 打开的对话 } from './conversation';
import { type 取到的回复, 看不懂错误 } from './retrieval';
import { type 一问, 写成回复, 写成没答成, 没答上来 } from './round';
import type { 聊天轮次控制器 } from './round-controller';
import { 没有答完, type 聊天消息 } from './store';
import { 再打一步, 打字间隔毫秒 } from './typing';

/** 一轮回复画到哪里、存到哪里。 */
export type 回复流程宿主 = {
  进度: 聊天轮次控制器;
  渲染消息(): void;
  重绘(消息: 聊天消息): void;
  /** 没存上的，过一会儿自己再存。给了 `答完的` 编号，存好以后那一轮就有了着落。 */
  存下(对话: 打开的对话, 答完的?: string): Promise<void>;
  应直接显示全文(): boolean;
  已卸载(): boolean;
};

export type 一轮回复 = 一问 & {
  取结果: () => Promise<取到的回复>;
  初始进度?: 聊天进度状态 | undefined;
};

/**
 * 从占位到存好的一轮；打完了字才答，没有等到就答 undefined。页面卸载了就什么也不写：待找回的记录留给下一次打开。
 * 人中途翻开了别的对话，这一轮也还是写在自己那一段里。
 */
export async function 聊天回复流程(
  对话: 打开的对话,
  轮: 一轮回复,
  宿主: 回复流程宿主,
): Promise<取到的回复 | undefined> {
  const { requestId } = 轮;
  const 占位: 聊天消息 = { role: 'assistant', content: '', timestamp: Date.now(), status: 'typing', requestId };
  对话.消息组.push(占位);
  宿主.进度.开始一轮(requestId, 占位, 轮.初始进度);
  宿主.渲染消息();

  // 不等它存好：网络再慢，下一句也马上能发。存的是全文，打到一半关掉页面也不缺字。
  const 换掉占位并保存 = (消息们: 聊天消息[], 答完的?: string): void => {
    // Matched by object identity, so messages added elsewhere meanwhile keep their place.
    对话.消息组 = 对话.消息组.flatMap((消息) => (消息 === 占位 ? 消息们 : [消息]));
    宿主.渲染消息();
    宿主.存下(对话, 答完的).catch(记下失败('保存本轮对话失败'));
  };
  const 没答成 = (): void => {
    宿主.进度.丢弃(占位);
    失败反馈();
  };

  let 结果: 取到的回复;
  try {
    结果 = await 轮.取结果();
  } catch (错误) {
    if (宿主.已卸载() || 是中止错误(错误)) {
      宿主.进度.丢弃(占位);
      return undefined;
    }
    没答成();
    // Asking again would not make an unreadable answer readable, so the round is settled: passing
    // the requestId lets the save close its record.
    if (错误 instanceof 看不懂错误)
      换掉占位并保存([写成没答成({ requestId, 内容: '' }, 'failed', 错误.message)], requestId);
    // 不知道成没成：待找回的记录留着，有了结果再换上。
    else 换掉占位并保存([写成没答成(轮, 'incomplete', 取错误文字(错误, 没答上来()))]);
    return undefined;
  }
  if (宿主.已卸载()) return undefined;

  对话.conversationId = 结果.conversationId || 对话.conversationId;
  const 回复们 = 写成回复(轮, 结果);
  const 要打的 = 回复们.filter((回复) => !没有答完(回复));
  const [头一条] = 要打的;
  if (头一条) {
    // The first reply continues from the text already streamed into the placeholder, so the bubble
    // does not start over; later replies begin empty and wait their turn.
    for (const 回复 of 要打的) 回复.已打出 = 回复 === 头一条 ? 占位.content : '';
    宿主.进度.转交给回复(占位, 头一条);
  } else 没答成();
  换掉占位并保存(回复们, requestId);
  for (const 回复 of 要打的) await 打完(宿主, 回复);
  return 结果;
}

async function 打完(宿主: 回复流程宿主, 回复: 聊天消息): Promise<void> {
  while (回复.已打出 !== 回复.content && !宿主.应直接显示全文()) {
    回复.已打出 = 再打一步(回复.已打出 ?? '', 回复.content);
    宿主.重绘(回复);
    await new Promise((完成) => setTimeout(完成, 打字间隔毫秒));
  }
  // With 已打出 cleared the bubble has only its full content left, also when the loop was cut short.
  回复.已打出 = undefined;
  宿主.重绘(回复);
}

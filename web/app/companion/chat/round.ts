/*
 * Builds the messages of a round and places them in a conversation. A result becomes one bubble
 * per text, or a failure bubble that remembers the question for a retry. Putting a round back
 * relies on those remembered fields and on requestId to decide between replacing a bubble, filling
 * in after the question and inserting the whole round.
 */
import type { 聊天回复结果 } from '../../../toolkit/contracts/api/chat';
import { 双语 } from '../../../toolkit/texts';
import { 没有答完, type 聊天消息 } from './store';

/** 一轮里问的是什么。 */
export type 一问 = { requestId: string; 内容: string; 图片id?: string | undefined };

export const 没答上来 = () => 双语('这次没能回答，再试一次吧。', 'I couldn’t answer that. Please try again.');
export const 没等到 = () => 双语('没等到这次的回答，再试一次吧。', 'The answer did not arrive. Please try again.');

/**
 * An empty stored image id counts as none, so it still matches a question without a picture.
 */
export const 是这一问的重试 = (消息: 聊天消息, 内容: string, 图片id: string | undefined): boolean =>
  消息.retryContent === 内容 && (消息.retryImageId || undefined) === 图片id;

export const 答过了 = (消息组: readonly 聊天消息[], 编号: string): boolean =>
  消息组.some(({ role, status, requestId }) => role === 'assistant' && status === 'complete' && requestId === 编号);

const 一条回复 = ({ requestId }: 一问, content: string, status: 聊天消息['status']): 聊天消息 => ({
  ...{ role: 'assistant', timestamp: Date.now() },
  ...{ content, status, requestId },
});

/** 留着重试。“failed”是服务说没成，“incomplete”是不知道成没成。 */
export const 写成没答成 = (问: 一问, status: 'failed' | 'incomplete', content: string): 聊天消息 => ({
  ...一条回复(问, content, status),
  ...{ retryContent: 问.内容, retryImageId: 问.图片id },
});

/** 一条消息一个气泡。没有话、事却办了的，说办了什么；什么都没有才是没答成。 */
export function 写成回复(问: 一问, { status, messages, actions, attemptId, guideCard }: 聊天回复结果): 聊天消息[] {
  const 有话 = (话: string) => 话.trim() !== '';
  const 说了的 = messages.filter(有话);
  const 做了的 = actions.map(({ description }) => description).filter(有话);
  // Blank texts are already filtered out: success with messages [' '] and one described action
  // gives one bubble holding that description.
  const 话们 = status !== 'success' ? [] : 说了的.length > 0 ? 说了的 : 做了的;
  if (话们.length === 0) return [写成没答成(问, 'failed', 没答上来())];
  return 话们.map((话, 序) => ({
    ...一条回复(问, 话, 'complete'),
    attemptId,
    ...(序 === 话们.length - 1 && { guideCard }),
  }));
}

/**
 * 把没存上的一轮放回对话里，再放一次也还是一遍。重试的那一问已经在里面，只换掉气泡；
 * 别的按问的时候放：后来的几句也许先存好了。
 */
export function 补进一轮(消息组: readonly 聊天消息[], 问题: 聊天消息, 回复们: readonly 聊天消息[] = []): 聊天消息[] {
  const { requestId = '', content, imageId, timestamp } = 问题;
  if (答过了(消息组, requestId)) return [...消息组];
  // The bubble comes before the other cases because a retry may carry a new requestId, which a
  // search for the question would miss. Without replies this just removes the bubble.
  const 气泡 = 消息组.findLastIndex(
    (消息) => 没有答完(消息) && (消息.requestId === requestId || 是这一问的重试(消息, content, imageId)),
  );
  const 问过 = 消息组.findLastIndex((消息) => 消息.role === 'user' && 消息.requestId === requestId);
  const 后来的 = 消息组.findIndex((消息) => 消息.timestamp > timestamp);
  if (气泡 >= 0) return [...消息组.slice(0, 气泡), ...回复们, ...消息组.slice(气泡 + 1)];
  if (问过 >= 0) return [...消息组.slice(0, 问过 + 1), ...回复们, ...消息组.slice(问过 + 1)];
  // With messages at 1 and 9, a question from 5 goes in at index 1. An equal timestamp stays ahead
  // of it, and with nothing later it goes to the end.
  const 位置 = 后来的 < 0 ? 消息组.length : 后来的;
  return [...消息组.slice(0, 位置), 问题, ...回复们, ...消息组.slice(位置)];
}

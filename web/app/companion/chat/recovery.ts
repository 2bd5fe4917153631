import type { 聊天进度状态 } from '../../../toolkit/contracts/api/chat';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 判定待找回轮次, 清除待找回轮次记录, 读取待找回轮次记录 } from './pending-round';
import { type 一轮回复, type 回复流程宿主, 聊天回复流程 } from './reply-flow';
import { 没有答完 } from './store';

const 可以接 = (宿主: 回复流程宿主) => 宿主.页面可接着等() && !宿主.进度.有当前轮();

/** 只等结果，不再发问。 */
async function 接续待找回轮次(宿主: 回复流程宿主, 轮: Omit<一轮回复, '取结果'>): Promise<void> {
  宿主.设置发送中(true);
  try {
    await 聊天回复流程(宿主, { ...轮, 取结果: () => 宿主.只找回(轮.requestId) });
  } finally {
    宿主.设置发送中(false);
  }
}

/** 上次发了问没等到回答就关了页面：把问题放回来，接着等。 */
export async function 找回本机待发轮次(宿主: 回复流程宿主, 用户id: string): Promise<void> {
  const 记录 = 读取待找回轮次记录(用户id);
  if (!记录 || !可以接(宿主)) return;
  const { 历史文档id, 消息组 } = 宿主.对话();
  const { requestId, 内容, 图片id, 图片地址, 发送时间 } = 记录;
  const 决定 = 判定待找回轮次(记录, { 用户id, 今天: 取用户业务日期(), 现在: Date.now(), 历史文档id, 消息组 });
  if (决定 === '忽略') return;
  if (决定 === '丢弃') return 清除待找回轮次记录(用户id, requestId);
  if (决定 === '新对话找回') 宿主.切换到空对话(记录.会话id, 记录.新文档id);
  if (决定 !== '直接找回') {
    const 照片 = { imageId: 图片id, imageUrl: 图片地址 };
    宿主.对话().消息组.push({ role: 'user', content: 内容, timestamp: 发送时间, status: 'read', requestId, ...照片 });
  }
  await 接续待找回轮次(宿主, { requestId, 内容, 图片id });
}

/** 服务说有一轮还在做，或者页面以为没成的那一轮其实成了。 */
export async function 接续进行中轮次(宿主: 回复流程宿主, 状态: 聊天进度状态): Promise<void> {
  const { 消息组 } = 宿主.对话();
  const 最后 = 消息组.at(-1);
  if (!可以接(宿主) || 状态.状态 === 'idle' || !最后) return;
  const 有失败气泡 = 没有答完(最后) && 最后.requestId === 状态.轮次id;
  if (状态.状态 === 'done' && !(有失败气泡 && 状态.结局 === 'success')) return;
  const 问题 = 有失败气泡 ? 消息组.findLast(({ role }) => role === 'user') : 最后;
  if (问题?.role !== 'user') return;
  if (有失败气泡) 消息组.pop();
  await 接续待找回轮次(宿主, { requestId: 状态.轮次id, 内容: 问题.content, 图片id: 问题.imageId, 初始进度: 状态 });
}

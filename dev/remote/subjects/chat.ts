import { Right } from '../../../service/framework/result';
import { 聊天契约, 聊天结果契约, 跟随聊天进度契约 } from '../../../web/toolkit/contracts/api/chat';
import { 获得聊天进度 } from '../chat/progress';
import { 做一轮, 删几个会话迁移, 删对话迁移, 查一轮, 聊天轮次表迁移, type 脾气 } from '../chat/rounds';
import { 实现函数 } from '../functions/function';
import { 造推送接口 } from '../interface/remote-endpoint';
import type { 主题 } from './subject';

/**
 * Without 脾气 this is the normal chat. The scenes use the same contract with another temper, so
 * only the behaviour changes.
 */
const 聊天函数 = (脾气?: 脾气) => 实现函数(聊天契约, (用户id, 请求) => 做一轮(用户id, 请求, 脾气));

export const 聊天: 主题 = {
  迁移们: [聊天轮次表迁移, 删对话迁移, 删几个会话迁移],
  函数们: [聊天函数(), 实现函数(聊天结果契约, (用户id, { requestId }) => 查一轮(用户id, requestId))],
  接口们: [
    造推送接口(跟随聊天进度契约, async (用户id, _正文, 通道) => new Right(await 获得聊天进度(用户id).跟随(通道))),
  ],
  场景们: {
    'chat-slow': { 说明: '聊天的每一步要 3 秒', 函数: 聊天函数({ 每步毫秒: 3000 }) },
    'chat-fails': { 说明: '聊天写不出回复', 函数: 聊天函数({ 写不出: true }) },
    'chat-confirm-partly': { 说明: '确认的事里最后一项做不成', 函数: 聊天函数({ 确认缺一项: true }) },
  },
};

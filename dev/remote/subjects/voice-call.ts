/*
 * Serves the simulated voice call over HTTP. The endpoints share the 进行中的通话 map, which holds one
 * call per user id: one reads the call's events, one hands back tool results, one runs an action
 * and one passes a notice to the agent. Each looks the call up again on every request, so a call
 * removed from the map is at once reported as not started or as not waiting.
 */
import * as z from 'zod';
import { Vorbel跨域头 } from '../../../service/app/cross-origin';
import { 接口 } from '../../../service/framework/interface';
import { 接口逻辑 } from '../../../service/framework/logic';
import { Query参数解析插件 } from '../../../service/framework/plugins';
import { Left, Right } from '../../../service/framework/result';
import { 常用接口返回器 } from '../../../service/framework/returner';
import { 检查系统用户登录 } from '../../../service/interface-logic/check/check-login-jwt';
import { 收回了AI同意 } from '../../../service/interface-logic/project/account/preferences';
import { 造应用接口 } from '../../../service/interface-logic/project/app-interface';
import {
  执行通话动作契约,
  模拟通话事件契约,
  模拟通话回传契约,
  通知智能体契约,
} from '../../../web/toolkit/contracts/api/voice-call';
import { 停止通话, 开始通话, 签发通话令牌 } from '../functions/voice-call';
import { 远端句柄 } from '../model/schema';
import { 进行中的通话 } from '../model/simulated-call';
import type { 主题 } from './subject';

/** 它记着每一件事，总得有个头。 */
const 一通最多几件事 = 1000;

/**
 * The task id must match the user's current call. A call that has already received 1000 things is
 * treated as missing, while one with 999 still gets through.
 */
function 自己的通话(用户id: string, taskId: string) {
  const 通话 = 进行中的通话.get(用户id);
  return 通话?.taskId === taskId && 通话.收到的.length < 一通最多几件事 ? 通话 : undefined;
}

const 执行动作 = 造应用接口(执行通话动作契约, async (用户id, { taskId, toolCallId, name, arguments: 参数 }) => {
  const 通话 = 自己的通话(用户id, taskId);
  if (!通话) return new Left('通话尚未开始' as const);
  // An empty answer from the call means the request could not be carried out and becomes 请求无效.
  const 回答 = await 通话.执行(toolCallId, name, 参数);
  return 回答 ? new Right(回答) : new Left('请求无效' as const);
});

const 通知智能体 = 造应用接口(通知智能体契约, async (用户id, { roomId, taskId, text, reply }) => {
  const 通话 = 自己的通话(用户id, taskId);
  // Without a call the left side is undefined, which never equals a room id, so this one test
  // covers both a missing call and a wrong room.
  if (通话?.roomId !== roomId) return new Left('通话尚未开始' as const);
  通话.收下通知(text, reply);
  return new Right({});
});

const 事件参数 = new Query参数解析插件(模拟通话事件契约.正文);

const 读取事件 = 接口逻辑.构造([事件参数], async ({ query }, { userId }: { userId: string }) => {
  // 在别处收回了同意：智能体当场离开。
  if (await 收回了AI同意(远端句柄(), userId)) 进行中的通话.delete(userId);
  const 通话 = 进行中的通话.get(userId);
  return 通话 ? new Right({ events: 通话.读取(query.after) }) : new Left('通话尚未开始' as const);
});

/**
 * A GET endpoint assembled by hand: the login check supplies userId to 读取事件, and the returner
 * lists the two errors it may give.
 */
const 模拟通话事件 = new 接口(
  模拟通话事件契约.路径,
  'get',
  检查系统用户登录.绑定(读取事件),
  new 常用接口返回器(z.enum(['未登录', '通话尚未开始']), 模拟通话事件契约.成功, Vorbel跨域头),
);

const 工具结果模式 = z.object({ ToolCallID: z.string(), Content: z.string() });

function 读出工具结果(json: string) {
  try {
    // Malformed JSON and JSON of the wrong shape both throw here and end as null.
    return 工具结果模式.parse(JSON.parse(json));
  } catch {
    return null;
  }
}

const 模拟通话回传 = 造应用接口(模拟通话回传契约, async (userId, { json }) => {
  const 结果 = 读出工具结果(json);
  if (!结果) return new Left('请求无效' as const);
  // No call at all and a result nobody is waiting for give the same error.
  const 收下了 = 进行中的通话.get(userId)?.收下结果(结果.ToolCallID, 结果.Content);
  return 收下了 ? new Right({}) : new Left('没有在等这个结果' as const);
});

export const 通话: 主题 = {
  接口们: [模拟通话事件, 模拟通话回传, 执行动作, 通知智能体],
  函数们: [签发通话令牌(true), 开始通话(), 停止通话],
  场景们: {
    'call-doubled': { 说明: '通话里每次工具调用都来两遍', 函数: 开始通话({ 重复调用: true }) },
    'call-microphone': { 说明: '通话先要麦克风、进房间；浏览器里进不去，20 秒后失败', 函数: 签发通话令牌(false) },
  },
};

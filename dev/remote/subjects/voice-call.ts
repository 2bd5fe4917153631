import { Left, Right } from '../../../service/framework/result';
import { 造应用接口 } from '../../../service/interface-logic/project/app-interface';
import { 执行通话动作契约, 通知智能体契约 } from '../../../web/toolkit/contracts/api/voice-call';
import type { 具名函数 } from '../functions/function';
import { 停止通话, 开始通话, 签发通话令牌 } from '../functions/voice-call';
import 模拟通话事件 from '../interface/voice-test/events';
import 模拟通话回传 from '../interface/voice-test/reply';
import { 进行中的通话 } from '../model/simulated-call';
import type { 主题, 场景 } from './subject';

/** 它记着每一件事，总得有个头。 */
const 一通最多几件事 = 1000;

function 自己的通话(用户id: string, taskId: string) {
  const 通话 = 进行中的通话.get(用户id);
  return 通话?.taskId === taskId && 通话.收到的.length < 一通最多几件事 ? 通话 : undefined;
}

const 执行动作 = 造应用接口(执行通话动作契约, async (用户id, { taskId, toolCallId, name, arguments: 参数 }) => {
  const 通话 = 自己的通话(用户id, taskId);
  if (!通话) return new Left('通话尚未开始' as const);
  const 回答 = await 通话.执行(toolCallId, name, 参数);
  return 回答 ? new Right(回答) : new Left('请求无效' as const);
});

const 通知智能体 = 造应用接口(通知智能体契约, async (用户id, { roomId, taskId, text, reply }) => {
  const 通话 = 自己的通话(用户id, taskId);
  if (通话?.roomId !== roomId) return new Left('通话尚未开始' as const);
  通话.收下通知(text, reply);
  return new Right({});
});

const 换成 = (说明: string, 函数: 具名函数): 场景 => ({ 说明, 服务函数们: () => Object.fromEntries([函数]) });

export const 通话: 主题 = {
  接口们: [模拟通话事件, 模拟通话回传, 执行动作, 通知智能体],
  函数们: [签发通话令牌(true), 开始通话(), 停止通话],
  场景们: {
    'call-doubled': 换成('通话里每次工具调用都来两遍', 开始通话({ 重复调用: true })),
    'call-microphone': 换成('通话先要麦克风、进房间；浏览器里进不去，20 秒后失败', 签发通话令牌(false)),
  },
};

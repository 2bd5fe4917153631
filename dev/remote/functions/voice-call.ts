import { v4 as 新编号 } from 'uuid';
import * as z from 'zod';
import { 语言模式 } from '../../../web/toolkit/contracts/language';
import { 模拟通话, 进行中的通话 } from '../model/simulated-call';
import { 创建服务函数 } from './function';

/** 没有房间可进，令牌也就没有人验；页面看见 simulated 就不去连。 */
export const 签发通话令牌 = 创建服务函数(z.object({}), async (userId) => ({
  success: true,
  simulated: true,
  appId: 'simulated',
  roomId: 新编号(),
  userId,
  token: 'simulated',
}));

export const 开始通话 = 创建服务函数(
  z.object({ roomId: z.string().min(1), tone: z.enum(['温柔', '毒舌']), locale: 语言模式.default('zh-CN') }),
  async (用户id, { roomId, tone, locale }) => {
    const 通话 = new 模拟通话(用户id, tone, locale);
    进行中的通话.set(用户id, 通话);
    return { success: true, simulated: true, taskId: 通话.taskId, botUserId: 通话.botUserId, roomId };
  },
);

/** 已经停了的再停一次也算成功；迟到的挂断不会挂掉新的一通。 */
export const 停止通话 = 创建服务函数(z.object({ taskId: z.string() }), async (用户id, { taskId }) => {
  if (进行中的通话.get(用户id)?.taskId === taskId) 进行中的通话.delete(用户id);
  return { success: true };
});

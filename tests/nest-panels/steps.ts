/*
 * Opens the nest with animations on, at 360 by 640, and returns a function that asks for fresh
 * state.
 */
import { 下午 } from '../helpers.ts';
import type { 准备旅程 } from '../journey.ts';
import { 进小窝, 问宠物 } from '../nest/room.ts';

/** 面板升降、房间抬起都是真的。 */
export async function 带着动画进小窝(旅程: ReturnType<typeof 准备旅程>) {
  await 旅程.站点.控制('clock', { at: 下午 });
  const { token: 令牌 } = await 旅程.站点.账号('mid-plan');
  const 页 = await 进小窝(旅程, 令牌, { 少动: false, 宽: 360, 高: 640 });
  return { 页, 令牌, 服务里: () => 问宠物(旅程.站点, 令牌) };
}

/*
 * Creates the diet page for the given user and attaches the practice invitation.
 */
import type { 建页面 } from '../shell/frame/page-element';
import { 饮食页 } from './day/diet-page';
import { 邀请饮食练习 } from './practice';

export const 创建饮食页: 建页面 = (上下文, { 用户 }) => {
  const 页面 = new 饮食页(上下文, 用户.id);
  页面.邀请练习 = 邀请饮食练习;
  return 页面;
};

/*
 * Sends one user's queued diet records, then refreshes the cache for the affected dates before
 * running the callback, so a page reread there finds the new data; rejections are announced last.
 */
import { 上传离线饮食队列, 读取饮食队列 } from '../data/diet-queue';
import { 刷新饮食记录缓存, 离线饮食被拒说明 } from '../data/diet-records';
import { 提示没留住 } from '../kit/toasts/short-toast';
import { 获得当前用户id } from '../session/current-user';

/** 把排着的饮食送到服务：手机上离线时记的，和没等到回答页面就没了的。没收下的，页面上也不能还像存好了。 */
export async function 补传离线饮食记录(用户id: string, 送到后: () => void | Promise<void>): Promise<void> {
  if (读取饮食队列(用户id).length === 0) return;
  const { 已同步数量, 被拒绝, 涉及日期 } = await 上传离线饮食队列(用户id);
  // 换了人：上一个人的结果不给这个人看。
  if (获得当前用户id() !== 用户id) return;
  if (已同步数量 + 被拒绝.length > 0) {
    await 刷新饮食记录缓存(涉及日期);
    await 送到后();
  }
  if (被拒绝.length > 0) 提示没留住(离线饮食被拒说明(被拒绝.length));
}

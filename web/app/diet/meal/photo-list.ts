/*
 * Adds stored photos to a meal through a persistent queue, and edits the list directly when the
 * user changes it. 加入餐照 either queues or sends at once; both end in the queue's 送出, which appends
 * to the photos the meal already has.
 */
import * as z from 'zod';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 餐次们 } from '../../../toolkit/contracts/stored/diet-record';
import { 获得授权资源Blob地址 } from '../../../toolkit/request/authorized-images';
import { 改写餐照 } from '../../shell/data/meal-photos';
import { 发件箱 } from '../../shell/data/outbox';
import { 每用户存储键 } from '../../shell/storage-keys';
import type { 面板环境 } from './context';

/** 存下的照片总要进它那一餐：面板关了、页面没了、换了人也一样，写的总是拍照的人的账号。 */
export const 餐照箱 = new 发件箱({
  键: 每用户存储键.待加入的餐照,
  模式: z.object({ 日期: z.string(), 餐次: z.enum(餐次们), 照片们: z.array(z.string()) }),
  // Entries for the same date and meal share one queue key, such as "2026-03-04 lunch".
  哪一队: ({ 日期, 餐次 }) => `${日期} ${餐次}`,
  async 送出({ 日期, 餐次, 照片们 }, { 问, token, 补传 }) {
    // 没听到回答的那次也许加上了，人又删掉了它：文件没了的，不再加回去。
    const 没了 = async (地址: string) =>
      补传 &&
      获得授权资源Blob地址(地址, token).then(
        () => false,
        (错误: unknown) => String(错误).endsWith('404'),
      );
    // On a first send every check gives false and nothing is filtered. On a resend only an error
    // ending in 404 drops a photo; other failures keep it.
    const 没了的 = await Promise.all(照片们.map(没了));
    await 改写餐照(日期, 餐次, (已有的) => [...已有的, ...照片们.filter((_照片, 序) => !没了的[序])], 问);
  },
});

/** 从不抛出：不耽误确认食物。`谁的` 是打开面板的人。 */
export async function 加入餐照(
  { 日期, 餐次, 还是这个人, 刷新 }: Pick<面板环境, '日期' | '餐次' | '还是这个人' | '刷新'>,
  谁的: string,
  照片们: string[],
): Promise<void> {
  if (照片们.length === 0) return;
  try {
    // After a change of user the entry is stored under 谁的 without sending or refreshing, since the
    // panel no longer shows that person's meal.
    if (!还是这个人()) return 餐照箱.记下(谁的, { 日期, 餐次, 照片们 });
    await 餐照箱.做(谁的, { 日期, 餐次, 照片们 });
    await 刷新();
  } catch (错误) {
    void 获得网页日志().warn('餐照没能加进这一餐', 错误);
  }
}

/** 面板开着的时候换了人，就不写进下一个人的这一餐。 */
export async function 改餐照(
  { 日期, 餐次, 还是这个人 }: Pick<面板环境, '日期' | '餐次' | '还是这个人'>,
  改: (照片们: string[]) => string[],
): Promise<void> {
  if (!还是这个人()) return;
  await 改写餐照(日期, 餐次, 改);
}

import { 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 写入餐照记录, 读取餐照记录 } from '../../shell/data/meal-photos';
import type { 面板环境 } from './context';

let 上一次: Promise<unknown> = Promise.resolve();

/**
 * 一餐的照片是整份写的，最后一张删掉时文档也没了：所以每次都现读现改，一次接一次，
 * 别处刚加的照片才不会被盖掉。同一个地址只留一个。
 */
export function 改餐照(
  { 日期, 餐次, 还是这个人 }: Pick<面板环境, '日期' | '餐次' | '还是这个人'>,
  改: (照片们: string[]) => string[],
): Promise<void> {
  const 这一次 = 上一次.then(async () => {
    const 文档 = (await 读取餐照记录(日期)).find(({ meal }) => meal === 餐次);
    // 手机没网时读到的是旧副本，不能照着它写。
    if (当前网络不可用()) throw new 网络请求错误('需联网');
    const 照片们 = [...new Set(改(文档?.photos ?? []))];
    if (还是这个人() && 照片们.join() !== (文档?.photos ?? []).join())
      await 写入餐照记录(日期, 餐次, 照片们, 文档?._id);
  });
  上一次 = 这一次.catch(() => undefined);
  return 这一次;
}

import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 重试节奏 } from '../../../toolkit/request/retry-pace';
import { 用令牌问 } from '../../shell/data/document-store';
import { 改写餐照 } from '../../shell/data/meal-photos';
import { 取服务状态 } from '../../shell/session/service-status';
import type { 面板环境 } from './context';

/** 面板开着的时候换了人，就不写进下一个人的这一餐。 */
export async function 改餐照(
  { 日期, 餐次, 还是这个人 }: Pick<面板环境, '日期' | '餐次' | '还是这个人'>,
  改: (照片们: string[]) => string[],
): Promise<void> {
  if (还是这个人()) await 改写餐照(日期, 餐次, 改);
}

/** 存下的照片总要进它那一餐：没写成就过一会儿再写，那时面板关了、换了人也一样，写的总是拍照的人的账号。 */
export class 待加入的餐照 {
  private readonly 这一餐: Pick<面板环境, '日期' | '餐次' | '刷新'>;
  private readonly 问 = 用令牌问(API管理器.获得token());
  private readonly 节奏 = new 重试节奏(() => void this.写());
  private readonly 地址们 = new Set<string>();

  constructor(这一餐: Pick<面板环境, '日期' | '餐次' | '刷新'>) {
    this.这一餐 = 这一餐;
  }

  /** 没写成也不抛出：不耽误确认食物。 */
  async 写(新的: readonly string[] = []): Promise<void> {
    for (const 地址 of 新的) this.地址们.add(地址);
    const 这些 = [...this.地址们];
    if (这些.length === 0) return;
    const { 日期, 餐次, 刷新 } = this.这一餐;
    try {
      await 改写餐照(日期, 餐次, (照片们) => [...照片们, ...这些], this.问);
      for (const 地址 of 这些) this.地址们.delete(地址);
      this.节奏.成了();
      await 刷新();
    } catch (错误) {
      void 获得网页日志().warn('餐照没能加进这一餐', 错误);
      // 服务不收的，再写还是不收。
      if (this.地址们.size > 0 && (错误 instanceof 网络请求错误 || 取服务状态(错误))) this.节奏.没成();
    }
  }
}

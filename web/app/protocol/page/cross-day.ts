import { 计算日序号 } from '../../../toolkit/contracts/plan-document';
import { 取用户业务日期 } from '../../shell/session/business-day';

export type 跨天检查 = (开始日期: string, 显示的日: number) => number;

/** 看着今天的人跟着今天走；看着别的日子的人留在那里。 */
export function 创建跨天检查(取今天: () => string = 取用户业务日期): 跨天检查 {
  let 已知 = 取今天();
  return (开始日期, 显示的日) => {
    const 原来的今天 = 计算日序号(开始日期, 已知);
    已知 = 取今天();
    return 显示的日 === 原来的今天 ? 计算日序号(开始日期, 已知) : 显示的日;
  };
}

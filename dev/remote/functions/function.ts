import type * as z from 'zod';
import type { JSON对象 } from '../../../web/toolkit/contracts/envelope';

/** 参数不合模式时什么也不给。谁在调用由令牌说了算，不看参数里的用户编号。 */
export type 服务函数 = (用户id: string, 数据: JSON对象) => Promise<JSON对象 | undefined>;

export function 创建服务函数<模式 extends z.ZodType>(
  模式: 模式,
  实现: (用户id: string, 数据: z.output<模式>) => Promise<JSON对象>,
): 服务函数 {
  return async (用户id, 数据) => {
    const 校验 = 模式.safeParse(数据);
    return 校验.success ? 实现(用户id, 校验.data) : undefined;
  };
}

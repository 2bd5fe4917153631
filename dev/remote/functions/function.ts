/*
 * Wraps an implementation in its contract and yields a name and function pair. Input is validated
 * first, then AI consent is checked where the contract calls for it, and only then does the
 * implementation run.
 */
import type * as z from 'zod';
import { 收回了AI同意 } from '../../../service/interface-logic/project/account/preferences';
import { type 契约, 没同意AI } from '../../../web/toolkit/contracts/api/contract';
import type { JSON对象 } from '../../../web/toolkit/contracts/envelope';
import { 远端句柄 } from '../model/schema';

/** 参数不合模式时什么也不给；只有一句话，就是不办的原因。谁在调用由令牌说了算，不看参数里的用户编号。 */
export type 服务函数 = (用户id: string, 数据: JSON对象) => Promise<JSON对象 | typeof 没同意AI | undefined>;
export type 具名函数 = readonly [函数名: string, 服务函数];

export function 实现函数<约 extends 契约 & { 函数名: string }>(
  约: 约,
  实现: NoInfer<(用户id: string, 数据: z.output<约['正文']>) => Promise<z.input<约['成功']>>>,
): 具名函数 {
  const 模式: 约['正文'] = 约.正文;
  const 函数: 服务函数 = async (用户id, 数据) => {
    const 正文 = 模式.safeParse(数据);
    if (!正文.success) return undefined;
    if (约.交给AI && (await 收回了AI同意(远端句柄(), 用户id))) return 没同意AI;
    // The result is parsed as well: an answer that breaks the contract rejects instead of reaching
    // the caller.
    return 约.成功.parse(await 实现(用户id, 正文.data)) as JSON对象;
  };
  return [约.函数名, 函数];
}

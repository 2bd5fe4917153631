/*
 * Ties login tokens to the user row. 写声明 builds the claims from the columns in 声明列, and 令牌有效
 * accepts them when the generation equals the row's, or when iat equals the single value stored by
 * 留下令牌.
 */
import { type Kysely, type RawBuilder, sql } from 'kysely';
import type { 数据库表, 读出 } from '../../model/project/schema';

/** 令牌里的话。`generation` 是签发时的代数，没有就是第 0 代；`iat` 由签发的一方写。 */
export type 登录声明 = { userId?: string | undefined; generation?: number | undefined; iat?: number | undefined };

export const 声明列 = ['id', 'token_generation'] as const;

/** 代数和密码要在同一次查询里读：中间换了密码，旧密码就换不来新令牌。 */
export const 写声明 = ({ id, token_generation }: Pick<读出<'user'>, (typeof 声明列)[number]>): 登录声明 => ({
  userId: id,
  ...(token_generation > 0 && { generation: token_generation }),
});

/** 账号还在，令牌也没有作废；给查询作条件。 */
export const 令牌有效 = ({ userId, generation = 0, iat = -1 }: 登录声明): RawBuilder<boolean> =>
  sql`exists (select 1 from user where id = ${userId} and (token_generation = ${generation} or token_kept_iat = ${iat}))`;

/** 自己换了密码或手机号的人，手上这个令牌接着用。要和那次改动在一个事务里，写在它后面。 */
export async function 留下令牌(库: Kysely<数据库表>, userId: string, iat: number | undefined): Promise<void> {
  // Without an iat, null is stored; SQL equality with null never holds, so then only the
  // generation can match.
  await 库
    .updateTable('user')
    .set({ token_kept_iat: iat ?? null })
    .where('id', '=', userId)
    .execute();
}

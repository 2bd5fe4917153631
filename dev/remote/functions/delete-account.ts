/*
 * Deletes an account and remembers a digest of the operation, so a repeated request can still be
 * recognised once the account is gone.
 */
import { createHash } from 'node:crypto';
import { 删除账号契约 } from '../../../web/toolkit/contracts/api/account';
import { 删除应用账号 } from '../model/accounts';
import { 远端句柄 } from '../model/schema';
import { 设置 } from '../settings';
import { 实现函数 } from './function';

/**
 * Hashing the pair as a JSON array keeps the boundary between the two ids, so "a","bc" and
 * "ab","c" give different digests.
 */
const 摘要 = (用户id: string, 操作id: unknown) =>
  createHash('sha256')
    .update(JSON.stringify([用户id, 操作id]))
    .digest('hex');

export const 删除账号 = 实现函数(删除账号契约, async (用户id, { operationId }) => {
  // Written before the deletion, so the record exists by the time the account has disappeared.
  await 远端句柄()
    .replaceInto('remote_deletion')
    .values({ digest: 摘要(用户id, operationId) })
    .execute();
  await 删除应用账号(用户id);
  return { success: true };
});

/** 账号已经没有了，而这正是删掉它的那次操作：上一个回答丢了。约好的服务不记得。 */
export async function 是删除的重试(用户id: string, 函数名: string, 操作id: unknown): Promise<boolean> {
  if (设置.只照约定 || 函数名 !== 删除账号契约.函数名) return false;
  return (
    (await 远端句柄()
      .selectFrom('remote_deletion')
      .selectAll()
      .where('digest', '=', 摘要(用户id, 操作id))
      .executeTakeFirst()) !== undefined
  );
}

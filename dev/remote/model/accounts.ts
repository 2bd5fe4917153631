/*
 * Finds, creates and deletes accounts, which are known by a phone number or an Apple account.
 * Signing in looks the account up and creates it if missing, all in one transaction, so a failure
 * halfway leaves no partial account. Deleting goes from the database row to memory and then to the
 * files on disk.
 */
import type { Kysely, Transaction } from 'kysely';
import { v4 as randomUUID } from 'uuid';
import { 写声明, 声明列, type 登录声明 } from '../../../service/interface-logic/user/login-claims';
import { 清掉已删的文件 } from './files';
import { 忘掉用户 } from './per-user';
import { type 全部表, 远端事务, 远端句柄 } from './schema';

/** 给刚认出来的人签令牌用。 */
export const 读登录声明 = async (id: string): Promise<登录声明> =>
  写声明(await 远端句柄().selectFrom('user').select(声明列).where('id', '=', id).executeTakeFirstOrThrow());

type 找法 = { 手机号: string } | { 苹果账号: string };

/**
 * Used for both writing and searching, so the two agree. It expects a number without the prefix:
 * '138' becomes '+86138', and '+86138' would become '+86+86138'.
 */
export const 存下的手机号 = (手机号: string) => `+86${手机号}`;

export async function 新建应用账号(
  事务: Transaction<全部表>,
  账号: { id: string; 手机号?: string; 时区: string | undefined },
): Promise<void> {
  const 现在 = new Date().toISOString();
  const { id, 手机号, 时区 } = 账号;
  // Someone who signs up with an Apple account has no number, and the column is null.
  const phone = 手机号 === undefined ? null : 存下的手机号(手机号);
  // 页面告诉用户，“数据用于优化体验”默认开启。
  await 事务
    .insertInto('user')
    .values({ id, phone, ...(时区 && { time_zone: 时区 }), experience_improvement_enabled: 1 })
    .execute();
  await 事务.insertInto('user_config').values({ id: randomUUID(), user_id: id }).execute();
  await 事务.insertInto('vorbel_profile').values({ user_id: id, created_at: 现在, updated_at: 现在 }).execute();
}

/**
 * Inside a transaction, pass it as db so that the search sees its uncommitted rows.
 */
export async function 按手机号找账号(手机号: string, db: Kysely<全部表> = 远端句柄()): Promise<string | undefined> {
  const 账号 = await db.selectFrom('user').select('id').where('phone', '=', 存下的手机号(手机号)).executeTakeFirst();
  return 账号?.id;
}

async function 按苹果账号找账号(苹果账号: string, db: Kysely<全部表>): Promise<string | undefined> {
  const 账号 = await db
    .selectFrom('remote_apple_account')
    .select('user_id')
    .where('subject', '=', 苹果账号)
    .executeTakeFirst();
  return 账号?.user_id;
}

/** 第一次登录就有了账号；之后每次登录，账号跟着设备的时区走。 */
export function 登录应用账号(
  找法: 找法,
  时区: string | undefined,
  设备?: { platform: string; appVersion: string },
): Promise<string> {
  return 远端事务(async (事务) => {
    const 已有 =
      '手机号' in 找法 ? await 按手机号找账号(找法.手机号, 事务) : await 按苹果账号找账号(找法.苹果账号, 事务);
    if (已有 !== undefined) {
      // A missing or empty time zone leaves the stored one alone.
      if (时区) await 事务.updateTable('user').set({ time_zone: 时区 }).where('id', '=', 已有).execute();
      return 已有;
    }
    const id = randomUUID();
    await 新建应用账号(事务, { id, 时区, ...('手机号' in 找法 ? { 手机号: 找法.手机号 } : {}) });
    // Reached only for a new account, so later sign-ins never add a sign-up row.
    if (设备) {
      await 事务
        .insertInto('remote_sign_up')
        .values({ user_id: id, platform: 设备.platform, app_version: 设备.appVersion })
        .execute();
    }
    if ('苹果账号' in 找法) {
      await 事务.insertInto('remote_apple_account').values({ subject: 找法.苹果账号, user_id: id }).execute();
    }
    return id;
  });
}

/** 账号、它的行和它的文件都没有了。 */
export async function 删除应用账号(用户id: string): Promise<void> {
  // The row must go first: deleting it is what makes the database note the file names that 清掉已删的文件
  // then works through.
  await 远端句柄().deleteFrom('user').where('id', '=', 用户id).execute();
  忘掉用户(用户id);
  await 清掉已删的文件();
}

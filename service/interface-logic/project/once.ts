/*
 * Makes a repeated request return its first outcome instead of running again. 只办一次 looks for a
 * stored outcome, otherwise runs the work under a savepoint and stores its tag and value as JSON,
 * all in the caller's transaction. Where the contract has `同一样`, the device and number in the id
 * also let a later outcome answer an earlier request that arrives late.
 */
import { sql, type Transaction } from 'kysely';
import type { 契约 } from '../../../web/toolkit/contracts/api/contract';
import { type Either, Left, Right } from '../../framework/result';
import type { 数据库表 } from '../../model/project/schema';

/** 手机关着几周再打开，排着的那件也不会再办一遍。 */
const 记得几天 = 30;

type 哪一次 = {
  约: Pick<契约, '路径' | '同一样'>;
  用户id: string;
  /** 没有编号的（旧页面送的），每次都办。 */
  编号: string | undefined;
  正文: unknown;
};

/** 编号是 `<设备>.<数字>` 的才分得出先后，别的没有 `device`；没有 `同一样` 的不分。 */
function 排先后({ 约, 编号 = '', 正文 }: 哪一次) {
  // "phone.12" gives device "phone" and number 12; "a.b.7" gives "a.b" and 7, as the first group
  // is greedy. No match leaves both null.
  const [, device = null, 号] = /^(.+)\.(\d{1,16})$/.exec(编号) ?? [];
  return 约.同一样 ? { thing: 约.同一样(正文 as never), device, number: 号 ? Number(号) : null } : null;
}

/** 记下办好了的。同一样东西只留最后一次：更早的再来，答的也是它。 */
export async function 记下办过(事务: Transaction<数据库表>, 次: 哪一次, 结局: Either<unknown, unknown>): Promise<void> {
  const { 约, 用户id: user_id, 编号: id } = 次;
  // A rejection counts as having no thing, so it neither rewrites nor deletes the earlier
  // successes.
  const 这一样 = 结局.isRight() ? 排先后(次) : null;
  const outcome_json = JSON.stringify([结局.getTag(), 结局.getValue()]);
  // 别的设备记着的，答的也换成现在的样子：换掉的昵称不再留着。
  if (这一样) {
    const { thing } = 这一样;
    const 换答案 = 事务.updateTable('vorbel_operation').set({ outcome_json });
    await 换答案.where(({ and }) => and({ user_id, path: 约.路径, thing })).execute();
  }
  if (id === undefined) return;
  // Kysely builders are immutable, so both deletes below start from this one without sharing
  // conditions.
  const 删 = 事务.deleteFrom('vorbel_operation');
  // 谁的过了期都删：再也不来的人，他的回答也不留着。
  await 删.where('done_at', '<', Date.now() - 记得几天 * 86_400_000).execute();
  if (这一样?.device) {
    const { thing, device } = 这一样;
    await 删.where(({ and }) => and({ user_id, path: 约.路径, thing, device })).execute();
  }
  await 事务
    .insertInto('vorbel_operation')
    .values({
      ...{ user_id, path: 约.路径, id, done_at: Date.now() },
      ...(这一样 ?? { thing: '', device: null, number: null }),
      outcome_json,
    })
    // 一次并进的几项，编号分不出先后就只占一行。
    .onConflict((冲突) => 冲突.doNothing())
    .execute();
}

async function 办过的结局(事务: Transaction<数据库表>, 次: 哪一次): Promise<Either<unknown, unknown> | null> {
  const 这一样 = 排先后(次);
  const 记着的 = await 事务
    .selectFrom('vorbel_operation')
    .select('outcome_json')
    .where('user_id', '=', 次.用户id)
    .where('path', '=', 次.约.路径)
    .where(({ eb, or, and }) => {
      const 就是它 = eb('id', '=', 次.编号 ?? '');
      if (!这一样?.device) return 就是它;
      const { thing, device, number } = 这一样;
      // If phone.12 is stored and phone.9 arrives for the same thing, it gets the outcome of 12.
      return or([就是它, and([eb('thing', '=', thing), eb('device', '=', device), eb('number', '>', number)])]);
    })
    .orderBy('number', 'desc')
    .executeTakeFirst();
  if (!记着的) return null;
  const [标签, 值] = JSON.parse(记着的.outcome_json);
  return 标签 === 'Right' ? new Right(值) : new Left(值);
}

/** 拒绝也要记住：迟到的那一份不能在拒绝之后又办成。拒绝的那次，除了这句话什么也不留下。 */
export async function 只办一次<错误, 结果>(
  事务: Transaction<数据库表>,
  次: 哪一次,
  执行: () => Promise<Either<错误, 结果>>,
): Promise<Either<错误, 结果>> {
  const 办过的 = 次.编号 === undefined ? null : await 办过的结局(事务, 次);
  if (办过的) return 办过的 as Either<错误, 结果>;
  // The rollback undoes the work but leaves the transaction open, so the rejection can still be
  // recorded afterwards. If 执行 throws, nothing is recorded and the error goes up.
  await sql`savepoint once`.execute(事务);
  const 结局 = await 执行();
  if (结局.isLeft()) await sql`rollback to once`.execute(事务);
  await 记下办过(事务, 次, 结局);
  return 结局;
}

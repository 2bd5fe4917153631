/*
 * Remembers which tutorials and set entries a user has seen, as name-to-true maps inside one JSON
 * column of the profile. New marks are merged in by SQLite itself, and the reading functions turn
 * the maps back into lists.
 */
import { sql } from 'kysely';
import {
  type 已看集合,
  type 已看集合上传,
  type 教程标识,
  教程标识Schema,
} from '../../../../web/toolkit/contracts/api/account';
import { type JSON值, 是记录 } from '../../../../web/toolkit/contracts/envelope';
import { 已看集合名Schema } from '../../../model/project/account';
import type { 查询者 } from '../normalized/own-rows';
import { 解析对象 } from '../normalized/vorbel-normalized-tools';

export type 账号已看状态 = { 教程组: 教程标识[]; 已看集合: 已看集合 };

/**
 * ['a', 'b'] becomes { a: true, b: true }, so a repeated name collapses into one key.
 */
const 记为真 = (名字们: readonly string[]) => Object.fromEntries(名字们.map((名字) => [名字, true]));

const 为真的 = (值: JSON值 | undefined): string[] =>
  是记录(值) ? Object.keys(值).filter((名字) => 值[名字] === true) : [];

/** 不认识的标识跳过：换回旧版本的应用，也要能启动。 */
export async function 读取账号已看状态(db: 查询者, userId: string): Promise<账号已看状态> {
  const 行 = await db
    .selectFrom('vorbel_profile')
    .select('onboarding_state_json')
    .where('user_id', '=', userId)
    .executeTakeFirst();
  // A missing profile row is read like an empty object and gives empty lists.
  const { tutorialsSeen, seenSets } = 解析对象(行?.onboarding_state_json ?? null);
  const 看过的 = 为真的(tutorialsSeen);
  return {
    教程组: 教程标识Schema.options.filter((标识) => 看过的.includes(标识)),
    已看集合: { journeyHidden: 是记录(seenSets) ? 为真的(seenSets.journeyHidden) : [] },
  };
}

export const 读取已展示教程 = async (db: 查询者, userId: string): Promise<教程标识[]> =>
  (await 读取账号已看状态(db, userId)).教程组;

export function 生成已看补丁(教程组: readonly 教程标识[], 集合们: 已看集合上传): string {
  // Sets with no names are left out of the patch.
  const 有内容的 = 已看集合名Schema.options.flatMap((名字) => {
    const 值们 = 集合们[名字] ?? [];
    return 值们.length > 0 ? [[名字, 记为真(值们)] as const] : [];
  });
  return JSON.stringify({ tutorialsSeen: 记为真(教程组), seenSets: Object.fromEntries(有内容的) });
}

/** 只会多，不会少；还没有档案时给出空。整份写回档案也盖不掉它，所以不必换修订。 */
export async function 记录账号已看状态(
  db: 查询者,
  userId: string,
  教程组: readonly 教程标识[],
  集合们: 已看集合上传 = {},
): Promise<账号已看状态 | null> {
  const 补丁 = 生成已看补丁(教程组, 集合们);
  // json_patch merges objects key by key: a stored tutorialsSeen of {"a":true} patched with
  // {"b":true} keeps both. Merging within one UPDATE avoids reading the old value first, which
  // could lose marks written in between.
  const { numUpdatedRows } = await db
    .updateTable('vorbel_profile')
    .set({ onboarding_state_json: sql<string>`json_patch(coalesce(onboarding_state_json, '{}'), ${补丁})` })
    .where('user_id', '=', userId)
    .executeTakeFirstOrThrow();
  // Zero updated rows means the user has no profile yet.
  return numUpdatedRows === 0n ? null : 读取账号已看状态(db, userId);
}

export const 记录已展示教程 = async (
  db: 查询者,
  userId: string,
  教程组: readonly 教程标识[],
): Promise<教程标识[] | null> => (await 记录账号已看状态(db, userId, 教程组))?.教程组 ?? null;

/*
 * Fills user with ten thousand numbered rows in one statement, then gives profile rows to whatever
 * the crowd- prefix matches, so the users must go in first.
 */
import { sql } from 'kysely';
import { 远端句柄 } from '../model/schema';

/** 已经在的不再放；他们没有密码，谁也登录不了。 */
export async function 放一群人(): Promise<void> {
  await sql`
    with recursive 序号(n) as (select 1 union all select n + 1 from 序号 where n < 10000)
    insert or ignore into user (id, name, time_zone)
    select printf('crowd-%05d', n), printf('用户%05d', n), 'Asia/Shanghai' from 序号
  `.execute(远端句柄());
  // Also reaches crowd users left without a profile by an earlier run.
  await sql`
    insert or ignore into vorbel_profile (user_id, created_at, updated_at)
    select id, '2025-01-01T00:00:00.000Z', '2025-01-01T00:00:00.000Z' from user where id like 'crowd-%'
  `.execute(远端句柄());
}

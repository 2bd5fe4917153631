import { sql } from 'kysely';
import { 远端句柄 } from '../model/schema';

/** 已经在的不再放；他们没有密码，谁也登录不了。 */
export async function 放一群人(人数 = 10_000): Promise<void> {
  await sql`
    with recursive 序号(n) as (select 1 union all select n + 1 from 序号 where n < ${人数})
    insert or ignore into user (id, name, time_zone)
    select printf('crowd-%05d', n), printf('用户%05d', n), 'Asia/Shanghai' from 序号
  `.execute(远端句柄());
}

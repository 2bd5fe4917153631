import { sql } from 'kysely';
import { Right } from '../../../service/framework/result';
import { 造应用接口 } from '../../../service/interface-logic/project/app-interface';
import { 删除文件契约 } from '../../../web/toolkit/contracts/api/files';
import { 清掉已删的文件 } from '../model/files';
import { 远端句柄 } from '../model/schema';
import type { 主题 } from './subject';

/** 存文件编号或链接的列都这样起名，新的表不用来这里登记。 */
const 指向文件的列名 = /file_id|image|photo|avatar/;

export async function 删除没人用的文件(用户id: string, id: string): Promise<void> {
  const { rows } = await sql<{ 表: string; 列: string; 有主人: number }>`
    select t.name as 表, c.name as 列,
      exists (select 1 from pragma_table_info(t.name) where name = 'user_id') as 有主人
    from sqlite_master t join pragma_table_info(t.name) c where t.type = 'table'`.execute(远端句柄());
  const 没人用 = rows
    .filter(({ 列 }) => 指向文件的列名.test(列))
    .map(
      ({ 表, 列, 有主人 }) => sql`not exists (select 1 from ${sql.id(表)} as 行
        where ${有主人 ? sql`行.user_id = ${用户id} and` : sql``} instr(${sql.id('行', 列)}, ${id}) > 0)`,
    );
  await sql`delete from vorbel_file
    where id = ${id} and user_id = ${用户id} and ${sql.join(没人用, sql` and `)}`.execute(远端句柄());
  await 清掉已删的文件();
}

export const 文件: 主题 = {
  接口们: [
    造应用接口(删除文件契约, async (用户id, { id }) => {
      await 删除没人用的文件(用户id, id);
      return new Right({});
    }),
  ],
};

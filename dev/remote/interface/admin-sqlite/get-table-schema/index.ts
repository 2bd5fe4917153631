import { sql } from 'kysely';
import type * as z from 'zod';
import { Left, Right } from '../../../../../service/framework/result';
import { type 列模式, 表结构契约 } from '../../../../../web/toolkit/contracts/api/admin';
import { 远端句柄 } from '../../../model/schema';
import { 造管理接口 } from '../../admin-endpoint';

export default 造管理接口(表结构契约, async ({ tableName }) => {
  const { rows } = await sql<z.infer<typeof 列模式>>`
      select name, type, "notnull", pk, dflt_value from pragma_table_info(${tableName}) order by cid
    `.execute(远端句柄());
  return rows.length > 0 ? new Right({ columns: rows }) : new Left('表不存在');
});

import { sql } from 'kysely';
import * as z from 'zod';
import { Left, Right } from '../../../../../service/framework/result';
import { 远端句柄 } from '../../../model/schema';
import { 造管理接口 } from '../../admin-endpoint';

const 列模式 = z.object({
  name: z.string(),
  type: z.string(),
  notnull: z.number(),
  pk: z.number(),
  dflt_value: z.string().nullable(),
});

export default 造管理接口(
  '/api/admin-sqlite/get-table-schema',
  { 正文: z.strictObject({ tableName: z.string() }), 失败: ['表不存在'], 成功: z.object({ columns: z.array(列模式) }) },
  async ({ tableName }) => {
    const { rows } = await sql<z.infer<typeof 列模式>>`
      select name, type, "notnull", pk, dflt_value from pragma_table_info(${tableName}) order by cid
    `.execute(远端句柄());
    return rows.length > 0 ? new Right({ columns: rows }) : new Left('表不存在');
  },
);

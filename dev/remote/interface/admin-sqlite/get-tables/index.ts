import { sql } from 'kysely';
import * as z from 'zod';
import { Right } from '../../../../../service/framework/result';
import { 远端句柄 } from '../../../model/schema';
import { 造管理接口 } from '../../admin-endpoint';

export default 造管理接口(
  '/api/admin-sqlite/get-tables',
  { 正文: z.strictObject({}), 成功: z.object({ tables: z.array(z.string()) }) },
  async () => {
    const { rows } = await sql<{ name: string }>`
      select name from sqlite_schema where type = 'table' and name not like 'sqlite\\_%' escape '\\' order by name
    `.execute(远端句柄());
    return new Right({ tables: rows.map(({ name }) => name) });
  },
);

import { sql } from 'kysely';
import { Right } from '../../../../../service/framework/result';
import { 表名契约 } from '../../../../../web/toolkit/contracts/api/admin';
import { 远端句柄 } from '../../../model/schema';
import { 造管理接口 } from '../../admin-endpoint';

export default 造管理接口(表名契约, async () => {
  const { rows } = await sql<{ name: string }>`
      select name from sqlite_schema where type = 'table' and name not like 'sqlite\\_%' escape '\\' order by name
    `.execute(远端句柄());
  return new Right({ tables: rows.map(({ name }) => name) });
});

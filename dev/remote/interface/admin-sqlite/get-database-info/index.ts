import { sql } from 'kysely';
import { Right } from '../../../../../service/framework/result';
import { 数据库信息契约 } from '../../../../../web/toolkit/contracts/api/admin';
import { 远端句柄 } from '../../../model/schema';
import { 造管理接口 } from '../../admin-endpoint';

export default 造管理接口(数据库信息契约, async () => {
  const { rows } = await sql<{ version: string }>`select sqlite_version() as version`.execute(远端句柄());
  return new Right({ version: rows[0]?.version ?? '' });
});

import { sql } from 'kysely';
import * as z from 'zod';
import { Right } from '../../../../../service/framework/result';
import { 远端句柄 } from '../../../model/schema';
import { 造管理接口 } from '../../admin-endpoint';

export default 造管理接口(
  '/api/admin-sqlite/get-database-info',
  { 正文: z.strictObject({}), 成功: z.object({ version: z.string() }) },
  async () => {
    const { rows } = await sql<{ version: string }>`select sqlite_version() as version`.execute(远端句柄());
    return new Right({ version: rows[0]?.version ?? '' });
  },
);

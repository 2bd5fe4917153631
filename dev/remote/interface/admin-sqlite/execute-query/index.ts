import * as z from 'zod';
import { Left, Right } from '../../../../../service/framework/result';
import { 执行一条语句 } from '../../../model/admin-query';
import { 造管理接口 } from '../../admin-endpoint';

const 参数值 = z.union([z.string(), z.number(), z.boolean(), z.null()]);
const 行模式 = z.record(z.string(), z.union([z.string(), z.number(), z.null()]));

/** 管理员的语句照原样执行；被拒绝时说明原因。 */
export default 造管理接口(
  '/api/admin-sqlite/execute-query',
  {
    正文: z.strictObject({ sql: z.string(), parameters: z.array(参数值) }),
    失败: ['查询失败'],
    成功: z.object({ rows: z.array(行模式), numAffectedRows: z.int().optional() }),
  },
  async ({ sql, parameters }) => {
    try {
      return new Right(await 执行一条语句(sql, parameters));
    } catch (错误) {
      return new Left({ 错误: '查询失败', 详情: 错误 instanceof Error ? 错误.message : String(错误) });
    }
  },
);

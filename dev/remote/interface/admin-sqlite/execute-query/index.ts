import { Left, Right } from '../../../../../service/framework/result';
import { 执行语句契约 } from '../../../../../web/toolkit/contracts/api/admin';
import { 执行一条语句 } from '../../../model/admin-query';
import { 造管理接口 } from '../../admin-endpoint';

/** 管理员的语句照原样执行；被拒绝时说明原因。 */
export default 造管理接口(执行语句契约, async ({ sql, parameters }) => {
  try {
    return new Right(await 执行一条语句(sql, parameters));
  } catch (错误) {
    return new Left({ 错误: '查询失败', 详情: 错误 instanceof Error ? 错误.message : String(错误) });
  }
});

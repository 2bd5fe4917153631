/*
 * Runs the check-in merge inside the transaction it is handed, with the caller's own userId, and
 * turns an empty result into the failure '协议不存在'.
 */
import { Left, Right } from '../../../../../service/framework/result';
import { 造事务接口 } from '../../../../../service/interface-logic/project/app-interface';
import { 合并打卡契约 } from '../../../../../web/toolkit/contracts/api/check-ins';
import { 合并打卡 } from '../../../model/merge-checkins';
import { 认得远端表 } from '../../../model/schema';

export default 造事务接口(合并打卡契约, async (事务, userId, { documentId, changes, operationId }) => {
  const 结果 = await 合并打卡(认得远端表(事务), userId, documentId, changes, operationId);
  return 结果 ? new Right(结果) : new Left('协议不存在');
});

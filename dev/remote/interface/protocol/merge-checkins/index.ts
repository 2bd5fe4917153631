import { Left, Right } from '../../../../../service/framework/result';
import { 造应用接口 } from '../../../../../service/interface-logic/project/app-interface';
import { 合并打卡契约 } from '../../../../../web/toolkit/contracts/api/check-ins';
import { 合并打卡 } from '../../../model/merge-checkins';

export default 造应用接口(合并打卡契约, async (userId, { documentId, changes }) => {
  const 结果 = await 合并打卡(userId, documentId, changes);
  return 结果 ? new Right(结果) : new Left('协议不存在');
});

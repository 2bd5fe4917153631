/*
 * Hands the wanted completion state of one protocol item on, and turns any status other than 成功
 * into a Left.
 */
import { 打卡契约 } from '../../../../../../web/toolkit/contracts/api/check-ins';
import { Left, Right } from '../../../../../framework/result';
import { 造事务接口 } from '../../../../../interface-logic/project/app-interface';
import { 设置协议任务完成状态 } from '../../../../../interface-logic/project/protocol-checkin';

export default 造事务接口(打卡契约, async (事务, 用户id, { documentId, itemId, completed, value }) => {
  const 结果 = await 设置协议任务完成状态(事务, { 用户id, 协议id: documentId, 项目id: itemId, completed, value });
  if (结果.状态 !== '成功') return new Left(结果.状态);
  // A falsy value leaves the key out altogether.
  return new Right({ completed: 结果.completed, ...(结果.value && { value: 结果.value }) });
});

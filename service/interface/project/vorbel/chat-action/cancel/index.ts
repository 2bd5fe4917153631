/*
 * Cancels a pending chat action of the calling user. An empty outcome, as for an expired or
 * already confirmed pendingId, becomes one common error message.
 */
import { 取消动作契约 } from '../../../../../../web/toolkit/contracts/api/chat-actions';
import { Left, Right } from '../../../../../framework/result';
import { 造应用接口 } from '../../../../../interface-logic/project/app-interface';
import { 聊天动作登记 } from '../../../../../interface-logic/project/chat-action-registry';

export default 造应用接口(取消动作契约, async (userId, { pendingId }) => {
  const 结局 = 聊天动作登记.取消(userId, pendingId);
  return 结局 ? new Right({ description: 结局.描述 }) : new Left('操作不存在或已过期');
});

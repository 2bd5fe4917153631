/*
 * Undoes a chat action of the calling user by operationId. An empty outcome becomes an error
 * message, while an exception from 撤销 isn't caught here.
 */
import { 撤销动作契约 } from '../../../../../../web/toolkit/contracts/api/chat-actions';
import { Left, Right } from '../../../../../framework/result';
import { 造应用接口 } from '../../../../../interface-logic/project/app-interface';
import { 聊天动作登记 } from '../../../../../interface-logic/project/chat-action-registry';

export default 造应用接口(撤销动作契约, async (userId, { operationId }) => {
  const 结局 = await 聊天动作登记.撤销(userId, operationId);
  return 结局 ? new Right({ description: 结局.描述 }) : new Left('操作不存在或已过期');
});

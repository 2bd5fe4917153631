/*
 * Confirms a pending chat action of the calling user and translates its outcome into the
 * contract's field names.
 */
import { 确认动作契约 } from '../../../../../../web/toolkit/contracts/api/chat-actions';
import { Left, Right } from '../../../../../framework/result';
import { 造应用接口 } from '../../../../../interface-logic/project/app-interface';
import { 聊天动作登记 } from '../../../../../interface-logic/project/chat-action-registry';

export default 造应用接口(确认动作契约, async (userId, { pendingId }) => {
  const 结局 = await 聊天动作登记.确认(userId, pendingId);
  if (!结局) return new Left('操作不存在或已过期');
  // Each item carries its own ok, so a Right answer can still contain failed items.
  const items = 结局.项组.map((项) => ({ description: 项.描述, ok: 项.成功, message: 项.说明 }));
  return new Right({ description: 结局.描述, result: 结局.说明, items });
});

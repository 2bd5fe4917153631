/*
 * Stores the user's answer to the questionnaire, then confirms with a fixed reply.
 */
import { 来源问卷契约 } from '../../../../../../web/toolkit/contracts/api/account';
import { Right } from '../../../../../framework/result';
import { 记录来源答案 } from '../../../../../interface-logic/project/account/signup-source';
import { 造事务接口 } from '../../../../../interface-logic/project/app-interface';

export default 造事务接口(来源问卷契约, async (事务, userId, 答案) => {
  await 记录来源答案(事务, userId, 答案);
  // `as const` keeps the literal type true instead of boolean.
  return new Right({ answered: true as const });
});

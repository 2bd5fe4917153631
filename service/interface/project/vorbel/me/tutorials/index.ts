/*
 * Records what the user has seen and answers with the state that comes back.
 */
import { 已看契约 } from '../../../../../../web/toolkit/contracts/api/account';
import { Left, Right } from '../../../../../framework/result';
import { 记录账号已看状态 } from '../../../../../interface-logic/project/account/seen-state';
import { 造事务接口 } from '../../../../../interface-logic/project/app-interface';
import { 只留旧教程标识 } from '../../../../../model/project/account';

export default 造事务接口(已看契约, async (事务, userId, { seen, seenSets }) => {
  const 状态 = await 记录账号已看状态(事务, userId, seen, seenSets);
  if (!状态) return new Left('档案不存在');
  // `seen` is cut down from the same 教程组 that goes out whole as `seenMarks`.
  return new Right({ seen: 只留旧教程标识(状态.教程组), seenMarks: 状态.教程组, seenSets: 状态.已看集合 });
});

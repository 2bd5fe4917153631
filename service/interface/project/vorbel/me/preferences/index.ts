/*
 * Passes the requested preference changes on with the user's id and answers with whatever
 * preferences the write gives back.
 */
import { 偏好契约 } from '../../../../../../web/toolkit/contracts/api/account';
import { Right } from '../../../../../framework/result';
import { 写入账号偏好 } from '../../../../../interface-logic/project/account/preferences';
import { 造事务接口 } from '../../../../../interface-logic/project/app-interface';

export default 造事务接口(
  偏好契约,
  async (事务, userId, 修改) => new Right({ preferences: await 写入账号偏好(事务, userId, 修改) }),
);

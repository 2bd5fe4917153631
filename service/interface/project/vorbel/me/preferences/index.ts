import * as z from 'zod';
import { 账号偏好模式 } from '../../../../../../web/toolkit/contracts/account';
import { Right } from '../../../../../framework/result';
import { 写入账号偏好 } from '../../../../../interface-logic/project/account/preferences';
import { 造事务接口 } from '../../../../../interface-logic/project/app-interface';
import { 偏好修改Schema } from '../../../../../model/project/account';

export default 造事务接口(
  '/api/project/vorbel/me/preferences',
  { 正文: 偏好修改Schema, 成功: z.object({ preferences: 账号偏好模式 }) },
  async (事务, userId, 修改) => new Right({ preferences: await 写入账号偏好(事务, userId, 修改) }),
);

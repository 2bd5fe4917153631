import * as z from 'zod';
import { Right } from '../../../../../framework/result';
import { 记录来源答案 } from '../../../../../interface-logic/project/account/signup-source';
import { 造事务接口 } from '../../../../../interface-logic/project/app-interface';
import { 提交来源答案入参Schema } from '../../../../../model/project/account';

export default 造事务接口(
  '/api/project/vorbel/me/signup-source',
  { 正文: 提交来源答案入参Schema, 成功: z.object({ answered: z.literal(true) }) },
  async (事务, userId, 答案) => {
    await 记录来源答案(事务, userId, 答案);
    return new Right({ answered: true as const });
  },
);

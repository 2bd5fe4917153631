import * as z from 'zod';
import { Left, Right } from '../../../../../framework/result';
import { 记录账号已看状态 } from '../../../../../interface-logic/project/account/seen-state';
import { 造事务接口 } from '../../../../../interface-logic/project/app-interface';
import {
  只留旧教程标识,
  已看集合Schema,
  已看集合上传Schema,
  教程标识Schema,
  旧教程标识Schema,
} from '../../../../../model/project/account';

export default 造事务接口(
  '/api/project/vorbel/me/tutorials',
  {
    正文: z.strictObject({
      seen: z.array(教程标识Schema).max(教程标识Schema.options.length).default([]),
      seenSets: 已看集合上传Schema.optional(),
    }),
    失败: ['档案不存在'],
    成功: z.object({
      seen: z.array(旧教程标识Schema),
      seenMarks: z.array(教程标识Schema),
      seenSets: 已看集合Schema,
    }),
  },
  async (事务, userId, { seen, seenSets }) => {
    const 状态 = await 记录账号已看状态(事务, userId, seen, seenSets);
    if (!状态) return new Left('档案不存在');
    return new Right({ seen: 只留旧教程标识(状态.教程组), seenMarks: 状态.教程组, seenSets: 状态.已看集合 });
  },
);

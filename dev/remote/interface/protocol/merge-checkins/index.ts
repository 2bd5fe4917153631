import * as z from 'zod';
import { Left, Right } from '../../../../../service/framework/result';
import { 业务日期Schema } from '../../../../../web/toolkit/contracts/business-date';
import { 合并打卡 } from '../../../model/merge-checkins';
import { 造远端接口 } from '../../remote-endpoint';

const 离线打卡 = z.object({
  operationId: z.string().min(1).max(100),
  itemId: z.string(),
  businessDate: 业务日期Schema,
  baseCompleted: z.boolean(),
  completed: z.boolean(),
});

export default 造远端接口(
  '/api/project/vorbel/protocol/merge-checkins',
  {
    正文: z.object({ documentId: z.string(), baseVersion: z.number(), changes: z.array(离线打卡).max(1000) }),
    失败: ['协议不存在'],
    成功: z.object({
      appliedOperationIds: z.array(z.string()),
      discardedOperations: z.array(z.object({ operationId: z.string() })),
    }),
  },
  async (userId, { documentId, changes }) => {
    const 结果 = await 合并打卡(userId, documentId, changes);
    return 结果 ? new Right(结果) : new Left('协议不存在');
  },
);

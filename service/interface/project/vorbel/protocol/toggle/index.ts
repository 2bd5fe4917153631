import * as z from 'zod';
import { 记录值模式 } from '../../../../../../web/toolkit/contracts/plan-document';
import { Left, Right } from '../../../../../framework/result';
import { 造事务接口 } from '../../../../../interface-logic/project/app-interface';
import { 设置协议任务完成状态 } from '../../../../../interface-logic/project/protocol-checkin';

export default 造事务接口(
  '/api/project/vorbel/protocol/toggle',
  {
    正文: z.object({
      documentId: z.string(),
      itemId: z.string(),
      completed: z.boolean(),
      value: 记录值模式.optional(),
    }),
    失败: ['协议不存在', '协议项目不存在', '未来日期不可打卡'],
    成功: z.object({ completed: z.boolean(), value: 记录值模式.optional() }),
  },
  async (事务, 用户id, { documentId, itemId, completed, value }) => {
    const 结果 = await 设置协议任务完成状态(事务, { 用户id, 协议id: documentId, 项目id: itemId, completed, value });
    if (结果.状态 !== '成功') return new Left(结果.状态);
    return new Right({ completed: 结果.completed, ...(结果.value && { value: 结果.value }) });
  },
);

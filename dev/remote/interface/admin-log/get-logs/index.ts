import * as z from 'zod';
import { Right } from '../../../../../service/framework/result';
import { 日志模型实例 } from '../../../../../service/global/global';
import { 造管理接口 } from '../../admin-endpoint';
import { 日志回答模式, 读取并跟随日志 } from '../../follow-log';

export default 造管理接口(
  '/api/admin-log/get-logs',
  { 正文: z.strictObject({}), 成功: 日志回答模式 },
  async (_正文, 推送通道) => new Right(读取并跟随日志(日志模型实例, 推送通道)),
);

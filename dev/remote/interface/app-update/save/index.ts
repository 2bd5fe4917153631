import * as z from 'zod';
import { Right } from '../../../../../service/framework/result';
import { 修改应用设置, 安卓渠道模式, 渠道模式 } from '../../../model/app-settings';
import { 造管理接口 } from '../../admin-endpoint';

const 参数 = z.union([
  z.strictObject({ android: 安卓渠道模式 }),
  z.strictObject({ ios: 渠道模式 }),
  z.strictObject({ harmony: 渠道模式 }),
  z.strictObject({ electron: 渠道模式 }),
]);

/** 一次改一个平台。 */
export default 造管理接口('/api/project/vorbel/app-update/save', { 正文: 参数, 成功: z.object({}) }, async (改动) => {
  await 修改应用设置('app-update', 改动);
  return new Right({});
});

import * as z from 'zod';
import { Right } from '../../../../../service/framework/result';
import { 语言模式 } from '../../../../../web/toolkit/contracts/language';
import { 修改应用设置, 说明书模式 } from '../../../model/app-settings';
import { 造管理接口 } from '../../admin-endpoint';

/** 只改给出的语言。 */
export default 造管理接口(
  '/api/project/vorbel/app-manual/save',
  { 正文: z.partialRecord(语言模式, 说明书模式), 成功: z.object({}) },
  async (改动) => {
    await 修改应用设置('app-manual', 改动);
    return new Right({});
  },
);

import * as z from 'zod';
import { 删除应用账号 } from '../model/accounts';
import { 创建服务函数 } from './function';

export const 删除账号 = 创建服务函数(z.object({}), async (用户id) => {
  await 删除应用账号(用户id);
  return { success: true };
});

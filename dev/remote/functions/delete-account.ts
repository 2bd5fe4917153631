import { 删除账号契约 } from '../../../web/toolkit/contracts/api/account';
import { 删除应用账号 } from '../model/accounts';
import { 实现函数 } from './function';

export const 删除账号 = 实现函数(删除账号契约, async (用户id) => {
  await 删除应用账号(用户id);
  return { success: true };
});

/*
 * Sends the current policy version to the server and, on success, copies the version it returns
 * onto the user object. Failure is logged and returned as false.
 */
import { 同意政策契约 } from '../../../toolkit/contracts/api/account';
import { 当前政策版本 } from '../../../toolkit/contracts/identity';
import { 安静调用 } from '../../../toolkit/request/call';
import { 保存当前用户, type 当前用户, 获得当前用户 } from '../session/current-user';

export async function 记录隐私政策同意(用户: 当前用户): Promise<boolean> {
  const 响应 = await 安静调用(同意政策契约, { version: 当前政策版本 });
  if (响应.status !== 'success') {
    console.error('记录隐私政策同意失败', 响应.data);
    return false;
  }
  // The passed object is updated even when it is no longer the current user; only saving depends
  // on that.
  用户.privacyPolicyVersion = 响应.data.version;
  // 没有人等它：答的时候，这个人可能已经退出，或者又载入了一次。
  if (获得当前用户() === 用户) 保存当前用户(用户);
  return true;
}

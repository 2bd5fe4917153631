import { 当前政策版本 } from '../../../toolkit/contracts/identity';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 保存当前用户, type 当前用户 } from '../session/current-user';

export async function 记录隐私政策同意(用户: 当前用户): Promise<boolean> {
  const token = API管理器.获得token();
  const 响应 = await API管理器.请求postJson('/api/project/vorbel/me/privacy-policy', { version: 当前政策版本 });
  // 等着的时候退出了登录：不能把他再写回这台设备。
  if (API管理器.获得token() !== token) return false;
  if (响应.status !== 'success') {
    console.error('记录隐私政策同意失败', 响应.data);
    return false;
  }
  用户.privacyPolicyVersion = String(响应.data.version);
  保存当前用户(用户);
  return true;
}

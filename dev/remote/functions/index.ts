import { 删除账号 } from './delete-account';
import type { 服务函数 } from './function';
import { 保存生成设置 } from './save-generation-settings';
import { 停止通话, 开始通话, 签发通话令牌 } from './voice-call';

/** `call-function` 的名字 → 做事的函数。 */
export const 服务函数表: ReadonlyMap<string, 服务函数> = new Map([
  ['deleteAccount', 删除账号],
  ['saveGenerationSettings', 保存生成设置],
  ['mintRtcToken', 签发通话令牌],
  ['startVoiceChat', 开始通话],
  ['stopVoiceChat', 停止通话],
]);

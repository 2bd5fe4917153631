/*
 * Compares the signed-in person's accepted privacy policy version with the current one and settles
 * any difference. Consent already given on the login page skips the question; otherwise a forced
 * choice leads either to signing out or to recording. Recording posts the version and updates the
 * stored user.
 */
import { 当前政策版本 } from '../../../toolkit/contracts/identity';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 选择语言文案 } from '../../../toolkit/texts';
import { 创建线条图标 } from '../page-kit/line-icons';
import { 保存当前用户, type 当前用户 } from '../session/current-user';
import type { 登录会话 } from '../session/session';
import { 创建协议链接 } from './agreement-link';
import { 创建选择正文, 询问必选 } from './forced-choice';

export async function 记录隐私政策同意(用户: 当前用户): Promise<boolean> {
  const 响应 = await API管理器.请求postJson('/api/project/vorbel/me/privacy-policy', { version: 当前政策版本 });
  // On failure the user object keeps its old version, so a later check with a non-cached session
  // finds the difference again.
  if (响应.status !== 'success') {
    console.error('记录隐私政策同意失败', 响应.data);
    return false;
  }
  // The version the service answers with is stored, not the one that was sent.
  用户.privacyPolicyVersion = String(响应.data.version);
  保存当前用户(用户);
  return true;
}

/**
 * 登录着的人有没有同意现行的隐私政策。刚在登录页勾过的直接记下；政策换过版的问一次，不同意就退出登录。
 * 记不下来不挡路，下次启动再说。
 */
export async function 核对隐私政策同意(
  影子: ShadowRoot,
  用户: 当前用户,
  来源: 登录会话['来源'],
  { 登录页已同意, 退出登录 }: { 登录页已同意: boolean; 退出登录: () => Promise<void> },
): Promise<'继续' | '已退出登录'> {
  // A session from the cache is let through without comparing versions.
  if (来源 === 'cache' || 用户.privacyPolicyVersion === 当前政策版本) return '继续';
  if (!登录页已同意 && !(await 询问新政策(影子))) {
    await 退出登录();
    return '已退出登录';
  }
  await 记录隐私政策同意(用户);
  return '继续';
}

function 询问新政策(影子: ShadowRoot): Promise<boolean> {
  const 文字 = 选择语言文案(
    () => ({
      标题: '隐私政策有了新版本',
      说明: '里面写明我们保存什么、为什么保存，以及你能怎样管住它们。',
      末段: '不同意会退出登录，你的记录都会留着。',
      不: '退出登录',
      好: '同意并继续',
    }),
    () => ({
      标题: 'Our Privacy Policy has been updated',
      说明: 'It says what we store, why, and how you stay in control.',
      末段: 'If you don’t agree you’ll be signed out. Your records are kept.',
      不: 'Sign out',
      好: 'Agree and continue',
    }),
  );
  return 询问必选(影子, {
    标题: 文字.标题,
    消息: '',
    图标: 创建线条图标('shield', 22, 1.6),
    正文元素: 创建选择正文([文字.说明], 文字.末段),
    附加元素: 创建协议链接('隐私政策'),
    取消文本: 文字.不,
    确定文本: 文字.好,
  });
}

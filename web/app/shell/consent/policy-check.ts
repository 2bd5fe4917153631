/*
 * Decides whether a signed-in user may go on under the current privacy policy. Consent comes from
 * the login page or from a card that must be answered; refusing signs the user out, and agreeing
 * is recorded in the background.
 */
import { 应用样式 } from '../../../toolkit/base';
import { 当前政策版本 } from '../../../toolkit/contracts/identity';
import { API管理器 } from '../../../toolkit/request/api-manager';
import { 带上固定词条 } from '../../../toolkit/texts';
import { 隐私更新词条 } from '../../../toolkit/texts/tables/privacy-update';
import { 创建线条图标 } from '../kit/line-icons';
import type { 当前用户 } from '../session/current-user';
import type { 登录会话 } from '../session/session';
import { 创建协议链接 } from './agreement-link';
import { 创建选择正文, 询问必选 } from './forced-choice';
import { 记录隐私政策同意 } from './policy-record';

const { 翻译固定文案 } = 带上固定词条(隐私更新词条);

/**
 * 登录着的人有没有同意现行的隐私政策。刚在登录页勾过的直接记下；政策换过版的问一次，不同意就退出登录。
 * 记下来的事不让人等；没记下的，下次启动再问。
 */
export async function 核对隐私政策同意(
  影子: ShadowRoot,
  用户: 当前用户,
  来源: 登录会话['来源'],
  { 登录页已同意, 退出登录 }: { 登录页已同意: boolean; 退出登录: () => Promise<void> },
): Promise<'继续' | '已退出登录'> {
  // Cached user data is not used to judge consent, so such a start passes without a question.
  if (来源 === 'cache' || 用户.privacyPolicyVersion === 当前政策版本) return '继续';
  // Remembered because the card can stay open for long; a different token afterwards means the
  // answer belongs to a session that is gone, so it is neither recorded nor used to sign anyone
  // out.
  const token = API管理器.获得token();
  const 同意 = 登录页已同意 || (await 询问政策(影子, 用户.privacyPolicyVersion !== null));
  if (API管理器.获得token() !== token) return '已退出登录';
  if (!同意) {
    await 退出登录();
    return '已退出登录';
  }
  void 记录隐私政策同意(用户);
  return '继续';
}

/**
 * A null version means no earlier consent and picks the first-time title; an older version picks
 * the update title.
 */
function 询问政策(影子: ShadowRoot, 同意过旧的: boolean): Promise<boolean> {
  const 链接 = 创建协议链接('隐私政策');
  应用样式(链接, { borderRadius: '16px', background: 'var(--次要背景颜色)' });
  return 询问必选(影子, {
    标题: 翻译固定文案(同意过旧的 ? '隐私更新标题' : '隐私首次同意标题'),
    消息: '',
    图标: 创建线条图标('shield', 27, 1.6),
    正文元素: 创建选择正文([翻译固定文案('隐私更新说明')], 翻译固定文案('隐私更新不同意说明')),
    附加元素: 链接,
    取消文本: 翻译固定文案('退出登录'),
    确定文本: 翻译固定文案('同意并继续'),
  });
}

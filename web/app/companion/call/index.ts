/*
 * Brings an ongoing call back on screen, or opens a new one. Control passes through the slot
 * check, AI consent and, off the phone, loading of the browser RTC; then slot and user are checked
 * again before the panel is built. Appending the panel to the body is what starts the call,
 * because the panel dials as soon as it loads.
 */
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 警告提示, 错误提示 } from '../../../toolkit/overlay/toast';
import { 双语 } from '../../../toolkit/texts/pair';
import { 征求AI同意 } from '../../shell/consent/ai-consent';
import { 取错误文字 } from '../../shell/kit/error-text';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 在手机上 } from '../../shell/native/plugins';
import { 构造页面 } from '../../shell/navigation/page-context';
import { 获得当前用户id } from '../../shell/session/current-user';
import { 接上浏览器通话 } from '../../shell/voice/voice-call';
import { 语音通话面板, 通话槽位 } from './panel';
import { 翻译固定文案 } from './texts';

/** 答 true：不用再开新的一通。 */
async function 恢复现有通话(): Promise<boolean> {
  const 面板 = 通话槽位.当前通话面板;
  if (!面板) return false;
  if (面板.已结束中()) {
    // 网慢时要等几秒：不说一声，按钮就像坏了。
    显示短提示(翻译固定文案('正在结束通话…'));
    // Any answer but '超时' means the old panel has left the slot, so a new call may go on. After a
    // timeout the code falls through to 展开, which only shows a warning while the old call is
    // closing.
    if ((await 面板.等待让出()) !== '超时') return false;
  }
  // 还在结束的那一通会自己说“稍后再试”。
  面板.展开();
  return true;
}

export async function 打开语音通话(用户id: string, 通话结束?: () => unknown): Promise<void> {
  if (!有远端服务)
    return void 警告提示(双语('这个版本里还不能和 Mirvo 通话', 'Calls are not available in this version'));
  if (await 恢复现有通话()) return;
  try {
    if (!(await 征求AI同意('voice'))) {
      警告提示(
        双语(
          '你已取消 AI 语音通话；其他不依赖 AI 的功能仍可继续使用。',
          'AI voice call was cancelled. Features that do not rely on AI are still available.',
        ),
      );
      return;
    }
    if (!在手机上()) 接上浏览器通话((await import('./browser-rtc')).浏览器RTC);
  } catch (错误) {
    错误提示(取错误文字(错误, 翻译固定文案('连接异常，请重新拨打')));
    return;
  }
  // 从看见槽位空着到占住它，中间不能有等待：连点两下只拨一通。
  while (通话槽位.当前通话面板) if (await 恢复现有通话()) return;
  // Consent and loading can take long enough for the session to change, so the id is compared once
  // more before anything is built.
  if (获得当前用户id() !== 用户id) return;
  const 面板 = 构造页面({ 种类: 'voice', 创建内容: (上下文) => new 语音通话面板(上下文, 用户id, 通话结束) });
  通话槽位.当前通话面板 = 面板;
  document.body.append(面板);
}

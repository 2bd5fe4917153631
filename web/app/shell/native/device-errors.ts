/*
 * Sorts device errors into three causes by matching their text, then picks a microphone message
 * for the cause. Unknown errors yield undefined.
 */
import { 双语 } from '../../../toolkit/texts/pair';

/**
 * 相机和麦克风为什么用不了。浏览器给的名字，插件和通话的客户端包在自己的话里，所以连话一起认。
 * 取消了的请求也叫 AbortError：只认客户端写在方括号里的。
 */
const 认法 = {
  不许: /NotAllowed|SecurityError|\bpermission\b|denied|麦克风权限/i,
  没有: /NotFoundError|OverconstrainedError/,
  占着: /NotReadableError|\[AbortError\]/,
};
type 原因 = keyof typeof 认法;

/**
 * The word boundaries keep TOKEN_NO_PUBLISH_PERMISSION out, since an underscore counts as a word
 * character.
 */
function 认出原因(错误: unknown): 原因 | undefined {
  const 说法 = 错误 instanceof Error ? `${错误.name} ${错误.message}` : String(错误);
  // Key order decides when several patterns match: a text mentioning both "denied" and
  // NotReadableError counts as 不许.
  return (Object.keys(认法) as 原因[]).find((原因) => 认法[原因].test(说法));
}

export const 是不许用 = (错误: unknown): boolean => 认出原因(错误) === '不许';

export const 麦克风的话: Record<原因, () => string> = {
  不许: () =>
    双语(
      '没有麦克风权限，请在系统设置里允许后再试。',
      'The microphone is off for this app. Allow it in the system settings and try again.',
    ),
  没有: () => 双语('没有找到麦克风，接上一个再试。', 'No microphone was found. Connect one and try again.'),
  占着: () =>
    双语(
      '麦克风打不开，也许别的应用正用着它。关掉那边再试。',
      'The microphone won’t open. Another app may be using it. Close that app and try again.',
    ),
};

/** 不是麦克风的事就答 undefined。 */
export function 麦克风用不了的话(错误: unknown): string | undefined {
  const 原因 = 认出原因(错误);
  // The message is built at this point, so it follows the current language.
  return 原因 && 麦克风的话[原因]();
}

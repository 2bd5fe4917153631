/*
 * Turns an unknown error into one sentence for the user, choosing between a network message, the
 * error's own translated text and a fallback.
 */
import { 是网络错误码, 有话可说, 网络请求错误, 翻译错误码 } from '../../../toolkit/request/failure-texts';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';

/** 给人看的一句话：错误自己的说法，没有就用备好的。问不到服务时说的是网络，不是“出了问题”。 */
export function 取错误文字(错误: unknown, 后备: string): string {
  if (错误 instanceof 网络请求错误 && 是网络错误码(错误.错误码)) {
    return 当前网络不可用()
      ? 双语('网络断开了，连上后再试一次。', 'You’re offline. Reconnect, then try again.')
      : 双语('网络不太好，请再试一次。', 'The connection is weak. Please try again.');
  }
  // Network codes have returned already, so this handles the rest: a value that 有话可说 turns down
  // gives the caller's fallback.
  return 有话可说(错误) ? 翻译错误码(错误.message) : 后备;
}

/** 填的东西没存上时说的话：人还在原处，可以再点一次。 */
export const 保存错误文字 = (错误: unknown): string =>
  当前网络不可用()
    ? 双语('网络断开了，连上后再点一次。', 'You’re offline. Reconnect, then tap again.')
    : 取错误文字(错误, 翻译固定文案('保存失败，请重试。'));

/*
 * Chooses what to say when a shelf save fails and shows it with failure haptics.
 */
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { 是网络错误码, 网络请求错误 } from '../../../toolkit/request/failure-texts';
import { 当前网络不可用 } from '../../../toolkit/request/network-state';
import { 双语 } from '../../../toolkit/texts';
import { 取错误文字 } from '../../shell/kit/error-text';
import { 失败反馈 } from '../../shell/native/haptics';
import { 翻译固定文案 } from './texts';

/** 中途换了账号：不必对后来的人说什么。 */
export const 是换了人 = (错误: unknown): boolean => 错误 instanceof DOMException && 错误.name === 'AbortError';

/**
 * Being offline now, or a network error code, takes precedence over the error's own text; 后备 is
 * passed on only for the other errors.
 */
export const 保存失败文字 = (错误: unknown, 后备 = 翻译固定文案('保存使用状态失败，请重试。')): string =>
  当前网络不可用() || (错误 instanceof 网络请求错误 && 是网络错误码(错误.错误码))
    ? 双语('需要联网才能保存，请联网后再试', 'You need to be online to save this. Please try again once connected.')
    : 取错误文字(错误, 后备);

export function 提示装备保存失败(错误: unknown, 后备?: string): void {
  // Returns before the haptics too, so an account switch passes unnoticed.
  if (是换了人(错误)) return;
  失败反馈();
  警告提示(保存失败文字(错误, 后备));
}

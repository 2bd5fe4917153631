/*
 * Answers permission questions from the stored phone state, and asks through a browser confirm
 * only while the answer is still undecided.
 */
import { 修改手机, type 手机状态, type 许可, 读取手机 } from './state';

type 许可项 = keyof 手机状态['许可们'];

export const 查许可 = (项: 许可项): 许可 => 读取手机().许可们[项];

export const 在苹果上 = () => 读取手机().平台 === 'ios';
export const 出错 = (message: string, code?: string) => Object.assign(new Error(message), code && { code });

/** 真的手机会弹出系统的问题；这里也问，答过就记住。苹果只问一次，安卓拒绝两次才不再问。 */
export function 请求许可(项: 许可项): 许可 {
  const 现在 = 查许可(项);
  if (现在 === 'granted' || 现在 === 'denied') return 现在;
  const 拒绝后: 许可 = 在苹果上() || 现在 === 'prompt-with-rationale' ? 'denied' : 'prompt-with-rationale';
  // 测试里没有人答，就是不准；问题正弹着的时候重新载入，浏览器会卡死。
  const 允许 = !navigator.webdriver && window.confirm(`（系统）允许使用${项}？`);
  const 回答 = 允许 ? 'granted' : 拒绝后;
  // Only this one key is sent; 修改手机 merges it over the other stored permissions.
  修改手机({ 许可们: { [项]: 回答 } });
  return 回答;
}

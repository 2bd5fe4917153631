/*
 * Handles a failed download of the 3D code by leaving the page usable and offering a retry or a
 * reload. It answers at once whether the error was a download failure, and finds the cause
 * afterwards.
 */
import { 显示吐司 } from '../../../toolkit/overlay/toast';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 查明原因, 重新载入 } from '../app/reload';
import { 说没读全 } from '../kit/failure/incomplete';
import { 要重新载入 } from '../kit/failure/load-error-view';
import { 是下载失败 } from '../session/service-status';

const 没成过 = new WeakSet<Element>();

/**
 * 三维的代码没有下载成，就先看着图：过一会儿请这一页再试。浏览器记着失败、不肯再取的，问人要不要重新载入。
 * 答是不是这个缘故。
 */
export function 代码没下来(元素: HTMLElement, 错误: unknown): boolean {
  if (!是下载失败(错误)) return false;
  // Read before the element is marked, so a first failure gives false and a repeat gives true.
  const 又没成 = 没成过.has(元素);
  没成过.add(元素);
  void 查明原因(错误, 又没成).then((原因) => {
    // The element may have left the page during the wait.
    if (!元素.isConnected) return;
    if (!(原因 instanceof 要重新载入)) return 说没读全(元素);
    const 点击 = () => void 重新载入(元素.getRootNode() as ShadowRoot);
    显示吐司(双语('绒豆还没动起来', 'Vorbel isn’t moving yet'), {
      操作: { 文字: 翻译固定文案('重新加载'), 点击 },
    });
  });
  return true;
}

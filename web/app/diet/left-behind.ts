/*
 * Tells whether an element is still on view, and offers a retry through a toast whose outcome
 * becomes a promise.
 */
import { 显示吐司 } from '../../toolkit/overlay/toast';
import { 双语 } from '../../toolkit/texts';
import { 失败反馈 } from '../shell/native/haptics';

const 留着 = 10_000;

/** 写在这里的话还有人看：它在的那一层没在离开的半路上。 */
export function 还在眼前(元素: Element): boolean {
  if (!元素.isConnected || 元素.closest('dialog[data-closing]')) return false;
  const 根 = 元素.getRootNode();
  // closest stops at a shadow root, so the check repeats from the host outwards.
  return !(根 instanceof ShadowRoot) || 还在眼前(根.host);
}

/** 人没等它存完就离开了，后来没存上：在他现在的地方说一声。答他要不要再来一次。`不用了` 时收回这句话。 */
export function 要再存一次(
  文字: string,
  不用了?: AbortSignal,
  动作文字 = 双语('再存一次', 'Save again'),
): Promise<boolean> {
  失败反馈();
  return new Promise((答) => {
    const 操作 = { 文字: 动作文字, 点击: () => 答(true) };
    // A promise settles once, so 走了 firing after a click cannot turn true into false.
    const 吐司 = 显示吐司(文字, { 类型: 'warning', 持续时间: 留着, 操作, 走了: () => 答(false) });
    不用了?.addEventListener('abort', 吐司.关闭);
  });
}

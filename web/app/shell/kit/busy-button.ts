/*
 * Runs an action with its button disabled and restores the controls however it ends. The answer is
 * true only if the action resolved; a rejection goes to 失败处理 and gives false.
 */
import { 翻译固定文案 } from '../../../toolkit/texts';

/**
 * 动作进行时按钮显示忙碌；已经在忙就答 false，什么也不做。
 * 旁边的`取消`这时撤不回已经送出的，只能离开：就叫“关闭”。`表单`这时不能再改：改了的没有送出，关上就丢了。
 */
export async function 以忙碌状态执行(
  按钮: HTMLButtonElement,
  忙碌文字: string,
  动作: () => Promise<unknown>,
  失败处理: (错误: unknown) => void,
  取消?: HTMLButtonElement,
  表单: readonly HTMLElement[] = [],
): Promise<boolean> {
  // disabled doubles as the busy mark, so a button disabled for another reason is refused too.
  if (按钮.disabled) return false;
  const 原文 = 按钮.textContent;
  if (取消) 取消.textContent = 翻译固定文案('关闭');
  按钮.disabled = true;
  按钮.ariaBusy = 'true';
  按钮.textContent = 忙碌文字;
  for (const 一块 of 表单) 一块.inert = true;
  try {
    await 动作();
    return true;
  } catch (错误) {
    失败处理(错误);
    return false;
  } finally {
    按钮.disabled = false;
    按钮.ariaBusy = 'false';
    按钮.textContent = 原文;
    for (const 一块 of 表单) 一块.inert = false;
    if (取消) 取消.textContent = 翻译固定文案('取消');
  }
}

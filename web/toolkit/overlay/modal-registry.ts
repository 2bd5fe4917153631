/** 打开着的原生模态对话框有变化；吐司据此搬到最上面，浮层据此离开已关的对话框。 */
export const 模态对话框变化事件 = 'vorbel-toast-raise';

let 对话框列表: HTMLDialogElement[] = [];

function 通知变化(): void {
  window.dispatchEvent(new Event(模态对话框变化事件));
}

/** 每次 showModal 之后调用，重新打开时也一样。 */
export function 登记模态对话框(对话框: HTMLDialogElement): void {
  // A reopened dialog moves to the end, so the list stays in opening order.
  对话框列表 = [...对话框列表.filter((项) => 项 !== 对话框 && 项.isConnected), 对话框];
  通知变化();
}

export function 通知模态对话框关闭(): void {
  通知变化();
}

export function 获得最上层模态对话框(): HTMLDialogElement | null {
  // Closed dialogs still on the page stay listed; pop takes from a copy.
  对话框列表 = 对话框列表.filter((项) => 项.isConnected);
  return 对话框列表.filter((项) => 项.open).pop() ?? null;
}

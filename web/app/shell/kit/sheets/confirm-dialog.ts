/*
 * Shows a yes-or-no card on a backdrop and returns a promise for the answer. Buttons, backdrop and
 * the layer's own dismissal lead to one answering function, which closes the layer first and
 * resolves afterwards.
 */
import { 创建元素 } from '../../../../toolkit/base';
import { 创建确认卡片, 创建确认遮罩样式 } from '../../../../toolkit/overlay/confirm-card';
import { 翻译固定文案 } from '../../../../toolkit/texts';
import { 关闭交互层, 打开交互层 } from '../../layers/interaction-layer';
import { 警示反馈, 轻触再 } from '../../native/haptics';

/** 问一句“是或否”；对话框完全离开之后才给出回答。 */
export function 显示应用确认框(
  根: HTMLElement | ShadowRoot,
  标题: string,
  消息: string,
  确定文本?: string,
  取消文本?: string,
  危险 = false,
  警报 = false,
): Promise<boolean> {
  // An alert is styled as dangerous too, and its default cancel text changes.
  const 严肃 = 危险 || 警报;
  const { 面板, 取消按钮, 确定按钮 } = 创建确认卡片({
    标题,
    消息,
    取消文本: 取消文本 ?? 翻译固定文案(严肃 ? '再想想' : '取消'),
    确定文本: 确定文本 ?? 翻译固定文案('确定'),
    危险: 严肃,
    警报,
    无障碍标签: 标题,
  });
  const 遮罩 = 创建元素('div', {
    style: {
      ...创建确认遮罩样式(),
      zIndex: '140',
      ...(警报 ? { backgroundColor: 'rgba(60, 10, 14, 0.32)' } : {}),
    },
    children: 面板,
  });
  return new Promise((完成) => {
    let 答过 = false;
    const 回答 = (结果: boolean) => {
      // Only the first answer counts, as closing may be requested again during the exit.
      if (答过) return;
      答过 = true;
      关闭交互层(遮罩, false, () => 完成(结果));
    };
    取消按钮.onclick = 轻触再(() => 回答(false));
    确定按钮.onclick = () => {
      警示反馈();
      回答(true);
    };
    遮罩.onclick = (事件) => {
      // Serious questions ignore taps on the backdrop.
      if (事件.target === 遮罩 && !严肃) 回答(false);
    };
    打开交互层(根, 遮罩, 面板, 'confirm', () => 回答(false));
    // 要问的页面已经不在了。
    if (!遮罩.isConnected) 回答(false);
  });
}

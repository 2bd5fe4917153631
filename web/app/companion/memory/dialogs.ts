/*
 * Builds the modal layers for memories: a plain titled dialog, and a planet dialog that pairs each
 * memory with its own emphasise button. Both go through 创建弹层, which returns the mask and the inner
 * box; the mask is the handle for closing. The plain dialog opens itself and hands back its
 * closer, while the planet dialog is only built here.
 */
import { 创建元素, type 子内容 } from '../../../toolkit/base';
import { 翻译项目词条 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import type { 长期记忆 } from '../../shell/data/memories';
import { 创建按钮 } from '../../shell/kit/controls';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import { 失败反馈, 轻触再, 轻触反馈 } from '../../shell/native/haptics';
import { 取分类, 翻译固定文案, 记忆分类文案, 记忆展示文本 } from './texts';

/** 点旁边也关得掉。由调用者打开。 */
function 创建弹层(标题: string, 正文: 子内容, 名称 = 标题) {
  const 关闭 = () => 关闭交互层(遮罩);
  const 抬头 = 创建元素('div', {
    className: 'memory-dialog-head',
    children: [
      创建元素('h2', { children: 标题 }),
      创建按钮(翻译固定文案('关闭'), { 种类: '安静', 大小: '小', onclick: 轻触再(关闭) }),
    ],
  });
  const 内容 = 创建元素('div', { className: 'memory-dialog', children: [抬头, 正文] });
  // Clicks inside the box bubble up here too, but with another target, so only a click on the mask
  // itself closes.
  const 遮罩: HTMLElement = 创建元素('div', {
    ...{ className: 'memory-layer', role: 'dialog', 'aria-modal': 'true', ariaLabel: 名称, children: 内容 },
    // 不答 false：那会拦下里面的表单。
    onclick: ({ target }: Event) => (target === 遮罩 ? 关闭() : undefined),
  });
  return { 遮罩, 内容 };
}

export const 创建记忆正文 = (记忆: 长期记忆): HTMLElement =>
  创建元素('p', { className: 'memory-text', children: 记忆展示文本(记忆) });

/** 答关上它的操作。 */
export function 打开记忆对话框(根: HTMLElement | ShadowRoot, 标题: string, 正文: 子内容): () => void {
  const { 遮罩, 内容 } = 创建弹层(标题, 正文);
  打开交互层(根, 遮罩, 内容, 'confirm');
  return () => 关闭交互层(遮罩);
}

/** 由调用者打开。 */
export function 创建星球记忆弹层(
  名称: string,
  记忆组: readonly 长期记忆[],
  重点记住: (记忆: 长期记忆) => Promise<unknown> | undefined,
) {
  const 重点组 = 记忆组.map((记忆) => {
    const 按钮 = 创建按钮(翻译固定文案('重点记住'), { 通栏: true });
    // The button stays disabled while the promise runs, so a double tap cannot count one memory
    // twice. Only a failure enables it again, since success closes the layer.
    按钮.onclick = async () => {
      按钮.disabled = true;
      try {
        await 重点记住(记忆);
        轻触反馈();
        关闭交互层(遮罩);
      } catch {
        失败反馈();
        // If the layer was closed during the wait, the button is detached and its retry label
        // cannot be seen, so a toast carries the failure.
        if (!按钮.isConnected) 显示短提示(翻译项目词条('动作执行失败'));
        按钮.disabled = false;
        按钮.textContent = 翻译固定文案('重试');
        按钮.focus();
      }
    };
    return 按钮;
  });
  const 各条 = 记忆组.map((记忆, 序) => [
    创建元素('span', { className: 'kit-chip', children: 记忆分类文案(取分类(记忆)) }),
    创建记忆正文(记忆),
    重点组[序],
  ]);
  const 怎么删 = 创建元素('p', {
    className: 'memory-note memory-how-to-delete',
    children: 双语('不想留着？长按星球，拖到上方删除。', 'To delete, hold the planet and drag it up.'),
  });
  const { 遮罩, 内容 } = 创建弹层(翻译固定文案('记忆'), [各条, 怎么删], 名称);
  return { 遮罩, 内容, 重点组 };
}

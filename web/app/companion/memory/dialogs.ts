import { 创建元素, type 子内容 } from '../../../toolkit/base';
import { 翻译项目词条 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import type { 长期记忆 } from '../../shell/data/memories';
import { 创建按钮 } from '../../shell/kit/controls';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import { 失败反馈, 轻触反馈 } from '../../shell/native/haptics';
import { 带轻触 } from './blocks';
import { 取分类, 翻译固定文案, 记忆分类文案, 记忆展示文本 } from './texts';

const 创建抬头 = (标题: string, 关闭: () => void) =>
  创建元素('div', {
    className: 'memory-dialog-head',
    children: [
      创建元素('h2', { children: 标题 }),
      创建按钮(翻译固定文案('关闭'), { 种类: '安静', 大小: '小', onclick: 带轻触(关闭) }),
    ],
  });

export const 创建记忆正文 = (记忆: 长期记忆): HTMLElement =>
  创建元素('p', { className: 'memory-text', children: 记忆展示文本(记忆) });

export function 打开记忆对话框(根: HTMLElement | ShadowRoot, 标题: string, 正文: 子内容): HTMLDialogElement {
  const 关闭 = () => 关闭交互层(对话框);
  const 对话框 = 创建元素('dialog', {
    className: 'memory-dialog',
    ariaLabel: 标题,
    children: [创建抬头(标题, 关闭), 正文],
  });
  对话框.onclick = ({ target, clientX: x, clientY: y }) => {
    const { left, right, top, bottom } = 对话框.getBoundingClientRect();
    if (target === 对话框 && (x < left || x > right || y < top || y > bottom)) 关闭();
  };
  打开交互层(根, 对话框, 对话框, 'confirm');
  return 对话框;
}

/** 由调用者打开。 */
export function 创建星球记忆弹层(
  名称: string,
  记忆组: readonly 长期记忆[],
  重点记住: (记忆: 长期记忆) => Promise<unknown> | undefined,
) {
  const 关闭 = () => 关闭交互层(遮罩);
  const 重点组 = 记忆组.map((记忆) => {
    const 按钮 = 创建按钮(翻译固定文案('重点记住'), { 通栏: true });
    按钮.onclick = async () => {
      按钮.disabled = true;
      try {
        await 重点记住(记忆);
        轻触反馈();
        关闭();
      } catch {
        失败反馈();
        if (!按钮.isConnected) 显示短提示(翻译项目词条('动作执行失败'));
        按钮.disabled = false;
        按钮.textContent = 翻译固定文案('重试');
        按钮.focus();
      }
    };
    return 按钮;
  });
  const 内容 = 创建元素('div', {
    className: 'memory-card',
    children: [
      创建抬头(翻译固定文案('记忆'), 关闭),
      记忆组.map((记忆, 序) => [
        创建元素('span', { className: 'kit-chip', children: 记忆分类文案(取分类(记忆)) }),
        创建记忆正文(记忆),
        重点组[序],
      ]),
      创建元素('p', {
        className: 'memory-note',
        children: 双语('不想留着？长按星球，拖到上方删除。', 'To delete, hold the planet and drag it up.'),
      }),
    ],
  });
  const 遮罩: HTMLElement = 创建元素('div', {
    ...{ className: 'memory-layer', role: 'dialog', 'aria-modal': 'true', ariaLabel: 名称, children: 内容 },
    onclick: ({ target }: Event) => target === 遮罩 && 关闭(),
  });
  return { 遮罩, 内容, 重点组 };
}

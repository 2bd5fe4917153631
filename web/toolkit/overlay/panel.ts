/*
 * Opens modal panels and closes them from code, the close button, Escape or the backdrop. Each
 * 显示模态框 call makes its own 关闭 function, which is the button's handler, the layer's close request
 * and the entry in 打开的. 关闭模态框 runs the last entry, so panels close from the top down.
 */
import { 创建元素, 应用样式, type 样式 } from '../base';
import type { 文本按钮 } from '../buttons';
import { 创建图标 } from '../icons';
import { 双语 } from '../texts/pair';
import { 创建确认遮罩样式, 播放确认入场 } from './confirm-card';
import { 浮层管理器 } from './manager';
import { 播放离场 } from './motion';
import { 创建标题栏按钮, 创建面板框 } from './panel-frame';

export type 模态框选项 = {
  标题: string;
  /** false：没有关闭按钮，Escape 和点遮罩也关不掉，只能由 `关闭模态框` 关闭。 */
  可关闭?: boolean | undefined;
  宽度?: string | undefined;
  高度?: string | undefined;
};

const 面板外观: 样式 = { borderRadius: 'var(--圆角-大)', background: 'var(--面板背景颜色)' };

let 面板序号 = 0;
let 打开的: (() => Promise<void>)[] = [];

/** 居中的面板，可以叠着打开。 */
export function 显示模态框(选项: 模态框选项, 内容: HTMLElement): void {
  const { 标题, 可关闭 = true } = 选项;
  面板序号 += 1;
  // Uses 遮罩 and 句柄, which are assigned further down, so it must not run before the layer is open.
  const 关闭 = async () => {
    if (!打开的.includes(关闭)) return;
    // Leaves the list before the fade starts: a repeated call returns at once, and 关闭模态框 meanwhile
    // reaches the panel below.
    打开的 = 打开的.filter((项) => 项 !== 关闭);
    await 播放离场(遮罩, {});
    await 句柄.关闭();
  };

  const 面板 = 创建面板框({
    标题,
    标题标识: `tovk-panel-title-${面板序号}`,
    按钮们: [
      创建缩放按钮((最大化) => 应用尺寸(面板, 选项, 最大化)),
      可关闭 && 创建标题栏按钮('close', 双语('关闭', 'Close'), 关闭),
    ],
    内容,
    外观: 面板外观,
  });
  应用尺寸(面板, 选项, false);
  const 遮罩 = 创建元素('div', { style: 创建确认遮罩样式(), children: 面板 });

  const 句柄 = 浮层管理器.打开({
    根元素: 遮罩,
    内容元素: 面板,
    模态: true,
    允许Escape关闭: 可关闭,
    外部关闭: 可关闭 ? '仅遮罩' : '不关闭',
    初始焦点: 内容,
    请求关闭: 关闭,
  });
  打开的.push(关闭);
  播放确认入场(面板, 遮罩);
}

/** 关闭最后打开的那个，等它离开页面。 */
export async function 关闭模态框(): Promise<void> {
  await 打开的[打开的.length - 1]?.();
}

function 应用尺寸(面板: HTMLElement, { 宽度 = '500px', 高度 = 'auto' }: 模态框选项, 最大化: boolean): void {
  // Restoring goes back to the options, for example 500px by auto when neither size was given.
  应用样式(面板, 最大化 ? { width: '100%', height: '100%' } : { width: 宽度, height: 高度 });
}

function 创建缩放按钮(缩放: (最大化: boolean) => void): 文本按钮 {
  const 放大 = 双语('最大化', 'Maximize');
  const 还原 = 双语('还原', 'Restore');
  let 最大化 = false;
  const 按钮 = 创建标题栏按钮('maximize', 放大, () => {
    最大化 = !最大化;
    缩放(最大化);
    按钮.设置图标(创建图标(最大化 ? 'restore' : 'maximize'));
    按钮.设置标题(最大化 ? 还原 : 放大);
    按钮.获得按钮元素().ariaLabel = 最大化 ? 还原 : 放大;
  });
  return 按钮;
}

/*
 * Builds a trial page where the wheel pickers, a finished checklist row and the sound buttons can
 * be tried by hand. The picks go nowhere and the back button uses the page context; the page is
 * put together inside a callback handed to 试验页.
 */
import type { 建页面 } from '../../../web/app/shell/frame/page-element';
import { 创建图标方块, 创建已完成徽章, 取清单项 } from '../../../web/app/shell/kit/checklist';
import { 创建流程页头 } from '../../../web/app/shell/kit/flow-page';
import { 创建滚轮组, 创建滚轮选择器 } from '../../../web/app/shell/kit/wheel-picker';
import { 音效们 } from '../../../web/app/shell/sound/catalogue';
import { 播放音效 } from '../../../web/app/shell/sound/effects';
import { 创建元素 } from '../../../web/toolkit/base';
import { 块, 按钮, 试验页 } from './kit';

const 一行 = { display: 'flex', alignItems: 'center', gap: '12px' };

function 创建一列(标题: string, 从: number, 到: number, 值: string) {
  // Both ends are included, hence the extra one: 120 to 220 gives 101 options. They are strings,
  // so 值 must be one too, such as '165'.
  const 选项 = Array.from({ length: 到 - 从 + 1 }, (_, 位置) => String(从 + 位置));
  return { 标题, 滚轮: 创建滚轮选择器({ 名称: 标题, 选项, 值, 当选择: () => undefined }) };
}

function 创建清单行(): HTMLElement {
  const { 标题, 图标 } = 取清单项('肤质测试');
  return 创建元素('div', {
    className: '卡',
    style: 一行,
    children: [
      创建图标方块(图标, 52, 'var(--次要背景颜色)'),
      创建元素('b', { style: { flex: '1' }, children: 标题 }),
      创建已完成徽章('var(--主色调)', 'var(--主要按钮背景)', 'var(--主要按钮文字)'),
    ],
  });
}

/** 滚轮、清单，和每一个音效。 */
export const 部件页: 建页面 = (上下文) =>
  new 试验页(() =>
    块(
      '屏',
      创建流程页头('部件', 0, () => 上下文.返回(), true),
      块(
        '正文',
        块('卡', 创建滚轮组([创建一列('身高', 120, 220, '165'), 创建一列('体重', 30, 150, '55')])),
        创建清单行(),
        创建元素('div', {
          style: { ...一行, flexWrap: 'wrap', gap: '8px' },
          children: 音效们.map((名) => 按钮(名, () => 播放音效(名))),
        }),
      ),
    ),
  );

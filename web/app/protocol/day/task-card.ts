/*
 * Builds the card for a task that is ticked with one press, and the plain card for an agreement
 * not yet due. 创建任务卡 turns a snapshot of the state into elements and passes presses to the
 * callbacks it was given. 先打上勾 adjusts an existing card at once, ahead of the redraw.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import type { 协议任务项 } from '../../../toolkit/contracts/plan-document';
import { 创建图标 } from '../../../toolkit/icons';
import { 加说明, 双语 } from '../../../toolkit/texts/pair';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 显示长按菜单 } from '../../shell/kit/long-press/bubble-menu';
import { 安装长按手势 } from '../../shell/kit/long-press/gesture';
import { 翻译固定文案 } from '../texts';
import { 状态文字 } from './task-status';

export type 任务卡状态 = {
  任务: 协议任务项;
  /** 正在保存时，是想要变成的样子。 */
  已完成: boolean;
  今天没做: boolean;
  /** 先停用的原因；有它就打不了勾，也不教怎么用。 */
  停用?: string | null;
  未来: boolean;
  正在保存: boolean;
  待同步: boolean;
  产品建议: HTMLElement | null;
  打卡: () => void;
  /** 现在说不了“没做”时为 null。 */
  切换没做: (() => void) | null;
  打开用法: (() => void) | null;
};

/** 一件点一下就算做了的事；长按可以如实说今天没做。 */
export function 创建任务卡(状态: 任务卡状态): HTMLElement {
  const { 任务, 已完成, 今天没做, 停用, 未来, 正在保存, 待同步, 产品建议, 打卡, 切换没做, 打开用法 } = 状态;
  // A tick wins over the mark, so a card being changed to done does not show the minus sign.
  const 没做 = 今天没做 && !已完成;
  // A reason for stopping replaces the usual status, both in the label and in the small text.
  const 说明 = 停用 ?? 状态文字(状态, 翻译固定文案('已完成'), 双语('未完成', 'Not done'));
  const 记号 = 创建元素('span', {
    className: 'protocol-task-mark',
    children: 创建线条图标(没做 ? 'minus' : 'check', 18, 2.8),
  });
  // Saving sets only ariaBusy and leaves the button enabled, so 打卡 can still be called during a
  // save.
  const 按钮 = 创建元素('button', {
    className: 'protocol-task-main',
    disabled: 未来 || Boolean(停用),
    ariaPressed: String(已完成),
    ariaBusy: String(正在保存),
    ariaLabel: 加说明(任务.content, 说明),
    onclick: 打卡,
    children: [
      记号,
      创建元素('span', {
        className: 'protocol-task-text',
        // 看一眼记号就知道的，不再写字。
        children: [任务.content, (停用 || ((待同步 || 没做) && !正在保存)) && 创建元素('small', { children: 说明 })],
      }),
    ],
  });
  // The long press exists only where both answers are possible; future and stopped tasks get none.
  if (切换没做 && !未来 && !停用) {
    const 打开菜单 = () => {
      // Checked when the press fires, because a redraw may have removed this mark, to which the
      // menu is attached.
      if (正在保存 || !记号.isConnected) return;
      显示长按菜单(记号, [
        { 标签: 翻译固定文案('做好了'), 图标: 'check', 已选: 已完成, 选择: () => 已完成 || 打卡() },
        { 标签: 翻译固定文案('今天没做'), 图标: 'minus', 已选: 没做, 选择: 切换没做 },
      ]);
    };
    安装长按手势({ 元素: 按钮, 反馈元素: 记号, 触发: 打开菜单 });
  }
  // Parts that do not apply are false or null and are filtered out before joining.
  const 类名 = [
    'protocol-task',
    已完成 && 'done',
    没做 && 'skipped',
    未来 && 'future',
    正在保存 && 'saving',
    打开用法 && !停用 && 'with-usage',
    产品建议 && 'with-chip',
  ];
  return 创建元素('article', {
    className: 类名.filter(Boolean).join(' '),
    'data-task-id': 任务.id,
    children: [
      按钮,
      产品建议 && 创建元素('div', { className: 'protocol-task-extra', children: 产品建议 }),
      打开用法 &&
        !停用 &&
        创建元素('button', {
          className: 'kit-icon-button protocol-task-usage',
          ariaLabel: 加说明(翻译固定文案('怎么用'), 任务.content),
          onclick: 打开用法,
          children: 创建图标('info', 20),
        }),
    ],
  });
}

/** 不重画，只把卡片改成想要的样子：文字不用重新排，赶得上下一帧。 */
export function 先打上勾(卡: Element, 想要完成: boolean): void {
  卡.classList.toggle('done', 想要完成);
  卡.classList.add('saving');
  // A card without a button falls back to an empty object, so nothing throws.
  Object.assign(卡.querySelector('button') ?? {}, { ariaPressed: String(想要完成), ariaBusy: 'true' });
}

export function 创建约定占位卡(约定: string): HTMLElement {
  // There is no button inside, so the placeholder cannot be ticked.
  return 创建元素('article', {
    className: 'protocol-task protocol-tone-agree future',
    children: 块('protocol-task-main', [
      创建元素('span', { className: 'protocol-task-mark' }),
      创建元素('span', {
        className: 'protocol-task-text',
        children: [约定, 创建元素('small', { children: 双语('第 7 天来勾选', 'Check on day 7') })],
      }),
    ]),
  });
}

/*
 * Builds the small pieces the plan page shows around the days: status notes, the empty state, the
 * closing words of a finished week and the button that generates a plan. Each function returns a
 * fresh element or string from its arguments and keeps no state. The caller passes the button's
 * condition in and has to build a new button when that condition changes.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import type { 协议到期 } from '../../../toolkit/contracts/plan-document';
import { 有远端服务 } from '../../../toolkit/contracts/settings';
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { 翻译固定文案 } from '../../../toolkit/texts';
import { 双语 } from '../../../toolkit/texts/pair';
import { 以忙碌状态执行 } from '../../shell/kit/busy-button';
import { 创建按钮 } from '../../shell/kit/controls';
import { 取错误文字 } from '../../shell/kit/error-text';
import { 轻触再 } from '../../shell/native/haptics';
import { 翻译项目词条 } from '../texts';

export const 创建计划提示 = (文字: string): HTMLElement =>
  创建元素('p', { className: 'protocol-note', role: 'status', children: 文字 });

export const 创建空计划 = (): HTMLElement =>
  创建元素('section', {
    className: 'protocol-empty',
    children: [
      创建元素('img', { src: 素材地址('绒豆', '记笔记'), alt: '', draggable: false }),
      创建元素('p', {
        children: 有远端服务
          ? 双语(
              '按你的皮肤和手上的护肤品，排好接下来的七天。',
              'Seven days planned around your skin and what you already own.',
            )
          : 翻译项目词条('排计划要服务'),
      }),
    ],
  });

export const 写到期 = ({ 已完成, 总数 }: 协议到期): string =>
  双语(
    `这七天走完了，${总数} 件小事做到了 ${已完成} 件。`,
    `Seven days done. You did ${已完成} of ${总数} small things.`,
  );

/** 一句话，和排一份新计划的路。 */
export const 创建换计划说明 = (话: string, 生成按钮: HTMLElement | false): HTMLElement =>
  创建元素('section', {
    className: 'protocol-note protocol-ended',
    children: [创建元素('p', { children: 话 }), 生成按钮],
  });

export type 生成按钮状况 = { 离线: boolean; 忙碌: boolean; 已到期: boolean; 点击(): Promise<void> };

/**
 * The order decides which label wins: offline hides busy, and busy hides the rest. Offline and
 * busy together read as offline, matching the title set below.
 */
function 生成按钮文字(重新生成: boolean, { 离线, 忙碌, 已到期 }: 生成按钮状况): string {
  if (离线) return 翻译项目词条('联网后可生成');
  if (忙碌) return 翻译项目词条('生成中');
  if (重新生成) return 翻译固定文案('重新生成');
  return 翻译项目词条(已到期 ? '生成下一组协议' : '生成我的协议');
}

export function 创建生成按钮(重新生成: boolean, 状况: 生成按钮状况): HTMLElement {
  // The click handler refers to the button it belongs to. That works because it runs only after
  // the assignment; the label is read at click time and handed on as the busy text.
  const 按钮 = 创建按钮(生成按钮文字(重新生成, 状况), {
    ...(重新生成 ? { 种类: '安静', 大小: '小' } : { 大小: '大', 通栏: true, className: 'protocol-generate' }),
    title: 状况.离线 ? 翻译项目词条('协议生成需要联网') : '',
    disabled: 状况.离线 || 状况.忙碌,
    'data-focus': 'generate',
    onclick: 轻触再(() =>
      以忙碌状态执行(按钮, 按钮.textContent ?? '', 状况.点击, (错误) =>
        警告提示(取错误文字(错误, 翻译项目词条('协议生成失败'))),
      ),
    ),
  });
  return 按钮;
}

import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素 } from '../../../toolkit/base';
import type { 协议到期 } from '../../../toolkit/contracts/plan-document';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建按钮 } from '../../shell/kit/controls';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 翻译项目词条 } from '../texts';
import { 生成协议 } from './not-yet';

export const 创建提示条 = (文字: string): HTMLElement =>
  创建元素('p', { className: 'protocol-note', role: 'status', children: 文字 });

export const 创建空计划 = (): HTMLElement =>
  创建元素('section', {
    className: 'protocol-empty',
    children: [
      创建元素('img', { src: 素材地址('绒豆', '记笔记'), alt: '', draggable: false }),
      创建元素('p', {
        children: 双语(
          '按你的皮肤和手上的护肤品，排好接下来的七天。',
          'Seven days planned around your skin and what you already own.',
        ),
      }),
    ],
  });

export const 创建到期说明 = ({ 已完成, 总数 }: 协议到期): HTMLElement =>
  创建元素('section', {
    className: 'protocol-note protocol-ended',
    children: [
      创建元素('p', {
        children: 双语(
          `这七天走完了，${总数} 件小事做到了 ${已完成} 件。`,
          `Seven days done. You kept ${已完成} of ${总数} small promises.`,
        ),
      }),
      创建生成按钮(true),
    ],
  });

export const 创建生成按钮 = (下一期: boolean): HTMLElement =>
  创建按钮(翻译项目词条(下一期 ? '生成下一组协议' : '生成我的协议'), {
    大小: '大',
    通栏: true,
    className: 'protocol-generate',
    onclick: () => {
      轻触反馈();
      生成协议();
    },
  });

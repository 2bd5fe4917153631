import { 创建元素 } from '../../../toolkit/base';
import { 翻译固定文案 } from './texts';

/** 样子在 `聊天页样式` 里。引导里的只跳一遍。 */
export const 等待三点 = (引导 = false): HTMLElement =>
  创建元素('span', {
    className: 引导 ? 'chat-wait-dots chat-wait-dots-onboarding' : 'chat-wait-dots',
    role: 'status',
    ariaLabel: 翻译固定文案('Mirvo 正在思考'),
    'aria-busy': 'true',
    children: [0, 1, 2].map(() => 创建元素('i', { 'aria-hidden': 'true' })),
  });

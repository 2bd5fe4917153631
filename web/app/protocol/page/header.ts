import { 创建元素 } from '../../../toolkit/base';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import type { 协议文档 } from '../../../toolkit/contracts/plan-document';
import { 格式化日期, 翻译固定文案, 翻译项目词条 } from '../../../toolkit/texts';
import { 轻触反馈 } from '../../shell/haptics';
import { 创建线条图标 } from '../../shell/page-kit/line-icons';
import { 创建品牌字标 } from '../../shell/startup/wordmark';

const 短日期 = (日期: string) =>
  格式化日期(new Date(`${日期}T00:00:00Z`), { month: 'short', day: 'numeric', timeZone: 'UTC' });

/** 返回、字标，和这份计划从哪天到哪天。 */
export function 创建协议页头(协议: 协议文档 | null, 返回: () => void): HTMLElement {
  const 开始 = 协议?.weeklyProtocol?.startDate;
  const 返回按钮 = 创建元素('button', {
    type: 'button',
    className: 'protocol-back',
    ariaLabel: 翻译固定文案('返回上一页'),
    onclick: () => {
      轻触反馈();
      返回();
    },
    children: 创建线条图标('chevron-left', 24),
  });
  return 创建元素('header', {
    className: 'protocol-header',
    children: [
      创建元素('div', {
        className: 'protocol-toolbar',
        children: [返回按钮, 创建品牌字标('76px', '页面'), 创建元素('span')],
      }),
      创建元素('h1', { children: 翻译项目词条('本周协议') }),
      创建元素('p', {
        children: 开始 ? `${短日期(开始)} — ${短日期(业务日期偏移(开始, 6))}` : 翻译项目词条('开启新的一周'),
      }),
    ],
  });
}

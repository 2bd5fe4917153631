/*
 * Builds the top of the plan page as two sibling elements: a toolbar with the back button and an
 * optional right-hand element, then a title with the plan's dates. Nothing here updates itself, so
 * a changed plan needs a new call.
 */
import { 创建元素, 块 } from '../../../toolkit/base';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import type { 协议文档 } from '../../../toolkit/contracts/plan-document';
import { 创建顶栏 } from '../../shell/kit/controls';
import { 创建品牌字标 } from '../../shell/kit/wordmark';
import type { 页面上下文 } from '../../shell/navigation/page-context';
import { 写日期 } from '../preview/texts';
import { 翻译固定文案, 翻译项目词条 } from '../texts';

const 短日期 = (日期: string) => 写日期(日期, { month: 'short', day: 'numeric' });

/** 滚到哪里都够得着的返回和字标，下面是这份计划从哪天到哪天；计划没读到（undefined）就不说。 */
export function 创建协议页头(
  协议: 协议文档 | null | undefined,
  导航: Pick<页面上下文, '返回'>,
  右侧?: HTMLElement,
): HTMLElement[] {
  const 开始 = 协议?.weeklyProtocol?.startDate;
  // The week ends six days after its start: 2026-03-02 runs to 2026-03-08. Without a start date
  // the invitation to begin takes its place.
  const 范围 = 开始 ? `${短日期(开始)} — ${短日期(业务日期偏移(开始, 6))}` : 翻译项目词条('开启新的一周');
  return [
    块(
      'protocol-toolbar',
      创建顶栏({
        标题: 创建品牌字标('76px', '页面'),
        返回: () => 导航.返回(),
        返回名称: 翻译固定文案('返回上一页'),
        右侧,
      }),
    ),
    创建元素('header', {
      className: 'protocol-header',
      children: [
        创建元素('h1', { children: 翻译项目词条('本周协议') }),
        协议 !== undefined && 创建元素('p', { children: 范围 }),
      ],
    }),
  ];
}

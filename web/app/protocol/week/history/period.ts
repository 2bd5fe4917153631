/*
 * Builds the read-only view of a past plan and, when that period has a review, the button that
 * opens the review over it. The button starts two reads as soon as it is created, and a tap waits
 * for them before the page is put together from the stored review. The page passes no selection
 * handlers, so 创建复盘内容 draws answers rather than choices.
 */
import { 创建元素 } from '../../../../toolkit/base';
import { 双语 } from '../../../../toolkit/texts/pair';
import { 创建按钮 } from '../../../shell/kit/controls';
import { 创建线条图标 } from '../../../shell/kit/line-icons';
import { 关闭交互层, 打开交互层 } from '../../../shell/layers/interaction-layer';
import { 轻触反馈 } from '../../../shell/native/haptics';
import type { 说明书状态 } from '../../guide/pieces';
import { 打开说明书全屏 } from '../../guide/viewer';
import type { 复盘摘要 } from '../../guide-records';
import { 翻译固定文案 } from '../../texts';
import { 写百分比, 创建复盘全屏页, 创建复盘内容, 复盘标题 } from '../review/content';
import { 读取肤质记录对比 } from '../skin-log/records';
import { type 往期, 计算约定守住天数 } from './periods';

function 创建复盘按钮(根: ShadowRoot, 这期: 往期, 复盘: 复盘摘要, 日期范围: string): HTMLElement {
  const 标题 = 复盘标题(这期.说明书.periodNumber);
  // 人看说明书的工夫就读好了；这两样读不到也不抛出。
  const 读好的 = Promise.all([计算约定守住天数(这期), 读取肤质记录对比(这期.报告id)]);
  const 打开复盘 = async () => {
    const [约定守住组, 肤质记录] = await 读好的;
    // The wait can outlast the guide. Once the button has left the document, opening a layer would
    // put a review over a screen the user has already closed.
    if (!按钮.isConnected) return;
    const 页 = 创建复盘全屏页({
      标题,
      副标题: `${日期范围} · ${翻译固定文案('已完成')}`,
      返回: () => 关闭交互层(层),
      内容: 创建复盘内容({
        目标组: 这期.说明书.goals,
        自评: 复盘.goalSelfCheck ?? {},
        有刺激: 复盘.irritation,
        圆环比例: 复盘.completedRatio,
        圆环标签: 翻译固定文案('复盘完成率'),
        约定守住组,
        小结: 复盘.summary,
        下期建议: 复盘.nextAdvice,
        肤质记录,
      }),
    });
    const 层: HTMLElement = 创建元素('section', { className: 'history-layer', ariaLabel: 标题, children: 页 });
    打开交互层(根, 层, 层, 'detail');
  };
  const 完成率 = 写百分比(复盘.completedRatio);
  const 文字 = 双语(`查看本期复盘 · 完成率 ${完成率}`, `View review · ${完成率} done`);
  let 打开中 = false;
  const 按钮 = 创建按钮([创建线条图标('bars', 18), 文字, 创建线条图标('chevron-right', 18)], {
    种类: '次要',
    通栏: true,
    onclick: async () => {
      // Without this flag a second tap during the wait would open a second layer. It clears after
      // opening, so the review can be opened again, and that reuses the same finished reads.
      if (打开中) return;
      打开中 = true;
      轻触反馈();
      按钮.ariaBusy = 'true';
      await 打开复盘();
      按钮.ariaBusy = null;
      打开中 = false;
    },
  });
  return 按钮;
}

/** 采纳过的一期只能看。 */
export function 显示往期说明书(根: ShadowRoot, 这期: 往期, 状态: 说明书状态, 日期范围: string): void {
  const 底部附加 = 这期.复盘 ? [创建复盘按钮(根, 这期, 这期.复盘, 日期范围)] : [];
  打开说明书全屏(null, 根, 这期.说明书, { 状态, 日期范围 }, 底部附加);
}

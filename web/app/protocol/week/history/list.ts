/*
 * Opens a full-screen list of past guides and loads it page by page. All pages gather in one
 * array, and after each read the rows are rebuilt from the whole of it, because a guide's status
 * and date range depend on the others. A tap opens a past guide above the list, except that a
 * draft closes the list first. The loading, failure, empty and filled views replace one another
 * inside the same body element.
 */
import { 素材地址 } from '../../../../toolkit/assets';
import { css, 创建元素 } from '../../../../toolkit/base';
import { 获得网页日志 } from '../../../../toolkit/contracts/log';
import { 双语 } from '../../../../toolkit/texts/pair';
import { 读取一页周报 } from '../../../shell/data/weekly-reports';
import { 以忙碌状态执行 } from '../../../shell/kit/busy-button';
import { 创建列表行, 创建卡片, 创建按钮, 创建顶栏 } from '../../../shell/kit/controls';
import { 创建加载失败视图 } from '../../../shell/kit/failure/load-error-view';
import { 创建线条图标 } from '../../../shell/kit/line-icons';
import { 创建加载中视图 } from '../../../shell/kit/loading-view';
import { 关闭交互层, 打开交互层 } from '../../../shell/layers/interaction-layer';
import { 轻触反馈 } from '../../../shell/native/haptics';
import { 就绪后执行 } from '../../../shell/navigation/router';
import { 创建说明书样式, 图片, 块, 段 } from '../../guide/blocks';
import { 状态药丸, 零件样式 } from '../../guide/pieces';
import { 期号文案 } from '../../preview/texts';
import { 翻译固定文案 } from '../../texts';
import { 写百分比 } from '../review/content';
import { 显示往期说明书 } from './period';
import { type 往期, 往期日期范围, 往期状态, 整理往期, 新的在前 } from './periods';

const 每页 = 12;

const 往期样式 = css`
  .history-layer {
    position: fixed;
    inset: 0;
    z-index: 115;
    overflow: hidden auto;
    overscroll-behavior: contain;
    background: var(--背景颜色);
  }
  .history-bar {
    position: sticky;
    top: 0;
    z-index: 2;
    padding: calc(var(--安全区顶部) + 6px) max(10px, 50% - 230px) 6px;
    border-bottom: 1px solid var(--边框颜色);
    background: color-mix(in srgb, var(--背景颜色) 92%, transparent);
    -webkit-backdrop-filter: blur(12px);
    backdrop-filter: blur(12px);
  }
  .history-body {
    max-width: 480px;
    margin: 0 auto;
    padding: 20px 16px calc(var(--安全区底部) + max(24px, var(--常驻提示到)));
  }
  .history-notes {
    display: grid;
    gap: 15px;
    margin: 0 4px 28px;
  }
  .history-notes h2 {
    padding-left: 8px;
    border-left: 4px solid #d4a574;
    font-size: var(--字号-正文);
  }
  .history-layer .history-seen {
    font-weight: 650;
  }
  .history-layer .history-advice {
    margin-top: 6px;
    padding-left: 11px;
    border-left: 2px solid var(--边框颜色);
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
  }
  .history-rows {
    margin-bottom: 12px;
    padding-block: 4px;
  }
  .history-rate {
    color: var(--主色调);
    font-size: var(--字号-说明);
    font-variant-numeric: tabular-nums;
    white-space: nowrap;
  }
  .history-number {
    display: grid;
    flex: none;
    place-items: center;
    width: 40px;
    height: 40px;
    border-radius: 14px;
    background: var(--协议待办背景);
    color: var(--协议待办文字);
  }
  .history-empty {
    display: grid;
    justify-items: center;
    gap: 12px;
    padding: 18vh 32px 0;
    color: var(--次要文字颜色);
    text-align: center;
  }
`;

export const 创建返回标题栏 = (标题: string, 返回: () => void): HTMLElement =>
  创建元素('header', { className: 'history-bar', children: 创建顶栏({ 标题, 返回 }) });

/**
 * An item with empty advice shows only its observation.
 */
export const 创建观察建议段 = (标题: string, 各项: { observation: string; advice: string }[]): HTMLElement =>
  创建元素('section', {
    className: 'history-notes',
    children: [
      创建元素('h2', { children: 标题 }),
      各项.map(({ observation, advice }) =>
        块('', 段(observation, 'history-seen'), advice && 段(advice, 'history-advice')),
      ),
    ],
  });

function 创建最近复盘(各期: readonly 往期[]): HTMLElement | null {
  // Takes the first loaded guide whose review has a summary; with the newest in front, that is the
  // latest one.
  const { 复盘, 说明书 } = 各期.find((期) => 期.复盘?.summary) ?? {};
  if (!复盘 || !说明书) return null;
  const 标题 = 双语(`第 ${说明书.periodNumber} 期的复盘`, `From the review of plan ${说明书.periodNumber}`);
  return 创建观察建议段(标题, [{ observation: 复盘.summary, advice: 复盘.nextAdvice ?? '' }]);
}

const 创建空列表 = (): HTMLElement =>
  块('history-empty', 图片(素材地址('绒豆', '记笔记'), 128), 段(翻译固定文案('暂无说明书')));

/** 每一期一行，新的在前；更早的要看时才读。根里要已经有页面通用样式。 */
export function 打开往期列表(根: ShadowRoot): void {
  // A second tap while the list is open does nothing, so layers do not stack.
  if (根.querySelector('.history-layer')) return;
  const 标题 = 翻译固定文案('我的报告');
  const 各期: 往期[] = [];
  // Counts reports requested from the server, not rows shown. The two differ once duplicates or
  // unusable reports are dropped, and the next page must start from this number.
  let 读过的份数 = 0;
  const 正文 = 创建元素('main', { className: 'history-body' });
  const 层: HTMLElement = 创建元素('section', {
    className: 'guide history-layer',
    ariaLabel: 标题,
    'data-track-page': 'reports',
    children: [
      创建说明书样式(零件样式),
      创建元素('style', { textContent: 往期样式 }),
      创建返回标题栏(标题, () => 关闭交互层(层)),
      正文,
    ],
  });
  const 行们 = 创建卡片([], { className: 'history-rows' });
  const 更早的: HTMLButtonElement = 创建按钮(双语('更早的', 'Earlier guides'), {
    种类: '安静',
    通栏: true,
    async onclick() {
      // Remembered before loading, because it is also the index of the first row added at the end:
      // with 12 rows, focus goes to button 12, the thirteenth. If no such row exists, focus
      // returns to the button.
      const 原有几行 = 各期.length;
      const 记下 = (错误: unknown) => 获得网页日志().warn('往期读取失败', 错误);
      await 以忙碌状态执行(更早的, 更早的.textContent ?? '', 读下一页, 记下);
      // 按钮忙的时候丢了焦点；人已经去了别处就不动。
      if (根.activeElement && 根.activeElement !== 更早的) return;
      (行们.querySelectorAll('button')[原有几行] ?? 更早的).focus({ preventScroll: true });
    },
  });

  async function 打开往期计划(这期: 往期): Promise<void> {
    轻触反馈();
    const 状态 = 往期状态(这期, 各期);
    if (状态 !== '草稿') return 显示往期说明书(根, 这期, 状态, 往期日期范围(这期, 各期));
    // Loaded before the list closes, so if the import fails the list is still there.
    const { 打开说明书草稿 } = await import('../../generation/open-guide');
    // 草稿会被改、被采纳，这张列表就过时了。
    关闭交互层(层, false, () => 就绪后执行(() => void 打开说明书草稿(根, 这期.报告id, 这期.说明书)));
  }

  function 创建行(这期: 往期): HTMLElement {
    const { periodNumber: 期 } = 这期.说明书;
    // Empty when there is no review, in which case the row ends with a status pill instead of a
    // rate.
    const 完成率 = 这期.复盘 && 写百分比(这期.复盘.completedRatio);
    return 创建列表行({
      开头: 块('history-number', 创建线条图标('document', 20)),
      标题: 期号文案(期),
      说明: 往期日期范围(这期, 各期),
      结尾: 完成率
        ? 创建元素('b', { className: 'history-rate', children: 双语(`完成率 ${完成率}`, `${完成率} done`) })
        : 状态药丸(往期状态(这期, 各期)),
      点击: () => void 打开往期计划(这期).catch((错误: unknown) => 获得网页日志().error('往期打开失败', 错误)),
    });
  }

  /** 多要一份，就知道后面还有没有。 */
  async function 读下一页(): Promise<void> {
    const 周报们 = await 读取一页周报(读过的份数, 每页 + 1);
    // The extra report is cut off here and comes back as the first of the next page. Reports
    // already listed are skipped, since the same one can appear on two pages if the server's list
    // shifts between reads.
    const 新的 = 整理往期(周报们.slice(0, 每页)).filter(({ 报告id }) => !各期.some((期) => 期.报告id === 报告id));
    // Moves on only after a successful read, so a retry asks for the same page. The step is 12,
    // not the 13 requested.
    读过的份数 += 每页;
    各期.push(...新的);
    各期.sort(新的在前);
    // 同一天的几份可能分在两页上：状态和位置都要照全部的来。
    行们.replaceChildren(...各期.map(创建行));
    行们.hidden = 各期.length === 0;
    // Thirteen reports back means at least one more is waiting; twelve or fewer means this was the
    // last page.
    更早的.hidden = 周报们.length <= 每页;
  }

  async function 载入(): Promise<void> {
    正文.replaceChildren(创建加载中视图(翻译固定文案('正在加载说明书')));
    try {
      await 读下一页();
      // A first page may yield no usable guide while more reports follow; the button then stays,
      // and the empty view is not shown.
      const 空的 = 各期.length === 0 && 更早的.hidden;
      // The latest review is worked out only here, so loading earlier pages does not change it.
      正文.replaceChildren(...(空的 ? [创建空列表()] : [创建最近复盘(各期) ?? '', 行们, 更早的]));
    } catch (错误) {
      // The failure view receives this same function as its retry, which starts again from the
      // loading view.
      正文.replaceChildren(创建加载失败视图(错误, 载入, true));
    }
  }

  // The layer opens first, so the loading view is visible while the first page is read.
  打开交互层(根, 层, 层, 'detail');
  void 载入();
}

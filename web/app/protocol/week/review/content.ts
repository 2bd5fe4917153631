/*
 * Draws the review page and its parts for two uses: a form that takes answers and a finished
 * review that only shows them. Which one appears depends on whether 选择 and 选刺激 are passed in.
 * 创建复盘内容 puts the ring, skin records, goals, advice and agreements in order, and 创建复盘全屏页 wraps
 * them in a page with a header and an optional footer. Answers are never redrawn: a tapped chip
 * updates its own row, and the form calls 更新完成圆环 to move the ring.
 */
import { 素材地址 } from '../../../../toolkit/assets';
import { 创建元素, type 子内容 } from '../../../../toolkit/base';
import type { 说明书 } from '../../../../toolkit/contracts/guide-document';
import { 提示停在上面 } from '../../../../toolkit/overlay/stage';
import { 双语, 英文单复数 } from '../../../../toolkit/texts/pair';
import { 创建返回按钮 } from '../../../shell/kit/controls';
import { 创建线条图标 } from '../../../shell/kit/line-icons';
import { 创建图形 } from '../../../shell/kit/svg';
import { 轻触反馈 } from '../../../shell/native/haptics';
import { 创建说明书样式, 图片, 块, 段, 粗 } from '../../guide/blocks';
import { 拆分标题说明 } from '../../guide/labels';
import type { 约定守住 } from '../../guide/lookups';
import { 选择分区配图 } from '../../guide/pictures';
import { 创建提示条, 创建配图方块, 零件样式 } from '../../guide/pieces';
import { 翻译固定文案 } from '../../texts';
import type { 肤质记录对比 } from '../skin-log/records';
import { 创建肤质对比 } from './skin-records';
import { 创建复盘样式 } from './style';

/**
 * The keys are the stored answer values, and their order here is the order of the three buttons
 * under a goal.
 */
const 自评表 = {
  做到: { 文字: '复盘做到', 类名: 'review-good', 图标: 'check' },
  没做到: { 文字: '复盘没做到', 类名: 'review-missed', 图标: 'alert' },
  变差: { 文字: '复盘变差', 类名: 'review-worse', 图标: 'alert' },
} as const;
export type 自评值 = keyof typeof 自评表;
export type 约定守住项 = 约定守住 & { note?: string | undefined };

/**
 * Leaving out a handler makes that part read-only. 圆环比例 is a fraction from 0 to 1, and null means
 * there is nothing to show yet, which is not the same as 0.
 */
export type 复盘内容选项 = {
  目标组: 说明书['goals'];
  自评: Readonly<Record<string, 自评值>>;
  选择?: (目标id: string, 值: 自评值) => void;
  有刺激?: boolean | undefined;
  选刺激?: (有: boolean) => void;
  圆环比例: number | null;
  圆环标签: string;
  约定守住组: readonly 约定守住项[];
  肤质记录?: 肤质记录对比 | null | undefined;
  自查卡?: HTMLElement | null;
  小结?: string | undefined;
  下期建议?: string | undefined;
};

/** 能点的，点了就在原处成为这一排里选中的那个：不重画，焦点和滚动都不动。 */
function 创建标签(内容: 子内容, 类名: string, 选中: boolean, 点击?: () => void): HTMLElement {
  const 共有 = { className: `review-chip ${类名}`, 'data-on': String(选中), children: 内容 };
  if (!点击) return 创建元素('span', 共有);
  const 按钮: HTMLButtonElement = 创建元素('button', {
    ...共有,
    ariaPressed: String(选中),
    onclick: () => {
      轻触反馈();
      // The row is found through the parent, so buttons under one parent act as a single choice.
      // Two questions placed in the same parent would clear each other's answers.
      for (const 同排的 of 按钮.parentElement?.querySelectorAll('button') ?? []) {
        同排的.ariaPressed = String(同排的 === 按钮);
        同排的.dataset.on = 同排的.ariaPressed;
      }
      点击();
    },
  });
  return 按钮;
}

export function 创建自评标签(值: 自评值, 选中: boolean, 点击?: () => void): HTMLElement {
  const { 文字, 类名, 图标 } = 自评表[值];
  return 创建标签([创建线条图标(图标, 14, 2.6), 翻译固定文案(文字)], 类名, 选中, 点击);
}

const 一排 = (名称: string, children: HTMLElement[]) =>
  创建元素('div', { className: 'review-choices', role: 'group', ariaLabel: 名称, children });
const 小题 = (children: string, 类名 = '') => 创建元素('h3', { className: 类名, children });

/**
 * Circumference of the ring, about 314.16. The 50 must match the circle radius in 创建完成圆环, or the
 * drawn arc no longer fits the percentage.
 */
const 周长 = 2 * Math.PI * 50;
export const 写百分比 = (比例: number): string => `${Math.round(比例 * 100)}%`;

/** `根` 是圆环，或者装着它的元素。 */
export function 更新完成圆环(根: Element, 比例: number | null): void {
  // Only the arc is limited to 0–1. The text uses the value as given, so 1.2 draws a full ring and
  // reads 120%.
  const 画出的 = Math.min(Math.max(比例 ?? 0, 0), 1);
  // The selector picks the second circle, which is the progress arc lying on the track. The offset
  // hides the part not done: at 0.25 it is about 235.6, leaving a quarter visible.
  根.querySelector('.review-ring circle + circle')?.setAttribute('stroke-dashoffset', String(周长 * (1 - 画出的)));
  根.querySelector('.review-ring b')?.replaceChildren(比例 === null ? '—' : 写百分比(比例));
}

export function 创建完成圆环(比例: number | null, 标签: string): HTMLElement {
  // One dash covers the whole circle and the gap is twice as long, so shifting the dash by up to a
  // full turn never brings the next one into view.
  const 圈 = (stroke: string) =>
    创建图形('circle', {
      ...{ cx: 60, cy: 60, r: 50, fill: 'none', stroke },
      ...{ 'stroke-width': 7, 'stroke-linecap': 'round', 'stroke-dasharray': `${周长} ${周长 * 2}` },
    });
  const 图 = 创建图形(
    'svg',
    { viewBox: '0 0 120 120', width: 150, height: 150, 'aria-hidden': 'true' },
    创建图形(
      'linearGradient',
      { id: 'review-ring-paint', x2: 1, y2: 1 },
      创建图形('stop', { 'stop-color': 'var(--进度环起色)' }),
      创建图形('stop', { offset: 1, 'stop-color': 'var(--进度环终色)' }),
    ),
    圈('var(--环轨道颜色)'),
    圈('url(#review-ring-paint)'),
  );
  // The b element starts empty and is filled by 更新完成圆环 below. The status role lets screen readers
  // announce the new percentage when an answer changes it.
  const 数字 = 创建元素('div', { role: 'status', children: [创建元素('b'), 创建元素('small', { children: 标签 })] });
  const 环 = 块('review-ring', 图, 数字);
  更新完成圆环(环, 比例);
  return 环;
}

function 创建目标卡(目标: 说明书['goals'][number], { 自评, 选择 }: 复盘内容选项): HTMLElement {
  const { 标题, 说明 } = 拆分标题说明(目标.text);
  const 答的 = 自评[目标.id];
  // The heading is cut to one line, so the full goal text goes into the tooltip. A goal without a
  // separate title uses its explanation instead.
  const 题 = 小题(标题 || 说明, 'guide-grow guide-one-line');
  题.title = 目标.text;
  return 块(
    'review-box',
    块(
      'guide-row',
      创建配图方块(选择分区配图('复盘', 目标.text, 目标), 48),
      题,
      !选择 && 答的 && 创建自评标签(答的, true),
    ),
    选择 &&
      一排(
        目标.text,
        (Object.keys(自评表) as 自评值[]).map((值) => 创建自评标签(值, 值 === 答的, () => 选择(目标.id, 值))),
      ),
  );
}

function 创建刺激卡({ 有刺激, 选刺激 }: 复盘内容选项): HTMLElement | null {
  // A finished review with no recorded answer drops the card. A recorded false still shows it,
  // with the "no" chip selected.
  if (!选刺激 && 有刺激 === undefined) return null;
  const 问题 = 双语('这一期有没有出现刺痛、泛红？', 'Did you get any stinging or redness this cycle?');
  // Until there is an answer 有刺激 is undefined and equals neither value, so both chips start
  // unselected.
  const 回答 = (有: boolean, 文字: string) =>
    创建标签([创建线条图标('check', 14, 2.6), 文字], '', 有 === 有刺激, 选刺激 && (() => 选刺激(有)));
  return 块('review-box', 小题(问题), 一排(问题, [回答(true, 双语('有', 'Yes')), 回答(false, 双语('没有', 'No'))]));
}

function 写守住({ keptDays, totalDays }: 约定守住): string {
  // With a single countable day, such as a weekly agreement, a day count says little, so it reads
  // as done or not done.
  if (totalDays === 1) return keptDays > 0 ? 翻译固定文案('复盘做到') : 翻译固定文案('复盘没做到');
  return 双语(`守住了 ${keptDays} 天`, `Kept ${keptDays} ${英文单复数(keptDays, 'day', 'days')}`);
}

const 创建约定卡 = (约定们: readonly 约定守住项[]): HTMLElement =>
  块(
    'review-box',
    小题(翻译固定文案('分组约定')),
    约定们.map((约定) =>
      块(
        '',
        块(
          'guide-row',
          段(约定.text, 'guide-grow'),
          创建元素('b', { className: 'review-kept', children: 写守住(约定) }),
        ),
        约定.note && 段(约定.note, 'guide-muted'),
      ),
    ),
  );

export function 创建复盘内容(选项: 复盘内容选项): 子内容 {
  const { 目标组, 圆环比例, 圆环标签, 肤质记录, 自查卡, 下期建议, 小结, 约定守住组 } = 选项;
  // Optional parts turn into null, undefined, false or an empty string when there is nothing to
  // show, so an empty summary or an empty agreement list adds no card.
  return [
    创建元素('h2', { children: 双语('这期做得怎么样', 'How this plan went') }),
    创建完成圆环(圆环比例, 圆环标签),
    肤质记录 && 创建肤质对比(肤质记录),
    自查卡,
    目标组.map((目标) => 创建目标卡(目标, 选项)),
    下期建议 && 块('', 粗(双语('下期建议', 'For next time')), 创建提示条('sparkle', 下期建议, '紫', 6)),
    小结 && 创建提示条('bubble', 小结),
    创建刺激卡(选项),
    约定守住组.length > 0 && 创建约定卡(约定守住组),
  ];
}

export const 复盘标题 = (期数: number): string => 双语(`回头看看第 ${期数} 期`, `Look back at plan ${期数}`);

type 复盘页 = { 标题: string; 副标题: string; 内容: 子内容; 返回: () => void; 底部?: HTMLElement };

export const 创建复盘全屏页 = ({ 标题, 副标题, 内容, 返回, 底部 }: 复盘页): HTMLElement =>
  块(
    'guide review-page',
    创建说明书样式(零件样式),
    创建复盘样式(),
    创建元素('header', { children: [创建返回按钮(返回), 块('', 创建元素('h1', { children: 标题 }), 段(副标题))] }),
    创建元素('main', { tabIndex: 0, children: 块('review-card', 图片(素材地址('绒豆', '记笔记'), 84), 内容) }),
    底部 && 提示停在上面(创建元素('footer', { children: 底部 })),
  );

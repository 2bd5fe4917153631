/*
 * Draws one question at a time, as pictures to compare or as text options, and reports the chosen
 * score through a callback. Both builders make their buttons and progress bar, then hand them to
 * 创建题页, which lays them out as a card or a full page. A tap runs 选定 to lock the page, then gives
 * the answer to 进度.完成当前题 as a callback. The pages store no answers: an earlier choice comes in as
 * 已选分数 and is matched by score.
 */
import { css, 创建元素, type 子内容 } from '../../../toolkit/base';
import { 双语 } from '../../../toolkit/texts/pair';
import { 创建引导页框, 可在标点后断行, 吉祥物姿势图 } from '../../shell/kit/guided-page';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 选中反馈 } from '../../shell/native/haptics';
import { 播放音效 } from '../../shell/sound/effects';
import {
  创建上一题按钮,
  创建勾选项按钮,
  创建测肤流程头,
  创建测肤进度条,
  块,
  小字,
  小标题,
  插图,
  type 进度请求,
} from './controls';
import { 肤质图片题组, 补充问卷题组, type 题目 } from './questions';
import { 翻译固定文案 } from './texts';
import { type 维度, 说 } from './types';

/**
 * `backwards` holds the first frame of skin-in during the 60ms delay; without it the options would
 * show, vanish and then fade in. Groups of three get narrower columns and taller images, 215px
 * against 132px, and the :not(.skin-three) rules shrink just the two-column pictures, inside a
 * guided card or on a window under 720px high.
 */
export const 题页样式 = css`
  /* 记号 .skin-question-page .skin-questionnaire-page */
  /* 连点两下，不会把下一页的图选成一片蓝。 */
  .skin-pictures,
  .skin-question-options {
    user-select: none;
  }
  .skin-question-hero {
    position: relative;
    display: flex;
    align-items: center;
    justify-content: space-between;
    min-height: 82px;
  }
  .skin-question-hero img {
    width: 26%;
    height: 82px;
    object-fit: contain;
  }
  .skin-question-bubble {
    width: 74%;
    margin: 0;
    font-size: var(--字号-页题);
    font-weight: 800;
    line-height: 1.35;
    word-break: keep-all;
  }
  .skin-pictures {
    display: grid;
    grid-template-columns: 1fr 1fr;
    gap: 12px;
  }
  .skin-picture-choice {
    display: flex;
    flex-direction: column;
    align-items: center;
    gap: 3px;
    padding: 5px 5px 10px;
    border: 1px solid var(--欢迎气泡边框);
    border-radius: 20px;
    background: var(--柔和卡片背景);
    color: inherit;
    transition:
      background-color 150ms,
      border-color 150ms;
  }
  .skin-picture-choice img {
    width: 100%;
    height: 132px;
    margin-bottom: 4px;
    border-radius: 14px;
    object-fit: cover;
  }
  .skin-picture-choice b {
    font-size: var(--字号-正文);
  }
  .skin-picture-choice small {
    flex: 1;
    color: var(--次要文字颜色);
    font-size: var(--字号-微);
  }
  .skin-picture-choice span {
    display: grid;
    place-items: center;
    width: 22px;
    height: 22px;
    margin-top: 2px;
    border: 1.5px solid var(--边框颜色);
    border-radius: 50%;
    color: var(--主要按钮文字);
  }
  .skin-picture-choice.selected {
    border-color: var(--热量环颜色);
    background: var(--选中背景颜色);
  }
  .skin-picture-choice.selected span {
    border-color: var(--热量环颜色);
    background: var(--热量环颜色);
  }
  .skin-pictures.skin-three {
    grid-template-columns: repeat(3, 1fr);
    gap: 8px;
  }
  .skin-pictures.skin-three img {
    height: 215px;
    object-position: 86% 65%;
  }
  .guided-card .skin-pictures:not(.skin-three) img {
    height: 104px;
  }
  @media (max-height: 719px) {
    .skin-pictures:not(.skin-three) img {
      height: 104px;
    }
  }
  .skin-picture-choice:not(.selected) svg {
    visibility: hidden;
  }
  @media (prefers-reduced-motion: no-preference) {
    .skin-question-hero,
    .skin-question-options,
    .skin-pictures {
      animation: skin-in 0.36s cubic-bezier(0.2, 0.8, 0.2, 1) backwards;
    }
    .skin-question-options,
    .skin-pictures {
      animation-delay: 60ms;
    }
    .skin-picture-choice.selected {
      animation: skin-pop 0.3s;
    }
  }
  @keyframes skin-in {
    from {
      opacity: 0;
      translate: 0 10px;
    }
  }
`;

/**
 * tabIndex -1 lets script focus the heading without adding it to the tab order. The card layout
 * puts the same id on its own heading, so a page should contain one or the other.
 */
export function 创建问题气泡(问题: string, 姿势 = 吉祥物姿势图.托腮): HTMLElement {
  return 创建元素('section', {
    className: 'skin-question-hero',
    children: [
      创建元素('h2', {
        className: 'skin-question-bubble',
        id: 'skin-current-question',
        tabIndex: -1,
        children: 可在标点后断行(问题),
      }),
      插图(姿势, 姿势 === 吉祥物姿势图.托腮 ? 翻译固定文案('托腮思考的 Mirvo') : ''),
    ],
  });
}

/**
 * Lives as long as the module and is keyed by address, so the ordinary picture shared by all four
 * groups takes one entry.
 */
const 预取过的 = new Map<string, HTMLImageElement>();
/** 下一题的图，趁这一题还在看的时候取来。 */
export function 预取图片组(序号: number): void {
  // An index past the last group falls back to an empty list, so the last question can ask for 序号
  // + 1 without a check.
  for (const { 地址 } of 肤质图片题组[序号]?.图片组 ?? []) if (!预取过的.has(地址)) 预取过的.set(地址, 插图(地址));
}

/**
 * Serves both layouts, and each leaves some fields unread: the card ignores 说明, 底部 and 关闭, while
 * the full page ignores 气泡.
 */
type 题页 = {
  在流程中: boolean;
  标题: string;
  说明: string;
  气泡: string;
  问题: string;
  进度: HTMLElement | null;
  内容: 子内容;
  底部?: string;
  关闭(): void;
  返回: (() => void) | null;
};

/** 同一道题，在生成流程里是一张卡，单独打开时是一整页。 */
function 创建题页({ 在流程中, 标题, 说明, 气泡, 问题, 进度, 内容, 底部, 关闭, 返回 }: 题页): HTMLElement {
  if (在流程中) {
    const 题头 = Object.assign(小标题(问题), { id: 'skin-current-question', tabIndex: -1 });
    return 创建引导页框({ 步骤: 1, 标题, 姿势: 吉祥物姿势图.托腮, 气泡, 返回, 卡内容: [进度, 题头, 内容] });
  }
  return 创建元素('main', {
    className: 'skin-flow-page skin-question-page skin-questionnaire-page',
    children: [
      创建测肤流程头(标题, 说明, 关闭),
      进度,
      创建问题气泡(问题),
      内容,
      创建上一题按钮(返回),
      底部 && 小字(底部),
    ],
  });
}

/** 一页只答一次：标出所选，等进度条走完再交出去。 */
function 选定(按钮们: HTMLButtonElement[], 序: number): void {
  // The chosen button is disabled along with the rest, so a second tap can't submit again while
  // the bar is moving. With 序 1 of three, the pressed states become false, true, false.
  for (const [位, 按钮] of 按钮们.entries()) {
    按钮.ariaPressed = String(位 === 序);
    按钮.classList.toggle('selected', 位 === 序);
    按钮.disabled = true;
  }
  // The back button is found from the chosen option's page, by class in one layout and by
  // data-focus in the other. Left enabled, it would let someone step back while an answer is still
  // due. If no such page encloses the option, the loop does nothing.
  const 页 = 按钮们[序]?.closest('.guided-page, .skin-flow-page');
  for (const 返回 of 页?.querySelectorAll<HTMLButtonElement>('.skin-previous, [data-focus="back"]') ?? [])
    返回.disabled = true;
}

/**
 * Scores must stay distinct within a group, because 已选分数 is compared with each picture's score and
 * two equal ones would both appear selected. 记录选项 replaces the title, description and footer, and
 * takes the supplementary questions out of the progress total.
 */
export function 渲染图片对比题(
  序号: number,
  回答: (维度: 维度, 分数: number) => void,
  关闭: () => void,
  返回: (() => void) | null,
  已选分数?: number,
  记录选项?: { 标题: string; 说明: string; 底部提示: string },
  在流程中 = false,
): HTMLElement {
  const 组 = 肤质图片题组[序号];
  if (!组) throw new Error('肤质图片题号越界');
  预取图片组(序号 + 1);
  const 进度 = 创建测肤进度条({
    对比总数: 肤质图片题组.length,
    补充总数: 记录选项 ? 0 : 补充问卷题组.length,
    当前: { 组: '对比', 序号 },
  });
  const 按钮们: HTMLButtonElement[] = 组.图片组.map(({ 地址, 标签, 说明, 分数 }, 序) =>
    创建元素('button', {
      className: 分数 === 已选分数 ? 'skin-picture-choice selected' : 'skin-picture-choice',
      ariaLabel: `${说(标签)}${双语('，', ', ')}${说(说明)}`,
      ariaPressed: String(分数 === 已选分数),
      children: [
        插图(地址),
        创建元素('b', { children: 说(标签) }),
        创建元素('small', { children: 说(说明) }),
        创建元素('span', { children: 创建线条图标('check', 14, 3) }),
      ],
      onclick: () => {
        选中反馈();
        播放音效('选项选中', { 音高序号: 序 });
        选定(按钮们, 序);
        进度.完成当前题(() => 回答(组.维度, 分数));
      },
    }),
  );
  return 创建题页({
    在流程中,
    标题: 记录选项?.标题 ?? 翻译固定文案('肤质快测'),
    说明: 记录选项?.说明 ?? 翻译固定文案('不用拍照，也能了解你的肤感'),
    气泡: 说(组.气泡),
    问题: 说(组.提示),
    进度: 进度.元素,
    内容: [
      块(按钮们.length === 3 ? 'skin-pictures skin-three' : 'skin-pictures', 按钮们),
      小字(翻译固定文案('点选最接近的一项，继续下一题')),
    ],
    底部: 记录选项?.底部提示 ?? 翻译固定文案('第一步 · 4 组图片对比 → 第二步 · 3 个小问题'),
    关闭,
    返回,
  });
}

type 问题配置 = Pick<题页, '在流程中' | '说明' | '关闭' | '返回'> & {
  /** 没有题目，就是答完了在等照片。 */
  题目: 题目 | null;
  进度: 进度请求;
  已选分数: number | undefined;
  状态区: HTMLElement | null;
  没分析成: boolean;
  回答(分数: number): void;
};

/**
 * A null 题目 yields no options, so the page shows 状态区 with a waiting message, or a try-again
 * message when 没分析成 is true. 其余 passes 在流程中, 说明, 关闭 and 返回 straight through; no 底部 is given, so
 * the full page has no footer here.
 */
export function 创建问题页({ 题目, 进度: 请求, 已选分数, 状态区, 没分析成, 回答, ...其余 }: 问题配置): HTMLElement {
  const 进度 = 创建测肤进度条({ ...请求, 完成文字: 双语('问题答完啦', 'All answered') });
  const 按钮们: HTMLButtonElement[] = (题目?.选项组 ?? []).map(({ 标签, 分数 }, 序) =>
    创建勾选项按钮(说(标签), 分数 === 已选分数, () => {
      选定(按钮们, 序);
      进度.完成当前题(() => 回答(分数));
    }),
  );
  return 创建题页({
    ...其余,
    标题: 翻译固定文案('肤质测试'),
    气泡: 题目
      ? 双语('凭平时的感觉选就好', 'Just go with what is usual for you')
      : 没分析成
        ? 翻译固定文案('我们再试一次吧。')
        : 翻译固定文案('再等我一下下。'),
    问题: 题目 ? 说(题目.问题) : 双语('就差照片这一步了', 'Only the photo is left'),
    进度: 进度.元素,
    内容: [题目 && 块('skin-stack skin-question-options', 按钮们), 状态区],
  });
}

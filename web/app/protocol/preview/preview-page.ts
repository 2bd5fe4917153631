/*
 * Loads a user's plan and draws it as a seven-day preview with a sign button. 读取计划预览数据 gathers
 * plan, guide and products into display data; 创建计划预览页 builds the page around a small mutable state
 * and redraws from it when a day is chosen. The page also works without data, showing
 * placeholders, so it can appear first and be filled later. 展示计划预览 runs the plain flow: load,
 * show, wait for the signature, record it.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素 } from '../../../toolkit/base';
import { 业务日期偏移 } from '../../../toolkit/contracts/business-date';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 双语, 英文单复数 } from '../../../toolkit/texts/pair';
import { 读取当前护肤计划 } from '../../shell/data/plans';
import { 创建按钮 } from '../../shell/kit/controls';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 产品图片, 图片, 块, 段, 点了, 粗 } from '../guide/blocks';
import { 类别配图 } from '../guide/pictures';
import { 安静读取装备 } from '../plan/products';
import { 读取说明书 } from '../plan/skin-guide';
import { 翻译固定文案 } from '../texts';
import { type 任务步骤, 整理预览数据, type 早晚, type 计划预览数据 } from './days';
import { 标记计划预览完成 } from './mark';
import { 交叉淡换, 偏好减少动效, 淡入页面, 淡变缓动 } from './motion';
import { 写日期, 计划日标签, 计划星期标签 } from './texts';

/**
 * The scroll area is a size container, so 100cqh stretches the columns to at least its visible
 * height. The slot has a single cell named a, where the old and new columns lie on top of each
 * other during a cross-fade; the bubble stacks its sentences in the same way.
 */
const 预览样式 = css`
  .preview {
    position: absolute;
    inset: 0;
    z-index: var(--层级-吸顶);
    display: flex;
    flex-direction: column;
    gap: 8px;
    padding: calc(var(--安全区顶部) + 16px) max(16px, 50% - 264px) calc(var(--安全区底部) + 16px);
    background: var(--背景颜色);
    color: var(--文字颜色);
    overflow-y: auto;
    font-size: var(--字号-正文);
    line-height: var(--行高-紧凑);
  }
  .preview :is(h1, h2, h3, p) {
    margin: 0;
  }
  .preview h1 {
    padding: 0 36px;
    font-size: var(--字号-强调);
    text-align: center;
  }
  .preview-says {
    display: flex;
    align-items: center;
    gap: 8px;
  }
  .preview-bubble {
    display: grid;
    padding: 10px 14px;
    border: 1px solid var(--欢迎气泡边框);
    border-radius: 18px 18px 18px 4px;
    background: var(--欢迎气泡背景);
    font-weight: 700;
  }
  .preview-bubble > * {
    grid-area: 1 / 1;
  }
  .preview-holder {
    position: relative;
    flex: 1 0 auto;
  }
  .preview-card {
    display: flex;
    flex-direction: column;
    gap: 12px;
    height: 100%;
    padding: 16px 12px 12px;
    overflow: hidden;
    border: 1px solid var(--柔和卡片边框);
    border-radius: 28px;
    background: var(--卡片背景颜色);
    box-shadow: var(--柔和卡片阴影);
  }
  .preview-today {
    padding: 0 4px;
  }
  .preview-today h2 {
    font-size: 22px;
    font-weight: 800;
  }
  .preview-muted {
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
  }
  /* 字再大，也看得见两三步。 */
  .preview-scroll {
    flex: 1 0 108px;
    overflow-y: auto;
    border-radius: 18px;
    container-type: size;
  }
  .preview-slot {
    display: grid;
    grid-template: "a" auto / minmax(0, 1fr);
    align-items: start;
  }
  .preview-columns {
    display: grid;
    grid-area: a;
    grid-template-columns: repeat(2, minmax(0, 1fr));
    gap: 8px;
    min-height: 100cqh;
  }
  .preview-column {
    display: flex;
    flex-direction: column;
    gap: 8px;
    padding: 12px 8px;
    border-radius: 18px;
    background: var(--打卡成功-护肤底);
  }
  .preview-column + .preview-column {
    background: var(--打卡成功-约定底);
  }
  .preview-column h3 {
    padding-left: 4px;
    font-size: 14px;
    font-weight: 800;
  }
  .preview-step {
    display: flex;
    align-items: center;
    gap: 6px;
    min-height: 40px;
    font-size: var(--字号-说明);
    overflow-wrap: anywhere;
  }
  .preview-step p {
    font-size: var(--字号-微);
  }
  .preview-step > i {
    width: 36px;
    height: 36px;
    border-radius: 18px;
    background: var(--卡片背景颜色);
    opacity: 0.7;
  }
  .preview-step > i + i {
    width: 60%;
    height: 12px;
  }
  @container (min-height: 400px) {
    .preview-step {
      min-height: 60px;
      font-size: var(--字号-正文);
    }
    .preview-step p {
      font-size: var(--字号-小);
    }
  }
  /* 矮的屏幕放不下四步：淡出的边说下面还有。 */
  @media (max-height: 720px) {
    .preview-scroll {
      mask-image: linear-gradient(#000 calc(100% - 24px), transparent);
    }
    .preview-slot {
      padding-bottom: 24px;
    }
  }
  .preview-line {
    flex: none;
    height: 1px;
    background: var(--柔和卡片边框);
  }
  .preview-week {
    position: relative;
    display: grid;
    grid-template-columns: repeat(7, minmax(min-content, 1fr));
    column-gap: 2px;
    overflow: auto hidden;
  }
  .preview-week button {
    position: relative;
    display: flex;
    flex-direction: column;
    align-items: center;
    gap: 2px;
    min-height: 72px;
    padding: 7px 1px;
    border: 0;
    background: none;
    color: inherit;
    font-size: var(--字号-微);
    line-height: 1.2;
  }
  .preview-week span {
    overflow-wrap: normal;
  }
  .preview-week strong {
    font-size: var(--字号-强调);
  }
  .preview-ring {
    position: absolute;
    inset: 0 auto 0 0;
    border-radius: 16px;
    background: var(--强调背景颜色);
  }
  .preview-pink {
    color: var(--主色调);
    font-weight: 700;
  }
  .preview-purple {
    color: var(--协议待办文字);
    font-weight: 700;
  }
  .preview-bottom {
    padding-top: 6px;
  }
`;

export const 看完再签 = () => 双语('先看今天，再看看这一周', 'Today first, then the week');

export async function 读取计划预览数据(用户id: string): Promise<计划预览数据 | null> {
  const { 协议 } = await 读取当前护肤计划(用户id);
  // Without a weekly plan there is nothing to lay out, so the guide and products are not
  // requested.
  if (!协议?.weeklyProtocol) return null;
  // Neither extra read can sink the preview: a rejected guide read becomes null here and the
  // product read already answers null on failure. Steps then lose their metadata or product names,
  // but the plan still shows.
  const [说明书, 装备] = await Promise.all([读取说明书(用户id, 协议.reportId).catch(() => null), 安静读取装备()]);
  return 整理预览数据(协议.weeklyProtocol, 说明书?.taskMeta, 装备?.assets ?? [], 取用户业务日期());
}

/**
 * A failed read and a missing weekly plan both come out as null, so callers handle them alike.
 */
export const 加载计划预览数据 = (用户id: string): Promise<计划预览数据 | null> =>
  读取计划预览数据(用户id).catch((错误: unknown) => {
    void 获得网页日志().error('加载计划预览数据失败', 错误);
    return null;
  });

function 创建当日标题(日期: string, 是今天: boolean): HTMLElement[] {
  const 别的日子 = 双语(`${计划星期标签(日期)}的安排`, `${写日期(日期, { weekday: 'long' })}'s plan`);
  return [
    创建元素('h2', { children: 是今天 ? 双语('今天的安排', "Today's plan") : 别的日子 }),
    段(计划日标签(日期), 'preview-muted'),
  ];
}

/**
 * Four empty rows stand in for steps whose number is not known yet.
 */
const 创建骨架栏 = (标题: string) =>
  块(
    'preview-column',
    创建元素('h3', { children: 标题 }),
    [1, 2, 3, 4].map(() => 块('preview-step', 创建元素('i'), 创建元素('i'))),
  );

const 创建步骤 = ({ 步骤名, 产品名, 图片, 兜底说法, 角色 }: 任务步骤) =>
  块('preview-step', 产品图片(图片, 类别配图(角色), 36), 块('', 粗(步骤名), 段(产品名 ?? 兜底说法, 'preview-muted')));

export function 创建早晚两栏(当天: 早晚 | null): HTMLElement {
  const 一栏 = (名称: string, 没有: string, 各步: 任务步骤[] | undefined) => {
    // Undefined means not loaded and gives the skeleton; an empty array means a loaded day with
    // nothing planned and gives the 没有 text.
    if (!各步) return 创建骨架栏(名称);
    const 几步 = 双语(`${各步.length}步`, `${各步.length} ${英文单复数(各步.length, 'step', 'steps')}`);
    const 内容 = 各步.length > 0 ? 各步.map(创建步骤) : 段(没有, 'preview-muted');
    return 块('preview-column', 创建元素('h3', { children: `${名称} · ${几步}` }), 内容);
  };
  return 块(
    'preview-columns',
    一栏(翻译固定文案('分组早上'), 双语('早上没有安排', 'Nothing this morning'), 当天?.早),
    一栏(翻译固定文案('分组晚上'), 双语('晚上没有安排', 'Nothing this evening'), 当天?.晚),
  );
}

/**
 * Places the highlight by measuring the chosen cell, so it depends on layout and has to run again
 * whenever the cells change size.
 */
export function 移动选中圈(
  { 日格组, 选中圈 }: { 日格组: HTMLElement[]; 选中圈: HTMLElement },
  序号: number,
  动画: boolean,
): void {
  const 格 = 日格组[序号];
  // A cell that is missing or not laid out has no width, and moving the ring then would shrink it
  // to nothing.
  if (!格?.offsetWidth) return;
  // The transition is set before the transform, because it decides whether that change slides or
  // jumps.
  选中圈.style.transition = 动画 && !偏好减少动效() ? `transform 260ms ${淡变缓动}` : 'none';
  选中圈.style.width = `${格.offsetWidth}px`;
  选中圈.style.transform = `translateX(${格.offsetLeft}px)`;
}

type 预览页配置 = { 数据: 计划预览数据 | null; 点击签下: () => void; 透明底?: boolean; 气泡文字?: string };

/**
 * Returns the page together with its parts and its state, so that a caller can animate the pieces
 * and supply the data afterwards. Nothing is attached to the document here.
 */
export function 创建计划预览页({ 数据, 点击签下, 透明底, 气泡文字 = 看完再签() }: 预览页配置) {
  // Kept in an object that is also returned: a caller may replace 数据 and 选中序号 and then call 画日子.
  // The closures below read the fields afresh each time.
  const 状态 = { 数据, 选中序号: 数据?.今天日序号 ?? 0 };
  // Wrapped in an object so the caller can switch it too. It blocks both choosing a day and
  // signing.
  const 允许点击 = { 值: true };
  // Before the data arrives, the seven cells count from today: index 0 is today and index 3 is
  // three days later. Once loaded, the plan's own dates take over.
  const 第几天 = (序号: number) => 状态.数据?.日期组[序号] ?? 业务日期偏移(取用户业务日期(), 序号);
  const 选一天 = (序号: number) => {
    // Choosing the selected day again would only restart the cross-fade with the same content.
    if (!允许点击.值 || 序号 === 状态.选中序号) return;
    状态.选中序号 = 序号;
    画日子(true);
    // 画日子 does not touch the columns, so they are swapped separately; a day without data gets
    // skeleton columns.
    交叉淡换(两栏槽, 创建早晚两栏(状态.数据?.各天[序号] ?? null));
  };
  // Redraws the heading, the seven cells and the ring from 状态. It is safe to repeat, since the
  // contents are replaced and the buttons themselves stay.
  const 画日子 = (动画 = false) => {
    今天块.replaceChildren(...创建当日标题(第几天(状态.选中序号), 状态.选中序号 === (状态.数据?.今天日序号 ?? 0)));
    // Cell, date and label share one index. The day number is cut from the date's tail, and Number
    // turns 05 into 5. Without data the label is undefined and that line stays empty.
    for (const [序号, 格] of 日格组.entries()) {
      const 标签 = 状态.数据?.标签组[序号];
      格.ariaPressed = String(序号 === 状态.选中序号);
      格.replaceChildren(
        创建元素('span', { children: 计划星期标签(第几天(序号)) }),
        粗(Number(第几天(序号).slice(8))),
        创建元素('span', {
          className: 标签?.色 === '紫' ? 'preview-purple' : 'preview-pink',
          children: 标签 && 双语(标签.文字.中文, 标签.文字.英文),
        }),
      );
    }
    // Comes last because new labels can change the cell widths that the ring is measured from.
    移动选中圈({ 日格组, 选中圈 }, 状态.选中序号, 动画);
  };
  const 签下 = () => {
    if (!允许点击.值) return;
    // Cleared before the callback runs, so a second tap cannot sign twice and the days stop
    // responding as well.
    允许点击.值 = false;
    点击签下();
  };

  // The buttons are created once; later redraws replace only what is inside them.
  const 日格组 = Array.from({ length: 7 }, (_, 序号) => 创建元素('button', { onclick: 点了(() => 选一天(序号)) }));
  const 选中圈 = 块('preview-ring');
  const 今天块 = 块('preview-today');
  // 数据 carries today's 早 and 晚 at its top level, so it can be passed as a day. Null gives two
  // skeleton columns.
  const 两栏 = 创建早晚两栏(数据);
  const 两栏槽 = 块('preview-slot', 两栏);
  const 分隔线 = 块('preview-line');
  // The ring comes before the cells, so the cells, which are positioned too, paint over it.
  const 一周块 = 块('preview-week', 选中圈, 日格组);
  const 卡 = 块(
    'preview-card',
    今天块,
    创建元素('div', { className: 'preview-scroll', tabIndex: 0, children: 两栏槽 }),
    分隔线,
    一周块,
  );
  const 卡包 = 块('preview-holder', 卡);
  const 页头 = 创建元素('h1', { children: 双语('你的七天计划', 'Your seven-day plan') });
  const Mirvo头 = 图片(素材地址('姿势', '竖食指'), 64);
  const 气泡 = 块('preview-bubble', 段(气泡文字));
  const 底部区 = 块(
    'preview-bottom',
    创建按钮(双语('签下这份计划', 'Sign this plan'), { 大小: '大', 通栏: true, onclick: 点了(签下) }),
  );
  const 页根 = 块(
    'preview',
    创建元素('style', { textContent: 预览样式 }),
    页头,
    块('preview-says', Mirvo头, 气泡),
    卡包,
    底部区,
  );
  // For a caller that fades the background in itself; otherwise the page would cover what lies
  // beneath at once.
  if (透明底) 页根.style.background = 'transparent';
  // The page is not in the document yet, so the ring has no width to measure and stays unplaced in
  // this pass.
  画日子();
  // The first report after the page is laid out places the ring; later ones keep it on its cell
  // when the width changes. No animation here, or the ring would trail behind a resize.
  new ResizeObserver(() => 移动选中圈({ 日格组, 选中圈 }, 状态.选中序号, false)).observe(一周块);
  return {
    页根,
    卡,
    卡包,
    页头,
    Mirvo头,
    气泡,
    今天块,
    两栏,
    两栏槽,
    分隔线,
    一周块,
    日格组,
    选中圈,
    底部区,
    状态,
    允许点击,
    画日子,
  };
}

/** 人签下以后答这一页，由调用的人拿走；没有可看的，就当看过了。 */
export async function 展示计划预览(宿主: HTMLElement | ShadowRoot, 用户id: string): Promise<HTMLElement | null> {
  const 数据 = await 加载计划预览数据(用户id);
  let 页根: HTMLElement | null = null;
  if (数据) {
    // The page's sign callback is this promise's resolve, so the function waits here until the
    // person signs.
    await new Promise<void>((点击签下) => {
      页根 = 宿主.appendChild(创建计划预览页({ 数据, 点击签下 }).页根);
      // Hidden until 淡入页面 has waited for the images and clears the property.
      页根.style.visibility = 'hidden';
      void 淡入页面(页根);
    });
  }
  // Reached after signing, or straight away when there was nothing to show; in that case the
  // answer is null.
  标记计划预览完成(用户id);
  return 页根;
}

/*
 * Shows a skin guide as a deck of cards, either read-only or as a draft that can be edited and
 * confirmed. 说明书文档 holds the current document plus the fold, focus and popup state, and 渲染 redraws
 * the cards, the open popup and the confirm button from them. Edits set a busy flag, render, await
 * the caller's function, store the document it returns and render again. Changing a verdict and
 * removing an agreement block each other through 修改中. 打开说明书全屏 parses an unknown document and puts
 * the read-only form in a full-screen layer.
 */
import { css, 创建元素 } from '../../../toolkit/base';
import type { 说明书 } from '../../../toolkit/contracts/guide-document';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 警告提示 } from '../../../toolkit/overlay/toast';
import { 双语, 格式化日期 } from '../../../toolkit/texts/pair';
import { 创建按钮 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 关闭交互层, 打开交互层 } from '../../shell/layers/interaction-layer';
import { 取用户业务日期 } from '../../shell/session/business-day';
import { 翻译固定文案 } from '../generation/texts';
import { 读出说明书 } from '../guide-records';
import { 期号文案 } from '../preview/texts';
import { 块, 打开说明书弹层, 段, 点了, 粗, type 说明书弹层 } from './blocks';
import { 卡片样式, 各章, 滚到卡片中间 } from './cards';
import { 卡片翻页器 } from './deck';
import { 本地化说明书日期 } from './labels';
import {
  创建术语标注器,
  创建箭头按钮,
  创建药丸按钮,
  type 折叠状态,
  状态药丸,
  type 说明书状态,
  零件样式,
} from './pieces';
import { 创建判决弹层内容, 创建用法建议区, 判决样式, type 改判决, type 改判决上下文 } from './verdicts';

const 看说明书样式 = css`
  .guide-screen {
    position: fixed;
    inset: 0;
    background: var(--背景颜色);
  }
  .guide-turn {
    display: flex;
    margin-top: auto;
    padding-top: 4px;
  }
  .guide-turn .guide-next {
    margin-left: auto;
    background: var(--主色调);
    color: var(--主色调文字);
  }
  .guide .guide-bubble {
    position: absolute;
    top: calc(var(--安全区顶部) + 56px);
    right: 16px;
    z-index: var(--层级-吸顶);
    box-shadow: var(--深阴影);
  }
  /* 不挡着急救提示。 */
  .guide:has(.guide-alert) .guide-bubble {
    top: calc(var(--安全区顶部) + 102px);
  }
  .guide-mascot + .guide-turn {
    margin-top: -12px;
  }
  .guide-alert {
    padding: 0 12px;
    border-radius: 16px;
    background: var(--提示出错底);
    font-size: var(--字号-说明);
  }
  .guide-alert > button {
    display: flex;
    align-items: center;
    gap: 6px;
    width: 100%;
    min-height: 40px;
    padding: 0;
    border: 0;
    background: none;
    color: inherit;
    font: inherit;
    text-align: start;
    cursor: pointer;
  }
  .guide-alert :is(svg, strong) {
    flex: none;
    color: var(--警示红);
  }
  .guide-alert > button > :last-child {
    margin-left: auto;
  }
  .guide-alert > div {
    padding-bottom: 10px;
  }
  .guide-alert > p {
    padding: 10px 0;
  }
`;

/**
 * Card index for each section that can be jumped to. Several sections share card 3, and card 4 is
 * present only when there is something to caution about.
 */
const 在哪张卡 = { 情况: 0, 原因: 1, 目标: 2, 怎么改善: 3, 流程: 3, 生活: 3, 补剂: 3, 约定: 3, 注意: 4 };
/**
 * 6 × 86,400,000 ms. Added to the creation time it gives the last day of a seven-day range:
 * created on the 1st, the range ends on the 7th.
 */
const 六天 = 518_400_000;

export type 说明书文档选项 = {
  只读: boolean;
  状态?: 说明书状态 | undefined;
  日期范围?: string | undefined;
  确认?: (() => unknown) | undefined;
  返回?: (() => void) | undefined;
  底部附加?: readonly Node[] | undefined;
  引导气泡文字?: string | undefined;
  过期横幅文字?: string | undefined;
  步骤id?: string | undefined;
  滚动到?: keyof typeof 在哪张卡 | undefined;
  改判决?: 改判决 | undefined;
  删约定?: ((agreementId: string) => Promise<说明书>) | undefined;
  /** 修改还在路上时不能确认，不然它排不进计划；确认按钮在外面的，靠这个知道。 */
  修改中?: ((在改: boolean) => void) | undefined;
};

function 创建急救横幅({ cautions: { emergency } }: 说明书): HTMLElement | null {
  if (emergency.length === 0) return null;
  const 预览 = 段(emergency[0], 'guide-one-line');
  const 全部 = 创建元素('div', { role: 'alert', hidden: true, children: emergency.map((行) => 段(行)) });
  const 头 = 创建元素('button', {
    ariaExpanded: 'false',
    children: [创建线条图标('alert', 16), 粗(双语('急救提示', 'Emergency')), 预览, 创建线条图标('chevron-down', 16)],
    onclick: 点了(() => {
      // The preview and the full list swap places. On the first click 全部.hidden is true, so the
      // preview hides, the list opens and ariaExpanded becomes "true". The preview must read the
      // old value before the next statement flips it.
      预览.hidden = 全部.hidden;
      全部.hidden = !全部.hidden;
      头.ariaExpanded = String(预览.hidden);
    }),
  });
  return 块('guide-alert', 头, 全部);
}

const 创建过期横幅 = (文字: string | undefined) =>
  文字
    ? 创建元素('div', {
        className: 'guide-alert guide-row',
        role: 'status',
        children: [创建线条图标('alert', 16), 段(文字, 'guide-grow')],
      })
    : null;

class 说明书文档 {
  readonly 根: HTMLElement;
  private readonly 选项: 说明书文档选项;
  private readonly 牌组: 卡片翻页器;
  private readonly 章节: typeof 各章;
  private readonly 折叠: 折叠状态 = {
    已开: new Set(['排表', '补缺']),
    // 牌组 is assigned later, in the constructor; the arrow function looks it up only when called.
    变化: () => this.牌组.更新全部提示(),
    元素表: new Map(),
  };
  private readonly 已展开步骤 = new Set<string>();
  private readonly 步骤定位表 = new Map<string, () => void>();
  private readonly 判决状态: 改判决上下文['状态'] = { 提交中: false, 提示: '', 选中步骤: undefined };
  private 说明书值: 说明书;
  private 弹层: (说明书弹层 & { 装备: string }) | null = null;
  private 删约定中 = false;
  private 确认中 = false;
  /**
   * Built once in the constructor; null when the guide is not editable or no 确认 was given.
   */
  private readonly 确认按钮: HTMLButtonElement | null;
  /** 重画前有焦点的那个；它被禁用的那一阵也记着。 */
  private 焦点: string | undefined;
  private 引导气泡: HTMLElement | null = null;

  constructor(说明书: 说明书, 选项: 说明书文档选项) {
    this.选项 = 选项;
    this.说明书值 = 本地化说明书日期(说明书, 取用户业务日期());
    const { periodNumber: 期, createdAt, status, cautions, expectations } = 说明书;
    // The fifth card is kept only if at least one caution list or the expectations has a line.
    const 显示注意卡 = [...Object.values(cautions), expectations].some((行们) => 行们.length > 0);
    this.章节 = 各章.slice(0, 显示注意卡 ? 5 : 4);
    const 范围 =
      选项.日期范围 ??
      [createdAt, createdAt + 六天]
        .map((时刻) => 格式化日期(new Date(时刻), { month: 'short', day: 'numeric' }))
        .join('—');
    // Needs 选项 and 说明书值 already set, because 可改 reads both, and must exist before the deck that
    // receives it.
    this.确认按钮 = this.创建确认按钮();
    this.牌组 = new 卡片翻页器({
      标题: 选项.只读 ? 双语(`第 ${期} 期皮肤说明书`, `Skin guide No. ${期}`) : 翻译固定文案('皮肤说明书'),
      副标题: 选项.只读 ? 范围 : `${期号文案(期)} · ${范围}`,
      返回: 选项.返回,
      头右侧: 选项.只读 ? 状态药丸(选项.状态 ?? (status === 'accepted' ? '执行中' : '草稿')) : null,
      首卡上方: [创建过期横幅(选项.过期横幅文字), 创建急救横幅(this.说明书值), this.创建变化入口()],
      卡片: this.章节.map(({ 图标, 名称 }) => ({ 图标, 名称: 双语(...名称) })),
      常驻确认: this.确认按钮,
      底部附加: 选项.底部附加,
      // The hint bubble goes away once the reader leaves the first card; index 0 keeps it.
      翻页后: (序号) => 序号 > 0 && this.引导气泡?.remove(),
    });
    this.根 = this.牌组.根;
    this.根.prepend(创建元素('style', { textContent: 零件样式 + 卡片样式 + 判决样式 + 看说明书样式 }));
    this.渲染();
    // Runs after the constructor has returned, so the caller has had a chance to attach the root
    // before anything scrolls.
    if (选项.步骤id || 选项.滚动到) setTimeout(() => this.定位(), 120);
    // The bubble jumps to card 4, so it is made only when that card exists.
    if (选项.引导气泡文字 && 显示注意卡) {
      this.引导气泡 = 创建按钮(选项.引导气泡文字, {
        大小: '小',
        className: 'guide-bubble',
        onclick: 点了(() => this.牌组.跳到(4, true)),
      });
      this.根.prepend(this.引导气泡);
    }
  }

  /**
   * Read afresh on each use: if an edit returns a document that is no longer a draft, the next
   * render drops the editing controls.
   */
  private get 可改(): boolean {
    return !this.选项.只读 && this.说明书值.status === 'draft';
  }

  /**
   * One flag for both kinds of edit, so neither can start while the other is on its way.
   */
  private get 修改中(): boolean {
    return this.删约定中 || this.判决状态.提交中;
  }

  private 创建确认按钮(): HTMLButtonElement | null {
    const { 确认 } = this.选项;
    if (!this.可改 || !确认) return null;
    return 创建按钮(双语('确认，排成护肤计划', 'Confirm & build my plan'), {
      通栏: true,
      onclick: 点了(async () => {
        // Ignores further presses until the running confirmation settles, whether it succeeds or
        // fails.
        if (this.确认中) return;
        this.确认中 = true;
        try {
          await 确认();
        } finally {
          this.确认中 = false;
        }
      }),
    });
  }

  private 创建变化入口(): HTMLElement | null {
    const { changesFromLast: 变化们 = [] } = this.说明书值;
    if (变化们.length === 0) return null;
    const 打开变化弹层 = () =>
      打开说明书弹层(
        this.根,
        双语('和上一期比，这次改了什么', 'What changed since last plan'),
        变化们.map((变化) => 段(变化, 'guide-tile')),
      );
    return 创建药丸按钮(
      双语('和上一期比改了什么', 'What changed vs last plan'),
      打开变化弹层,
      'chevron-right',
      'var(--主色调)',
    );
  }

  private 定位(): void {
    const { 步骤id = '', 滚动到 } = this.选项;
    const 找到步骤 = this.步骤定位表.get(步骤id);
    // A step found by id wins over 滚动到.
    const 位置 = 找到步骤 ? '流程' : 滚动到;
    if (!位置) return;
    // Clamped for guides without the last card: 注意 asks for 4, but with four chapters it lands on
    // 3.
    this.牌组.跳到(Math.min(在哪张卡[位置], this.章节.length - 1), false);
    找到步骤?.();
    if (!this.折叠.元素表.has(位置)) return;
    this.折叠.已开.add(位置);
    this.渲染();
    // Looked up inside the timer, because the render just before may have registered a new element
    // for this section.
    setTimeout(() => 滚到卡片中间(this.折叠.元素表.get(位置)), 80);
  }

  private 渲染(): void {
    const { 说明书值: 说明书, 折叠, 已展开步骤, 步骤定位表, 选项, 根 } = this;
    const 有焦点的 = 根.querySelector<HTMLElement>(':focus');
    // Noted before the cards are replaced. When nothing has focus the earlier key is kept, so a
    // button disabled during a save can regain focus later.
    if (有焦点的) this.焦点 = 有焦点的.dataset.focus;
    const 环境 = {
      ...{ 说明书, 折叠, 已展开步骤, 步骤定位表 },
      术语: 创建术语标注器(说明书.glossary, 根),
      用法建议: 创建用法建议区(说明书, this.可改 && Boolean(选项.改判决), (id) => this.打开改成弹层(id)),
      删约定: this.可改 && 选项.删约定 ? { 进行中: this.修改中, 删: (id: string) => void this.删除约定(id) } : null,
    };
    for (const [序号, { 画 }] of this.章节.entries()) this.牌组.设卡内容(序号, [画(环境), this.创建翻页行(序号)]);
    this.刷新弹层();
    if (this.确认按钮) this.确认按钮.disabled = this.修改中;
    选项.修改中?.(this.修改中);
    // Last, since the element to focus exists only after the cards and popup are redrawn.
    this.还原焦点();
  }

  private 还原焦点(焦点 = this.焦点): void {
    // CSS.escape lets ids with special characters work in the selector. If no element carries the
    // key, nothing happens.
    if (焦点) this.根.querySelector<HTMLElement>(`[data-focus="${CSS.escape(焦点)}"]`)?.focus({ preventScroll: true });
  }

  private 创建翻页行(序号: number): HTMLElement {
    const 去 = (方向: -1 | 1) => {
      // Outside the range there is no chapter, so the first card gets no back arrow and the last
      // no forward arrow.
      const 那一章 = this.章节[序号 + 方向];
      return 那一章 && 创建箭头按钮(双语(...那一章.名称), 方向, () => this.牌组.翻一页(方向));
    };
    return 块('guide-turn', 去(-1), 去(1));
  }

  private 打开改成弹层(装备: string): void {
    // 一次只改一样：两个回答谁先到说不准，旧的会盖掉新的。
    if (this.修改中) return;
    this.弹层?.关闭();
    // Clears what the previous popup left, so its error or picked step does not show up for
    // another item.
    Object.assign(this.判决状态, { 提示: '', 选中步骤: undefined });
    const 关了 = () => {
      // Compared by identity, so a popup closing late cannot clear the reference to a newer one.
      if (this.弹层 === 弹层) this.弹层 = null;
      // 打开它的那个按钮可能已经重画过，浏览器还不回去。
      this.还原焦点(`verdict-${装备}`);
    };
    // Opened empty; 刷新弹层 then fills it with the same code that later renders use.
    const 弹层: 说明书弹层 & { 装备: string } = { ...打开说明书弹层(this.根, '', [], 关了), 装备 };
    this.弹层 = 弹层;
    this.刷新弹层();
  }

  private 刷新弹层(): void {
    const { 弹层 } = this;
    // Looked up by id each time, because an edit replaces the whole document. If the item is no
    // longer listed, the popup keeps its last content.
    const 条目 = this.说明书值.assetVerdicts.find(({ assetId }) => assetId === 弹层?.装备);
    if (!弹层 || !条目) return;
    const 上下文: 改判决上下文 = {
      改判决: this.可改 ? this.选项.改判决 : undefined,
      状态: this.判决状态,
      设说明书: (新的) => this.设说明书(新的),
      收起装备: 弹层.关闭,
      渲染: () => this.渲染(),
    };
    弹层.换内容(条目.name, 创建判决弹层内容(条目, 上下文));
  }

  private 设说明书(说明书: 说明书): void {
    // Only stores the document, with dates localised as in the constructor; callers must render
    // afterwards.
    this.说明书值 = 本地化说明书日期(说明书, 取用户业务日期());
  }

  private async 删除约定(id: string): Promise<void> {
    if (!this.选项.删约定 || this.修改中) return;
    this.删约定中 = true;
    this.渲染();
    // Moves focus to the section's fold control, as the pressed delete button may not survive the
    // edit. The render in finally then picks it up as the current focus.
    this.还原焦点('fold-约定');
    try {
      this.设说明书(await this.选项.删约定(id));
    } catch (错误) {
      void 获得网页日志().error('删除约定失败', 错误);
      警告提示(双语('没删成，请稍后再试。', 'Could not remove it. Please try again.'));
    } finally {
      this.删约定中 = false;
      this.渲染();
    }
  }
}

/** 撑满放它的那个元素。弹层都经过交互层，所以用不着导航。 */
export const 创建说明书视图 = (_导航: unknown, 说明书: 说明书, 选项: 说明书文档选项): HTMLElement =>
  new 说明书文档(说明书, 选项).根;

/** 读不懂的不给人看，说一声。 */
export function 解析说明书(文档: unknown): 说明书 | null {
  const 说明书 = 读出说明书(文档);
  if (说明书) return 说明书;
  警告提示(翻译固定文案('这份皮肤说明书打不开，请稍后再试。'));
  return null;
}

export function 打开说明书全屏(
  导航: unknown,
  宿主: HTMLElement | ShadowRoot,
  文档: unknown,
  选项: Partial<说明书文档选项> = {},
  底部附加: readonly Node[] = [],
): void {
  const 说明书 = 解析说明书(文档);
  // Parsing comes first, so an unreadable document gives its message even if a guide is already
  // open. A second screen is never stacked in the same host.
  if (!说明书 || 宿主.querySelector('.guide-screen')) return;
  // 只读, 底部附加 and 返回 follow the spread and override the same keys in 选项. 层 is declared below, which
  // works because 返回 reads it only when called.
  const 视图 = 创建说明书视图(导航, 说明书, { ...选项, 只读: true, 底部附加, 返回: () => 关闭交互层(层) });
  const 层: HTMLElement = 创建元素('div', {
    className: 'guide-screen',
    ariaLabel: 翻译固定文案('皮肤说明书'),
    children: 视图,
  });
  打开交互层(宿主, 层, 层, 'detail');
}

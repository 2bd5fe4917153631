/*
 * Offers to dress 绒豆 in the look that comes with a newly obtained figure. 准备 looks the figure up
 * and fills in the headings, 进出 then decides whether the panel takes the screen, and 每帧 and 穿上 act
 * on what those two stored. Calling 进出 before 准备 leaves the panel hidden, because no look is known
 * yet. The owner supplies the button actions.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { css, 创建元素, 块 } from '../../../toolkit/base';
import { 绒豆键 } from '../../../toolkit/contracts/collectibles';
import { 列出全部造型, type 造型项 } from '../../../toolkit/contracts/looks';
import { 双语 } from '../../../toolkit/texts/pair';
import { 填绒豆名字 } from '../../shell/data/mascot-name';
import { 翻译固定文案 } from '../boxes/texts';
import type { 导演接口 } from '../scene/types';

/**
 * The panel lets pointer events through, and its buttons take them back once 显示 is set. Its
 * entrance uses the 结果冒出 keyframes from the shared unbox styles, with --升起 setting the 14px rise;
 * those styles also hide the panel without 显示.
 */
export const 穿搭样式 = css`
  .穿搭底 {
    position: absolute;
    inset: 0;
    background: radial-gradient(90% 55% at 50% 40%, #fffaf6, #fde6ea 62%, #ecd9f4);
    opacity: 0;
    transition: opacity 0.8s;
  }
  .穿搭 .穿搭底 {
    opacity: 1;
  }
  .穿搭 :is(.星空, .光束, .光晕) {
    opacity: 0 !important;
    transition: opacity 0.6s;
  }
  .穿搭 .关闭 {
    background: rgba(74, 48, 64, 0.08);
    color: #4a3040;
  }
  .穿搭面板 {
    position: absolute;
    right: 0;
    bottom: calc(var(--安全区底部) + 22px);
    left: 0;
    z-index: 3;
    display: grid;
    max-width: 440px;
    margin: 0 auto;
    padding: 0 24px;
    color: #4a3040;
    pointer-events: none;
    --升起: 14px;
    animation: 结果冒出 0.7s;
  }
  .穿搭白绒豆 {
    position: absolute;
    right: 7%;
    bottom: calc(100% + 18px);
    width: 30%;
    max-width: 130px;
  }
  /* 矮屏上它和手办一样高，会挡住手办拿着的东西。 */
  @media (max-height: 720px) {
    .穿搭白绒豆 {
      right: 2%;
      bottom: 100%;
      width: 22%;
    }
  }
  .穿搭名 {
    margin: 0;
    font-size: var(--字号-大题);
    line-height: var(--行高-紧凑);
  }
  .穿搭系列,
  .穿搭说明 {
    margin: 4px 0 0;
    color: #7a5a6e;
    font-size: var(--字号-说明);
  }
  .穿搭系列 {
    color: #b03a68;
    font-weight: 600;
  }
  .穿搭主钮,
  .穿搭次钮 {
    min-height: 44px;
    border-radius: 26px;
    font-size: var(--字号-舒展);
    font-weight: 600;
  }
  .穿搭面板.显示 button {
    pointer-events: auto;
  }
  .根 .穿搭主钮 {
    min-height: 50px;
    margin: 14px 0 4px;
    background: #c93f74;
    color: #fff;
    box-shadow: 0 8px 20px rgba(201, 63, 116, 0.28);
  }
`;

/** 刚得到的玩偶带着一身装扮时，问一声要不要给绒豆穿上。 */
export class 穿搭面板 {
  readonly 底 = 创建元素('div', { className: '穿搭底' });
  readonly 元素: HTMLElement;
  private readonly 根: HTMLElement;
  private readonly 名 = 创建元素('h1', { className: '穿搭名' });
  private readonly 系列 = 创建元素('p', { className: '穿搭系列' });
  private readonly 按钮们: HTMLButtonElement[];
  private 造型: 造型项 | null = null;
  private 在屏上 = false;

  constructor(根: HTMLElement, { 穿上, 先放进展柜 }: { 穿上(): void; 先放进展柜(): void }) {
    this.根 = 根;
    this.按钮们 = [
      创建元素('button', {
        className: '穿搭主钮',
        children: 填绒豆名字(翻译固定文案('拆盒给绒豆穿上')),
        onclick: 穿上,
      }),
      创建元素('button', {
        className: '穿搭次钮',
        children: 翻译固定文案('拆盒先放进展柜'),
        onclick: 先放进展柜,
      }),
    ];
    this.元素 = 块('穿搭面板', [
      创建元素('img', { className: '穿搭白绒豆', src: 素材地址('绒豆', '问候'), alt: '', draggable: false }),
      this.名,
      this.系列,
      创建元素('p', { className: '穿搭说明', children: 填绒豆名字(翻译固定文案('拆盒穿搭说明')) }),
      this.按钮们,
    ]);
  }

  /** 后面还有盒子等着时不打岔。 */
  准备(系列id: string, 绒豆id: string, 还要继续: boolean): void {
    const 键 = 绒豆键(系列id, 绒豆id);
    // A figure without a matching outfit, or a box with more to follow, leaves null, which clears
    // any look kept from an earlier call.
    this.造型 = (!还要继续 && 列出全部造型().find((造型) => 造型.装扮 && 造型.绒豆键 === 键)) || null;
    if (!this.造型) return;
    this.名.textContent = 双语(this.造型.中文名, this.造型.英文名);
    this.系列.textContent = 双语(this.造型.系列中文名, this.造型.系列英文名);
  }

  /** 答面板是不是占了屏幕。 */
  进出(显示: boolean, 降级中: boolean): boolean {
    // The flat fallback wins: passing true for 降级中 takes the panel down whatever 显示 says.
    this.在屏上 = 显示 && this.造型 !== null && !降级中;
    this.根.classList.toggle('穿搭', this.在屏上);
    this.元素.classList.toggle('显示', this.在屏上);
    return this.在屏上;
  }

  每帧({ 舞台 }: 导演接口): void {
    if (!this.在屏上) return;
    // Set again on each frame while the panel is up, so the stage stays hidden even if something
    // turns it back on.
    舞台.展示台.visible = false;
    舞台.地光.visible = false;
  }

  设置忙(忙: boolean): void {
    for (const 按钮 of this.按钮们) 按钮.disabled = 忙;
  }

  async 穿上(): Promise<boolean> {
    if (!this.造型) return false;
    // Imported on demand, so this module does not pull in the pet code up front.
    const { 换造型 } = await import('../../nest/pet/writes');
    return 换造型(this.造型.id);
  }
}

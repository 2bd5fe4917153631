/*
 * Lets bubbles with short lines rise from the dolls' heads, at most two at a time. 开始 runs a chain
 * of timeouts; each picks a free head and a line that fits, looks for a place clear of obstacles
 * and creates the bubble. 更新位置 then keeps the bubbles near their heads and must be called again
 * when dolls move. 活动气泡 is shared by these steps: it limits the count, gives one bubble per head
 * and lets 暂停 remove everything with its timers.
 */
import { css, 创建元素 } from '../../../../toolkit/base';
import { 选择语言文案 } from '../../../../toolkit/texts';
import { 夹, 插值 } from '../../scene/math';
import type { 头顶 } from '../stage/renderer';
import { 写位置 } from '../write-style';
import { 估算行数, 收拢空白, 气泡台词, type 气泡记忆, type 语言, 语言常数 } from './lines';
import { type 位置, 找位置, type 气泡大小, 气泡矩形, 留白, 计算障碍, type 说话者 } from './placement';

/**
 * 内边 is also the text's left offset and part of the cloud size, so CSS and measuring must use the
 * same value.
 */
const [字号, 内边] = [12, 13];

export const 气泡样式 = css`
  .气泡层 {
    font-size: ${字号}px;
    font-weight: 600;
    line-height: calc(4 / 3);
  }
  .气泡,
  .气泡云朵,
  .气泡云朵 svg,
  .气泡点 {
    position: absolute;
    top: 0;
    left: 0;
  }
  .气泡云朵 {
    will-change: transform;
  }
  .气泡云朵 svg {
    width: 100%;
    height: 100%;
    overflow: visible;
    fill: var(--气泡色);
    filter: drop-shadow(0 2px 4px rgba(50, 20, 70, 0.28));
  }
  .气泡文字 {
    position: absolute;
    top: calc(41% + 1px);
    left: ${内边}px;
    display: -webkit-box;
    overflow: hidden;
    -webkit-box-orient: vertical;
    color: var(--展柜-气泡文字);
    overflow-wrap: anywhere;
    text-align: center;
    text-wrap: balance;
    transform: translateY(-50%);
  }
  .气泡点 {
    width: var(--点径);
    height: var(--点径);
    margin: calc(var(--点径) / -2);
    border-radius: 50%;
    background: var(--气泡色);
    box-shadow: 0 1px 3px rgba(50, 20, 70, 0.3);
  }
  .气泡点大 {
    --点径: 8px;
  }
  .气泡点小 {
    --点径: 4.5px;
  }
`;

const 云朵轮廓 =
  'M27 13C31-3 54-5 62 8C72-6 99-5 108 11C124-2 156 8 142 31C164 28 166 68 139 67C133 79 110 82 100 76C90 83 64 83 55 75C42 81 16 77 18 60C-5 60-5 25 19 27C8 20 15 9 27 13Z';

export type 气泡布局 = { 比例(): number; 层宽(): number; 顶部限位(): number };
type 气泡 = 位置 &
  气泡大小 & { 编号: string; 元素: HTMLElement; 云朵: HTMLElement; 点: HTMLElement[]; 已定位: boolean; 到期?: number };

function 创建云朵图(): SVGElement {
  const 名字空间 = 'http://www.w3.org/2000/svg';
  const [图, 轮廓] = [document.createElementNS(名字空间, 'svg'), document.createElementNS(名字空间, 'path')];
  图.setAttribute('viewBox', '0 0 160 84');
  // Stretches the one outline to whatever width and height the cloud gets.
  图.setAttribute('preserveAspectRatio', 'none');
  图.setAttribute('aria-hidden', 'true');
  轮廓.setAttribute('d', 云朵轮廓);
  图.append(轮廓);
  return 图;
}

/** 玩偶头上一朵一朵冒出来的话，同时最多两朵。 */
export class 展柜记忆气泡 {
  private readonly 层: HTMLElement;
  private readonly 布局: 气泡布局;
  private readonly 取头顶: () => 头顶[];
  private readonly 减少动态: boolean;
  private readonly 随机: () => number;
  private readonly 语言 = 选择语言文案<语言>(
    () => 'zh',
    () => 'en',
  );
  private readonly 台词: 气泡台词;
  private readonly 尺子 = 创建元素('canvas').getContext('2d');
  private readonly 活动气泡 = new Map<string, 气泡>();
  private 定时器: number | undefined;

  constructor(
    层: HTMLElement,
    布局: 气泡布局,
    取头顶: () => 头顶[],
    默认文字: readonly string[],
    减少动态: boolean,
    随机: () => number = Math.random,
  ) {
    this.层 = 层;
    this.布局 = 布局;
    this.取头顶 = 取头顶;
    this.减少动态 = 减少动态;
    this.随机 = 随机;
    this.台词 = new 气泡台词(this.语言, 默认文字, 随机);
  }

  设置记忆(记忆们: readonly 气泡记忆[]): void {
    this.台词.设置记忆(记忆们);
  }

  开始(): void {
    // A running chain is left alone; a second one would escape 暂停, which knows one timer.
    if (this.定时器 === undefined) this.安排下一个(900);
  }

  暂停(): void {
    clearTimeout(this.定时器);
    this.定时器 = undefined;
    for (const 气泡 of this.活动气泡.values()) this.移除(气泡);
  }

  更新位置(): void {
    if (this.活动气泡.size === 0 || this.层.hidden) return;
    const 头们 = this.取头顶();
    const 要避开 = 计算障碍(头们, this.布局.比例());
    const 边界 = this.取边界();
    for (const 气泡 of this.活动气泡.values()) {
      const 头 = 头们.find(({ id }) => id === 气泡.编号);
      // A bubble whose head is gone stays where it was until its time ends.
      if (!头) continue;
      const 谁 = this.换成像素(头);
      const 目标 = 找位置(气泡, 谁, 要避开, 边界);
      // 减少动态时没有下一帧，只能一步到位。
      const 跟上 = 气泡.已定位 && !this.减少动态 ? 0.3 : 1;
      气泡.偏移x = 插值(气泡.偏移x, 目标.偏移x, 跟上);
      气泡.抬高 = 插值(气泡.抬高, 目标.抬高, 跟上);
      气泡.在下方 = 目标.在下方;
      气泡.已定位 = true;
      // The box is taken where the bubble really is, not at its target, and joins the obstacles so
      // the next bubble keeps clear of it.
      const 框 = 气泡矩形(气泡, 谁, 气泡, 边界.层宽);
      要避开.push(框);
      const [左, 上, 右, 下] = 框;
      写位置(气泡.云朵, 左, 上, 1);
      // The tail starts within the middle half of the cloud: 左 100 and 云宽 80 allow 120 to 160, so
      // a speaker at 110 gets 120.
      const 根x = 夹(谁.x, 左 + 气泡.云宽 / 4, 右 - 气泡.云宽 / 4);
      const [根y, 梢y] = 气泡.在下方 ? [上 + 留白, 谁.脚 + 留白] : [下 - 留白, 谁.头 - 留白];
      for (const [序, 点] of 气泡.点.entries()) {
        const 几成 = 序 === 0 ? 0.3 : 0.72;
        写位置(点, 插值(根x, 谁.x, 几成), 插值(根y, 梢y, 几成), 1);
      }
    }
  }

  private 取边界() {
    return { 层宽: this.布局.层宽(), 顶部限位: this.布局.顶部限位() };
  }

  private 换成像素({ x, y, 高 }: Pick<头顶, 'x' | 'y' | '高'>): 说话者 {
    const k = this.布局.比例();
    return { x: x * k, 头: y * k, 脚: (y + 高) * k };
  }

  private 安排下一个(毫秒: number): void {
    this.定时器 = window.setTimeout(() => {
      // The next turn, 2.6 to 4.2 seconds away, is booked first, so a turn that shows nothing does
      // not end the chain.
      this.安排下一个(2600 + 1600 * this.随机());
      this.显示一个();
    }, 毫秒);
  }

  private readonly 文字宽度 = (文字: string): number => this.尺子?.measureText(文字).width ?? 文字.length * 字号;

  private 显示一个(): void {
    // 藏着的时候摆不了位置，也没有人看。
    if (this.活动气泡.size >= 2 || this.层.hidden) return;
    // 系统可以把字放大：照画出来的量。
    const { fontWeight, fontSize, fontFamily, lineHeight } = getComputedStyle(this.层);
    // Must be set before any measuring: 文字宽度 reads the font from this context.
    if (this.尺子) this.尺子.font = `${fontWeight} ${fontSize} ${fontFamily}`;
    const 边界 = this.取边界();
    const { 最大宽度占柜宽, 最多行数 } = 语言常数[this.语言];
    const 最宽 = Math.round(0.923 * 边界.层宽 * 最大宽度占柜宽);
    const 数行 = (文字: string) => 估算行数(文字, 最宽 - 2 * 内边, this.文字宽度);
    const 放得下 = (文字: string) => 数行(文字) > 0 && 数行(文字) <= 最多行数;
    const 头们 = this.取头顶();
    const 要避开 = 计算障碍(头们, this.布局.比例());
    for (const 气泡 of this.活动气泡.values()) {
      const 头 = 头们.find(({ id }) => id === 气泡.编号) ?? { x: 0, y: 0, 高: 0 };
      要避开.push(气泡矩形(气泡, this.换成像素(头), 气泡, 边界.层宽));
    }
    // filter gives a new array, so shuffling in place does not reorder what 取头顶 returned.
    for (const 头 of this.洗牌(头们.filter(({ id }) => !this.活动气泡.has(id)))) {
      // Up to three lines are tried per head; an empty text skips to the next head.
      for (let 次 = 0; 次 < 3; 次 += 1) {
        const 文字 = 收拢空白(this.台词.选文字(头.id, 放得下));
        if (!文字) break;
        const 行数 = 数行(文字);
        // A single line measuring 70.2 gives 71 + 26 = 97, and a very short one still gets 56;
        // longer texts take 最宽.
        const 云宽 = 行数 === 1 ? Math.max(56, Math.ceil(this.文字宽度(文字)) + 2 * 内边) : 最宽;
        // Two lines of 16 px give 32 + 26 = 58.
        const 大小 = { 云宽, 云高: Number.parseFloat(lineHeight) * 行数 + 2 * 内边 };
        if (找位置(大小, this.换成像素(头), 要避开, 边界).有效) return this.冒出(头, 文字, 行数, 大小);
      }
    }
  }

  private 洗牌(头们: 头顶[]): 头顶[] {
    for (let 序 = 头们.length - 1; 序 > 0; 序 -= 1) {
      const 换 = Math.floor(this.随机() * (序 + 1));
      [头们[序], 头们[换]] = [头们[换] as 头顶, 头们[序] as 头顶];
    }
    return 头们;
  }

  private 冒出({ id, 种类 }: 头顶, 文字: string, 行数: number, { 云宽, 云高 }: 气泡大小): void {
    const 字 = 创建元素('span', {
      className: '气泡文字',
      style: {
        width: `${云宽 - 2 * 内边}px`,
        webkitLineClamp: 语言常数[this.语言].最多行数,
        whiteSpace: 行数 === 1 ? 'nowrap' : undefined,
      },
      children: 文字,
    });
    const 云朵 = 创建元素('div', {
      className: '气泡云朵',
      style: { width: `${云宽}px`, height: `${云高}px` },
      children: [创建云朵图(), 字],
    });
    const 点 = ['气泡点 气泡点大', '气泡点 气泡点小'].map((类名) => 创建元素('div', { className: 类名 }));
    const 元素 = 创建元素('div', {
      className: '气泡',
      role: 'status',
      style: { '--气泡色': 种类 === '初始' ? 'var(--展柜-气泡淡紫)' : 'var(--展柜-气泡奶橘)' },
      children: [云朵, 点],
    });
    const 气泡: 气泡 = { 编号: id, 元素, 云朵, 点, 云宽, 云高, 偏移x: 0, 抬高: 0, 在下方: false, 已定位: false };
    // Registered and attached first, because 更新位置 walks 活动气泡 and would miss it otherwise.
    this.活动气泡.set(id, 气泡);
    this.层.append(元素);
    this.更新位置();
    const 入场 = { duration: 380, easing: 'ease-out' };
    元素.animate({ opacity: [0, 1] }, 入场);
    // 叠在位置上面，它才能一边长大一边跟着走。
    if (!this.减少动态) 云朵.animate({ transform: ['scale(0.88)', 'scale(1)'] }, { ...入场, composite: 'add' });
    气泡.到期 = window.setTimeout(() => this.淡出并移除(气泡), 4200 + 2000 * this.随机());
  }

  private 淡出并移除(气泡: 气泡): void {
    const 淡出 = { duration: 420, easing: 'ease-in', fill: 'forwards' } as const;
    气泡.元素.animate({ opacity: [1, 0] }, 淡出);
    // Reusing 到期 lets 暂停 cancel the fade as well; until removal the bubble still counts towards
    // the two.
    气泡.到期 = window.setTimeout(() => this.移除(气泡), 淡出.duration);
  }

  private 移除(气泡: 气泡): void {
    clearTimeout(气泡.到期);
    this.活动气泡.delete(气泡.编号);
    气泡.元素.remove();
  }
}

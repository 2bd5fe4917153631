/*
 * Shows how far a round of the assistant has got, as a bar while it works, a capsule once text
 * arrives or it ends, and a list of steps when opened. Snapshots come in through 更新, and 本机收尾
 * closes the round locally without waiting for one. Both lead to 渲染, which redraws the card from
 * the stored state and restarts its timers. 销毁 is final: it stops the timers and later updates are
 * ignored.
 */
import { css, 创建元素, type 子内容 } from '../../../toolkit/base';
import type { 步骤种类, 聊天步骤, 聊天进度状态, 轮次状态 } from '../../../toolkit/contracts/api/chat';
import { 获得当前语言, type 语言 } from '../../../toolkit/contracts/language';
import { 双语, 英文单复数 } from '../../../toolkit/texts';
import { 过程状态词条 } from '../../../toolkit/texts/tables/chat-progress';
import { 创建线条图标, type 线条图标名 } from '../../shell/kit/line-icons';
import type { 对话语气 } from '../../shell/session/tone';
import { 画圆环 } from '../actions/pieces';
import { 按语言 } from '../actions/rules';
import { 翻译固定文案 } from './texts';

export const 过程卡样式 = css`
  .chat-progress {
    position: relative;
    z-index: 1;
  }
  .chat-progress[data-form="胶囊"] {
    justify-self: start;
    margin: 0 0 -17px 18px;
  }
  .chat-progress-face {
    display: flex;
    align-items: center;
    gap: 10px;
    width: 100%;
    min-height: 46px;
    padding: 0 14px 0 8px;
    border: 1px solid var(--边框颜色);
    border-radius: 24px;
    background: var(--卡片背景颜色);
    color: var(--次要文字颜色);
    font-size: var(--字号-说明);
    font-variant-numeric: tabular-nums;
    text-align: left;
    white-space: nowrap;
    -webkit-user-select: none;
    user-select: none;
  }
  [data-form="胶囊"] > .chat-progress-face {
    gap: 2px;
    min-height: 26px;
    padding: 0 6px 0 10px;
  }
  .chat-progress[data-form="展开"] {
    border: 1px solid var(--边框颜色);
    border-radius: 24px;
    background: var(--卡片背景颜色);
  }
  [data-form="展开"] > .chat-progress-face {
    padding-left: 18px;
    border: 0;
  }
  .chat-progress-label {
    flex: 1;
    min-width: 0;
    overflow: hidden;
    color: var(--文字颜色);
    font-size: var(--字号-正文);
    font-weight: 500;
    text-overflow: ellipsis;
  }
  .chat-progress-ring {
    display: grid;
    flex: none;
    place-items: center;
    color: var(--首页强调);
    font-size: 10px;
    font-weight: 600;
  }
  .chat-progress-ring > * {
    grid-area: 1 / 1;
  }
  .chat-steps {
    display: grid;
    gap: 14px;
    margin: 0;
    padding: 0 14px 16px 18px;
    list-style: none;
  }
  .chat-steps li {
    position: relative;
    display: flex;
    align-items: center;
    gap: 10px;
    color: var(--次要文字颜色);
  }
  .chat-steps li:not(:last-child)::after {
    content: "";
    position: absolute;
    top: calc(100% + 2px);
    left: 8.25px;
    width: 1.5px;
    height: 10px;
    background: color-mix(in srgb, var(--肤质记录七天字) 30%, transparent);
  }
  .chat-step-state {
    display: grid;
    place-items: center;
    width: 20px;
    color: var(--肤质记录七天字);
  }
  .chat-step-state[data-state="failed"] {
    color: var(--错误颜色);
  }
`;

const 过程步骤表: Record<步骤种类, [图标: 线条图标名, 中文: string, 英文: string]> = {
  读档案: ['document', '翻看你的档案', 'Reading your profile'],
  查计划: ['list', '查看护肤计划', 'Checking your plan'],
  查饮食: ['apple', '查看饮食记录', 'Checking your meals'],
  查装备: ['drop', '查看护肤架', 'Checking your shelf'],
  查记忆: ['sparkle', '回想聊过的事', 'Recalling past chats'],
  改数据: ['edit', '更新你的记录', 'Updating your records'],
  写回复: ['bubble', '写下回复', 'Writing a reply'],
};

function 步骤外观(种类: string): { 图标: 线条图标名; 文字: string } {
  // A step kind missing from the table gets a general icon and text. hasOwn keeps inherited names
  // such as toString from counting as entries.
  if (!Object.hasOwn(过程步骤表, 种类)) return { 图标: 'sparkle', 文字: 翻译固定文案('过程正在组织回答') };
  const [图标, 中文, 英文] = 过程步骤表[种类 as 步骤种类];
  return { 图标, 文字: 双语(中文, 英文) };
}

/**
 * The phrases belonging to a tone are found by its name inside their keys, so a new phrase joins
 * in through its key alone.
 */
const 状态短句们 = (语气: 对话语气) =>
  (Object.keys(过程状态词条) as (keyof typeof 过程状态词条)[]).filter((键) => 键.includes(语气));

/** 随便挑一句，只是不连着说同一句。 */
export function 挑选状态文案序号(语气: 对话语气, 上一个: number | undefined, 随机数: number): number {
  const 句数 = 状态短句们(语气).length;
  // The step forward lies between 1 and one less than the number of phrases, so it cannot land on
  // the previous one. With 5 phrases, previous index 2 and random 0.5, it is 2 + 1 + 2 = 5, which
  // wraps to 0. A single phrase does repeat.
  return 上一个 === undefined ? Math.floor(随机数 * 句数) : (上一个 + 1 + Math.floor(随机数 * (句数 - 1))) % 句数;
}

/**
 * The offset shifts the device clock to the one the start time was taken from. With now 10500,
 * start 8000 and offset -200, 2300 milliseconds remain, which gives 2 seconds. A start still ahead
 * gives 0.
 */
export const 计算已用秒数 = (现在: number, 开始: number, 偏移: number): number =>
  Math.max(0, Math.floor((现在 + 偏移 - 开始) / 1000));

export const 胶囊文案 = (步数: number, 秒数: number, 语言: 语言): string =>
  按语言(语言, [`${步数} 步 · ${秒数} 秒`, `${步数} ${英文单复数(步数, 'step', 'steps')} · ${秒数} s`]);

export const 有流式正文 = (状态: 聊天进度状态): boolean => 状态.状态 === 'running' && !!状态.正文;
const 还没动笔 = (状态: 轮次状态) => 状态.状态 === 'running' && !有流式正文(状态);
/**
 * Notes only whether there is text, not the text itself, so a growing answer does not redraw the
 * card. A finished round puts its end time in that place and so differs from a running one.
 */
const 过程签名 = (状态: 轮次状态) =>
  JSON.stringify([状态.开始时间, 状态.步骤, 状态.状态 === 'done' ? 状态.结束时间 : 有流式正文(状态)]);

function 创建环(图: SVGSVGElement, 中间?: string): HTMLElement {
  图.classList.add('chat-progress-spin');
  return 创建元素('span', {
    className: 'chat-progress-ring',
    children: [图, 中间 && 创建元素('span', { children: 中间 })],
  });
}

const 过程转圈环 = () => 创建环(画圆环({ 尺寸: 20, 格子: 24, 半径: 9, 线宽: 2.2, 虚线: '28 60' }).图);

function 过程进度环(做完: number, 总数: number): HTMLElement {
  const 周长 = 2 * Math.PI * 13;
  // The share is kept between 0.12 and 1, so a ring at 0 of 4 still shows a short arc, and 2 of 4
  // fills half. Without any steps a fixed 0.28 is drawn and the count left out.
  const 比例 = 总数 === 0 ? 0.28 : Math.min(1, Math.max(0.12, 做完 / 总数));
  // The dash is the filled part and the gap a full circumference, about 81.7, so no second dash
  // can appear on the ring.
  const { 图, 弧 } = 画圆环({ 尺寸: 32, 半径: 13, 线宽: 2.5, 虚线: `${周长 * 比例} ${周长}` });
  弧.setAttribute('transform', 'rotate(-90 16 16)');
  return 创建环(图, 总数 === 0 ? undefined : `${做完}/${总数}`);
}

/**
 * The drawings are functions because an element can stand in only one place; each row needs its
 * own.
 */
const 步骤状态表: Record<聊天步骤['状态'], [画: () => Element, 说法: Parameters<typeof 翻译固定文案>[0]]> = {
  running: [过程转圈环, '进行中'],
  done: [() => 创建线条图标('check', 20), '已完成'],
  failed: [() => 创建线条图标('close', 18), '没成功'],
};

const 创建标签 = (文字: string) => 创建元素('span', { className: 'chat-progress-label', children: 文字 });

function 创建步骤行({ 种类, 状态 }: 聊天步骤): HTMLElement {
  const { 图标, 文字 } = 步骤外观(种类);
  const [画, 说法] = 步骤状态表[状态];
  const 标记 = { className: 'chat-step-state', 'data-state': 状态, role: 'img', ariaLabel: 翻译固定文案(说法) };
  return 创建元素('li', {
    children: [创建线条图标(图标, 18, 1.6), 创建标签(文字), 创建元素('span', { ...标记, children: 画() })],
  });
}

/** 一轮做到哪儿了：干活时是一条，动笔后缩成胶囊，点开是各个步骤。 */
export class 聊天过程卡 {
  readonly 元素 = 创建元素('div', { className: 'chat-progress', hidden: true });
  /** 三种形态共用一个按钮，换形态时焦点不丢。 */
  private readonly 按钮 = 创建元素('button', {
    type: 'button',
    className: 'chat-progress-face',
    onclick: () => this.切换展开(),
  });
  private readonly 步骤表 = 创建元素('ol', { className: 'chat-steps' });
  private readonly 取语气: () => 对话语气;
  private 状态: 轮次状态 | undefined;
  private 偏移 = 0;
  private 展开 = false;
  private 本机已结束 = false;
  private 已销毁 = false;
  private 状态序号: number | undefined;
  private 定时器们: ReturnType<typeof setInterval>[] = [];

  constructor(取语气: () => 对话语气 = () => '温柔') {
    this.取语气 = 取语气;
    this.元素.append(this.按钮, this.步骤表);
    this.元素.addEventListener('animationend', () => this.元素.classList.remove('chat-progress-in'));
  }

  更新(状态: 聊天进度状态, 偏移: number): void {
    // After the local ending a late running snapshot would reopen the round, so only a finished
    // one is still accepted.
    if (this.已销毁 || 状态.状态 === 'idle' || (this.本机已结束 && 状态.状态 !== 'done')) return;
    const 变了 = !this.状态 || 过程签名(this.状态) !== 过程签名(状态);
    // State and offset are stored even when nothing is redrawn; the running seconds read the
    // offset afresh at each tick.
    this.状态 = 状态;
    this.偏移 = 偏移;
    if (变了) this.渲染();
  }

  本机收尾(现在: number): void {
    this.本机已结束 = true;
    if (this.状态?.状态 !== 'running') return;
    // At least one second after the start: with start 8000 and corrected time 8300 the end becomes
    // 9000.
    const 结束时间 = Math.max(this.状态.开始时间 + 1000, 现在 + this.偏移);
    // Steps still running are counted as done, so the closed round shows no spinner; failed ones
    // stay failed.
    const 步骤 = this.状态.步骤.map((步): 聊天步骤 => (步.状态 === 'running' ? { ...步, 状态: 'done' } : 步));
    this.状态 = { ...this.状态, 状态: 'done', 结束时间, 结局: 'success', 步骤 };
    this.展开 = false;
    this.渲染();
  }

  销毁(): void {
    this.已销毁 = true;
    this.状态 = undefined;
    this.停止计时();
    this.元素.remove();
  }

  private 切换展开(): void {
    this.展开 = !this.展开;
    this.渲染();
  }

  private 渲染(): void {
    // Must come before drawing, since the new labels register their own timers and the old ones
    // would go on writing to removed elements.
    this.停止计时();
    const { 状态, 元素, 按钮, 步骤表 } = this;
    // A round that is writing or done and has no steps offers nothing to open, so the card
    // disappears.
    if (!状态 || !(还没动笔(状态) || 状态.步骤.length > 0)) {
      元素.hidden = true;
      delete 元素.dataset.form;
      return;
    }
    // Being opened goes before the other two forms, so an open card stays open when text starts to
    // arrive.
    const 形态 = this.展开 ? '展开' : 还没动笔(状态) ? '进行中' : '胶囊';
    // The entry animation plays only on a change of form. Its class is removed when the animation
    // ends, so that the next change can start it again.
    if (元素.dataset.form !== 形态) 元素.classList.add('chat-progress-in');
    元素.dataset.form = 形态;
    元素.hidden = false;
    按钮.setAttribute('aria-expanded', String(this.展开));
    按钮.ariaLabel = this.展开 ? null : 翻译固定文案('过程查看');
    步骤表.hidden = !this.展开;
    步骤表.replaceChildren(...(this.展开 ? this.创建步骤们(状态) : []));
    const 画 = { 展开: () => [创建标签(翻译固定文案('过程'))], 进行中: this.创建进行中条, 胶囊: this.创建胶囊 }[形态];
    按钮.replaceChildren(...画(状态), 创建线条图标(this.展开 ? 'chevron-up' : 'chevron-down', 16));
  }

  private 创建步骤们({ 步骤 }: 轮次状态): HTMLElement[] {
    // An open card without steps yet shows one spinning row with a changing phrase.
    if (步骤.length > 0) return 步骤.map(创建步骤行);
    const children: 子内容 = [过程转圈环(), this.创建轮播标签()];
    return [创建元素('li', { children })];
  }

  /**
   * An arrow property, because 渲染 picks it from a table and calls it without its object; an
   * ordinary method would lose this.
   */
  private readonly 创建进行中条 = (状态: 轮次状态): HTMLElement[] => {
    // Steps may overlap: the last running one names the bar, and whatever is not running counts as
    // finished, failures included. Three steps with one running show 2/3.
    const 在做的 = 状态.步骤.filter((步) => 步.状态 === 'running');
    const 当前 = 在做的.at(-1);
    const 标签 = 当前 ? 创建标签(步骤外观(当前.种类).文字) : this.创建轮播标签();
    标签.setAttribute('role', 'status');
    const 秒数 = this.创建秒数(状态, (秒) => 双语(`${秒} 秒`, `${秒} s`));
    return [过程进度环(状态.步骤.length - 在做的.length, 状态.步骤.length), 标签, 秒数];
  };

  private readonly 创建胶囊 = (状态: 轮次状态): HTMLElement[] => [
    this.创建秒数(状态, (秒) => 胶囊文案(状态.步骤.length, 秒, 获得当前语言())),
  ];

  private 创建秒数(状态: 轮次状态, 写成: (秒数: number) => string): HTMLElement {
    if (状态.状态 === 'done') {
      // The final time is rounded, not cut off, and is at least 1: 2600 milliseconds become 3
      // seconds and 300 become 1.
      return 创建元素('span', { children: 写成(Math.max(1, Math.round((状态.结束时间 - 状态.开始时间) / 1000))) });
    }
    const 现在的 = () => 写成(计算已用秒数(Date.now(), 状态.开始时间, this.偏移));
    const 元素 = 创建元素('span', { children: 现在的() });
    // Only the text in the span is replaced each second, so the button around it keeps its
    // elements.
    this.定时器们.push(setInterval(() => 元素.replaceChildren(现在的()), 1000));
    return 元素;
  }

  private 创建轮播标签(): HTMLElement {
    const 标签 = 创建标签(this.当前状态文案());
    const 轮播状态 = () => {
      // The tone is asked for at every turn, so a change of tone shows from the next phrase on.
      this.状态序号 = 挑选状态文案序号(this.取语气(), this.状态序号, Math.random());
      标签.textContent = this.当前状态文案();
    };
    this.定时器们.push(setInterval(轮播状态, 2500));
    return 标签;
  }

  private 当前状态文案(): string {
    const 短句们 = 状态短句们(this.取语气());
    this.状态序号 ??= 挑选状态文案序号(this.取语气(), undefined, Math.random());
    // The index outlives redraws, which keeps the phrase steady. It may come from a tone with more
    // phrases, hence the remainder; an empty list falls back to the general text.
    return 翻译固定文案(短句们[this.状态序号 % 短句们.length] ?? '过程正在组织回答');
  }

  private 停止计时(): void {
    // splice empties the list while handing over its timers, so none is cleared twice.
    for (const 定时器 of this.定时器们.splice(0)) clearInterval(定时器);
  }
}

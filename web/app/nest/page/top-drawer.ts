/*
 * Runs the coin pill and streak row in the header, and one drawer that explains whichever was
 * tapped. 渲染连续行 refreshes the header from the state it is given. Opening reads the current state
 * itself and builds the content once, so later renders do not change an open drawer. The wording
 * comes from small helpers that test conditions in a fixed order, while the pet rules decide what
 * can be made up. Leaving for the shop or a make-up goes through the callbacks in 去, after the
 * drawer closes.
 */
import { 素材地址 } from '../../../toolkit/assets';
import { 创建元素, type 子内容 } from '../../../toolkit/base';
import { 翻译项目词条 } from '../../../toolkit/texts';
import { 双语, 填入文案, type 文案对, 格式化数字, 格式化日期, 英文单复数 } from '../../../toolkit/texts/pair';
import { 连续打卡文案 } from '../../protocol/preview/texts';
import { 创建按钮 } from '../../shell/kit/controls';
import { 创建线条图标, type 线条图标名 } from '../../shell/kit/line-icons';
import { 轻触反馈 } from '../../shell/native/haptics';
import { 小抽屉 } from '../panels/small-drawer';
import { 可以补签, 打过卡, 能补的昨天, 补签花费 } from '../pet/rules';
import { 取宠物状态, type 宠物状态 } from '../pet/state';
import { 翻译固定文案 } from '../texts';
import { 补昨天的话 } from './make-up';

const 块 = (类名: string, children: 子内容) => 创建元素('div', { className: 类名, children });
/**
 * A function rather than one shared element, because a node has one place in the DOM: reusing it
 * in the drawer would pull it out of the pill.
 */
const 团币图 = () => 创建元素('img', { src: 素材地址('小窝', '团币'), alt: '', draggable: false });
const 天 = (数: number) => 英文单复数(数, 'day', 'days');

/** 还要做几天，屋子才暖回来；没断签就是 0。 */
const 恢复要几天 = ({ 断签天数, 打卡 }: 宠物状态) => (断签天数 > 0 ? (打卡?.recoverNeededDays ?? 0) : 0);

/**
 * Recovery is tested first: with 3 days missed and 1 recovery day done the row says it is warming
 * up, not that 3 days were missed.
 */
function 连续文字({ 连续天数: 连续, 断签天数: 断了, 恢复已做天数 }: 宠物状态): string {
  if (断了 > 0 && 恢复已做天数 > 0) return 双语('小窝在回暖', 'Warming up again');
  if (断了 > 0) return 双语(`断签 ${断了} 天`, `${断了} ${天(断了)} missed`);
  return 连续 > 0 ? 连续打卡文案(连续) : 双语('从今天开始打卡', 'Start a streak today');
}

/**
 * The first match wins: a yesterday that can still be made up, then recovery days left, then
 * today. Needing 3 days with 1 done asks for 2 more; without missed days the need is 0 and the
 * check falls through.
 */
function 连续说明(状态: 宠物状态): string {
  if (能补的昨天(状态) !== null) return 补昨天的话.说明();
  const 还差 = 恢复要几天(状态) - 状态.恢复已做天数;
  if (还差 > 0) return 双语(`再打卡 ${还差} 天，小窝就暖回来`, `${还差} more ${天(还差)} and the nest is warm again`);
  if (状态.今天已打卡) return 双语('今天已经打卡啦', 'Today is done');
  return 状态.打卡?.todayHasPlan
    ? 双语('做完今天的护肤计划，就再加一天', 'Finish today’s plan to add a day')
    : 双语('今天没有计划，不算断签', 'No plan today, so nothing is missed');
}

/**
 * A status without an entry here is read out as not done.
 */
const 状态说法: Record<string, 文案对> = {
  完成: ['已打卡', 'done'],
  补签: ['已补签', 'made up'],
  没计划: ['没有计划', 'no plan'],
};

function 创建天格({ date, status }: { date: string; status: string }, 今天: string): HTMLElement {
  // A bare date is parsed as UTC midnight, which is still the day before in the Americas, so
  // 2026-12-20 would show as the 19th. A local noon keeps the right day and stays clear of clock
  // changes at midnight.
  const 日期 = new Date(`${date}T12:00:00`);
  const 周几 = 格式化日期(日期, { weekday: 'short' });
  return 创建元素('div', {
    className: '天格',
    role: 'img',
    ariaLabel: `${周几} ${双语(...(状态说法[status] ?? ['没打卡', 'not done']))}`,
    ...(打过卡(status) && { 'data-亮': '1' }),
    ...(date === 今天 && { 'data-今天': '1' }),
    ...(status === '没计划' && { 'data-空': '1' }),
    children: [
      创建元素('b', { children: 打过卡(status) ? 创建线条图标('check', 18) : String(日期.getDate()) }),
      date === 今天 ? 翻译项目词条('今天') : 周几,
    ],
  });
}

const 创建行 = (图标: 线条图标名, 文字: string, 数: string) =>
  块('抽屉行', [创建线条图标(图标, 20), 创建元素('span', { children: 文字 }), 创建元素('b', { children: 数 })]);

const 创建一节 = (标题: string, 行们: HTMLElement[]) => [
  创建元素('h3', { className: '抽屉节题', children: 标题 }),
  块('抽屉卡', 行们),
];

/** 页头的连续天数和团币，和它们点开的两张说明。 */
export class 顶部抽屉 {
  private readonly 抽屉: 小抽屉;
  private readonly 去: Record<'商店' | '补签' | '补昨天', () => void>;
  /**
   * The text elements must stay above the two buttons: fields are initialised in order and the
   * buttons take them as children.
   */
  private readonly 金币数字 = 创建元素('span', { className: '金币数字' });
  private readonly 连续字 = 创建元素('span');
  private readonly 恢复点组 = 创建元素('span', { className: '恢复点组' });
  readonly 金币药丸 = 创建元素('button', {
    type: 'button',
    className: '金币药丸',
    children: [团币图(), this.金币数字],
    onclick: () => this.打开团币(),
  });
  readonly 连续行 = 创建元素('button', {
    type: 'button',
    className: '连续行',
    children: [创建线条图标('flame', 16), this.连续字, this.恢复点组, 创建线条图标('chevron-right', 14)],
    onclick: () => this.打开连续(),
  });

  constructor(挂载点: HTMLElement, 去: Record<'商店' | '补签' | '补昨天', () => void>) {
    this.抽屉 = new 小抽屉(挂载点, '顶部抽屉');
    this.去 = 去;
  }

  是否打开(): boolean {
    return this.抽屉.是否打开();
  }

  关闭(): void {
    this.抽屉.关闭();
  }

  渲染连续行(状态: 宠物状态): void {
    this.金币数字.textContent = 状态.已载入 ? 格式化数字(状态.代币) : '–';
    this.金币药丸.ariaLabel = `${翻译固定文案('团币')} ${this.金币数字.textContent}`;
    // Hiding by visibility keeps the row's space, so the header does not jump when the state
    // arrives.
    this.连续行.style.visibility = 状态.已载入 ? '' : 'hidden';
    this.连续字.textContent = 连续文字(状态);
    // Needing 3 days with 1 done draws one filled and two hollow dots. A need of 0 leaves the
    // group empty, and the stylesheet then removes it so it takes no gap.
    this.恢复点组.replaceChildren(
      ...Array.from({ length: 恢复要几天(状态) }, (_, 序) =>
        创建元素('i', 序 < 状态.恢复已做天数 ? { 'data-亮': '1' } : {}),
      ),
    );
  }

  private 打开(图: Node, 标题: string, 内容: Node[]): void {
    轻触反馈();
    const 头 = 块('抽屉头', [图, 创建元素('h2', { children: 标题 }), this.抽屉.创建关闭钮()]);
    this.抽屉.打开([头, ...内容], 标题);
  }

  private 创建主钮(文字: string, 然后: () => void, 种类: '主要' | '次要' = '主要'): HTMLElement {
    const onclick = () => {
      // Closing comes first, so whatever 然后 opens does not meet a drawer that is still open.
      this.关闭();
      然后();
    };
    return 创建按钮(文字, { 种类, 通栏: true, className: '小抽屉主钮', onclick });
  }

  private 打开团币(): void {
    const 状态 = 取宠物状态();
    this.打开(团币图(), 双语('我的团币', 'My coins'), [
      块('抽屉余额', this.金币数字.textContent),
      ...创建一节(双语('怎么得到', 'How to earn them'), [
        创建行('sun', 双语('每天来看看它', 'Visit the nest each day'), '+1'),
        创建行('sparkle', 双语('当天的任务全部做到', 'Do every task of the day'), '+1'),
      ]),
      ...创建一节(双语('用来做什么', 'What they are for'), [
        创建行('leaf', 双语('在商店给小窝添装饰', 'Decorations from the shop'), ''),
        创建行('drop', 双语('补签昨天，每周一次', 'Make up a day, once a week'), `−${补签花费(状态)}`),
      ]),
      this.创建主钮(翻译固定文案('小窝家具卡钮商店'), this.去.商店),
    ]);
  }

  private 打开连续(): void {
    const 状态 = 取宠物状态();
    // Yesterday may be recoverable without coins while the paid make-up is also on offer. Both
    // buttons then appear, and the paid one steps back to secondary; alone, it is the main one.
    const 不用花钱 = 能补的昨天(状态) !== null;
    const 规则 = 双语(
      '当天的计划都有了交代，就算打卡。断签以后小窝会变冷，连着打卡就能暖回来。',
      'A day counts once every task in its plan is accounted for. Miss one and the nest turns cold; keep going and it warms up again.',
    );
    this.打开(创建线条图标('flame', 24), 双语('连续打卡', 'Your streak'), [
      块('连续大字', [格式化数字(状态.连续天数), 创建元素('small', { children: 双语('天', 天(状态.连续天数)) })]),
      块('连续小字', 连续说明(状态)),
      块(
        '七天行',
        (状态.打卡?.recent7 ?? []).map((一天) => 创建天格(一天, 状态.业务日)),
      ),
      块('连续规则', 规则),
      ...(不用花钱 ? [this.创建主钮(补昨天的话.按钮(), this.去.补昨天)] : []),
      ...(可以补签(状态)
        ? [
            this.创建主钮(
              填入文案(翻译固定文案('小窝补签按钮'), { n: 补签花费(状态) }),
              this.去.补签,
              不用花钱 ? '次要' : '主要',
            ),
          ]
        : []),
    ]);
  }
}

/*
 * Shows the funnel page and manages its range and platform filters. Opening it checks the range,
 * requests the counts and stores the answer together with the range it belongs to; rendering then
 * works from that stored result alone. A new range therefore needs a request, while a new platform
 * only picks another part of the same answer. Loading goes through a single 最新加载, which is
 * cancelled before each new attempt and when the page is destroyed.
 */
import { css } from '../../toolkit/base';
import { 新手漏斗契约, type 漏斗答复 } from '../../toolkit/contracts/api/dashboard';
import { 接口请求错误 } from '../../toolkit/request/failure-texts';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建分段选择, 创建按钮, 块, 字, 换内容, 状态行 } from '../kit/controls';
import { 创建日期输入 } from '../kit/date-bar';
import { 北京日期, type 日期范围, 请求区间, 错误文案 } from '../kit/formats';
import { 平台文案 } from '../kit/labels';
import { type 后台嵌入视图, 最新加载 } from '../kit/view';
import { 后台文案, 按表取名, 翻译固定文案 } from '../texts';
import { 后台调用 } from '../token';
import { 创建主漏斗, 创建关键数字, 创建分支, 创建平台对比, 创建最大流失, 创建页脚 } from './funnel-blocks';
import { 检查区间 } from './funnel-rows';

export const 漏斗样式 = css`
  .funnel-hero {
    display: flex;
    flex-wrap: wrap;
    align-items: center;
    gap: 0 var(--间距-5);
  }
  .funnel-hero > span {
    font-size: 38px;
    font-weight: 700;
    line-height: 1.1;
  }
  .funnel-hero > div {
    flex: 1 1 280px;
  }
  .funnel-lost,
  .funnel-drop {
    color: var(--错误前景);
  }
  .funnel-drop .ds-hbar-fill {
    background: var(--错误颜色);
  }
  tr.funnel-drop {
    background: var(--提示出错底);
  }
  .funnel-table :is(th, td) {
    padding-block: 4px;
  }
  .funnel-table th:nth-child(2) {
    width: 40%;
  }
  .funnel-stage {
    color: var(--次要文字颜色);
    font-size: 11.5px;
    font-weight: 600;
  }
  .funnel-table .funnel-stage td {
    padding-top: 10px;
    border: 0;
  }
  .funnel-no,
  .funnel-minus {
    display: inline-block;
    min-width: 24px;
    color: var(--次要文字颜色);
    font-size: var(--字号-小);
  }
  .funnel-minus {
    min-width: 48px;
  }
  .funnel-compact {
    row-gap: 3px;
    font-size: var(--字号-小);
  }
  .funnel-branches {
    display: grid;
    grid-template-columns: repeat(auto-fit, minmax(240px, 1fr));
    gap: var(--间距-3);
  }
  .funnel-notes {
    padding-left: 18px;
  }
`;

const 范围们 = ['today', 'd7', 'd30', 'custom'] as const;
const 平台们 = ['all', 'ios', 'android'] as const;
/**
 * Today is included, so 6 days back makes a range of 7 days and 29 back makes 30.
 */
const 往前几天 = { today: 0, d7: 6, d30: 29 };
const 范围文案 = 按表取名({
  today: ['今天', 'Today'],
  d7: ['近 7 天', 'Last 7 days'],
  d30: ['近 30 天', 'Last 30 days'],
  custom: ['自定义', 'Custom'],
});
const 区间错误文案 = 按表取名({
  format: ['请选择开始和结束日期', 'Pick a start and an end date'],
  order: ['结束日期不能早于开始日期', 'End date cannot be before start date'],
  too_long: ['区间最长 366 天', 'The range can be at most 366 days'],
  日期区间无效: [
    '日期区间无效：结束日期不能早于开始日期，且最长 366 天',
    'Invalid date range: end must not be before start, and at most 366 days',
  ],
});

export class 新手漏斗页 implements 后台嵌入视图 {
  private 范围: (typeof 范围们)[number] = 'd30';
  private 平台: (typeof 平台们)[number] = 'all';
  /** 数字和它的范围一起记：按钮已经换了，旧的数字也不会顶着新的名字。 */
  private 当前结果: { 回答: 漏斗答复; 范围: 日期范围; 范围名: string } | undefined;
  private readonly 加载 = new 最新加载();
  private readonly 开始输入 = 创建日期输入(翻译固定文案('开始日期'), 北京日期(-往前几天.d30));
  private readonly 结束输入 = 创建日期输入(翻译固定文案('结束日期'), 北京日期());
  /**
   * Field initialisers run from top to bottom, so both date inputs must be declared before this
   * row, which places them inside it.
   */
  private readonly 自定义区 = 块(
    'ds-row',
    字('ds-muted', 双语('注册日期', 'Signed up')),
    this.开始输入,
    字('ds-muted', 翻译固定文案('至')),
    this.结束输入,
    创建按钮(双语('查询', 'Query'), () => this.打开(), { 样式: '主要' }),
  );
  private readonly 筛选区 = 块('toolbar');
  private readonly 状态 = new 状态行();
  private readonly 内容区 = 块('ds-stack');
  readonly 根元素 = 块('ds-stack', this.筛选区, this.状态.根元素, this.内容区);

  constructor() {
    this.刷新按钮();
  }

  async 打开(): Promise<void> {
    // Range and name are read before the request starts, so filter clicks made while waiting
    // cannot relabel the answer.
    const [范围, 范围名] = [this.读取范围(), 范围文案(this.范围)];
    const 毛病 = 检查区间(范围);
    // Comes before the validity check: otherwise an earlier request could still finish and draw
    // its numbers over the error message.
    this.加载.取消();
    if (毛病) return this.显示错误(区间错误文案(毛病));
    this.状态.说(后台文案('正在读取'));
    await this.加载.运行(
      (信号) => 后台调用(新手漏斗契约, 请求区间(范围), 信号),
      (回答) => {
        this.当前结果 = { 回答, 范围, 范围名 };
        this.状态.说('');
        this.渲染();
      },
      (错误) => {
        // The server may reject a range that passed the local check. That one code gets its own
        // wording, and other errors use the general text.
        const 区间无效 = 错误 instanceof 接口请求错误 && 错误.错误码 === '日期区间无效';
        this.显示错误(区间无效 ? 区间错误文案('日期区间无效') : 错误文案(错误));
      },
    );
  }

  销毁(): void {
    this.加载.取消();
  }

  private 读取范围(): 日期范围 {
    if (this.范围 === 'custom') return { 开始: this.开始输入.value, 结束: this.结束输入.value };
    return { 开始: 北京日期(-往前几天[this.范围]), 结束: 北京日期() };
  }

  /**
   * Rebuilds both selectors so that the pressed state follows the fields. The custom row is the
   * same element each time, so dates already typed in survive.
   */
  private 刷新按钮(): void {
    this.自定义区.hidden = this.范围 !== 'custom';
    const 选范围 = (范围: (typeof 范围们)[number]) => {
      this.范围 = 范围;
      this.刷新按钮();
      // A custom range waits for the query button, since the dates still have to be chosen.
      if (范围 !== 'custom') void this.打开();
    };
    const 选平台 = (平台: (typeof 平台们)[number]) => {
      this.平台 = 平台;
      this.刷新按钮();
      // Needs no request, because the stored answer already holds all platforms.
      this.渲染();
    };
    const [范围选项, 平台选项] = [
      范围们.map((值) => ({ 值, 名称: 范围文案(值) })),
      平台们.map((值) => ({ 值, 名称: 平台文案(值) })),
    ];
    换内容(
      this.筛选区,
      创建分段选择(范围选项, this.范围, 选范围),
      this.自定义区,
      创建分段选择(平台选项, this.平台, 选平台, 双语('平台', 'Platform')),
    );
  }

  /**
   * Empties the panels but leaves 当前结果 alone, so a later redraw still shows the last answer under
   * its own range name.
   */
  private 显示错误(文字: string): void {
    this.状态.说(文字, true);
    换内容(this.内容区);
  }

  private 渲染(): void {
    // The platform can be switched before the first answer has arrived; there is nothing to draw
    // then.
    if (!this.当前结果) return;
    const { 回答, 范围, 范围名 } = this.当前结果;
    const 数据 = 回答.platforms[this.平台];
    换内容(
      this.内容区,
      创建最大流失(数据, this.平台, 范围, 范围名),
      创建关键数字(数据, 范围),
      创建主漏斗(数据, this.平台, 范围),
      创建平台对比(回答.platforms, 范围),
      创建分支(数据, this.平台, 范围),
      创建页脚(回答),
    );
  }
}

/*
 * Builds the quality page: response time, timeouts, blocks and compression per day, followed by
 * the users most affected. Opening it requests the daily summary and two user rankings together,
 * merges the rankings into one table, and adds a memory lock panel that loads on its own. Clicking
 * a user swaps in the conversation detail for the same date range. Reopening or destroying the
 * page cancels its requests and closes that detail.
 */
import type { 子内容 } from '../../toolkit/base';
import { AI每日契约, type AI每日汇总, AI用户契约, type AI用户行 } from '../../toolkit/contracts/api/dashboard-ai';
import { 双语 } from '../../toolkit/texts/pair';
import {
  创建可点击表格,
  创建待定提示,
  创建指标卡组,
  创建数据面板,
  创建说明行,
  创建面板网格,
  用户格,
  靠右,
} from '../kit/blocks';
import { 主色, 创建图例, 创建柱状图, type 图表列, 备选色 } from '../kit/chart';
import { 块, 每页条数 } from '../kit/controls';
import { 占比文案, type 日期范围, 月日, 英文几个, 计数文案, 请求区间 } from '../kit/formats';
import { type 后台嵌入视图, 最新加载, type 读取日期 } from '../kit/view';
import { 后台文案, 翻译固定文案 } from '../texts';
import { 后台调用 } from '../token';
import { AI对话详情视图 } from './detail';
import { 记忆锁遥测面板 } from './lock-telemetry';
import { 子视图切换 } from './sub-view';

/**
 * Merges the two rankings into one list. Users with neither problem are dropped, and a user found
 * in both rankings is kept once because the map is keyed by user id. More timeouts come first and
 * blocks break ties: with timeouts/blocks of A 3/1, B 0/5 and C 3/2, the order is C, A, B.
 */
function 挑出问题用户<行 extends Pick<AI用户行, 'userId' | 'turnTimeouts' | 'outputBlocked'>>(行们: 行[]): 行[] {
  const 有问题的 = 行们.filter(({ turnTimeouts, outputBlocked }) => turnTimeouts > 0 || outputBlocked > 0);
  return [...new Map(有问题的.map((行) => [行.userId, 行])).values()]
    .sort((甲, 乙) => 乙.turnTimeouts - 甲.turnTimeouts || 乙.outputBlocked - 甲.outputBlocked)
    .slice(0, 每页条数);
}

/**
 * Null means there is no average, so it becomes a dash rather than 0.0; 12345 milliseconds become
 * 12.3. The unit is left to the caller, which must omit it for the dash.
 */
const 秒数 = (毫秒: number | null) => (毫秒 === null ? '—' : (毫秒 / 1000).toFixed(1));

function 渲染每日({ total: 总, days }: AI每日汇总): 子内容 {
  // Both charts share this builder: the callback supplies the bars and top text for a day, and the
  // date label is added here. With no days, a notice replaces the chart and its legend.
  const 图 = (一列: (天: (typeof days)[number]) => Omit<图表列, '标签'>, 图例?: 子内容) =>
    days.length === 0
      ? 创建待定提示(后台文案('还没有数据'))
      : [创建柱状图(days.map((天) => ({ 标签: 月日(天.date), ...一列(天) }))), 图例];
  // These two names are reused for the metric cards and the chart legend, so the wording stays the
  // same in both.
  const [超时, 拦截] = [双语('整轮超时', 'Turn timeouts'), 双语('输出被拦截', 'Output blocked')];
  const 拦截占比 = 占比文案(总.outputBlocked, 总.turns);
  // Destructured by position, so the order of the three counters must stay in step with the names
  // on the left.
  const [成功, 压缩超时, 失败] = [总.compressSuccess, 总.compressTimeout, 总.compressFailed].map(计数文案);
  return [
    创建指标卡组([
      {
        标题: 双语('平均响应', 'Average response'),
        值: 秒数(总.avgRequestMs) + (总.avgRequestMs === null ? '' : 双语(' 秒', ' s')),
        说明: 双语('每次模型请求从发出到回复完成', 'From sending to a finished reply per model request'),
      },
      {
        标题: 超时,
        值: 计数文案(总.turnTimeouts),
        说明: 双语(`共 ${计数文案(总.turns)} 轮聊天`, `Out of ${英文几个(总.turns, 'chat turn')}`),
      },
      { 标题: 拦截, 值: 计数文案(总.outputBlocked), 说明: 双语(`占聊天轮数 ${拦截占比}`, `${拦截占比} of chat turns`) },
      {
        标题: 翻译固定文案('会话压缩'),
        值: 计数文案(总.compressAttempts),
        说明: 双语(`成功 ${成功}，超时 ${压缩超时}，失败 ${失败}`, `${成功} ok, ${压缩超时} timed out, ${失败} failed`),
      },
      {
        标题: 双语('聊天轮数', 'Chat turns'),
        值: 计数文案(总.turns),
        说明: 双语(`${计数文案(总.activeUsers)} 位用户聊过`, 英文几个(总.activeUsers, 'active user')),
      },
    ]),
    创建数据面板(
      {
        标题: 双语('每日平均响应', 'Average response per day'),
        来源: ['biz'],
        口径: 双语('柱顶单位：秒', 'Bar labels in seconds'),
      },
      图(({ avgRequestMs }) => ({ 顶部文字: 秒数(avgRequestMs), 段: [{ 数值: avgRequestMs ?? 0 }] })),
    ),
    创建数据面板(
      {
        标题: 双语('每日超时和拦截', 'Timeouts and blocks per day'),
        来源: ['biz'],
        口径: 双语('柱顶写「超时 / 拦截」', 'Top shows "timeouts / blocks"'),
      },
      图(
        (天) => ({
          顶部文字: `${天.turnTimeouts}/${天.outputBlocked}`,
          段: [{ 数值: 天.turnTimeouts }, { 数值: 天.outputBlocked, 备选色: true }],
        }),
        创建图例([
          [主色, 超时],
          [备选色, 拦截],
        ]),
      ),
    ),
  ];
}

/**
 * Static notes placed under the figures, explaining what the numbers cover and what they cannot
 * show. They depend on no data, but are rendered together with a successful answer.
 */
const 渲染说明 = (): 子内容 => [
  创建面板网格('', [
    创建数据面板(
      { 标题: 双语('聊天里点不喜欢', 'Dislikes in chat') },
      创建说明行(
        双语(
          '暂无数据来源：现在聊天里没有「不喜欢」这个入口，也没有对应数据。',
          'No data source yet: chat has no dislike button and no such data.',
        ),
      ),
    ),
    创建数据面板(
      { 标题: 双语('超时拦截的具体时间与原因', 'Exact time and reason of timeouts and blocks') },
      创建说明行(
        双语(
          '这里只有按人按天的计数。具体到哪一轮，请在上面的表里点进用户看轮次。',
          'Only per-user per-day counts exist here. To see the exact turn, open a user in the table above.',
        ),
      ),
    ),
  ]),
  创建说明行(
    双语(
      '口径：整轮超时指一问一答在整轮时限内没完成；会话压缩是对话太长时自动把旧内容压成摘要；表中不含对话原文；数据来自每日 AI 汇总表，按北京时间自然日。',
      'Scope: a turn timeout means a question and answer did not finish within the turn limit. Compression automatically summarizes old content when a chat gets long. Tables contain no chat text. Data comes from the daily AI summary table, by Beijing calendar day.',
    ),
  ),
];

export class AI质量页 implements 后台嵌入视图 {
  private readonly 加载 = new 最新加载();
  private readonly 内容区 = 块('ds-stack');
  /**
   * The switcher wraps the content area and supplies the root element below, so these three fields
   * must stay in this order.
   */
  private readonly 切换 = new 子视图切换(this.内容区);
  /**
   * Stays undefined until the first successful load, which is why cleanup uses an optional call.
   */
  private 锁视图: 记忆锁遥测面板 | undefined;
  private readonly 读取日期: 读取日期;
  readonly 根元素 = this.切换.根元素;

  constructor(读取日期: 读取日期) {
    this.读取日期 = 读取日期;
  }

  /**
   * Starts with the same cleanup as leaving the page, so opening it again also closes a detail
   * view and stops a lock panel from an earlier load.
   */
  打开(): Promise<void> {
    this.销毁();
    // Read once for the whole page: all three requests, the lock panel and the detail opened from
    // the table use this same range, even if the selection changes later.
    const 范围 = this.读取日期();
    // Two rankings are needed because the request sorts by one field at a time; a user with many
    // blocks but no timeouts could be missing from the first page of the timeout ranking.
    const 最多的 = (sortBy: 'turnTimeouts' | 'outputBlocked', 信号: AbortSignal) =>
      后台调用(AI用户契约, { ...请求区间(范围), sortBy, sortOrder: 'desc', page: 1, size: 每页条数 }, 信号);
    // The three requests succeed or fail together: one rejection means none of the figures are
    // rendered.
    return this.加载.填入(
      this.内容区,
      (信号) =>
        Promise.all([
          后台调用(AI每日契约, 请求区间(范围), 信号),
          最多的('turnTimeouts', 信号),
          最多的('outputBlocked', 信号),
        ]),
      ([每日, 超时的, 拦截的]) => {
        // The lock panel covers just the last day of the range, so a selection from the 1st to the
        // 7th shows locks for the 7th. Its range callback returns fixed values, and a retry inside
        // the panel therefore asks for the same day.
        this.锁视图 = new 记忆锁遥测面板({ 读取日期: () => ({ 开始: 范围.结束, 结束: 范围.结束 }) });
        // Not awaited, so the rest of the page appears without waiting for the lock figures; the
        // panel shows its own loading and failure states.
        void this.锁视图.加载();
        return [
          渲染每日(每日),
          this.创建问题用户(挑出问题用户([...超时的.items, ...拦截的.items]), 范围),
          this.锁视图.根元素,
          渲染说明(),
        ];
      },
    );
  }

  销毁(): void {
    this.加载.取消();
    this.锁视图?.销毁();
    this.切换.关上();
  }

  /**
   * The row limit was already applied while merging, so this only draws what it receives. An empty
   * list gets a notice instead of a table with headers alone.
   */
  private 创建问题用户(用户们: AI用户行[], 范围: 日期范围): HTMLElement {
    return 创建数据面板(
      {
        标题: 双语('有超时或拦截的用户', 'Users with timeouts or blocks'),
        来源: ['biz'],
        口径: 双语(
          '超时多的在前，最多 20 人；点一行看这个用户的轮次详情（看原文会留查看记录）',
          'Most timeouts first, up to 20. Click a row for turn details (reading text leaves a view record)',
        ),
      },
      用户们.length === 0
        ? 创建待定提示(
            双语('所选日期内没有出现超时或拦截的用户。', 'No users had timeouts or blocks in the selected range.'),
          )
        : 创建可点击表格(
            [
              双语('用户', 'User'),
              ...[
                双语('聊天轮数', 'Chat turns'),
                双语('超时', 'Timeouts'),
                双语('拦截', 'Blocks'),
                双语('压缩次数', 'Compressions'),
              ].map(靠右),
            ],
            用户们.map((用户) => ({
              单元格: [
                用户格(用户.nickname, 用户.userId),
                ...[用户.turns, 用户.turnTimeouts, 用户.outputBlocked, 用户.compressAttempts].map(计数文案),
              ],
              // The whole user row is passed as the target together with the page's range. No turn
              // or session is preselected, so the detail opens on the turns tab, and without a
              // header callback the page header stays as it is.
              点击: () => this.切换.进入(new AI对话详情视图({ 用户, ...范围 }, { 返回: () => this.切换.回来() })),
            })),
          ),
    );
  }
}

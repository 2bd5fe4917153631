/*
 * Loads memory lock statistics for the selected days and draws them as a panel: collection state,
 * totals, a table per day and a folded breakdown per purpose. The panel class owns the request and
 * the content area, while plain functions turn an answer into elements. The date range is read
 * through a callback at load time, so calling load again picks up the current selection. A failed
 * request leaves a card whose retry runs the same load.
 */
import { 创建元素, type 子内容 } from '../../toolkit/base';
import { 创建卡片失败状态, 创建卡片空状态 } from '../../toolkit/card-state';
import { 记忆锁契约, type 记忆锁遥测 } from '../../toolkit/contracts/api/dashboard-ai';
import { 创建小指标, 创建数据面板, 创建表格, 创建说明行, 靠右 } from '../kit/blocks';
import { 块, 换内容 } from '../kit/controls';
import { 完整时间, 毫秒文案, 计数文案, 请求区间 } from '../kit/formats';
import { 最新加载, type 读取日期 } from '../kit/view';
import { 按表取名 } from '../texts';
import { 后台调用 } from '../token';
import { 创建折叠块 } from './parts';

const 词 = 按表取名({
  title: ['记忆锁', 'Memory lock'],
  scope: [
    '服务读写一个人的记忆之前要先拿到锁；这里是等了多久、占了多久。',
    'The service takes a lock before touching someone’s memories; this is how long it waited and held.',
  ],
  scopeNote: ['按北京时间自然日，不含任何记忆内容。', 'By Beijing calendar day, without any memory content.'],
  persistenceNote: ['还没写入的样本不在下面的数字里。', 'Samples not yet written are not in the figures below.'],
  loading: ['正在读取记忆锁…', 'Loading lock telemetry…'],
  active: ['正在采集', 'Collecting'],
  inactive: ['没有在采集', 'Not collecting'],
  pending: ['待写入', 'Pending'],
  dropped: ['已丢弃', 'Dropped'],
  writeFailed: [
    '有样本没写进去，下面的数字可能偏少。',
    'Some samples were not written, so the figures may be too low.',
  ],
  noSamples: ['所选日期内没有样本。', 'No samples in the selected range.'],
  samples: ['样本', 'Samples'],
  p50: ['等待中位数', 'Median wait'],
  p95: ['等待 P95', 'P95 wait'],
  maxWait: ['最长等待', 'Longest wait'],
  maxHold: ['最长占用', 'Longest hold'],
  failures: ['失败', 'Failures'],
  longest: ['占得最久的', 'Held longest'],
  succeeded: ['成功', 'Succeeded'],
  failed: ['失败', 'Failed'],
  date: ['日期', 'Date'],
  groups: ['按用途', 'By purpose'],
  source: ['来源', 'Source'],
  operation: ['操作', 'Operation'],
  access: ['读写', 'Access'],
  loadFailed: ['记忆锁没读出来，点一下重试', 'Could not load lock telemetry. Tap to retry'],
});
const 来源文案 = 按表取名({
  chat: ['聊天', 'Chat'],
  extract: ['提取记忆', 'Extraction'],
  app: ['记忆页', 'Memory page'],
  backfill: ['补算', 'Backfill'],
});
const 操作文案 = 按表取名({
  recall: ['召回', 'Recall'],
  save: ['保存', 'Save'],
  list: ['列出', 'List'],
  embed: ['写向量', 'Embed'],
});
const 读写文案 = 按表取名({ read: ['读', 'Read'], write: ['写', 'Write'] });

/**
 * Both types are derived from the contract, so a changed response shape shows up as a type error
 * in the functions below.
 */
type 一天 = 记忆锁遥测['days'][number];
type 一组 = 一天['groups'][number];

/**
 * Returns separate labels rather than one string, because the breakdown table spreads them over
 * three columns while the summaries join them with dots.
 */
const 用途 = ({ source, operation, access }: Pick<一组, 'source' | 'operation' | 'access'>) => [
  来源文案(source),
  操作文案(operation),
  读写文案(access),
];
/**
 * The order here must match the order of values built below: sample count, median wait, P95 wait,
 * longest wait, longest hold. Headers and figures are paired purely by position, so moving one
 * without the other would mislabel the columns.
 */
const 数字键们 = ['samples', 'p50', 'p95', 'maxWait', 'maxHold'];
const 数字列们 = () => 数字键们.map((键) => 靠右(词(键)));
/**
 * Accepts a day, the total or a single group, since all of them carry the same numeric fields.
 * That keeps the tables and the small metrics in the same order.
 */
const 数字们 = (行: Omit<一组, 'source' | 'operation' | 'access'>) => [
  计数文案(行.count),
  ...[行.waitP50Ms, 行.waitP95Ms, 行.waitMaxMs, 行.holdMaxMs].map(毫秒文案),
];

const 创建记忆锁表 = (各天: 一天[]) =>
  创建表格(
    [词('date'), ...数字列们(), 词('longest')],
    各天.map((天) => [天.date, ...数字们(天), 天.longestHold ? 用途(天.longestHold).join(' · ') : '—']),
  );

/**
 * Groups are copied before sorting, so the answer itself is not reordered. The longest hold comes
 * first and a missing value counts as zero: holds of 120, null and 300 are listed as 300, 120,
 * null.
 */
const 创建记忆锁日分组 = ({ date, groups }: 一天) =>
  创建折叠块(
    `${date} · ${词('groups')}`,
    创建表格(
      [词('source'), 词('operation'), 词('access'), ...数字列们()],
      [...groups].sort((甲, 乙) => (乙.holdMaxMs ?? 0) - (甲.holdMaxMs ?? 0)).map((组) => [...用途(组), ...数字们(组)]),
    ),
  );

function 渲染({ collection: 采集, total, days }: 记忆锁遥测): 子内容 {
  // The collection state is drawn even when there are no samples, because pending or dropped
  // samples can explain why the figures are empty. Either a failed write or at least one dropped
  // sample brings up the warning.
  const 开头 = [
    块(
      'ds-muted',
      `${词(采集.active ? 'active' : 'inactive')} · ${词('pending')}: ${采集.pending} · ${词('dropped')}: ${采集.dropped}`,
    ),
    (采集.writeFailed || 采集.dropped > 0) &&
      创建元素('p', { className: 'ds-warning', role: 'status', children: 词('writeFailed') }),
  ];
  if (total.count === 0) return [开头, 创建卡片空状态(词('noSamples'), false)];
  const 最久 = total.longestHold;
  // Labels are looked up by index in the key list; the fallback only satisfies the type checker,
  // as both lists have five entries.
  const 各指标 = 数字们(total).map((值, 序) => 创建小指标(词(数字键们[序] ?? ''), 值));
  return [
    开头,
    块('ds-kv', 各指标, 创建小指标(词('failures'), 计数文案(total.failures))),
    最久 &&
      块(
        '',
        `${词('longest')}: `,
        [
          ...用途(最久),
          毫秒文案(最久.holdMs),
          完整时间(最久.startedAt),
          词(最久.succeeded ? 'succeeded' : 'failed'),
        ].join(' · '),
      ),
    创建记忆锁表(days),
    days.filter(({ count }) => count > 0).map(创建记忆锁日分组),
  ];
}

export class 记忆锁遥测面板 {
  private readonly 请求 = new 最新加载();
  private readonly 内容区 = 创建元素('div', { className: 'ds-stack', 'aria-live': 'polite' });
  private readonly 读取日期: 读取日期;
  /**
   * Field initialisers run in order, so the content area must be declared above this panel that
   * embeds it.
   */
  readonly 根元素 = 创建数据面板({ 标题: 词('title') }, [
    块('', ['scope', 'scopeNote', 'persistenceNote'].map(词).map(创建说明行)),
    this.内容区,
  ]);

  constructor({ 读取日期 }: { 读取日期: 读取日期 }) {
    this.读取日期 = 读取日期;
  }

  /**
   * The loading text replaces earlier figures at once, so numbers from a previous range are not
   * shown while the new one is being read.
   */
  加载(): Promise<void> {
    换内容(this.内容区, 创建元素('p', { className: 'ds-pending loading', role: 'status', children: 词('loading') }));
    return this.请求.运行(
      (信号) => 后台调用(记忆锁契约, 请求区间(this.读取日期()), 信号),
      (回答) => 换内容(this.内容区, 渲染(回答)),
      () =>
        换内容(
          this.内容区,
          创建卡片失败状态(词('loadFailed'), () => this.加载()),
        ),
    );
  }

  销毁(): void {
    this.请求.取消();
  }
}

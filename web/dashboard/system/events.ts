/*
 * Queries tracked events by kind, platform, group field and user, and draws the answer as a chart
 * with breakdown, raw records and an event catalog. The chosen conditions are fields of the page;
 * changing one through a selector redraws the condition area and queries again. The inner 后台数据视图
 * is given two callbacks: the first reads the conditions at request time and fetches, the second
 * turns the answer into panels. Dates come from outside through 读取日期.
 */
import { 创建元素, type 子内容 } from '../../toolkit/base';
import {
  type 埋点事件种类,
  埋点事件种类组,
  type 埋点平台,
  埋点平台模式,
} from '../../toolkit/contracts/analytics-events';
import { 事件查询契约, type 事件查询答复, type 分组字段 } from '../../toolkit/contracts/api/dashboard';
import { 双语 } from '../../toolkit/texts/pair';
import {
  两行,
  创建可点击表格,
  创建小指标,
  创建数据面板,
  创建横条,
  创建横条列表,
  创建表格,
  创建说明行,
  创建面板网格,
  用户格,
  靠右,
} from '../kit/blocks';
import { 主色, 创建图例, 创建柱状图, 备选色 } from '../kit/chart';
import { 创建分段选择, 创建字段, 创建按钮, 创建搜索框, 块, 换内容 } from '../kit/controls';
import { 区间文案, 占比文案, 月日, 短时间, 计数文案, 请求区间 } from '../kit/formats';
import { 事件种类文案, 埋点字段值名称, 埋点字段名称, 平台文案 } from '../kit/labels';
import { type 后台嵌入视图, 后台数据视图, type 读取日期 } from '../kit/view';
import { 按表取名 } from '../texts';
import { 后台调用 } from '../token';

const 共同字段: 分组字段[] = ['page', 'platform', 'appVersion'];
/**
 * Added to 共同字段 for the chosen kind. `app_session` thus offers 3 + 4 = 7 fields, `page_leave` 3 +
 * 1 = 4.
 */
const 各种类字段: Record<埋点事件种类, 分组字段[]> = {
  app_session: ['source', 'widgetKind', 'widgetState', 'notificationKind'],
  page_leave: ['to'],
  costume_change: ['itemCount'],
  toxic_mode_change: ['enabled'],
  daily_state: ['notificationPermission', 'toxicMode', 'optionalAnalytics'],
};
const 种类说明 = 按表取名({
  app_session: ['一次使用，切到后台时记下来源和时长', 'One use, logged with its source and length on backgrounding'],
  page_leave: ['离开一个页面，带着停留时长和去向', 'A page was left: how long, and for where'],
  costume_change: ['给宠物换了一身，带着件数', 'The pet was dressed, with the item count'],
  toxic_mode_change: ['在设置里打开或关掉了毒舌', 'Toxic mode was switched in settings'],
  daily_state: ['切到后台时的组件、通知和语气', 'Widgets, notifications and tone on backgrounding'],
});
// biome-ignore format: 清单按行读
const 调色板 = [
  主色, 备选色, 'var(--信息颜色)', 'var(--成功颜色)', 'var(--警告颜色)', 'var(--主色调)', 'var(--协议待办文字)', 'var(--像素木色)',
];
const 其余颜色 = 'var(--术语下划线)';
/**
 * Indexes 0 to 7 have their own colour; from 8 on they share the colour of the merged rest.
 */
const 颜色 = (序: number) => 调色板[序] ?? 其余颜色;

/**
 * 各组 and the chart segments both take their colour from the position in `groups`, so legend and
 * columns agree. Reordering one without the other would mismatch them.
 */
function 创建结果面板({ kind, groupBy, groups, groupsOther, total, days }: 事件查询答复, 口径: string): HTMLElement {
  const [种类, 字段] = [事件种类文案(kind), 埋点字段名称(groupBy ?? '')];
  const 各组 = [
    ...groups.map(({ value, count }, 序) => ({ 名称: 埋点字段值名称(groupBy ?? '', value), count, 色: 颜色(序) })),
    ...(groupsOther > 0 ? [{ 名称: 双语('其余合并', 'All remaining'), count: groupsOther, 色: 其余颜色 }] : []),
  ];
  // The floor of 1 keeps the scale above zero when there are no groups or all counts are 0. Counts
  // of 40 and 25 with 60 merged give 60.
  const 最大 = Math.max(1, ...各组.map(({ count }) => count));
  // A group missing on a day becomes a 0 segment and keeps its place. With groups a and b, a day
  // holding a = 3 and other = 2 gives 3, 0, 2.
  const 各列 = days.map((天, 第几天) => ({
    标签: 月日(天.date),
    顶部文字: 计数文案(天.count),
    高亮: 第几天 === days.length - 1,
    段: groupBy
      ? [
          ...groups.map(({ value }, 序) => ({ 数值: 天.groups[value] ?? 0, 颜色: 颜色(序) })),
          { 数值: 天.other, 颜色: 其余颜色 },
        ]
      : [{ 数值: 天.count }],
  }));
  const 标题 = groupBy
    ? 双语(`${种类} · 按天，按${字段}分组`, `${种类} · by day, grouped by ${字段}`)
    : 双语(`${种类} · 按天`, `${种类} · by day`);
  const 左 = 块(
    'ds-stack',
    各列.length > 0 ? 创建柱状图(各列) : 创建说明行(双语('所选日期内没有数据。', 'No data in the selected range.')),
    groups.length > 0 && 创建图例(各组.map(({ 色, 名称 }) => [色, 名称])),
  );
  const 右 = 块(
    'ds-stack',
    块(
      'ds-kv',
      创建小指标(双语('总条数', 'Total events'), 计数文案(total.count)),
      创建小指标(双语('人数', 'Users'), 计数文案(total.users)),
    ),
    groupBy && [
      创建元素('h3', { children: 双语(`按${字段}`, `By ${字段}`) }),
      创建横条列表(
        各组.map(({ 名称, count }) => 创建横条(名称, count, 最大, 计数文案(count), 占比文案(count, total.count))),
      ),
      创建说明行(
        双语(
          '只列条数最多的前 8 个分组值，其余合并为「其他」，加起来等于总条数。',
          'Top 8 group values only; the rest are merged into "Other". They add up to the total.',
        ),
      ),
    ],
  );
  return 创建数据面板({ 标题, 来源: ['event'], 口径 }, 创建面板网格('g12', [左, 右]));
}

/**
 * Shows `recent` in the order and number received; nothing is sorted or cut here. Fields become
 * one string, such as `to=x · n=2`.
 */
const 创建原始记录面板 = ({ recent }: 事件查询答复) =>
  创建数据面板(
    {
      标题: 双语('最近 10 条原始记录', 'Latest 10 raw records'),
      来源: ['event'],
      口径: 双语('从近到远', 'Newest first'),
    },
    recent.length === 0
      ? 创建说明行(双语('所选日期内没有记录。', 'No records in the selected range.'))
      : 创建表格(
          [
            双语('时间（北京时间）', 'Time (Beijing)'),
            双语('用户', 'User'),
            双语('字段', 'Fields'),
            双语('App 版本', 'App version'),
            双语('平台', 'Platform'),
          ],
          recent.map((条) => [
            短时间(条.occurredAt),
            用户格(条.nickname, 条.userId),
            块(
              'ds-wrap',
              Object.entries(条.fields)
                .map((字段) => 字段.join('='))
                .join(' · '),
            ),
            条.appVersion,
            平台文案(条.platform),
          ]),
        ),
  );

const 创建页脚说明 = () =>
  创建数据面板(
    { 标题: 双语('说明', 'Notes') },
    创建说明行(
      双语(
        '事件按用户的业务日（凌晨 3 点分界）分天，只有枚举字段和数字，没有任何原文。关掉可选分析的人不计入。只看一个人时会留下查看记录。',
        'Events are grouped by each user’s business day (3 AM cut-off) and hold only enum fields and numbers, never text. People who turned optional analytics off are left out. Looking at one person leaves a view record.',
      ),
    ),
  );

export class 埋点事件查询页 implements 后台嵌入视图 {
  private 种类: 埋点事件种类 = 'app_session';
  private 分组: 分组字段 | undefined;
  private 平台: 埋点平台 | 'all' = 'all';
  /**
   * Created once and put back by each 渲染条件, so typed text survives the redraw. The text takes
   * effect at the next query, whichever control starts it.
   */
  private readonly 用户输入 = 创建搜索框(
    双语('留空 = 全部用户', 'Empty = all users'),
    双语('用户 ID', 'User ID'),
    () => this.打开(),
    'text',
  );
  private readonly 条件区 = 块('ds-fields');
  private readonly 结果: 后台嵌入视图;
  readonly 根元素: HTMLElement;

  constructor(读取日期: 读取日期) {
    this.结果 = new 后台数据视图(
      读取日期,
      async (范围, 信号) => {
        // Blank or whitespace-only input means all users, and the key is then left out of the
        // request; an unset 分组 is left out the same way.
        const userId = this.用户输入.value.trim();
        const 条件 = {
          kind: this.种类,
          platform: this.平台,
          ...(this.分组 && { groupBy: this.分组 }),
          ...(userId && { userId }),
        };
        const 口径 = 双语(
          `${区间文案(范围)} · 用户：${userId || '全部'}`,
          `${区间文案(范围)} · User: ${userId || 'all'}`,
        );
        // The caption travels with the answer, so the panel names the dates and user that were
        // sent even if the input has been edited since.
        return { 口径, 回答: await 后台调用(事件查询契约, { ...请求区间(范围), ...条件 }, 信号) };
      },
      ({ 回答, 口径 }) => [this.渲染结果(回答, 口径), 创建页脚说明()],
    );
    const 口径 = 双语('日期范围用上方日期栏', 'Dates from the date bar above');
    this.根元素 = 块(
      'ds-stack',
      创建数据面板({ 标题: 双语('查询条件', 'Query'), 来源: ['event'], 口径 }, this.条件区),
      this.结果.根元素,
    );
    this.渲染条件();
  }

  /**
   * An arrow field because 打开 is handed to a button as a bare handler and must keep `this`.
   */
  打开 = (): Promise<void> => this.结果.打开();
  销毁 = (): void => this.结果.销毁();

  /**
   * 平台 defaults to the current one, so changes of kind or grouping keep it. 分组 has no default
   * because undefined is a real choice: no grouping.
   */
  private 重新查询(种类: 埋点事件种类, 分组: 分组字段 | undefined, 平台 = this.平台): Promise<void> {
    [this.种类, this.分组, this.平台] = [种类, 分组, 平台];
    this.渲染条件();
    return this.打开();
  }

  /**
   * Group choices depend on the kind, so a change of kind passes undefined for the grouping: `to`
   * from `page_leave` is not offered for `app_session`.
   */
  private 渲染条件(): void {
    const 种类们 = 埋点事件种类组.map((值) => ({ 值, 名称: 事件种类文案(值) }));
    const 字段们 = [...共同字段, ...各种类字段[this.种类]].map((值) => ({ 值, 名称: 埋点字段名称(值) }));
    const 平台们 = (['all', ...埋点平台模式.options] as const).map((值) => ({ 值, 名称: 平台文案(值) }));
    const 不分组 = { 值: undefined, 名称: 双语('不分组', 'No grouping') };
    换内容(
      this.条件区,
      创建字段(
        双语('事件种类', 'Event kind'),
        创建分段选择(种类们, this.种类, (值) => this.重新查询(值, undefined)),
      ),
      创建字段(
        双语('平台', 'Platform'),
        创建分段选择(平台们, this.平台, (值) => this.重新查询(this.种类, this.分组, 值)),
      ),
      创建字段(
        双语('按字段分组', 'Group by field'),
        创建分段选择([不分组, ...字段们], this.分组, (值) => this.重新查询(this.种类, 值)),
      ),
      创建字段(
        双语('用户（填用户 ID 只看这个人）', 'User (ID to see one person)'),
        块('ds-row', this.用户输入, 创建按钮(双语('查询', 'Query'), this.打开, { 样式: '主要' })),
      ),
    );
  }

  private 渲染结果(回答: 事件查询答复, 口径: string): 子内容 {
    if (回答.userAnalyticsOff) {
      return 创建数据面板(
        { 标题: 双语('结果', 'Result'), 来源: ['event'] },
        创建说明行(双语('该用户已关闭可选分析', 'This user has turned off optional analytics')),
      );
    }
    const 目录 = 创建可点击表格(
      [
        双语('事件', 'Event'),
        双语('说明', 'Description'),
        靠右(双语('范围内条数', 'Events in range')),
        靠右(双语('人数', 'Users')),
      ],
      埋点事件种类组.map((种类) => {
        // Kinds come from 埋点事件种类组, so one without a catalog entry still gets a row, with dashes
        // instead of counts. The selected row follows 回答.kind, the kind these results belong to,
        // not the current control.
        const 数 = 回答.catalog.find(({ kind }) => kind === 种类);
        return {
          单元格: [
            两行(事件种类文案(种类), 种类),
            种类说明(种类),
            数 ? 计数文案(数.count) : '—',
            数 ? 计数文案(数.users) : '—',
          ],
          选中: 种类 === 回答.kind,
          点击: () => this.重新查询(种类, undefined),
        };
      }),
    );
    return [
      创建结果面板(回答, 口径),
      创建原始记录面板(回答),
      创建数据面板(
        {
          标题: 双语('事件目录', 'Event catalog'),
          来源: ['event'],
          口径: 双语('点一行切换到这个事件', 'Click a row to switch'),
        },
        目录,
      ),
    ];
  }
}

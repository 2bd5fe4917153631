/*
 * Draws a dashboard view of how people answered the source questionnaire: headline counts, shares
 * per source and storefront, and a paged table of the typed-in "other" answers. Opening the view
 * reads the date range and the language filter once, fetches the statistics, draws them, and then
 * fetches page one of the answers with the same conditions. Later page turns redraw the lower area
 * alone. Statistics and paging run through separate loaders, so either can be cancelled without
 * the other, and destroying the view cancels both.
 */
import { 创建元素, type 子内容 } from '../../toolkit/base';
import {
  其他原文契约,
  type 其他原文答复,
  回答语言模式,
  来源统计契约,
  type 来源统计答复,
} from '../../toolkit/contracts/api/dashboard';
import { 获得当前语言 } from '../../toolkit/contracts/language';
import { 获得网页日志 } from '../../toolkit/contracts/log';
import { 地区码对照表 } from '../../toolkit/contracts/regions';
import { 双语 } from '../../toolkit/texts/pair';
import {
  创建加载占位,
  创建待定提示,
  创建指标卡组,
  创建数据面板,
  创建横条列表,
  创建表格,
  创建进度行,
  创建错误行,
  创建面板网格,
} from '../kit/blocks';
import { 创建表的分页条, 创建选择框, 块, 换内容, 每页条数 } from '../kit/controls';
import { 占比文案, 完整时间, 计数文案, 请求区间 } from '../kit/formats';
import { type 后台嵌入视图, 最新加载, type 读取日期 } from '../kit/view';
import { 后台文案, 按表取名 } from '../texts';
import { 后台调用 } from '../token';

const 来源文案 = 按表取名({
  xiaohongshu: ['小红书', 'Xiaohongshu'],
  douyin: ['抖音', 'Douyin'],
  wechat: ['微信 / 朋友圈', 'WeChat / Moments'],
  friend: ['朋友推荐', 'Friend'],
  app_store_search: ['应用商店搜索', 'App Store search'],
  creator: ['博主推荐', 'Creator'],
  tiktok: ['TikTok', 'TikTok'],
  instagram: ['Instagram', 'Instagram'],
  youtube: ['YouTube', 'YouTube'],
  pinterest: ['Pinterest', 'Pinterest'],
  other: ['其他（自己填写）', 'Other (typed in)'],
});
const 语言文案 = 按表取名({
  all: ['全部语言', 'All languages'],
  'zh-CN': ['中文', 'Chinese'],
  'en-US': ['英文', 'English'],
});

/**
 * Null and the empty string both give the "unknown" text. A code missing from the table, or one
 * Intl has no name for, comes back as it is, so the caller gets something to show in each case.
 */
export function 店面地区名(码: string | null): string {
  if (!码) return 双语('未知（安卓、网页或旧版）', 'Unknown (Android, web or old version)');
  // The own-key check keeps names inherited from Object.prototype, such as "constructor", from
  // counting as region codes.
  if (!Object.hasOwn(地区码对照表, 码)) return 码;
  // With fallback 'none', a region without a name yields undefined and the line below can test for
  // it. The default fallback would hand back the code itself, which would then pass for a name.
  const 名 = new Intl.DisplayNames(获得当前语言(), { type: 'region', fallback: 'none' }).of(地区码对照表[码] as string);
  return 名 ? `${名} (${码})` : 码;
}

/**
 * total includes the people who skipped, and it is the denominator for the bars in both panels.
 * With total 200 and skipped 50, the cards show 200, 50 (25%) and 150, and a source picked by 30
 * people shows 15%, not 20%.
 */
const 渲染统计 = ({ total, skipped, options, countries }: 来源统计答复): 子内容 => [
  创建指标卡组([
    {
      标题: 双语('回答人数', 'Answered'),
      值: 计数文案(total),
      说明: 双语('所选日期内回答过问卷的人，含跳过', 'People who answered in the range, including skips'),
    },
    {
      标题: 双语('跳过人数', 'Skipped'),
      值: 计数文案(skipped),
      说明: 双语(`占回答人数 ${占比文案(skipped, total)}`, `${占比文案(skipped, total)} of answers`),
    },
    {
      标题: 双语('选了来源的人数', 'Picked a source'),
      值: 计数文案(total - skipped),
      说明: 双语('回答人数减去跳过人数', 'Answered minus skipped'),
    },
  ]),
  创建面板网格('', [
    创建数据面板(
      { 标题: 双语('各来源人数与占比（分母含跳过）', 'People per source (share includes skips)') },
      创建横条列表([
        ...options.map(({ option, count }) => 创建进度行(来源文案(option), count, total)),
        创建进度行(双语('跳过', 'Skipped'), skipped, total),
      ]),
    ),
    创建数据面板(
      { 标题: 双语('店面国家分布', 'App Store storefront countries') },
      countries.length > 0
        ? 创建横条列表(countries.map(({ country, count }) => 创建进度行(店面地区名(country), count, total)))
        : 创建待定提示(后台文案('还没有数据')),
    ),
  ]),
];

/**
 * 页码 is the page that was requested, passed in by the caller because the answer is read here only
 * for total and items. The language cell names the language in its own words, and its lang
 * attribute tells the browser which one it is.
 */
const 渲染其他列表 = ({ total, items }: 其他原文答复, 页码: number, 翻到: (页码: number) => unknown) =>
  创建数据面板(
    {
      标题: 双语(
        `「其他」原文（共 ${total} 条，最新在前，不显示是谁填的）`,
        `"Other" answers (${total} total, newest first, author not shown)`,
      ),
    },
    items.length === 0
      ? 创建待定提示(后台文案('还没有数据'))
      : [
          创建表格(
            [
              双语('时间（北京时间）', 'Time (Beijing)'),
              双语('语言', 'Language'),
              双语('店面国家', 'Storefront'),
              双语('原文', 'Text'),
            ],
            items.map(({ answeredAt, language: lang, country, text }) => [
              完整时间(answeredAt),
              创建元素('span', { lang, children: lang === 'zh-CN' ? '中文' : 'English' }),
              店面地区名(country),
              块('ds-wrap', text),
            ]),
          ),
          创建表的分页条(双语(`第 ${页码} 页`, `Page ${页码}`), { 总数: total, 行们: items, 页码 }, 翻到),
        ],
  );

export class 用户来源页 implements 后台嵌入视图 {
  private readonly 加载 = new 最新加载();
  /**
   * Kept apart from 加载 because the list is requested from inside the callback of the statistics
   * load, and a page turn has to leave that load alone.
   */
  private readonly 翻页加载 = new 最新加载();
  private readonly 语言筛选 = 创建选择框(
    双语('回答时的语言', 'Answer language'),
    回答语言模式.options.map((值) => ({ 值, 名称: 语言文案(值) })),
    () => this.打开(),
  );
  private readonly 内容区 = 块('ds-stack');
  private readonly 其他区 = 块('');
  /**
   * Field initializers run in the order written, so the filter and the two areas must stay above
   * this line, which places them in the toolbar and the stack.
   */
  readonly 根元素 = 块('ds-stack', 块('toolbar', this.语言筛选), this.内容区, this.其他区);
  private readonly 读取日期: 读取日期;

  constructor(读取日期: 读取日期) {
    this.读取日期 = 读取日期;
  }

  /**
   * Also runs whenever the language filter changes. Everything created in here, including the
   * pager callbacks, belongs to this one opening.
   */
  打开(): Promise<void> {
    // Captured once and reused for page turns: changing the dates afterwards has no effect on the
    // list until the view is opened again, so the pages and the statistics describe the same
    // range.
    const 条件 = { ...请求区间(this.读取日期()), language: 回答语言模式.parse(this.语言筛选.value) };
    // 页码跟着画出来的那一页走：翻页失败了，再点还是同一页。
    const 加载其他列表 = (page: number, 失败: (错误: unknown) => void): Promise<void> =>
      this.翻页加载.运行(
        (信号) => 后台调用(其他原文契约, { ...条件, page, size: 每页条数 }, 信号),
        (回答) => 换内容(this.其他区, 渲染其他列表(回答, page, 翻到)),
        失败,
      );
    // A failed page turn is only logged, which leaves the current rows and pager in place.
    const 翻到 = (页码: number) => 加载其他列表(页码, (错误) => void 获得网页日志().warn('读取「其他」原文失败', 错误));
    // Used for the statistics and for the first list page. If the first page fails, the error row
    // therefore replaces statistics that were already drawn.
    const 整页失败 = (错误: unknown) => 换内容(this.内容区, 创建错误行(错误));
    // Has to come before the areas are cleared, since a page requested under the previous
    // conditions could otherwise still land in the emptied list area.
    this.翻页加载.取消();
    换内容(this.内容区, 创建加载占位());
    换内容(this.其他区);
    return this.加载.运行(
      (信号) => 后台调用(来源统计契约, 条件, 信号),
      (回答) => {
        换内容(this.内容区, 渲染统计(回答));
        return 加载其他列表(1, 整页失败);
      },
      整页失败,
    );
  }

  销毁(): void {
    this.加载.取消();
    this.翻页加载.取消();
  }
}

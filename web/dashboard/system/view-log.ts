/*
 * Shows the log of who looked at which sensitive user data, filtered by kind and by viewer and
 * split into pages. The chosen kind and page number live in the object, while the viewer is read
 * from its select box at request time. Every filter change goes through 打开, which stores the page
 * and reloads the inner data view; that view fetches with the current filters and hands the answer
 * to the table builder.
 */
import { type 查看类型, 查看类型模式, type 查看记录, 查看记录契约 } from '../../toolkit/contracts/api/dashboard';
import { 双语 } from '../../toolkit/texts/pair';
import { 两行, 创建待定提示, 创建状态标签, 创建表格, 创建面板, 用户格 } from '../kit/blocks';
import { 创建分段选择, 创建字段, 创建条数分页条, 创建选择框, 块, 换内容, 换选项, 每页条数 } from '../kit/controls';
import { 完整时间, 缩短编号, 请求区间 } from '../kit/formats';
import { type 后台嵌入视图, 后台数据视图, type 读取日期 } from '../kit/view';
import { 按表取名, 翻译固定文案 } from '../texts';
import { 后台调用 } from '../token';

const 类型文案 = 按表取名({
  all: ['全部', 'All'],
  phone: ['手机号', 'Phone number'],
  content: ['对话原文', 'Chat text'],
  behavior: ['行为数据', 'Behavior'],
  vector: ['记忆向量', 'Memory vectors'],
});
/**
 * There is no colour for "all", which is only a filter choice; records look up the colour of their
 * own kind.
 */
const 类型色调 = { phone: 'warn', content: 'block', behavior: 'info', vector: 'mute' } as const;
const 对象文案 = 按表取名({
  turn: ['一轮对话', 'A turn'],
  session: ['一个会话', 'A session'],
  turns: ['轮次列表', 'List of turns'],
  sessions: ['会话列表', 'List of sessions'],
  timeline: ['行为记录', 'Activity log'],
  state: ['每日状态', 'Daily status'],
  duration: ['使用时长', 'Usage time'],
  events: ['事件查询', 'Event query'],
});

/**
 * A kind missing from the table comes back from 按表取名 as it is, so unknown kinds stay readable and
 * the dash stands only for an empty one.
 */
export const 对象格 = (条: Omit<查看记录, 'kind'>) => 两行(对象文案(条.targetKind) || '—', 缩短编号(条.targetId));

export class 查看记录页 implements 后台嵌入视图 {
  private 类型: 查看类型 | 'all' = 'all';
  private 页码 = 1;
  private readonly 全部人 = { 值: '', 名称: 类型文案('all') };
  private readonly 类型区 = 块('');
  /**
   * Needs 全部人 to be initialised above it. The callback looks up 结果 when it runs, so the
   * constructor may assign that later.
   */
  private readonly 查看人选择 = 创建选择框(双语('查看人', 'Viewer'), [this.全部人], () => this.打开());
  private readonly 结果: 后台嵌入视图;
  readonly 根元素: HTMLElement;

  constructor(读取日期: 读取日期) {
    this.结果 = new 后台数据视图(
      读取日期,
      (范围, 信号) => {
        const adminUserId = this.查看人选择.value;
        // Built anew for each request, so it picks up the latest kind and page. adminUserId is
        // added only when a viewer is chosen.
        const 条件 = { kind: this.类型, page: this.页码, size: 每页条数, ...(adminUserId && { adminUserId }) };
        return 后台调用(查看记录契约, { ...请求区间(范围), ...条件 }, 信号);
      },
      ({ admins, items, total }) => {
        // The list of viewers arrives with each answer, so the options are replaced before the
        // table is drawn. An admin without a name is listed by user ID.
        换选项(this.查看人选择, [
          this.全部人,
          ...admins.map(({ userId, name }) => ({ 值: userId, 名称: name || userId })),
        ]);
        return this.渲染结果(items, total);
      },
    );
    const 筛选 = 块(
      'ds-fields',
      创建字段(双语('类型', 'Type'), this.类型区),
      创建字段(双语('查看人', 'Viewer'), this.查看人选择),
    );
    this.根元素 = 块('ds-stack', 筛选, this.结果.根元素);
    this.渲染类型条();
  }

  /**
   * Filter changes call this without an argument and so return to page 1, because the old page
   * number may lie beyond the end of the new result. Only the pager passes a number.
   */
  打开(页码 = 1): Promise<void> {
    this.页码 = 页码;
    return this.结果.打开();
  }

  销毁(): void {
    this.结果.销毁();
  }

  private 渲染类型条(): void {
    const 选项们 = (['all', ...查看类型模式.options] as const).map((值) => ({ 值, 名称: 类型文案(值) }));
    // The kind must be stored first: both the redrawn bar, which marks the selected option, and
    // the request read it.
    const 选择 = (类型: 查看类型 | 'all') => {
      this.类型 = 类型;
      this.渲染类型条();
      return this.打开();
    };
    换内容(this.类型区, 创建分段选择(选项们, this.类型, 选择));
  }

  private 渲染结果(记录们: 查看记录[], 总数: number): HTMLElement {
    return 创建面板(
      记录们.length === 0
        ? 创建待定提示(翻译固定文案('还没有查看记录'))
        : 创建表格(
            [
              双语('时间（北京时间）', 'Time (Beijing)'),
              双语('查看人', 'Viewer'),
              双语('类型', 'Type'),
              翻译固定文案('被看用户'),
              翻译固定文案('对象'),
            ],
            记录们.map((条) => [
              完整时间(条.viewedAt),
              条.adminName || 条.adminUserId,
              创建状态标签(类型文案(条.kind), 类型色调[条.kind]),
              用户格(条.targetNickname, 条.targetUserId),
              对象格(条),
            ]),
          ),
      创建条数分页条({ 总数, 行们: 记录们, 页码: this.页码 }, (页码) => this.打开(页码)),
    );
  }
}

/*
 * Renders each user as a table section of two rows: the figures, and a preview of recent turns
 * that stays hidden until expanded. Which users are expanded, and the preview requests already
 * made, live in the view object rather than in the rows, so rows built again come back in the same
 * state until the view is reset. Expanding a row fetches its turns for the dates selected at that
 * moment, and links in both rows hand over to the detail page through the injected callback.
 */
import { 创建元素, type 子内容 } from '../../toolkit/base';
import { type AI用户行, type AI轮次列表, AI轮次列表契约 } from '../../toolkit/contracts/api/dashboard-ai';
import { 创建图标 } from '../../toolkit/icons';
import { 双语, 英文单复数 } from '../../toolkit/texts/pair';
import { 两行, 创建状态标签, 创建说明行 } from '../kit/blocks';
import { 创建链接按钮, 块, 字, 换内容, 粗体 } from '../kit/controls';
import { 比率文案, 短时间, 计数文案, 请求区间, 金额文案 } from '../kit/formats';
import { 最新加载, type 读取日期 } from '../kit/view';
import { 翻译固定文案 } from '../texts';
import { 后台调用 } from '../token';
import { 创建头像, 新的在前, 显示名, 结束方式标签, 轮次用量文案 } from './parts';

type 依赖 = { 读取日期: 读取日期; 打开详情: (行: AI用户行, 轮次?: string) => unknown };

const 不给看 = () => 创建说明行(翻译固定文案('已关闭，不显示内容'));

export class AI用户分组视图 {
  private readonly 依赖: 依赖;
  private readonly 展开集合 = new Set<string>();
  private readonly 预览缓存 = new Map<string, Promise<AI轮次列表>>();

  constructor(依赖: 依赖) {
    this.依赖 = 依赖;
  }

  重置(): void {
    this.展开集合.clear();
    this.预览缓存.clear();
  }

  创建用户分组(行: AI用户行): HTMLTableSectionElement {
    const 格 = (children: 子内容, 类名 = '') => 创建元素('td', { className: 类名, children });
    const 数字们 = [
      计数文案(行.turns),
      计数文案(行.inputTokens + 行.outputTokens),
      比率文案(行.cacheHitRate),
      金额文案(行.estimatedCostCny),
    ];
    const 异常们 = [
      `${翻译固定文案('超时')} ${行.turnTimeouts}`,
      `${翻译固定文案('压缩')} ${行.compressSuccess}/${行.compressTimeout}/${行.compressFailed}`,
      `${翻译固定文案('拦截')} ${行.outputBlocked}`,
    ];
    const 开关 = 行.experienceImprovementEnabled
      ? 字('ds-tag on', 翻译固定文案('开启'))
      : 字('ds-tag off', 双语('已关闭', 'Off'));
    开关.title = 翻译固定文案('数据用于优化体验');
    // Refers to elements declared further down, so it must not run until all of them exist; the
    // first call comes right before the section is returned.
    const 显示 = () => {
      const 展开 = this.展开集合.has(行.userId);
      按钮.ariaExpanded = String(展开);
      主行.classList.toggle('open', 展开);
      预览行.hidden = !展开;
      if (展开) this.渲染最近轮次(行, 预览格);
    };
    const 按钮 = 创建链接按钮(
      创建图标('chevron-down', 16),
      () => {
        // Set.delete returns true if the user was expanded, so one expression covers both
        // directions of the toggle.
        if (!this.展开集合.delete(行.userId)) this.展开集合.add(行.userId);
        显示();
      },
      翻译固定文案('展开最近对话'),
    );
    const 主行 = 创建元素('tr', {
      className: 'ai-user-row',
      children: [
        格(按钮),
        格(
          块(
            'ds-row',
            创建头像(显示名(行)),
            块(
              '',
              两行(
                创建链接按钮(显示名(行), () => this.依赖.打开详情(行)),
                行.phone,
              ),
            ),
          ),
        ),
        数字们.map((数字) => 格(数字, 'num right')),
        格(异常们.map((文字) => 字('ds-sub', 文字))),
        格(开关),
      ],
    });
    // The span is taken from the finished main row, so adding a column there needs no change here.
    const 预览格 = 创建元素('td', { colSpan: 主行.cells.length });
    const 预览行 = 创建元素('tr', { className: 'ai-expand-row', children: 预览格 });
    显示();
    return 创建元素('tbody', { children: [主行, 预览行] });
  }

  private 渲染最近轮次(行: AI用户行, 格: HTMLElement): void {
    const 框 = 块('ai-expand-box');
    换内容(格, 框);
    // Users who turned the setting off get the notice without any request being sent.
    if (!行.experienceImprovementEnabled) return 换内容(框, 不给看());
    const 范围 = this.依赖.读取日期();
    const 键 = [行.userId, 范围.开始, 范围.结束].join('|');
    const 读 = async () => {
      // The promise itself is cached per user and date range, so expanding again during loading
      // joins the same request. A failed one is removed, which lets the next attempt ask the
      // server again.
      const 请求 = this.预览缓存.get(键) ?? 后台调用(AI轮次列表契约, { userId: 行.userId, ...请求区间(范围) });
      this.预览缓存.set(键, 请求);
      return 请求.catch((错误) => {
        this.预览缓存.delete(键);
        throw 错误;
      });
    };
    void new 最新加载().填入(框, 读, (回答) => this.创建最近轮次框(行, 回答));
  }

  private 创建最近轮次框(行: AI用户行, { contentVisible, turns }: AI轮次列表): 子内容 {
    if (!contentVisible) return 不给看();
    // With no turns in the range, the link below passes undefined and opens the user's details
    // without a chosen turn.
    const 最近的 = 新的在前(turns).slice(0, 3);
    return [
      块(
        'ds-between',
        粗体(翻译固定文案('最近 3 轮')),
        创建链接按钮(翻译固定文案('查看详情'), () => this.依赖.打开详情(行, 最近的[0]?.eventGroupId)),
      ),
      最近的.length === 0 && 创建说明行(翻译固定文案('所选区间没有聊天记录')),
      最近的.map((轮) =>
        块(
          'ai-turn-mini',
          字('ds-muted', 短时间(轮.startedAt)),
          字('ds-line', 轮.userMessagePreview || '—'),
          结束方式标签(轮.endKind),
          字(
            'ds-hint',
            轮次用量文案(轮, 双语('次请求', 英文单复数(轮.modelRequests, 'request', 'requests'))),
            ' ',
            轮.hasCompression && 创建状态标签(翻译固定文案('有压缩'), 'info'),
          ),
        ),
      ),
    ];
  }
}

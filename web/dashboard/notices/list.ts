/*
 * Shows announcements as count cards, a status filter, a table and a pager. 刷新 drives it: it asks
 * for one page under the current filter, keeps the returned counts in 各状态, then redraws cards,
 * filter and table. Filter clicks and page changes come back through 刷新, while creating, viewing
 * and editing go to the callbacks given to the constructor. Revoke and delete hand a confirmation
 * and a request to 问过再做 from the base class.
 */
import type { 子内容 } from '../../toolkit/base';
import type { 公告列表项, 公告状态 } from '../../toolkit/contracts/announcement';
import { 删除公告契约, 后台公告列表契约, 撤回公告契约 } from '../../toolkit/contracts/api/dashboard-notices';
import { 显示确认对话框 } from '../../toolkit/dialogs';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建待定提示, 创建指标卡组, 创建表格, 创建面板, 靠右 } from '../kit/blocks';
import { 创建按钮, 创建条数分页条, 创建链接按钮, type 动作, 块, 换内容, 每页条数 } from '../kit/controls';
import { 占比文案, 计数文案 } from '../kit/formats';
import { 翻译固定文案 } from '../texts';
import { 公告视图基类 } from './board';
import { 公告时间, 公告标题, 公告状态徽标, 公告请求, 创建筛选组, 确认撤回, 范围文案 } from './shared';

type 回调 = { 新建: 动作; 查看: (条: 公告列表项) => unknown; 编辑: (条: 公告列表项) => unknown };

const 确认删除 = () =>
  显示确认对话框(双语('确认删除这份草稿？', 'Delete this draft?'), 双语('删除后无法恢复。', 'This cannot be undone.'), {
    确定文本: 翻译固定文案('删除'),
    危险: true,
  });

export class 公告列表视图 extends 公告视图基类 {
  /**
   * Null means no status filter and matches the 全部 choice in the filter group.
   */
  private 筛选: 公告状态 | null = null;
  private 页码 = 1;
  private 各状态: Record<公告状态 | 'all', number> | undefined;
  private readonly 回调: 回调;
  private readonly 卡片区 = 块('');
  private readonly 筛选区 = 块('');
  private readonly 表格区 = 创建面板();

  constructor(回调: 回调) {
    super();
    this.回调 = 回调;
    const 新建 = 块('ds-end', 创建按钮(双语('新建公告', 'New announcement'), 回调.新建, { 样式: '主要' }));
    // These containers are attached once; later refreshes only swap what is inside them.
    this.根元素.append(this.卡片区, 块('toolbar', this.筛选区, 新建), this.状态.根元素, this.表格区);
  }

  async 刷新(页码 = this.页码): Promise<void> {
    this.页码 = 页码;
    // Drawn before the request so a newly picked filter shows at once. The counts are still those
    // of the last read, or dashes on the first.
    this.渲染计数();
    const 请求 = 公告请求(后台公告列表契约, { page: 页码, size: 每页条数, status: this.筛选 });
    const 结果 = await this.读取(双语('正在读取公告…', 'Loading announcements…'), 请求);
    if (!结果) return;
    if (!结果.成功) return this.放重试(this.表格区, 双语('重试读取公告', 'Retry loading announcements'));
    const { summary, items, total } = 结果.数据;
    this.各状态 = summary;
    // The last row of a page may have gone, for instance after a delete. If page 3 comes back
    // empty, page 2 is read instead, and so on down to page 1, where an empty list is accepted.
    if (items.length === 0 && 页码 > 1) return this.刷新(页码 - 1);
    this.渲染计数();
    const 数字列们 = [
      双语('目标人数', 'Targets'),
      双语('已读', 'Read'),
      双语('未读', 'Unread'),
      双语('已读率', 'Read rate'),
    ].map(靠右);
    const 列们 = [
      双语('公告标题', 'Title'),
      双语('状态', 'Status'),
      双语('发布时间', 'Published at'),
      双语('发送范围', 'Audience'),
      ...数字列们,
      双语('操作', 'Actions'),
    ];
    换内容(
      this.表格区,
      items.length === 0
        ? 创建待定提示(双语('还没有公告', 'No announcements yet'))
        : 创建表格(
            列们,
            items.map((条) => this.一行(条)),
          ),
      创建条数分页条({ 总数: total, 行们: items, 页码 }, (新页码) => this.刷新(新页码)),
    );
  }

  private 渲染计数(): void {
    const { all, published, draft, revoked } = this.各状态 ?? {};
    const 三种: [公告状态, string, number | undefined][] = [
      ['published', 双语('已发布', 'Published'), published],
      ['draft', 双语('草稿', 'Drafts'), draft],
      ['revoked', 双语('已撤回', 'Revoked'), revoked],
    ];
    // An unknown count shows a dash, so it cannot be mistaken for a real zero.
    const 卡 = (标题: string, 数?: number) => ({ 标题, 值: 数 === undefined ? '—' : 计数文案(数) });
    换内容(
      this.卡片区,
      创建指标卡组([卡(双语('公告总数', 'Total announcements'), all), ...三种.map(([, 标题, 数]) => 卡(标题, 数))]),
    );
    换内容(
      this.筛选区,
      创建筛选组(
        双语('按状态筛选公告', 'Filter announcements by status'),
        [[null, 双语('全部', 'All'), all], ...三种],
        this.筛选,
        (筛选) => {
          // Set before 刷新, which reads it for the request. Paging restarts at 1 because the old
          // page number belongs to another result set.
          this.筛选 = 筛选;
          return this.刷新(1);
        },
      ),
    );
  }

  private 一行(条: 公告列表项): 子内容[] {
    const { id, status, audience, targetCount, readCount } = 条;
    const 是草稿 = status === 'draft';
    const 撤回 = () => this.问过再做(确认撤回, () => 公告请求(撤回公告契约, { id }));
    const 删除 = () => this.问过再做(确认删除, () => 公告请求(删除公告契约, { id }));
    // Cells must keep the order of 列们 in 刷新. Drafts show dashes for the reading figures, and a
    // draft for all users has no target number yet. The check for targetCount above zero keeps the
    // read rate from dividing by zero.
    return [
      公告标题(条),
      公告状态徽标(status),
      公告时间(条.publishedAt),
      范围文案(audience),
      是草稿 && audience === 'all' ? 双语('发布时确定', 'Set on publish') : 计数文案(targetCount),
      是草稿 ? '—' : 计数文案(readCount),
      是草稿 ? '—' : 计数文案(条.unreadCount),
      是草稿 || targetCount <= 0 ? '—' : 占比文案(readCount, targetCount),
      块(
        'ds-row',
        !是草稿 &&
          创建链接按钮(
            翻译固定文案('查看'),
            () => this.回调.查看(条),
            双语('查看公告阅读明细', 'View announcement read details'),
          ),
        创建链接按钮(翻译固定文案('编辑'), () => this.回调.编辑(条), 双语('编辑公告', 'Edit announcement')),
        status === 'published' &&
          创建按钮(双语('撤回', 'Revoke'), 撤回, { 样式: '危险', 名称: 双语('撤回公告', 'Revoke announcement') }),
        是草稿 && 创建按钮(翻译固定文案('删除'), 删除, { 样式: '危险', 名称: 双语('删除草稿', 'Delete draft') }),
      ),
    ];
  }
}

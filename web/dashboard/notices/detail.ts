/*
 * Shows one announcement with its read counts and a filtered, paged list of recipients. 打开 resets
 * everything to the given id and calls 刷新, which reads the announcement first and then the
 * recipients; searching, filtering and paging reread just the recipients. The id, filter, keyword
 * and page live in fields, so a retry or a refresh after revoking returns to the same place.
 */
import { 创建元素 } from '../../toolkit/base';
import type { 公告详情, 公告阅读筛选 } from '../../toolkit/contracts/announcement';
import { 公告收件人契约, 后台公告详情契约, 撤回公告契约 } from '../../toolkit/contracts/api/dashboard-notices';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建待定提示, 创建指标卡组, 创建数据面板, 创建表格 } from '../kit/blocks';
import { 创建按钮, 创建搜索框, 创建条数分页条, 创建链接按钮, type 动作, 块, 换内容, 每页条数 } from '../kit/controls';
import { 占比文案, 计数文案 } from '../kit/formats';
import { 公告视图基类 } from './board';
import { 公告时间, 公告状态徽标, 公告请求, 创建筛选组, 找人占位, 确认撤回, 范围文案, 阅读徽标 } from './shared';

type 回调 = { 返回: 动作; 编辑: (条: Pick<公告详情, 'id' | 'status'>) => unknown };

const 正在读取 = () => 双语('正在读取阅读明细…', 'Loading read details…');

export class 公告详情视图 extends 公告视图基类 {
  private id = '';
  private 阅读筛选: 公告阅读筛选 = 'all';
  private 关键词 = '';
  private 页码 = 1;
  private readonly 回调: 回调;
  private readonly 头部区 = 块('ds-stack');
  private readonly 指标区 = 块('');
  private readonly 筛选区 = 块('');
  private readonly 表格区 = 块('ds-stack');
  /**
   * Copies the box into 关键词 on submit, so text typed but not searched leaves paging alone. It
   * stays above 搜索框 because fields are initialized in order and that one is handed this function.
   */
  private readonly 搜索 = () => {
    this.关键词 = this.搜索框.value.trim();
    return this.加载收件人(1);
  };
  private readonly 搜索框: HTMLInputElement = 创建搜索框(
    找人占位(),
    双语('搜索阅读明细用户', 'Search read-detail users'),
    this.搜索,
  );

  constructor(回调: 回调) {
    super();
    this.回调 = 回调;
    const 查询 = 创建按钮(双语('查询', 'Search'), this.搜索, {
      样式: '主要',
      名称: 双语('查询阅读明细', 'Search read details'),
    });
    const 明细 = 创建数据面板({ 标题: 双语('用户阅读明细', 'Read details') }, [
      块('toolbar', this.筛选区, 块('ds-row ds-end', this.搜索框, 查询)),
      this.表格区,
    ]);
    this.根元素.append(this.头部区, this.状态.根元素, this.指标区, 明细);
  }

  打开(id: string): Promise<void> {
    [this.id, this.阅读筛选, this.关键词, this.页码, this.搜索框.value] = [id, 'all', '', 1, ''];
    // 上一条公告的数字和按钮不能留着。
    for (const 区 of [this.指标区, this.筛选区, this.表格区]) 换内容(区);
    // Without an announcement the header holds just the way back, which therefore works while the
    // read is still running or after it failed.
    this.渲染头部();
    return this.刷新();
  }

  async 刷新(): Promise<void> {
    const 结果 = await this.读取(正在读取(), 公告请求(后台公告详情契约, { id: this.id }));
    if (!结果) return;
    this.渲染头部(结果.成功 ? 结果.数据 : undefined);
    // One after the other, not side by side: both go through 读取, and the second would raise the
    // number and make the first answer stale.
    if (结果.成功) await this.加载收件人();
  }

  private 渲染头部(公告?: 公告详情): void {
    const 返回 = 块(
      '',
      创建链接按钮(
        双语('← 返回公告列表', '← Back to announcements'),
        this.回调.返回,
        双语('返回公告列表', 'Back to announcement list'),
      ),
    );
    if (!公告) return 换内容(this.头部区, 返回);
    const { id, status, audience, publishedAt, targetCount } = 公告;
    const 撤回 = () => this.问过再做(确认撤回, () => 公告请求(撤回公告契约, { id }));
    const 操作 = [
      创建按钮(双语('编辑公告', 'Edit'), () => this.回调.编辑(公告), {
        样式: '主要',
        名称: 双语('编辑公告', 'Edit announcement'),
      }),
      status === 'published' &&
        创建按钮(双语('撤回公告', 'Revoke'), 撤回, { 名称: 双语('撤回公告', 'Revoke announcement') }),
    ];
    const 说明们 =
      audience === 'all'
        ? [
            双语('发送范围：发布时已有的全体用户', 'Audience: all users who existed at publish time'),
            双语('说明：新注册用户不在名单中。', 'Note: users who signed up later are not on the list.'),
          ]
        : [双语(`发送范围：指定用户（${targetCount} 位）`, `Audience: selected users (${targetCount})`)];
    换内容(
      this.头部区,
      返回,
      创建数据面板({ 标题: 公告.titleZh || 公告.titleEn, 操作 }, [
        块('ds-muted', 公告状态徽标(status), ' ', publishedAt && `${公告时间(publishedAt)} · `, 范围文案(audience)),
        块(
          'notice-info',
          说明们.map((行) => 块('', 行)),
        ),
      ]),
    );
  }

  private async 加载收件人(页码 = this.页码): Promise<void> {
    this.页码 = 页码;
    const 正文 = { id: this.id, filter: this.阅读筛选, search: this.关键词, page: 页码, size: 每页条数 };
    const 结果 = await this.读取(正在读取(), 公告请求(公告收件人契约, 正文));
    if (!结果) return;
    // The button runs 刷新, so the announcement is read again too; counts and filters drawn earlier
    // stay in place.
    if (!结果.成功) return this.放重试(this.表格区, 双语('重试读取阅读明细', 'Retry loading read details'));
    const { target, read, unread, matched, items } = 结果.数据;
    const 已读率 = 占比文案(read, target);
    // The rate text doubles as a colour stop. At 25% the main colour fills a quarter of the ring,
    // and the 0 of the second colour is raised to the stop before it, giving a hard edge there.
    const 环 = 创建元素('i', {
      className: 'notice-ring',
      style: { background: `conic-gradient(var(--主色调) ${已读率}, var(--主色调-极淡) 0)` },
    });
    换内容(
      this.指标区,
      创建指标卡组([
        { 标题: 双语('目标人数', 'Targets'), 值: 计数文案(target) },
        { 标题: 双语('已读人数', 'Read'), 值: 计数文案(read) },
        { 标题: 双语('未读人数', 'Unread'), 值: 计数文案(unread) },
        { 标题: 双语('已读率', 'Read rate'), 值: 块('ds-row', 已读率, 环) },
      ]),
    );
    const 三种: [公告阅读筛选, string, number][] = [
      ['all', 双语('全部', 'All'), target],
      ['read', 双语('已读', 'Read'), read],
      ['unread', 双语('未读', 'Unread'), unread],
    ];
    换内容(
      this.筛选区,
      创建筛选组(双语('按阅读状态筛选', 'Filter by read status'), 三种, this.阅读筛选, (筛选) => {
        this.阅读筛选 = 筛选;
        // Another filter may have fewer pages, so it starts at page 1; staying on page 3 could ask
        // for rows that are not there.
        return this.加载收件人(1);
      }),
    );
    换内容(
      this.表格区,
      items.length === 0
        ? 创建待定提示(双语('没有符合条件的用户', 'No matching users'))
        : 创建表格(
            [
              双语('用户', 'User'),
              双语('手机号', 'Phone'),
              双语('用户ID', 'User ID'),
              双语('阅读状态', 'Read status'),
              双语('首次阅读时间', 'First read at'),
            ],
            items.map((他) => [
              他.nickname ?? 双语('未命名用户', 'Unnamed user'),
              他.phone || '—',
              他.userId,
              阅读徽标(他.readAt),
              公告时间(他.readAt),
            ]),
          ),
      创建条数分页条({ 总数: matched, 行们: items, 页码 }, (新页码) => this.加载收件人(新页码), '位用户'),
    );
  }
}

/*
 * Shows chat sessions in a searchable, paged table, and opens one session's detail through 子视图切换.
 * 打开 reads the search text and dates once and passes them to 翻到, which loads a page and gives the
 * same values to the pager and the dates to the row clicks. Paging and details thus stay with the
 * query on screen even if the inputs change meanwhile; a new search is needed to pick up new
 * values.
 */
import { type 会话行, 全部会话契约 } from '../../toolkit/contracts/api/dashboard-ai';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建可点击表格, 创建待定提示, 创建面板, 用户格, 靠右 } from '../kit/blocks';
import { 创建按钮, 创建搜索框, 创建条数分页条, 块, 每页条数 } from '../kit/controls';
import { type 日期范围, 短时间, 缩短编号, 计数文案, 请求区间 } from '../kit/formats';
import { type 后台嵌入视图, 最新加载, type 读取日期 } from '../kit/view';
import { 翻译固定文案 } from '../texts';
import { 后台调用 } from '../token';
import { AI对话详情视图 } from './detail';
import { 子视图切换 } from './sub-view';

export class 全部会话视图 implements 后台嵌入视图 {
  private readonly 加载 = new 最新加载();
  private readonly 搜索框 = 创建搜索框(
    双语('搜索：用户昵称、用户 ID 或会话号', 'Search: nickname, user ID or session ID'),
    双语('搜索会话', 'Search sessions'),
    () => this.打开(),
    'text',
  );
  private readonly 内容区 = 创建面板();
  /**
   * 搜索框 and 内容区 must be initialised before this field, as the list is built from them.
   */
  private readonly 切换 = new 子视图切换(
    块(
      'ds-stack',
      块(
        'ds-row',
        this.搜索框,
        创建按钮(双语('搜索', 'Search'), () => this.打开()),
      ),
      this.内容区,
    ),
  );
  readonly 根元素 = this.切换.根元素;
  private readonly 读取日期: 读取日期;

  constructor(读取日期: 读取日期) {
    this.读取日期 = 读取日期;
  }

  打开(): Promise<void> {
    // An open detail would otherwise stay in front of the newly loaded list.
    this.切换.关上();
    return this.翻到(1, this.搜索框.value.trim(), this.读取日期());
  }

  销毁(): void {
    this.加载.取消();
    this.切换.关上();
  }

  private 翻到(page: number, search: string, 范围: 日期范围): Promise<void> {
    const 一行 = (会话: 会话行) => ({
      单元格: [
        用户格(会话.nickname, 会话.userId),
        缩短编号(会话.providerConversationId),
        短时间(会话.startedAt),
        短时间(会话.updatedAt),
        计数文案(会话.turns),
        计数文案(会话.tokens),
      ],
      点击: () => this.打开会话(会话, 范围),
    });
    const 列们 = [
      双语('用户', 'User'),
      双语('会话号', 'Session ID'),
      翻译固定文案('开始'),
      双语('最近更新', 'Updated'),
      靠右(翻译固定文案('轮数')),
      靠右(翻译固定文案('token')),
    ];
    // An empty search is left out of the request, and an empty page shows a notice in place of the
    // table but keeps the pager.
    return this.加载.填入(
      this.内容区,
      (信号) => 后台调用(全部会话契约, { ...请求区间(范围), page, size: 每页条数, ...(search && { search }) }, 信号),
      ({ items, total }) => [
        items.length > 0 ? 创建可点击表格(列们, items.map(一行)) : 创建待定提示(翻译固定文案('所选区间没有聊天记录')),
        创建条数分页条({ 总数: total, 行们: items, 页码: page }, (页码) => this.翻到(页码, search, 范围)),
      ],
    );
  }

  private 打开会话({ userId, nickname, providerConversationId: 选中会话 }: 会话行, 范围: 日期范围): Promise<void> {
    return this.切换.进入(
      new AI对话详情视图({ 用户: { userId, nickname }, ...范围, 选中会话 }, { 返回: () => this.切换.回来() }),
    );
  }
}

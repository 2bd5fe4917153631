/*
 * Lets the user search for people page by page, tick some and add them to the selection. Ticks
 * wait in 勾选 until 批量加入 moves them to 已选, which is what the owner reads through 已选用户 and 已选编号.
 * State changes end in 渲染, which rebuilds the table and the summary from these maps. Adding or
 * removing people also calls 变化.
 */
import { 创建元素 } from '../../toolkit/base';
import type { 公告候选用户 } from '../../toolkit/contracts/announcement';
import { 公告找人契约 } from '../../toolkit/contracts/api/dashboard-notices';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建待定提示, 创建表格 } from '../kit/blocks';
import { 创建按钮, 创建搜索框, 创建条数分页条, 创建链接按钮, 块, 字, 换内容, 状态行, 粗体 } from '../kit/controls';
import { 人数单位, 缩短编号 } from '../kit/formats';
import { 不用再读, 记下没读出来 } from '../kit/view';
import { 翻译固定文案 } from '../texts';
import { 公告请求, 找人占位 } from './shared';

const 每页人数 = 10;
const 收起时的人数 = 8;
/**
 * An empty nickname or phone is skipped like a missing one, down to the shortened ID.
 */
const 显示名 = ({ nickname, phone, userId }: 公告候选用户) => nickname || phone || 缩短编号(userId);

export class 公告用户选择器 {
  /**
   * Keyed by userId, so adding someone twice keeps one entry. Chips follow insertion order.
   */
  private readonly 已选 = new Map<string, 公告候选用户>();
  /**
   * Searching and paging leave this alone, so ticks made on page 1 are still there when page 2 is
   * added.
   */
  private readonly 勾选 = new Map<string, 公告候选用户>();
  private 当前页: { items: 公告候选用户[]; total: number; 页码: number; 关键词: string } | undefined;
  private 展开全部 = false;
  private 正在搜索 = false;
  private 请求序号 = 0;
  private readonly 变化: () => void;
  /**
   * Must be declared before 搜索框 and 搜索按钮, whose initialisers pass it on. It reads the box only
   * when called.
   */
  private readonly 按输入搜索 = () => this.搜索(this.搜索框.value.trim(), 1);
  private readonly 搜索框: HTMLInputElement = 创建搜索框(
    找人占位(),
    双语('搜索用户关键词', 'User search keyword'),
    this.按输入搜索,
  );
  private readonly 搜索按钮 = 创建按钮(双语('搜索', 'Search'), this.按输入搜索, {
    样式: '主要',
    名称: 双语('搜索用户', 'Search users'),
  });
  private readonly 加入按钮 = 创建按钮(双语('批量加入', 'Add selected'), () => this.批量加入(), {
    名称: 双语('批量加入', 'Add selected users'),
  });
  private readonly 状态 = new 状态行();
  private readonly 结果区 = 块('ds-stack');
  private readonly 摘要区 = 块('ds-row');
  readonly 根元素 = 块(
    'ds-stack',
    块('ds-row', this.搜索框, this.搜索按钮, 块('ds-end', this.加入按钮)),
    this.状态.根元素,
    this.摘要区,
    this.结果区,
  );

  constructor(变化: () => void) {
    this.变化 = 变化;
  }

  已选用户 = (): 公告候选用户[] => [...this.已选.values()];
  已选编号 = (): string[] => [...this.已选.keys()];

  /** 勾着的也清掉：它们可能在看不见的页上，会混进下一条公告。 */
  载入已选(用户们: 公告候选用户[]): void {
    this.已选.clear();
    this.勾选.clear();
    this.展开全部 = false;
    for (const 用户 of 用户们) this.已选.set(用户.userId, 用户);
    // 变化 is not called here, since the owner supplied this selection itself.
    this.渲染();
  }

  首次搜索(): void {
    // After a failed first search 当前页 is still unset, so a later call searches again.
    if (!this.当前页 && !this.正在搜索) void this.搜索('', 1);
  }

  取消请求(): void {
    // Raising the number makes 搜索 drop an answer still on its way; the request itself is not
    // aborted here.
    this.请求序号 += 1;
    this.正在搜索 = this.搜索按钮.disabled = false;
    this.状态.说('');
    不用再读(this);
  }

  private async 搜索(关键词: string, 页码: number): Promise<void> {
    this.取消请求();
    // Read after 取消请求 has raised the number. If search A holds 1 and search B raises it to 2, A's
    // late answer sees 1 against 2 and is ignored.
    const 序号 = this.请求序号;
    this.正在搜索 = this.搜索按钮.disabled = true;
    this.状态.说(双语('正在搜索…', 'Searching…'));
    const 结果 = await 公告请求(公告找人契约, { keyword: 关键词, page: 页码, size: 每页人数 });
    if (序号 !== this.请求序号) return;
    // Frees the button and clears the message. It has to come after the number check, or a stale
    // answer would cancel the newer search.
    this.取消请求();
    if (!结果.成功) {
      // The page found earlier stays on screen, and the retry repeats the same keyword and page.
      记下没读出来(this, () => this.搜索(关键词, 页码));
      return this.状态.说(结果.消息, true);
    }
    this.当前页 = { ...结果.数据, 页码, 关键词 };
    this.渲染();
  }

  private 批量加入(): void {
    for (const [编号, 用户] of this.勾选) this.已选.set(编号, 用户);
    this.勾选.clear();
    this.渲染();
    this.变化();
  }

  /** 管着这些人里还没选进去的那些。 */
  private 创建勾选框(名称: string, 用户们: 公告候选用户[], 都选过时: boolean): HTMLInputElement {
    const 能勾的 = 用户们.filter(({ userId }) => !this.已选.has(userId));
    // With 10 people on the page and 3 already selected, the header box is checked once the other
    // 7 are ticked. When nobody is left to tick, every would return true, so 都选过时 decides: false
    // for the header box, true for a row.
    const checked = 能勾的.length === 0 ? 都选过时 : 能勾的.every(({ userId }) => this.勾选.has(userId));
    const onchange = () => {
      for (const 用户 of 能勾的) {
        // checked is the state when the box was drawn, so a click does the opposite for the whole
        // group.
        if (checked) this.勾选.delete(用户.userId);
        else this.勾选.set(用户.userId, 用户);
      }
      this.渲染();
    };
    return 创建元素('input', {
      type: 'checkbox',
      'aria-label': 名称,
      checked,
      disabled: 能勾的.length === 0,
      onchange,
    });
  }

  private 渲染(): void {
    this.加入按钮.disabled = this.勾选.size === 0;
    this.渲染摘要();
    if (!this.当前页) return;
    // The pager reuses the keyword stored with this page, not what has since been typed in the
    // box.
    const { items, total, 页码, 关键词 } = this.当前页;
    if (items.length === 0) return 换内容(this.结果区, 创建待定提示(双语('没有找到用户', 'No users found')));
    const 全选 = { 标题: this.创建勾选框(双语('全选当前页用户', 'Select all users on this page'), items, false) };
    换内容(
      this.结果区,
      创建表格(
        [全选, 双语('用户', 'User'), 双语('手机号', 'Phone'), 双语('用户ID', 'User ID')],
        items.map((他) => [
          this.创建勾选框(双语(`选择用户 ${显示名(他)}`, `Select user ${显示名(他)}`), [他], true),
          显示名(他),
          他.phone || '—',
          字('ds-sub', 他.userId),
        ]),
      ),
      创建条数分页条(
        { 总数: total, 行们: items, 页码, 每页: 每页人数 },
        (新页码) => this.搜索(关键词, 新页码),
        '位用户',
      ),
    );
  }

  private 渲染摘要(): void {
    const 一个 = (他: 公告候选用户) => {
      const 移除 = () => {
        this.已选.delete(他.userId);
        this.渲染();
        this.变化();
      };
      return 字(
        'ds-tag notice-chip',
        字('ds-line', 显示名(他)),
        创建链接按钮('×', 移除, 双语(`移除用户 ${显示名(他)}`, `Remove user ${显示名(他)}`)),
      );
    };
    const 切换 = () => {
      this.展开全部 = !this.展开全部;
      this.渲染摘要();
    };
    // Up to 8 people show without a toggle. With 9, eight chips and 查看全部 appear; expanding passes
    // undefined to slice, which then keeps everyone.
    换内容(
      this.摘要区,
      字('', 双语('已选择 ', 'Selected '), 粗体(this.已选.size), 双语(' 位用户', ` ${人数单位(this.已选.size)}`)),
      [...this.已选.values()].slice(0, this.展开全部 ? undefined : 收起时的人数).map(一个),
      this.已选.size > 收起时的人数 &&
        (this.展开全部
          ? 创建链接按钮(双语('收起', 'Collapse'), 切换, 双语('收起已选用户', 'Collapse selected users'))
          : 创建链接按钮(翻译固定文案('查看全部'), 切换, 双语('查看全部已选用户', 'View all selected users'))),
    );
  }
}

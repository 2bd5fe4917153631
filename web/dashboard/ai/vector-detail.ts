/*
 * Shows which memories and clues of one user lack vectors and offers to backfill a single row or
 * the whole user. Opening stores the user and resets the tab and filter; the data is then fetched
 * and the whole root rebuilt from it. Changing tab or filter rebuilds from the same data without a
 * request, while a refresh fetches again and keeps both choices. Backfilling, the busy state and
 * going back belong to the owner and come in as callbacks.
 */
import type { 子内容 } from '../../toolkit/base';
import type { 回答, 正文 } from '../../toolkit/contracts/api/contract';
import { 向量详情契约, type 补算目标契约 } from '../../toolkit/contracts/api/dashboard-ai';
import { 双语 } from '../../toolkit/texts/pair';
import {
  创建加载占位,
  创建待定提示,
  创建数据表,
  创建数据面板,
  创建横向滚动表,
  创建状态标签,
  创建说明行,
  创建读取失败块,
  表的各行,
  靠右,
} from '../kit/blocks';
import { 创建分段选择, 创建按钮, type 动作, 块, 换内容 } from '../kit/controls';
import { 完整时间, 缩短编号, 英文几个, 计数文案 } from '../kit/formats';
import { 最新加载 } from '../kit/view';
import { 按表取名 } from '../texts';
import { 后台调用 } from '../token';

export type 补算目标 = 正文<typeof 补算目标契约>;
type 向量用户 = { 用户id: string; 昵称: string; 手机号: string };
type 详情 = 回答<typeof 向量详情契约>;
type 依赖 = {
  返回: 动作;
  补算: (目标: 补算目标, 描述: string, 个数: number) => unknown;
  是否忙碌: () => boolean;
};

const 等级文案 = 按表取名({ 零级: ['零级', 'Level 0'], 一级: ['一级', 'Level 1'], 二级: ['二级', 'Level 2'] });
const 向量标签 = (有: boolean) =>
  有 ? 创建状态标签(双语('已有向量', 'Has vector'), 'ok') : 创建状态标签(双语('缺向量', 'Missing'), 'warn');

export class 记忆向量用户详情 {
  readonly 根元素 = 块('ds-stack');
  private readonly 加载 = new 最新加载();
  private readonly 依赖: 依赖;
  private 用户: 向量用户 | undefined;
  private 标签页: 'memory' | 'clue' = 'memory';
  private 只看缺失 = false;

  constructor(依赖: 依赖) {
    this.依赖 = 依赖;
  }

  打开(用户: 向量用户): Promise<void> {
    [this.用户, this.标签页, this.只看缺失] = [用户, 'memory', false];
    换内容(this.根元素, 创建加载占位());
    return this.刷新();
  }

  async 刷新(): Promise<void> {
    // Captured before the request, so the answer is drawn for the user it was asked for. Without
    // an opened user there is nothing to refresh.
    const { 用户 } = this;
    if (!用户) return;
    await this.加载.运行(
      (信号) => 后台调用(向量详情契约, { 用户id: 用户.用户id }, 信号),
      (数据) => this.渲染(用户, 数据),
      (错误) =>
        换内容(
          this.根元素,
          块('', this.返回按钮()),
          创建读取失败块(错误, () => this.刷新()),
        ),
    );
  }

  销毁(): void {
    this.加载.取消();
  }

  /**
   * Makes a new button on each call, since the success and failure views both rebuild the root.
   * The callback is read at call time, as the constructor assigns it after this field is
   * initialised.
   */
  private 返回按钮 = () => 创建按钮(双语('返回用户列表', 'Back to users'), this.依赖.返回);

  private 渲染(用户: 向量用户, 数据: 详情): void {
    const { 用户id } = 用户;
    const { 缺失数 } = 数据.统计;
    const 补算按钮 = (文字: string, 样式: '主要' | '链接', 目标: 补算目标, 描述: string, 个数: number) =>
      创建按钮(文字, () => this.依赖.补算(目标, 描述, 个数), {
        样式,
        禁用: 个数 === 0 || !数据.向量是否已配置 || this.依赖.是否忙碌(),
      });
    const 补这行 = (目标: 补算目标, 描述: string, 缺: number) =>
      缺 > 0 && 补算按钮(双语('补向量', 'Backfill'), '链接', 目标, 描述, 缺);
    const [序号, 向量, 操作] = [双语('序号', 'No.'), 双语('向量', 'Vector'), 双语('操作', 'Action')];
    const 看记忆 = this.标签页 === 'memory';
    const 全部行 = 看记忆
      ? 数据.记忆.map(({ id, 等级, 创建时间, 有向量, 关联缺失数, 关联总数 }, 序) => {
          // The row's own vector counts as one: a memory without a vector and with 3 missing
          // relations gives 1 + 3 = 4, and one with a vector and none missing gives 0, which hides
          // its backfill button.
          const 缺 = Number(!有向量) + 关联缺失数;
          // Row numbers are assigned before filtering, so memory 5 is still number 5 when only
          // missing rows are shown, and the confirmation text names the same row.
          const 描述 = 双语(`第 ${序 + 1} 条记忆及其关联（${缺} 个）`, `memory #${序 + 1} and its relations (${缺})`);
          const 格们: 子内容[] = [
            序 + 1,
            等级文案(等级),
            完整时间(创建时间),
            向量标签(有向量),
            `${计数文案(关联缺失数)} / ${计数文案(关联总数)}`,
          ];
          return { id, 缺, 格们: [...格们, 补这行({ 用户id, 记忆id: id }, 描述, 缺)] };
        })
      : 数据.线索.map(({ id, 有向量, 使用次数 }, 序) => {
          const [缺, 描述] = [Number(!有向量), 双语(`第 ${序 + 1} 条线索`, `clue #${序 + 1}`)];
          return {
            id,
            缺,
            格们: [序 + 1, 向量标签(有向量), 计数文案(使用次数), 补这行({ 用户id, 线索id: id }, 描述, 缺)],
          };
        });
    const 行们 = 全部行.filter(({ 缺 }) => 缺 > 0 || !this.只看缺失);
    const 表 = 创建数据表(
      看记忆
        ? [
            序号,
            双语('等级', 'Level'),
            双语('创建时间', 'Created'),
            向量,
            靠右(双语('关联缺失', 'Relations missing')),
            操作,
          ]
        : [序号, 向量, 靠右(双语('被引用次数', 'Times referenced')), 操作],
      行们.map(({ 格们 }) => 格们),
    );
    // Pairs table rows with data by position to put the id in the tooltip, so the table must be
    // built from the filtered list in the same order.
    for (const [序, 行] of 表的各行(表).entries()) 行.title = 行们[序]?.id ?? '';
    // A missing memory space is reported first, because it explains an empty table whichever
    // filter is on.
    const 没有行 = !数据.有记忆空间
      ? 双语('这个用户还没有记忆空间', 'This user has no memory space yet')
      : this.只看缺失
        ? 双语('没有缺向量的行', 'No rows are missing vectors')
        : 双语('这里还没有数据', 'Nothing here yet');
    const 改 = (标签页: 'memory' | 'clue', 只看缺失: boolean) => {
      [this.标签页, this.只看缺失] = [标签页, 只看缺失];
      this.渲染(用户, 数据);
    };
    const 两种 = [
      { 值: 'memory', 名称: 双语(`记忆（${数据.记忆.length}）`, `Memories (${数据.记忆.length})`) },
      { 值: 'clue', 名称: 双语(`线索（${数据.线索.length}）`, `Clues (${数据.线索.length})`) },
    ] as const;
    const 两种看法 = [
      { 值: false, 名称: 双语('全部', 'All') },
      { 值: true, 名称: 双语('只看缺向量', 'Missing only') },
    ];
    // The total comes from the server's statistics and also counts skills, so it can exceed the
    // sum of the rows listed.
    const 全部的描述 = 双语(
      `该用户的全部缺失向量（${计数文案(缺失数)} 个）`,
      `all missing vectors of this user (${计数文案(缺失数)})`,
    );
    换内容(
      this.根元素,
      块(
        'ds-between',
        this.返回按钮(),
        补算按钮(双语('补这个用户', 'Backfill this user'), '主要', { 用户id }, 全部的描述, 缺失数),
      ),
      创建数据面板({ 标题: 用户.昵称 || '—', 口径: `${用户.手机号 || '—'} · ${缩短编号(用户id)}` }, [
        块(
          'ds-row',
          创建分段选择(两种, this.标签页, (值) => 改(值, this.只看缺失)),
          创建分段选择(两种看法, this.只看缺失, (值) => 改(this.标签页, 值)),
        ),
        创建说明行(
          双语(
            `缺向量合计 ${计数文案(缺失数)} 个（含记忆线索关联、技能，不含消息）`,
            `${英文几个(缺失数, 'vector')} missing in total (including memory-clue relations and skills, excluding messages)`,
          ),
        ),
        数据.有记忆空间 && 行们.length > 0 ? 创建横向滚动表(表) : 创建待定提示(没有行),
      ]),
    );
  }
}

/*
 * Shows the rows of the chosen table and changes them one at a time. Choosing a table reads its
 * columns, which shape the table component; that component then calls back for pages and row
 * actions. Each initialization takes a new number, and column answers carrying an older number are
 * dropped. Adding, editing and deleting share one path that turns failures into a toast, and a
 * success leads to a refresh.
 */
import { 创建元素, 组件基类 } from '../../toolkit/base';
import { 是中止错误 } from '../../toolkit/contracts/abort';
import { 显示确认对话框 } from '../../toolkit/dialogs';
import { 警告提示 } from '../../toolkit/overlay/toast';
import { 监听重试失败请求 } from '../../toolkit/request/failure-toasts';
import { type 表格加载结果, type 表格加载请求, 表格组件 } from '../../toolkit/table';
import { type 列记录, 安静地执行, 执行, type 数据行, 数行数, type 语句, 读取列们 } from './database';
import { 创建居中消息 } from './message';
import { 行表单 } from './row-form';
import { 写删除, 写插入, 写更新, 写查询 } from './statements';

/** 选中的表的各行：筛选、排序、翻页，增加、修改和删除单独的一行。 */
export class 表数据组件 extends 组件基类 {
  private 表名值 = '';
  private 列列表: 列记录[] = [];
  private 主键列: string[] = [];
  /**
   * Compared after an await: a different value means a newer initialization has taken over the
   * container.
   */
  private 初始化任务ID = 0;
  private 表格: 表格组件<数据行> | null = null;
  private readonly 表格内容容器 = 创建元素('div');

  static {
    组件基类.注册组件('tovk-admin-sqlite-table-data', 表数据组件);
  }

  protected override 当加载时(): Promise<void> {
    this.shadow.append(this.表格内容容器);
    // When the table component is not on the page, for instance because reading the columns
    // failed, a retry starts again from the columns.
    this.注册清理(监听重试失败请求(() => this.表格?.isConnected || this.设置表名(this.表名值)));
    return this.初始化表格(this.渲染信号);
  }

  设置表名(表名: string): void {
    this.表名值 = 表名;
    // Forces a new component even if the next table has identical columns, so filters and page
    // number do not carry over.
    this.表格 = null;
    void this.安全执行(() => this.初始化表格(this.渲染信号));
  }

  async 初始化表格(信号: AbortSignal): Promise<void> {
    this.初始化任务ID += 1;
    const 代次 = this.初始化任务ID;
    this.表格内容容器.replaceChildren();
    if (!this.表名值) {
      this.表格内容容器.append(创建居中消息('请选择表'));
      return;
    }
    try {
      const 列们 = await 读取列们(this.表名值, 信号);
      // The newer call has already cleared the container; going on would put an outdated table
      // into it.
      if (代次 !== this.初始化任务ID) return;
      // 从别的标签页回来，列没有变：筛选、排序和页码都留着。
      if (JSON.stringify(列们) !== JSON.stringify(this.列列表)) this.表格 = null;
      this.列列表 = 列们;
      // `pk` is 0 for columns outside the primary key and the position within the key otherwise.
      this.主键列 = 列们.filter(({ pk }) => pk !== 0).map(({ name }) => name);
    } catch (错误) {
      if (代次 !== this.初始化任务ID) return;
      if (是中止错误(错误, 信号)) throw 错误;
      const 原因 = 错误 instanceof Error ? 错误.message : String(错误);
      this.表格内容容器.append(创建居中消息(`加载表结构失败：${原因}`, undefined, 'var(--错误前景)'));
      return;
    }
    this.表格 ??= this.创建表格();
    this.表格内容容器.append(this.表格);
  }

  private 创建表格(): 表格组件<数据行> {
    return new 表格组件<数据行>({
      可访问名称: `${this.表名值} 的数据`,
      行键: (行, 序号) => this.写行键(行, 序号),
      列最小宽度: '176px',
      列配置: this.列列表.map(({ name }) => ({ 字段名: name, 显示名: name, 可排序: true, 可筛选: true })),
      每页数量: 20,
      加载数据: (请求) => this.加载一页(请求),
      顶部操作列表: [{ 名称: '添加', 回调: () => this.显示添加模态框() }],
      操作列表: [
        { 名称: '编辑', 回调: (行) => this.显示编辑模态框(行) },
        {
          名称: '删除',
          // Declining the dialog skips the deletion, and a deletion that failed asks for no
          // refresh.
          回调: async (行) => ({
            需要刷新: (await 显示确认对话框('确定要删除这条数据吗？')) && (await this.删除行(行)),
          }),
        },
      ],
      宿主样式: { margin: '20px' },
    });
  }

  /** 空的键不只一行会有，认不出是哪一行。写成 JSON，1 和 "1"、含有分隔符的值才不会撞在一起。 */
  private 写行键(行: 数据行, 序号: number): string {
    // Key values 1 and "a" give `[1,"a"]`. With a null key or no key, the whole row plus its index
    // is used, so identical rows still get different keys.
    const 键值们 = this.主键列.map((列) => 行[列] ?? null);
    return 键值们.length > 0 && !键值们.includes(null) ? JSON.stringify(键值们) : `${JSON.stringify(行)}-${序号}`;
  }

  private async 加载一页(请求: 表格加载请求): Promise<表格加载结果<数据行>> {
    if (!this.表名值) return { 数据: [], 总数: 0 };
    const { 计数, 一页 } = 写查询(this.表名值, 请求);
    const 总数 = await 数行数(计数, 请求.信号);
    return { 数据: (await 执行(一页, 请求.信号)).rows, 总数 };
  }

  显示添加模态框(): void {
    if (this.表名值) new 行表单(this.列列表).打开('添加数据', '添加', (表单) => this.保存新行(表单));
  }

  显示编辑模态框(行: 数据行): void {
    if (this.表名值) new 行表单(this.列列表, 行).打开('编辑数据', '保存', (表单) => this.保存编辑行(行, 表单));
  }

  private async 保存新行(表单: 行表单): Promise<void> {
    const { 数据, 缺少的列 } = 表单.读取新行();
    if (缺少的列 !== undefined) {
      警告提示(`${缺少的列} 不能为空`);
      return;
    }
    if (await this.改动一行(() => 写插入(this.表名值, 数据), '插入失败:', '添加失败')) await this.收起并刷新(表单);
  }

  private async 保存编辑行(行: 数据行, 表单: 行表单): Promise<void> {
    if (!this.检查主键列()) return;
    const 改动 = 表单.读取改动();
    // Nothing was changed, and an UPDATE without assignments would be invalid, so the form just
    // closes.
    if (Object.keys(改动).length === 0) return 表单.关闭();
    const 更新 = () => 写更新(this.表名值, this.主键列, 行, 改动);
    if (await this.改动一行(更新, '更新失败:', '保存失败')) await this.收起并刷新(表单);
  }

  private async 收起并刷新(表单: 行表单): Promise<void> {
    await 表单.关闭();
    await this.表格?.刷新数据();
  }

  private async 删除行(行: 数据行): Promise<boolean> {
    if (!this.检查主键列()) return false;
    return this.改动一行(() => 写删除(this.表名值, this.主键列, 行), '删除失败:', '删除失败');
  }

  private 检查主键列(): boolean {
    if (this.主键列.length === 0) 警告提示('无法找到主键列');
    return this.主键列.length > 0;
  }

  /** 一行也没有改到也算失败：那一行可能刚被别人改过或删掉。 */
  private async 改动一行(写语句: () => 语句, 日志说明: string, 提示: string): Promise<boolean> {
    // The statement is built inside the try as well, so an error thrown for a missing key column
    // also ends in the toast.
    try {
      const { numAffectedRows } = await 安静地执行(写语句());
      if (numAffectedRows === 0) throw new Error('没有找到要改的行');
      return true;
    } catch (错误) {
      console.error(日志说明, 错误);
      警告提示(提示);
      return false;
    }
  }
}

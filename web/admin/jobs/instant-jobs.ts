/*
 * Lists one-off jobs with buttons to run them, and keeps itself current while any are unfinished.
 * Each load reads the whole list, then filters, sorts and pages it in memory. If a job is waiting
 * or running, the load also sets a timer for the next one, so the cycle ends with the first load
 * that finds none.
 */
import { 应用样式, 组件基类 } from '../../toolkit/base';
import { 状态徽标 } from '../../toolkit/status-badge';
import { 表格组件 } from '../../toolkit/table';
import { 筛选排序分页 } from './filter-sort-page';
import { 显示任务日志 } from './job-log';
import { 写成时间, type 即时任务, 可运行任务们, 读取即时任务们, 运行即时任务 } from './jobs-data';

const 还没结束 = ['等待中', '运行中'];
const 状态类型 = { 已完成: '成功', 已失败: '错误', 运行中: '警告' } as const;
/** 有任务在运行时，隔这么久再看一次。 */
const 再看毫秒 = 1500;

/** 一次性的任务：上面的按钮运行，下面是它们的结果。 */
export class 即时任务列表 extends 组件基类 {
  private 定时器: ReturnType<typeof setTimeout> | undefined;
  private readonly 表格: 表格组件<即时任务> = new 表格组件<即时任务>({
    可访问名称: '即时任务',
    行键: ({ id }) => id,
    列最小宽度: '164px',
    列配置: [
      { 字段名: 'name', 显示名: '任务', 可排序: true, 可筛选: true },
      {
        字段名: 'status',
        显示名: '状态',
        可排序: true,
        可筛选: true,
        // Waiting has no entry in 状态类型, so its badge gets an undefined type.
        渲染函数: (状态) => new 状态徽标({ 文本: String(状态), 类型: 状态类型[状态 as keyof typeof 状态类型] }),
      },
      { 字段名: 'createdAt', 显示名: '创建时间', 可排序: true, 格式化: 写成时间 },
      { 字段名: 'endedAt', 显示名: '结束时间', 可排序: true, 格式化: 写成时间 },
      { 字段名: 'result', 显示名: '结果', 可筛选: true },
    ],
    加载数据: async (请求) => {
      const 任务们 = await 读取即时任务们(请求.信号);
      // The check covers the full list, so an unfinished job that is filtered out or on another
      // page still keeps the reloads going.
      if (任务们.some(({ status }) => 还没结束.includes(status))) this.过会儿再看();
      return 筛选排序分页(任务们, 请求, ['name', 'status', 'result']);
    },
    顶部操作列表: 可运行任务们.map(({ 种类, 名称 }) => ({ 名称, 回调: () => this.运行(种类) })),
    操作列表: [
      { 名称: '日志', 回调: 显示任务日志 },
      { 名称: '再次运行', 回调: ({ kind }) => this.运行(kind) },
    ],
  });

  static {
    组件基类.注册组件('tovk-admin-job-instant', 即时任务列表);
  }

  protected override 当加载时(): void {
    应用样式(this, { display: 'block' });
    // Without this, a pending timer would reload the table after the component has gone.
    this.注册清理(() => clearTimeout(this.定时器));
    this.shadow.append(this.表格);
  }

  private async 运行(种类: 即时任务['kind']): Promise<void> {
    await 运行即时任务(种类);
    // The refresh also starts the timed reloads if the job is unfinished.
    await this.表格.刷新数据();
  }

  private 过会儿再看(): void {
    // Sorting, filtering and running load too; clearing first keeps a single timer pending.
    clearTimeout(this.定时器);
    this.定时器 = setTimeout(() => void this.安全执行(() => this.表格.刷新数据()), 再看毫秒);
  }
}

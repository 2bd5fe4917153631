/*
 * Lists the jobs that run on a schedule and can run one at once. The table reads the full list on
 * each load and does the filtering, sorting and paging in memory. Unlike the list of one-off jobs
 * it sets no timer, so it changes when the table loads or after 立即运行.
 */
import { 创建元素, 应用样式, 组件基类 } from '../../toolkit/base';
import { 成功提示 } from '../../toolkit/overlay/toast';
import { 状态徽标 } from '../../toolkit/status-badge';
import { 表格组件 } from '../../toolkit/table';
import { 筛选排序分页 } from './filter-sort-page';
import { 显示任务日志 } from './job-log';
import { 写成时间, type 定时任务, 读取定时任务们, 运行定时任务 } from './jobs-data';

/** 服务把两次运行之间叫作“未启动”，在下次运行的时间旁边会读成停用了。 */
const 创建状态徽标 = (状态: unknown) =>
  new 状态徽标(状态 === '运行中' ? { 文本: '运行中', 类型: '警告' } : { 文本: '等待中' });

/** 按时间表重复运行的任务；也可以现在就运行一次。 */
export class 定时任务列表 extends 组件基类 {
  private readonly 表格: 表格组件<定时任务> = new 表格组件<定时任务>({
    可访问名称: '定时任务',
    行键: ({ id }) => id,
    列最小宽度: '164px',
    列配置: [
      { 字段名: 'name', 显示名: '任务', 可排序: true, 可筛选: true },
      { 字段名: 'cron', 显示名: '时间表', 渲染函数: (表达式) => 创建元素('code', { children: String(表达式) }) },
      { 字段名: 'status', 显示名: '状态', 列最大宽度: '96px', 可排序: true, 渲染函数: 创建状态徽标 },
      { 字段名: 'nextRunAt', 显示名: '下次运行', 可排序: true, 格式化: 写成时间 },
      { 字段名: 'lastRunAt', 显示名: '上次运行', 可排序: true, 格式化: 写成时间 },
      { 字段名: 'runCount', 显示名: '运行次数', 列最大宽度: '112px', 可排序: true },
    ],
    // The field list must match the columns marked 可筛选, because a filter on a field not named here
    // is ignored.
    加载数据: async (请求) => 筛选排序分页(await 读取定时任务们(请求.信号), 请求, ['name']),
    操作列表: [
      { 名称: '日志', 回调: 显示任务日志 },
      { 名称: '立即运行', 回调: (任务) => this.立即运行(任务) },
    ],
  });

  static {
    组件基类.注册组件('tovk-admin-job-scheduled', 定时任务列表);
  }

  protected override 当加载时(): void {
    应用样式(this, { display: 'block' });
    this.shadow.append(this.表格);
  }

  private async 立即运行({ id, name }: 定时任务): Promise<void> {
    try {
      // Resolves once the job is done, so the success message is true when it appears; a failure
      // skips it.
      await 运行定时任务(id);
      成功提示(`${name}：运行完成`);
    } finally {
      // Refreshes after a failure as well, since the run may have changed the row; the error still
      // reaches the caller afterwards.
      await this.表格.刷新数据();
    }
  }
}

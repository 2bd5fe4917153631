/*
 * Lists the columns of the chosen table. Each choice builds a new table component whose loader
 * reads the full column list and cuts the requested page out in memory. The loader keeps the
 * number it was created with, so a component that has been replaced gets an empty answer.
 */
import { 创建元素, 组件基类 } from '../../toolkit/base';
import { 是中止错误 } from '../../toolkit/contracts/abort';
import { type 表格加载结果, type 表格加载请求, 表格组件 } from '../../toolkit/table';
import { type 列记录, 安静地读取列们 } from './database';
import { 创建居中消息 } from './message';

const 列名们 = ['列名', '类型', '可空', '主键', '默认值'] as const;
/**
 * Derived from the list above, so a name added there has to be filled in by 写成结构行 before the code
 * compiles.
 */
type 结构行 = Record<(typeof 列名们)[number], string>;
const 窄列宽: Partial<结构行> = { 类型: '110px', 可空: '64px', 主键: '64px' };

const 写成结构行 = ({ name, type, notnull, pk, dflt_value }: 列记录): 结构行 => ({
  列名: name,
  类型: type,
  可空: notnull === 1 ? '否' : '是',
  主键: pk === 0 ? '否' : '是',
  默认值: dflt_value ?? '',
});

/** 选中的表有哪些列。 */
export class 表结构组件 extends 组件基类 {
  private 表名值 = '';
  private 初始化任务ID = 0;
  private readonly 结构容器 = 创建元素('div');

  static {
    组件基类.注册组件('tovk-admin-sqlite-table-structure', 表结构组件);
  }

  protected override 当加载时(): void {
    this.shadow.append(this.结构容器);
    this.初始化表格(this.渲染信号);
  }

  设置表名(表名: string): void {
    this.表名值 = 表名;
    void this.安全执行(() => this.初始化表格(this.渲染信号));
  }

  初始化表格(信号: AbortSignal): void {
    this.初始化任务ID += 1;
    const 代次 = this.初始化任务ID;
    if (!this.表名值) {
      this.结构容器.replaceChildren(创建居中消息('请选择表'));
      return;
    }
    const 表格 = new 表格组件<结构行>({
      可访问名称: '表结构',
      行键: (行) => 行.列名,
      列最小宽度: '150px',
      列配置: 列名们.map((列名) => ({ 字段名: 列名, 显示名: 列名, 列最大宽度: 窄列宽[列名] })),
      每页数量: 50,
      加载数据: (请求) => this.加载(请求, 代次, 信号),
    });
    this.结构容器.replaceChildren(表格);
  }

  private async 加载(请求: 表格加载请求, 代次: number, 渲染信号: AbortSignal): Promise<表格加载结果<结构行>> {
    const 没有 = { 数据: [], 总数: 0 };
    // An outdated component would otherwise read the newly chosen table, since 表名值 is shared.
    if (代次 !== this.初始化任务ID || !this.表名值) return 没有;
    try {
      const 行们 = (await 安静地读取列们(this.表名值, 请求.信号)).map(写成结构行);
      // Page 2 with 50 per page covers indexes 50 to 99.
      const 起点 = (请求.页码 - 1) * 请求.每页数量;
      return { 数据: 行们.slice(起点, 起点 + 请求.每页数量), 总数: 行们.length };
    } catch (错误) {
      // Cancellation is passed on; other errors are logged and answered with an empty page.
      if (是中止错误(错误, 请求.信号) || 渲染信号.aborted) throw 错误;
      console.error('获取表结构失败:', 错误);
      return 没有;
    }
  }
}

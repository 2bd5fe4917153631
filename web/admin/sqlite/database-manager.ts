/*
 * Lays out the table list beside a tabbed view of the selected table's data and structure. A
 * choice in the list travels up as a 选择表 event carrying the table name; the handler hands that
 * name to both views and writes it in the heading. The child components are fields, so they are
 * created once with this component and not once per render.
 */
import { css, 创建元素, 应用样式, 组件基类 } from '../../toolkit/base';
import { 横向tab组件 } from '../../toolkit/tabs';
import { 表数据组件 } from './table-data';
import { 表列表组件 } from './table-list';
import { 表结构组件 } from './table-structure';

/**
 * The zero minimums let a column shrink below its content, so .滚动 scrolls inside the given height
 * instead of stretching the layout. Up to 720px wide the columns stack, and the list is capped at
 * 34% of the viewport height.
 */
const 布局样式 = css`
  .两栏 {
    display: grid;
    grid-template: minmax(0, 1fr) / 250px minmax(0, 1fr);
    gap: var(--间距-4);
    height: 100%;
  }
  .表列表,
  .详情 {
    display: flex;
    flex-direction: column;
    gap: var(--间距-2);
    min-width: 0;
    min-height: 0;
  }
  .表列表 {
    padding-right: var(--间距-3);
    border-right: 1px solid var(--边框颜色);
  }
  .滚动 {
    flex: 1;
    min-height: 0;
    overflow-y: auto;
  }
  h2 {
    margin: 0;
    font-size: var(--字号-标题);
    line-height: var(--行高-紧凑);
  }
  header {
    overflow-wrap: anywhere;
  }
  header h2 {
    display: inline;
  }
  @media (max-width: 720px) {
    .两栏 {
      grid-template: auto auto / minmax(0, 1fr);
      height: auto;
    }
    .表列表 {
      max-height: 34vh;
      padding: 0 0 var(--间距-3);
      border-right: 0;
      border-bottom: 1px solid var(--边框颜色);
    }
  }
`;

/** 左边选表，右边看它的数据和结构。 */
export class 表浏览组件 extends 组件基类 {
  private readonly 表列表 = new 表列表组件();
  private readonly 表数据 = new 表数据组件();
  private readonly 表结构 = new 表结构组件();
  private readonly 表名标签 = 创建元素('span', { children: '未选择表' });
  private readonly 标签页 = new 横向tab组件();

  static {
    组件基类.注册组件('tovk-admin-sqlite-database-manager', 表浏览组件);
  }

  /**
   * Tabs are added here and not in 当加载时, which would add them again on a repeated render.
   */
  constructor() {
    super();
    this.标签页.添加标签页({ 标签: '数据' }, this.表数据);
    this.标签页.添加标签页({ 标签: '结构' }, this.表结构);
  }

  protected override 当加载时(): void {
    应用样式(this, { display: 'block', height: '100%' });
    this.shadow.append(
      创建元素('style', { textContent: 布局样式 }),
      创建元素('div', {
        className: '两栏',
        children: [
          创建元素('section', {
            className: '表列表',
            children: [
              创建元素('h2', { children: '表列表' }),
              创建元素('div', { className: '滚动', children: this.表列表 }),
            ],
          }),
          创建元素('section', {
            className: '详情',
            children: [
              创建元素('header', { children: [创建元素('h2', { children: '表详细信息' }), ' ', this.表名标签] }),
              创建元素('div', { className: '滚动', children: this.标签页 }),
            ],
          }),
        ],
      }),
    );
    this.监听冒泡事件<{ 表名: string }>('选择表', ({ detail }) => this.当选择表(detail.表名));
  }

  /**
   * Both views get the name whichever tab is showing, so changing tabs needs no further call.
   */
  当选择表(表名: string): void {
    this.表结构.设置表名(表名);
    this.表数据.设置表名(表名);
    this.表名标签.textContent = ` - ${表名}`;
  }
}

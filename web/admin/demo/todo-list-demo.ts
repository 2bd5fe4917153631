/*
 * A small to-do list that lives in one element and stores nothing outside it. The array of texts
 * is the single source: adding and deleting change it, then rebuild the whole list from it. The
 * input field and the list element are created once and kept, so a rebuild does not disturb what
 * is being typed.
 */
import { 创建元素, type 样式, 组件基类 } from '../../toolkit/base';
import { 主要按钮, 文本按钮 } from '../../toolkit/buttons';
import { 普通输入框 } from '../../toolkit/form/inputs';
import { 创建图标 } from '../../toolkit/icons';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建竖排 } from './layout';

const 任务样式: 样式 = {
  display: 'flex',
  alignItems: 'center',
  gap: 'var(--间距-2)',
  padding: 'var(--间距-1) 0 var(--间距-1) var(--间距-3)',
  borderRadius: 'var(--圆角-小)',
  background: 'var(--次要背景颜色)',
};

/** 只在元素里的一张清单。 */
export class 待办演示 extends 组件基类 {
  private 任务们: string[] = [];
  private readonly 列表 = 创建元素('ul', {
    style: { display: 'grid', gap: 'var(--间距-2)', margin: '0', padding: '0', listStyle: 'none' },
  });
  private readonly 输入框: 普通输入框;

  static {
    组件基类.注册组件('tovk-todo-list-demo', 待办演示);
  }

  constructor() {
    super();
    const 名称 = 双语('请输入任务内容', 'What needs doing?');
    this.输入框 = new 普通输入框({ 占位符: 名称, 可访问名称: 名称, 宿主样式: { flex: '1 1 140px', minWidth: '0' } });
    // Enter in the field and the button lead to the same method, so both follow the same rules for
    // empty text.
    this.输入框.addEventListener('回车', () => this.添加任务());
  }

  添加任务(): void {
    const 内容 = this.输入框.获得值().trim();
    // Text of only spaces is ignored, and what was typed stays in the field. Duplicates are
    // allowed.
    if (内容 === '') return;
    this.任务们.push(内容);
    this.输入框.设置值('');
    this.刷新列表();
  }

  刷新列表(): void {
    // Rebuilding everything keeps each delete button's index right. After removing the first of a,
    // b, c, the array is b, c; an old button for b would still hold index 1 and delete c.
    this.列表.replaceChildren(...this.任务们.map((内容, 序号) => this.创建任务(内容, 序号)));
    this.列表.hidden = this.任务们.length === 0;
  }

  protected override 当加载时(): void {
    const 按钮 = new 主要按钮({
      文本: 双语('添加任务', 'Add'),
      自动加载: false,
      点击处理函数: () => this.添加任务(),
    });
    this.shadow.append(
      创建竖排([
        创建元素('div', {
          style: { display: 'flex', flexWrap: 'wrap', gap: 'var(--间距-2)' },
          children: [this.输入框, 按钮],
        }),
        this.列表,
      ]),
    );
    this.刷新列表();
  }

  private 创建任务(内容: string, 序号: number): HTMLElement {
    const 名称 = 双语('删除任务', 'Delete task');
    return 创建元素('li', {
      style: 任务样式,
      children: [
        创建元素('span', { style: { flex: '1', minWidth: '0', overflowWrap: 'anywhere' }, children: 内容 }),
        new 文本按钮({
          图标: 创建图标('close', 16),
          标题: 名称,
          ariaLabel: `${名称} ${内容}`,
          尺寸: '紧凑',
          自动加载: false,
          点击处理函数: () => {
            this.任务们.splice(序号, 1);
            this.刷新列表();
            // The rebuild removes the button that was just pressed, so the focus is moved to the
            // field instead of being lost.
            this.输入框.聚焦();
          },
        }),
      ],
    });
  }
}

/*
 * Builds the thead: each data column gets a header cell with a sort button, an optional filter
 * button and a resize handle, and the action headers follow. Sorting and filtering change the
 * context's 排序列表 and 筛选条件 in place and then call 加载数据, while resizing goes to the context's width
 * functions without a reload.
 */
import { 创建元素, 块, type 样式 } from '../base';
import { 文本按钮 } from '../buttons';
import { 显示输入对话框 } from '../dialogs';
import { 操作列离右边 } from './column-widths';
import type { 表格渲染上下文 } from './render-context';
import type { 排序项, 表格列配置 } from './types';

const 排序外观 = {
  asc: { 箭头: '▲', 语义: 'ascending' },
  desc: { 箭头: '▼', 语义: 'descending' },
};

/** 每次方向键移动的像素。 */
const 键盘步长: Record<string, number> = { ArrowLeft: -10, ArrowRight: 10 };

export function 渲染表头<行>(上下文: 表格渲染上下文<行>, 操作列宽们: readonly number[]): HTMLTableSectionElement {
  return 创建元素('thead', {
    children: 创建元素('tr', {
      children: [
        上下文.列配置.map((列, 序号) => 创建表头格(上下文, 列, 序号)),
        上下文.操作列表.map(({ 名称 }, 操作号) =>
          创建元素('th', {
            scope: 'col',
            className: '操作',
            style: { width: `${操作列宽们[操作号]}px`, right: 操作列离右边(操作列宽们, 操作号) },
            children: 名称,
          }),
        ),
      ],
    }),
  });
}

function 创建表头格<行>(上下文: 表格渲染上下文<行>, 列: 表格列配置<行>, 序号: number): HTMLElement {
  const 排序 = 上下文.排序列表.find(({ field }) => field === 列.字段名);
  const 表头 = 创建元素('th', {
    scope: 'col',
    className: 上下文.筛选条件[列.字段名] ? '有筛选' : '',
    'aria-sort': 列.可排序 ? (排序 ? 排序外观[排序.direction].语义 : 'none') : undefined,
    style: 获得列宽样式(上下文, 列),
    children: 块('列名', 创建排序按钮(上下文, 列, 排序), 列.可筛选 && 创建筛选按钮(上下文, 列)),
  });
  // The handle is added once the cell exists, because its handlers and size observer need the cell
  // itself.
  表头.append(创建调整手柄(上下文, 列, 序号, 表头));
  上下文.表头元素映射.set(序号, 表头);
  return 表头;
}

function 创建排序按钮<行>(上下文: 表格渲染上下文<行>, 列: 表格列配置<行>, 排序: 排序项 | undefined): 文本按钮 {
  const { 排序列表, 加载数据 } = 上下文;
  // The number is the column's rank in the sort: an ascending column that is second in 排序列表 shows
  // ▲2.
  const 标记 = 排序 ? ` ${排序外观[排序.direction].箭头}${排序列表.indexOf(排序) + 1}` : '';
  return new 文本按钮({
    文本: 列.显示名 + 标记,
    标题: 列.显示名,
    自动加载: false,
    禁用: !列.可排序,
    // 列名先省略；只剩不下几个字时，筛选才换到下一行。
    宿主样式: { flex: '1 1 56px' },
    // 不可排序的列名只是文字，不该像按不动的按钮那样变淡。
    元素样式: { ...列名样式, ...(列.可排序 ? {} : { color: 'var(--文字颜色)', opacity: '1', cursor: 'default' }) },
    点击处理函数: () => {
      切换排序(排序列表, 列.字段名);
      加载数据();
    },
  });
}

const 列名样式 = {
  display: 'block',
  padding: '8px',
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
  fontWeight: '600',
} satisfies 样式;

/** 未排序 → 升序（排在最后）→ 降序 → 未排序。 */
function 切换排序(排序列表: 排序项[], 字段名: string): void {
  // For an unsorted field 位置 is -1 and the lookup gives undefined, so the push branch runs and
  // splice never receives -1.
  const 位置 = 排序列表.findIndex(({ field }) => field === 字段名);
  const 已有 = 排序列表[位置];
  if (!已有) 排序列表.push({ field: 字段名, direction: 'asc' });
  else if (已有.direction === 'asc') 已有.direction = 'desc';
  else 排序列表.splice(位置, 1);
}

function 创建筛选按钮<行>({ 筛选条件, 加载数据 }: 表格渲染上下文<行>, { 字段名 }: 表格列配置<行>): 文本按钮 {
  return new 文本按钮({
    文本: 筛选条件[字段名] ? '修改筛选' : '筛选',
    尺寸: '紧凑',
    自动加载: false,
    宿主样式: { flex: 'none' },
    元素样式: { fontSize: 'var(--字号-小)', ...(筛选条件[字段名] ? {} : { color: 'var(--次要文字颜色)' }) },
    点击处理函数: async () => {
      const 文字 = await 显示输入对话框('输入筛选条件', 筛选条件[字段名] ?? '');
      // null leaves the filter alone and skips the reload; an empty text deletes the key, so the
      // column counts as unfiltered again.
      if (文字 === null) return;
      if (文字) 筛选条件[字段名] = 文字;
      else delete 筛选条件[字段名];
      加载数据();
    },
  });
}

function 创建调整手柄<行>(
  { 开始调整列宽, 键盘调整列宽 }: 表格渲染上下文<行>,
  { 显示名 }: 表格列配置<行>,
  序号: number,
  表头: HTMLElement,
): HTMLElement {
  const 手柄 = 创建元素('div', {
    className: '手柄',
    role: 'separator',
    tabIndex: 0,
    title: '调整列宽',
    ariaLabel: `调整${显示名}列宽`,
    ariaOrientation: 'vertical',
    ariaValueMin: '0',
    ariaValueNow: '0',
    onpointerdown: (事件: PointerEvent) => 开始调整列宽(序号, 事件, 表头, 手柄),
    onkeydown: (事件: KeyboardEvent) => {
      const 变化 = 键盘步长[事件.key];
      // Other keys keep their normal effect, so Tab can still leave the handle.
      if (变化 === undefined) return;
      // Without this the arrow key could also scroll the table sideways.
      事件.preventDefault();
      键盘调整列宽(序号, 变化, 表头);
    },
  });
  // 宽度排好版才知道，拖动和窗口变化都会改它。
  new ResizeObserver(() => {
    const 宽度 = Math.round(表头.getBoundingClientRect().width);
    手柄.ariaValueNow = String(宽度);
    // The maximum is at least the current width, so the reported value stays in range even for a
    // column wider than the window.
    手柄.ariaValueMax = String(Math.max(宽度, innerWidth));
  }).observe(表头);
  return 手柄;
}

/** 列自己的宽度，其次是表格的；有最大宽度时它也是固定宽度。固定布局只看表头，下面的格子跟着它。 */
function 获得列宽样式<行>(上下文: 表格渲染上下文<行>, 列: 表格列配置<行>) {
  // With a maximum of 200px the cell also gets that width, and 撑开表格 then counts it as fixed;
  // without one it has only a minimum and stays flexible.
  const 最大 = 列.列最大宽度 ?? 上下文.列最大宽度;
  return {
    minWidth: 列.列最小宽度 ?? 上下文.列最小宽度,
    ...(最大 === undefined ? {} : { width: 最大, maxWidth: 最大 }),
  };
}

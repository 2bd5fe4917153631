/*
 * Creates the elements of one query tab and draws outcomes into its result container. Each draw
 * replaces the container's former content with either a centred message or a paged table.
 */
import { 创建元素, type 样式 } from '../../toolkit/base';
import { 主要按钮 } from '../../toolkit/buttons';
import { 表格组件 } from '../../toolkit/table';
import type { 数据行, 查询结果 } from './database';
import { 创建居中消息 } from './message';

const 输入框样式: 样式 = {
  display: 'block',
  boxSizing: 'border-box',
  width: '100%',
  height: '100px',
  padding: 'var(--间距-3)',
  border: '1px solid var(--边框颜色)',
  borderRadius: 'var(--圆角-中)',
  background: 'var(--输入框背景)',
  color: 'var(--文字颜色)',
  fontFamily: 'ui-monospace, monospace',
  fontSize: 'var(--字号-正文)',
  lineHeight: 'var(--行高-正文)',
  resize: 'vertical',
};

/** 一个查询选项卡里的东西；从第一次显示到关闭，一直是这几个元素，写了一半的语句也就留着。 */
export type 选项卡内容 = { sql输入: HTMLTextAreaElement; 执行按钮: 主要按钮; 结果容器: HTMLElement };

export const 创建选项卡内容 = (执行: () => Promise<void>): 选项卡内容 => ({
  sql输入: 创建元素('textarea', {
    placeholder: '输入SQL语句...',
    ariaLabel: 'SQL 语句',
    spellcheck: false,
    style: 输入框样式,
  }),
  执行按钮: new 主要按钮({ 文本: '执行', 元素样式: { minWidth: '96px' }, 点击处理函数: 执行 }),
  结果容器: 创建元素('div', { style: { minWidth: '0' } }),
});

export function 显示结果({ 结果容器 }: 选项卡内容, 消息: string, 补充?: string): void {
  结果容器.replaceChildren(创建居中消息(消息, 补充));
}

export function 显示查询结果({ 结果容器 }: 选项卡内容, { rows, numAffectedRows }: 查询结果): void {
  // Columns come from the first row's keys. Without a first row the affected-row count is shown,
  // if the service gave one; 0 counts as given.
  const [首行] = rows;
  if (!首行) {
    const 行数 = 创建元素('span', {
      children: ['影响行数: ', 创建元素('strong', { children: String(numAffectedRows) })],
    });
    结果容器.replaceChildren(创建居中消息('查询无结果', numAffectedRows === undefined ? undefined : 行数));
    return;
  }
  结果容器.replaceChildren(
    new 表格组件<数据行>({
      可访问名称: '查询结果',
      // The position sets equal rows apart: two rows { a: 1 } at positions 0 and 1 become
      // {"a":1}-0 and {"a":1}-1.
      行键: (行, 序号) => `${JSON.stringify(行)}-${序号}`,
      列最小宽度: '140px',
      列配置: Object.keys(首行).map((列) => ({ 字段名: 列, 显示名: 列 })),
      每页数量: 20,
      // All rows are already here, so paging is a slice: page 2 of 20 takes indexes 20 to 39.
      加载数据: async ({ 页码, 每页数量 }) => ({
        数据: rows.slice((页码 - 1) * 每页数量, 页码 * 每页数量),
        总数: rows.length,
      }),
    }),
  );
}

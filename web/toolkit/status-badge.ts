/*
 * Shows a short text in a pill coloured by its kind. The constructor stores the configuration and
 * 当加载时 reads it, falling back to 默认 when no kind is given.
 */
import { 创建元素, type 样式, 组件基类 } from './base';

const 类型颜色 = {
  默认: 'var(--次要文字颜色)',
  成功: 'var(--成功前景)',
  警告: 'var(--警告前景)',
  错误: 'var(--错误前景)',
};

export type 状态徽标配置 = { 文本?: string | undefined; 类型?: keyof typeof 类型颜色 | undefined };

/**
 * currentColor makes the border follow the text colour that 当加载时 adds.
 */
const 外形: 样式 = {
  display: 'inline-block',
  padding: '2px 10px',
  border: '1px solid currentColor',
  borderRadius: '999px',
  fontSize: 'var(--字号-小)',
  lineHeight: 'var(--行高-紧凑)',
  whiteSpace: 'nowrap',
};

/** 一个词说明状态。 */
export class 状态徽标 extends 组件基类 {
  private readonly 配置: 状态徽标配置;

  static {
    组件基类.注册组件('tovk-status-badge', 状态徽标);
  }

  constructor(配置: 状态徽标配置 = {}) {
    super();
    this.配置 = 配置;
  }

  protected override 当加载时(): void {
    const { 文本 = '', 类型 = '默认' } = this.配置;
    this.shadow.append(创建元素('span', { style: { ...外形, color: 类型颜色[类型] }, children: 文本 }));
  }
}

/*
 * Builds two rows of small samples, buttons and status marks, and offers the delay that the demos
 * use in place of real work.
 */
import { 主要按钮, 危险按钮, 普通按钮 } from '../../toolkit/buttons';
import { 加载指示器 } from '../../toolkit/loading';
import { 状态徽标 } from '../../toolkit/status-badge';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建横排 } from './layout';

/**
 * Resolves after the given milliseconds and never rejects. Returned from a click handler, it lets
 * the button see when the work ends.
 */
export const 慢一点 = (毫秒: number): Promise<void> => new Promise((完成) => setTimeout(完成, 毫秒));

export function 创建常用按钮(): HTMLElement {
  return 创建横排([
    new 普通按钮({ 文本: 双语('普通按钮', 'Default') }),
    new 主要按钮({ 文本: 双语('主要按钮', 'Primary') }),
    new 危险按钮({ 文本: 双语('危险按钮', 'Danger') }),
    new 普通按钮({ 文本: 双语('禁用按钮', 'Disabled'), 禁用: true }),
    new 主要按钮({ 文本: 双语('异步加载', 'Takes a moment'), 点击处理函数: () => 慢一点(500) }),
  ]);
}

export function 创建状态与加载(): HTMLElement {
  return 创建横排([
    new 状态徽标({ 文本: 双语('正常', 'Fine'), 类型: '成功' }),
    new 状态徽标({ 文本: 双语('待处理', 'Waiting'), 类型: '警告' }),
    new 状态徽标({ 文本: 双语('失败', 'Failed'), 类型: '错误' }),
    new 加载指示器(),
  ]);
}

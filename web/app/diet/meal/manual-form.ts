/*
 * Builds the entry button and form for typing in a food by hand. Submitting runs the values
 * through 手填的食物, which returns either an error text to show or a food to pass to 添加. Nothing is
 * saved here; the food still has to be confirmed in the list.
 */
import { 创建元素 } from '../../../toolkit/base';
import type { 食物项 } from '../../../toolkit/contracts/api/food';
import { 双语 } from '../../../toolkit/texts';
import { 创建按钮 } from '../../shell/kit/controls';
import { 创建线条图标 } from '../../shell/kit/line-icons';
import { 创建数字框 } from '../../shell/kit/number-input';
import { 失败反馈 } from '../../shell/native/haptics';
import { 翻译固定文案 } from '../texts';
import { 手填的食物 } from './candidates';
import { 创建消息行, 创建食物数值栏 } from './fields';

/** 没网也走得通的那条路：一个入口，和它展开的表单。 */
export function 创建手动表单(添加: (食物: 食物项) => void) {
  const 名称 = 创建元素('input', {
    type: 'text',
    maxLength: 60,
    ariaLabel: 翻译固定文案('食物名称'),
    placeholder: 翻译固定文案('食物名称'),
  });
  const 热量 = 创建数字框('kcal', null, { ariaLabel: 翻译固定文案('热量') });
  const 克数 = 创建数字框('g', null, { ariaLabel: 翻译固定文案('份量'), placeholder: '100' });
  const 错误 = 创建消息行('alert');
  // Keeps visibility, the expanded state and focus together. It uses 表单 and 入口, which are declared
  // below, so it may only run once both exist.
  const 展开 = (开: boolean) => {
    表单.hidden = !开;
    入口.ariaExpanded = String(开);
    (开 ? 名称 : 入口).focus();
  };
  const 入口 = 创建元素('button', {
    className: 'meal-tool',
    ariaExpanded: 'false',
    onclick: () => 展开(!!表单.hidden),
    children: [创建线条图标('edit', 18), 翻译固定文案('手动录入')],
  });
  const 表单 = 创建元素('form', {
    className: 'meal-manual',
    hidden: true,
    noValidate: true,
    onsubmit: (事件: Event) => {
      事件.preventDefault();
      const 食物 = 手填的食物(名称.value, 热量.取值(), 克数.取值());
      错误.textContent = typeof 食物 === 'string' ? 食物 : '';
      if (typeof 食物 === 'string') return 失败反馈();
      名称.value = 热量.输入.value = 克数.输入.value = '';
      // Closing moves focus to the entry button, so it comes before 添加, which may move focus on to
      // the new row.
      展开(false);
      添加(食物);
    },
    children: [
      创建元素('label', { className: 'diet-food-value', children: 名称 }),
      创建食物数值栏(翻译固定文案('热量'), 'kcal', 热量),
      创建食物数值栏(翻译固定文案('份量'), 'g', 克数),
      错误,
      创建按钮(双语('添加', 'Add'), { type: 'submit' }),
    ],
  });
  return { 入口, 表单, 显示: () => 展开(true) };
}

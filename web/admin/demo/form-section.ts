/*
 * Builds a sample form with nine kinds of control and a submit button below it, and offers a
 * viewer that shows submitted data as indented JSON in a modal. The button passes that viewer to
 * the form's submit method as the callback, so values travel from the controls through the form
 * into the modal. The viewer knows nothing of this form and works for other data too.
 */
import { 创建元素 } from '../../toolkit/base';
import { 主要按钮 } from '../../toolkit/buttons';
import { 复选框 } from '../../toolkit/form/checkbox';
import { 复选框组 } from '../../toolkit/form/checkbox-group';
import { 可取消等待 } from '../../toolkit/form/control';
import { 表单 } from '../../toolkit/form/form';
import { 数字输入框, 普通输入框, 自动伸缩文本框 } from '../../toolkit/form/inputs';
import { 多选下拉框 } from '../../toolkit/form/multi-select';
import { 单选框组 } from '../../toolkit/form/radio-group';
import { 普通下拉框 } from '../../toolkit/form/select';
import { 开关组件 } from '../../toolkit/form/switch';
import { 显示模态框 } from '../../toolkit/overlay/panel';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建竖排 } from './layout';

/** 表单交出的数据，原样给开发者看。 */
export function 显示提交数据(数据: unknown): void {
  // The text is plain JSON: keys whose value is undefined do not appear, and an empty string shows
  // as "".
  显示模态框(
    { 标题: 双语('表单提交数据', 'What the form gave'), 宽度: '560px', 高度: '480px' },
    创建元素('pre', {
      style: { margin: '0', whiteSpace: 'pre-wrap', overflowWrap: 'anywhere', userSelect: 'text' },
      children: JSON.stringify(数据, null, 2),
    }),
  );
}

/**
 * Each call creates new controls, so two forms never share typed values. Only the name is
 * required, and only it has a validator.
 */
export function 创建强类型表单(): HTMLElement {
  const 示例表单 = new 表单({
    项列表: [
      {
        键: 'name',
        标签: 双语('普通文本演示', 'Text'),
        组件: new 普通输入框(),
        必填: true,
        校验防抖毫秒: 200,
        校验器们: [
          async (_值, _数据, { 信号 }) => {
            // Imitates a slow check: after 100 ms it returns null, meaning no complaint, whatever
            // was typed. The signal is passed on so that an outdated check can stop waiting early.
            await 可取消等待(100, 信号, () => 信号.reason);
            return null;
          },
        ],
      },
      { 键: 'quantity', 标签: 双语('数字输入演示', 'Number'), 组件: new 数字输入框({ 最小值: '0', 步长: '1' }) },
      {
        键: 'category',
        标签: 双语('下拉选择演示', 'Select'),
        组件: new 普通下拉框({
          占位符: 双语('请选择分类', 'Choose a category'),
          选项列表: [
            { 值: 'base', 文本: 双语('基础组件', 'Basics') },
            { 值: 'business', 文本: 双语('业务组件', 'Business') },
          ],
        }),
      },
      {
        键: 'mode',
        标签: 双语('单选框组演示', 'Radio buttons'),
        组件: new 单选框组({
          选项列表: ['标准', '紧凑'],
          选项翻译: { 标准: 双语('标准', 'Standard'), 紧凑: 双语('紧凑', 'Compact') },
          值: '标准',
          方向: '横',
        }),
      },
      {
        键: 'confirmed',
        标签: 双语('复选框演示', 'Checkbox'),
        组件: new 复选框({ 标签: 双语('确认选项', 'Yes, I mean it') }),
      },
      {
        键: 'features',
        标签: 双语('复选框组演示', 'Checkboxes'),
        组件: new 复选框组({ 选项列表: [双语('表格', 'Tables'), 双语('表单', 'Forms'), 双语('浮层', 'Layers')] }),
      },
      {
        键: 'tags',
        标签: 双语('多选下拉演示', 'Multi-select'),
        组件: new 多选下拉框({
          占位符: 双语('请选择标签', 'Choose tags'),
          选项列表: [
            { 值: 'frontend', 文本: 双语('前端', 'Front end') },
            { 值: 'backend', 文本: 双语('后端', 'Back end') },
            { 值: 'testing', 文本: 双语('测试', 'Testing') },
          ],
        }),
      },
      { 键: 'switchDemo', 标签: 双语('布尔开关演示', 'Switch'), 组件: new 开关组件() },
      {
        键: 'description',
        标签: 双语('自动伸缩文本框演示', 'Text that grows'),
        宽度: 2,
        组件: new 自动伸缩文本框({ 占位符: 双语('请输入多行内容', 'As many lines as you need'), 回车提交: false }),
      },
    ],
  });
  const 按钮 = new 主要按钮({
    文本: 双语('验证并提交', 'Check and submit'),
    // The viewer is passed as a function, not called here; awaiting the submit keeps the handler
    // pending until the form is done.
    点击处理函数: async () => void (await 示例表单.提交(显示提交数据)),
  });
  return 创建竖排([示例表单, 创建元素('div', { children: 按钮 })]);
}

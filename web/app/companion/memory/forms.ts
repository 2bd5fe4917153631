/*
 * Provides the form for adding a memory and the detail dialog for a single one. Both report
 * through a message line and run their requests behind a busy button. The form object reuses its
 * input, message line and button across openings, while the category list and the dialog are
 * rebuilt each time. The detail dialog is built afresh per call and closes itself after a
 * deletion.
 */
import { 创建元素 } from '../../../toolkit/base';
import { 获得网页日志 } from '../../../toolkit/contracts/log';
import { 翻译项目词条 } from '../../../toolkit/texts';
import type { 长期记忆 } from '../../shell/data/memories';
import { 以忙碌状态执行 } from '../../shell/kit/busy-button';
import { 创建按钮 } from '../../shell/kit/controls';
import { 保存错误文字 } from '../../shell/kit/error-text';
import { 显示应用确认框 } from '../../shell/kit/sheets/confirm-dialog';
import { 显示短提示 } from '../../shell/kit/toasts/short-toast';
import { 失败反馈, 成功反馈, 轻触反馈, 重触反馈 } from '../../shell/native/haptics';
import { 创建记忆正文, 打开记忆对话框 } from './dialogs';
import { 取分类, 翻译固定文案, 记忆分类文案, 记忆分类组 } from './texts';

const 最多字数 = 200;

function 创建消息行() {
  const 元素 = 创建元素('p', { className: 'memory-note', 'aria-live': 'polite' });
  function 说(文字: string, 出错了 = false): void {
    if (出错了) 失败反馈();
    // 没等到结果就关了对话框的人，在别处也要听到。
    if (出错了 && !元素.isConnected) 显示短提示(文字);
    元素.toggleAttribute('data-error', 出错了);
    元素.textContent = 文字;
  }
  return { 元素, 说 };
}

/** 跟着页面一直在：没保存的字、上次的分类和还在路上的保存，下回打开还在。 */
export class 新增记忆表单 {
  private 当前分类 = '最近';
  /**
   * Does nothing until 打开 replaces it with the closer of the newest dialog.
   */
  private 关闭 = () => {};
  private readonly 记忆输入 = 创建元素('input', {
    type: 'text',
    maxLength: 最多字数,
    placeholder: 翻译固定文案('记录一件值得记住的事'),
    ariaLabel: 翻译固定文案('记忆内容'),
  });
  private readonly 消息 = 创建消息行();
  private readonly 按钮 = 创建按钮(翻译固定文案('保存记忆'), { type: 'submit', 通栏: true });

  打开(根: ShadowRoot, 记忆组: readonly 长期记忆[], 记下: (内容: string, 分类: string) => Promise<void>): void {
    const { 消息, 按钮 } = this;
    消息.说('');
    // The Set joins the fixed categories with those found on existing memories, dropping
    // duplicates and keeping first-seen order.
    const 分类选择 = 创建元素('select', {
      ariaLabel: 翻译固定文案('记忆分类'),
      children: [...new Set([...记忆分类组, ...记忆组.map(取分类)])].map((value) =>
        创建元素('option', { value, selected: value === this.当前分类, children: 记忆分类文案(value) }),
      ),
    });
    const 保存 = async (内容: string, 分类: string) => {
      await 记下(内容, 分类);
      // Remembered only once saving worked; the next opening preselects it.
      this.当前分类 = 分类;
      // 等着的时候，也许已经在写下一条。
      if (this.记忆输入.value.trim() === 内容) this.记忆输入.value = '';
      成功反馈();
      // Closes only when nothing new was typed during the wait. The closer is read at this moment,
      // so if the dialog was closed and reopened meanwhile, the current one is closed.
      if (按钮.isConnected && this.记忆输入.value === '') this.关闭();
    };
    const onsubmit = (事件: Event) => {
      事件.preventDefault();
      const 内容 = this.记忆输入.value.trim();
      // length counts UTF-16 units, so many emoji count as two or more. Text of blanks only is
      // empty after trim and is refused as well.
      if (内容 === '' || 内容.length > 最多字数) return 消息.说(翻译固定文案('请输入 1～200 字的记忆内容'), true);
      消息.说('');
      void 以忙碌状态执行(
        按钮,
        翻译固定文案('保存中…'),
        () => 保存(内容, 分类选择.value),
        (错误) => 消息.说(保存错误文字(错误), true),
      );
    };
    const 表单 = 创建元素('form', { onsubmit, children: [this.记忆输入, 分类选择, 消息.元素, 按钮] });
    this.关闭 = 打开记忆对话框(根, 翻译固定文案('添加记忆'), 表单);
    this.记忆输入.focus();
  }
}

export function 打开记忆详情(
  根: ShadowRoot,
  记忆: 长期记忆,
  操作: { 重点记住: () => Promise<void>; 删除: () => Promise<void> },
): void {
  const 消息 = 创建消息行();
  // Takes the log text first and returns the error handler, so both buttons show the same message
  // but log different ones.
  const 没成 = (说明: string) => (错误: unknown) => {
    void 获得网页日志().warn(说明, 错误);
    消息.说(翻译项目词条('动作执行失败'), true);
  };
  const 重点 = 创建按钮(翻译固定文案('重点记住'), { 通栏: true });
  重点.onclick = async () => {
    // A falsy result stops here, leaving the button usable for another try.
    if (!(await 以忙碌状态执行(重点, 翻译固定文案('正在记住…'), 操作.重点记住, 没成('增加记忆权重失败')))) return;
    轻触反馈();
    消息.说(翻译固定文案('Mirvo 会重点记住这件事'));
    重点.textContent = 翻译固定文案('已重点记住');
    重点.disabled = true;
  };
  const 删除 = 创建按钮(翻译固定文案('删除记忆'), { 种类: '次要', 通栏: true, className: 'memory-remove' });
  删除.onclick = async () => {
    const [标题, 说明] = [翻译固定文案('删除这条记忆？'), 翻译固定文案('删除后无法恢复')];
    if (!(await 显示应用确认框(根, 标题, 说明, 翻译固定文案('删除'), 翻译固定文案('再想想'), true))) return;
    if (!(await 以忙碌状态执行(删除, 翻译固定文案('删除中…'), 操作.删除, 没成('删除记忆失败')))) return;
    重触反馈();
    关闭();
  };
  // An empty or missing category falls back to a general title. The delete handler above may use
  // 关闭 because it runs only after a click, when this is assigned.
  const 关闭 = 打开记忆对话框(根, 记忆分类文案(记忆.category || '记忆'), [创建记忆正文(记忆), 消息.元素, 重点, 删除]);
}

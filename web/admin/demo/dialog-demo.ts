/*
 * Shows a row of buttons, each opening one combination of message, confirm and input dialogs. A
 * table pairs every label with a function that returns a promise, and the element turns each pair
 * into a button. Two helpers chain dialogs: they await the first answer and report it in a second
 * dialog.
 */
import { 组件基类 } from '../../toolkit/base';
import { 普通按钮 } from '../../toolkit/buttons';
import { 显示对话框, 显示确认对话框, 显示输入对话框 } from '../../toolkit/dialogs';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建小节, 创建横排 } from './layout';

/**
 * Doubles a sentence so that the dialog gets enough text to wrap.
 */
const 说两遍 = (句子: string): string => 句子 + 句子;

async function 确认后说明(消息: string): Promise<void> {
  const 确定 = await 显示确认对话框(消息);
  await 显示确认对话框(确定 ? 双语('用户选择了确定', 'You chose OK') : 双语('用户选择了取消', 'You chose Cancel'));
}

/**
 * Only null counts as cancelled. An empty answer is still an answer, so the prefix is then shown
 * alone.
 */
async function 输入后说明(消息: string, 前缀: string, 默认值?: string): Promise<void> {
  const 文字 = await 显示输入对话框(消息, 默认值);
  await 显示对话框(文字 === null ? 双语('您取消了输入', 'You cancelled') : 前缀 + 文字);
}

/**
 * A function and not a constant, so the texts are chosen when the element loads, not when the
 * module is imported.
 */
const 对话框们 = (): [文本: string, 打开: () => Promise<void>][] => [
  [
    双语('显示简单对话框', 'Message'),
    () => 显示对话框(双语('这是一个简单的对话框消息。', 'This is a simple message.')),
  ],
  [
    双语('显示长文本对话框', 'Long message'),
    () =>
      显示对话框(
        说两遍(
          双语(
            '这是一条很长很长的消息，用来测试对话框在处理长文本时的表现是否正常，看看会不会换行或者溢出。',
            'This message is long on purpose, to see whether a dialog with a lot of text wraps neatly or runs over its edge. ',
          ),
        ),
      ),
  ],
  [
    双语('显示确认对话框', 'Confirm'),
    () => 确认后说明(双语('您确定要执行此操作吗？', 'Do you really want to do this?')),
  ],
  [
    双语('显示长文本确认对话框', 'Long confirm'),
    () =>
      确认后说明(
        说两遍(
          双语(
            '这是一个很长的确认消息，用来测试确认对话框在处理长文本时的表现是否正常。',
            'This question is long on purpose, to see how a confirm dialog copes with a lot of text. ',
          ),
        ),
      ),
  ],
  [
    双语('连续显示多个对话框', 'One after another'),
    async () => {
      // Each await holds back the next dialog until the current one is closed; without them all
      // three would be requested at once.
      await 显示对话框(双语('第一个对话框', 'First dialog'));
      const 继续 = await 显示确认对话框(双语('第二个对话框，是否继续？', 'Second dialog. Go on?'));
      await 显示对话框(继续 ? 双语('操作继续', 'Going on') : 双语('操作取消', 'Cancelled'));
    },
  ],
  [
    双语('显示输入对话框', 'Prompt'),
    () => 输入后说明(双语('请输入您的姓名：', 'Your name:'), 双语('您输入的姓名是：', 'Your name is ')),
  ],
  [
    双语('显示带默认值的输入对话框', 'Prompt with a default'),
    () => 输入后说明(双语('请输入您的年龄：', 'Your age:'), 双语('您输入的年龄是：', 'Your age is '), '25'),
  ],
  [
    双语('显示长消息输入对话框', 'Long prompt'),
    () =>
      输入后说明(
        说两遍(
          双语(
            '这是一个很长的提示消息，用来测试输入对话框在处理长文本提示时的表现是否正常。',
            'This prompt is long on purpose, to see how an input dialog copes with a lot of text. ',
          ),
        ),
        双语('您输入的内容是：', 'You entered '),
      ),
  ],
];

export class 对话框演示 extends 组件基类 {
  static {
    组件基类.注册组件('tovk-dialog-demo', 对话框演示);
  }

  protected override 当加载时(): void {
    this.shadow.append(
      创建小节(
        双语('对话框演示', 'Dialogs'),
        双语('消息、确认与输入对话框的常见组合。', 'Messages, questions and prompts, alone and in a row.'),
        创建横排(对话框们().map(([文本, 打开]) => new 普通按钮({ 文本, 自动加载: false, 点击处理函数: 打开 }))),
      ),
    );
  }
}

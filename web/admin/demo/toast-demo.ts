/*
 * Shows two groups of buttons that raise toasts: one for each kind of message, and one for long
 * text, a custom duration and several at once. The groups are plain lists of button class, label
 * and action. On loading, the element turns each list into a grid of buttons under a heading.
 */
import { 创建元素, 组件基类 } from '../../toolkit/base';
import { 主要按钮, 危险按钮, 成功按钮, type 按钮基类, 普通按钮, 警告按钮 } from '../../toolkit/buttons';
import { 信息提示, 成功提示, 警告提示, 错误提示 } from '../../toolkit/overlay/toast';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建竖排, 创建等宽网格 } from './layout';

/**
 * The class is stored, not an instance, so the buttons can be built later with the same settings.
 * Every class listed must accept the configuration of 普通按钮.
 */
type 按钮项 = [
  按钮类: new (配置: ConstructorParameters<typeof 普通按钮>[0]) => 按钮基类,
  文本: string,
  显示: () => void,
];

/**
 * A function, so the texts are chosen and the list is built when the element loads, not when the
 * module does.
 */
const 消息类型 = (): 按钮项[] => [
  [成功按钮, 双语('显示成功消息', 'Success'), () => 成功提示(双语('操作成功完成!', 'All done!'))],
  [危险按钮, 双语('显示错误消息', 'Error'), () => 错误提示(双语('发生了一个错误!', 'Something went wrong!'))],
  [警告按钮, 双语('显示警告消息', 'Warning'), () => 警告提示(双语('这是一个警告提示!', 'Take care!'))],
  [普通按钮, 双语('显示信息消息', 'Information'), () => 信息提示(双语('这是一条普通信息', 'Just so you know'))],
];

const 组合场景 = (): 按钮项[] => [
  [
    普通按钮,
    双语('显示长文本消息', 'Long text'),
    () =>
      信息提示(
        双语(
          '这是一条很长很长的消息,用来测试吐司组件在处理长文本时的表现是否正常,看看会不会换行或者溢出。',
          'This message is long on purpose, to see whether a toast with a lot of text wraps neatly or runs over its edge.',
        ),
      ),
  ],
  [
    主要按钮,
    双语('显示自定义时长消息(5秒)', 'Five seconds'),
    () => 成功提示(双语('这条消息会显示5秒钟', 'This one stays for five seconds'), 5000),
  ],
  [
    主要按钮,
    双语('连续显示多个吐司', 'Several at once'),
    () => {
      // Four calls without waiting in between, to show how toasts of different kinds appear
      // together.
      成功提示(双语('第一条消息', 'First message'));
      警告提示(双语('第二条消息', 'Second message'));
      错误提示(双语('第三条消息', 'Third message'));
      信息提示(双语('第四条消息', 'Fourth message'));
    },
  ],
];

export class 吐司演示 extends 组件基类 {
  static {
    组件基类.注册组件('tovk-toast-demo', 吐司演示);
  }

  /**
   * Returns the still empty grid along with its container, so the caller can fill it after the
   * heading is in place.
   */
  创建按钮组(标题: string): { 容器: HTMLElement; 按钮区: HTMLElement } {
    const 按钮区 = 创建等宽网格('210px', [], 'var(--间距-3)');
    const 容器 = 创建竖排([创建元素('h3', { style: { margin: '0', fontSize: '16px' }, children: 标题 }), 按钮区]);
    return { 容器, 按钮区 };
  }

  protected override 当加载时(): void {
    const 创建组 = (标题: string, 项们: 按钮项[]) => {
      const { 容器, 按钮区 } = this.创建按钮组(标题);
      按钮区.append(
        ...项们.map(
          ([按钮类, 文本, 显示]) =>
            new 按钮类({ 文本, 自动加载: false, 点击处理函数: 显示, 元素样式: { width: '100%' } }),
        ),
      );
      return 容器;
    };
    this.shadow.append(
      创建竖排(
        [创建组(双语('消息类型', 'Kinds'), 消息类型()), 创建组(双语('组合场景', 'Combinations'), 组合场景())],
        'var(--间距-5)',
      ),
    );
  }
}

/*
 * Shows the explanatory cards of one group of demos. The group given at construction is looked up
 * on load in a table of builder functions, and what the chosen one returns is stacked in the
 * shadow root. Two groups consist of a single card, and the other two build theirs in methods of
 * their own, with a grid for cards that belong side by side.
 */
import { type 子内容, 组件基类, 要求组件构造参数 } from '../../toolkit/base';
import { 双语 } from '../../toolkit/texts/pair';
import { 加法演示 } from './add-demo';
import { 桌面能力演示 } from './desktop-demo';
import { 上传演示 } from './file-upload-demo';
import { 接口类型演示 } from './interface-types-demo';
import { 创建竖排, 创建等宽网格, 创建说明卡 } from './layout';
import { 原生对话框演示 } from './native-dialog-demo';
import { 吐司演示 } from './toast-demo';
import { 待办演示 } from './todo-list-demo';
import { 推送演示 } from './ws-demo';

/**
 * These names are also the keys of the table in 当加载时; its Record type makes the compiler ask for a
 * builder for each name added here.
 */
export type 能力分组 = '数据与通信' | '浮层反馈' | '业务扩展' | '跨端能力';

/** 一组说明卡；不认识的分组什么也不显示。 */
export class 能力演示组件 extends 组件基类 {
  /**
   * Kept as a plain string, since a value from outside the type can arrive at run time; 当加载时
   * checks it before use.
   */
  private readonly 分组: string;

  static {
    组件基类.注册组件('tovk-capability-demo', 能力演示组件);
  }

  constructor(配置?: { 分组: 能力分组 }) {
    super();
    this.分组 = 要求组件构造参数(配置, '演示能力组件').分组;
  }

  创建网格(卡片们: HTMLElement[]): HTMLElement {
    const 网格 = 创建等宽网格('300px', 卡片们);
    // Stretching makes the cards of one row equally tall, however long their texts are.
    网格.style.alignItems = 'stretch';
    return 网格;
  }

  protected override 当加载时(): void {
    // The values are functions, so only the chosen group's demos are created. Showing 浮层反馈, for
    // example, makes no 推送演示 or 上传演示.
    const 各组: Record<能力分组, () => 子内容> = {
      数据与通信: () => this.创建数据与通信(),
      浮层反馈: () =>
        创建说明卡(
          双语('Toast 完整演示', 'Toasts'),
          双语(
            '展示成功、错误、警告、信息、长文本和连续消息。',
            'Success, error, warning and information, long texts and several at once.',
          ),
          new 吐司演示(),
        ),
      业务扩展: () =>
        创建说明卡(
          双语('多文件上传', 'Several files'),
          双语(
            '展示文件选择、拖拽、列表管理和 FormData 上传。',
            'Choosing, dropping, a list to tidy, and an upload as form data.',
          ),
          new 上传演示(),
        ),
      跨端能力: () => this.创建跨端能力(),
    };
    // hasOwn looks at the table's own keys. A name such as 'toString' would be found by a plain
    // lookup, through the prototype, and called as if it were a builder.
    if (Object.hasOwn(各组, this.分组)) this.shadow.append(创建竖排(各组[this.分组 as 能力分组](), 'var(--间距-4)'));
  }

  /**
   * Returns two parts for the stack: a grid of three cards, and below it the card for interface
   * types, which stays outside the grid and so has a row to itself. The addition starts with 1 and
   * 2, so it has a sum to ask for at once.
   */
  private 创建数据与通信(): 子内容 {
    return [
      this.创建网格([
        创建说明卡(
          双语('接口调用：加法', 'A request: addition'),
          双语('验证类型化输入与 API 请求。', 'Typed inputs and a request to the service.'),
          new 加法演示({ a: 1, b: 2 }),
        ),
        创建说明卡(
          双语('本地状态：待办', 'Local state: to-dos'),
          双语('验证组件内部状态、列表刷新与元素引用。', 'State kept in the element, and a list drawn from it.'),
          new 待办演示(),
        ),
        创建说明卡(
          双语('WebSocket 双向消息', 'WebSocket, both ways'),
          双语('验证连接建立、服务端推送与前端发送。', 'Opening a channel, pushes from the service, an answer back.'),
          new 推送演示(),
        ),
      ]),
      创建说明卡(
        双语('接口类型导出', 'Types of the interfaces'),
        双语(
          '展示生成的系统接口类型如何通过接口获取。',
          'The service writes them from the schemas that check its requests.',
        ),
        new 接口类型演示(),
      ),
    ];
  }

  private 创建跨端能力(): 子内容 {
    return this.创建网格([
      创建说明卡(
        双语('Electron 能力', 'Electron'),
        双语('展示桌面端对话框与窗口焦点控制。', 'A dialog of the desktop, and who may take the focus.'),
        new 桌面能力演示(),
      ),
      创建说明卡(
        双语('Capacitor 能力', 'Capacitor'),
        双语('展示移动端原生对话框调用。', 'A dialog of the phone.'),
        new 原生对话框演示(),
      ),
    ]);
  }
}

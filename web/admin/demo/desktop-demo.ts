/*
 * Shows three buttons that each send one request to the service: one for a dialog, two that pass
 * true or false for focus.
 */
import { 组件基类 } from '../../toolkit/base';
import { 主要按钮 } from '../../toolkit/buttons';
import { 桌面提示框契约, 桌面焦点契约 } from '../../toolkit/contracts/api/demo';
import { 调用 } from '../../toolkit/request/call';
import { 双语 } from '../../toolkit/texts/pair';
import { 创建横排 } from './layout';

/** 由服务转告桌面外壳；页面不看回答。 */
export class 桌面能力演示 extends 组件基类 {
  static {
    组件基类.注册组件('tovk-electron-demo', 桌面能力演示);
  }

  protected override 当加载时(): void {
    // `void (await …)` drops the answer but keeps the handler pending until the call settles.
    const 创建按钮 = (文本: string, 执行: () => Promise<unknown>) =>
      new 主要按钮({ 文本, 点击处理函数: async () => void (await 执行()) });
    this.shadow.append(
      创建横排([
        创建按钮(双语('提示框测试', 'Show a dialog'), () => 调用(桌面提示框契约, {})),
        创建按钮(双语('允许焦点', 'Allow focus'), () => 调用(桌面焦点契约, { value: true })),
        创建按钮(双语('不允许焦点', 'Refuse focus'), () => 调用(桌面焦点契约, { value: false })),
      ]),
    );
  }
}

/*
 * Shows one button that opens an alert through Capacitor's dialog plugin. The plugin is imported
 * on the press, so merely showing the demo does not load it.
 */
import { 组件基类 } from '../../toolkit/base';
import { 主要按钮 } from '../../toolkit/buttons';
import { 双语 } from '../../toolkit/texts/pair';

/** 原生外壳的对话框；在浏览器里由浏览器自己的代替。 */
export class 原生对话框演示 extends 组件基类 {
  static {
    组件基类.注册组件('tovk-native-dialog-demo', 原生对话框演示);
  }

  protected override 当加载时(): void {
    this.shadow.append(
      new 主要按钮({
        文本: 双语('点我', 'Press me'),
        点击处理函数: async () => {
          const { Dialog } = await import('@capacitor/dialog');
          await Dialog.alert({ title: 双语('提示', 'Notice'), message: 双语('你好世界', 'Hello, world') });
        },
      }),
    );
  }
}

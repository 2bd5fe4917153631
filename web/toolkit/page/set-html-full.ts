/*
 * Stretches the root and body to the screen; the body's 100% only resolves because the root has
 * its own height.
 */
import { 应用样式, 组件基类 } from '../base';

/** 让文档占满屏幕。 */
export class 设置全屏组件 extends 组件基类 {
  static {
    组件基类.注册组件('tovk-set-html-full', 设置全屏组件);
  }

  protected override 当加载时(): void {
    const 高度 = CSS.supports('height', '100dvh') ? '100dvh' : '-webkit-fill-available';
    应用样式(document.body, { margin: '0', width: '100%', height: '100%' });
    应用样式(document.documentElement, { width: '100%', height: 高度 });
  }
}

/*
 * Text button with no minimum height, tighter padding and an underline, spread over the inherited
 * styles.
 */
import { type 样式, 组件基类 } from '../base';
import { 文本按钮 } from './text';

export class 链接按钮 extends 文本按钮 {
  static {
    组件基类.注册组件('tovk-button-link', 链接按钮);
  }

  protected override 获得按钮样式对象(): 样式 {
    return {
      ...super.获得按钮样式对象(),
      minHeight: '0',
      height: 'auto',
      padding: '2px 4px',
      textDecoration: 'underline',
    };
  }
}

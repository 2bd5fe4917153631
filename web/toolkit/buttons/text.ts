/*
 * Button with transparent background and border and primary-coloured text, also the base for the
 * link button.
 */
import { 组件基类 } from '../base';
import { 按钮基类, type 按钮颜色 } from './base';

export class 文本按钮 extends 按钮基类 {
  static {
    组件基类.注册组件('tovk-button-text', 文本按钮);
  }

  protected override 获得颜色(): 按钮颜色 {
    return { 背景: 'transparent', 文字: 'var(--主色调)', 边框: 'transparent' };
  }
}
